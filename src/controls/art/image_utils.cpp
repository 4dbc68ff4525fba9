/*
 * Works on the raw bytes of wxImage to resize, overlay and recolour pictures. Resizing treats the
 * colours (three bytes a pixel) and the alpha (one byte) as two planes and runs both through the
 * same row copying. Blending goes through BlendImage, for which the bitmap and PNG variants
 * convert their input. The functions return a new image or an unchanged input and leave their
 * arguments as they were.
 */
#include "controls/art/image_utils.h"

#include "base/checks.h"
#include "common/resource_pictures.h"
#include "controls/art/colour_utils.h"

#include <algorithm>

namespace
{

/// One plane of an image: rows of pixels of so many bytes each.
struct Plane
{
    unsigned char* data;
    int width;
    int height;
    int bytes;

    unsigned char* At(int x, int y) const { return data + (y * width + x) * bytes; }
};

// Copies the left and right halves and fills any gap with one source pixel. From width 4 to 8,
// half is 2: pixels 0 and 1 go to 0 and 1, pixels 2 and 3 to 6 and 7, and pixel 2 fills 2 to 5.
void ResizeRow(const Plane& source, int source_row, const Plane& target, int target_row)
{
    // Rounding up covers an odd width. From 8 to 3, half is 2, so both halves write target pixel 1
    // and the right one, copied last, wins.
    const int half = (std::min(target.width, source.width) + 1) / 2;
    std::copy_n(source.At(0, source_row), half * source.bytes, target.At(0, target_row));
    std::copy_n(source.At(source.width - half, source_row), half * source.bytes,
                target.At(target.width - half, target_row));
    // The limit matters for a source one pixel wide, where half is 1 and would point behind the
    // row.
    const unsigned char* middle = source.At(std::min(half, source.width - 1), source_row);
    for (int x = half; x < target.width - half; ++x)
        std::copy_n(middle, source.bytes, target.At(x, target_row));
}

// Does with rows what ResizeRow does with pixels: the upper half is copied from the top, the lower
// half from the bottom, and source row half - 1 fills the gap.
void ResizePlane(const Plane& source, const Plane& target)
{
    const int half = (std::min(target.height, source.height) + 1) / 2;
    for (int i = 0; i < half; ++i)
    {
        ResizeRow(source, i, target, i);
        ResizeRow(source, source.height - 1 - i, target, target.height - 1 - i);
    }
    for (int y = half; y < target.height - half; ++y)
        ResizeRow(source, half - 1, target, y);
}

} // namespace

wxImage ResizeImage(const wxImage& image, int width, int height)
{
    if (!image.IsOk() || image.GetSize() == wxSize(width, height))
        return image;
    wxImage result(width, height);
    ResizePlane({image.GetData(), image.GetWidth(), image.GetHeight(), 3}, {result.GetData(), width, height, 3});
    if (image.HasAlpha())
    {
        // The alpha plane must exist before its pointer is handed to ResizePlane.
        result.InitAlpha();
        ResizePlane({image.GetAlpha(), image.GetWidth(), image.GetHeight(), 1}, {result.GetAlpha(), width, height, 1});
    }
    return result;
}

wxImage BlendImage(const wxImage& foreground, const wxImage& background, bool blend_alpha)
{
    if (foreground.GetSize() != background.GetSize())
    {
        LOG_ENTRY("size mismatch while blending");
        return background;
    }
    if (!foreground.HasAlpha())
    {
        LOG_ENTRY("cannot blend without alpha");
        return background;
    }

    wxImage result(background.GetSize());
    // Without alpha in the background there is nothing to mix, and its GetAlpha() would be null in
    // the loop.
    blend_alpha = blend_alpha && background.HasAlpha();
    if (blend_alpha)
        result.InitAlpha();

    const unsigned char* alpha = foreground.GetAlpha();
    for (int pixel = 0; pixel < result.GetWidth() * result.GetHeight(); ++pixel)
    {
        // Mixes by the foreground's alpha. Alpha 51 gives shares of 0.2 and 0.8, so 200 over 100
        // becomes 40 + 80 = 120.
        const float front = alpha[pixel] / 255.f;
        const float back = (255 - alpha[pixel]) / 255.f;
        for (int i = pixel * 3; i < pixel * 3 + 3; ++i)
            result.GetData()[i] = foreground.GetData()[i] * front + background.GetData()[i] * back;
        if (blend_alpha)
            result.GetAlpha()[pixel] = alpha[pixel] * front + background.GetAlpha()[pixel] * back;
    }
    return result;
}

wxBitmap BlendBitmaps(const wxBitmap& background, const wxBitmap& overlay)
{
    // BlendImage takes the foreground first, the reverse of this function's order.
    return wxBitmap(BlendImage(overlay.ConvertToImage(), background.ConvertToImage()));
}

wxBitmap BlendPngImages(const unsigned char* background, size_t background_length, const unsigned char* overlay,
                        size_t overlay_length)
{
    return wxBitmap(
        BlendImage(ImageFromPngData(overlay, overlay_length), ImageFromPngData(background, background_length)));
}

wxImage ColourizeImage(const wxBitmap& template_bitmap, const wxColour& colour)
{
    wxImage image = template_bitmap.ConvertToImage();
    const wxColour dark = ScaleBrightness(colour, 0.5);
    const wxColour light = ScaleBrightness(colour, 0.9);
    // Replace matches exact colours only, so pixels in other tones keep theirs. Alpha is not
    // touched.
    image.Replace(164, 147, 0, dark.Red(), dark.Green(), dark.Blue());
    image.Replace(255, 228, 0, light.Red(), light.Green(), light.Blue());
    image.Replace(255, 253, 234, colour.Red(), colour.Green(), colour.Blue());
    return image;
}
