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

    /// A text on the picture.
    struct Label
    {
        wxString Caption;
        wxPoint Position;
        int Color = 0x6C9DF9;
    };

    wxBitmap Image1;
    Label InfoLabel{"Progress: loading ...", {8, 225}};
    Label VersionLabel{"", {432, 225}};

private:
    void ReadIniFile();
    void Paint();

    /// Paints picture and texts itself: the toolkit's labels need the event loop, which doesn't run yet.
    wxPanel* m_canvas = nullptr;
    bool m_was_painted = false;
};

/// Null once the program has started.
inline TSplashScreenForm* SplashScreenForm = nullptr;
