#pragma once

#include "chat/chat_output_line.h"

#include <wx/stc/stc.h>

#include <deque>
#include <string>
#include <vector>

/// The text of a chat. Lines wait here and are written together, without those that the history would drop at once:
/// one by one, each costs a repaint and a new layout.
class ChatOutput : public wxStyledTextCtrl
{
public:
    ChatOutput(wxWindow* parent, wxWindowID id);

    void UseLook();

    void Append(ChatOutputLine line);
    void WriteWaiting();

    /// Back (-1) or on (1). After going back, the text stays where it is until the player returns to its end.
    void TurnPage(int direction);
    void ShowNewest();

    /// The keyboard belongs to the input line: whoever turns to a chat wants to write.
    bool AcceptsFocusFromKeyboard() const override { return false; }

    /// The link at a position that was clicked.
    wxString GetLinkAt(int position);

private:
    struct Style : ChatTextStyle
    {
        bool link;
    };

    char GetStyleNumber(const ChatTextStyle& wanted, bool link);
    void Collect(const wxString& text, const ChatTextStyle& style);
    void WriteCollected();
    bool IsAtEnd();
    void ShowEnd();
    void FollowIfAtEnd();
    void OnPlayerScrolls(wxEvent& event);
    void OnResize(wxSizeEvent& event);

    std::vector<Style> m_styles;

    std::deque<ChatOutputLine> m_waiting;
    int m_written = 0;     ///< lines in the control
    int m_outdated = 0;    ///< of them, those that have to go
    bool m_follows = true; ///< the player reads the newest lines, not older ones

    std::string m_new_text;
    std::string m_new_styles;
};
