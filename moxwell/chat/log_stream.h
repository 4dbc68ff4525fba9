#pragma once

#include <wx/ffile.h>
#include <wx/timer.h>

/// The open log file of a chat. Lines reach the disk within a moment, together.
class TLogStream : private wxTimer
{
public:
    /// Makes the file if there is none.
    explicit TLogStream(const wxString& path);

    bool IsOpen() const { return m_file.IsOpened(); }
    /// A line that can't be written is lost.
    void Add(const wxString& line);
    void Flush();

private:
    void Notify() override { Flush(); }

    wxFFile m_file;
};
