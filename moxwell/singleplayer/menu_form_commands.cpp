/*
 * Carries out the menu's commands, apart from those of the skirmish, which go on to
 * RunSkirmishCommand. A command's word is looked up in a table, its fields are checked as they are
 * read, and many commands end with LoadMenu. Choosing a game takes two steps: one shows a waiting
 * page, the next does the slow loading. Campaigns and single missions share one list, and a place
 * in it is the id that links carry, so the chosen place is dropped whenever the list is rebuilt.
 */
#include "moxwell/singleplayer/menu_form.h"

#include "moxwell/battle/add_bot_form.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/maps/map_list_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/singleplayer/menu_command.h"
#include "moxwell/singleplayer/menu_error.h"

#include <wx/msgdlg.h>

namespace
{
// The second field may be 0 to 9999; 10000 is refused.
constexpr int most_param_fields = 10'000;

void SaveParamByIndex(MenuValues& values, const MenuCommand& command)
{
    // The value is a single field here and can't hold a colon. "saveparam:" differs: with
    // "saveparam:a:b:c" it stores "b:c" under "a".
    command.RequireFields(3);
    values.SetField(command.Field(0), command.Index(1, most_param_fields), command.Field(2));
}
} // namespace

void TMenuForm::RunCommand(const MenuCommand& command)
{
    const auto show_main_page = [&]
    {
        // This comes before LoadMenu, which takes the page from the folder that the flag selects.
        UseModSkin = false;
        LoadMenu("main.html", PageKind::Main);
    };
    const auto show_mod_page = [&]
    {
        if (!BattleForm->CurrentModName.empty())
            LoadMenu("modmain.html", PageKind::Mod);
    };
    // The lambdas refer to the command and to locals, which is fine as they run before this
    // function returns. "localfile:" keeps the kind of the page it leaves, and so the same set of
    // placeholders.
    const std::map<wxString, Step> commands = {
        {"quit", [&] { Close(); }},
        {"showmultiplayerlobby", [&] { ShowMultiplayerLobby(); }},
        {"gamesettings", [&] { PreferencesForm->GameSettingsButtonClick(); }},
        {"main", show_main_page},
        {"modmain", show_mod_page},
        {"campaigns", [&] { LoadMenu("campaigns.html", PageKind::CampaignList); }},
        {"missions", [&] { LoadMenu("missions.html", PageKind::MissionList); }},
        {"back", [&] { GoBack(); }},
        {"localfile:", [&] { LoadMenu(command.Argument(), PageHistory.back().kind); }},
        {"playsound:", [&] { PlaySound(command.Argument()); }},
        {"playmusic:", [&] { PlayMusic(command.Argument()); }},
        {"stopmusic", [&] { StopMusic(); }},
        {"changeskin:", [&] { ChangeSkin(command); }},
        {"selectmod:", [&] { SelectMod(command); }},
        {"selectcampaign:", [&] { SelectCampaign(command); }},
        {"selectmission:", [&] { SelectCampaign(command); }},
        {"startmission:", [&] { StartMission(command.Argument()); }},
        {"saveparambyindex:", [&] { SaveParamByIndex(MenuParams, command); }},
        {"saveparam:", [&] { MenuParams.Set(command.Field(0), command.Rest(1)); }},
        {"savesettings:", [&] { MenuSettings.Set(command.Field(0), command.Rest(1)); }},
        {"resetparams", [&] { MenuParams.Clear(); }},
        {"sortmapsby:", [&] { SortMapsBy(command); }},
    };
    if (const auto found = commands.find(command.Word()); found != commands.end())
        found->second();
    else
        RunSkirmishCommand(command);
}

void TMenuForm::ChangeSkin(const MenuCommand& command)
{
    // The list holds names without the ending, the preference has it.
    const wxString file = m_skins[command.Index(0, m_skins.size())] + ".ssk";
    if (file.IsSameAs(CurrentPreferences.SPTheme, false))
        return;
    LoadSkin(file);
    // The new pages begin with what is usual.
    MenuParams.Clear();
    m_skirmish = {};
    // The picture is drawn into the new skin's folder before a page from there asks for it.
    SaveMinimap();
    LoadMenu("main.html", PageKind::Main);
}

void TMenuForm::SelectMod(const MenuCommand& command)
{
    if (command.Argument().empty())
        return;
    const wxString name = ModList[command.Index(0, ModList.Count())];
    // The text has to stand before LoadMenu, which fills it into the page. While it isn't empty,
    // the next step also waits longer for the page to be drawn.
    m_message = "Loading mod '" + name + "', please wait ...";
    LoadMenu("loading.html", PageKind::Message);
    // The waiting page leaves the history, so that "back" doesn't lead to it.
    PageHistory.pop_back();
    // The loading goes to the front, before commands that were already waiting, as they may count
    // on the new game. It runs when the browser has the waiting page.
    m_steps.push_front([this, name] { LoadMod(name); });
}

void TMenuForm::LoadMod(const wxString& name)
{
    // Cleared first, so that the delay for messages ends even if the loading throws.
    m_message.clear();
    BattleForm->ChangeCurrentMod(name);
    // This must be settled before the page at the end is looked up.
    UseModSkin = m_folders.UnpackModSkin();
    ReloadUnitList();
    LoadCampaigns();
    AddBotForm->ReloadButtonClick();
    // A side is a number within the game's own list, and one from the game before may not exist
    // here.
    for (TAIItem& member : m_skirmish.Members)
        member.Side = 0;
    LoadMenu("modMain.html", PageKind::Mod);
}

void TMenuForm::SortMapsBy(const MenuCommand& command)
{
    const wxString order = command.Argument().Lower();
    if (order != "size" && order != "name")
        command.Refuse();
    MapListForm->SortStylePopupMenuItemClick(order == "size" ? MapsBySize : MapsByName);
    ReloadPage();
}

void TMenuForm::LoadCampaigns()
{
    // The chosen place goes together with the list it points into.
    m_current_campaign.reset();
    m_campaigns.clear();
    for (const wxString& file : TCampaign::FindLuaFiles())
    {
        // A damaged one must not keep the player from the rest of the game.
        try
        {
            // One whose constructor throws isn't added, so the ids count only those that could be
            // read.
            m_campaigns.emplace_back(file);
        }
        catch (const MenuError& error)
        {
            MessageDlg(wxString::FromUTF8(error.what()), MessageKind::Error);
        }
    }
}

void TMenuForm::SelectCampaign(const MenuCommand& command)
{
    m_current_campaign = command.Index(0, m_campaigns.size());
    LoadNextMission();
}

void TMenuForm::LoadNextMission()
{
    // Without a chosen campaign value() throws, and the step ends in an error box.
    TCampaign& campaign = m_campaigns.at(m_current_campaign.value());
    // This picks the file that LoadReturnFile then reads, so the order matters.
    campaign.GetCurrentLuaFile();
    campaign.LoadReturnFile();
    LoadMenu(campaign.WarMap, campaign.IsCampaign ? PageKind::Campaign : PageKind::Mission);
}

void TMenuForm::StartMission(const wxString& name)
{
    if (m_engine.IsRunning())
        return;
    if (!m_current_campaign)
        throw MenuError("Mission name incorrect.");
    const TCampaign& campaign = m_campaigns[*m_current_campaign];
    const TCampaign::Mission& mission = campaign.FindMission(name);

    TScript script(ReadVFSFile(mission.script));
    // The map is checked before PrepareReport, so a mission that can't be played gets no folder.
    if (const wxString map = script.ReadKeyValue("GAME/Mapname"); !MapList.Contains(map))
    {
        MessageDlg("You need the map \"" + map + "\" to play this mission.", MessageKind::Warning);
        return;
    }
    campaign.PrepareReport(mission, script);
    try
    {
        StartEngine(script);
    }
    catch (const std::exception&)
    {
        wxMessageBox("An error occured while starting the mission.", "Error", wxOK | wxICON_WARNING, this);
    }
}
