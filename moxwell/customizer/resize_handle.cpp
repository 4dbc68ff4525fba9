#include "moxwell/customizer/resize_handle.h"

#include <wx/bookctrl.h>
#include <wx/settings.h>

namespace
{

constexpr int grip_size = 8;
constexpr int step = 4;

/// By row and column.
constexpr wxStockCursor cursors[3][3] = {
    {wxCURSOR_SIZENWSE, wxCURSOR_SIZENS, wxCURSOR_SIZENESW},
    {wxCURSOR_SIZEWE, wxCURSOR_SIZING, wxCURSOR_SIZEWE},
    {wxCURSOR_SIZENESW, wxCURSOR_SIZENS, wxCURSOR_SIZENWSE},
};

/// Where a grip lies along one axis of the control.
enum Side
{
    Near,
    Middle,
    Far
};

void DragEdge(Side side, int distance, int& start, int& length)
{
    if (side == Near)
    {
        distance = std::min(distance, length - step);
        start += distance;
        length -= distance;
    }
    else if (side == Far)
        length = std::max(length + distance, step);
}

/// Inside the parent, or it couldn't be seen.
int GripStart(Side side, int start, int length, int room)
{
    return std::clamp(start + length * side / 2 - grip_size / 2, 0, std::max(room - grip_size, 0));
}

} // namespace

class ResizeHandle::Grip : public wxWindow
{
public:
    Grip(ResizeHandle& handle, Side column, Side row)
        : wxWindow(handle.m_control->GetParent(), wxID_ANY, wxDefaultPosition, {grip_size, grip_size}),
          m_handle(handle),
          m_column(column),
          m_row(row)
    {
        SetBackgroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT));
        SetCursor(wxCursor(cursors[row][column]));
        Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent&) { Press(); });
        Bind(wxEVT_MOTION, [this](wxMouseEvent& event) { Drag(event); });
        Bind(wxEVT_LEFT_UP, [this](wxMouseEvent&) { m_pressed_at.reset(); });
        Raise();
    }

    bool AcceptsFocus() const override { return false; }

    void Follow(const wxRect& bounds)
    {
        const wxSize room = GetParent()->GetClientSize();
        const wxPoint place(GripStart(m_column, bounds.x, bounds.width, room.x),
                            GripStart(m_row, bounds.y, bounds.height, room.y));
        if (place != GetPosition())
            Move(place);
    }

private:
    void Press()
    {
        if (!m_handle.m_control)
            return;
        m_pressed_at = wxGetMousePosition();
        m_bounds_when_pressed = m_handle.m_control->GetRect();
    }

    void Drag(const wxMouseEvent& event)
    {
        if (!m_pressed_at || !event.LeftIsDown())
            return;
        const wxPoint distance = (wxGetMousePosition() - *m_pressed_at) / step * step;
        wxRect bounds = m_bounds_when_pressed;
        if (m_column == Middle && m_row == Middle)
            bounds.Offset(distance);
        DragEdge(m_column, distance.x, bounds.x, bounds.width);
        DragEdge(m_row, distance.y, bounds.y, bounds.height);
        m_handle.m_on_drag(bounds);
    }

    ResizeHandle& m_handle;
    const Side m_column;
    const Side m_row;
    std::optional<wxPoint> m_pressed_at;
    wxRect m_bounds_when_pressed;
};

ResizeHandle::ResizeHandle(std::function<void(const wxRect&)> on_drag) : m_on_drag(std::move(on_drag)) {}

ResizeHandle::~ResizeHandle()
{
    Detach();
}

void ResizeHandle::Attach(wxWindow& control)
{
    Detach();
    if (control.IsTopLevel() || dynamic_cast<wxBookCtrlBase*>(control.GetParent()))
        return;
    m_control = &control;
    for (const Side row : {Near, Middle, Far})
        for (const Side column : {Near, Middle, Far})
            m_grips.emplace_back(new Grip(*this, column, row));
    Follow();
}

void ResizeHandle::Detach()
{
    for (const auto& grip : std::exchange(m_grips, {}))
        if (grip)
            grip->Destroy();
    m_control = nullptr;
}

void ResizeHandle::Follow()
{
    for (const auto& grip : m_grips)
    {
        if (!m_control || !grip || grip->GetParent() != m_control->GetParent())
            return Detach();
        grip->Follow(m_control->GetRect());
    }
}
