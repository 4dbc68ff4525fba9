#pragma once

#include <wx/image.h>

#include <string>

/// PNG, JPEG, BMP, PCX, TGA, or DDS packed as DXT1, 3 or 5. Not `IsOk` for anything else, for a damaged file, and as
/// a rule for more than 1024 pixels.
wxImage DecodePicture(const std::string& bytes);
