#pragma once

#include <wx/bitmap.h>
#include <wx/image.h>

#include <string_view>

wxImage ImageFromPngData(const unsigned char* data, size_t length);
wxBitmap BitmapFromPngData(const unsigned char* data, size_t length);

/// A picture that is part of the program, by its path below the resources folder: "icons/bot.png".
wxBitmap ResourceBitmap(std::string_view name);
