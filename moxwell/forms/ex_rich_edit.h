#pragma once

#include "common/chat_text.h"

#include <wx/timer.h>

#include <deque>

/// A stretch of a chat line in one look.
struct ChatRun
{
    wxString text;
    int color = 0;
    bool bold = false;
    bool underlined = false;
};

using ChatLine = std::vector<ChatRun>;

/// The view of a chat, always on white. New lines wait, and are written ten times a second; those of a hidden view when
/// it is shown or read. `SetFont` gives all of its text another font.
class TExRichEdit : public ChatText
{
public:
    /// It names itself, and belongs to its form or tab.
    TExRichEdit(wxWindow* parent, const wxString& name);

    void AddLine(const wxString& text, int color, bool follow_the_end = true);
    /// The line that was added last, while it waits: highlighting cuts it into runs. Throws when none waits.
    ChatLine& GetLastLine();
    /// Drops the oldest lines, written or waiting.
    void DeleteFirstLines(int count);
    void ClearLines();
    /// Appends the text of an RTF document, without its formats.
    void InsertRichText(const wxString& rtf);

    int CountLines() const;
    /// All of them, also those that wait. The control's own `GetText` knows only the written ones.
    std::vector<wxString> GetLines();
    void WriteWaiting();

    /// The line under a point of the view, and the number of the character in it. False where there is no text.
    bool FindCharacterAt(const wxPoint& point, wxString& line, int& column);

    bool atBottom() const { return Follows(); }
    bool isScrolling() const { return m_scrolling; }
    void UpdateAtBottom() { FollowIfAtEnd(); }
    void ScrollToEnd();

    bool SetFont(const wxFont& font) override;

private:
    const wxFont& GetFontOf(const ChatRun& run) const;
    void WriteWhenSeen();

    std::deque<ChatLine> m_waiting;
    wxTimer m_write_timer;
    /// Plain, bold, underlined, both.
    wxFont m_fonts[4];
    bool m_scrolling = false;
};

/// Marks the player's words in the line that was just added, from this position on. Set while his words are known.
inline std::function<void(TExRichEdit& view, int start_position)> HighlightLastLine;

/// Appends a line: within the player's limit of lines, and with his words highlighted from `highlight_start` on.
void AddTextToRichEdit(TExRichEdit* view, const wxString& text, int color, bool follow_the_end, int highlight_start);
