/*
 * Defines the functions for resizing, decoding, blending and colouring images, each with a call to
 * NotBuilt() as its whole body; the parameters have no names because nothing reads them.
 */
#include "controls/image_utils.h"

#include "base/checks.h"

wxImage ResizeImage(const wxImage&, int, int)
{
    NotBuilt();
}

wxImage ImageFromPngData(const unsigned char*, size_t)
{
    NotBuilt();
}

wxBitmap BitmapFromPngData(const unsigned char*, size_t)
{
    NotBuilt();
}

wxImage BlendImage(const wxImage&, const wxImage&, bool)
{
    NotBuilt();
}

wxBitmap BlendBitmaps(const wxBitmap&, const wxBitmap&)
{
    NotBuilt();
}

wxBitmap BlendPngImages(const unsigned char*, size_t, const unsigned char*, size_t)
{
    NotBuilt();
}

wxImage ColourizeImage(const wxBitmap&, const wxColour&)
{
    NotBuilt();
}
