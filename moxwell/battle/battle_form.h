#pragma once

#include "common/line_history.h"
#include "moxwell/battle/battle_state.h"
#include "moxwell/battle/engine_process.h"
#include "moxwell/forms/form.h"
#include "moxwell/mainwindow/deferred_update.h"

#include <wx/frame.h>
#include <wx/timer.h>

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <vector>

class BattleMember;
class MapPicture;
class QuickLook;
class StartRectEditor;
class TBot;
class TClient;
class TExRichEdit;
class TLuaOption;
class VirtualDrawTree;
class wxButton;
class wxCheckBox;
class wxImage;
class wxMenu;
class wxMenuItem;
class wxNotebook;
class wxPanel;
class wxRadioBox;
class wxSlider;
class wxStaticBitmap;
class wxStaticText;
class wxTextCtrl;
struct TLadder;
struct TRect;

using LuaOptionList = std::vector<std::unique_ptr<TLuaOption>>;

/// The three amounts that have a tracker of their own.
enum class Resource
{
    Metal,
    Energy,
    Units
};

inline constexpr Resource AllResources[] = {Resource::Metal, Resource::Energy, Resource::Units};

/// "GAME/modoptions/StartMetal".
wxString ResourceTag(Resource resource);
inline constexpr const char* StartPosTag = "GAME/StartPosType";
inline constexpr const char* GameEndTag = "GAME/modoptions/GameMode";

/// The items of `StartPosRadioGroup`. The last is hidden: only other programs host such battles.
enum StartPosType
{
    StartPosFixed,
    StartPosRandom,
    StartPosChooseInGame,
    StartPosChooseInLobby
};

/// Moxwell's one battle room. It is there all the time, and `BattleState` says what it shows; outside battles it holds
/// the map and the game for the single-player menu. Each section names the file that has its sources.
///
/// Here an "id" is the protocol's team, and a "team" its ally.
class TBattleForm : public Form<wxFrame>
{
public:
    /// Sets `BattleForm`.
    TBattleForm();
    ~TBattleForm() override;

    // ---- Entering and leaving: battle_form_room.cpp

    static bool IsBattleActive() { return BattleState != RoomState::NoBattle; }
    static bool IsHosting() { return BattleState == RoomState::Hosting; }
    static bool IsReplayBattle();
    /// The ladder at `BattleLadderIndex`, or none.
    static std::shared_ptr<TLadder> CurrentLadder();

    // False when the battle is unknown, or has gone meanwhile.
    bool JoinBattle(int battle_id);
    bool JoinBattleReplay(int battle_id);
    bool HostBattle(int battle_id);
    /// What all ways into a battle begin with: the guard against a second one, `CurrentBattle`, `BattleState`, empty
    /// lists of bots, units, boxes, tags and banned names, the caption, the lock, the columns and the enabled controls.
    bool EnterBattle(int battle_id, RoomState state);
    void ResetBattleScreen();
    void DisconnectButtonClick();
    /// Enables each control as the room's state, the ladder and being ready demand. Not the start button.
    void UpdateEnabledControls();
    /// Enables it exactly when `isBattleReadyToStart`.
    void UpdateStartButton();
    static void PlayBattleSound();

    void SendBattleInfoToServer();
    void SendBattleDetailsToServer();

    // ---- The own status, pickers, bots and units: battle_form_own.cpp

    std::uint32_t GetMyBattleStatus() const;
    /// Sends nothing.
    void SetMyBattleStatus(int side, bool ready, int team, int ally, bool is_player);
    /// The server's word on the own status, and the one before. What the host has changed holds, and
    /// so does what the player has changed since.
    void FollowMyBattleStatus(const BattleMember& now, const BattleMember& before);
    void SetMyReadyStatus(bool ready);
    void SendMyBattleStatusToServer();
    static bool FigureOutBestPossibleTeamAllyAndColor(bool exclude_myself, int& team, int& ally, int& color_index);

    bool AmIReady() const { return m_ready; }
    int GetMySide() const { return m_side; }
    int GetMyTeamNo() const;
    int GetMyAllyNo() const;
    /// These two send nothing.
    void SetMyTeamNo(int team);
    void SetMyAllyNo(int ally);
    void ChangeTeamColor(int color_index, bool send);
    /// The server's word on the own colour, which may be none of the palette's.
    void ShowTeamColor(int color);
    /// While no game is loaded the side is only kept.
    void ChangeSide(int side, bool send);

    // Menus below the control. -1 is no current item, and no choice. They run the event loop.
    int ChooseColorDialog(wxWindow& control, int current);
    static int ChooseNumberDialog(wxWindow& control, int current);
    static int ChooseSideDialog(wxWindow& control, int current);

    void TeamColorSpeedButtonClick();
    void SpectateCheckBoxClick();
    void AddBotButtonClick();
    void AddUnitsSpeedButtonClick();

    // ---- Map and game: battle_form_map.cpp

    void ChangeMap(int map_index);
    void ChangeMapToNoMap(const wxString& map_name);
    /// `ChangeMap` when it is installed, else `ChangeMapToNoMap`.
    void ShowMap(const wxString& map_name);
    /// The host's choice. Its name and options hold at once; its pictures and the word to the server come once for all
    /// that he chooses within a moment.
    void FollowMap(const wxString& map_name, bool has_other_hash);
    void ChangeMapToFirstOne();
    void CheckBattleSync();
    void ChangeCurrentMod(const wxString& mod_name);
    void PopulatePopupMenuMapList();
    void PopulatePopupMenuMapListF(const wxString& filter);
    void MapsPopupMenuItemClick();
    void MapsPopupMenuPopup();
    void MapsButtonClick();
    void ReloadMapListButtonClick();
    void DownloadMapButtonClick();
    /// Put the metal map, or the height map, in the minimap's place. No control calls them; scripts may.
    void Button1Click();
    void Button2Click();

    /// In `MapList`; -1 while no installed map is shown.
    int CurrentMapIndex = -1;
    /// Of the installed map that was shown last.
    wxString CurrentMapName;
    wxString CurrentModName;

    // ---- Start rectangles: battle_form_rects.cpp. The slots are `StartRects` of start_rects.h; nothing is sent here.

    void ResetStartRects();
    /// Does nothing for a slot that is taken or doesn't exist.
    void AddStartRect(int slot, const TRect& per_cent);
    void RemoveStartRect(int slot);
    void ChangeStartRect(int slot, const TRect& per_cent);
    void RefreshStartRectsPosAndSize();
    /// -1 for none.
    void SetSelectedStartRect(int slot);
    int GetSelectedStartRect() const;
    bool IsMouseOverMapImage() const;

    // These send.
    void OnNumberPressedOverStartRect(int digit);
    void OnDeletePressedOverStartRect();
    void mnuSaveBoxesClick();
    void mnuLoadBoxesClick();
    void mnuClearBoxesClick();
    /// Lays the three pictures out as `mnuKeepRatio` says.
    void MinimapPanelResize();

    // ---- Chat: battle_form_chat.cpp

    /// Highlight words are not looked for in the first `skip` letters.
    void AddTextToChat(const wxString& text, int color, int skip = 0);
    /// True when the key is used up.
    bool InputEditKeyDown(const wxKeyEvent& key);
    /// Gives the chat and its input the font of the preferences.
    void ApplyChatFont();

    // ---- Resources, start position, game end and lock: battle_form_fixed_options.cpp

    wxSlider& TrackerOf(Resource resource) const;
    wxStaticText& LabelOf(Resource resource) const;
    /// For a game that has not declared them yet.
    void HideFixedOptions();
    void ShowResourceOption(Resource resource, const wxString& name, const wxString& description, int minimum,
                            int maximum, int value);
    /// Selects the item of the default key, else the first. `GameEndRadioGroup` is another control afterwards.
    void ShowGameEndOption(const std::vector<wxString>& names, const std::vector<wxString>& keys,
                           const std::vector<wxString>& descriptions, const wxString& default_key);
    /// Metal and energy 0 to 10000, units 0 to 5000.
    void ResetTrackerRanges();

    // For values from other programs and from replays. They send nothing, and throw `std::invalid_argument` for a text
    // that is no value. A number may have decimals, and a range widens for it; a game end is a key, else an index.
    void ApplyResourceValue(Resource resource, const wxString& value);
    void ApplyStartPosValue(const wxString& value);
    void ApplyGameEndValue(const wxString& value);

    void TrackerMouseUpAfterChange(Resource resource);
    void ResourceLabelClick(Resource resource);
    void StartPosRadioGroupClick();
    void GameEndRadioGroupClick();
    void LockedCheckBoxClick();
    void SetDefaultButtonClick();
    void LoadDefaultButtonClick();
    void HostButtonClick();

    // ---- Options of the game and the map, and script tags: battle_form_lua_options.cpp

    /// Loads the options of the current game or the shown map, builds their editors, applies the stored defaults (or,
    /// when joined, what the host has sent), and arranges the page and its caption.
    void ReloadModOptions();
    void ReloadMapOptions();
    void UnloadOptions();
    void DisplayLuaOptions(LuaOptionList& options, wxWindow& scroll_box);
    /// Null when there is none.
    static TLuaOption* GetLuaOption(const LuaOptionList& options, const wxString& key);
    /// Gives a received tag to the control or option that owns its key, and keeps it for those that are loaded later.
    /// Throws `std::invalid_argument` for a value that they can't take.
    void ApplyScriptTag(const wxString& key, const wxString& value);
    void ChangeScriptTagValue(const wxString& key, const wxString& value);
    /// False when no such tag is stored.
    bool RemoveScriptTag(const wxString& key);
    /// Whether a fixed control or an option stands for this key.
    bool OwnsScriptTag(const wxString& key) const;
    void SendLuaOptionsDetailsToServer();

    void SaveModOptionsAsDefault();
    void LoadModOptionsDefault(const wxString& mod_name);
    void SaveMapOptionsAsDefault();
    void LoadMapOptionsDefault();
    void btLoadModsDefaultMDOClick();
    void btLoadMapsDefaultMPOClick();

    LuaOptionList ModOptionList;
    LuaOptionList MapOptionList;
    /// The received tags that no option owned, in the order of their coming. Keys are in lower case.
    wxArrayString ScriptTagKeys;
    wxArrayString ScriptTagValues;

    // ---- Quick look, disabled units, settings profile: battle_form_panels.cpp

    void RefreshQuickLookText();
    void QuickLookChangedTmrTimer();
    void PopulateDisabledUnitsVDT();
    /// Marks the caption of `ModTab` or `MapTab` until the player looks at that page.
    void MarkOptionsTab(wxWindow& page);
    void SetOptionsTabCaption(wxWindow& page, const wxString& caption);
    void OrvelSettingsProfilePopupMenuInitPopup();

    /// Empty for "default".
    wxString ChosenSettingsProfile;
    wxTimer QuickLookChangedTmr;

    // ---- Starting the game: battle_form_start.cpp

    static bool isBattleReadyToStart();
    void StartButtonClick();
    /// Meant for `CallAfter`.
    void OnStartGameMessage();
    bool GenerateNormalScriptFile(const wxString& path);
    bool GenerateReplayScriptFile(const wxString& path);
    static void PunchThroughNAT();

    // ---- After the game: battle_form_after_game.cpp

    /// The battle may have closed while the engine ran: `CurrentBattle` is none then.
    void UploadReplayAndLadderReport();

    // ---- Replay battles: battle_form_replay.cpp

    bool HostBattleReplay(int battle_id);
    bool ApplyScriptFile(const wxArrayString& lines);
    void SendReplayScriptToServer();
    void FreeReplayClients();

    // ---- Ladder: battle_form_ladder.cpp

    void RefreshLadderRanks();
    /// Starts a `TLadderMapThread`.
    void RefreshLadderMaps();
    static bool LadderTeamReady();
    void mnuLadderRulesClick();
    void mnuLadderHeadquartersClick();

    // ---- The list of players: battle_form_clients.cpp

    /// Who stands in a row: a user, a bot, or a player of the recording. Nobody, for a row that isn't there.
    struct Member
    {
        std::shared_ptr<TClient> Client;
        std::shared_ptr<TBot> Bot;
        bool IsFromReplay = false;
    };

    static constexpr int RankColumn = 7;
    static constexpr int RatingColumn = 8;

    /// Gives `VDTBattleClients` its drawing, hints and clicks.
    void SetUpClientsList();
    Member GetNodeClient(int row) const;
    void SortClientList(int column, bool descending, bool full);
    void SortBotList(int column, bool descending, bool full);
    /// Both lists anew, by the preferences' column and direction; then `UpdateClientsListBox`.
    void ResortClientsListBox();
    /// The same once for many lines of the server, within a moment.
    void ResortClientsListBoxSoon() { m_clients_order.Request(); }
    /// Gives the list its number of rows, and draws it again. Outside battles it also empties the three lists.
    void UpdateClientsListBox();
    void RefreshTeamNbr();

    std::vector<std::shared_ptr<TClient>> SortedClients;
    std::vector<std::shared_ptr<TBot>> SortedBots;
    std::vector<std::shared_ptr<TClient>> SortedReplayClients;

    // ---- The menu of a player and the host's tools: battle_form_menus.cpp

    /// Fills `PlayerControlPopupMenu`, and opens it on a right click.
    void SetUpPlayerMenu();
    void mnuRingAllNotReadyClick();
    void mnuFixColorsClick();
    void mnuFixIdsClick();
    void mnuBalanceTeamsClick();
    void mnuBalanceOptionsClick();
    void mnuRankLimitDisabledClick();
    void mnuRankLimitAutoKickClick();
    void mnuRankLimitAutoSpecClick();
    void mnuAutoStartRectsClick();
    void mnuAutoStartRectsOptionsClick();
    void MyTeamNoButtonClick();
    void MyAllyNoButtonClick();
    void MySideButtonClick();
    void ReadyButtonClick();

    // ---- The controls: battle_form_layout.cpp

    /// Docked at the top: its height is what "Splitter4" moves.
    wxPanel* TopPanel = nullptr;
    /// Docked at the left of `TopPanel`: its width is what "Splitter3" moves.
    wxPanel* MapPanel = nullptr;
    /// Docked below `TopPanel`: its height is what "Splitter2" moves.
    wxPanel* PlayersPanel = nullptr;

    wxNotebook* MapsTabs = nullptr;
    MapPicture* MapImage = nullptr;
    MapPicture* MetalMapImage = nullptr;
    MapPicture* HeightMapImage = nullptr;
    wxButton* ChooseMapButton = nullptr;
    wxButton* DownloadMapButton = nullptr;
    wxStaticText* MapSizeLabel = nullptr;
    wxStaticText* TidalStrengthLabel = nullptr;
    wxStaticText* GravityLabel = nullptr;
    wxStaticText* MaxMetalLabel = nullptr;
    wxStaticText* ExtractorRadiusLabel = nullptr;
    wxStaticText* WindLabel = nullptr;
    wxStaticText* MapDescLabel = nullptr;

    wxNotebook* OptionsTabs = nullptr;
    wxPanel* QuickLookTab = nullptr;
    wxPanel* GameOptionsTab = nullptr;
    wxPanel* ModTab = nullptr;
    wxPanel* MapTab = nullptr;
    wxPanel* DisabledUnitsTab = nullptr;
    QuickLook* QuickLookRichEdit = nullptr;

    wxRadioBox* StartPosRadioGroup = nullptr;
    wxRadioBox* GameEndRadioGroup = nullptr;
    /// Holds nothing but `GameEndRadioGroup`.
    wxPanel* GameEndPanel = nullptr;
    wxPanel* ResourcesGroupBox = nullptr;
    wxSlider* MetalTracker = nullptr;
    wxSlider* EnergyTracker = nullptr;
    wxSlider* UnitsTracker = nullptr;
    wxStaticText* lblMetal = nullptr;
    wxStaticText* lblEnergy = nullptr;
    wxStaticText* lblUnits = nullptr;
    wxButton* SetDefaultButton = nullptr;
    wxButton* LoadDefaultButton = nullptr;

    /// The parts of `ModTab` or `MapTab`.
    struct OptionsPage
    {
        wxWindow* ScrollBox = nullptr;
        wxPanel* DefaultsPanel = nullptr;
        wxButton* LoadOwnDefaultButton = nullptr;
        wxButton* LoadDefaultButton = nullptr;
    };
    OptionsPage ModPage;
    OptionsPage MapPage;

    VirtualDrawTree* VDTDisabledUnits = nullptr;
    wxButton* AddUnitsSpeedButton = nullptr;

    VirtualDrawTree* VDTBattleClients = nullptr;
    wxStaticText* TeamNbrLabel = nullptr;
    wxPanel* MyOptionsGroupBox = nullptr;
    wxButton* MyTeamNoButton = nullptr;
    wxButton* MyAllyNoButton = nullptr;
    wxButton* MySideButton = nullptr;
    wxButton* TeamColorSpeedButton = nullptr;
    wxCheckBox* SpectateCheckBox = nullptr;

    TExRichEdit* ChatRichEdit = nullptr;
    wxTextCtrl* InputEdit = nullptr;

    wxButton* ReadyButton = nullptr;
    wxButton* StartButton = nullptr;
    wxButton* AddBotButton = nullptr;
    wxButton* AdminButton = nullptr;
    wxButton* LadderButton = nullptr;
    wxButton* HostButton = nullptr;
    wxButton* DisconnectButton = nullptr;
    wxCheckBox* LockedCheckBox = nullptr;
    wxStaticBitmap* LockImage = nullptr;

    wxMenu* PlayerControlPopupMenu = nullptr;
    wxMenu* AutoStartRectsPopupMenu = nullptr;
    wxMenu* AdminPopupMenu = nullptr;
    wxMenu* mnuBalanceSub = nullptr;
    wxMenu* mnuRankLimit = nullptr;
    wxMenu* LadderPopupMenu = nullptr;
    wxMenu* OrvelSettingsProfilePopupMenu = nullptr;
    wxMenuItem* mnuAutoStartRects = nullptr;
    wxMenuItem* mnuAutoStartRectsOptions = nullptr;
    wxMenuItem* mnuKeepRatio = nullptr;
    wxMenuItem* mnuBlockTeams = nullptr;
    wxMenuItem* mnuRankLimitAutoKick = nullptr;

private:
    friend class RoomLayout;

    void FormShow() override;
    void FormHide() override;
    void FormClose() override { DisconnectButtonClick(); }
    bool EnterAsGuest(int battle_id, bool replay);
    void ReloadOptions(bool for_mod);
    void KeepMapOptions();
    void ShowMapAfterReload();
    TLuaOption* FindOptionOfTag(const wxString& key) const;
    bool GiveTagToItsOwner(const wxString& key, const wxString& value);
    void ApplyReceivedTags(const wxString& prefix);
    static void SendOptions(const LuaOptionList& options);
    void ShowLockState();
    void PutOwnColorBack();
    void TakeMap(int map_index, const wxString& map_name);
    void ShowTakenMap();
    void ShowMapPictures(const wxImage& minimap, const wxImage& metal, const wxImage& height);
    void SetUpDisabledUnitsList();
    void LaunchEngine(const wxString& arguments);
    void OnEngineEnded();

    bool m_ready = false;
    int m_side = 0;
    /// Of the current map, also of one that isn't installed.
    wxString m_map_name;
    DeferredUpdate m_map_view{[this] { ShowTakenMap(); }};
    DeferredUpdate m_clients_order{[this] { ResortClientsListBox(); }};
    /// The host has changed the map, and no battle info has told of it yet.
    bool m_map_is_unannounced = false;
    /// The shown map's, while the list of maps is reloaded.
    struct KeptOptions
    {
        wxString map_hash;
        std::map<wxString, wxString> values;
    };
    std::optional<KeptOptions> m_kept_map_options;
    /// The host has started a game while the engine still ran here.
    bool m_start_waits = false;
    /// What the player hosts with. The group shows the choice of the battle that he is in.
    int m_own_start_position = StartPosChooseInGame;
    /// One that the host has forced on the player stands at the palette's first place while the battle lasts.
    struct ForcedColor
    {
        int color;
        int own_color;
    };
    std::optional<ForcedColor> m_forced_color;
    std::vector<wxString> m_game_end_keys;
    /// The last value of every received tag, by its key in lower case.
    std::map<wxString, wxString> m_received_tags;
    LineHistory m_input_history{LineHistory::NewestLine};
    std::unique_ptr<StartRectEditor> m_rect_editor;
    EngineProcess m_engine;
};

inline TBattleForm* BattleForm = nullptr;
