#include "battleroom/drawn_choice.h"

#include <wx/dc.h>

DrawnChoice::DrawnChoice(wxWindow* parent, wxWindowID id)
    : wxOwnerDrawnComboBox(parent, id, "", wxDefaultPosition, wxDefaultSize, wxArrayString(), wxCB_READONLY)
{
    // Otherwise wxWidgets measures every entry.
    SetMinSize(wxSize(FromDIP(120), GetBestSize().y));
    SetExtraStyle(GetExtraStyle() | wxWS_EX_PROCESS_IDLE); // it takes the focus back then
    // While the list is closed, the wheel or a letter would change a host's map for everybody, and take its start
    // boxes.
    Bind(wxEVT_MOUSEWHEEL, [](wxMouseEvent&) {});
    Bind(wxEVT_CHAR, [](wxKeyEvent& key) { key.Skip(key.GetUnicodeKey() <= WXK_SPACE); });
    // A pick is reported after this, and its handlers have to find it.
    Bind(wxEVT_COMBOBOX_CLOSEUP,
         [this](wxCommandEvent& event)
         {
             event.Skip();
             CallAfter([this] { CallAfter([this] { ShowEntry(m_entry, m_text); }); });
         });
}

/// The search by letter in the open list selects and reports each entry that it finds: they are no picks.
bool DrawnChoice::TryBefore(wxEvent& event)
{
    if (event.GetEventType() == wxEVT_COMBOBOX)
    {
        if (IsPopupShown())
            return true;
        m_entry = GetSelection();
    }
    return wxOwnerDrawnComboBox::TryBefore(event);
}

void DrawnChoice::SetEntries(const wxArrayString& entries)
{
    if (IsPopupShown())
        Dismiss();
    Set(entries);
}

void DrawnChoice::Select(int entry)
{
    ShowEntry(entry, "");
}

void DrawnChoice::ShowEntry(int entry, const wxString& text)
{
    m_entry = entry;
    m_text = text;
    if (IsPopupShown())
        return;
    wxOwnerDrawnComboBox::Select(entry);
    if (entry == wxNOT_FOUND)
        SetText(text);
}

wxCoord DrawnChoice::OnMeasureItem(size_t) const
{
    return GetCharHeight() + FromDIP(8);
}

void DrawnChoice::OnDrawItem(wxDC& dc, const wxRect& rect, int item, int) const
{
    dc.DrawText(GetString(item), rect.x + FromDIP(6), rect.y + (rect.height - dc.GetCharHeight()) / 2);
}
