#pragma once

#include <wx/stc/stc.h>

#include <functional>
#include <string>
#include <vector>

/// The view of a chat's lines, with links. It takes many lines at a time: one by one, each costs a repaint and a new
/// layout. The lines that wait for that are kept by the derived class.
class ChatText : public wxStyledTextCtrl
{
public:
    ChatText(wxWindow* parent, wxWindowID id);

    /// Back (-1) or on (1). After going back, the text stays where it is until the player returns to its end.
    void TurnPage(int direction);
    void ShowNewest();

    /// The focus belongs to the input line: whoever turns to a chat wants to write.
    bool AcceptsFocusFromKeyboard() const override { return false; }

    /// Called with a link that the player clicks; not when he selects it, perhaps to copy it.
    std::function<void(const wxString& url)> OnURLClick;

protected:
    struct Style
    {
        wxColour colour;
        wxFont font;
        bool link;
    };

    /// Shows the styles as they are now, on this background. The text keeps them.
    void ApplyStyles(const wxColour& colour, const wxFont& font, const wxColour& background);

    /// Lines in the control that are still wanted.
    int CountKeptLines() const { return m_written - m_outdated; }
    /// The oldest of them goes with the next writing.
    void OutdateLine() { ++m_outdated; }
    void ForgetLines();

    void BeginLine();
    void Collect(const wxString& text, const wxColour& colour, const wxFont& font);
    void WriteCollected();

    /// Whether the player's scrolling may keep the view from following new lines.
    virtual bool MayStayBehind() const { return true; }
    bool Follows() const { return m_follows; }
    void StopFollowing() { m_follows = false; }
    void FollowIfAtEnd();

    std::vector<Style> m_styles;

private:
    char GetStyleNumber(const wxColour& colour, const wxFont& font, bool link);
    void ApplyStyle(size_t index);
    wxString GetLinkAt(int position);
    void OnLinkReleased(wxStyledTextEvent& event);
    bool IsAtEnd();
    void ShowEnd();
    void OnPlayerScrolls(wxEvent& event);
    void OnResize(wxSizeEvent& event);

    wxColour m_background = *wxWHITE;
    int m_written = 0;     ///< lines in the control
    int m_outdated = 0;    ///< of them, those that have to go
    bool m_follows = true; ///< the player reads the newest lines, not older ones

    std::string m_new_text;
    std::string m_new_styles;
};
