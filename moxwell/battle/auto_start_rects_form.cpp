/*
 * Computes start rectangles from two choices and two sliders, previews them on the minimap and
 * puts them into the hosted battle. Each change of a control runs RecreatePreview, which refills
 * m_rectangles, and ApplyCurrentConfiguration uses that list as it stands. Both layouts are
 * computed in per cent for north against south; swapping the axes gives west against east.
 */
#include "moxwell/battle/auto_start_rects_form.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/map_picture.h"
#include "moxwell/battle/start_rects.h"
#include "moxwell/forms/layout.h"
#include "moxwell/preferences/preferences.h"

#include <wx/dcmemory.h>

namespace
{
constexpr int whole = 100;
constexpr int preview_size = 150;

// Centres the bands, each half the thickness high. Length 60 and thickness 30 give left = 20, so
// slot 0 is 20,0 to 80,15 and slot 1 is 20,85 to 80,100. Halves are cut to whole numbers: a
// thickness of 1 gives bands without height.
std::vector<TStartRectangleInfo> TwoBands(int length, int thickness)
{
    const int left = (whole - length) / 2;
    return {{left, 0, left + length, thickness / 2, 0}, {left, whole - thickness / 2, left + length, whole, 1}};
}

// Length and thickness are each shared by two corners: 100 and 30 give boxes of 50 by 15. Slots
// run row by row, from 0 at the top left to 3 at the bottom right.
std::vector<TStartRectangleInfo> FourCorners(int length, int thickness)
{
    const int width = length / 2;
    const int height = thickness / 2;
    return {{0, 0, width, height, 0},
            {whole - width, 0, whole, height, 1},
            {0, whole - height, width, whole, 2},
            {whole - width, whole - height, whole, whole, 3}};
}

wxPoint OnPreview(int x, int y)
{
    // The 1.0 keeps the factor at 1.5; whole-number division would make it 1. By default lrint
    // rounds halves to the even number, so 15 per cent is 22.5 and becomes 22, and 85 is 127.5 and
    // becomes 128.
    const auto scaled = [](int per_cent)
    { return static_cast<int>(std::lrint(per_cent * (1.0 * preview_size / whole))); };
    return {scaled(x), scaled(y)};
}

wxBitmap DrawPreview(const wxImage& minimap, const std::vector<TStartRectangleInfo>& rectangles, const wxFont& font)
{
    // Without a minimap the rectangles are drawn on a black square of the same size.
    wxBitmap preview(minimap.IsOk() ? minimap.Scale(preview_size, preview_size, wxIMAGE_QUALITY_BILINEAR)
                                    : wxImage(preview_size, preview_size));
    wxMemoryDC dc(preview);
    dc.SetPen(*wxBLUE_PEN);
    dc.SetBrush(*wxWHITE_BRUSH);
    dc.SetFont(font.Bold());
    dc.SetTextForeground(*wxBLUE);
    for (const TStartRectangleInfo& rectangle : rectangles)
    {
        const wxPoint corner = OnPreview(rectangle.Left, rectangle.Top);
        // Both corners are rounded before subtracting, so rectangles that share an edge in per
        // cent share it in pixels too.
        const wxPoint extent = OnPreview(rectangle.Right, rectangle.Bottom) - corner;
        const wxRect area(corner, wxSize(extent.x, extent.y));
        dc.DrawRectangle(area);
        dc.DrawLabel(std::to_string(rectangle.Slot), area, wxALIGN_CENTER);
    }
    return preview;
}
} // namespace

TAutoStartRectsForm::TAutoStartRectsForm()
    : Form("AutoStartRectsForm", "Start rectangles options", wxDefaultSize, fixed)
{
    const auto preview = [this] { RecreatePreview(); };
    wxPanel* group = NewGroupBox(this, "PositionsGroupBox", "Starting positions");
    TypeComboBox = NewChoice(group, "TypeComboBox", {"North vs. south", "West vs. east"}, preview);
    GroupsComboBox = NewChoice(group, "GroupsComboBox", {"2 ally teams", "4 ally teams"}, preview);
    LengthTracker = NewTrackBar(group, "LengthTracker", 1, whole, preview);
    ThicknessTracker = NewTrackBar(group, "ThicknessTracker", 1, whole, preview);
    // Setting values from code sends no events, so RecreatePreview doesn't run before PreviewImage
    // exists. FormShow draws the first preview.
    TypeComboBox->SetSelection(0);
    GroupsComboBox->SetSelection(0);
    LengthTracker->SetValue(whole);
    ThicknessTracker->SetValue(30);
    SetContent(group, Fields({{NewLabel(group, "TypeLabel", "Type:"), TypeComboBox},
                              {NewLabel(group, "GroupsLabel", "No. of groups:"), GroupsComboBox},
                              {NewLabel(group, "LengthLabel", "Length:"), LengthTracker},
                              {NewLabel(group, "ThicknessLabel", "Thickness:"), ThicknessTracker}}));

    PreviewImage = NewImage(this, "PreviewImage", wxImage(preview_size, preview_size));
    wxButton* apply = NewButton(this, "ApplyButton", "Apply", [this] { ApplyCurrentConfiguration(); });
    wxButton* close = NewButton(this, "CloseButton", "Close", [this] { Close(); });
    close->SetDefault();
    SetContent(this, Column({Row({Grow(group), Column({NewLabel(this, "PreviewLabel", "Preview:"), PreviewImage})},
                                 layout_margin),
                             Row({Spring(), apply, close})},
                            layout_margin));
}

void TAutoStartRectsForm::RecreatePreview()
{
    const auto arrange = GroupsComboBox->GetSelection() == 1 ? FourCorners : TwoBands;
    m_rectangles = arrange(LengthTracker->GetValue(), ThicknessTracker->GetValue());
    // Swapping x and y turns the north band 20,0 to 80,15 into the west band 0,20 to 15,80. With
    // four corners, slots 1 and 2 change places while 0 and 3 stay in theirs.
    if (const bool west_against_east = TypeComboBox->GetSelection() == 1; west_against_east)
        for (TStartRectangleInfo& rectangle : m_rectangles)
            rectangle = {rectangle.Top, rectangle.Left, rectangle.Bottom, rectangle.Right, rectangle.Slot};
    PreviewImage->SetBitmap(DrawPreview(BattleForm->MapImage->GetPicture(), m_rectangles, GetFont()));
}

void TAutoStartRectsForm::ApplyCurrentConfiguration()
{
    // Anyone can look at previews, but only the host gets further than this.
    if (!TBattleForm::IsHosting())
        return BattleForm->AddTextToChat("Unable to add start rectangles - only host is allowed change it!",
                                         Colors.Info);
    if (m_rectangles.empty())
        return BattleForm->AddTextToChat("Unable to add start rectangles - no rectangles specified!", Colors.Info);

    // The old boxes go first, so that the new ones replace them rather than join them.
    BattleForm->mnuClearBoxesClick();
    SetItemIndex(BattleForm->StartPosRadioGroup, StartPosChooseInGame);
    for (const TStartRectangleInfo& rectangle : m_rectangles)
    {
        // SendStartRect is given only the slot, so the rectangle has to be stored under it
        // beforehand.
        BattleForm->AddStartRect(rectangle.Slot, {rectangle.Left, rectangle.Top, rectangle.Right, rectangle.Bottom});
        SendStartRect(rectangle.Slot);
    }
}
