#pragma once

#include "moxwell/forms/form.h"

#include <vector>

struct TColors;

/// Edits `Colors` and `ChatFont`.
class TColorsPreference : public Form<wxDialog>
{
public:
    TColorsPreference();

    /// Gives `ChatFont` to all chat views, their input lines and the user list.
    static void AssignChatFont();

    void btFontClick();
    void btResetClick();
    void btOkClick();

    wxStaticText* lblFontName = nullptr;

private:
    void FormShow() override;
    void ShowColors(const TColors& colors);
    void ShowFont();

    /// In the order of `ColorSettings`.
    std::vector<wxWindow*> m_swatches;
};

inline TColorsPreference* ColorsPreference = nullptr;
