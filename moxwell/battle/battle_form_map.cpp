/*
 * Changes the room's map and mod, shows the map's facts and pictures, and checks both against the
 * host's hashes. TakeMap sets the index, name and options at once and requests the view, while
 * ShowTakenMap does the slower part: pictures, sync check and status. ChangeMap and
 * ChangeMapToNoMap flush that request immediately, but FollowMap leaves it pending, so lines that
 * follow already find the new map. An index of -1 stands for a map that isn't installed, whose
 * name is still kept. The map choice list is filtered separately and never decides the current map
 * until an entry is clicked.
 */
#include "moxwell/battle/battle_form.h"

#include "base/safe_text.h"
#include "moxwell/battle/add_bot_form.h"
#include "moxwell/battle/map_images.h"
#include "moxwell/battle/map_picture.h"
#include "moxwell/content/utility.h"
#include "moxwell/downloads/orvel_downloader.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/hosting/host_battle_form.h"
#include "moxwell/lobby/ladder.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_list_form.h"
#include "moxwell/maps/map_selection_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/windows/init_wait_form.h"

namespace
{
/// Without a map each fact is a "?".
void ShowMapFacts(TBattleForm& room, const wxString& map_name, const TMapInfo* map)
{
    // An empty TMapInfo lets the table below be built without a map; its values are then never
    // shown.
    const TMapInfo info = map ? *map : TMapInfo();
    const std::tuple<wxStaticText*, const char*, wxString> facts[] = {
        {room.MapSizeLabel, "Map size: ", wxString::Format("%d x %d", info.ShownSize().x, info.ShownSize().y)},
        {room.TidalStrengthLabel, "Tidal strength: ", std::to_string(info.TidalStrength)},
        {room.GravityLabel, "Gravity: ", std::to_string(info.Gravity)},
        {room.MaxMetalLabel, "Max. metal: ", wxString::Format("%.5g", info.MaxMetal)},
        {room.ExtractorRadiusLabel, "Extractor radius: ", std::to_string(info.ExtractorRadius)},
        {room.WindLabel, "Wind (min/max): ", wxString::Format("%d-%d", info.MinWind, info.MaxWind)},
    };
    for (const auto& [label, caption, value] : facts)
        label->SetLabelText(caption + (map ? value : "?"));

    const wxString description =
        "Description: " + (map ? OneLine(info.Description)
                               : "Click on the minimap to attempt to locate map in the \"Online maps\" list!");
    room.MapDescLabel->SetLabelText(description);
    room.MapDescLabel->SetToolTip(description);
    room.MapImage->SetToolTip(map ? map_name : "No map");

    wxButton& button = *room.ChooseMapButton;
    // The name is escaped so that an "&" in it is shown and doesn't mark a shortcut. Six character
    // widths are left for the arrow and the borders: with a minimum width of 200 and characters of
    // 7 pixels, the name gets 158.
    const wxString name = wxControl::Ellipsize(wxControl::EscapeMnemonics(map_name), wxClientDC(&button),
                                               wxELLIPSIZE_MIDDLE, button.GetMinWidth() - 6 * button.GetCharWidth());
    button.SetLabel(name + L" \u25BE");
}

void SelectInMapChoice(int map_index)
{
    wxListBox& list = *MapSelectionForm->MapListBox;
    // A negative index must not reach MapList. A map that the filter has left out isn't found, and
    // then nothing is selected.
    list.SetSelection(map_index < 0 ? wxNOT_FOUND : list.FindString(MapList[map_index], true));
}

void LeaveBecause(TBattleForm& room, const wxString& error)
{
    // The room is left before the box opens, so it isn't still joined while the box waits for an
    // answer.
    room.DisconnectButtonClick();
    MessageDlg(error, MessageKind::Error);
}

/// A map that isn't installed differs from none.
bool HasMapOfHost(int map_index)
{
    return map_index < 0 || GetMapHash(map_index) == CurrentBattle->MapHash;
}

// Needs a current battle, as does HasMapOfHost for an installed map.
bool HasModOfHost()
{
    return GetModHash(CurrentBattle->ModName) == CurrentBattle->HashCode;
}
} // namespace

void TBattleForm::ChangeMap(int map_index)
{
    const std::shared_ptr<TMapItem> map = GetMapItem(map_index);
    if (!map)
        return MainForm->AddMainLog(wxString::Format("Error: map index (%d) out of bounds.", map_index), Colors.Error);
    if (map_index == CurrentMapIndex)
    {
        if (MainForm->DebugMode)
            MainForm->AddMainLog("Debug: map already loaded.", Colors.Normal);
        return;
    }

    // Noted before the map is taken, because taking it already changes the room's state. Only a
    // host has a change to announce.
    m_map_is_unannounced = IsHosting();
    TakeMap(map_index, map->MapName);
    // Doesn't wait for the pending view, so pictures and sync state are up to date when the caller
    // goes on, for example to send the battle info.
    m_map_view.Flush();
}

void TBattleForm::ChangeMapToNoMap(const wxString& map_name)
{
    TakeMap(-1, map_name);
    m_map_view.Flush();
}

void TBattleForm::ShowMap(const wxString& map_name)
{
    if (const int index = MapList.IndexOf(map_name); index >= 0)
        ChangeMap(index);
    else
        ChangeMapToNoMap(map_name);
}

void TBattleForm::FollowMap(const wxString& map_name, bool has_other_hash)
{
    const int index = MapList.IndexOf(map_name);
    // Every missing map has index -1, so there the name decides. Going from one missing map to
    // another compares -1 with -1, but the names differ and the new one is taken.
    const bool is_shown = index == CurrentMapIndex && (index >= 0 || map_name == m_map_name);
    // Another hash under the same name still counts as a change, since the sync state has to be
    // worked out again.
    if (is_shown && !has_other_hash)
        return;
    TakeMap(index, map_name);
    // A status that is sent before the pictures are there must be right, too.
    MySynced = HasMapOfHost(index) && HasModOfHost();
}

/// What later lines, scripts and the start of a game need. The view follows.
void TBattleForm::TakeMap(int map_index, const wxString& map_name)
{
    // Index and name come first, because ReloadMapOptions reads the index to find the map's
    // options and defaults.
    CurrentMapIndex = map_index;
    m_map_name = map_name;
    // Only an installed map is remembered here. While a missing one is shown, CurrentMapName still
    // names the last installed map, to which ShowMapAfterReload can return.
    if (map_index >= 0)
        CurrentPreferences.LastOpenMap = CurrentMapName = map_name;
    ReloadMapOptions();
    m_map_view.Request();
}

/// Shows the map that was taken last, and tells the server whether it is the host's.
void TBattleForm::ShowTakenMap()
{
    // The shared pointer keeps the item alive to the end, even if a box lets the map list change
    // meanwhile.
    const std::shared_ptr<TMapItem> map = GetMapItem(CurrentMapIndex);
    if (map)
    {
        ShownMetalMap = ReadMetalMap(map->MapName);
        ShowMapFacts(*this, map->MapName, &map->MapInfo);
        ShowMapPictures(map->Minimap, MetalImage(ShownMetalMap), HeightImage(ReadHeightMap(map->MapName)));
    }
    else
    {
        ShownMetalMap = {};
        ShowMapFacts(*this, MissingMapTitle(m_map_name), nullptr);
        const wxImage background = MainForm->NoMapImage.ConvertToImage();
        ShowMapPictures(MissingMapImage(MainForm->NoMapImage, m_map_name), background, background);
    }
    SelectInMapChoice(CurrentMapIndex);
    // The check comes before the status, which would otherwise go out with the sync state of the
    // previous map.
    CheckBattleSync();
    SendMyBattleStatusToServer();
    if (!map)
        return;
    SendLuaOptionsDetailsToServer();

    // Last, because a map without a minimap opens a box, behind which the room may change again.
    wxImage minimap;
    if (!LoadMinimap(map->MapName, minimap))
        return;
    MapImage->SetPicture(minimap);
    if (!map->MinimapLoaded)
        map->LoadMinimap(false);
}

void TBattleForm::ShowMapPictures(const wxImage& minimap, const wxImage& metal, const wxImage& height)
{
    MapImage->SetPicture(minimap);
    MetalMapImage->SetPicture(metal);
    HeightMapImage->SetPicture(height);
    MinimapPanelResize();
}

void TBattleForm::ChangeMapToFirstOne()
{
    // Takes the first entry of the filtered list and not of MapList, so the map suits the game and
    // the ladder. With an empty list the map stays.
    if (const wxListBox& list = *MapSelectionForm->MapListBox; !list.IsEmpty())
        ChangeMap(MapList.IndexOf(list.GetString(0)));
}

void TBattleForm::Button1Click()
{
    // Reuses the picture that ShowMapPictures stored, so the map isn't read again.
    MapImage->SetPicture(MetalMapImage->GetPicture());
}

void TBattleForm::Button2Click()
{
    MapImage->SetPicture(HeightMapImage->GetPicture());
}

void TBattleForm::CheckBattleSync()
{
    if (IsHosting())
        MySynced = true;
    // A host has nobody to compare with and is done here. While the battle is loading, a guest's
    // sync state stays as it was and no message is written.
    if (BattleState != RoomState::Joined || BattleLoading)
        return;

    // Both are worked out before anything is written, so a guest who lacks both reads both lines.
    const bool map_matches = HasMapOfHost(CurrentMapIndex);
    const bool mod_matches = HasModOfHost();
    if (!map_matches)
        AddTextToChat("Your map differs from the host's one.", Colors.Error);
    if (!mod_matches)
        AddTextToChat("Your mod differs from the host's one.", Colors.Error);
    MySynced = map_matches && mod_matches;
}

// The order matters: the library is set up again, the mod is looked up by name and loaded, and
// only then are sides and options read from it. If the library fails or the mod is missing, the
// room is left and the rest is skipped.
void TBattleForm::ChangeCurrentMod(const wxString& mod_name)
{
    const int mods_before = ModList.Count();
    if (!ReInitLib())
    {
        DisconnectButtonClick();
        return ShowLibraryError();
    }
    if (ModList.Count() != mods_before)
        HostBattleForm->RefillModList();
    if (!ModList.Contains(mod_name))
        return LeaveBecause(*this, "Error: mod not found (" + mod_name + ")");

    LoadMod(ModArchiveList[ModList.IndexOf(mod_name)]);
    CurrentModName = mod_name;
    ReloadSides();
    // With 20 sides the last 4 are dropped and the first 16 keep their indexes.
    if (SideList.Count() > MaxSides)
    {
        MainForm->AddMainLog("Warning: more than 16 sides detected in current mod, truncating ...", Colors.Error);
        SideList.Truncate(MaxSides);
    }
    ChangeSide(GetMySide(), false);
    AddBotForm->KeepSideByName();
    PopulatePopupMenuMapList();
    // CurrentModName must be set by now, as ReloadOptions takes from it whether there is a mod and
    // which defaults file to read.
    ReloadModOptions();
    SendLuaOptionsDetailsToServer();
}

void TBattleForm::PopulatePopupMenuMapList()
{
    // ChangeValue sends no text event, so clearing the box doesn't start a filtering of its own
    // before the next line does.
    MapSelectionForm->FilterTextBox->ChangeValue("");
    PopulatePopupMenuMapListF("");
}

// A name has to pass three tests. An empty ValidMaps allows every map, no ladder allows every map,
// and an empty filter is contained in every name. Case is ignored: "Delta" finds "smalldelta".
void TBattleForm::PopulatePopupMenuMapListF(const wxString& filter)
{
    const LadderPtr ladder = IsBattleActive() ? CurrentLadder() : nullptr;
    const wxString wanted = filter.Lower();
    wxArrayString names;
    for (const wxString& name : MapList)
    {
        const bool suits_game = ValidMaps.IsEmpty() || ValidMaps.Contains(name);
        const bool suits_ladder = !ladder || std::ranges::find(ladder->Maps, name) != ladder->Maps.end();
        if (suits_game && suits_ladder && name.Lower().Contains(wanted))
            names.push_back(name);
    }
    MapSelectionForm->MapListBox->Set(names);
    // Filling the list drops its selection, so the current map is marked again if it is still
    // listed.
    SelectInMapChoice(CurrentMapIndex);
}

void TBattleForm::MapsPopupMenuItemClick()
{
    const wxString name = MapSelectionForm->MapListBox->GetStringSelection();
    if (name.empty())
        return;
    // A click is only a wish. The mark returns to the current map, and ShowTakenMap moves it once
    // the map really changes. The name had to be read before this.
    SelectInMapChoice(CurrentMapIndex);
    if (BattleState == RoomState::Joined)
    {
        MainForm->TryToSendCommand("SAYBATTLEEX", "suggests " + name);
    }
    else if (IsReplayBattle())
    {
        MessageDlg("Cannot change map while hosting battle replay!", MessageKind::Warning);
    }
    else if (const int index = MapList.IndexOf(name); index != CurrentMapIndex)
    {
        ChangeMap(index);
        // Sent after the change, so that it describes the new map.
        SendBattleInfoToServer();
    }
}

void TBattleForm::MapsPopupMenuPopup()
{
    MapSelectionForm->DropDown(*ChooseMapButton);
}

void TBattleForm::MapsButtonClick()
{
    // A dialog that is already modal can't be run modally again, and one that is open without
    // being modal has to be hidden first.
    if (MapListForm->IsModal())
        return;
    MapListForm->Hide();
    MapListForm->ShowModal();
}

void TBattleForm::ReloadMapListButtonClick()
{
    if (IsHosting() && IsReplayBattle())
    {
        MessageDlg("Cannot reload map list while hosting online replay!", MessageKind::Warning);
        return;
    }
    // A failed restart is tolerated as long as the library is still ready; otherwise the room
    // can't go on.
    if (!ReInitLibWithDialog() && !IsLibReady)
        return DisconnectButtonClick();
    // Has to come before the reload, which may change the map list that the options belong to.
    KeepMapOptions();
    if (InitWaitForm->Run(WaitTask::ReloadMaps, "Reloading map list ..."))
        ShowMapAfterReload();
    // Dropped whether or not the reload succeeded. Otherwise a later return to this map would
    // bring back these values instead of the saved defaults.
    m_kept_map_options.reset();
}

// In a battle its map is looked up again by name and may now be found or missing. Outside one the
// last installed map is kept; if it is gone, IndexOf gives -1 and std::max turns that into 0, the
// first map.
void TBattleForm::ShowMapAfterReload()
{
    if (IsBattleActive())
        ShowMap(CurrentBattle->Map);
    else if (MapList.IsEmpty())
        ChangeMapToNoMap("NoMap");
    else
        ChangeMap(std::max(MapList.IndexOf(CurrentMapName), 0));
    SendBattleInfoToServer();
}

void TBattleForm::DownloadMapButtonClick()
{
    // Held for the comparison below, because the reload may take a while and the user may be in
    // another battle, or in none, afterwards.
    const BattlePtr battle = CurrentBattle;
    if (CurrentMapIndex >= 0 || !battle)
        return;
    // The map may already be on disk without being listed, so a reload is tried before a download.
    ReloadMapListButtonClick();
    if (CurrentMapIndex < 0 && CurrentBattle == battle)
        DownloadMap(battle->MapHash, battle->Map, false);
}
