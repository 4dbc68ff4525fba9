/*
 * Shows debug switches and traffic totals in a dialog. A table ties each box to a flag of the main
 * form; opening the dialog reads some of the flags, and only "OK" writes them back, all together.
 * While the dialog is visible, a timer copies the main form's totals to the labels.
 */
#include "moxwell/windows/debug_form.h"

#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/text.h"
#include "moxwell/scripts/python_script_debug_form.h"

namespace
{
constexpr int TrafficMilliseconds = 200;

struct DebugOption
{
    const char* caption;
    // A pointer to member, so that one loop can read or write any of the flags in `MainForm`.
    bool TMainForm::*option;
};

// A box and its option share their index. The options to be refreshed must stay in front, as
// `FormShow` takes just the first `RefreshedOptionCount`.
constexpr DebugOption DebugOptions[] = {
    {"Enable debug mode", &TMainForm::DebugMode},
    {"Filter ping-pong in debug mode", &TMainForm::FilterPingPong},
    {"Ignore server version incompatibility", &TMainForm::IgnoreServerVersion},
    {"Login with password on lan server", &TMainForm::LoginWithPasswordOnLan},
    {"Ignore redirects", &TMainForm::IgnoreRedirects},
};

/// The boxes behind these stay as the player left them, also after "Cancel".
constexpr size_t RefreshedOptionCount = 3;
} // namespace

TDebugForm::TDebugForm() : Form("DebugForm", "Debug options", wxDefaultSize, fixed)
{
    // The name counts from 1, so the first box is "CheckBox1".
    for (const DebugOption& option : DebugOptions)
        m_option_boxes.push_back(NewCheckBox(this, wxString("CheckBox") << m_option_boxes.size() + 1, option.caption));

    wxPanel* traffic = NewGroupBox(this, "TrafficGroupBox", "Traffic (cumulative)");
    SentLabel = NewLabel(traffic, "SentLabel", "0 bytes");
    ReceivedLabel = NewLabel(traffic, "ReceivedLabel", "0 bytes");
    SetContent(traffic, Fields({{NewLabel(traffic, "Label1", "Data sent:"), SentLabel},
                                {NewLabel(traffic, "Label2", "Data recv.:"), ReceivedLabel}}));
    TrafficTimer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { TrafficTimerTimer(); });

    SetContent(
        this,
        Column({Column({m_option_boxes.begin(), m_option_boxes.end()}), traffic,
                Row({NewButton(this, "Button3", "Open debug script form", [] { PythonScriptDebugForm->Present(); }),
                     Spring(), NewButton(this, "Button2", "Cancel", [this] { Close(); }),
                     NewButton(this, "Button1", "OK", [this] { Button1Click(); })})},
               layout_margin));
}

void TDebugForm::FormShow()
{
    for (size_t index = 0; index < RefreshedOptionCount; ++index)
        m_option_boxes[index]->SetValue(MainForm->*DebugOptions[index].option);
    // Five times a second, and only until `FormHide` stops it.
    TrafficTimer.Start(TrafficMilliseconds);
}

void TDebugForm::FormHide()
{
    TrafficTimer.Stop();
}

void TDebugForm::TrafficTimerTimer()
{
    SetCaption(SentLabel, FormatFileSize2(MainForm->SentTotal));
    SetCaption(ReceivedLabel, FormatFileSize2(MainForm->ReceivedTotal));
}

void TDebugForm::Button1Click()
{
    // This writes the boxes that weren't refreshed too: what was ticked before an earlier "Cancel"
    // takes effect now.
    for (size_t index = 0; index < m_option_boxes.size(); ++index)
        MainForm->*DebugOptions[index].option = m_option_boxes[index]->GetValue();
    CloseWith(wxID_OK);
}
