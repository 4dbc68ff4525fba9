#include "base/logging.h"

#include <wx/log.h>

#include <sys/stat.h>
#include <unistd.h>

#include <iostream>

namespace
{
bool SomebodyReadsStandardOutput()
{
    struct stat output, null_device;
    if (fstat(STDOUT_FILENO, &output) != 0)
        return false;
    return !S_ISCHR(output.st_mode) || stat("/dev/null", &null_device) != 0 || output.st_rdev != null_device.st_rdev;
}
} // namespace

void InitializeLoggingTargets()
{
    auto* chain = new wxLogChain(new wxLogStream(&std::cout));
    chain->PassMessages(false);
    wxLog::SetLogLevel(wxLOG_Trace);
    wxLog::SetVerbose(true);
    // In a busy channel the messages cost more time than everything else together.
    wxLog::EnableLogging(SomebodyReadsStandardOutput());
}
