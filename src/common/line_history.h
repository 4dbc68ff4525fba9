#pragma once

#include <wx/string.h>

#include <cstdint>
#include <vector>

class wxTextEntryBase;

/// The lines that were sent from an input, for Up and Down to bring back. Until the player sends the next one, each
/// stays as he leaves it, and so does what he has begun to write.
class LineHistory
{
public:
    /// What Down leads to at last.
    enum End
    {
        NewestLine,
        EmptyLine,
    };

    explicit LineHistory(End end) : m_end(end) {}

    bool IsEmpty() const { return m_sent.empty(); }
    void Add(const wxString& sent, size_t limit = SIZE_MAX);

    /// Shows the line before (-1) or behind (1) the one that the input shows.
    void Recall(wxTextEntryBase& input, int step);

private:
    void Keep(const wxString& written);

    const End m_end;
    std::vector<wxString> m_sent;
    std::vector<wxString> m_lines; ///< the same as the player has left them, and behind them what he hasn't sent
    int m_position = 0;
};
