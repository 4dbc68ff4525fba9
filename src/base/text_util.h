#pragma once

#include <wx/arrstr.h>
#include <wx/string.h>

/// How far two texts are apart without regard to case: 0 equal, 1 nothing in common. Two empty texts give no number.
double LevenshteinDistance(wxString a, wxString b);

/// The candidate nearest to the word, or an empty text when none has anything in common with it.
wxString GetBestMatch(const wxArrayString& candidates, const wxString& word, double* distance = nullptr);

/// Whether the lobby server takes this nick.
bool IsValidNickname(const wxString& nick);

/// Copies the texts into a new array that the caller deletes with `delete[]`, and returns their number.
int ArrayStringToStringArray(const wxArrayString& texts, wxString** array);
