/*
 * Gives the options of a game or map their rows in the battle room and keeps their text in step
 * with the editors. A value from outside comes in by `SetValue`, which fills the editor and
 * records `Value` without sending anything. The player's choice comes in by `Edit`, which ends in
 * `OnChange`, where a host sends the script tag. Subclasses supply the editor and the form in
 * which the text is sent. Windows are held by weak references, since a parent window may destroy
 * them first.
 */
#include "moxwell/battle/lua_option.h"

#include "base/safe_text.h"
#include "common/number_field.h"
#include "common/writing_line.h"
#include "moxwell/battle/after_click.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/option_numbers.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/forms/handle_and_skip.h"
#include "moxwell/forms/layout.h"
#include "moxwell/lobby/own_changes.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"

#include <wx/msgdlg.h>

namespace
{
constexpr int editor_width = 190;
constexpr int row_margin = 3;
// As many as a step is rounded to when the option is read; a finer step would not show.
constexpr int shown_decimals = 4;

/// "ModOption_fog_Editor".
wxString ComponentName(const TLuaOption& option, const wxString& part)
{
    wxString name = (option.TagPrefix == ModOptionPrefix ? "ModOption_" : "MapOption_") + option.Key + "_" + part;
    name.Replace(".", "_");
    return name;
}

// Calls the handler when the editor loses the focus. Enter moves the focus to the chat and so
// takes the same way, without a call of its own.
void WhenLeft(wxWindow& editor, const std::function<void()>& handler)
{
    editor.Bind(wxEVT_KILL_FOCUS,
                [&editor, handler](wxFocusEvent& event)
                {
                    event.Skip();
                    // A window that is being destroyed may lose the focus too, and the option that
                    // the handler uses may be going with it.
                    if (!editor.IsBeingDeleted())
                        HandleAndSkip(editor, event, handler);
                });
    // Who is ready with it goes on in the chat.
    editor.Bind(wxEVT_CHAR_HOOK,
                [](wxKeyEvent& key)
                {
                    if (key.GetKeyCode() == WXK_RETURN || key.GetKeyCode() == WXK_NUMPAD_ENTER)
                        BattleForm->InputEdit->SetFocus();
                    else
                        key.Skip();
                });
}

// Gives a reference, so the empty text has to outlive the call. An index of -1 becomes a huge
// `size_t` and ends there as well.
const wxString& ItemAt(const std::vector<wxString>& items, size_t index)
{
    static const wxString none;
    return index < items.size() ? items[index] : none;
}
} // namespace

TLuaOption::~TLuaOption()
{
    if (m_component)
        m_component->Destroy();
}

wxWindow& TLuaOption::GetComponent(wxWindow& parent, const LuaOptionList& own_list)
{
    if (m_component)
        return *m_component;

    if (Section.empty() && !IsSection())
        Section = DefaultSectionKey;
    // The box exists only when `GetComponent` of the section ran earlier. Otherwise the row lands
    // in the parent and stays there, as it is made once. Keys are matched without regard to case.
    const auto section = std::ranges::find_if(own_list, [this](const auto& option)
                                              { return option->IsSection() && option->Key.IsSameAs(Section, false); });
    const bool has_box = !IsSection() && section != own_list.end() && (*section)->m_component;
    m_component = MakeComponent(has_box ? *(*section)->m_component : parent);
    return *m_component;
}

void TLuaOption::SetValue(const wxString& text)
{
    SetText(text);
    if (m_editor)
        ShowText();
    NoteValue(text);
}

void TLuaOption::NoteValue(const wxString& text)
{
    // Stays true once a value differed, even if a later one changes nothing.
    Changed = Changed || Value != text;
    Value = text;
    if (Changed)
        BattleForm->RefreshQuickLookText();
}

void TLuaOption::OnChange()
{
    // Sends, for instance, "GAME/MODOPTIONS/fog=1". `toString` is virtual, so a subclass decides
    // on the form of the value.
    if (TBattleForm::IsHosting() && BattleDetailsSendEnabled)
        SendScriptTags({OneLine(TagPrefix + Key + "=" + toString())});
}

void TLuaOption::Enable(bool enable)
{
    // Both are null before `MakeRow` has run, and nothing is remembered then: a row made later
    // starts enabled.
    for (wxWindow* control : {m_caption.get(), m_editor.get()})
        if (control)
            control->Enable(enable);
}

// A change of map or game takes the option and its button away under the box.
void TLuaOption::OnDescriptionButtonClick() const
{
    AfterClick([text = Name + " : " + Description] { MessageDlg(text, MessageKind::Information); });
}

// `m_editor` stays null here, so `SetValue` records the text without showing it.
wxWindow* TLuaOption::MakeComponent(wxWindow& parent)
{
    wxPanel* row = NewPanel(&parent, ComponentName(*this, "Panel"));
    wxStaticText* label = NewLabel(row, ComponentName(*this, "Label"), Name + " : Unknown option type");
    label->SetForegroundColour(ToColour(Colors.Error));
    SetContent(row, Row({LayoutItem(), label}), row_margin);
    return row;
}

wxWindow* TLuaOption::MakeRow(wxWindow& parent)
{
    wxPanel* row = NewPanel(&parent, ComponentName(*this, "Panel"));
    m_caption = NewLabel(row, ComponentName(*this, "Label"), Name + " :", wxST_ELLIPSIZE_END);
    m_caption->SetMinSize({editor_width / 2, wxDefaultCoord});
    // `ShowText` writes into `m_editor` without a check, so the editor has to be set first, and a
    // class that uses this row must override `MakeEditor`.
    m_editor = MakeEditor(*row);
    m_editor->SetMinSize({editor_width, wxDefaultCoord});
    ShowText();
    for (wxWindow* control : {m_caption.get(), m_editor.get()})
        control->SetToolTip(Description);
    wxButton* help = NewButton(
        row, ComponentName(*this, "Help"), "?", [this] { OnDescriptionButtonClick(); }, wxBU_EXACTFIT);
    SetContent(row, Row({LayoutItem(), Grow(m_caption.get()), m_editor.get(), help, LayoutItem()}), row_margin);
    LeadWritingTo([] { return BattleForm->InputEdit; }, *row);
    return row;
}

void TLuaOption::SetText(const wxString& text)
{
    m_text = text;
    m_has_text = true;
}

// Leaves `Value` and `Changed` alone: those follow `SetValue` and `NoteValue`.
void TLuaOption::Edit(const wxString& text)
{
    SetText(text);
    BattleForm->RefreshQuickLookText();
    OnChange();
}

wxWindow* TLuaOptionSection::MakeComponent(wxWindow& parent)
{
    wxPanel* box = NewGroupBox(&parent, ComponentName(*this, "Section"), Name);
    box->SetToolTip(Description);
    return box;
}

void TLuaOptionBool::SetValue(const wxString& text)
{
    // Called for its exception alone: a bad text is refused before the option or its check box has
    // changed.
    ReadTruth(text);
    TLuaOption::SetValue(text);
}

wxString TLuaOptionBool::toString() const
{
    return !Text().empty() && ReadTruth(Text()) ? "1" : "0";
}

wxString TLuaOptionBool::ShownValue() const
{
    return toString() == "0" ? "False" : "True";
}

wxWindow* TLuaOptionBool::MakeEditor(wxWindow& row)
{
    wxCheckBox* box = NewCheckBox(&row, ComponentName(*this, "Editor"), "");
    ComponentOf(box).OnClick = [this, box] { Edit(box->GetValue() ? "1" : "0"); };
    return box;
}

void TLuaOptionBool::ShowText()
{
    static_cast<wxCheckBox&>(*m_editor).SetValue(toString() == "1");
}

wxString TLuaOptionString::toString() const
{
    return OneLine(Text());
}

wxWindow* TLuaOptionString::MakeEditor(wxWindow& row)
{
    wxTextCtrl* edit = NewEdit(&row, ComponentName(*this, "Editor"));
    edit->SetMaxLength(std::max(MaxLength, 0));
    // Each change is kept at once, but only leaving the field passes it on to `OnChange`.
    ComponentOf(edit).OnChange = [this, edit] { SetText(edit->GetValue()); };
    WhenLeft(*edit, [this, edit] { Edit(edit->GetValue()); });
    return edit;
}

void TLuaOptionString::ShowText()
{
    auto& edit = static_cast<wxTextCtrl&>(*m_editor);
    // Writing the same text again could move the cursor under the player's hands. `ChangeValue`
    // sends no change event, so this doesn't come back as typing.
    if (edit.GetValue() != Text())
        edit.ChangeValue(Text());
}

void TLuaOptionNumber::OnChange()
{
    // `std::clamp` needs its ends in order, so a maximum below the minimum leaves just the
    // minimum. With 0 to 100 a typed 250 becomes 100, and an unreadable text becomes the default.
    // Snapping may step over an end, hence the second clamp.
    const double highest = std::max(MinValue, MaxValue);
    const double typed = ReadDecimal(Text()).value_or(ReadDecimal(DefaultValue).value_or(MinValue));
    const double cropped = std::clamp(typed, MinValue, highest);
    SetText(DecimalText(std::clamp(SnapToStep(cropped, StepValue), MinValue, highest)));
    if (m_editor)
        ShowText();
    TLuaOption::OnChange();
}

wxWindow* TLuaOptionNumber::MakeEditor(wxWindow& row)
{
    const wxString name = ComponentName(*this, "Editor");
    // A spin control needs a step to count by. Without one the number is typed as plain text, and
    // `OnChange` brings it into range.
    if (StepValue <= 0)
    {
        wxTextCtrl* edit = NewEdit(&row, name);
        TypePointForComma(*edit);
        WhenLeft(*edit, [this, edit] { Edit(edit->GetValue()); });
        return edit;
    }
    auto* spin = new wxSpinCtrlDouble(&row, wxID_ANY, {}, wxDefaultPosition, wxDefaultSize, wxSP_ARROW_KEYS, MinValue,
                                      std::max(MinValue, MaxValue), MinValue, StepValue);
    spin->SetDigits(shown_decimals);
    TypePointForComma(*spin);
    WhenLeft(*spin, [this, spin] { Edit(DecimalText(spin->GetValue())); });
    return Own(OwnerFor(row), name, spin, "TSpTBXSpinEdit");
}

void TLuaOptionNumber::ShowText()
{
    if (auto* spin = dynamic_cast<wxSpinCtrlDouble*>(m_editor.get()))
        spin->SetValue(ReadDecimal(Text()).value_or(MinValue));
    else
        static_cast<wxTextCtrl&>(*m_editor).ChangeValue(Text());
}

size_t TLuaOptionList::SelectedIndex() const
{
    // With the keys "low" and "High" the text "HIGH" gives 1, so `toString` has "High", as the
    // list spells it.
    const auto item =
        std::ranges::find_if(ItemKeys, [this](const wxString& key) { return key.IsSameAs(Text(), false); });
    return item == ItemKeys.end() ? 0 : item - ItemKeys.begin();
}

wxString TLuaOptionList::toString() const
{
    return ItemAt(ItemKeys, SelectedIndex());
}

wxString TLuaOptionList::nameToString() const
{
    return ItemAt(ItemNames, SelectedIndex());
}

void TLuaOptionList::OnDescriptionButtonClick() const
{
    wxString text = Name + " : " + Description + "\n";
    for (size_t i = 0; i < ItemNames.size(); ++i)
        text += "\n     " + ItemNames[i] + " = " + ItemAt(ItemDescriptions, i);
    AfterClick([text] { wxMessageBox(text, "Mod option description", wxOK | wxICON_NONE, BattleForm); });
}

wxWindow* TLuaOptionList::MakeEditor(wxWindow& row)
{
    wxChoice* choice = NewChoice(&row, ComponentName(*this, "Editor"), ItemNames);
    // The names are what the player sees; the key at the same place becomes the value.
    ComponentOf(choice).OnChange = [this, choice] { Edit(ItemAt(ItemKeys, choice->GetSelection())); };
    return choice;
}

void TLuaOptionList::ShowText()
{
    // False for a list without items, where `SelectedIndex` still gives 0.
    if (SelectedIndex() < ItemNames.size())
        static_cast<wxChoice&>(*m_editor).SetSelection(SelectedIndex());
}

void UnLoadLuaOptions(LuaOptionList& options)
{
    // The list is empty before the first of them goes: a row that loses the focus may ask for it.
    std::exchange(options, {}).clear();
}
