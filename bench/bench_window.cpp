/*
 * Starts the toolkit and shows the window on the first call; later calls return the same window.
 */
#include "bench_window.h"

#include "support/bare_toolkit.h"

wxFrame& OpenWindow()
{
    static wxFrame* window = nullptr;
    if (window)
        return *window;
    StartBareToolkit();
    window = new wxFrame(nullptr, wxID_ANY, "bench", wxDefaultPosition, wxSize(500, 700));
    window->Show();
    return *window;
}
