#include "call.h"

namespace
{
/// Loads the options that the other functions read.
int LoadOptions(const Item& item)
{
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
    if (option.type != type)
        throw std::runtime_error("the option \"" + option.key + "\" is of another type");
    return option;
}

const ListItem& GetItem(int option, int item)
{
    return ElementAt(GetOption(option, GarvikListOption).items, item);
}
} // namespace

int Garvik::GetMapOptionCount(const char* mapName)
{
    return Call(
        __func__, [&] { return LoadOptions(library.GetMap(mapName)); }, mapName);
}

int Garvik::GetModOptionCount()
{
    const auto load = []
    {
        if (!library.game)
            throw std::runtime_error("no game is prepared");
        return LoadOptions(*library.game);
    };
    return Call(__func__, load);
}

int Garvik::GetSkirmishAIOptionCount(int ai)
{
    return Call(
        __func__, [&] { return LoadOptions(ElementAt(library.ais, ai)); }, ai);
}

const char* Garvik::GetOptionKey(int option)
{
    return Call(
        __func__, [&] { return GetOption(option).key; }, option);
}

const char* Garvik::GetOptionName(int option)
{
    return Call(
        __func__, [&] { return GetOption(option).name; }, option);
}

const char* Garvik::GetOptionDesc(int option)
{
    return Call(
        __func__, [&] { return GetOption(option).description; }, option);
}

int Garvik::GetOptionType(int option)
{
    return Call(
        __func__, [&] { return int(GetOption(option).type); }, option);
}

const char* Garvik::GetOptionSection(int option)
{
    return Call(
        __func__, [&] { return GetOption(option).section; }, option);
}

const char* Garvik::GetOptionStyle(int option)
{
    return Call(
        __func__, [&] { return GetOption(option).style; }, option);
}

int Garvik::GetOptionBoolDef(int option)
{
    return Call(
        __func__, [&] { return int(GetOption(option, GarvikBoolOption).truth); }, option);
}

float Garvik::GetOptionNumberDef(int option)
{
    return Call(
        __func__, [&] { return GetOption(option, GarvikNumberOption).number; }, option);
}

float Garvik::GetOptionNumberMin(int option)
{
    return Call(
        __func__, [&] { return GetOption(option, GarvikNumberOption).minimum; }, option);
}

float Garvik::GetOptionNumberMax(int option)
{
    return Call(
        __func__, [&] { return GetOption(option, GarvikNumberOption).maximum; }, option);
}

float Garvik::GetOptionNumberStep(int option)
{
    return Call(
        __func__, [&] { return GetOption(option, GarvikNumberOption).step; }, option);
}

const char* Garvik::GetOptionStringDef(int option)
{
    return Call(
        __func__, [&] { return GetOption(option, GarvikStringOption).text; }, option);
}

int Garvik::GetOptionStringMaxLen(int option)
{
    return Call(
        __func__, [&] { return GetOption(option, GarvikStringOption).longestText; }, option);
}

int Garvik::GetOptionListCount(int option)
{
    return Call(
        __func__, [&] { return Count(GetOption(option, GarvikListOption).items); }, option);
}

const char* Garvik::GetOptionListDef(int option)
{
    return Call(
        __func__, [&] { return GetOption(option, GarvikListOption).text; }, option);
}

const char* Garvik::GetOptionListItemKey(int option, int item)
{
    return Call(
        __func__, [&] { return GetItem(option, item).key; }, option, item);
}

const char* Garvik::GetOptionListItemName(int option, int item)
{
    return Call(
        __func__, [&] { return GetItem(option, item).name; }, option, item);
}

const char* Garvik::GetOptionListItemDesc(int option, int item)
{
    return Call(
        __func__, [&] { return GetItem(option, item).description; }, option, item);
}
