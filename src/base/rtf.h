#pragma once

#include <wx/string.h>

/// What a reader sees of an RTF document. Any other text comes back as it is.
wxString RtfToText(const wxString& text);
