#pragma once

#include <wx/image.h>

#include <string>

/// The first picture of a GIF file; what is transparent in it is shown, too. Not `IsOk` when it is damaged or longer
/// than that on a side. The toolkit's own reader writes behind its tables when a file is damaged, and unpacks every
/// picture of an animation.
wxImage DecodeGif(const std::string& bytes, int longest_side);
