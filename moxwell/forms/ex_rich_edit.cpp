/*
 * Queues the lines of a chat and writes them into the text control in batches, so that a burst
 * costs one change of the view instead of many. `AddLine` puts a line into `m_waiting` and starts
 * a timer. `WriteWhenSeen` answers it and has `WriteWaiting` empty the queue; while the view is
 * hidden it does nothing, and the next painting starts the timer again. What needs the complete
 * text, such as `GetLines` and `ScrollToEnd`, writes the queue first.
 */
#include "moxwell/forms/ex_rich_edit.h"

#include "base/checks.h"
#include "base/rtf.h"
#include "common/shorten.h"
#include "moxwell/forms/component.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/preferences/color_table.h"
#include "moxwell/preferences/preferences.h"

#include <wx/tokenzr.h>

namespace
{
constexpr int milliseconds_between_writes = 100;
/// While the lines come faster than anybody reads.
constexpr int milliseconds_between_busy_writes = 250;
constexpr size_t lines_in_a_busy_write = 4;
// With a limit of 500 lines nothing is dropped until 520 are there; then 20 go at once and 500
// stay.
constexpr int lines_dropped_together = 20;

std::vector<wxString> SplitIntoLines(wxString text)
{
    text.Replace("\r\n", "\n");
    const wxArrayString lines = wxStringTokenize(text, "\n", wxTOKEN_RET_EMPTY_ALL);
    return {lines.begin(), lines.end()};
}
} // namespace

TExRichEdit::TExRichEdit(wxWindow* parent, const wxString& name) : ChatText(parent, wxID_ANY)
{
    Own(OwnerFor(*parent), name, this, "TExRichEdit");
    SetMinSize({60, 50});
    SetWrapStartIndent(2);
    SetFont(ChatFont.ToFont());

    m_write_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { WriteWhenSeen(); });
    // The timer of a hidden view has run out without writing. The text is written just after this
    // painting, not within it.
    Bind(wxEVT_PAINT,
         [this](wxPaintEvent& event)
         {
             event.Skip();
             if (!m_waiting.empty() && !m_write_timer.IsRunning())
                 m_write_timer.StartOnce(1);
         });
    for (const auto& type : {wxEVT_SCROLLWIN_THUMBTRACK, wxEVT_SCROLLWIN_THUMBRELEASE})
        Bind(type,
             [this](wxScrollWinEvent& event)
             {
                 event.Skip();
                 m_scrolling = event.GetEventType() == wxEVT_SCROLLWIN_THUMBTRACK;
             });
}

bool TExRichEdit::SetFont(const wxFont& font)
{
    m_fonts[0] = font;
    m_fonts[1] = font.Bold();
    m_fonts[2] = font.Underlined();
    m_fonts[3] = font.Bold().Underlined();
    // Styles that the history uses already keep their weight and underline, and take only the new
    // face.
    for (Style& style : m_styles)
        style.font = GetFontOf({{}, 0, style.font.GetWeight() >= wxFONTWEIGHT_BOLD, style.font.GetUnderlined()});
    ApplyStyles(*wxBLACK, font, *wxWHITE);
    // A style that comes later has the whole history laid out anew.
    for (const ColorSetting& setting : ColorSettings)
        Collect({}, ToColour(Colors.*setting.member), font);
    return ChatText::SetFont(font);
}

const wxFont& TExRichEdit::GetFontOf(const ChatRun& run) const
{
    // Bold alone gives 1, underlined alone 2, both 3: the order in which `SetFont` fills the
    // array.
    return m_fonts[run.bold + 2 * run.underlined];
}

void TExRichEdit::AddLine(const wxString& text, int color, bool follow_the_end)
{
    if (!follow_the_end)
        StopFollowing();
    // When lines wait already, the timer runs, or the view is hidden and its painting will start it.
    if (m_waiting.empty() && !m_write_timer.IsRunning())
        m_write_timer.StartOnce(milliseconds_between_writes);
    m_waiting.push_back({{Shorten(text, longest_chat_line), color}});
}

// The reference holds only until the line is written or dropped, so it must not be kept.
ChatLine& TExRichEdit::GetLastLine()
{
    ASSERT_LOGIC(!m_waiting.empty(), "the last line is written already");
    return m_waiting.back();
}

void TExRichEdit::DeleteFirstLines(int count)
{
    // Written lines are older than waiting ones, so they go first: with 3 written and 5 waiting, a
    // count of 4 takes the 3 and one that waits.
    for (; count > 0 && CountKeptLines() > 0; --count)
        OutdateLine();
    for (; count > 0 && !m_waiting.empty(); --count)
        m_waiting.pop_front();
}

void TExRichEdit::ClearLines()
{
    m_waiting.clear();
    ForgetLines();
}

void TExRichEdit::InsertRichText(const wxString& rtf)
{
    for (const wxString& line : SplitIntoLines(RtfToText(rtf)))
        AddLine(line, 0, false);
    WriteWaiting();
}

int TExRichEdit::CountLines() const
{
    return CountKeptLines() + static_cast<int>(m_waiting.size());
}

std::vector<wxString> TExRichEdit::GetLines()
{
    WriteWaiting();
    return SplitIntoLines(GetText());
}

void TExRichEdit::WriteWhenSeen()
{
    if (m_waiting.empty() || !IsShownOnScreen())
        return;
    // Counted before the writing, which empties the queue. After 4 or more lines the timer runs on
    // with nothing waiting, so `AddLine` doesn't start its shorter one, and the next lines gather
    // for up to 250 ms.
    const bool is_busy = m_waiting.size() >= lines_in_a_busy_write;
    WriteWaiting();
    if (is_busy)
        m_write_timer.StartOnce(milliseconds_between_busy_writes);
}

void TExRichEdit::WriteWaiting()
{
    for (const ChatLine& line : std::exchange(m_waiting, {}))
    {
        BeginLine();
        for (const ChatRun& run : line)
            Collect(run.text, ToColour(run.color), GetFontOf(run));
    }
    WriteCollected();
    // Lines that weren't to be followed hold only this writing back.
    if (!Follows())
        FollowIfAtEnd();
}

bool TExRichEdit::FindCharacterAt(const wxPoint& point, wxString& line, int& column)
{
    const int position = CharPositionFromPointClose(point.x, point.y);
    if (position == wxSTC_INVALID_POSITION)
        return false;
    const int number = LineFromPosition(position);
    line = GetLineText(number);
    // Positions count bytes of UTF-8: behind a single "é" the position is 2, but the column 1.
    column = CountCharacters(PositionFromLine(number), position);
    return true;
}

void TExRichEdit::ScrollToEnd()
{
    WriteWaiting();
    ShowNewest();
}

void AddTextToRichEdit(TExRichEdit* view, const wxString& text, int color, bool follow_the_end, int highlight_start)
{
    // A lower limit than before takes more than one step.
    while (CurrentPreferences.LimitChatLogs &&
           view->CountLines() >= std::max(CurrentPreferences.ChatLogsLimit, 0) + lines_dropped_together)
        view->DeleteFirstLines(lines_dropped_together);

    const bool is_one_line = text.find('\n') == wxString::npos;
    for (const wxString& line : is_one_line ? std::vector{text} : SplitIntoLines(text))
        view->AddLine(line, color, follow_the_end);
    // The line still waits, as no timer event comes in between, so `GetLastLine` can return it. Of
    // a text with several lines this concerns only the last.
    if (HighlightLastLine)
        HighlightLastLine(*view, highlight_start);
}
