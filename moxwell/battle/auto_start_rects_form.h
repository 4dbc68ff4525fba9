#pragma once

#include "moxwell/forms/controls.h"
#include "moxwell/forms/form.h"

#include <vector>

/// In per cent of the map.
struct TStartRectangleInfo
{
    int Left;
    int Top;
    int Right;
    int Bottom;
    int Slot;

    bool operator==(const TStartRectangleInfo&) const = default;
};

/// Replaces the battle's start rectangles by two bands or four corners.
class TAutoStartRectsForm : public Form<wxDialog>
{
public:
    TAutoStartRectsForm();

    void RecreatePreview();
    /// Sends the rectangles of the last preview.
    void ApplyCurrentConfiguration();

    wxChoice* TypeComboBox;
    wxChoice* GroupsComboBox;
    wxSlider* LengthTracker;
    wxSlider* ThicknessTracker;
    wxStaticBitmap* PreviewImage;

private:
    void FormShow() override { RecreatePreview(); }

    std::vector<TStartRectangleInfo> m_rectangles;
};

inline TAutoStartRectsForm* AutoStartRectsForm = nullptr;
