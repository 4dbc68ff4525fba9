/*
 * Recall saves the input's text into m_lines, then moves m_position and shows the entry there; Add
 * drops such edits by copying m_sent anew.
 */
#include "common/line_history.h"

#include <wx/textentry.h>

#include <algorithm>

void LineHistory::Add(const wxString& sent, size_t limit)
{
    m_sent.push_back(sent);
    if (m_sent.size() > limit)
        m_sent.erase(m_sent.begin());
    m_lines = m_sent;
    m_position = std::ssize(m_lines);
}

void LineHistory::Recall(wxTextEntryBase& input, int step)
{
    Keep(input.GetValue());
    const int end = std::ssize(m_lines);
    // With two lines, Down stops at position 2, an empty input, for EmptyLine, and at 1 otherwise.
    const int last = m_end == EmptyLine ? end : end - 1;
    m_position = std::max(0, std::min(m_position + step, last));
    input.SetValue(m_position < end ? m_lines[m_position] : wxString());
    input.SetInsertionPointEnd();
}

void LineHistory::Keep(const wxString& written)
{
    if (written.empty())
        return;
    if (m_position == std::ssize(m_lines))
        m_lines.push_back(written);
    else
        m_lines[m_position] = written;
}
