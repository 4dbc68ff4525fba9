#include "moxwell/chat/log_stream.h"

namespace
{

constexpr int flush_delay = 100; ///< milliseconds

} // namespace

TLogStream::TLogStream(const wxString& path)
{
    // "e": the engine and other programs that we start don't inherit it.
    if (FILE* file = wxFopen(path, "abe"))
        m_file.Attach(file, path);
}

void TLogStream::Add(const wxString& line)
{
    const std::string bytes = line.utf8_string() + "\r\n";
    std::fwrite(bytes.data(), 1, bytes.size(), m_file.fp());
    if (!IsRunning())
        StartOnce(flush_delay);
}

void TLogStream::Flush()
{
    std::fflush(m_file.fp());
}
