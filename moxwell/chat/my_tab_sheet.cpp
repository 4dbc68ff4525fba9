/*
 * Builds a chat page from an output view with an input line docked below it, and fits the input's
 * height to its text. The memo's handler and `ApplyFont` both end in `FitInput`, so the
 * constructor makes and docks both controls before it applies the font.
 */
#include "moxwell/chat/my_tab_sheet.h"

#include "common/writing_line.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/native_looks.h"
#include "moxwell/preferences/preferences.h"

#include <gtk/gtk.h>

namespace
{

constexpr int input_padding = 7;
constexpr int most_input_lines = 4;

} // namespace

TMyTabSheet::TMyTabSheet(wxWindow& parent, const wxString& caption, const wxString& component_name)
    : wxPanel(&parent), Caption(caption)
{
    Hide();
    AddComponent(&parent, component_name, *this, "TMyTabSheet").owns_its_controls = true;

    InputEdit = NewMemo(
        this, "InputEdit", 1, [this] { FitInput(); }, wxTE_DONTWRAP);
    MakeInputLine(*InputEdit, input_padding);
    RichEdit = new TExRichEdit(this, "RichEdit");
    Dock(InputEdit, Align::Bottom, 1);
    Dock(RichEdit, Align::Client);
    LeadWritingTo([this] { return InputEdit; }, *RichEdit);
    ApplyFont();
}

void TMyTabSheet::ApplyFont()
{
    RichEdit->SetFont(ChatFont.ToFont());
    InputEdit->SetFont(ChatFont.ToFont());
    FitInput();
}

void TMyTabSheet::SetFocus()
{
    gtk_widget_grab_focus(InputEdit->GetConnectWidget());
}

void TMyTabSheet::FitInput()
{
    // An empty input still counts as one line, and longer text stops growing it at four. With
    // characters 16 pixels high, three lines need 3 * 16 + 2 * 7 = 62 pixels plus the border.
    const int lines = std::clamp(InputEdit->GetNumberOfLines(), 1, most_input_lines);
    const int height = lines * InputEdit->GetCharHeight() + 2 * input_padding + InputEdit->GetWindowBorderSize().y;
    if (height != GetDockedExtent(InputEdit))
        SetDockedExtent(InputEdit, height);
}
