#pragma once

#include <wx/bitmap.h>
#include <wx/colour.h>
#include <wx/dc.h>
#include <wx/image.h>

#include <vector>

/// Colours are stored and passed as numbers, 0x00BBGGRR.
wxColour ToColour(int color);
int FromColour(const wxColour& colour);
/// Black or white, whichever can be read on it.
wxColour TextColourOn(const wxColour& background);

wxSize GetAveCharSize(const wxDC& dc);
/// With a width of 0 the text is not wrapped.
wxSize TextSize(const wxString& text, int max_width, const wxFont& font);

enum class Placing
{
    Start,
    Middle,
    End
};

/// Places the block of text in the rectangle, and each line in the block. Nothing is drawn outside the rectangle.
void DrawMultilineText(const wxString& text, wxDC& dc, const wxRect& rect, Placing horizontal = Placing::Start,
                       Placing vertical = Placing::Start, Placing alignment = Placing::Start, bool wrap = true);

/// White is transparent in a picture that has no transparency of its own. False when it can't be read.
bool AddBitmapToImageList(std::vector<wxBitmap>& list, const wxString& file_name);
bool AddBitmapToImageList(std::vector<wxBitmap>& list, const void* data, size_t size);

bool BitmapFlip(bool vertical, bool horizontal, const wxImage& source, wxImage& destination);

/// A rectangle by its edges, which belong to it. They may be the wrong way round while it is being dragged.
struct TRect
{
    int Left = 0;
    int Top = 0;
    int Right = 0;
    int Bottom = 0;

    bool operator==(const TRect&) const = default;
};

void NormalizeRect(TRect& rect);
void LimitRect(TRect& rect, TRect bounds);
bool PointInRect(TRect rect, const wxPoint& point);
