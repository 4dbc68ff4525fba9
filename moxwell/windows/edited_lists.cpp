/*
 * Keeps lists of texts in files of one entry per line, and ties a ticked list to the box that
 * shows it. `TickedList` holds the entries itself; the box reports ticks and the Delete key back
 * to it. `ShowIn` has to come before anything is appended or removed, since both also change the
 * box.
 */
#include "moxwell/windows/edited_lists.h"

#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/text.h"

#include <sstream>

std::vector<wxString> ReadListFile(const wxString& path)
{
    std::vector<wxString> lines;
    std::istringstream file(ReadOwnFile(path));
    for (std::string line; std::getline(file, line);)
    {
        // Lines are written with CR and LF, and `getline` takes off only the LF.
        if (line.ends_with('\r'))
            line.pop_back();
        if (!line.empty())
            lines.push_back(DecodeText(line));
    }
    return lines;
}

void WriteListFile(const wxString& path, const std::vector<wxString>& lines)
{
    std::string bytes;
    for (const wxString& line : lines)
    {
        std::string encoded = line.utf8_string();
        // Pasted text may hold them, and would come back as two entries.
        std::ranges::replace_if(
            encoded, [](char byte) { return byte == '\r' || byte == '\n'; }, ' ');
        bytes += encoded + "\r\n";
    }
    SaveOwnFile(path, bytes);
}

void RemoveOnDeleteKey(wxListBox& box, std::function<void(int row)> remove)
{
    // Other keys are skipped, so that the box still gets its arrows and letters.
    box.Bind(wxEVT_KEY_DOWN,
             [&box, remove = std::move(remove)](wxKeyEvent& key)
             {
                 const bool is_delete = key.GetKeyCode() == WXK_DELETE || key.GetKeyCode() == WXK_NUMPAD_DELETE;
                 if (is_delete && box.GetSelection() != wxNOT_FOUND)
                     remove(box.GetSelection());
                 else
                     key.Skip();
             });
}

wxSizer* RowWithAddButton(wxTextCtrl* edit, const wxString& button_name, std::function<void()> add)
{
    wxButton* button = NewButton(edit->GetParent(), button_name, "Add", std::move(add));
    button->SetDefault();
    return Row({Grow(edit), button});
}

void TickedList::ShowIn(wxCheckListBox& box)
{
    m_box = &box;
    ComponentOf(&box).OnChange = [this]
    {
        // The rows of box and list are matched by their number alone; the smaller count keeps both
        // in range if they differ.
        for (size_t row = 0; row < std::min<size_t>(m_items.size(), m_box->GetCount()); ++row)
            m_items[row].ticked = m_box->IsChecked(row);
    };
    RemoveOnDeleteKey(box, [this](int row) { Remove(row); });
}

void TickedList::Append(const Item& item)
{
    m_items.push_back(item);
    m_box->Check(m_box->Append(item.text), item.ticked);
}

void TickedList::Remove(size_t index)
{
    // A script may have changed the rows of the box.
    if (index < m_items.size())
        m_items.erase(m_items.begin() + index);
    if (index < m_box->GetCount())
        m_box->Delete(index);
}

void TickedList::AppendFromFile(const wxString& path)
{
    // The first character is the tick and never part of the text: byte 1 before "Bob" gives a
    // ticked "Bob", any other character an unticked one. Entries are added to those already there.
    for (const wxString& line : ReadListFile(path))
        Append({line.substr(1), line[0] == '\1'});
}

void TickedList::SaveToFile(const wxString& path) const
{
    std::vector<wxString> lines;
    // An unticked entry begins with byte 0, so the string is built with a count; as a C string it
    // would end there.
    for (const Item& item : m_items)
        lines.push_back(wxString(1, item.ticked ? '\1' : '\0') + item.text);
    WriteListFile(path, lines);
}
