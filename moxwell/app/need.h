#pragma once

#include <stdexcept>
#include <string>
#include <typeinfo>

/// A window whose constructor may not be written yet.
template <typename Window>
Window* Need(Window* window)
{
    if (!window)
        throw std::logic_error(std::string("Not built yet: the window ") + typeid(Window).name());
    return window;
}
