#pragma once

#include <wx/string.h>

#include <string>

wxString Base64Encode(const void* bytes, std::size_t length);

/// Empty when the text is no Base64.
std::string Base64Decode(const wxString& text);
