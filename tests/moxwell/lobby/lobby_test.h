#pragma once

#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/moxwell_test.h"
#include "support/answers.h"

#include <wx/msgdlg.h>

using Strings = std::vector<std::string>;

/// Moxwell with chats that hold nothing but what was said, and a player who reads every message box and says "No".
class MoxwellLobbyTest : public MoxwellTest
{
protected:
    MoxwellLobbyTest()
    {
        for (const char* off : {"TimeStamps", "SaveLogs"})
            Configure(off, 0);
        Configure("DisableAllSounds", 1);
        content.Write("lobby/var/perform.dat", "");
    }

    /// What the boxes, then the tabs, have said since the last time: "box: text", "#main: text", and the main log's
    /// lines as they are. The update check, which talks whenever it likes, is left out.
    Strings TakeShown()
    {
        Strings shown = std::exchange(m_boxes, {});
        for (TMyTabSheet* tab : MainForm->Tabs())
        {
            for (const wxString& line : tab->RichEdit->GetLines())
                if (!line.Contains("server unavailable"))
                    shown.push_back((tab->IsLocal() ? line : tab->Caption + ": " + line).utf8_string());
            tab->RichEdit->ClearLines();
        }
        return shown;
    }

    Answers answers{[this](wxDialog& dialog)
                    {
                        const auto* box = dynamic_cast<wxMessageDialog*>(&dialog);
                        m_boxes.push_back("box: " + (box ? box->GetMessage() : dialog.GetTitle()).utf8_string());
                        return wxID_NO;
                    }};

private:
    Strings m_boxes;
};
