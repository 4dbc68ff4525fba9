/*
 * Keeps the list of ignored users and the form that edits it. The names live in `m_names`, which
 * the box only mirrors, so lookups and changes go through that list, whether they come from the
 * form or from other code. A tick counts as soon as it is changed, while the switch for the whole
 * list reaches the preferences when the form closes.
 */
#include "moxwell/windows/ignore_list_form.h"

#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/preferences/preferences.h"

TIgnoreListForm::TIgnoreListForm() : Form("IgnoreListForm", "Ignore list", {400, 460})
{
    EnableIgnoresCheckBox = NewCheckBox(this, "EnableIgnoresCheckBox", "Enable ignore list");
    IgnoreListBox = NewCheckListBox(this, "IgnoreListBox");
    // Done here because loading and adding names need the box to be tied to the list.
    m_names.ShowIn(*IgnoreListBox);
    AddIgnoreEdit = NewEdit(this, "AddIgnoreEdit");
    AddIgnoreEdit->SetFocus();
    SetContent(this, Column({EnableIgnoresCheckBox, Grow(IgnoreListBox),
                             NewLabel(this, "RemoveLabel", "(To remove item, select it and press DELETE)"),
                             RowWithAddButton(AddIgnoreEdit, "AddButton", [this] { AddButtonClick(); }),
                             NewLabel(this, "CaseLabel", "(all names are case-sensitive)"),
                             NewParagraph(this, "NoteLabel",
                                          "Note: ignoring a user means filtering out his channel and private messages, "
                                          "but not his battle window messages",
                                          52),
                             Row({Spring(), NewButton(this, "DoneButton", "Done", [this] { Close(); })})}));
}

void TIgnoreListForm::LoadIgnoreListFromFile(const wxString& path)
{
    m_names.AppendFromFile(path);
}

void TIgnoreListForm::SaveIgnoreListToFile(const wxString& path) const
{
    m_names.SaveToFile(path);
}

bool TIgnoreListForm::IgnoringUser(const wxString& name) const
{
    // The search stops at the first match: if that entry is unticked the answer is no, whatever
    // follows. `UseIgnoreList` is not looked at here.
    const auto found = std::ranges::find(m_names.GetItems(), name, &TickedList::Item::text);
    return found != m_names.GetItems().end() && found->ticked;
}

void TIgnoreListForm::AddToIgnoreList(const wxString& name)
{
    const auto has_name = [&](const TickedList::Item& item) { return item.text.IsSameAs(name, false); };
    // A new entry is ticked by default, so it takes effect at once.
    if (std::ranges::none_of(m_names.GetItems(), has_name))
        m_names.Append({name});
}

void TIgnoreListForm::RemoveFromIgnoreList(const wxString& name)
{
    const auto found = std::ranges::find(m_names.GetItems(), name, &TickedList::Item::text);
    // `Remove` wants a row number, which is the distance from the start; it then deletes the entry
    // from both list and box.
    if (found != m_names.GetItems().end())
        m_names.Remove(found - m_names.GetItems().begin());
}

void TIgnoreListForm::AddButtonClick()
{
    m_names.Append({AddIgnoreEdit->GetValue()});
    AddIgnoreEdit->Clear();
}

void TIgnoreListForm::FormClose()
{
    CurrentPreferences.UseIgnoreList = EnableIgnoresCheckBox->GetValue();
}
