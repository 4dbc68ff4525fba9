/*
 * Shows a list of lines as styled, read-only text with a hint for each line under the mouse.
 * MarkStale sets a flag and queues one GetLines call; GetLines fetches the lines from the callback
 * and has Write rebuild the text if they differ. The mouse handler finds its hint by line number,
 * so the text and m_lines must match line for line.
 */
#include "moxwell/battle/quick_look.h"

#include "base/safe_text.h"
#include "common/window_utils.h"
#include "moxwell/forms/layout.h"

#include <wx/settings.h>

namespace
{
// The values are the control's style numbers and must stay below wxSTC_STYLE_DEFAULT, from which
// the predefined styles start.
enum TextStyle
{
    plain_style,
    title_style,
    value_style,
    changed_style
};
} // namespace

QuickLook::QuickLook(wxWindow* parent, std::function<std::vector<Line>()> collect_lines)
    : wxStyledTextCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxBORDER_NONE),
      m_collect_lines(std::move(collect_lines))
{
    SetExtraStyle(GetExtraStyle() | wxWS_EX_PROCESS_IDLE);
    SetReadOnly(true);
    // Otherwise each rewrite would add the old page to the undo history.
    SetUndoCollection(false);
    SetWrapMode(wxSTC_WRAP_WORD);
    SetMarginWidth(1, 0);
    SetMarginLeft(layout_margin);
    SetCaretStyle(wxSTC_CARETSTYLE_INVISIBLE);
    UsePopUp(wxSTC_POPUP_NEVER);
    SetUpStyles();
    LetTabLeave(*this);

    Bind(wxEVT_MOTION, &QuickLook::QuickLookRichEditMouseMove, this);
    // The styles hold fixed colours, so they must be set again when the desktop's colours change.
    Bind(wxEVT_SYS_COLOUR_CHANGED,
         [this](wxSysColourChangedEvent& event)
         {
             event.Skip();
             SetUpStyles();
         });
}

void QuickLook::SetUpStyles()
{
    const wxFont font = wxSystemSettings::GetFont(wxSYS_DEFAULT_GUI_FONT);
    StyleSetFont(wxSTC_STYLE_DEFAULT, font);
    StyleSetForeground(wxSTC_STYLE_DEFAULT, wxSystemSettings::GetColour(wxSYS_COLOUR_LISTBOXTEXT));
    StyleSetBackground(wxSTC_STYLE_DEFAULT, wxSystemSettings::GetColour(wxSYS_COLOUR_LISTBOX));
    // Copies the default style to all others. It must come after the default is set and before the
    // differences below, which it would wipe out.
    StyleClearAll();

    for (const int style : {title_style, value_style, changed_style})
        StyleSetBold(style, true);
    StyleSetSize(title_style, font.GetPointSize() + 2);
    const wxColour blue(0, 86, 216);
    // 100 leaves the blue as it is; 150 makes it lighter, to be readable on a dark ground.
    StyleSetForeground(changed_style, blue.ChangeLightness(wxSystemSettings::GetAppearance().IsDark() ? 150 : 100));
}

void QuickLook::MarkStale()
{
    // Only the call that turns the flag on queues an update. If someone calls GetLines earlier,
    // the queued call finds the flag off and does nothing.
    if (!std::exchange(m_is_stale, true))
        CallAfter([this] { GetLines(); });
}

const std::vector<QuickLook::Line>& QuickLook::GetLines()
{
    // The flag goes down before the lines are collected, so a MarkStale during that time isn't
    // lost.
    if (!std::exchange(m_is_stale, false))
        return m_lines;
    if (std::vector<Line> lines = m_collect_lines(); lines != m_lines)
    {
        m_lines = std::move(lines);
        Write();
    }
    return m_lines;
}

void QuickLook::Write()
{
    // ClearAll loses the selection and the scroll position, so they are kept and put back.
    const int anchor = GetAnchor();
    const int caret = GetCurrentPos();
    const int first_line = GetFirstVisibleLine();
    // The control refuses changes from code too while it is read-only.
    SetReadOnly(false);
    ClearAll();
    for (const Line& line : m_lines)
    {
        const bool changed = line.kind == Line::ChangedSetting;
        if (line.kind == Line::Setting || changed)
        {
            // OneLine keeps a line break in a name or value from splitting the entry, which would
            // shift the hints of all lines below it.
            Append(OneLine(line.name) + ": ", changed ? changed_style : plain_style);
            Append(OneLine(line.value) + "\n", changed ? changed_style : value_style);
        }
        else
        {
            Append(OneLine(line.name) + "\n", line.kind == Line::Title ? title_style : plain_style);
        }
    }
    SetReadOnly(true);
    SetAnchor(anchor);
    SetCurrentPos(caret);
    SetFirstVisibleLine(first_line);
}

void QuickLook::Append(const wxString& text, int style)
{
    const int start = GetLength();
    AppendText(text);
    StartStyling(start);
    // Styling counts bytes, not characters, and a letter such as "ü" takes two; hence the
    // difference in length rather than that of `text`.
    SetStyling(GetLength() - start, style);
}

void QuickLook::QuickLookRichEditMouseMove(wxMouseEvent& mouse)
{
    mouse.Skip();
    const size_t line = LineFromPosition(PositionFromPoint(mouse.GetPosition()));
    // The text ends with a line break, so three entries make four lines; the empty last one, index
    // 3, has no hint.
    const wxString hint = line < m_lines.size() ? m_lines[line].hint : wxString();
    // Setting the same hint at every movement would disturb the tooltip that is showing.
    if (hint != GetToolTipText())
        SetToolTip(hint);
}
