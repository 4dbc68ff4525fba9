#pragma once

#include <wx/image.h>

#include <string>

/// For every picture that comes from outside. PNG, JPEG and GIF up to 4096 pixels wide or high; BMP, PCX, TGA, and DDS
/// packed as DXT1, 3 or 5, up to 1024. Not `IsOk` for anything else, and for a damaged file.
wxImage DecodePicture(const std::string& bytes);
