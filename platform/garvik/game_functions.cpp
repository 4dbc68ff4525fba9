/*
 * Answers questions about the installed games by index, and about the content of the prepared
 * game. Each exported function hands its work to Call as a lambda, and the helpers throw when
 * something is not there. Some counts also store the list that the getters after them read, so the
 * count has to come first. Sides, maps and Lua AIs can be asked for once a game is prepared; units
 * also need a processing step.
 */
#include "call.h"

#include <algorithm>

namespace
{
const Game& GetGame(int index)
{
    return ElementAt(library.games, index);
}

// The name must match exactly; -1 means that no game has it. An index holds until the next Scan,
// which builds the list anew.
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
    // Static because a reference to it is returned. Before the first step there are 0 units, even
    // when no game is prepared.
    static const std::vector<Unit> none;
    return library.unit_steps > 0 ? GetPreparedGame().units : none;
}

/// All units come with the first step; the second finds nothing more to do.
int ProcessNextUnits()
{
    // Called for its exception: without a prepared game the step must not count, or GetUnits would
    // look for units in a game that isn't there.
    GetPreparedGame();
    // Gives 1 on the first call and 0 on later ones, so a caller can repeat it until it gets 0.
    // Preparing a game sets the counter back to 0, which hides the units until the next step.
    return ++library.unit_steps > 1 ? 0 : 1;
}
} // namespace

unsigned int Garvik::GetPrimaryModChecksum(int game)
{
    return Call({__func__, game}, [&] { return GetGame(game).GetChecksum(); });
}

int Garvik::GetPrimaryModIndex(const char* game_name)
{
    return Call({__func__, game_name}, [&] { return FindGame(game_name); });
}

const char* Garvik::GetPrimaryModName(int game)
{
    return Call({__func__, game}, [&] { return GetGame(game).name; });
}

int Garvik::GetPrimaryModCount()
{
    return Call(__func__, [] { return Count(library.games); });
}

const char* Garvik::GetPrimaryModArchive(int game)
{
    return Call({__func__, game}, [&] { return GetGame(game).archive_name; });
}

const char* Garvik::GetPrimaryModShortName(int game)
{
    return Call({__func__, game}, [&] { return GetGame(game).short_name; });
}

const char* Garvik::GetPrimaryModVersion(int game)
{
    return Call({__func__, game}, [&] { return GetGame(game).version; });
}

const char* Garvik::GetPrimaryModMutator(int game)
{
    return Call({__func__, game}, [&] { return GetGame(game).mutator; });
}

const char* Garvik::GetPrimaryModGame(int game)
{
    return Call({__func__, game}, [&] { return GetGame(game).game; });
}

const char* Garvik::GetPrimaryModShortGame(int game)
{
    return Call({__func__, game}, [&] { return GetGame(game).short_game; });
}

const char* Garvik::GetPrimaryModDescription(int game)
{
    return Call({__func__, game}, [&] { return GetGame(game).description; });
}

// Stores the list for GetPrimaryModArchiveList, which gets no game and so reads that of the last
// game counted. To read the lists of two games, finish the first before counting the second.
int Garvik::GetPrimaryModArchiveCount(int game)
{
    const auto list = [&]
    {
        library.game_archives = GetGame(game).GetArchiveList();
        return Count(library.game_archives);
    };
    return Call({__func__, game}, list);
}

const char* Garvik::GetPrimaryModArchiveList(int archive)
{
    return Call({__func__, archive}, [&] { return ElementAt(library.game_archives, archive); });
}

// For an unknown name, the -1 from FindGame goes on to GetGame as the index.
unsigned int Garvik::GetPrimaryModChecksumFromName(const char* game_name)
{
    return Call({__func__, game_name}, [&] { return GetGame(FindGame(game_name)).GetChecksum(); });
}

int Garvik::GetSideCount()
{
    return Call(__func__, [] { return Count(GetPreparedGame().sides); });
}

const char* Garvik::GetSideName(int side)
{
    return Call({__func__, side}, [&] { return ElementAt(GetPreparedGame().sides, side); });
}

int Garvik::GetUnitCount()
{
    return Call(__func__, [] { return Count(GetUnits()); });
}

const char* Garvik::GetUnitName(int unit)
{
    return Call({__func__, unit}, [&] { return ElementAt(GetUnits(), unit).name; });
}

const char* Garvik::GetFullUnitName(int unit)
{
    return Call({__func__, unit}, [&] { return ElementAt(GetUnits(), unit).full_name; });
}

int Garvik::ProcessUnits()
{
    return Call(__func__, ProcessNextUnits);
}

// Shares the counter with ProcessUnits: after a step through one of them, the other has nothing
// left to do.
int Garvik::ProcessUnitsNoChecksum()
{
    return Call(__func__, ProcessNextUnits);
}

int Garvik::GetModValidMapCount()
{
    return Call(__func__, [] { return Count(GetPreparedGame().valid_maps); });
}

const char* Garvik::GetModValidMap(int map)
{
    return Call({__func__, map}, [&] { return ElementAt(GetPreparedGame().valid_maps, map); });
}

int Garvik::GetLuaAICount()
{
    return Call(__func__, [] { return Count(GetPreparedGame().lua_ais); });
}

const char* Garvik::GetLuaAIName(int ai)
{
    return Call({__func__, ai}, [&] { return ElementAt(GetPreparedGame().lua_ais, ai).name; });
}

const char* Garvik::GetLuaAIDesc(int ai)
{
    return Call({__func__, ai}, [&] { return ElementAt(GetPreparedGame().lua_ais, ai).description; });
}

// These AIs are installed by themselves and are the same for every game. A prepared game is still
// required, and the call checks just that.
int Garvik::GetSkirmishAICount()
{
    const auto count = []
    {
        GetPreparedGame();
        return Count(library.ais);
    };
    return Call(__func__, count);
}

// Copies the AI's entries to library.infos, from which the three functions below read the key,
// value and description at the same index. Loading another AI replaces them.
int Garvik::GetSkirmishAIInfoCount(int ai)
{
    const auto load = [&]
    {
        library.infos = ElementAt(library.ais, ai).infos;
        return Count(library.infos);
    };
    return Call({__func__, ai}, load);
}

const char* Garvik::GetInfoKey(int info)
{
    return Call({__func__, info}, [&] { return ElementAt(library.infos, info).key; });
}

const char* Garvik::GetInfoValue(int info)
{
    return Call({__func__, info}, [&] { return ElementAt(library.infos, info).value; });
}

const char* Garvik::GetInfoDescription(int info)
{
    return Call({__func__, info}, [&] { return ElementAt(library.infos, info).description; });
}
