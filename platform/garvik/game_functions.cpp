#include "call.h"

#include <algorithm>

namespace
{
const Game& GetGame(int index)
{
    return ElementAt(library.games, index);
}

int FindGame(const char* name)
{
    const auto found = std::ranges::find(library.games, TextOrEmpty(name), &Game::name);
    return found == library.games.end() ? -1 : static_cast<int>(found - library.games.begin());
}

/// The game that AddAllArchives has prepared.
const Game& GetPreparedGame()
{
    if (!library.game)
        throw std::runtime_error("no game is prepared");
    return *library.game;
}

/// Its units, as far as they have been processed.
const std::vector<Unit>& GetUnits()
{
    static const std::vector<Unit> none;
    return library.unitSteps > 0 ? GetPreparedGame().units : none;
}

/// All units come with the first step; the second finds nothing more to do.
int ProcessNextUnits()
{
    GetPreparedGame();
    return ++library.unitSteps > 1 ? 0 : 1;
}
} // namespace

unsigned int Garvik::GetPrimaryModChecksum(int game)
{
    return Call(
        __func__, [&] { return GetGame(game).GetChecksum(); }, game);
}

int Garvik::GetPrimaryModIndex(const char* gameName)
{
    return Call(
        __func__, [&] { return FindGame(gameName); }, gameName);
}

const char* Garvik::GetPrimaryModName(int game)
{
    return Call(
        __func__, [&] { return GetGame(game).name; }, game);
}

int Garvik::GetPrimaryModCount()
{
    return Call(__func__, [] { return Count(library.games); });
}

const char* Garvik::GetPrimaryModArchive(int game)
{
    return Call(
        __func__, [&] { return GetGame(game).archiveName; }, game);
}

const char* Garvik::GetPrimaryModShortName(int game)
{
    return Call(
        __func__, [&] { return GetGame(game).shortName; }, game);
}

const char* Garvik::GetPrimaryModVersion(int game)
{
    return Call(
        __func__, [&] { return GetGame(game).version; }, game);
}

const char* Garvik::GetPrimaryModMutator(int game)
{
    return Call(
        __func__, [&] { return GetGame(game).mutator; }, game);
}

const char* Garvik::GetPrimaryModGame(int game)
{
    return Call(
        __func__, [&] { return GetGame(game).game; }, game);
}

const char* Garvik::GetPrimaryModShortGame(int game)
{
    return Call(
        __func__, [&] { return GetGame(game).shortGame; }, game);
}

const char* Garvik::GetPrimaryModDescription(int game)
{
    return Call(
        __func__, [&] { return GetGame(game).description; }, game);
}

int Garvik::GetPrimaryModArchiveCount(int game)
{
    const auto list = [&]
    {
        library.gameArchives = GetGame(game).GetArchiveList();
        return Count(library.gameArchives);
    };
    return Call(__func__, list, game);
}

const char* Garvik::GetPrimaryModArchiveList(int archive)
{
    return Call(
        __func__, [&] { return ElementAt(library.gameArchives, archive); }, archive);
}

unsigned int Garvik::GetPrimaryModChecksumFromName(const char* gameName)
{
    return Call(
        __func__, [&] { return GetGame(FindGame(gameName)).GetChecksum(); }, gameName);
}

int Garvik::GetSideCount()
{
    return Call(__func__, [] { return Count(GetPreparedGame().sides); });
}

const char* Garvik::GetSideName(int side)
{
    return Call(
        __func__, [&] { return ElementAt(GetPreparedGame().sides, side); }, side);
}

int Garvik::GetUnitCount()
{
    return Call(__func__, [] { return Count(GetUnits()); });
}

const char* Garvik::GetUnitName(int unit)
{
    return Call(
        __func__, [&] { return ElementAt(GetUnits(), unit).name; }, unit);
}

const char* Garvik::GetFullUnitName(int unit)
{
    return Call(
        __func__, [&] { return ElementAt(GetUnits(), unit).fullName; }, unit);
}

int Garvik::ProcessUnits()
{
    return Call(__func__, ProcessNextUnits);
}

int Garvik::ProcessUnitsNoChecksum()
{
    return Call(__func__, ProcessNextUnits);
}

int Garvik::GetModValidMapCount()
{
    return Call(__func__, [] { return Count(GetPreparedGame().validMaps); });
}

const char* Garvik::GetModValidMap(int map)
{
    return Call(
        __func__, [&] { return ElementAt(GetPreparedGame().validMaps, map); }, map);
}

int Garvik::GetLuaAICount()
{
    return Call(__func__, [] { return Count(GetPreparedGame().luaAIs); });
}

const char* Garvik::GetLuaAIName(int ai)
{
    return Call(
        __func__, [&] { return ElementAt(GetPreparedGame().luaAIs, ai).name; }, ai);
}

const char* Garvik::GetLuaAIDesc(int ai)
{
    return Call(
        __func__, [&] { return ElementAt(GetPreparedGame().luaAIs, ai).description; }, ai);
}

int Garvik::GetSkirmishAICount()
{
    const auto count = []
    {
        GetPreparedGame();
        return Count(library.ais);
    };
    return Call(__func__, count);
}

int Garvik::GetSkirmishAIInfoCount(int ai)
{
    const auto load = [&]
    {
        library.infos = ElementAt(library.ais, ai).infos;
        return Count(library.infos);
    };
    return Call(__func__, load, ai);
}

const char* Garvik::GetInfoKey(int info)
{
    return Call(
        __func__, [&] { return ElementAt(library.infos, info).key; }, info);
}

const char* Garvik::GetInfoValue(int info)
{
    return Call(
        __func__, [&] { return ElementAt(library.infos, info).value; }, info);
}

const char* Garvik::GetInfoDescription(int info)
{
    return Call(
        __func__, [&] { return ElementAt(library.infos, info).description; }, info);
}
