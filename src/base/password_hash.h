#pragma once

#include <wx/string.h>

/// A password as the lobby server takes it: the MD5 digest in Base64, always 24 characters.
wxString HashPassword(const wxString& password);
