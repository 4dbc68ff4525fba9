#pragma once

#include <wx/colour.h>
#include <wx/font.h>

#include <map>
#include <vector>

/// How chats look and what they draw attention to. A chat line must not cost a look into the settings: they are read
/// once, and again when the player applies others.
class ChatLook
{
public:
    ChatLook();

    /// Takes over what the settings say now.
    void Reload();

    /// What a colour from before the last `Reload` is now, for the lines that are written already.
    wxColour GetSuccessor(const wxColour& colour) const;

    /// Changes with every `Reload`.
    int GetVersion() const { return m_version; }

    /// Whether the channel shows who joins and leaves; "game/battle" is the battle room.
    bool DisplaysJoinLeave(const wxString& channel);
    void SetDisplaysJoinLeave(bool display, const wxString& channel);

    wxColour normal;
    wxColour mine;
    wxColour highlight;
    wxColour action;
    wxColour join_part;
    wxColour server;
    wxColour client;
    wxColour error;
    wxColour time;
    wxColour background;
    wxFont font;
    wxFont fixed_font;

    std::vector<wxString> highlighted_words;
    bool attention_on_highlight;
    bool pm_sound;
    bool smart_scroll;
    bool log;

    /// So many lines are kept; 0 or less keeps all.
    int history_length;

private:
    std::vector<wxColour> GetColours() const;

    int m_version = 0;
    std::vector<wxColour> m_former_colours;
    std::map<wxString, bool> m_displays_join_leave;
};

ChatLook& chatlook();
