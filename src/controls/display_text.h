#pragma once

#include <wx/string.h>

#include <map>

/// A game's name as lists show it.
wxString ShortenModName(const wxString& name);

/// A map's name without extension, "_" and "-". Empty for a name without an extension.
wxString MakeMapDisplayName(const wxString& name);

/// A line that names the versions of `Settings::GetOrvelVersionList`.
wxString DescribeInstalledEngines(const std::map<wxString, wxString>& versions);
