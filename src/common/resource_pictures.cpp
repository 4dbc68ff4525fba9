/*
 * Decodes PNG data in memory to an image, and from there to a bitmap.
 */
#include "common/resource_pictures.h"

#include "common/resources.h"

#include <wx/imagpng.h>
#include <wx/mstream.h>

wxImage ImageFromPngData(const unsigned char* data, size_t length)
{
    wxMemoryInputStream stream(data, length);
    wxImage image;
    // Called directly, the handler needn't be registered with wxImage; false keeps its errors out
    // of the log.
    wxPNGHandler().LoadFile(&image, stream, false);
    return image;
}

wxBitmap BitmapFromPngData(const unsigned char* data, size_t length)
{
    return wxBitmap(ImageFromPngData(data, length));
}

wxBitmap ResourceBitmap(std::string_view name)
{
    const auto file = GetResource(name);
    return BitmapFromPngData(file.data(), file.size());
}
