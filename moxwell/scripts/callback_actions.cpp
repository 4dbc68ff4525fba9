// What scripts do in the lobby: mostly they press the player's own buttons.

#include "common/held_lines.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/hosting/host_battle_form.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/replays/replays_form.h"
#include "moxwell/scripts/callback.h"
#include "moxwell/scripts/console.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/scripts/interpreter.h"
#include "moxwell/scripts/python_script_debug_form.h"
#include "moxwell/scripts/script_requests.h"
#include "moxwell/users/group_keys.h"
#include "moxwell/users/rank_names.h"

#include <wx/bmpcbox.h>
#include <wx/modalhook.h>
#include <wx/msgdlg.h>

namespace
{

/// Keeps a mark set while a request is under way.
class Mark
{
public:
    // Refers to the caller's variable, which must outlive it. The destructor clears the mark on
    // every way out, but to false and not to its former value, so marks on one variable mustn't be
    // nested. `MayHost`, `JoinBattle` and `StartBattle` therefore refuse while one is set.
    explicit Mark(bool& mark) : m_mark(mark) { m_mark = true; }
    Mark(const Mark&) = delete;
    ~Mark() { m_mark = false; }

private:
    bool& m_mark;
};

/// While it lives, modal windows are cancelled unseen: the script would wait for a player who has asked for nothing.
class NoQuestions : public wxModalDialogHook
{
public:
    NoQuestions() { Register(); }

private:
    // Any answer but `wxID_NONE` keeps the window from opening and becomes the result of its
    // `ShowModal`, so the calling code goes on as if the player had cancelled.
    int Enter(wxDialog*) override { return wxID_CANCEL; }
};

/// For hosting, which needs its waiting windows: only message boxes are cancelled, and the console gets their texts.
class NoBoxes : public wxModalDialogHook
{
public:
    // The base class removes the hook only after the destructor below has run, so message boxes
    // that the waiting steps open are cancelled as well.
    NoBoxes() { Register(); }
    /// What has waited for the server's lines to flow again belongs to the hosting, too.
    ~NoBoxes() override { HeldLines::RunWaitingSteps(); }

private:
    int Enter(wxDialog* dialog) override
    {
        // Any other dialog gets `wxID_NONE` and opens as usual.
        const auto* box = dynamic_cast<wxMessageDialog*>(dialog);
        if (!box)
            return wxID_NONE;
        ConsoleWrite(box->GetMessage());
        return wxID_CANCEL;
    }
};

struct HostFields
{
    int players;
    int rank_limit;
    wxString description;
    wxString password;
    int port;
    int nat_traversal;
};

// A request that comes while another is under way is refused, because both would fill in the same
// window.
bool MayHost()
{
    return !ScriptHosting && !TBattleForm::IsBattleActive() && MainForm->AreWeLoggedIn();
}

// The caller must have opened the hosting for a battle or a replay and set its mark before. This
// fills in the fields as a player would and presses the button. As the boxes are kept away, the
// result is read from the room's state afterwards.
bool RunScriptHost(const HostFields& fields)
{
    THostBattleForm& form = *HostBattleForm;
    SetPosition(form.PlayersTracker, fields.players);
    SetItemIndex(form.RankComboBox, fields.rank_limit);
    SetText(form.TitleEdit, fields.description);
    SetText(form.PasswordEdit, fields.password);
    SetText(form.PortEdit, wxString() << fields.port);
    SetItemIndex(form.NATRadioGroup, fields.nat_traversal);
    const NoBoxes quiet;
    form.HostButtonClick();
    if (!TBattleForm::IsHosting())
        return false;
    ShowAndSetFocus(BattleForm->InputEdit);
    return true;
}

/// The keys of a dictionary, or the elements of a list.
std::optional<std::vector<wxString>> MemberNames(const ScriptValue* users)
{
    // Gives none for a missing "Users" as well as for one of the wrong type, so both lead to the
    // same complaint. An empty list is valid, and makes a group without members.
    std::vector<wxString> names;
    if (const auto* dict = users ? users->As<ScriptValue::Dict>() : nullptr)
        std::ranges::transform(*dict | std::views::keys, std::back_inserter(names), &ScriptValue::ToText);
    else if (const auto* list = users ? users->As<ScriptValue::List>() : nullptr)
        std::ranges::transform(*list, std::back_inserter(names), &ScriptValue::ToText);
    else
        return std::nullopt;
    return names;
}

/// A key that is missing has the value of a new group. No user knows of the group yet.
GroupPtr MakeGroup(const wxString& name, const ScriptValue& dict, const std::vector<wxString>& members)
{
    const auto group = std::make_shared<TClientGroup>(name, 0);
    // Writes through the same table that `GroupDict` reads. A key that scripts aren't meant to set
    // is ignored even if the dictionary has it.
    for (const GroupKey& key : group_keys)
        if (const ScriptValue* value = key.is_for_scripts ? dict.Find(key.name) : nullptr)
            std::visit([&](auto member) { (*group).*member = value->ToInteger(); }, key.member);
    // Keeps the rank within the indexes of `RankNames`: a negative number becomes 0, one that is
    // too large the last index.
    group->Rank = std::clamp<int>(group->Rank, 0, RankNames.size() - 1);
    // Scripts don't see this switch, so writing back what they have read must not turn it off.
    if (const auto old = std::ranges::find(Groups, name, &TClientGroup::Name); old != Groups.end())
        group->EnableChatColor = (*old)->EnableChatColor;
    // A name that is given twice is taken once, at its first place.
    for (const wxString& member : members)
        if (!group->HasClient(member))
            group->Clients.push_back(member);
    return group;
}

// Has to follow every replacement of `Groups`, as the users would otherwise still hold the old
// groups. All links are cleared first, so that a user who is in no group any more loses his. For a
// name in several groups, the last of them is set last.
void RelinkUsers()
{
    for (const ClientPtr& user : AllClients)
        user->SetGroup(nullptr);
    for (const GroupPtr& group : Groups)
        for (const wxString& name : group->Clients)
            if (const ClientPtr user = AllClients.Find(name))
                user->SetGroup(group);
}

// Null for a missing key and also for a value that isn't text. The pointer leads into the
// dictionary, and is good only as long as that lives.
const wxString* FindText(const ScriptValue& dict, const wxString& key)
{
    const ScriptValue* value = dict.Find(key);
    return value ? value->As<wxString>() : nullptr;
}

} // namespace

void TCallback::ShowDebugWindow()
{
    PythonScriptDebugForm->Present();
}

void TCallback::ExitLobby()
{
    // Put off to the event loop, so that the script's call can return before the window closes.
    MainForm->CallAfter([] { MainForm->Close(); });
}

void TCallback::SocketConnect(const wxString& address, int port)
{
    MainForm->TryToConnect(address, wxString() << port, true);
}

void TCallback::PerformConnected()
{
    // Runs the handler for a new connection without opening one here.
    MainForm->SocketSessionConnected();
}

void TCallback::PerformDisconnected()
{
    MainForm->SocketChangeState(TConnectionState::Disconnected);
}

void TCallback::Disconnect()
{
    MainForm->TryToDisconnect();
}

void TCallback::LoadScripts()
{
    CallScriptHook(ScriptHook::Load);
}

void TCallback::ReloadScripts()
{
    CallScriptHook(ScriptHook::ReloadAll);
}

void TCallback::ReloadScript(const wxString& name)
{
    CallHandler("reload", {name});
}

void TCallback::SendProtocol(const wxString& data)
{
    // Only the first space divides: "SAY main hello all" is sent as the command "SAY" with "main
    // hello all".
    if (data.Contains(" "))
        MainForm->TryToSendCommand(data.BeforeFirst(' '), data.AfterFirst(' '));
    else
        MainForm->TryToSendCommand(data);
}

void TCallback::HandleProtocol(const wxString& data)
{
    // The line is treated as if the server had sent it, including the time of the last receipt, so
    // it is dropped without a connection.
    if (MainForm->ConnectionState != TConnectionState::Connected)
        return;
    MainForm->LastReceiveTick = TMainForm::Clock::now();
    MainForm->ProcessRemoteCommand(data);
}

bool TCallback::HostBattle(int players, int rank_limit, const wxString& game, const wxString& description,
                           const wxString& password, int port, int nat_traversal)
{
    if (!MayHost())
        return false;
    const Mark hosting(ScriptHosting);
    // Comes before the fields are filled, as does the choice of the game, which must match an
    // entry exactly, including case.
    HostBattleForm->Host1Click();
    SetItemIndex(HostBattleForm->ModsComboBox, HostBattleForm->ModsComboBox->FindString(game, true));
    return RunScriptHost({players, rank_limit, description, password, port, nat_traversal});
}

bool TCallback::HostReplay(const wxString& replay_file, int players, int rank_limit, const wxString& description,
                           const wxString& password, int port, int nat_traversal)
{
    const auto replay = MayHost() ? ReplaysForm->GetReplayFromFileName(replay_file) : nullptr;
    if (!replay)
        return false;
    const Mark hosting(ScriptHosting);
    // Both marks are needed: the first keeps out other hosting requests, the second tells that
    // this one is for a replay. They last until `RunScriptHost` has returned.
    const Mark hosting_replay(ScriptReplayHosting);
    HostBattleForm->HostedReplay = replay;
    HostBattleForm->HostReplay1Click();
    return RunScriptHost({players, rank_limit, description, password, port, nat_traversal});
}

bool TCallback::JoinBattle(int battle_id, const wxString& password)
{
    if (ScriptJoining || TBattleForm::IsBattleActive() || !Battles.Find(battle_id))
        return false;
    const Mark joining(ScriptJoining);
    MainForm->JoinBattle(battle_id, false, password);
    // Says that the request was made, not that the player is in the battle.
    return true;
}

void TCallback::LeaveBattle()
{
    if (!TBattleForm::IsBattleActive())
        return;
    // The request runs later, when the player may have left or changed battles. Hence the battle
    // is remembered and compared, and one joined meanwhile isn't left by mistake.
    PostScriptRequest(
        [battle = CurrentBattle]
        {
            if (TBattleForm::IsBattleActive() && CurrentBattle == battle)
                BattleForm->DisconnectButtonClick();
        });
}

bool TCallback::StartBattle()
{
    if (ScriptStarting || !TBattleForm::IsBattleActive())
        return false;
    const Mark starting(ScriptStarting);
    // Cleared first, so that a start from earlier isn't taken for the result of this click.
    StartPosted = false;
    BattleForm->StartButtonClick();
    return StartPosted;
}

bool TCallback::SetMyReadyStatus(bool ready)
{
    if (!TBattleForm::IsBattleActive())
        return false;
    // The button switches between the two states, so pressing it now would bring about the
    // opposite of what was asked.
    if (ready == BattleForm->AmIReady())
        return true;
    const NoQuestions quiet;
    // Any question the button asks is cancelled, so the state may stay as it was. That is why the
    // result is read again instead of returning `ready`.
    BattleForm->ReadyButtonClick();
    if (BattleForm->AmIReady() && MyClient)
        MyClient->SetReadyStatus(true);
    return BattleForm->AmIReady();
}

void TCallback::SetMyBattleStatus(bool spectator)
{
    // Needs the battle window, for which there is no check here. The status goes out with the call
    // that follows.
    SetChecked(BattleForm->SpectateCheckBox, spectator);
    BattleForm->SendMyBattleStatusToServer();
}

bool TCallback::ChangeMap(const wxString& map_name)
{
    const auto map =
        std::ranges::find_if(MapList, [&](const wxString& name) { return name.IsSameAs(map_name, false); });
    // The player can't change the map of a battle that he has joined. The name is compared without
    // regard to case, and its position in `MapList` is what the battle window takes.
    if (BattleState == RoomState::Joined || map == MapList.end())
        return false;
    const NoQuestions quiet;
    BattleForm->ChangeMap(static_cast<int>(map - MapList.begin()));
    if (TBattleForm::IsHosting())
        BattleForm->SendBattleInfoToServer();
    return true;
}

void TCallback::SetGroups(const ScriptValue& groups)
{
    const auto* dict = groups.As<ScriptValue::Dict>();
    if (!dict)
        return ConsoleWrite("SetGroups error : first parameter is not a valid python dictionary.");

    // The new groups are built aside. An invalid entry ends the call with `Groups` untouched, not
    // half replaced.
    std::vector<GroupPtr> made;
    for (const auto& [key, group] : *dict)
    {
        const auto members = MemberNames(group.Find("Users"));
        if (!members)
            return ConsoleWrite("SetGroups error : " + key.ToText() +
                                "'s 'Users' is not a valid python dictionary or list.");
        made.push_back(MakeGroup(key.ToText(), group, *members));
    }
    // Replaces the whole list: a group that the dictionary leaves out is gone.
    Groups = made;
    RelinkUsers();
}

void TCallback::SetServers(const ScriptValue& servers)
{
    const auto* list = servers.As<ScriptValue::List>();
    if (!list)
        return ConsoleWrite("SetServers error : first parameter is not a valid python list.");

    std::vector<TServerListItem> items;
    for (const ScriptValue& server : *list)
    {
        // Only finished servers are in `items`, so its size is the index of the one being read. If
        // the third is invalid, the console names server 2, and the old list stays.
        const wxString complaint = wxString::Format("SetServers error : server %zu", items.size());
        if (!server.As<ScriptValue::Dict>())
            return ConsoleWrite(complaint + " is not a valid dictionary.");
        const wxString* name = FindText(server, "Name");
        const wxString* address = FindText(server, "Address");
        const wxString* port = FindText(server, "Port");
        if (!name || !address || !port)
            return ConsoleWrite(complaint + " does not contain all needed informations.");
        items.push_back({*name, *address, *port});
    }
    PreferencesForm->ServerList = items;
}
