#pragma once

#include "content/map_info.h"

#include <wx/arrstr.h>
#include <wx/image.h>

// The files in which the content layer keeps what was slow to get. Reading one that is missing or damaged throws
// `assert_exception`; one that can't be written is only missing the next time.

wxArrayString GetCacheFile(const wxString& path);
void SetCacheFile(const wxString& path, const wxArrayString& lines);

wxImage GetCacheImage(const wxString& path);
void SetCacheImage(const wxString& path, const wxImage& image);

/// One number in each line, between the author and the lines of the description.
MapInfo GetCacheMapInfo(const wxString& path);
void SetCacheMapInfo(const wxString& path, const MapInfo& info);
