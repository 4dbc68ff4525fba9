/*
 * Shows a picture with two texts while the program starts. The constructor settles picture, places
 * and colours with the help of the ini file, FadeIn shows the window and waits for its first
 * painting, and UpdateText repaints it at once. Paint draws everything and tells FadeIn through
 * m_was_painted.
 */
#include "moxwell/windows/splash_screen_form.h"

#include "common/resource_pictures.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/misc/color_math.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/ini_file.h"
#include "moxwell/misc/text.h"

#include <wx/evtloop.h>
#include <wx/stopwatch.h>

namespace
{
const char* const IniSection = "SplashScreen";

constexpr int FadeStep = 8;
constexpr int FadeStepMilliseconds = 20;
/// A desktop that doesn't show the window must not hold up the start.
constexpr int MaxMillisecondsToAppear = 500;
constexpr int FontPixels = 12;

void ReadLabel(const IniFile& file, const wxString& name, TSplashScreenForm::Label& label)
{
    label.Position = {file.ReadInteger(IniSection, name + "X", label.Position.x),
                      file.ReadInteger(IniSection, name + "Y", label.Position.y)};
    try
    {
        // The position is already taken over, so a text that isn't hexadecimal costs only the
        // colour.
        label.Color = StandardRGBToColor(HexToInt(file.ReadString(IniSection, name + "Color")));
    }
    catch (const std::invalid_argument&)
    {
        // The built-in colour stays.
    }
}

void LetTheDesktopWork(int milliseconds)
{
    // YieldFor needs an active loop, and the guarantor lends one where none runs. Only events of
    // the user interface are handled; timers, for example, wait.
    const wxEventLoopGuarantor loop;
    wxEventLoopBase::GetActive()->YieldFor(wxEVT_CATEGORY_UI);
    wxMilliSleep(milliseconds);
}
} // namespace

TSplashScreenForm::TSplashScreenForm()
    : Form("SplashScreenForm", "Moxwell Loading ...", wxDefaultSize, wxBORDER_NONE),
      Image1(ResourceBitmap("moxwell/splash.png"))
{
    // This comes first because another picture changes the size of canvas and window.
    ReadIniFile();
    m_canvas = NewPanel(this, "Image1");
    m_canvas->Bind(wxEVT_PAINT, [this](wxPaintEvent&) { Paint(); });
    m_canvas->SetMinSize(Image1.GetSize());
    Dock(m_canvas, Align::Client);
    SetClientSize(Image1.GetSize());
    CenterForm(this);
}

void TSplashScreenForm::ReadIniFile()
{
    const IniFile file(ProgramFile("Moxwell.ini"));
    ReadLabel(file, "VersionLabel", VersionLabel);
    ReadLabel(file, "InfoLabel", InfoLabel);

    const wxString path = file.ReadString(IniSection, "Image");
    const wxLogNull no_complaints;
    // A picture that can't be loaded leaves the built-in one in place, without a message.
    if (wxImage image; !path.empty() && image.LoadFile(path.StartsWith("/") ? path : ProgramFile(path)))
        Image1 = wxBitmap(image);
}

void TSplashScreenForm::FadeIn(const wxString& version)
{
    VersionLabel.Caption = version;
    // Made transparent before Show, so that the window doesn't flash up opaque.
    const bool fades = CanSetTransparent() && SetTransparent(wxALPHA_TRANSPARENT);
    Show();
    for (const wxStopWatch watch; !m_was_painted && watch.Time() < MaxMillisecondsToAppear;)
        LetTheDesktopWork(1);
    // Opacity goes 8, 16 and so on to 248, then 255: 32 steps of at least 20 ms, about two thirds
    // of a second. Without transparency the loop is skipped.
    for (int opacity = 0; fades && opacity < wxALPHA_OPAQUE;)
    {
        opacity = std::min<int>(opacity + FadeStep, wxALPHA_OPAQUE);
        SetTransparent(opacity);
        LetTheDesktopWork(FadeStepMilliseconds);
    }
}

void TSplashScreenForm::UpdateText(const wxString& text)
{
    InfoLabel.Caption = "Progress: " + text;
    m_canvas->Refresh();
    m_canvas->Update();
}

void TSplashScreenForm::Paint()
{
    wxPaintDC dc(m_canvas);
    dc.DrawBitmap(Image1, 0, 0);
    // The height is in pixels, like the label positions, so the texts keep their proportion to the
    // picture whatever the desktop's font size.
    dc.SetFont(wxFontInfo(wxSize(0, FontPixels)).FaceName(GetFont().GetFaceName()));
    for (const Label* label : {&InfoLabel, &VersionLabel})
    {
        dc.SetTextForeground(ToColour(label->Color));
        dc.DrawText(label->Caption, label->Position);
    }
    m_was_painted = true;
}
