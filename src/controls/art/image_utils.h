#pragma once

#include <wx/bitmap.h>
#include <wx/image.h>

/// Changes the size without scaling: the corners keep their pixels, the middle is repeated or cut out.
wxImage ResizeImage(const wxImage& image, int width, int height);

/// Draws a foreground with transparency over a background of the same size.
wxImage BlendImage(const wxImage& foreground, const wxImage& background, bool blend_alpha = true);
wxBitmap BlendBitmaps(const wxBitmap& background, const wxBitmap& overlay);
wxBitmap BlendPngImages(const unsigned char* background, size_t background_length, const unsigned char* overlay,
                        size_t overlay_length);

/// Recolours a template that is drawn in three fixed yellow tones.
wxImage ColourizeImage(const wxBitmap& template_bitmap, const wxColour& colour);
