#pragma once

#include <wx/eventfilter.h>

#include <functional>

class wxMenu;

/// While it lives, each popup menu that opens is used and then closed.
class MenuUser : public wxEventFilter
{
public:
    explicit MenuUser(std::function<void(wxMenu&)> use);
    ~MenuUser() override;

private:
    int FilterEvent(wxEvent& event) override;

    std::function<void(wxMenu&)> m_use;
};
