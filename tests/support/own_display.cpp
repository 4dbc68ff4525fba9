#include "support/own_display.h"

#include <cstdio>
#include <cstdlib>
#include <stdexcept>
#include <string>
#include <unistd.h>

namespace
{
/// Starts a server, and returns the line by which it says that it is ready.
std::string StartServer(const std::string& command)
{
    // Never closed: that would wait for the server's end.
    FILE* output = popen(("exec setpriv --pdeathsig TERM " + command + " 2>/dev/null").c_str(), "re");
    char line[32];
    if (!output || std::fscanf(output, "%31s", line) != 1)
        throw std::runtime_error("did not start: " + command);
    return line;
}
} // namespace

void NeedDisplay()
{
    if (std::getenv("DISPLAY"))
        return;
    // The servers would keep the test's ports open.
    close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);
    const std::string number = StartServer("Xvfb -displayfd 1 -screen 0 1280x1024x24 -nolisten tcp -noreset");
    setenv("DISPLAY", (":" + number).c_str(), true);
    StartServer("openbox --startup 'echo ready'");
}
