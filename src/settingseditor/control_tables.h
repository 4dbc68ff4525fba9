/*
 * Describes the editor's settings in tables that the compiler can read, so that pages, defaults
 * and key checks share one source. A page takes a whole table, or one row that `RowOf` has picked
 * by key, and makes controls from it. `int_tables` lists the tables of whole numbers:
 * `int_controls` flattens them at program start, and `IsIntKey` searches them directly. A new
 * table of whole numbers must be entered there, or neither will know its keys. Some tables are
 * paired by position, so a row moved in one must move in its partner too.
 */
#pragma once

#include <wx/defs.h>
#include <wx/translation.h>

#include <algorithm>
#include <array>
#include <span>
#include <string_view>
#include <vector>

/// One setting of the engine, and the control that edits it. The texts are translated when they are shown.
struct Control
{
    // `wxTRANSLATE` marks the literal for the catalogue and yields it unchanged, which lets the
    // row be `constexpr`. The lookup waits for `wxGetTranslation`, when the control is made.
    const char* label;
    /// In the engine's configuration.
    const char* key;
    /// Of the control's window: the only one in the editor.
    int id;
    // This belongs to the key, not to the single control. Radio buttons that share a key therefore
    // repeat it: both rows of `VO_RBUT` hold 24, the default of `DepthBufferBits`, and not the
    // number that the button itself stores.
    int default_value;
    // Untranslated like the label; `SetTooltip` looks it up.
    const char* tooltip;
    /// Of a slider.
    int minimum = 0;
    // Both bounds stay 0 in rows that are not for sliders. `MakeSlider` passes them on unchecked,
    // so a row meant for a slider has to give both, with the maximum above the minimum.
    int maximum = 0;
};

using Controls = std::span<const Control>;

/// The row with this key. Without one the program doesn't build.
consteval Control RowOf(Controls table, std::string_view key)
{
    // The comparison is by text, because one side is a `string_view`; two plain pointers would be
    // compared by address. The first match is returned, as a copy of the row.
    for (const Control& control : table)
        if (control.key == key)
            return control;
    // A throw can't be part of a constant expression, so reaching this line stops the build. As
    // the function is `consteval`, no call is left that could throw while the program runs.
    throw "The table has no such key.";
}

// Puts several tables into one array, in the order of the arguments. Taking them as references to
// arrays keeps their lengths in the types, so the compiler can add them up: `QA_CBOX` gets 9 + 1 +
// 2 = 12 rows. A span would have lost the lengths.
template <size_t... counts>
consteval auto Join(const Control (&... tables)[counts])
{
    std::array<Control, (counts + ...)> joined{};
    // This marks where the next table goes. `copy` returns the place after the last row it wrote,
    // so for `QA_CBOX` the parts start at 0, 9 and 10. The fold over the comma runs from left to
    // right, which fixes the order.
    auto end = joined.begin();
    ((end = std::ranges::copy(tables, end).out), ...);
    return joined;
}

/// The mouse wheel: a spin control.
inline constexpr Control UI_ZOOM[] = {
    {wxTRANSLATE("Scrollwheel speed"), "ScrollWheelSpeed", 385, 25,
     wxTRANSLATE("Higher values mean faster zoom with mouse wheel.\nNegative values will invert zoom "
                 "direction.\nResults may vary depending on camera mode!")},
};

/// Rendering detail: sliders.
inline constexpr Control RO_SLI[] = {
    {wxTRANSLATE("Shadow-map size"), "ShadowMapSize", 100, 2048,
     wxTRANSLATE("higher value = better looking shadows\npossible values: 1024, 2048, 4096, 8192"), 1024, 8192},
    {wxTRANSLATE("Tree view-distance"), "TreeRadius", 101, 1000,
     wxTRANSLATE("sets the maximum distance at which trees will still be rendered"), 600, 3000},
    {wxTRANSLATE("Terrain detail"), "GroundDetail", 102, 80, wxTRANSLATE("higher value = more terrain details"), 20,
     120},
    {wxTRANSLATE("Unit detail"), "UnitLodDist", 103, 300, wxTRANSLATE("higher value = more detailed units"), 100, 600},
    {wxTRANSLATE("Grass detail"), "GrassDetail", 104, 3, wxTRANSLATE("higher value = more detailed grass"), 0, 10},
    {wxTRANSLATE("Ground decals"), "GroundDecals", 105, 0, wxTRANSLATE("only on/off available at this time"), 0, 1},
    {wxTRANSLATE("Unit icon distance"), "UnitIconDist", 106, 350,
     wxTRANSLATE("determines at which range units are still fully rendered\nhigher value = greater range = more units "
                 "rendered at the same time"),
     100, 1000},
    {wxTRANSLATE("Max simultaneous particles"), "MaxParticles", 107, 5000,
     wxTRANSLATE("limits how many particles are displayed at the same time"), 1000, 20000},
};

/// Video mode: check boxes.
inline constexpr Control VO_BOX[] = {
    {wxTRANSLATE("Run full-screen"), "Fullscreen", 250, 1, wxTRANSLATE("run fullscreen or in a window?")},
    {wxTRANSLATE("Dual-screen mode"), "DualScreenMode", 251, 0,
     wxTRANSLATE("if you have two monitors you can use both")},
    {wxTRANSLATE("Enable v-sync"), "VSync", 252, 0, wxTRANSLATE("V-Sync on/off")},
};

/// The depth buffer: radio buttons for one key.
inline constexpr Control VO_RBUT[] = {
    {wxTRANSLATE("16-bit Z-buffer"), "DepthBufferBits", 280, 24, wxTRANSLATE("placeholder")},
    {wxTRANSLATE("24-bit Z-buffer"), "DepthBufferBits", 281, 24, wxTRANSLATE("placeholder")},
};

/// Anti-aliasing: a slider.
inline constexpr Control VO_SLI[] = {
    {wxTRANSLATE("Full-scene anti-aliasing samples"), "FSAALevel", 200, 0,
     wxTRANSLATE("how much anti-aliasing should be applied"), 0, 16},
};

/// Without a control: switched on while the slider of `VO_SLI` is above 0.
inline constexpr Control VO_SLI_EXT[] = {
    {"", "FSAA", wxID_ANY, 0, ""},
};

/// Audio: sliders.
inline constexpr Control AO_SLI[] = {
    {wxTRANSLATE("Maximum simultaneous sounds"), "MaxSounds", 400, 32,
     wxTRANSLATE("maximum different sounds played at the same time\nSet this to zero to disable sound completely."), 0,
     128},
    {wxTRANSLATE("Global sound volume"), "SoundVolume", 401, 100, wxTRANSLATE("overall sound volume"), 0, 100},
    {wxTRANSLATE("Unit reply volume"), "UnitReplyVolume", 402, 100,
     wxTRANSLATE("reply volume relative to global volume"), 0, 150},
};

/// Rendering quality: check boxes.
inline constexpr Control quality_switches[] = {
    {wxTRANSLATE("Shadows (slow)"), "Shadows", 300, 0, wxTRANSLATE("enable shadows?")},
    {wxTRANSLATE("3D trees"), "3DTrees", 301, 1,
     wxTRANSLATE("want better looking trees?\nneeds Geforce 2/Radeon 8500/Intel 830 or later class graphic card")},
    {wxTRANSLATE("High-resolution clouds"), "AdvSky", 302, 0,
     wxTRANSLATE("want better looking sky?\nneeds Geforce 5/Radeon 9500/Intel 915 or later class graphic card")},
    {wxTRANSLATE("Dynamic clouds (slow)"), "DynamicSky", 303, 0, wxTRANSLATE("want moving clouds in the sky?")},
    {wxTRANSLATE("Reflective units"), "AdvUnitShading", 304, 0,
     wxTRANSLATE("shiny units?\nneeds Geforce 5/Radeon 9500/Intel 915 or later class graphic card")},
    {wxTRANSLATE("Never use shaders when rendering SM3 maps"), "SM3ForceFallbackTex", 305, 0,
     wxTRANSLATE("problems with sm3 maps? enable this")},
    {wxTRANSLATE("Enable LuaShaders support"), "LuaShaders", 306, 1, wxTRANSLATE("makes for some cool effects")},
    {wxTRANSLATE("Use Pixelbuffer objects"), "UsePBO", 307, 0,
     wxTRANSLATE("If supported, it speeds up the dynamic loading of terrain textures -> smoother camera movement")},
    {wxTRANSLATE("Compress textures"), "CompressTextures", 308, 0,
     wxTRANSLATE("Runtime texture compression. (Ideal for graphic cards with small amount of vram)")},
};

/// On no page.
inline constexpr Control hidden_quality_switches[] = {
    {wxTRANSLATE("High-resolution LOS textures"), "HighResLos", 309, 1, wxTRANSLATE("smoother Line of Sight overlays")},
};

/// Anti-aliasing: check boxes.
inline constexpr Control smoothing_switches[] = {
    {wxTRANSLATE("Draw smooth points"), "SmoothPoints", 310, 0, wxTRANSLATE("should points be anti-aliased")},
    {wxTRANSLATE("Draw smooth lines"), "SmoothLines", 311, 0, wxTRANSLATE("should lines be anti-aliased")},
};

// The parts keep their own names so that a page can take one without the others, while
// `int_tables` needs just this one entry for all of them. Positions follow the arguments:
// `HighResLos` stands at 9 and `SmoothPoints` at 10, so a row added to an earlier part shifts the
// later ones.
inline constexpr auto QA_CBOX = Join(quality_switches, hidden_quality_switches, smoothing_switches);

/// The game's interface: check boxes.
inline constexpr Control UI_CBOX[] = {
    {wxTRANSLATE("Enable LuaUI widgets"), "LuaUI", 360, 1, wxTRANSLATE("mark to be able to use")},
    {wxTRANSLATE("Issue commands on mini-map"), "MiniMapFullProxy", 361, 1,
     wxTRANSLATE("Issue orders on the mini-map like you would ")},
    {wxTRANSLATE("Show commands on mini-map"), "MiniMapDrawCommands", 362, 1, wxTRANSLATE("default value is \"on\"")},
    {wxTRANSLATE("Draw icons on mini-map"), "MiniMapIcons", 363, 1, wxTRANSLATE("default value is \"on\"")},
    {wxTRANSLATE("Draw markers on mini-map"), "MiniMapMarker", 364, 1, wxTRANSLATE("default value is \"on\"")},
    {wxTRANSLATE("Mini-map on left (single screen)"), "MinimapOnLeft", 365, 1, wxTRANSLATE("left is the default")},
    {wxTRANSLATE("Mini-map on left (dual screen)"), "DualScreenMiniMapOnLeft", 366, 1,
     wxTRANSLATE("left is the default")},
    {wxTRANSLATE("Simplified mini-map colors"), "SimpleMiniMapColors", 367, 0, wxTRANSLATE("Use less colors")},
    {wxTRANSLATE("Team-colored nanospray"), "TeamNanoSpray", 368, 0,
     wxTRANSLATE("Should nano particels be the color of your team?")},
    {wxTRANSLATE("Colorized elevation map"), "ColorElev", 369, 1, wxTRANSLATE("makes differences in height clearer")},
    {wxTRANSLATE("Show in-game clock"), "ShowClock", 370, 0,
     wxTRANSLATE("requires \"Enable LuaWidgets\" to be set.\nWill be displayed in the bottom right corner")},
    {wxTRANSLATE("Show in-game player information"), "ShowPlayerInfo", 371, 0,
     wxTRANSLATE("requires \"Enable LuaWidgets\" to be set.\nWill be displayed in the bottom right corner")},
    {wxTRANSLATE("Show in-game framerate"), "ShowFPS", 372, 0,
     wxTRANSLATE("requires \"Enable LuaWidgets\" to be set.\nWill be displayed in the bottom right corner")},
    {wxTRANSLATE("Fix rendering on alt-tab"), "FixAltTab", 373, 1, wxTRANSLATE("Do not change if not needed")},
    {wxTRANSLATE("Disallow helper AI's"), "NoHelperAIs", 374, 0,
     wxTRANSLATE("Disables Economy AI, etc.\nIf enabled might screw with LuaUi.")},
    {wxTRANSLATE("Enable scroll on window edge"), "WindowedEdgeMove", 375, 1,
     wxTRANSLATE("Scroll the screen when mouse reaches the screen's edge.")},
    {wxTRANSLATE("Invert Mouse"), "InvertMouse", 376, 0, wxTRANSLATE("Inverts the Mouse Y-axis in FPS mode")},
    {wxTRANSLATE("Use Hardware Cursor"), "HardwareCursor", 377, 0,
     wxTRANSLATE("Use native OS mouse cursor (hardware accelerated)")},
};

/// How fast each camera scrolls: sliders.
inline constexpr Control MO_SLI[] = {
    {wxTRANSLATE("Overhead camera"), "OverheadScrollSpeed", 660, 10,
     wxTRANSLATE("set the scroll speed (mouse + keyboard) for this mode"), 0, 100},
    {wxTRANSLATE("Rotatable overhead camera"), "RotOverheadScrollSpeed", 661, 10,
     wxTRANSLATE("set the scroll speed (mouse + keyboard) for this mode"), 0, 100},
    {wxTRANSLATE("Total war camera"), "TWScrollSpeed", 662, 10,
     wxTRANSLATE("set the scroll speed (mouse + keyboard) for this mode"), 0, 100},
    {wxTRANSLATE("First person camera"), "FPSScrollSpeed", 663, 10,
     wxTRANSLATE("set the scroll speed (mouse + keyboard) for this mode"), 0, 100},
    {wxTRANSLATE("Free camera"), "CamFreeScrollSpeed", 664, 100,
     wxTRANSLATE("set the scroll speed (mouse + keyboard) for this mode"), 0, 100},
};

/// Without controls: each camera is switched on while its slider of `MO_SLI` is above 0.
inline constexpr Control MO_SLI_EXT[] = {
    {"", "OverheadEnabled", wxID_ANY, 1,
     wxTRANSLATE("Make this the default view when startins Orvel.\nCan be changed ingame.")},
    {"", "RotOverheadEnabled", wxID_ANY, 1,
     wxTRANSLATE("Make this the default view when startins Orvel.\nCan be changed ingame.")},
    {"", "TWEnabled", wxID_ANY, 1,
     wxTRANSLATE("Make this the default view when startins Orvel.\nCan be changed ingame.")},
    {"", "FPSEnabled", wxID_ANY, 1,
     wxTRANSLATE("Make this the default view when startins Orvel.\nCan be changed ingame.")},
    {"", "CamFreeEnabled", wxID_ANY, 1,
     wxTRANSLATE("Make this the default view when startins Orvel.\nCan be changed ingame.")},
};

/// Debugging: a slider.
inline constexpr Control DO_SLI[] = {
    {wxTRANSLATE("Console verbose level (0=min,10=max)"), "VerboseLevel", 500, 10,
     wxTRANSLATE("How much information should be outputted?"), 0, 10},
};

/// Debugging: check boxes.
inline constexpr Control DO_CBOX[] = {
    {wxTRANSLATE("Catch AI exceptions"), "CatchAIExceptions", 540, 1, wxTRANSLATE("disable for AI debugging")},
    {wxTRANSLATE("Send debug info to console"), "StdoutDebug", 541, 0,
     wxTRANSLATE("if disabled these will only be logged")},
};

/// The water renderer: a combo box.
inline constexpr Control WR_COMBOX[] = {
    {wxTRANSLATE("Basic"), "ReflectiveWater", 320, 1,
     wxTRANSLATE("Depending on the power of your graphics card,\nselecting higher quality than basic can have a\nmajor "
                 "impact on Orvel's performance.\n")},
};

/// On no page. `UI_CBOX` shows the same keys, but these defaults are the ones that hold.
inline constexpr Control MO_CBOX[] = {
    {wxTRANSLATE("Invert mouse y-axis"), "InvertMouse", 650, 1, wxTRANSLATE("swap up/down with down/up")},
    {wxTRANSLATE("Mini-map 3-button mouse support"), "MiniMapFullProxy", 651, 1,
     wxTRANSLATE("if you don't want to able to use that button, disable it here")},
};

/// The first camera of a game: radio buttons for one key.
inline constexpr Control MO_RBUT[] = {
    {wxTRANSLATE("Overhead"), "CamMode", 680, 1, wxTRANSLATE("Static bird's eye view")},
    {wxTRANSLATE("Rotatable overhead"), "CamMode", 681, 1,
     wxTRANSLATE("Same as overhead, but you can rotate around the z-axis")},
    {wxTRANSLATE("Total war"), "CamMode", 682, 1, wxTRANSLATE("top-view camera, which can be tilted on the X axis")},
    {wxTRANSLATE("First person"), "CamMode", 683, 1, wxTRANSLATE("Camera from unit's point of view")},
    {wxTRANSLATE("Free camera"), "CamMode", 684, 1, wxTRANSLATE("Modify the view anyway you want")},
};

/// The screen's resolution: text fields, with `ID_WIDTH` and `ID_HEIGHT`.
inline constexpr Control RC_TEXT[] = {
    {"", "XResolution", wxID_ANY, 1024, wxTRANSLATE("screen width")},
    {"", "YResolution", wxID_ANY, 768, wxTRANSLATE("screen height")},
};

/// Bump-mapped water: check boxes.
inline constexpr Control water_switches[] = {
    {wxTRANSLATE("Blur reflection"), "BumpWaterBlurReflection", 720, 1, ""},
    {wxTRANSLATE("Use depth texture"), "BumpWaterUseDepthTexture", 721, 1,
     wxTRANSLATE("enables smoother blending on coastlines")},
    {wxTRANSLATE("Shore waves"), "BumpWaterShoreWaves", 722, 0, wxTRANSLATE("Enables shorewaves")},
    {wxTRANSLATE("Reflection"), "BumpWaterReflection", 723, 1, wxTRANSLATE("Turn on water reflections")},
};

/// Bump-mapped water: combo boxes.
inline constexpr Control water_choices[] = {
    {wxTRANSLATE("Reflection texture size"), "BumpWaterTexSizeReflection", 724, 128, ""},
    {wxTRANSLATE("Refraction"), "BumpWaterRefraction", 725, 1,
     wxTRANSLATE("Turn on water refractions.\n(0:=off, 1:=screencopy(fast), 2:=own rendering pass(slow)).")},
};

/// Bump-mapped water: a spin control. The only keys that are no whole numbers.
inline constexpr Control float_controls[] = {
    {wxTRANSLATE("Anisotropy"), "BumpWaterAnisotropy", 726, 0, ""},
};

// This has 4 + 2 + 1 = 7 rows and mixes whole numbers with a key that is none. That is why
// `int_tables` names `water_switches` and `water_choices` by themselves instead of this array. A
// further part with whole numbers has to be entered in both places.
inline constexpr auto W4_CONTROLS = Join(water_switches, water_choices, float_controls);

// The rows of `RC_TEXT` hold `wxID_ANY`, so the two text fields take their window ids from here.
// Both numbers lie above the ids in the tables, which end at 726, and must stay different from all
// of them.
inline constexpr int ID_WIDTH = 1111;
inline constexpr int ID_HEIGHT = 1112;

// The names from here on are copies of single rows, made by the compiler. A change to a row in its
// table reaches its copy as well, and a key renamed in the table alone stops the build at the
// matching line.
inline constexpr Control shadow_map_size = RowOf(RO_SLI, "ShadowMapSize");
// The audio page uses this and the next two to show its sliders in another order than the table:
// `MaxSounds` is the first row of `AO_SLI` but the second slider on the page.
inline constexpr Control max_sounds = RowOf(AO_SLI, "MaxSounds");
inline constexpr Control sound_volume = RowOf(AO_SLI, "SoundVolume");
inline constexpr Control reply_volume = RowOf(AO_SLI, "UnitReplyVolume");
inline constexpr Control dual_screen = RowOf(VO_BOX, "DualScreenMode");
// The key, default and tooltip of this row and the next are usable as they are, but the id is
// `wxID_ANY`. To find the fields by id, use `ID_WIDTH` and `ID_HEIGHT`.
inline constexpr Control screen_width = RowOf(RC_TEXT, "XResolution");
inline constexpr Control screen_height = RowOf(RC_TEXT, "YResolution");
// The default of a combo box is the number that is stored, not the position of an item. Here it is
// 1, which `water_renderer_choices` lists as "Reflective".
inline constexpr Control water_renderer = RowOf(WR_COMBOX, "ReflectiveWater");
// The default of 128 has to be looked up among the values of `reflection_texture_sizes`, where it
// belongs to the first item.
inline constexpr Control water_texture_size = RowOf(water_choices, "BumpWaterTexSizeReflection");
inline constexpr Control water_refraction = RowOf(water_choices, "BumpWaterRefraction");
// `IsIntKey` is false for this key, so it must be handled apart from the whole numbers. The row
// gives no bounds, and its minimum and maximum of 0 are no range for the spin control.
inline constexpr Control water_anisotropy = RowOf(float_controls, "BumpWaterAnisotropy");

/// What the buttons of `VO_RBUT` and of `MO_RBUT` store.
inline constexpr int depth_buffer_values[] = {16, 24};
// Entry i is what button i of `MO_RBUT` stores, and the two differ for some buttons. "First
// person" is the button at position 3 and stores 0, while "Rotatable overhead" at position 1
// stores 3. The default of `CamMode`, 1, is therefore "Overhead". To show a stored value, search
// for it here and take its position.
inline constexpr int camera_values[] = {1, 3, 2, 0, 4};

// Rows that belong together stand at the same place of two tables.
static_assert(std::size(VO_SLI) == std::size(VO_SLI_EXT) && std::size(MO_SLI) == std::size(MO_SLI_EXT));
// These checks compare lengths, not order. Two rows swapped in one table alone would still build,
// but then a slider would go with another camera's switch, or a button with another button's
// value.
static_assert(std::size(VO_RBUT) == std::size(depth_buffer_values) && std::size(MO_RBUT) == std::size(camera_values));

// The first and the last size equal the bounds of the `ShadowMapSize` row, and each size is twice
// the one before. A size added at either end needs a new bound in `RO_SLI` and a new text in its
// tooltip.
inline constexpr int shadow_map_sizes[] = {1024, 2048, 4096, 8192};

/// An item of a combo box, and what it stores.
struct Choice
{
    // Marked with `wxTRANSLATE` where it holds words, so it still has to be translated when the
    // list is filled. Texts made of digits alone are left unmarked.
    const char* text;
    int value;
};

// The last item below stores this same constant, so code that compares a stored value with it
// stays in step with the list.
inline constexpr int bump_mapped_water = 4;
// The order is that of the list on the screen, and the values don't follow it: the item at
// position 2 stores 3, and the one at position 3 stores 2. Go through `value` in both directions.
// Using the position as the value would swap "Reflective + refractive" with "Dynamic".
inline constexpr Choice water_renderer_choices[] = {
    {wxTRANSLATE("Basic"), 0},
    {wxTRANSLATE("Reflective"), 1},
    {wxTRANSLATE("Reflective + refractive"), 3},
    {wxTRANSLATE("Dynamic"), 2},
    {wxTRANSLATE("Bump-mapped"), bump_mapped_water},
};
// Here position and value agree, 0 to 2, and the numbers are those that the tooltip of
// `BumpWaterRefraction` explains. The default of 1 is "screencopy(fast)".
inline constexpr Choice refraction_choices[] = {
    {wxTRANSLATE("off"), 0},
    {wxTRANSLATE("screencopy(fast)"), 1},
    {wxTRANSLATE("own rendering pass(slow)"), 2},
};
// The value is the size itself, so position 2 stores 512 and not 2.
inline constexpr Choice reflection_texture_sizes[] = {{"128", 128}, {"256", 256}, {"512", 512}, {"1024", 1024}};

/// Every key whose value is a whole number, in the order in which they are read. Where one stands twice, the later
/// default holds.
inline constexpr Controls int_tables[] = {RO_SLI,       VO_BOX,     Controls(VO_RBUT).first(1),
                                          VO_SLI,       VO_SLI_EXT, AO_SLI,
                                          QA_CBOX,      UI_CBOX,    MO_SLI,
                                          MO_SLI_EXT,   DO_SLI,     DO_CBOX,
                                          WR_COMBOX,    MO_CBOX,    Controls(MO_RBUT).first(1),
                                          RC_TEXT,      UI_ZOOM,    water_switches,
                                          water_choices};
// Filled while the program starts, so an object with static storage in another source file must
// not read it in its own initializer: it may still be empty then. Repeated keys stay in as
// separate rows. `InvertMouse` comes with 0 from `UI_CBOX` and later with 1 from `MO_CBOX`, so
// whoever applies the rows in order ends with 1.
extern const std::vector<Control> int_controls;

// Tells whether a key has a row in `int_tables`, with or without a control: "FSAA" counts,
// "BumpWaterAnisotropy" doesn't. The match is exact, including upper and lower case. It reads the
// `constexpr` tables and not `int_controls`, so it works at compile time and before that vector is
// filled.
constexpr bool IsIntKey(std::string_view key)
{
    // The projection hands the key of each row to `count`, which compares it with a `string_view`
    // and so by text. The search ends with the first table that has the key.
    return std::ranges::any_of(int_tables,
                               [key](Controls table) { return std::ranges::count(table, key, &Control::key) > 0; });
}
