/*
 * Gathers what the skirmish page shows and what its start script needs, both from the battle
 * room's controls and lists. `SkirmishPlaceholders` builds the page's values: each list is made by
 * filling a small template once per entry and joining the results, which then become the value of
 * one larger placeholder. `GetSkirmishContent` reads the same controls for the script, with the
 * same tests of visibility, so page and script agree on which settings the game offers. The forms
 * and global lists must therefore exist and be up to date before either is called.
 */
#include "moxwell/singleplayer/skirmish_page.h"

#include "moxwell/battle/add_bot_form.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/lua_option.h"
#include "moxwell/battle/map_picture.h"
#include "moxwell/content/utility.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_list_form.h"
#include "moxwell/maps/minimap_zoomed_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/preferences/preferences.h"

#include <wx/filename.h>
#include <wx/radiobox.h>

#include <numeric>

namespace
{
// The longer side of the drawn map, in pixels.
constexpr int minimap_size = 1024;

using Placeholders = std::vector<Placeholder>;

// Seven significant digits hide the noise of a float, so 0.1f gives "0.1". From ten million on the
// form changes: 12345678 gives "1.234568e+07".
wxString Number(double value)
{
    return wxString::Format("%.7g", value);
}

// Keeps whole numbers out of the floating format above. A `size_t` would fit both overloads
// equally well and not compile, which is why counts go through `std::to_string` instead.
wxString Number(int value)
{
    return std::to_string(value);
}

void Append(Placeholders& placeholders, const Placeholders& more)
{
    placeholders.insert(placeholders.end(), more.begin(), more.end());
}

// The map

/// All zeros while there is no map.
TMapInfo CurrentMapInfo()
{
    const std::shared_ptr<TMapItem> map = GetMapItem(BattleForm->CurrentMapIndex);
    return map ? map->MapInfo : TMapInfo();
}

// Guards the division in `ScaledSize` and tells the page whether there are lengths to show.
bool HasSize(const TMapInfo& map)
{
    return map.Width > 0 && map.Height > 0;
}

/// The map's proportions with this length for the longer side.
wxSize ScaledSize(const TMapInfo& map, int longer)
{
    // Without a size the result is a square, so that the page and the picture still have something
    // to lay out.
    if (!HasSize(map))
        return {longer, longer};
    // A map of 16 by 8 with 100 for the longer side has the scale 6.25 and gives 100 by 50. The
    // shorter side of a very narrow map can round to 0.
    const double scale = double(longer) / std::max(map.Width, map.Height);
    return wxSize(std::lrint(map.Width * scale), std::lrint(map.Height * scale));
}

wxString ShownLength(int squares)
{
    return std::to_string(std::lrint(double(squares) / TMapInfo::SquaresPerSize));
}

/// The path with the codes that an address needs.
wxString PathForPage(const wxString& path)
{
    // `FileNameToURL` encodes characters such as spaces as "%20". The scheme in front is cut off,
    // and the rest is escaped because it goes into HTML.
    return EscapeHtml(wxFileName::FileNameToURL(path).Mid(wxStrlen("file://")));
}

wxString MapListText(PageTemplates& templates)
{
    // The same for each map, so it is worked out once before the loop.
    const wxString cache = PathForPage(ProgramFile("lobby/cache/maps/"));
    wxString text;
    for (const std::shared_ptr<TMapItem>& map : MapListForm->SortedMaps)
    {
        const TMapInfo& info = map->MapInfo;
        // "MapID" is the map's own index and not its place in this sorted list, so it stays right
        // whichever way the list is sorted.
        text += templates.Fill("mapItem.html", {{"MapID", Number(map->Index)},
                                                {"MapMiniMapUrl", cache + map->MapHash + ".mini"},
                                                {"MapName", EscapeHtml(map->MapName)},
                                                {"MapDescription", EscapeHtml(info.Description)},
                                                {"MapTidalStrength", Number(info.TidalStrength)},
                                                {"MapGravity", Number(info.Gravity)},
                                                {"MapExtractorRadius", Number(info.ExtractorRadius)},
                                                {"MapMinWind", Number(info.MinWind)},
                                                {"MapMaxWind", Number(info.MaxWind)},
                                                {"MapWidth", ShownLength(info.Width)},
                                                {"MapHeight", ShownLength(info.Height)},
                                                {"MapPosCount", std::to_string(info.StartPositions.size())}});
    }
    return text;
}

Placeholders MapPlaceholders(PageTemplates& templates)
{
    const TMapInfo map = CurrentMapInfo();
    // Percentages for the page's layout: the longer side is 100, and a map half as high as wide
    // gets 50 for its height. With no map both are 100, while the lengths below show "?".
    const wxSize per_cent = ScaledSize(map, 100);
    return {{"MAPLIST", MapListText(templates)},
            {"MAPSORT", CurrentPreferences.MapSortStyle == MapsByName ? "name" : "size"},
            {"SELECTEDMAPNAME", BattleForm->CurrentMapIndex < 0 ? "No map" : EscapeHtml(BattleForm->CurrentMapName)},
            {"MAP%WIDTH", Number(per_cent.x)},
            {"MAP%HEIGHT", Number(per_cent.y)},
            {"MAPWIDTH", HasSize(map) ? ShownLength(map.Width) : "?"},
            {"MAPHEIGHT", HasSize(map) ? ShownLength(map.Height) : "?"}};
}

// Resources and the end of the game

bool HasResource(Resource resource)
{
    // The battle room's slider being shown is what tells that the game has this setting. `IsShown`
    // gives the control's own state, even if a window around it is hidden.
    return BattleForm->TrackerOf(resource).IsShown();
}

bool HasGameEnd()
{
    // Both are asked because `IsShown` on the group would not notice a hidden panel around it.
    return BattleForm->GameEndPanel->IsShown() && BattleForm->GameEndRadioGroup->IsShown();
}

// Builds the names from one word: "Metal" gives "MetalCaption", "MinMetal", "MaxMetal" and
// "MetalVisible". The last is a value for the CSS property `display`. `GetLabelText` leaves out
// the "&" that marks a shortcut key.
Placeholders ResourcePlaceholders(Resource resource, const wxString& name)
{
    const wxSlider& tracker = BattleForm->TrackerOf(resource);
    return {{name + "Caption", EscapeHtml(BattleForm->LabelOf(resource).GetLabelText())},
            {"Min" + name, Number(tracker.GetMin())},
            {"Max" + name, Number(tracker.GetMax())},
            {name + "Visible", HasResource(resource) ? "block" : "none"}};
}

wxString GameEndText(PageTemplates& templates)
{
    const wxRadioBox& choices = *BattleForm->GameEndRadioGroup;
    wxString text;
    // The test in the loop's condition makes the text empty when the game doesn't offer the
    // choice. "GameEndCondId" is the place in the radio box.
    for (int i = 0; HasGameEnd() && i < static_cast<int>(choices.GetCount()); ++i)
    {
        text += templates.Fill("gameEndCondItem.html",
                               {{"GameEndCondId", Number(i)}, {"GameEndCondName", EscapeHtml(choices.GetString(i))}});
    }
    return text;
}

// Options

wxString ListItemsText(const TLuaOptionList& option, PageTemplates& templates)
{
    wxString text;
    // The keys set the number of items. `at` throws if the names or descriptions are fewer than
    // the keys.
    for (int i = 0; i < std::ssize(option.ItemKeys); ++i)
    {
        text += templates.Fill("luaListItem.html",
                               {{"luaOptionItemId", Number(i)},
                                {"luaOptionItemName", EscapeHtml(option.ItemNames.at(i))},
                                {"luaOptionItemKey", EscapeHtml(option.ItemKeys[i])},
                                {"luaOptionItemDescription", EscapeHtml(option.ItemDescriptions.at(i))}});
    }
    return text;
}

// Picks the template by the option's real class, and adds that class's own values to those which
// all kinds share.
wxString OptionText(const TLuaOption& option, int id, PageTemplates& templates)
{
    const auto fill = [&](const char* file, Placeholders placeholders)
    {
        // The shared values go behind the special ones, so a bool's "checked" stands ahead of the
        // plain "luaOptionValue" with the same name.
        Append(placeholders, {{"luaOptionId", Number(id)},
                              {"luaOptionName", EscapeHtml(option.Name)},
                              {"luaOptionDescription", EscapeHtml(option.Description)},
                              {"luaOptionValue", EscapeHtml(option.toString())}});
        return templates.Fill(file, placeholders);
    };
    // Any text but "0" counts as ticked, and an unticked box gets an empty value.
    if (dynamic_cast<const TLuaOptionBool*>(&option))
        return fill("luaBoolOption.html", {{"luaOptionValue", option.toString() != "0" ? "checked" : ""}});
    if (dynamic_cast<const TLuaOptionString*>(&option))
        return fill("luaStringOption.html", {});
    if (const auto* list = dynamic_cast<const TLuaOptionList*>(&option))
        return fill("luaListOption.html", {{"luaOptionList", ListItemsText(*list, templates)}});
    if (const auto* number = dynamic_cast<const TLuaOptionNumber*>(&option))
    {
        return fill("luaNumberOption.html", {{"luaOptionMinValue", Number(number->MinValue)},
                                             {"luaOptionMaxValue", Number(number->MaxValue)},
                                             {"luaOptionStep", Number(number->StepValue)}});
    }
    // An option of another kind takes up no room on the page.
    return {};
}

wxString OptionsText(const LuaOptionList& options, PageTemplates& templates)
{
    wxString text;
    // The id is the place in the whole list. Options that give no text still use up a number, so
    // an id from the page can serve as an index into the same list.
    for (int id = 0; id < std::ssize(options); ++id)
        text += OptionText(*options[id], id, templates);
    return text;
}

// AIs, units and members

wxString AIListText(PageTemplates& templates)
{
    wxString text;
    for (const wxString& ai : AddBotForm->AIComboBox->GetStrings())
        text += templates.Fill("aiItem.html", {{"aiName", EscapeHtml(ai)}});
    return text;
}

wxString UnitListText(PageTemplates& templates)
{
    // Sorts indices instead of names, because "unitId" must go on pointing into the unit lists.
    // With the names "Tank" and "bot" the order becomes 1, 0.
    std::vector<int> units(UnitNames.Count());
    std::iota(units.begin(), units.end(), 0);
    // Stable, so units with the same full name keep the order of the unit list.
    std::ranges::stable_sort(units, [](int a, int b) { return UnitFullNames[a].CmpNoCase(UnitFullNames[b]) < 0; });
    wxString text;
    for (const int unit : units)
        text +=
            templates.Fill("unitItem.html", {{"unitId", Number(unit)}, {"unitName", EscapeHtml(UnitFullNames[unit])}});
    return text;
}

wxString SideListText(PageTemplates& templates)
{
    wxString text;
    // "SideId" is the index that `TAIItem::Side` holds and that the script writer looks up in the
    // content's sides.
    for (int side = 0; side < SideList.Count(); ++side)
        text += templates.Fill("sideItem.html", {{"SideId", Number(side)}, {"SideName", EscapeHtml(SideList[side])}});
    return text;
}

// Writes one entry per member, with the player's template for the first and the bots' for the
// others. "PlayerId" counts places and so shifts when an earlier bot goes, while "PlayerUniqueId"
// stays with its bot.
wxString MembersText(const Skirmish& skirmish, const char* player_file, const char* bot_file, PageTemplates& templates)
{
    // Each member offers the same sides, so their text is made once and put into each entry.
    const wxString sides = SideListText(templates);
    wxString text;
    // The first member is the player, which is why comparing with the first id is enough to choose
    // the template.
    int player_id = first_player_id;
    for (const TAIItem& member : skirmish.Members)
    {
        text += templates.Fill(player_id == first_player_id ? player_file : bot_file,
                               {{"SideList", sides},
                                {"PlayerId", Number(player_id)},
                                {"PlayerUniqueId", Number(member.UniqueId)},
                                {"PlayerName", member.Name},
                                {"AIType", EscapeHtml(member.AI)},
                                {"SelectedSide", Number(member.Side)},
                                {"SelectedId", Number(member.Id)},
                                {"SelectedTeam", Number(member.Team)},
                                {"Handicap", Number(member.Handicap)}});
        ++player_id;
    }
    return text;
}
} // namespace

std::vector<Placeholder> SkirmishPlaceholders(const Skirmish& skirmish, PageTemplates& templates)
{
    // "[MaxUnits]", the end of the range, differs from the chosen "[MAXUNITS]" only by its case.
    const Placeholder chosen_units{"MAXUNITS", Number(skirmish.MaxUnits), /*exact_case*/ true};
    // The chosen number of units is added before the "Units" group, which brings the "MaxUnits"
    // that it must not be confused with.
    Placeholders all = ResourcePlaceholders(Resource::Metal, "Metal");
    Append(all, ResourcePlaceholders(Resource::Energy, "Energy"));
    Append(all, {chosen_units});
    Append(all, ResourcePlaceholders(Resource::Units, "Units"));
    Append(all, {{"GameEndCond", GameEndText(templates)}});
    Append(all, MapPlaceholders(templates));
    // The members appear twice, as boxes and as a list, each with a pair of templates of its own.
    Append(all, {{"STARTMETAL", Number(skirmish.StartMetal)},
                 {"STARTENERGY", Number(skirmish.StartEnergy)},
                 {"MODOPTIONLIST", OptionsText(BattleForm->ModOptionList, templates)},
                 {"ModOptionCount", std::to_string(BattleForm->ModOptionList.size())},
                 {"MAPOPTIONLIST", OptionsText(BattleForm->MapOptionList, templates)},
                 {"AILIST", AIListText(templates)},
                 {"UNITLIST", UnitListText(templates)},
                 {"PlayerBoxList", MembersText(skirmish, "playerItemBox.html", "botItemBox.html", templates)},
                 {"PlayerList", MembersText(skirmish, "playerItem.html", "botItem.html", templates)},
                 {"NbPlayers", std::to_string(skirmish.Members.size())}});
    return all;
}

// Stretches the battle room's picture to the map's real proportions and marks the start positions
// on it. With no map or no valid picture it gives the general "no map" image, without markers.
wxBitmap DrawSkirmishMinimap(int marker_size)
{
    const wxImage& minimap = BattleForm->MapImage->GetPicture();
    if (BattleForm->CurrentMapIndex < 0 || !minimap.IsOk())
        return MainForm->NoMapImage;
    const TMapInfo map = CurrentMapInfo();
    wxSize size = ScaledSize(map, minimap_size);
    // A very narrow map can come out 0 pixels wide or high, and `wxImage::Scale` needs at least 1
    // each way.
    size.IncTo({1, 1});
    wxBitmap picture(minimap.Scale(size.x, size.y));
    // Without a size there is nothing to place the markers by, so the square picture stays
    // unmarked.
    if (HasSize(map))
        TMinimapZoomedForm::DrawStartPositions(map, picture, marker_size);
    return picture;
}

// Takes a snapshot for `GenerateScript`, so later changes in the battle room have no effect on it.
// With no map the size is 0 by 0, and chosen start positions then come out as 0.
SkirmishContent GetSkirmishContent()
{
    const TMapInfo map = CurrentMapInfo();
    SkirmishContent content{.map_name = BattleForm->CurrentMapName,
                            .map_size = {map.Width, map.Height},
                            .mod_name = BattleForm->CurrentModName,
                            .mod_hash = GetModHash(BattleForm->CurrentModName),
                            .sides = SideList.Names(),
                            .has_game_end = HasGameEnd(),
                            .has_max_units = HasResource(Resource::Units),
                            .has_start_energy = HasResource(Resource::Energy),
                            .has_start_metal = HasResource(Resource::Metal),
                            .options = {}};
    // The game's options come first and the map's after them, so where both have the same path the
    // map's value is written last.
    for (const LuaOptionList* options : {&BattleForm->ModOptionList, &BattleForm->MapOptionList})
    {
        for (const std::unique_ptr<TLuaOption>& option : *options)
        {
            // Sections are left out of the script. For the others `TagPrefix` and `Key` together
            // make the path, which `WriteRules` writes as it stands.
            if (!option->IsSection())
                content.options.emplace_back(option->TagPrefix + option->Key, option->toString());
        }
    }
    return content;
}
