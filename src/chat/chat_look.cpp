#include "chat/chat_look.h"

#include "base/global_object_holder.h"
#include "settings/settings.h"

#include <wx/settings.h>

#include <algorithm>

namespace
{
/// Black on white hurts on a dark desktop. Where the player has chosen no colours yet, these are chosen for him; the
/// options page shows them like any others.
void ChooseColoursForDarkDesktop()
{
    const bool chosen = settings().GetEntryList("/Chat/Colour").Index("Background") != wxNOT_FOUND;
    if (chosen || !wxSystemSettings::GetAppearance().IsDark())
        return;
    settings().SetChatColourBackground("#232629");
    settings().SetChatColourNormal("#E6E6E6");
    settings().SetChatColourMine("#9C9C9C");
    settings().SetChatColourHighlight("#FF7070");
    settings().SetChatColourNotification("#FF7070");
    settings().SetChatColourAction("#DE94F0");
    settings().SetChatColourJoinPart("#5FB55F");
    settings().SetChatColourServer("#6FB3E0");
    settings().SetChatColourClient("#54C75A");
    settings().SetChatColourError("#F28B82");
    settings().SetChatColourTime("#8C8CB4");
}

/// Each ";" ends a word, the last one too.
std::vector<wxString> SplitWords(wxString words)
{
    std::vector<wxString> split;
    while (!words.empty())
    {
        wxString rest;
        split.push_back(words.BeforeFirst(';', &rest));
        words = rest;
    }
    return split;
}
} // namespace

ChatLook::ChatLook()
{
    ChooseColoursForDarkDesktop();
    Reload();
}

void ChatLook::Reload()
{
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
