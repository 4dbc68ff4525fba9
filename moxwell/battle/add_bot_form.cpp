/*
 * Lets the player set up a bot and sends it as an ADDBOT command. Each picker button opens a
 * choice and gives the result to a setter, which updates what the button shows. Team and ally
 * numbers are kept on the buttons alone and read back from there, while side and colour are
 * indexes in members that the setters hold within range. Showing the form reloads the AIs, and
 * without one no bot can be added.
 */
#include "moxwell/battle/add_bot_form.h"

#include "base/safe_text.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/bot_lines.h"
#include "moxwell/battle/pickers.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/text.h"
#include "moxwell/preferences/preferences.h"

#include <wx/dir.h>
#include <wx/dynlib.h>

namespace
{
std::vector<wxString> ListAILibraries()
{
    wxArrayString paths;
    // Without the folder the list stays empty. GetDllExt brings its own dot, so the pattern on
    // Windows is "*.dll", and wxDIR_FILES keeps the search out of subfolders.
    if (const wxString folder = ProgramFile("AI/Bot-libs"); wxDirExists(folder))
        wxDir::GetAllFiles(folder, &paths, "*" + wxDynamicLibrary::GetDllExt(), wxDIR_FILES);
    paths.Sort();
    std::vector<wxString> names;
    for (const wxString& path : paths)
        names.push_back(wxFileNameFromPath(path));
    return names;
}
} // namespace

TAddBotForm::TAddBotForm() : Form("AddBotForm", "Add bot dialog", wxDefaultSize, fixed)
{
    AIComboBox = NewChoice(this, "AIComboBox");
    ReloadButton = NewButton(this, "ReloadButton", "Reload", [this] { ReloadButtonClick(); });
    BotNameEdit = NewEdit(this, "BotNameEdit");
    BotNameEdit->ChangeValue("Bot");
    // The layout below places the picker buttons, so they have to exist by then.
    MakePickers();
    wxButton* cancel = NewButton(this, "CancelButton", "Cancel", [this] { Close(); });
    AddBotButton = NewButton(this, "AddBotButton", "Add bot", [this] { AddBotButtonClick(); });
    AddBotButton->SetDefault();
    // Stays disabled until ReloadButtonClick has found an AI.
    AddBotButton->Disable();

    wxSizer* fields = Fields({{NewLabel(this, "AILabel", "Choose AI dll:"), Row({Grow(AIComboBox), ReloadButton})},
                              {NewLabel(this, "BotNameLabel", "Bot's name:"), BotNameEdit},
                              {NewLabel(this, "IdLabel", "Id :"),
                               Row({Grow(BotTeamButton), NewLabel(this, "TeamLabel", "Team :"), Grow(BotAllyButton)})},
                              {Row({}), Row({Grow(BotSideButton), Grow(BotTeamColorButton)})}});
    SetContent(this, Column({fields, Row({Spring(), cancel, AddBotButton})}, layout_margin));
}

void TAddBotForm::MakePickers()
{
    // A negative choice leaves the present value as it is. The button handlers copy this lambda,
    // because they outlive the local variable.
    const auto take = [this](int choice, void (TAddBotForm::*set)(int))
    {
        if (choice >= 0)
            (this->*set)(choice);
    };
    BotTeamButton = NewButton(this, "BotTeamButton", "1",
                              [this, take] {
                                  take(TBattleForm::ChooseNumberDialog(*BotTeamButton, NumberOnButton(*BotTeamButton)),
                                       &TAddBotForm::SetTeamNo);
                              });
    BotAllyButton = NewButton(this, "BotAllyButton", "1",
                              [this, take] {
                                  take(TBattleForm::ChooseNumberDialog(*BotAllyButton, NumberOnButton(*BotAllyButton)),
                                       &TAddBotForm::SetAllyNo);
                              });
    BotSideButton =
        NewButton(this, "BotSideButton", "Side",
                  [this, take] { take(TBattleForm::ChooseSideDialog(*BotSideButton, m_side), &TAddBotForm::SetSide); });
    BotTeamColorButton = NewButton(
        this, "BotTeamColorButton", "Team color",
        [this, take]
        { take(BattleForm->ChooseColorDialog(*BotTeamColorButton, m_color_index), &TAddBotForm::SetColorIndex); });
}

void TAddBotForm::FormShow()
{
    ReloadButtonClick();
    // The palette may have changed.
    SetColorIndex(m_color_index);
    BotNameEdit->SetFocus();
}

void TAddBotForm::ReloadButtonClick()
{
    // Set replaces the old entries, so the Lua AIs have to be appended afterwards. A reload also
    // moves the selection back to the first entry.
    AIComboBox->Set(ListAILibraries());
    for (const wxString& ai : GetLuaAIList())
        AIComboBox->Append(ai);
    AddBotButton->Enable(!AIComboBox->IsEmpty());
    if (!AIComboBox->IsEmpty())
        AIComboBox->SetSelection(0);
}

void TAddBotForm::AddBotButtonClick()
{
    const wxString name = BotNameEdit->GetValue();
    // The dialog stays open after a bad name, with the other choices kept.
    if (name.empty() || !VerifyName(name))
    {
        MessageDlg("Bad name. Please choose another!", MessageKind::Information);
        return;
    }
    TBot bot(name, MainForm->MyUsername, OneLine(AIComboBox->GetStringSelection()));
    bot.SetSide(m_side);
    bot.SetTeamNo(NumberOnButton(*BotTeamButton));
    bot.SetAllyNo(NumberOnButton(*BotAllyButton));
    // Relies on SetColorIndex, which keeps the index between 0 and TeamColorCount - 1.
    bot.TeamColor = TeamColorTable[m_color_index];
    // The battle may be over by now. Then nothing is sent, but the dialog closes with OK all the
    // same.
    if (TBattleForm::IsBattleActive())
        MainForm->TryToSendCommand("ADDBOT", BotParameters(bot) + " " + bot.AIDll);
    CloseWith(wxID_OK);
}

void TAddBotForm::SetTeamNo(int team)
{
    ShowNumberOnButton(*BotTeamButton, team);
}

void TAddBotForm::SetAllyNo(int ally)
{
    ShowNumberOnButton(*BotAllyButton, ally);
}

void TAddBotForm::SetColorIndex(int index)
{
    m_color_index = std::clamp(index, 0, TeamColorCount - 1);
    ShowColorOnButton(*BotTeamColorButton, m_color_index);
}

void TAddBotForm::SetSide(int side)
{
    // The order of the two limits matters when there are no sides: min(side, -1) gives -1 and max
    // lifts it to 0, whereas std::clamp is undefined with an upper limit below the lower one. With
    // 2 sides, 5 becomes 1.
    m_side = std::max(0, std::min(side, SideList.Count() - 1));
    ShowSideOnButton(*BotSideButton, m_side);
}

void TAddBotForm::KeepSideByName()
{
    // The label still holds the name from before the change, while m_side may now point to another
    // side. SetSide turns a negative index into 0, the first side.
    SetSide(SideList.IndexOf(BotSideButton->GetLabelText()));
}
