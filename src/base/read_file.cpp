/*
 * Gathers a file piece by piece until a read gives 0; a negative count discards all that was read.
 */
#include "base/read_file.h"

#include <wx/file.h>

std::optional<std::string> ReadFileBytes(const wxString& path)
{
    wxFile file;
    if (!file.Open(path))
        return std::nullopt;
    std::string bytes;
    char piece[1 << 16];
    ssize_t count = 0;
    while ((count = file.Read(piece, sizeof piece)) > 0)
        bytes.append(piece, count);
    return count == 0 ? std::optional(std::move(bytes)) : std::nullopt;
}
