#pragma once

#include <wx/string.h>

/// A game's name as lists show it.
wxString ShortenModName(const wxString& name);

/// A map's name without extension, "_" and "-". Empty for a name without an extension.
wxString MakeMapDisplayName(const wxString& name);

/// The plain text of a simple RTF document.
wxString RtfToText(const wxString& rtf);
