/*
 * Reads processor data from the text files that Linux offers under `/proc` and `/sys`, and helps
 * with folders and library names. The speed is the processors' limit or, where that can't be read,
 * their present clock. `CopyDir` works through `ReadFileBytes` and `ReplaceFile`, so a target file
 * is replaced whole or stays as it was.
 */
#include "base/system_util.h"

#include "base/convert.h"
#include "base/read_file.h"
#include "base/replace_file.h"

#include <wx/dir.h>
#include <wx/dynlib.h>
#include <wx/filefn.h>
#include <wx/filename.h>
#include <wx/log.h>
#include <wx/stdpaths.h>

#include <algorithm>
#include <fstream>

namespace
{
/// The highest clock that the processors can reach.
int MaximumClock()
{
    long kilo_hertz = 0;
    // Ends at the first processor without a readable limit. If that is number 0, the result is 0
    // and `GetCPUSpeedMHz` turns to `CurrentClock`.
    for (int processor = 0;; ++processor)
    {
        std::ifstream file("/sys/devices/system/cpu/cpu" + std::to_string(processor) + "/cpufreq/cpuinfo_max_freq");
        long value = 0;
        // The file counts in kHz: 3600000 gives 3600.
        if (!(file >> value))
            return static_cast<int>(kilo_hertz / 1000);
        kilo_hertz = std::max(kilo_hertz, value);
    }
}

/// The clock at which the fastest processor runs now.
int CurrentClock()
{
    std::ifstream file("/proc/cpuinfo");
    double clock = 0;
    for (std::string line; std::getline(file, line);)
    {
        // The value stands behind the colon, after a blank that is trimmed before parsing.
        if (line.starts_with("cpu MHz"))
            clock = std::max(clock, StringToDouble(wxString(line.substr(line.find(':') + 1)).Trim(false)));
    }
    return static_cast<int>(clock);
}
} // namespace

wxString GetCPUSpeedMHz()
{
    const int maximum = MaximumClock();
    return IntToWxString(maximum > 0 ? maximum : CurrentClock());
}

wxString GetCPUName()
{
    std::ifstream file("/proc/cpuinfo");
    for (std::string line; std::getline(file, line);)
        if (line.starts_with("model name"))
            return wxString(line.substr(line.find(':') + 1)).Trim().Trim(false);
    return {};
}

wxString WithSeparator(const wxString& folder)
{
    // An empty folder stays empty, since a separator alone would mean the root.
    return folder.empty() || folder.EndsWith(wxFILE_SEP_PATH) ? folder : folder + wxFILE_SEP_PATH;
}

bool CopyDir(const wxString& source, const wxString& target, bool overwrite)
{
    const wxString from = WithSeparator(source);
    const wxString to = WithSeparator(target);
    if (!wxDirExists(from))
    {
        wxLogError("%s does not exist.  Can not copy directory.", from);
        return false;
    }
    // Makes only the last level: the parent has to exist.
    if (!wxDirExists(to) && !wxMkdir(to, 0777))
        return false;

    // One failure makes the result false, but the remaining entries are still copied. A file that
    // is kept because `overwrite` is off counts as no failure.
    bool copied = true;
    wxDir folder(from);
    wxString name;
    for (bool more = folder.GetFirst(&name, "", wxDIR_DEFAULT); more; more = folder.GetNext(&name))
    {
        if (wxDirExists(from + name))
            copied &= CopyDir(from + name, to + name, overwrite);
        else if (overwrite || !wxFileExists(to + name))
        {
            const std::optional<std::string> bytes = ReadFileBytes(from + name);
            copied &= bytes && ReplaceFile(to + name, *bytes);
        }
    }
    return copied;
}

bool EnsureDirectoryExists(const wxString& folder, int permissions, int flags)
{
    return wxFileName::DirExists(folder) || wxFileName::Mkdir(folder, permissions, flags);
}

wxString GetExecutableFolder()
{
    return wxStandardPaths::Get().GetExecutablePath().BeforeLast(wxFILE_SEP_PATH);
}

wxString GetLibExtension()
{
    // With an empty name only the ending for modules is left, `.so` on Linux.
    return wxDynamicLibrary::CanonicalizeName("", wxDL_MODULE);
}
