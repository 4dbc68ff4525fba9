/*
 * Keeps the chat settings in one shared object, so that reading a colour or a switch needs no call
 * into the settings. Reload copies them afresh, remembers the colours it replaces and raises the
 * version; a window that compares this number notices the change, and GetSuccessor then recolours
 * what is already written. The join/leave flags are fetched one channel at a time, when first
 * asked for.
 */
#include "chat/chat_look.h"

#include "base/global_object_holder.h"
#include "settings/settings.h"

#include <wx/settings.h>

#include <algorithm>

namespace
{
/// As people type them: "alice; tank; ".
std::vector<wxString> SplitWords(const wxString& text)
{
    std::vector<wxString> words;
    for (wxString word : wxSplit(text, ';', '\0'))
    {
        // An empty one would be found in every line.
        if (!word.Trim().Trim(false).empty())
            words.push_back(word);
    }
    return words;
}
} // namespace

ChatLook::ChatLook()
{
    settings().FitChatColoursToDesktop(wxSystemSettings::GetAppearance().IsDark());
    Reload();
}

void ChatLook::Reload()
{
    // Must come before the members below are overwritten: GetSuccessor pairs old and new colours
    // by their place in this list.
    m_former_colours = GetColours();
    normal = settings().GetChatColourNormal();
    mine = settings().GetChatColourMine();
    highlight = settings().GetChatColourHighlight();
    action = settings().GetChatColourAction();
    join_part = settings().GetChatColourJoinPart();
    server = settings().GetChatColourServer();
    client = settings().GetChatColourClient();
    error = settings().GetChatColourError();
    time = settings().GetChatColourTime();
    background = settings().GetChatColourBackground();
    font = settings().GetChatFont();
    fixed_font = font;
    fixed_font.SetFamily(wxFONTFAMILY_MODERN);

    highlighted_words = SplitWords(settings().GetHighlightedWords());
    attention_on_highlight = settings().GetReqAttOnHighlight();
    pm_sound = settings().GetChatPMSound();
    smart_scroll = settings().GetSmartScrollEnabled();
    log = settings().GetChatLogEnable();
    history_length = settings().GetChatHistoryLength();
    m_displays_join_leave.clear();
    ++m_version;
}

std::vector<wxColour> ChatLook::GetColours() const
{
    return {normal, mine, highlight, action, join_part, server, client, error, time};
}

wxColour ChatLook::GetSuccessor(const wxColour& colour) const
{
    // A colour at index 2 of the old list, the former highlight, becomes the present highlight. Of
    // equal old colours the first decides, and a colour that isn't in the list stays as it is.
    const auto former = std::ranges::find(m_former_colours, colour);
    return former == m_former_colours.end() ? colour : GetColours()[former - m_former_colours.begin()];
}

bool ChatLook::DisplaysJoinLeave(const wxString& channel)
{
    const auto [entry, is_new] = m_displays_join_leave.try_emplace(channel);
    if (is_new)
        entry->second = settings().GetDisplayJoinLeave(channel);
    return entry->second;
}

void ChatLook::SetDisplaysJoinLeave(bool display, const wxString& channel)
{
    settings().SetDisplayJoinLeave(display, channel);
    m_displays_join_leave[channel] = display;
}

ChatLook& chatlook()
{
    static constinit GlobalObjectHolder<ChatLook> holder;
    return holder;
}
