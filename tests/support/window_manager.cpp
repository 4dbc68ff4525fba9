/*
 * Brings a test into step with the window manager over an X connection of its own, apart from the
 * toolkit's. One static Asker holds that connection and a hidden window for as long as the process
 * runs, and the public functions share it. Those that look at stacking or frames wait for an
 * answer first, as they would otherwise read the state before the last change.
 */
#include "support/window_manager.h"

#include <gdk/gdkx.h>
#include <gtk/gtk.h>
#include <wx/window.h>

#include <X11/Xatom.h>
#include <X11/Xlib.h>

#include <algorithm>
#include <span>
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
        m_answer = XInternAtom(m_display, "_NET_FRAME_EXTENTS", False);
        // Has to come before the first question: without it the server wouldn't report the answer
        // to this connection, and the wait would have no end.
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
        // An event sent to the root window with this mask goes to the client that has claimed
        // redirection there, which is the window manager.
        XSendEvent(m_display, DefaultRootWindow(m_display), False, SubstructureRedirectMask, &event);
        // With the answer come other properties, which would pass for the answer to the next question.
        do
            XWindowEvent(m_display, m_window, PropertyChangeMask, &event);
        while (event.xproperty.atom != m_answer);
    }

    void TakeKeyboard()
    {
        const Window window = XCreateSimpleWindow(m_display, DefaultRootWindow(m_display), 0, 0, 1, 1, 0, 0, 0);
        // The window manager leaves it alone.
        XSetWindowAttributes attributes{};
        attributes.override_redirect = True;
        XChangeWindowAttributes(m_display, window, CWOverrideRedirect, &attributes);
        // As no window manager steps in, the window is viewable at once. The next request needs
        // that: the server refuses the focus to a window that isn't viewable.
        XMapWindow(m_display, window);
        XSetInputFocus(m_display, window, RevertToParent, CurrentTime);
        XSync(m_display, False);
    }

    bool IsAbove(Window upper, Window lower)
    {
        const Atom name = XInternAtom(m_display, "_NET_CLIENT_LIST_STACKING", False);
        Atom type;
        int format;
        unsigned long count;
        unsigned long rest;
        unsigned char* bytes = nullptr;
        // The length counts units of 32 bits, so up to 1000 windows are read. Xlib hands out items
        // of format 32 as longs, the size of a Window, which is why the bytes can be read as an
        // array of them. Without the property the count is 0.
        XGetWindowProperty(m_display, DefaultRootWindow(m_display), name, 0, 1000, False, XA_WINDOW, &type, &format,
                           &count, &rest, &bytes);
        const std::span lowest_first(reinterpret_cast<Window*>(bytes), count);
        // Looks for the upper window from the lower one onwards. With 3, 5, 9 in the list, 9 is
        // above 3; but 3 isn't above 9, since the search begins at 9 and runs out. A lower window
        // that isn't listed gives false.
        const bool is_above =
            std::ranges::find(std::ranges::find(lowest_first, lower), lowest_first.end(), upper) != lowest_first.end();
        XFree(bytes);
        return is_above;
    }

private:
    Display* const m_display = XOpenDisplay(nullptr);
    Window m_window;
    Atom m_question;
    Atom m_answer;
};

Asker& TheAsker()
{
    static Asker asker;
    return asker;
}

Window GetId(const wxWindow& window)
{
    return gdk_x11_window_get_xid(gtk_widget_get_window(window.GetHandle()));
}
} // namespace

void WaitForWindowManager()
{
    TheAsker().AskAndWait();
}

void GoToAnotherProgram()
{
    TheAsker().TakeKeyboard();
}

bool IsAbove(const wxWindow& upper, const wxWindow& lower)
{
    WaitForWindowManager();
    return TheAsker().IsAbove(GetId(upper), GetId(lower));
}

wxRect GetRectWithFrame(const wxWindow& window)
{
    WaitForWindowManager();
    GdkRectangle rect;
    gdk_window_get_frame_extents(gtk_widget_get_window(window.GetHandle()), &rect);
    return {rect.x, rect.y, rect.width, rect.height};
}
