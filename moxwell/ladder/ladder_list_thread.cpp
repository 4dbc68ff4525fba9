#include "moxwell/forms/boxes.h"
#include "moxwell/forms/focus_keeper.h"
#include "moxwell/hosting/host_battle_form.h"
#include "moxwell/ladder/ladder_reply.h"
#include "moxwell/ladder/ladder_threads.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"

namespace
{
constexpr const char* faulty_details = "An error occured while parsing the ladder details !";

/// True when the reply was a message instead of rules.
bool ShowIfMessage(const wxString& reply)
{
    const LadderMessage message(reply);
    if (!message.IsError() && !message.IsNotice())
        return false;
    MessageDlg(message.text, MessageKind::Error);
    return true;
}

void TakeDetails(TLadder& ladder, const std::optional<wxString>& reply)
{
    if (!reply)
        MainForm->AddMainLog("Error: Ladder details not available : " + std::to_string(ladder.Id), Colors.Error);
    else if (!ShowIfMessage(*reply) && !ReadLadderDetails(*reply, ladder))
        MessageDlg(faulty_details, MessageKind::Error);
}

void EnableHosting(bool enable)
{
    const FocusKeeper keeper(*HostBattleForm->LadderComboBox);
    HostBattleForm->HostButton->Enable(enable);
    HostBattleForm->RefreshButton->Enable(enable);
}

void ShowMessageStatus(const wxString& status)
{
    HostBattleForm->LadderComboBox->Set(1, &status);
    HostBattleForm->LadderComboBox->SetSelection(0);
}

void GiveUp(const wxString& status)
{
    ShowMessageStatus(status);
    EnableHosting(true);
    LadderList.clear();
}

/// One that is known from a joined battle keeps its place, its record and its maps.
void AddToLadderList(const LadderPtr& ladder)
{
    const auto known = std::ranges::find(LadderList, ladder->Id, &TLadder::Id);
    if (known == LadderList.end())
        return LadderList.push_back(ladder);
    ladder->Maps = (*known)->Maps;
    **known = *ladder;
}

void PopulateMenu()
{
    wxChoice& box = *HostBattleForm->LadderComboBox;
    box.Clear();
    for (const LadderPtr& ladder : LadderList)
        box.Append(ladder->Name);
    if (LadderList.empty())
        return;
    box.SetSelection(0);
    // The player may have turned to another kind of battle meanwhile.
    if (box.IsShown())
        HostBattleForm->ApplyLadderParams(*LadderList.front());
}

void TakeAllDetails(const std::optional<wxString>& reply)
{
    if (!reply)
    {
        MainForm->AddMainLog(LadderUnavailable, Colors.Error);
        return GiveUp(LadderUnavailable);
    }
    if (!ShowIfMessage(*reply))
    {
        const auto ladders = ReadAllLadderDetails(*reply);
        if (!ladders)
        {
            MessageDlg(faulty_details, MessageKind::Error);
            return GiveUp("Error: Ladders details download failed.");
        }
        std::ranges::for_each(*ladders, AddToLadderList);
    }
    PopulateMenu();
    EnableHosting(true);
}
} // namespace

TLadderListThread::TLadderListThread(int ladder_index, bool all_ladders) : m_all_ladders(all_ladders)
{
    if (ladder_index >= 0 && ladder_index < std::ssize(LadderList))
    {
        m_ladder = LadderList[ladder_index];
        m_ladder->Rules = "Downloading ladder details ...";
    }
    else if (all_ladders)
    {
        ShowMessageStatus("Loading ladder list ...");
        EnableHosting(false);
    }
}

void TLadderListThread::Execute()
{
    if (m_ladder)
        DownloadLadderDetails();
    else if (m_all_ladders)
        DownloadAllLadderDetails();
}

void TLadderListThread::DownloadLadderDetails()
{
    const auto reply = Fetch("rules.php", OnMain([this] { return QueryFor(*m_ladder); }));
    OnMain([&] { TakeDetails(*m_ladder, reply); });
}

void TLadderListThread::DownloadAllLadderDetails()
{
    const auto reply = Fetch("allrules.php");
    OnMain([&] { TakeAllDetails(reply); });
}
