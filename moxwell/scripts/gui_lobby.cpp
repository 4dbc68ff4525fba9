// What scripts show in the lobby: chat lines, alerts, the users' icons, hidden battles.

#include "moxwell/battle/battle_form.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/gui.h"
#include "moxwell/scripts/player_icons.h"
#include "moxwell/scripts/script_controls.h"
#include "moxwell/scripts/script_requests.h"
#include "moxwell/windows/desktop_alert.h"

namespace
{

/// Scripts rely on this spelling.
constexpr const char* battle_target = "$batte";

struct ChatTarget
{
    wxString name;
    /// A chat tab, or the battle room.
    wxWindow* window;
};

// Lists the fixed names first, then the tabs by caption. `FindChatTarget` takes the first match,
// so a tab captioned "$local" can't hide the fixed one. The pointers are those of the moment:
// don't keep the list.
std::vector<ChatTarget> ChatTargets()
{
    wxWindow* room = BattleForm;
    std::vector<ChatTarget> targets = {{"$local", &MainForm->TabAt(0)},
                                       {battle_target, room},
                                       {"$current", GetActiveForm() == room ? room : &MainForm->ActiveTab()}};
    // The first tab is already in the list as "$local".
    for (TMyTabSheet* tab : MainForm->Tabs() | std::views::drop(1))
        targets.push_back({tab->Caption, tab});
    return targets;
}

wxWindow* FindChatTarget(const wxString& name)
{
    // Both spellings work: "$battle" is turned into "$batte" before the comparison, while
    // `GetRichEditList` gives only the latter.
    for (const ChatTarget& target : ChatTargets())
        if (target.name == (name == "$battle" ? wxString(battle_target) : name))
            return target.window;
    // No chat target has that name, so it may be a component path; a window of another kind gives
    // null.
    return dynamic_cast<TExRichEdit*>(FindControl(name));
}

// Tries the kinds of window in turn; one that is neither a rich edit, a tab nor the battle room is
// left alone.
void WriteLine(wxWindow* target, const wxString& text, int color)
{
    if (auto* view = dynamic_cast<TExRichEdit*>(target))
        AddTextToRichEdit(view, text, color, true, 0);
    else if (auto* tab = dynamic_cast<TMyTabSheet*>(target))
        MainForm->AddTextToChatWindow(*tab, text, color);
    else if (target == BattleForm)
        BattleForm->AddTextToChat(text, color);
}

} // namespace

bool TGUI::AddToRichEdit(const wxString& target, const wxString& message, int color)
{
    // Held weakly, since the window may be deleted before the posted request runs.
    const wxWeakRef<wxWindow> window = FindChatTarget(target);
    if (!window)
        return false;
    // Later, so that a hook's answer stands below the line that it answers.
    PostScriptRequest([=] { WriteLine(window, message, color); });
    // Says that the target was found, not that the line has been written.
    return true;
}

ScriptValue TGUI::GetRichEditList()
{
    ScriptValue::List names;
    for (const ChatTarget& target : ChatTargets())
        names.emplace_back(target.name);
    return names;
}

ScriptValue TGUI::GetColors()
{
    return ScriptValue::Dict{
        {"Normal", Colors.Normal},         {"Data", Colors.Data},
        {"Error", Colors.Error},           {"Info", Colors.Info},
        {"MinorInfo", Colors.MinorInfo},   {"ChanJoin", Colors.ChanJoin},
        {"ChanLeft", Colors.ChanLeft},     {"MOTD", Colors.MOTD},
        {"SayEx", Colors.SayEx},           {"Topic", Colors.Topic},
        {"ClientAway", Colors.ClientAway}, {"MapModUnavailable", Colors.MapModUnavailable},
        {"BotText", Colors.BotText},       {"MyText", Colors.MyText},
        {"AdminText", Colors.AdminText},
    };
}

void TGUI::DisplaySimpleNotification(const wxString& title, const wxString& message, int display_time)
{
    MainForm->ExecuteNotification(MainForm->MakeNotification(title, message, false, display_time));
}

void TGUI::DisplayNotification(const wxString& title, const wxString& message, const ScriptArguments& arguments,
                               const ScriptFunction& function, int display_time)
{
    TDesktopAlert& alert = MainForm->MakeNotification(title, message, true, display_time);
    // Set before the alert is executed. The handler holds a share in the Python list, which keeps
    // it alive until the click. The function is looked up by module and name only then, so a
    // module reloaded in between answers with its new code.
    alert.OnMessageClick = [=] { CallScriptFunction(function, arguments); };
    MainForm->ExecuteNotification(alert);
}

void TGUI::SetPlayerIconId(const wxString& player, const wxString& icon_type, int icon_id)
{
    const ClientPtr client = AllClients.Find(player);
    const auto type = FindPlayerIconType(icon_type);
    // An unknown user or icon type is ignored, and nothing is redrawn.
    if (!client || !type)
        return;
    client->SetCustomIconId(*type, icon_id);
    MainForm->UpdateClientsListBox();
    // The room's list is updated only when the user is in the current battle.
    if (CurrentBattle && CurrentBattle->GetClient(player))
        BattleForm->UpdateClientsListBox();
}

void TGUI::SetBattleVisible(int battle_id, int visible)
{
    if (const BattlePtr battle = Battles.Find(battle_id))
        battle->ScriptVisible = visible == 0;
    MainForm->RefreshBattleList();
}
