#pragma once

#include <wx/string.h>

#include <functional>
#include <vector>

class wxCheckListBox;
class wxListBox;
class wxSizer;
class wxTextCtrl;

// What the windows of highlights, notifications, ignore list and perform list share.

/// The lines that are not empty; one may begin with byte 0. None when the file can't be read.
std::vector<wxString> ReadListFile(const wxString& path);
/// A failure leaves the old file, and is a line of the main log.
void WriteListFile(const wxString& path, const std::vector<wxString>& lines);

/// Lets the Delete key remove the selected row.
void RemoveOnDeleteKey(wxListBox& box, std::function<void(int row)> remove);

/// A field and its "Add" button, which Enter in the field presses, too.
wxSizer* RowWithAddButton(wxTextCtrl* edit, const wxString& button_name, std::function<void()> add);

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
