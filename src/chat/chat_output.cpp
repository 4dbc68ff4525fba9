#include "chat/chat_output.h"

#include "chat/chat_look.h"
#include "common/find_links.h"

#include <wx/settings.h>

#include <algorithm>

namespace
{
constexpr int lines_dropped_together = 20;

// The control keeps some of its 256 styles for itself.
constexpr size_t most_styles = 256 - (wxSTC_STYLE_LASTPREDEFINED - wxSTC_STYLE_DEFAULT + 1);

int NumberInControl(size_t index)
{
    return index < wxSTC_STYLE_DEFAULT ? index : index + wxSTC_STYLE_LASTPREDEFINED - wxSTC_STYLE_DEFAULT + 1;
}
} // namespace

ChatOutput::ChatOutput(wxWindow* parent, wxWindowID id)
    : wxStyledTextCtrl(parent, id, wxDefaultPosition, wxDefaultSize, wxBORDER_THEME)
{
    SetReadOnly(true);
    SetUndoCollection(false);
    SetWrapMode(wxSTC_WRAP_WORD);
    SetWrapIndentMode(wxSTC_WRAPINDENT_FIXED);
    SetWrapStartIndent(9); // below the text, not below the time
    SetUseHorizontalScrollBar(false);
    SetScrollWidth(1);
    for (int margin = 0; margin < wxSTC_MAX_MARGIN; ++margin)
        SetMarginWidth(margin, 0);
    SetMargins(6, 6);
    SetCaretStyle(wxSTC_CARETSTYLE_INVISIBLE);
    SetHotspotActiveUnderline(true);
    SetSelForeground(true, wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHTTEXT));
    SetSelBackground(true, wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT));
    UsePopUp(wxSTC_POPUP_NEVER);

    Bind(wxEVT_SIZE, &ChatOutput::OnResize, this);
    for (const auto& event :
         {wxEVT_SCROLLWIN_TOP, wxEVT_SCROLLWIN_BOTTOM, wxEVT_SCROLLWIN_LINEUP, wxEVT_SCROLLWIN_LINEDOWN,
          wxEVT_SCROLLWIN_PAGEUP, wxEVT_SCROLLWIN_PAGEDOWN, wxEVT_SCROLLWIN_THUMBTRACK, wxEVT_SCROLLWIN_THUMBRELEASE})
        Bind(event, &ChatOutput::OnPlayerScrolls, this);
    Bind(wxEVT_MOUSEWHEEL, &ChatOutput::OnPlayerScrolls, this);
    Bind(wxEVT_LEFT_UP, &ChatOutput::OnPlayerScrolls, this);
    Bind(wxEVT_KEY_DOWN, &ChatOutput::OnPlayerScrolls, this);
}

void ChatOutput::UseLook()
{
    StyleSetForeground(wxSTC_STYLE_DEFAULT, chatlook().normal);
    StyleSetFont(wxSTC_STYLE_DEFAULT, chatlook().font);
    for (int style = 0; style <= wxSTC_STYLE_MAX; ++style)
        StyleSetBackground(style, chatlook().background);
    for (size_t i = 0; i < m_styles.size(); ++i)
    {
        m_styles[i].colour = chatlook().GetSuccessor(m_styles[i].colour);
        StyleSetForeground(NumberInControl(i), m_styles[i].colour);
    }
}

char ChatOutput::GetStyleNumber(const ChatTextStyle& wanted, bool link)
{
    const auto known = std::ranges::find_if(
        m_styles, [&](const Style& style)
        { return style.link == link && style.colour == wanted.colour && style.font == wanted.font; });
    if (known != m_styles.end())
        return static_cast<char>(NumberInControl(known - m_styles.begin()));

    // After very many changes of the colours the oldest lines take on those of new ones.
    if (m_styles.size() == most_styles)
        m_styles.clear();
    const int number = NumberInControl(m_styles.size());
    m_styles.push_back({wanted, link});
    StyleSetForeground(number, wanted.colour);
    StyleSetBackground(number, chatlook().background);
    StyleSetFont(number, wanted.font);
    StyleSetUnderline(number, link);
    StyleSetHotSpot(number, link);
    return static_cast<char>(number);
}

void ChatOutput::Append(ChatOutputLine line)
{
    m_waiting.push_back(std::move(line));

    const int limit = chatlook().history_length;
    const int total = m_written - m_outdated + static_cast<int>(m_waiting.size());
    if (limit <= 0 || total <= limit)
        return;
    for (int i = std::min(lines_dropped_together, limit); i > 0; --i)
    {
        if (m_outdated < m_written)
            ++m_outdated;
        else
            m_waiting.pop_front();
    }
}

void ChatOutput::Collect(const wxString& text, const ChatTextStyle& style)
{
    const wxScopedCharBuffer utf8 = text.utf8_str();
    const size_t start = m_new_text.size();
    m_new_text.append(utf8.data(), utf8.length());
    // The control would break the line at a carriage return, and draw other control characters as boxes.
    std::replace_if(
        m_new_text.begin() + start, m_new_text.end(), [](unsigned char c) { return c < ' '; }, ' ');
    m_new_styles.append(utf8.length(), GetStyleNumber(style, false));
    for (const TextSpan& link : FindLinks({utf8.data(), utf8.length()}))
        m_new_styles.replace(start + link.start, link.length, link.length, GetStyleNumber(style, true));
}

void ChatOutput::WriteWaiting()
{
    if (m_waiting.empty())
        return;

    for (const ChatOutputLine& line : m_waiting)
    {
        // Between the lines, not behind them: the last line on the screen is the newest, not an empty one.
        if (m_written++ > 0)
        {
            m_new_text += '\n';
            m_new_styles += '\0';
        }
        Collect(line.stamp, line.stamp_style);
        Collect(line.text, line.text_style);
    }
    m_waiting.clear();
    WriteCollected();
}

void ChatOutput::WriteCollected()
{
    SetReadOnly(false);
    const int end = GetLength();
    AppendTextRaw(m_new_text.data(), static_cast<int>(m_new_text.size()));
    StartStyling(end);
    SetStyleBytes(static_cast<int>(m_new_styles.size()), m_new_styles.data());
    m_new_text.clear();
    m_new_styles.clear();

    // This lays out the new lines. It has to come before old ones go: otherwise the whole history is laid out anew.
    EnsureVisible(GetLineCount() - 1);
    if (m_outdated > 0)
    {
        DeleteRange(0, PositionFromLine(m_outdated));
        m_written -= m_outdated;
        m_outdated = 0;
    }
    SetReadOnly(true);
    if (m_follows)
        ShowEnd();
}

void ChatOutput::ShowEnd()
{
    // Lays out what still waits for it: before that, the control takes another line for the last.
    EnsureVisible(GetLineCount() - 1);
    ScrollToEnd();
}

bool ChatOutput::IsAtEnd()
{
    const int last = GetLineCount() - 1;
    return GetFirstVisibleLine() + LinesOnScreen() >= VisibleFromDocLine(last) + WrapCount(last);
}

void ChatOutput::FollowIfAtEnd()
{
    m_follows = !chatlook().smart_scroll || IsAtEnd();
}

void ChatOutput::OnPlayerScrolls(wxEvent& event)
{
    event.Skip();
    CallAfter(&ChatOutput::FollowIfAtEnd);
}

void ChatOutput::TurnPage(int direction)
{
    LineScroll(0, direction * (LinesOnScreen() - 1));
    FollowIfAtEnd();
}

void ChatOutput::ShowNewest()
{
    m_follows = true;
    ShowEnd();
}

void ChatOutput::OnResize(wxSizeEvent& event)
{
    event.Skip();
    if (m_follows)
        CallAfter(&ChatOutput::ShowEnd);
}

wxString ChatOutput::GetLinkAt(int position)
{
    const int style = GetStyleAt(position);
    int start = position;
    while (start > 0 && GetStyleAt(start - 1) == style)
        --start;
    int end = position;
    while (end < GetLength() && GetStyleAt(end) == style)
        ++end;
    return GetTextRange(start, end);
}
