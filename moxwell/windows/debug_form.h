#pragma once

#include "moxwell/forms/form.h"

#include <wx/timer.h>

#include <vector>

/// For testers: switches the debug options, and shows the traffic of the lobby connection.
class TDebugForm : public Form<wxDialog>
{
public:
    TDebugForm();

    void Button1Click();
    void TrafficTimerTimer();

    wxStaticText* SentLabel = nullptr;
    wxStaticText* ReceivedLabel = nullptr;

private:
    void FormShow() override;
    void FormHide() override;

    std::vector<wxCheckBox*> m_option_boxes;
    wxTimer TrafficTimer;
};

inline TDebugForm* DebugForm = nullptr;
