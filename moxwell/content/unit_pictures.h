#pragma once

#include <wx/image.h>

#include <string>

/// PNG, JPEG, BMP, PCX, TGA, or DDS packed as DXT1, 3 or 5. Not `IsOk` for anything else, and for a damaged file.
wxImage DecodeUnitPicture(const std::string& bytes);
