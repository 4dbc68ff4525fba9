#include "common/player_writing.h"

#include "common/gtk.h"
#include "common/window_utils.h"
#include "common/writing_line.h"

#include <wx/textentry.h>
#include <wx/toplevel.h>
#include <wx/utils.h>
#include <wx/weakref.h>

#include <chrono>
#include <cstdint>
#include <utility>
#include <vector>

namespace
{
const wxTextEntryBase* FindField(const wxWindow& window, const GtkWidget* widget)
{
    if (window.m_focusWidget == widget)
        return dynamic_cast<const wxTextEntryBase*>(&window);
    for (const wxWindow* child : window.GetChildren())
        if (!child->IsTopLevel())
            if (const wxTextEntryBase* field = FindField(*child, widget))
                return field;
    return nullptr;
}

/// The one that has the keyboard, or gets it back when the player returns to this window.
const wxTextEntryBase* FindFieldInUse(const wxWindow& window)
{
    const auto* widget = CallGtk<const GtkWidget*>("gtk_window_get_focus", window.GetHandle());
    const wxTextEntryBase* field = widget ? FindField(window, widget) : nullptr;
    return field && field->IsEditable() ? field : nullptr;
}

/// Where the player is writing; null while he isn't.
const wxTextEntryBase* FindLineInUse(const wxWindow& main_window)
{
    const wxWindow* window = wxGetTopLevelParent(const_cast<wxWindow*>(&main_window));
    for (wxWindow* other : wxTopLevelWindows)
        if (other != window && other->IsShown() && static_cast<wxTopLevelWindow*>(other)->IsActive())
            if (const wxTextEntryBase* field = FindFieldInUse(*other))
                return field;
    const wxTextEntryBase* field = FindFieldInUse(*window);
    return field && !field->IsEmpty() ? field : nullptr;
}

/// In any window of the program. Both times are the X server's; without one he has touched nothing.
bool HasJustTypedOrClicked(const wxWindow& main_window)
{
    constexpr uint32_t milliseconds_until_rest = 10000;
    if (wxGetDisplayInfo().type != wxDisplayX11)
        return false;
    auto* const surface =
        CallGtk<void*>("gtk_widget_get_window", wxGetTopLevelParent(const_cast<wxWindow*>(&main_window))->GetHandle());
    auto* const display = CallGtk<void*>("gdk_display_get_default");
    return surface && CallGtk<uint32_t>("gdk_x11_get_server_time", surface) -
                              CallGtk<uint32_t>("gdk_x11_display_get_user_time", display) <
                          milliseconds_until_rest;
}

struct UnseenPage
{
    wxWeakRef<wxWindow> page;
    std::function<void()> turn_back;
    std::chrono::steady_clock::time_point seen_at;

    /// False also when he has gone elsewhere meanwhile.
    bool IsBefore(const wxWindow& writer) const
    {
        return page && page->IsShownOnScreen() && std::chrono::steady_clock::now() < seen_at &&
               wxGetTopLevelParent(page) == wxGetTopLevelParent(const_cast<wxWindow*>(&writer));
    }
};

/// The newest is the last: several may come at once.
std::vector<UnseenPage> unseen_pages;
} // namespace

bool IsPlayerWriting(const wxWindow& main_window)
{
    return FindLineInUse(main_window) != nullptr;
}

bool IsPlayerAtWork(const wxWindow& main_window)
{
    // An open menu, the list of a choice and a question hold the mouse and the keys.
    return CallGtk<void*>("gtk_grab_get_current") || IsPlayerWriting(main_window) || HasJustTypedOrClicked(main_window);
}

void LetWriterTurnBack(wxWindow& page, const std::function<void()>& turn_back)
{
    unseen_pages.push_back({&page, turn_back, std::chrono::steady_clock::now() + std::chrono::milliseconds(1500)});
}

bool TurnBackFor(const wxKeyEvent& key)
{
    auto* const writer = dynamic_cast<wxWindow*>(key.GetEventObject());
    if (unseen_pages.empty() || !writer || !Writes(key))
        return false;
    std::vector<UnseenPage> pages = std::exchange(unseen_pages, {});
    bool is_turned = false;
    for (; !pages.empty() && pages.back().IsBefore(*writer); pages.pop_back())
    {
        pages.back().turn_back();
        is_turned = true;
    }
    if (is_turned)
        RepeatKey(*writer);
    return is_turned;
}

void PlayersWish::Make(const wxWindow& main_window)
{
    m_is_made = true;
    m_field = FindLineInUse(main_window);
    m_text = m_field ? m_field->GetValue() : wxString();
}

bool PlayersWish::Fulfil(const wxWindow& main_window)
{
    const wxTextEntryBase* field = FindLineInUse(main_window);
    return std::exchange(m_is_made, false) && field == m_field && (!field || field->GetValue() == m_text);
}
