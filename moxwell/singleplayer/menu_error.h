#pragma once

#include <wx/string.h>

#include <stdexcept>

/// Ends what the single-player menu is doing; the player gets the text in an error box.
class MenuError : public std::runtime_error
{
public:
    explicit MenuError(const wxString& text) : runtime_error(text.utf8_string()) {}
};
