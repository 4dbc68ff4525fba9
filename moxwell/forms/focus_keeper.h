#pragma once

class wxWindow;

/// While it lives, controls may be disabled. When the one with the focus is among them, its window would get no key any
/// more: so the focus goes on to another. That raises no window, and works for one that isn't active yet.
class FocusKeeper
{
public:
    explicit FocusKeeper(wxWindow& next);
    ~FocusKeeper();
    FocusKeeper(const FocusKeeper&) = delete;

private:
    bool HasFocusedControl() const;

    wxWindow& m_next;
    const bool m_had_focus;
};
