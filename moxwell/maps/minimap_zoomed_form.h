#pragma once

#include "moxwell/content/map_info.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/form.h"

/// A picture of the map, enlarged, with the battle's start rectangles and the map's start positions.
class TMinimapZoomedForm : public Form<wxDialog>
{
public:
    TMinimapZoomedForm();

    /// Sizes the window, draws everything and shows it modally. Nothing happens for a map without a size.
    void ShowMap(const wxImage& picture, const wxString& map_name, const TMapInfo& info);

    /// Numbered discs, for a picture of the whole map; `size` is that of the font.
    static void DrawStartPositions(const TMapInfo& info, wxBitmap& picture, int size);
    static void DrawBoxes(wxBitmap& picture);

    wxStaticBitmap* Image1;
};

inline TMinimapZoomedForm* MinimapZoomedForm = nullptr;
