// The options of the loaded game and of a map, as the content library tells them

#include "moxwell/battle/lua_option.h"

#include "base/convert.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/content/garvik_library.h"

#include <cmath>

namespace
{
/// By way of its text: converted as it is, 0.1 would be 0.10000000149011612.
double Widened(float number)
{
    return StringToDouble(ExactFloatToWxString(number));
}

// Clamped first, as a number beyond the range of `int` could not be converted: 3e9 gives
// 1000000000. By default `lrint` rounds halves to the even side, so 2.5 gives 2.
int Rounded(float number)
{
    constexpr double limit = 1e9;
    return static_cast<int>(std::lrint(std::clamp(Widened(number), -limit, limit)));
}

std::unique_ptr<TLuaOptionList> ReadList(int index)
{
    // The three lists are filled side by side, so one index finds an item's name, key and
    // description. The default is compared with the keys, not the names, in `SelectedIndex`.
    auto list = std::make_unique<TLuaOptionList>();
    list->DefaultValue = LibraryText(garvik().GetOptionListDef(index));
    for (int item = 0, count = garvik().GetOptionListCount(index); item < count; ++item)
    {
        list->ItemNames.push_back(LibraryText(garvik().GetOptionListItemName(index, item)));
        list->ItemKeys.push_back(LibraryText(garvik().GetOptionListItemKey(index, item)));
        list->ItemDescriptions.push_back(LibraryText(garvik().GetOptionListItemDesc(index, item)));
    }
    return list;
}

std::unique_ptr<TLuaOption> ReadOptionOfItsType(int index)
{
    switch (garvik().GetOptionType(index))
    {
    case GarvikBoolOption:
    {
        auto flag = std::make_unique<TLuaOptionBool>();
        flag->DefaultValue = garvik().GetOptionBoolDef(index) ? "-1" : "0";
        return flag;
    }
    case GarvikNumberOption:
    {
        auto number = std::make_unique<TLuaOptionNumber>();
        number->DefaultValue = ExactFloatToWxString(garvik().GetOptionNumberDef(index));
        number->MinValue = Widened(garvik().GetOptionNumberMin(index));
        number->MaxValue = Widened(garvik().GetOptionNumberMax(index));
        // Rounded to four decimals, as many as the spin control shows: 0.33333334 becomes 0.3333.
        // A step such as 0.00004 becomes 0, and `MakeEditor` then gives a plain text field.
        number->StepValue = std::nearbyint(Widened(garvik().GetOptionNumberStep(index)) * 1e4) / 1e4;
        return number;
    }
    case GarvikStringOption:
    {
        auto text = std::make_unique<TLuaOptionString>();
        text->DefaultValue = LibraryText(garvik().GetOptionStringDef(index));
        text->MaxLength = garvik().GetOptionStringMaxLen(index);
        return text;
    }
    case GarvikListOption:
        return ReadList(index);
    case GarvikSectionOption:
        return std::make_unique<TLuaOptionSection>();
    default:
        // A type we don't know still gets an object, whose row says so in place of an editor.
        return std::make_unique<TLuaOption>();
    }
}

// Adds what the types have in common. `TagPrefix` stays empty here; `LoadLuaOptions` sets it, as
// it knows whether a game or a map is read.
std::unique_ptr<TLuaOption> ReadOption(int index)
{
    std::unique_ptr<TLuaOption> option = ReadOptionOfItsType(index);
    option->Key = LibraryText(garvik().GetOptionKey(index));
    option->Name = LibraryText(garvik().GetOptionName(index));
    option->Description = LibraryText(garvik().GetOptionDesc(index));
    option->Section = LibraryText(garvik().GetOptionSection(index));
    return option;
}

std::unique_ptr<TLuaOption> MakeDefaultSection()
{
    auto section = std::make_unique<TLuaOptionSection>();
    // `GetComponent` gives this key to options that name no section, which leads them into this
    // box.
    section->Key = DefaultSectionKey;
    section->Name = "Main Options";
    return section;
}

/// True when the battle room has a control of its own for this option of a game.
bool GiveToFixedControl(const TLuaOption& option, int index)
{
    static const std::map<wxString, Resource> resources = {
        {"startmetal", Resource::Metal}, {"startenergy", Resource::Energy}, {"maxunits", Resource::Units}};

    // The table has lower-case keys, so "StartMetal" is found too. The type has to fit as well: a
    // "startmetal" that is a list gets an ordinary row.
    const wxString key = option.Key.Lower();
    if (resources.contains(key) && garvik().GetOptionType(index) == GarvikNumberOption)
    {
        BattleForm->ShowResourceOption(
            resources.at(key), option.Name, option.Description, Rounded(garvik().GetOptionNumberMin(index)),
            Rounded(garvik().GetOptionNumberMax(index)), Rounded(garvik().GetOptionNumberDef(index)));
        return true;
    }
    // A "gamemode" of another type stays an ordinary option.
    if (const auto* list = dynamic_cast<const TLuaOptionList*>(&option); list && key == "gamemode")
    {
        BattleForm->ShowGameEndOption(list->ItemNames, list->ItemKeys, list->ItemDescriptions, list->DefaultValue);
        return true;
    }
    return false;
}
} // namespace

void LoadLuaOptions(bool for_mod, const wxString& map_name)
{
    LuaOptionList& options = for_mod ? BattleForm->ModOptionList : BattleForm->MapOptionList;
    UnLoadLuaOptions(options);
    if (for_mod)
        BattleForm->HideFixedOptions();

    // `ReadOption` passes an index without saying whether it means the game or the map, so keep
    // this call ahead of the loop.
    const int count = for_mod ? garvik().GetModOptionCount() : garvik().GetMapOptionCount(map_name.utf8_str());
    // First in the list, so that its box is there before the options ask for it when rows are made
    // in list order. A count of 0 or less leaves the list empty.
    if (count > 0)
        options.push_back(MakeDefaultSection());
    for (int index = 0; index < count; ++index)
    {
        std::unique_ptr<TLuaOption> option = ReadOption(index);
        option->TagPrefix = for_mod ? ModOptionPrefix : MapOptionPrefix;
        // An option that a fixed control shows is dropped here and gets no row. For a map that
        // check is skipped, so its "startmetal" is an ordinary option.
        if (!for_mod || !GiveToFixedControl(*option, index))
            options.push_back(std::move(option));
    }
}
