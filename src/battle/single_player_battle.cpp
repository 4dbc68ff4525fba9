/*
 * Keeps a local battle, its options and its page in step when the map, the game or the installed
 * content changes. `SendHostInfo` sends nothing: it turns change flags into reloads of options and
 * updates of the page. Choosing another map or game loads default options, whereas
 * `OnContentReloaded` keeps the values that the player has set.
 */
#include "battle/single_player_battle.h"

#include "battle/installed_editions.h"
#include "content/igarvik.h"
#include "settings/settings.h"

#include <wx/intl.h>

SinglePlayerBattle::SinglePlayerBattle(Ui&, SinglePlayerBattlePage& main_page)
    : m_main_page(main_page), m_local_user(_("Player"))
{
    OnUserAdded(m_local_user);
    if (const wxColour colour = settings().GetMyLastColour(); colour.IsOk())
        m_local_user.BattleStatus().colour = colour;
    // With 3 the start script gives each team the position that was chosen in the lobby.
    GetOptionsWrapper().SetSingleOption("startpostype", "3", ScopeEngine);
}

void SinglePlayerBattle::SendHostInfo(int flags)
{
    // The flags are tested one by one, so a single call can carry several changes. The options
    // come last, when a new map or game has already filled its scopes.
    if (flags & HI_StartType)
        m_main_page.UpdateMinimap();
    if (flags & HI_Restrictions)
        m_main_page.ReloadRestrictions();
    if (flags & HI_MapChanged)
        OnMapChanged();
    if (flags & HI_ModChanged)
        OnModChanged();
    if (flags & HI_AllOptions)
        for (int scope = ScopeGame; scope <= ScopeLobby; ++scope)
            for (const auto& [key, value] : GetOptionsWrapper().GetOptionsMap(scope))
                Update(OptionTag(scope, key));
}

void SinglePlayerBattle::OnMapChanged()
{
    SetLocalMap(garvik().GetMapEx(garvik().GetMapIndex(GetHostMapName())));
    GetOptionsWrapper().LoadOptions(ScopeMap, GetHostMapName());
    // Positions depend on the map, so the new one has to be set first.
    AssignFreePositions();
    m_main_page.ReloadMapOptions();
}

void SinglePlayerBattle::OnModChanged()
{
    RemoveBots();
    TakeSideOfGame();
    OptionsWrapper& options = GetOptionsWrapper();
    // This must be read before `LoadOptions` fills the scope.
    const bool is_first_game = options.GetOptionsMap(ScopeGame).empty();
    options.LoadOptions(ScopeGame, GetHostModName());

    if (const wxString preset = settings().GetModDefaultPresetName(GetHostModName()); !preset.empty())
    {
        LoadPreset(preset);
        // With this flag alone the call only runs `Update` for each option and does not come back
        // to `OnModChanged`.
        SendHostInfo(HI_AllOptions);
        m_main_page.ReloadMapOptions();
    }
    else if (is_first_game)
    {
        // The preset that is shown was loaded before there was a game to take these.
        for (const auto& [key, value] : settings().GetHostingPreset(GetPresetName(), ScopeGame))
            options.SetSingleOption(key, value, ScopeGame);
    }
    m_main_page.ReloadModOptions();
    Update(OptionTag(ScopeLobby, "mapname"));
}

void SinglePlayerBattle::OnContentReloaded()
{
    // The hashes are taken before the refresh, to compare with those after it. Content that is not
    // there counts as an empty hash, so its arrival looks like a change.
    const wxString map_hash = MapExists() ? LoadMap().hash : wxString();
    const wxString mod_hash = ModExists() ? LoadMod().hash : wxString();
    RefreshMapModExists();
    TakeInstalledEditions(*this);
    AssignFreePositions();
    OptionsWrapper& options = GetOptionsWrapper();
    // A map with an unchanged hash is still reloaded if its options could not be read earlier. If
    // the map is gone, its options stay as they are.
    if (MapExists() && (LoadMap().hash != map_hash || options.AreMissing(ScopeMap)))
    {
        options.LoadArrivedOptions(ScopeMap, GetHostMapName());
        m_main_page.ReloadMapOptions();
    }
    if (ModExists() && (LoadMod().hash != mod_hash || options.AreMissing(ScopeGame)))
    {
        TakeSideOfGame();
        options.LoadArrivedOptions(ScopeGame, GetHostModName());
        m_main_page.ReloadModOptions();
        m_main_page.ReloadRestrictions();
    }
}

/// Another game may not know their AI.
void SinglePlayerBattle::RemoveBots()
{
    // Counting down means that a removal moves only users that were already looked at. Using `i -
    // 1` lets the unsigned counter stop at 0 without wrapping.
    for (unsigned i = GetNumUsers(); i > 0; --i)
        if (User& user = GetUserAt(i - 1); user.GetBattleStatus().IsBot())
            OnUserRemoved(user);
}

void SinglePlayerBattle::Update(const wxString& tag)
{
    // It may be another map now.
    AssignFreePositions();
    m_main_page.UpdateBattleOption(tag);
}
