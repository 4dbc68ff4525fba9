#pragma once

#include "moxwell/forms/form.h"

#include <wx/image.h>

class TeamPalette;

/// The program's one colour chooser, shown by `InputColor`; "Done" ends it with `wxID_OK`. It also edits the team
/// colours.
class TColorPickerForm : public Form<wxDialog>
{
public:
    TColorPickerForm();

    /// A colour that equals a team colour links that one.
    void SetPickerColor(int color);
    /// What `ColorPanel` shows: made from whole numbers of hue, saturation and value.
    int GetPickedColor() const;

    /// The entry of `TeamColorTable` that follows the picked colour, or -1.
    int LinkedTeamColor = -1;

    wxPanel* MainGradiant = nullptr;
    wxPanel* SndGradiant = nullptr;
    wxWindow* ColorPanel = nullptr;
    wxTextCtrl* txtH = nullptr;
    wxTextCtrl* txtS = nullptr;
    wxTextCtrl* txtL = nullptr;
    wxTextCtrl* txtR = nullptr;
    wxTextCtrl* txtG = nullptr;
    wxTextCtrl* txtB = nullptr;
    wxTextCtrl* txtColorHex = nullptr;

private:
    wxSizer* CreateGradients();
    wxSizer* CreateFields();

    int GetSaturation() const;
    int GetValue() const;

    void MoveOnBar(int y);
    void MoveOnSquare(const wxPoint& point);
    void TakeHslFields();
    void TakeRgbFields();
    void TakeHexField();
    void TakeColor(int color);

    void SetHsl(int hue, int saturation, int value);
    void ShowPicked();
    void ShowHslFields();
    void ShowRgbFields(int color);
    void ShowHexField(int color);

    wxImage DrawSquare();
    wxImage DrawBar() const;

    int m_hue = 0;
    int m_hue_mark = 0;
    wxPoint m_point;
    /// Without its mark; none after the hue has changed.
    wxImage m_square;
    TeamPalette* m_palette = nullptr;
};

inline TColorPickerForm* ColorPickerForm = nullptr;

/// Gives the colour as it was when the picker is cancelled.
int InputColor(const wxString& caption, int color);
