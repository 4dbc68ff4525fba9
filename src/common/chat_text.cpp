#include "common/chat_text.h"

#include "common/find_links.h"
#include "common/window_utils.h"

#include <wx/settings.h>

#include <algorithm>

namespace
{
// The control keeps some of its 256 styles for itself.
constexpr size_t most_styles = 256 - (wxSTC_STYLE_LASTPREDEFINED - wxSTC_STYLE_DEFAULT + 1);

int NumberInControl(size_t index)
{
    return index < wxSTC_STYLE_DEFAULT ? index : index + wxSTC_STYLE_LASTPREDEFINED - wxSTC_STYLE_DEFAULT + 1;
}
} // namespace

ChatText::ChatText(wxWindow* parent, wxWindowID id)
    : wxStyledTextCtrl(parent, id, wxDefaultPosition, wxDefaultSize, wxBORDER_THEME)
{
    SetExtraStyle(GetExtraStyle() | wxWS_EX_PROCESS_IDLE); // it wraps long texts then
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
    LetTabLeave(*this);

    Bind(wxEVT_STC_HOTSPOT_RELEASE_CLICK, &ChatText::OnLinkReleased, this);
    Bind(wxEVT_SIZE, &ChatText::OnResize, this);
    for (const auto& event :
         {wxEVT_SCROLLWIN_TOP, wxEVT_SCROLLWIN_BOTTOM, wxEVT_SCROLLWIN_LINEUP, wxEVT_SCROLLWIN_LINEDOWN,
          wxEVT_SCROLLWIN_PAGEUP, wxEVT_SCROLLWIN_PAGEDOWN, wxEVT_SCROLLWIN_THUMBTRACK, wxEVT_SCROLLWIN_THUMBRELEASE})
        Bind(event, &ChatText::OnPlayerScrolls, this);
    Bind(wxEVT_MOUSEWHEEL, &ChatText::OnPlayerScrolls, this);
    Bind(wxEVT_LEFT_UP, &ChatText::OnPlayerScrolls, this);
    Bind(wxEVT_KEY_DOWN, &ChatText::OnPlayerScrolls, this);
}

void ChatText::ApplyStyles(const wxColour& colour, const wxFont& font, const wxColour& background)
{
    m_background = background;
    StyleSetForeground(wxSTC_STYLE_DEFAULT, colour);
    StyleSetFont(wxSTC_STYLE_DEFAULT, font);
    for (int style = 0; style <= wxSTC_STYLE_MAX; ++style)
        StyleSetBackground(style, background);
    for (size_t index = 0; index < m_styles.size(); ++index)
        ApplyStyle(index);
}

void ChatText::ApplyStyle(size_t index)
{
    const Style& style = m_styles[index];
    const int number = NumberInControl(index);
    StyleSetForeground(number, style.colour);
    StyleSetBackground(number, m_background);
    StyleSetFont(number, style.font);
    StyleSetUnderline(number, style.link || style.font.GetUnderlined());
    StyleSetHotSpot(number, style.link);
}

char ChatText::GetStyleNumber(const wxColour& colour, const wxFont& font, bool link)
{
    const auto known =
        std::ranges::find_if(m_styles, [&](const Style& style)
                             { return style.link == link && style.colour == colour && style.font == font; });
    if (known != m_styles.end())
        return static_cast<char>(NumberInControl(known - m_styles.begin()));

    // After very many changes of the colours the oldest lines take on those of new ones.
    if (m_styles.size() == most_styles)
        m_styles.clear();
    m_styles.push_back({colour, font, link});
    ApplyStyle(m_styles.size() - 1);
    return static_cast<char>(NumberInControl(m_styles.size() - 1));
}

void ChatText::ForgetLines()
{
    SetReadOnly(false);
    ClearAll();
    SetReadOnly(true);
    m_written = 0;
    m_outdated = 0;
    m_follows = true;
}

void ChatText::BeginLine()
{
    // Between the lines, not behind them: the last line on the screen is the newest, not an empty one.
    if (m_written++ == 0)
        return;
    m_new_text += '\n';
    m_new_styles += '\0';
}

void ChatText::Collect(const wxString& text, const wxColour& colour, const wxFont& font)
{
    const wxScopedCharBuffer utf8 = text.utf8_str();
    const size_t start = m_new_text.size();
    m_new_text.append(utf8.data(), utf8.length());
    // The control would break the line at a carriage return, and draw other control characters as boxes.
    std::replace_if(
        m_new_text.begin() + start, m_new_text.end(), [](unsigned char c) { return c < ' '; }, ' ');
    m_new_styles.append(utf8.length(), GetStyleNumber(colour, font, false));
    for (const TextSpan& link : FindLinks({utf8.data(), utf8.length()}))
        m_new_styles.replace(start + link.start, link.length, link.length, GetStyleNumber(colour, font, true));
}

void ChatText::WriteCollected()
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
        // Who reads back goes on reading. The control itself reckons as if no line wrapped.
        const int top = GetFirstVisibleLine() - VisibleFromDocLine(m_outdated);
        DeleteRange(0, PositionFromLine(m_outdated));
        SetFirstVisibleLine(std::max(0, top));
        m_written -= m_outdated;
        m_outdated = 0;
    }
    SetReadOnly(true);
    if (m_follows)
        ShowEnd();
}

void ChatText::ShowEnd()
{
    // Lays out what still waits for it: before that, the control takes another line for the last.
    EnsureVisible(GetLineCount() - 1);
    ScrollToEnd();
}

bool ChatText::IsAtEnd()
{
    const int last = GetLineCount() - 1;
    return GetFirstVisibleLine() + LinesOnScreen() >= VisibleFromDocLine(last) + WrapCount(last);
}

void ChatText::FollowIfAtEnd()
{
    m_follows = !MayStayBehind() || IsAtEnd();
}

void ChatText::OnPlayerScrolls(wxEvent& event)
{
    event.Skip();
    CallAfter(&ChatText::FollowIfAtEnd);
}

void ChatText::TurnPage(int direction)
{
    LineScroll(0, direction * (LinesOnScreen() - 1));
    FollowIfAtEnd();
}

void ChatText::ShowNewest()
{
    m_follows = true;
    ShowEnd();
}

void ChatText::OnResize(wxSizeEvent& event)
{
    event.Skip();
    if (m_follows)
        CallAfter(&ChatText::ShowEnd);
}

wxString ChatText::GetLinkAt(int position)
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

void ChatText::OnLinkReleased(wxStyledTextEvent& event)
{
    // Not under the control's own handling of the click.
    if (OnURLClick && event.GetPosition() >= 0 && GetSelectionEmpty())
        CallAfter([this, link = GetLinkAt(event.GetPosition())] { OnURLClick(link); });
}
