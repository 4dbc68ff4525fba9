#include "support/window_manager.h"

#include <X11/Xlib.h>

#include <stdexcept>

namespace
{
/// A connection with a window that is never shown. The window manager takes its events in order: when it has answered
/// a question about this window, it has been through all earlier ones.
class Asker
{
public:
    Asker()
    {
        if (!m_display)
            throw std::runtime_error("no display");
        m_window = XCreateSimpleWindow(m_display, DefaultRootWindow(m_display), 0, 0, 1, 1, 0, 0, 0);
        m_question = XInternAtom(m_display, "_NET_REQUEST_FRAME_EXTENTS", False);
        XSelectInput(m_display, m_window, PropertyChangeMask);
    }

    ~Asker() { XCloseDisplay(m_display); }

    void AskAndWait()
    {
        XEvent event{.xclient = {.type = ClientMessage,
                                 .serial = 0,
                                 .send_event = True,
                                 .display = m_display,
                                 .window = m_window,
                                 .message_type = m_question,
                                 .format = 32,
                                 .data = {}}};
        XSendEvent(m_display, DefaultRootWindow(m_display), False, SubstructureRedirectMask, &event);
        XWindowEvent(m_display, m_window, PropertyChangeMask, &event);
    }

private:
    Display* const m_display = XOpenDisplay(nullptr);
    Window m_window;
    Atom m_question;
};
} // namespace

void WaitForWindowManager()
{
    static Asker asker;
    asker.AskAndWait();
}
