#pragma once

#include <wx/string.h>

#include <vector>

class wxCheckListBox;

// The files of the highlights, notifications, ignore list and perform list. A line of theirs may begin with byte 0.

/// The lines that are not empty. None when the file can't be read.
std::vector<wxString> ReadListFile(const wxString& path);
/// A failure leaves the old file, and is a line of the main log.
void WriteListFile(const wxString& path, const std::vector<wxString>& lines);

/// Texts with a tick each. A box only shows them: every chat line asks for them, and the toolkit is slow to answer.
class TickedList
{
public:
    struct Item
    {
        wxString text;
        bool ticked = true;
    };

    /// From now on the box follows the list, and the list the box's ticks and its Delete key.
    void ShowIn(wxCheckListBox& box);

    const std::vector<Item>& GetItems() const { return m_items; }
    void Append(const Item& item);
    void Remove(size_t index);

    void AppendFromFile(const wxString& path);
    void SaveToFile(const wxString& path) const;

private:
    std::vector<Item> m_items;
    wxCheckListBox* m_box = nullptr;
};
