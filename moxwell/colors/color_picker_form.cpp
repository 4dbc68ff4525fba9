/*
 * Keeps one picked colour in step across a saturation and value square, a hue bar, number fields,
 * a hex field, a swatch and the team palette. The state is `m_hue` with its mark and `m_point`,
 * from which `GetPickedColor` computes the colour afresh. The mouse enters through `MoveOnBar` and
 * `MoveOnSquare`, typed text through the `Take` methods, and both ways reach `ShowPicked` and then
 * update fields. Code that changes the hue must also destroy `m_square`, the picture cached for
 * it.
 */
#include "moxwell/colors/color_picker_form.h"

#include "moxwell/colors/gradient.h"
#include "moxwell/colors/swatch.h"
#include "moxwell/colors/team_palette.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/misc/text.h"
#include "moxwell/preferences/preferences.h"

#include <cmath>

namespace
{
constexpr int FullCircle = 360;
constexpr int Percent = 100;
/// The square has so many pixels for each per cent.
constexpr int CellSize = 3;
constexpr int Side = Percent * CellSize;
constexpr int BarWidth = 25;
constexpr int RingRadius = 5;
constexpr int HueMarkReach = 2;

int Rounded(int numerator, int denominator)
{
    return static_cast<int>(std::lrint(static_cast<double>(numerator) / denominator));
}

void Invert(wxImage& image, int x, int y)
{
    // Points off the image are skipped, so a ring near the edge is cut there.
    if (wxRect(image.GetSize()).Contains(x, y))
        SetPixel(image, x, y, ~PackColor(image.GetRed(x, y), image.GetGreen(x, y), image.GetBlue(x, y)));
}

/// Nothing unless all three hold a whole number.
std::optional<std::array<int, 3>> ReadNumbers(const std::array<const wxTextCtrl*, 3>& fields)
{
    std::array<int, 3> numbers{};
    for (size_t index = 0; index < fields.size(); ++index)
    {
        // `ToInt` fails on an empty or half-typed field such as "-", and then the callers leave
        // the picked colour as it is.
        if (!fields[index]->GetValue().ToInt(&numbers[index]))
            return std::nullopt;
    }
    return numbers;
}

void ShowNumber(wxTextCtrl* field, int number)
{
    // `ChangeValue` sends no text event, unlike `SetValue`, so showing a number does not start the
    // `Take` handlers again.
    field->ChangeValue(wxString() << number);
}
} // namespace

TColorPickerForm::TColorPickerForm() : Form("ColorPickerForm", "Color Picker", wxDefaultSize, fixed)
{
    wxSizer* gradients = CreateGradients();
    ColorPanel = NewSwatch(this, "ColorPanel", {81, 49});
    wxSizer* fields = CreateFields();
    m_palette = new TeamPalette(this, LinkedTeamColor, [this] { TakeColor(TeamColorTable[LinkedTeamColor]); });
    wxButton* reset = m_palette->NewResetButton();
    wxButton* cancel = NewButton(this, "btCancel", "Cancel", [this] { CloseWith(wxID_CANCEL); });
    wxButton* done = NewButton(this, "btDone", "Done", [this] { CloseWith(wxID_OK); });
    done->SetDefault();
    SetContent(this, Column({Row({gradients, Tall(Column({ColorPanel, fields, Grow(m_palette)}))}, layout_margin),
                             Row({reset, Spring(), cancel, done})},
                            layout_margin));
    // This reaches the gradients, the swatch, the fields and the palette, so it has to come after
    // all of them are made.
    SetPickerColor(PackColor(255, 255, 255));
}

wxSizer* TColorPickerForm::CreateGradients()
{
    MainGradiant = NewGradient(
        this, "MainGradiant", {Side, Side}, [this] { return DrawSquare(); },
        [this](const wxPoint& point) { MoveOnSquare(point); });
    SndGradiant = NewGradient(
        this, "SndGradiant", {BarWidth, Side}, [this] { return DrawBar(); },
        [this](const wxPoint& point) { MoveOnBar(point.y); });
    return Row({MainGradiant, SndGradiant});
}

wxSizer* TColorPickerForm::CreateFields()
{
    const auto number_field = [this](const char* name, void (TColorPickerForm::*take)())
    { return NewEdit(this, name, 4, [this, take] { (this->*take)(); }); };
    txtH = number_field("txtH", &TColorPickerForm::TakeHslFields);
    txtS = number_field("txtS", &TColorPickerForm::TakeHslFields);
    txtL = number_field("txtL", &TColorPickerForm::TakeHslFields);
    txtR = number_field("txtR", &TColorPickerForm::TakeRgbFields);
    txtG = number_field("txtG", &TColorPickerForm::TakeRgbFields);
    txtB = number_field("txtB", &TColorPickerForm::TakeRgbFields);
    txtColorHex = NewEdit(this, "txtColorHex", 8, {}, wxTE_PROCESS_ENTER);
    txtColorHex->SetToolTip("Hit Enter to validate");
    txtColorHex->Bind(wxEVT_TEXT_ENTER, [this](wxCommandEvent&) { TakeHexField(); });

    const auto label = [this](const char* name, const wxString& text) { return NewLabel(this, name, text); };
    return Column({Fields({{label("lblH", "H :"), txtH, label("lblHUnit", L"\u00B0"), label("lblR", "R :"), txtR},
                           {label("lblS", "S :"), txtS, label("lblSUnit", "%"), label("lblG", "G :"), txtG},
                           {label("lblL", "L :"), txtL, label("lblLUnit", "%"), label("lblB", "B :"), txtB}},
                          2),
                   Row({label("lblHex", "#"), Grow(txtColorHex)})});
}

void TColorPickerForm::SetPickerColor(int color)
{
    // The link is cut first, because `TakeColor` ends up in `SetLinkedColor`, which would
    // otherwise write the new colour over the entry that was linked before.
    LinkedTeamColor = -1;
    TakeColor(color);
    LinkedTeamColor = GetColorIndex({TeamColorTable.begin(), TeamColorTable.end()}, color);
    m_palette->Refresh();
}

int TColorPickerForm::GetPickedColor() const
{
    return HsvToColor(m_hue, GetSaturation(), GetValue());
}

int TColorPickerForm::GetSaturation() const
{
    // The last column still gives full saturation: 299 / 3 is 99.67, rounded to 100.
    return Rounded(m_point.x, CellSize);
}

int TColorPickerForm::GetValue() const
{
    // Values grow upwards: y = 0 gives 100, y = 180 gives 120 / 3 = 40, and the lowest row, 299,
    // rounds to 0.
    return Rounded(Side - m_point.y, CellSize);
}

void TColorPickerForm::MoveOnBar(int y)
{
    m_hue_mark = std::clamp(y, 0, Side);
    // The scale ends at 359, since 360 would be the same hue as 0. A mark at 100 gives 100 * 359 /
    // 300, rounded to 120.
    m_hue = Rounded(m_hue_mark * (FullCircle - 1), Side);
    m_square.Destroy();
    // The point stays where it is, but the picked colour depends on the hue too, so the whole
    // update runs.
    MoveOnSquare(m_point);
}

void TColorPickerForm::MoveOnSquare(const wxPoint& point)
{
    // A drag goes on outside the square, so both coordinates are held within 0 to 299.
    m_point = {std::clamp(point.x, 0, Side - 1), std::clamp(point.y, 0, Side - 1)};
    ShowPicked();
    ShowHslFields();
    ShowRgbFields(GetPickedColor());
}

// The three fields are not rewritten here, so that typing is not disturbed: a hue of 400 stays in
// its field while `SetHsl` works with 40.
void TColorPickerForm::TakeHslFields()
{
    if (const auto numbers = ReadNumbers({txtH, txtS, txtL}))
    {
        const auto [hue, saturation, value] = *numbers;
        SetHsl(hue, saturation, value);
        ShowRgbFields(GetPickedColor());
    }
}

void TColorPickerForm::TakeRgbFields()
{
    auto numbers = ReadNumbers({txtR, txtG, txtB});
    if (!numbers)
        return;
    // A typed 300 counts as 255, though its field keeps the 300.
    for (int& number : *numbers)
        number = std::clamp(number, 0, 255);
    const int color = std::apply(PackColor, *numbers);
    const auto [hue, saturation, value] = ColorToHsv(color);
    SetHsl(hue, saturation, value);
    ShowHslFields();
    // The hex field gets the colour of the RGB numbers, while the swatch shows it after rounding
    // to whole hue, saturation and value, which can differ slightly.
    ShowHexField(color);
}

void TColorPickerForm::TakeHexField()
{
    try
    {
        // The text is converted before `TakeColor` is entered, so a failed conversion leaves the
        // picked colour and the fields unchanged.
        TakeColor(StandardRGBToColor(HexToInt(txtColorHex->GetValue())));
    }
    catch (const std::invalid_argument&)
    {
        MessageDlg("You must enter a valid hexadecimal number.", MessageKind::Error);
    }
}

// Fills the RGB fields and reads them back at once, so that preset, clicked and hexadecimal
// colours take the same path as typed numbers.
void TColorPickerForm::TakeColor(int color)
{
    ShowRgbFields(color);
    TakeRgbFields();
}

void TColorPickerForm::SetHsl(int hue, int saturation, int value)
{
    // Wraps the hue into 0 to 359: 365 becomes 5, and -30 becomes 330, where a single `%` would
    // leave it negative.
    m_hue = (hue % FullCircle + FullCircle) % FullCircle;
    m_hue_mark = Rounded(m_hue * (Side - 1), FullCircle);
    m_square.Destroy();
    // The reverse of `GetSaturation` and `GetValue`. Saturation 100 would land at 300, just
    // outside the square, so it is held at 299, which reads back as 100. Value 0 is held at 299 in
    // the same way and reads back as 0.
    m_point = {std::min(std::clamp(saturation, 0, Percent) * CellSize, Side - 1),
               std::min(Side - std::clamp(value, 0, Percent) * CellSize, Side - 1)};
    ShowPicked();
}

void TColorPickerForm::ShowPicked()
{
    MainGradiant->Refresh();
    SndGradiant->Refresh();
    SetSwatchColor(ColorPanel, GetPickedColor());
    // A linked team colour follows at each step, also in the middle of a drag.
    m_palette->SetLinkedColor(GetPickedColor());
}

void TColorPickerForm::ShowHslFields()
{
    ShowNumber(txtH, m_hue);
    ShowNumber(txtS, GetSaturation());
    ShowNumber(txtL, GetValue());
}

void TColorPickerForm::ShowRgbFields(int color)
{
    ShowNumber(txtR, ColorToR(color));
    ShowNumber(txtG, ColorToG(color));
    ShowNumber(txtB, ColorToB(color));
    ShowHexField(color);
}

void TColorPickerForm::ShowHexField(int color)
{
    txtColorHex->ChangeValue(wxString::Format("%06X", ColorToStandardRGB(color)));
}

wxImage TColorPickerForm::DrawSquare()
{
    if (!m_square.IsOk())
    {
        // Computing 100 by 100 cells and enlarging them threefold takes a ninth of the conversions
        // that 300 by 300 pixels would.
        wxImage cells(Percent, Percent);
        for (int value = 0; value < Percent; ++value)
        {
            for (int saturation = 0; saturation < Percent; ++saturation)
                SetPixel(cells, saturation, Percent - 1 - value, HsvToColor(m_hue, saturation, value));
        }
        m_square = cells.Scale(Side, Side);
    }
    // The ring goes on a copy, so the cached square stays unmarked and serves later paints until
    // the hue changes.
    wxImage marked = m_square.Copy();
    for (int y = -RingRadius; y <= RingRadius; ++y)
    {
        for (int x = -RingRadius; x <= RingRadius; ++x)
        {
            // Takes the pixels whose distance from the point rounds to 5: (3, 4) and (5, 1) belong
            // to the ring, (4, 4) at 5.66 does not.
            if (std::lrint(std::hypot(x, y)) == RingRadius)
                Invert(marked, m_point.x + x, m_point.y + y);
        }
    }
    return marked;
}

wxImage TColorPickerForm::DrawBar() const
{
    wxImage bar(BarWidth, Side);
    for (int y = 0; y < Side; ++y)
    {
        const int color = HsvToColor(Rounded(y * FullCircle, Side), Percent, Percent);
        const int distance = std::abs(y - m_hue_mark);
        for (int x = 0; x < BarWidth; ++x)
        {
            // The mark is a hollow frame five rows high. With the mark at 150, rows 148 and 152
            // are inverted across the bar, rows 149 to 151 only at their two ends.
            const bool is_mark = distance == HueMarkReach || (distance < HueMarkReach && (x == 0 || x == BarWidth - 1));
            SetPixel(bar, x, y, is_mark ? ~color : color);
        }
    }
    return bar;
}

// Blocks until the dialog ends. `ColorPickerForm` must have been created before the first call.
int InputColor(const wxString& caption, int color)
{
    ColorPickerForm->SetTitle(caption);
    ColorPickerForm->SetPickerColor(color);
    return ColorPickerForm->ShowModal() == wxID_OK ? ColorPickerForm->GetPickedColor() : color;
}
