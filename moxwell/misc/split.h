#pragma once

#include <wx/string.h>

#include <vector>

/// Keeps the empty fields between separators and before the first one, but not the one behind the last.
std::vector<wxString> SplitAtText(const wxString& text, const wxString& separator);
std::vector<wxString> SplitAtChar(const wxString& text, wxUniChar separator);
