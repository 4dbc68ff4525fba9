#pragma once

#include <wx/artprov.h>
#include <wx/bitmap.h>

/// The desktop's own picture for a message box, by `wxART_INFORMATION`, `wxART_QUESTION`, `wxART_WARNING` or
/// `wxART_ERROR`.
wxBitmap GetBoxPicture(const wxArtID& id);
