/*
 * Makes toolkit controls and changes their values from code. A maker builds the control and hands
 * it to `Name`, which registers it with its owner and stores the handler that the player's events
 * will run. The toolkit's setters run no handler, so the ones here do it through `Click` or
 * `Change`, and only when the value really changes; a handler that sets the same value again
 * therefore doesn't call itself without end. Changes of caption or visibility lead to a new layout
 * instead.
 */
#include "moxwell/forms/controls.h"

#include "common/shorten.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/menus.h"

#include <gtk/gtk.h>
#include <wx/settings.h>

namespace
{
// The control must already have its parent, from which the search for the owner starts. The
// handlers may be stored after the events are bound, because they are read from the record at each
// event.
template <typename Control>
Control* Name(Control* control, const wxString& name, Handler on_click = {}, Handler on_change = {})
{
    Component& component = AddComponent(&OwnerFor(*control->GetParent()), name, *control);
    component.OnClick = std::move(on_click);
    component.OnChange = std::move(on_change);
    return control;
}

wxArrayString ToArray(const Texts& texts)
{
    return {texts.size(), texts.data()};
}

/// wxWidgets tells only of a click that selects another row.
void ClickSelectedRow(wxMouseEvent& event)
{
    event.Skip();
    auto* list = static_cast<wxListBox*>(event.GetEventObject());
    // The button goes down before the selection moves, so this still compares with the old row.
    // With row 3 selected, a click on 3 is reported here and a click on 5 by the toolkit's own
    // event: the handler runs once either way. The call is put off because the handler may destroy
    // the list, which must not happen amid its mouse event.
    if (const int row = list->HitTest(event.GetPosition()); row != wxNOT_FOUND && row == list->GetSelection())
        list->CallAfter([list] { Click(list); });
}

int WidthOfLetters(const wxWindow& window, int letters)
{
    return window.GetTextExtent(wxString('n', letters)).x;
}

/// wxWidgets makes a field the lower, the larger its letters are.
class LineEdit : public wxTextCtrl
{
public:
    using wxTextCtrl::wxTextCtrl;

private:
    wxSize DoGetSizeFromTextSize(int width, int height) const override
    {
        constexpr int frame = 8;
        // With letters 20 pixels high, a height of 20 is raised to 28 before the base class adds
        // its own share, while a height of 30 stays.
        return wxTextCtrl::DoGetSizeFromTextSize(width, std::max(height, GetCharHeight() + frame));
    }
};
} // namespace

wxStaticText* NewLabel(wxWindow* parent, const wxString& name, const wxString& caption, long style)
{
    return Name(new wxStaticText(parent, wxID_ANY, wxControl::EscapeMnemonics(caption), wxDefaultPosition,
                                 wxDefaultSize, style),
                name);
}

wxStaticText* NewBoldLabel(wxWindow* parent, const wxString& name, const wxString& caption, long style)
{
    wxStaticText* label = NewLabel(parent, name, {}, style);
    label->SetFont(label->GetFont().Bold());
    // Set after the font, so that the label is measured in bold letters. `SetLabelText` escapes a
    // "&" by itself.
    label->SetLabelText(caption);
    return label;
}

wxStaticText* NewParagraph(wxWindow* parent, const wxString& name, const wxString& text, int letters)
{
    wxStaticText* label = NewLabel(parent, name, text);
    // The limit is in pixels: at 7 a letter, 70 letters make 490. `Wrap` writes the line breaks
    // into the present label, so a text that is set later isn't broken.
    label->Wrap(label->GetCharWidth() * letters);
    return label;
}

wxStaticText* NewLink(wxWindow* parent, const wxString& name, const wxString& caption, Handler on_click)
{
    wxStaticText* link = NewLabel(parent, name, caption);
    link->SetFont(link->GetFont().Underlined());
    link->SetForegroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_HOTLIGHT));
    link->SetCursor(wxCursor(wxCURSOR_HAND));
    ComponentOf(link).OnClick = std::move(on_click);
    return link;
}

wxStaticBitmap* NewImage(wxWindow* parent, const wxString& name, const wxBitmap& picture, Handler on_click)
{
    return Name(new wxStaticBitmap(parent, wxID_ANY, picture), name, std::move(on_click));
}

wxGauge* NewProgressBar(wxWindow* parent, const wxString& name, int max)
{
    return Name(new wxGauge(parent, wxID_ANY, max), name);
}

wxButton* NewButton(wxWindow* parent, const wxString& name, const wxString& caption, Handler on_click, long style)
{
    return Name(new wxButton(parent, wxID_ANY, caption, wxDefaultPosition, wxDefaultSize, style), name,
                std::move(on_click));
}

wxButton* NewMenuButton(wxWindow* parent, const wxString& name, const wxString& caption, wxMenu* menu, long style)
{
    wxButton* button = NewButton(parent, name, caption + L" \u25BE", {}, style);
    // Stored afterwards, because the handler needs the finished button. It keeps a plain pointer
    // to the menu, which must live as long as the button can be clicked.
    ComponentOf(button).OnClick = [menu, button] { PopupBelow(menu, button); };
    return button;
}

wxCheckBox* NewCheckBox(wxWindow* parent, const wxString& name, const wxString& caption, Handler on_click)
{
    return Name(new wxCheckBox(parent, wxID_ANY, caption), name, std::move(on_click));
}

wxRadioButton* NewRadioButton(wxWindow* parent, const wxString& name, const wxString& caption, Handler on_click,
                              long style)
{
    return Name(new wxRadioButton(parent, wxID_ANY, caption, wxDefaultPosition, wxDefaultSize, style), name,
                std::move(on_click));
}

wxRadioBox* NewRadioGroup(wxWindow* parent, const wxString& name, const wxString& caption, const Texts& items,
                          Handler on_click, int columns)
{
    return Name(new wxRadioBox(parent, wxID_ANY, caption, wxDefaultPosition, wxDefaultSize, ToArray(items), columns,
                               wxRA_SPECIFY_COLS),
                name, std::move(on_click));
}

wxTextCtrl* NewEdit(wxWindow* parent, const wxString& name, int letters, Handler on_change, long style)
{
    auto* edit = new LineEdit(parent, wxID_ANY, {}, wxDefaultPosition, wxDefaultSize, style);
    // Only the width is asked for; the height is left to the toolkit.
    edit->SetInitialSize({edit->GetSizeFromTextSize(WidthOfLetters(*edit, letters)).x, wxDefaultCoord});
    return Name(edit, name, {}, std::move(on_change));
}

wxTextCtrl* NewMemo(wxWindow* parent, const wxString& name, int lines, Handler on_change, long style)
{
    auto* memo = new wxTextCtrl(parent, wxID_ANY, {}, wxDefaultPosition, wxDefaultSize, style | wxTE_MULTILINE);
    // GTK writes the text against the frame.
    for (const auto set_margin :
         {gtk_text_view_set_left_margin, gtk_text_view_set_right_margin, gtk_text_view_set_top_margin})
        set_margin(GTK_TEXT_VIEW(memo->GetConnectWidget()), layout_gap / 2);
    memo->SetInitialSize({WidthOfLetters(*memo, 20), memo->GetCharHeight() * lines + layout_margin});
    return Name(memo, name, {}, std::move(on_change));
}

wxSpinCtrl* NewSpinEdit(wxWindow* parent, const wxString& name, int min, int max, Handler on_change)
{
    // Starts at 0, or at the bound nearest to it: 5 for 5 to 10, -3 for -10 to -3. `std::clamp`
    // needs its lower bound not to exceed the upper, hence the inner `std::max` for a `max` below
    // `min`.
    auto* edit = new wxSpinCtrl(parent, wxID_ANY, {}, wxDefaultPosition, wxDefaultSize, wxSP_ARROW_KEYS, min, max,
                                std::clamp(0, min, std::max(min, max)));
    return Name(edit, name, {}, std::move(on_change));
}

wxSlider* NewTrackBar(wxWindow* parent, const wxString& name, int min, int max, Handler on_change)
{
    // Starts at `min`. The range is kept at least one step long: 0 to 0 becomes 0 to 1.
    return Name(new wxSlider(parent, wxID_ANY, min, min, std::max(max, min + 1)), name, {}, std::move(on_change));
}

wxChoice* NewChoice(wxWindow* parent, const wxString& name, const Texts& items, Handler on_change)
{
    return Name(new wxChoice(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, ToArray(items)), name, {},
                std::move(on_change));
}

wxComboBox* NewComboBox(wxWindow* parent, const wxString& name, const Texts& items, Handler on_change)
{
    return Name(new wxComboBox(parent, wxID_ANY, {}, wxDefaultPosition, wxDefaultSize, ToArray(items)), name, {},
                std::move(on_change));
}

wxListBox* NewListBox(wxWindow* parent, const wxString& name, Handler on_click, long style)
{
    auto* list = new wxListBox(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, 0, nullptr, style);
    // Bound only if there is a handler from the start. One that is set later hears only of clicks
    // that select another row.
    if (on_click)
        list->Bind(wxEVT_LEFT_DOWN, &ClickSelectedRow);
    return Name(list, name, std::move(on_click));
}

wxCheckListBox* NewCheckListBox(wxWindow* parent, const wxString& name, Handler on_change)
{
    return Name(new wxCheckListBox(parent, wxID_ANY), name, {}, std::move(on_change));
}

void SetChecked(wxCheckBox* box, bool checked)
{
    if (box->GetValue() == checked)
        return;
    box->SetValue(checked);
    Click(box);
}

void SetChecked(wxRadioButton* button, bool checked)
{
    // One of a group is always checked: it is cleared by checking another.
    if (button->GetValue() || !checked)
        return;
    button->SetValue(true);
    Click(button);
}

void SetItemIndex(wxControl* control, int index)
{
    // Throws `std::bad_cast` for a control that has no items.
    auto& items = dynamic_cast<wxItemContainerImmutable&>(*control);
    // Done before the comparison below, so that index 7 among three items counts as no item and
    // runs nothing if none was selected.
    if (index < 0 || index >= static_cast<int>(items.GetCount()))
        index = wxNOT_FOUND;
    const bool is_radio_group = dynamic_cast<wxRadioBox*>(control);
    // A radio group can't be cleared by a selection of none, so such a request leaves it as it is.
    if (items.GetSelection() == index || (is_radio_group && index == wxNOT_FOUND))
        return;
    items.SetSelection(index);
    // Must agree with the events in `KindOf`: lists and radio groups report a choice as a click,
    // choices and combo boxes as a change.
    if (is_radio_group || dynamic_cast<wxListBox*>(control))
        Click(control);
    else
        Change(control);
}

void SetPosition(wxSlider* bar, int position)
{
    const int before = bar->GetValue();
    bar->SetValue(position);
    // Read back instead of compared with `position`, because the toolkit keeps the value in range:
    // a bar from 0 to 10 that stands at 10 stays there when 15 is asked for, and no handler runs.
    if (bar->GetValue() != before)
        Change(bar);
}

void SetPosition(wxSpinCtrl* edit, int value)
{
    const int before = edit->GetValue();
    edit->SetValue(value);
    if (edit->GetValue() != before)
        Change(edit);
}

void SetText(wxTextCtrl* edit, const wxString& text)
{
    if (edit->GetValue() == text)
        return;
    // `SetValue` would send a text event and so run the handler once more, besides the call below.
    edit->ChangeValue(text);
    Change(edit);
}

void SetCaption(wxWindow* control, const wxString& caption)
{
    const wxString shown = Shorten(caption, longest_message);
    const wxString label = dynamic_cast<wxStaticText*>(control) ? wxControl::EscapeMnemonics(shown) : shown;
    // `GetLabel` gives the escaped form, "R&&D" for "R&D", so it has to be compared with the
    // escaped text. Otherwise such a label would be laid out again at each call.
    if (control->GetLabel() == label)
        return;
    control->SetLabel(label);
    Relayout(control);
}

void SetVisible(wxWindow* control, bool visible)
{
    // `Show` gives false when the control was already in that state, which spares the layout.
    if (control->Show(visible))
        Relayout(control);
}
