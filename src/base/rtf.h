#pragma once

#include <wx/string.h>

/// The plain text of a simple RTF document.
wxString RtfToText(const wxString& rtf);
