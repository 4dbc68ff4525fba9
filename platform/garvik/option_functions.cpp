/*
 * Options are read in two steps. One of the three count functions for a map, the prepared game or
 * a skirmish AI puts that item's list into `library.options`; the other functions then read that
 * shared list by index. An index therefore means something only until the next count function
 * runs. Functions for a value of one type throw when the option is of another type, and each
 * public function does its work in a lambda that it hands to `Call` with its name and arguments.
 */
#include "call.h"

namespace
{
/// Loads the options that the other functions read.
int LoadOptions(const Item& item)
{
    // This replaces the list of the item loaded before, so an index kept from an earlier count now
    // means an option of this item.
    library.options = item.options;
    return Count(library.options);
}

const Option& GetOption(int index)
{
    return ElementAt(library.options, index);
}

/// An option of the one type that has the value asked for.
const Option& GetOption(int index, GarvikOptionType type)
{
    const Option& option = GetOption(index);
    // Without this check a caller could take, say, the `minimum` of a list option for a real
    // limit.
    if (option.type != type)
        throw std::runtime_error("the option \"" + option.key + "\" is of another type");
    return option;
}

const ListItem& GetItem(int option, int item)
{
    // Going through the typed lookup means that an item of a bool or number option is refused
    // before `items` is indexed.
    return ElementAt(GetOption(option, GarvikListOption).items, item);
}
} // namespace

int Garvik::GetMapOptionCount(const char* map_name)
{
    // The map is looked up inside the lambda, so whatever the lookup throws passes through `Call`.
    return Call({__func__, map_name}, [&] { return LoadOptions(library.GetMap(map_name)); });
}

int Garvik::GetModOptionCount()
{
    const auto load = []
    {
        // The game is dereferenced below, so its absence has to be caught first.
        if (!library.game)
            throw std::runtime_error("no game is prepared");
        return LoadOptions(*library.game);
    };
    return Call(__func__, load);
}

int Garvik::GetSkirmishAIOptionCount(int ai)
{
    return Call({__func__, ai}, [&] { return LoadOptions(ElementAt(library.ais, ai)); });
}

const char* Garvik::GetOptionKey(int option)
{
    return Call({__func__, option}, [&] { return GetOption(option).key; });
}

const char* Garvik::GetOptionName(int option)
{
    return Call({__func__, option}, [&] { return GetOption(option).name; });
}

const char* Garvik::GetOptionDesc(int option)
{
    return Call({__func__, option}, [&] { return GetOption(option).description; });
}

int Garvik::GetOptionType(int option)
{
    return Call({__func__, option}, [&] { return int(GetOption(option).type); });
}

const char* Garvik::GetOptionSection(int option)
{
    return Call({__func__, option}, [&] { return GetOption(option).section; });
}

const char* Garvik::GetOptionStyle(int option)
{
    return Call({__func__, option}, [&] { return GetOption(option).style; });
}

int Garvik::GetOptionBoolDef(int option)
{
    return Call({__func__, option}, [&] { return int(GetOption(option, GarvikBoolOption).truth); });
}

float Garvik::GetOptionNumberDef(int option)
{
    return Call({__func__, option}, [&] { return GetOption(option, GarvikNumberOption).number; });
}

float Garvik::GetOptionNumberMin(int option)
{
    return Call({__func__, option}, [&] { return GetOption(option, GarvikNumberOption).minimum; });
}

float Garvik::GetOptionNumberMax(int option)
{
    return Call({__func__, option}, [&] { return GetOption(option, GarvikNumberOption).maximum; });
}

float Garvik::GetOptionNumberStep(int option)
{
    return Call({__func__, option}, [&] { return GetOption(option, GarvikNumberOption).step; });
}

const char* Garvik::GetOptionStringDef(int option)
{
    // String and list options both keep their default in `text`; the type asked for is what tells
    // them apart, so a list option throws here.
    return Call({__func__, option}, [&] { return GetOption(option, GarvikStringOption).text; });
}

int Garvik::GetOptionStringMaxLen(int option)
{
    return Call({__func__, option}, [&] { return GetOption(option, GarvikStringOption).longest_text; });
}

int Garvik::GetOptionListCount(int option)
{
    // Sizes the same `items` that `GetItem` indexes for the three functions below.
    return Call({__func__, option}, [&] { return Count(GetOption(option, GarvikListOption).items); });
}

const char* Garvik::GetOptionListDef(int option)
{
    return Call({__func__, option}, [&] { return GetOption(option, GarvikListOption).text; });
}

const char* Garvik::GetOptionListItemKey(int option, int item)
{
    return Call({__func__, option, item}, [&] { return GetItem(option, item).key; });
}

const char* Garvik::GetOptionListItemName(int option, int item)
{
    return Call({__func__, option, item}, [&] { return GetItem(option, item).name; });
}

const char* Garvik::GetOptionListItemDesc(int option, int item)
{
    return Call({__func__, option, item}, [&] { return GetItem(option, item).description; });
}
