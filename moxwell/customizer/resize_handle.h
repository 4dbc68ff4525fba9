#pragma once

#include <wx/weakref.h>
#include <wx/window.h>

#include <functional>
#include <vector>

/// Eight grips around a control that drag its edges, and one in its middle that moves it. They are its siblings: the
/// toolkit has no transparent window that could lie over it.
class ResizeHandle
{
public:
    /// The handle only tells the bounds that the control is dragged to.
    explicit ResizeHandle(std::function<void(const wxRect& bounds)> on_drag);
    ~ResizeHandle();

    /// Forms and pages get no grips.
    void Attach(wxWindow& control);
    void Detach();
    /// Puts the grips where the control is now.
    void Follow();

private:
    class Grip;

    const std::function<void(const wxRect&)> m_on_drag;
    wxWeakRef<wxWindow> m_control;
    std::vector<wxWeakRef<Grip>> m_grips;
};
