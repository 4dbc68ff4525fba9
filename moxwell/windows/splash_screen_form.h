#pragma once

#include "moxwell/forms/form.h"

/// The picture that stands on the screen while the program starts. "Moxwell.ini" may change it.
class TSplashScreenForm : public Form<wxFrame>
{
public:
    TSplashScreenForm();

    /// Shows the window with this version. Returns when it has faded in, where the desktop can do that.
    void FadeIn(const wxString& version);
    void UpdateText(const wxString& text);

    wxStaticBitmap* Image1 = nullptr;
    wxStaticText* InfoLabel = nullptr;
    wxStaticText* VersionLabel = nullptr;

private:
    void ReadIniFile();
};

/// Null once the program has started.
inline TSplashScreenForm* SplashScreenForm = nullptr;
