/*
 * Converts colours, measures and draws text of several lines, turns picture data into bitmaps and
 * works on rectangles. `BreakIntoLines` splits a text by the font of the device context, `Measure`
 * gives the size of the block, and `DrawMultilineText` places the block and then each line in it.
 * `TextSize` goes through the same first two steps, so its result fits the drawn text if font and
 * width are the same.
 */
#include "moxwell/forms/drawing.h"

#include "common/decode_picture.h"
#include "moxwell/misc/files.h"

#include <wx/dcmemory.h>
#include <wx/tokenzr.h>

namespace
{
/// Breaks at blanks, where a line would be wider than `max_width`. A longer word keeps a line of its own.
std::vector<wxString> BreakIntoLines(wxString text, const wxDC& dc, int max_width)
{
    text.Replace("\r", "");
    text.Replace("\t", "    ");
    std::vector<wxString> lines;
    // Empty lines are kept, so blank lines in the text keep their height.
    for (const wxString& paragraph : wxStringTokenize(text, "\n", wxTOKEN_RET_EMPTY_ALL))
    {
        if (max_width <= 0 || dc.GetTextExtent(paragraph).x <= max_width)
        {
            lines.push_back(paragraph);
            continue;
        }
        lines.emplace_back();
        // Each word keeps the blank behind it, but a line is measured without its last one. At 10
        // pixels a letter and a width of 70, "one two three" gives "one two", which just fits, and
        // "three".
        for (const wxString& word : wxStringTokenize(paragraph, " ", wxTOKEN_RET_DELIMS))
        {
            if (!lines.back().empty() && dc.GetTextExtent((lines.back() + word).Trim()).x > max_width)
            {
                lines.back().Trim();
                lines.emplace_back();
            }
            lines.back() += word;
        }
    }
    return lines;
}

wxSize Measure(const std::vector<wxString>& lines, const wxDC& dc)
{
    wxSize size(0, static_cast<int>(lines.size()) * dc.GetCharHeight());
    for (const wxString& line : lines)
        size.x = std::max(size.x, dc.GetTextExtent(line).x);
    return size;
}

int Offset(Placing placing, int spare)
{
    // The value of `placing` counts halves of the spare room: of 30 pixels, 0 gives 0, 1 gives 15
    // and 2 gives 30. A block that is too large has no spare room and starts at the near edge.
    return std::max(spare, 0) * static_cast<int>(placing) / 2;
}

bool AddImage(std::vector<wxBitmap>& list, wxImage image)
{
    if (!image.IsOk())
        return false;
    // White becomes transparent in a picture that brings no transparency of its own.
    if (!image.HasAlpha() && !image.HasMask())
        image.SetMaskColour(255, 255, 255);
    list.emplace_back(image);
    return true;
}
} // namespace

wxColour ToColour(int color)
{
    // Red is in the lowest byte: 0xFF8000 gives red 0, green 128 and blue 255. Bits above the
    // third byte are dropped. `FromColour` uses the same order.
    return {static_cast<unsigned char>(color), static_cast<unsigned char>(color >> 8),
            static_cast<unsigned char>(color >> 16)};
}

int FromColour(const wxColour& colour)
{
    return static_cast<int>(colour.GetRGB());
}

wxColour TextColourOn(const wxColour& background)
{
    return background.GetLuminance() > 0.5 ? *wxBLACK : *wxWHITE;
}

wxSize GetAveCharSize(const wxDC& dc)
{
    const wxString letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    const wxSize size = dc.GetTextExtent(letters);
    // Rounded down: 400 pixels for the 52 letters give 7.
    return {size.x / static_cast<int>(letters.length()), size.y};
}

wxSize TextSize(const wxString& text, int max_width, const wxFont& font)
{
    wxBitmap pixel(1, 1);
    // A memory context needs a bitmap before it can measure, and one pixel is enough.
    wxMemoryDC dc(pixel);
    dc.SetFont(font);
    return Measure(BreakIntoLines(text, dc, max_width), dc);
}

void DrawMultilineText(const wxString& text, wxDC& dc, const wxRect& rect, Placing horizontal, Placing vertical,
                       Placing alignment, bool wrap)
{
    const std::vector<wxString> lines = BreakIntoLines(text, dc, wrap ? rect.width : 0);
    const wxSize block = Measure(lines, dc);
    wxPoint corner(rect.x + Offset(horizontal, rect.width - block.x), rect.y + Offset(vertical, rect.height - block.y));

    const wxDCClipper clipper(dc, rect);
    for (const wxString& line : lines)
    {
        // Each line is shifted within the block, not within the rectangle. If both placings have
        // the value 1, a 60 pixel line in a 100 pixel block in a 200 pixel rectangle starts at 50
        // + 20 = 70.
        dc.DrawText(line, corner.x + Offset(alignment, block.x - dc.GetTextExtent(line).x), corner.y);
        corner.y += dc.GetCharHeight();
    }
}

bool AddBitmapToImageList(std::vector<wxBitmap>& list, const wxString& file_name)
{
    return AddImage(list, DecodePicture(ReadFile2(file_name)));
}

bool AddBitmapToImageList(std::vector<wxBitmap>& list, const void* data, size_t size)
{
    return AddImage(list, DecodePicture({static_cast<const char*>(data), size}));
}

bool BitmapFlip(bool vertical, bool horizontal, const wxImage& source, wxImage& destination)
{
    if (!source.IsOk())
        return false;
    // `Copy` is needed because assigning a `wxImage` only shares its pixels: without it an
    // unturned `destination` would share them with `source`.
    const wxImage turned = vertical ? source.Mirror(false) : source.Copy();
    destination = horizontal ? turned.Mirror(true) : turned;
    return true;
}

void NormalizeRect(TRect& rect)
{
    if (rect.Left > rect.Right)
        std::swap(rect.Left, rect.Right);
    if (rect.Top > rect.Bottom)
        std::swap(rect.Top, rect.Bottom);
}

void LimitRect(TRect& rect, TRect bounds)
{
    // `std::clamp` needs ordered bounds. `rect` itself isn't put in order, and one that lies
    // wholly outside shrinks onto the edge: 20 to 30 within 0 to 10 becomes 10 to 10.
    NormalizeRect(bounds);
    for (int* x : {&rect.Left, &rect.Right})
        *x = std::clamp(*x, bounds.Left, bounds.Right);
    for (int* y : {&rect.Top, &rect.Bottom})
        *y = std::clamp(*y, bounds.Top, bounds.Bottom);
}

bool PointInRect(TRect rect, const wxPoint& point)
{
    NormalizeRect(rect);
    // All four edges count as inside, so 0 to 10 holds eleven positions.
    return rect.Left <= point.x && point.x <= rect.Right && rect.Top <= point.y && point.y <= rect.Bottom;
}
