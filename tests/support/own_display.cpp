/*
 * Gives the process an X server and a window manager when DISPLAY is unset. NeedDisplay starts
 * Xvfb, reads the display number from its output and sets DISPLAY, which the window manager and
 * the later connection both rely on. A second call returns early because DISPLAY is then set.
 */
#include "support/own_display.h"

#include <X11/Xatom.h>
#include <X11/Xlib.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>
#include <string>
#include <thread>
#include <unistd.h>

namespace
{
// The "exec" makes the command take the shell's place, so a server started through setpriv has
// this process as its parent and gets the signal at its death.
FILE* StartServer(const std::string& command)
{
    // Never closed: that would wait for the server's end.
    FILE* output = popen(("exec " + command + " 2>/dev/null").c_str(), "re");
    if (!output)
        throw std::runtime_error("did not start: " + command);
    return output;
}

bool HasWindowManager(Display* display)
{
    const Atom sign = XInternAtom(display, "_NET_SUPPORTING_WM_CHECK", False);
    Atom type;
    int format;
    unsigned long count = 0;
    unsigned long rest;
    unsigned char* bytes = nullptr;
    XGetWindowProperty(display, DefaultRootWindow(display), sign, 0, 1, False, XA_WINDOW, &type, &format, &count, &rest,
                       &bytes);
    if (bytes)
        XFree(bytes);
    // The count stays 0 while the root window lacks the property.
    return count == 1;
}

/// It ends with its display, and with it the message bus that some of them need.
void StartWindowManager()
{
    const char* const chosen = std::getenv("WINDOW_MANAGER");
    const std::string command = chosen ? "dbus-run-session -- " + std::string(chosen) : "openbox";
    StartServer(command + " >/dev/null");

    Display* const display = XOpenDisplay(nullptr);
    // Polls for up to 1000 turns of 10 ms, about ten seconds.
    for (int turn = 0; turn < 1000 && !HasWindowManager(display); ++turn)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    if (!HasWindowManager(display))
        throw std::runtime_error("did not start: " + command);
    XCloseDisplay(display);
}
} // namespace

void NeedDisplay()
{
    if (std::getenv("DISPLAY"))
        return;
    // The servers would keep the test's ports open.
    close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);
    int number;
    FILE* const answer = StartServer("setpriv --pdeathsig TERM "
                                     "Xvfb -displayfd 1 -screen 0 1280x1024x24 -nolisten tcp -noreset");
    // Blocks until Xvfb reports its number; an answer of 7 makes DISPLAY ":7".
    if (std::fscanf(answer, "%d", &number) != 1)
        throw std::runtime_error("the display did not start");
    setenv("DISPLAY", (":" + std::to_string(number)).c_str(), true);
    StartWindowManager();
}
