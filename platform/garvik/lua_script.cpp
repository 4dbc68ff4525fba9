#include "lua_script.h"

#include <lua.hpp>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <ctime>
#include <initializer_list>
#include <limits>
#include <memory>
#include <stdexcept>
#include <string_view>

namespace
{
constexpr size_t largest_memory = 16 << 20;
constexpr size_t longest_list = 100'000;
constexpr int steps_between_checks = 1000;
constexpr int most_checks = 10'000;
constexpr auto longest_time = std::chrono::seconds(10);

/// Of this thread: on a busy machine a script takes longer without doing more.
std::chrono::nanoseconds GetWorkingTime()
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
}

struct Limits
{
    size_t memory = 0;
    size_t most_memory = std::numeric_limits<size_t>::max();
    int checks = 0;
    std::chrono::nanoseconds start = GetWorkingTime();
};

void* Allocate(void* limits_of_state, void* block, size_t old_size, size_t new_size)
{
    Limits& limits = *static_cast<Limits*>(limits_of_state);
    if (!block)
        old_size = 0; // it's the kind of object then
    if (new_size > old_size && limits.memory + new_size - old_size > limits.most_memory)
        return nullptr;

    void* moved = nullptr;
    if (new_size == 0)
        std::free(block);
    else if (!(moved = std::realloc(block, new_size)))
        return nullptr;
    limits.memory += new_size - old_size;
    return moved;
}

void CheckTime(lua_State* state, lua_Debug*)
{
    void* limits_of_state;
    lua_getallocf(state, &limits_of_state);
    Limits& limits = *static_cast<Limits*>(limits_of_state);
    if (++limits.checks > most_checks || GetWorkingTime() - limits.start > longest_time)
    {
        luaL_where(state, 0);
        lua_pushliteral(state, "the script runs too long");
        lua_concat(state, 2);
        lua_error(state);
    }
}

/// Opens a library of functions, and takes away all but the named ones. Missing are those that reach files and other
/// code, catch the error that ends a script, or can work for ever within one step.
void OpenLibrary(lua_State* state, const char* name, lua_CFunction open, std::initializer_list<std::string_view> names)
{
    luaL_requiref(state, name, open, true);
    for (lua_pushnil(state); lua_next(state, -2);)
    {
        lua_pop(state, 1);
        if (std::find(names.begin(), names.end(), lua_tostring(state, -1)) != names.end())
            continue;
        lua_pushvalue(state, -1);
        lua_pushnil(state);
        lua_rawset(state, -4);
    }
    lua_pop(state, 1);
}

/// Calls the function of the table library that is its upvalue. Those walk from 1 to the length within one step, and a
/// few keys far apart make a length of any size.
int CallWithShortList(lua_State* state)
{
    if (lua_rawlen(state, 1) > longest_list)
        return luaL_error(state, "the list is too long");
    return lua_tocfunction(state, lua_upvalueindex(1))(state);
}

/// Sorting reads every text, also within one step, and a list can name one long text in all its places.
int CallWithLittleText(lua_State* state)
{
    luaL_checktype(state, 1, LUA_TTABLE);
    const size_t length = std::min<size_t>(lua_rawlen(state, 1), longest_list);
    size_t bytes = 0;
    for (size_t place = 1; place <= length; ++place)
    {
        if (lua_rawgeti(state, 1, place) == LUA_TSTRING)
            bytes += lua_rawlen(state, -1);
        lua_pop(state, 1);
    }
    return bytes > largest_memory ? luaL_error(state, "the list holds too much text") : CallWithShortList(state);
}

void LimitListLengths(lua_State* state)
{
    const luaL_Reg guards[] = {{"concat", CallWithShortList},
                               {"insert", CallWithShortList},
                               {"remove", CallWithShortList},
                               {"sort", CallWithLittleText}};
    lua_getglobal(state, "table");
    for (const auto& [function, guard] : guards)
    {
        lua_getfield(state, -1, function);
        lua_pushcclosure(state, guard, 1);
        lua_setfield(state, -2, function);
    }
    lua_pop(state, 1);
}

void OpenLibraries(lua_State* state)
{
    OpenLibrary(state, "_G", luaopen_base,
                {"assert", "error", "ipairs", "next", "pairs", "select", "tonumber", "tostring", "type"});
    OpenLibrary(state, "string", luaopen_string, {"byte", "char", "format", "len", "lower", "reverse", "sub", "upper"});
    OpenLibrary(state, "table", luaopen_table, {"concat", "insert", "remove", "sort", "unpack"});
    LimitListLengths(state);
    OpenLibrary(state, "math", luaopen_math,
                {"abs", "ceil", "cos", "floor", "fmod", "huge", "max", "min", "pi", "random", "sin", "sqrt"});
}

void Push(lua_State* state, const LuaTable& table);

void Push(lua_State* state, const LuaValue& value)
{
    if (const bool* truth = std::get_if<bool>(&value))
        lua_pushboolean(state, *truth);
    else if (const double* number = std::get_if<double>(&value))
        lua_pushnumber(state, *number);
    else if (const std::string* text = std::get_if<std::string>(&value))
        lua_pushlstring(state, text->data(), text->size());
    else if (const auto* table = std::get_if<const LuaTable*>(&value))
        Push(state, **table);
    else
        lua_pushnil(state);
}

void Push(lua_State* state, const LuaTable& table)
{
    luaL_checkstack(state, 4, nullptr);
    lua_newtable(state);
    for (const auto& [name, value] : table.by_name)
    {
        Push(state, value);
        lua_setfield(state, -2, name.c_str());
    }
    for (const auto& [number, value] : table.by_number)
    {
        Push(state, value);
        lua_rawseti(state, -2, number);
    }
}

/// Copies tables out of a Lua state, each once however often it's named. But it counts as often as it's named, like a
/// text: whoever reads the result copies it so often.
class TableReader
{
public:
    TableReader(lua_State* state, std::deque<LuaTable>& tables) : m_state(state), m_tables(tables) {}

    /// The table on top of the stack.
    const LuaTable* ReadTable()
    {
        const auto [entry, is_new] = m_known.try_emplace(lua_topointer(m_state, -1));
        KnownTable& known = entry->second;
        if (!is_new)
        {
            Count(known.size);
            return known.table;
        }
        if (!lua_checkstack(m_state, 4) || ++m_depth > 100)
            throw std::runtime_error("the tables are nested too deeply");

        const size_t size_before = m_size;
        LuaTable& table = m_tables.emplace_back();
        known.table = &table;
        for (lua_pushnil(m_state); lua_next(m_state, -2); lua_pop(m_state, 1))
        {
            Count(sizeof(LuaValue));
            if (lua_type(m_state, -2) == LUA_TSTRING)
                table.by_name[ReadText(-2)] = ReadValue();
            else if (lua_isinteger(m_state, -2))
                table.by_number[static_cast<int>(lua_tointeger(m_state, -2))] = ReadValue();
        }
        known.size = m_size - size_before;
        --m_depth;
        return &table;
    }

private:
    struct KnownTable
    {
        const LuaTable* table = nullptr;
        size_t size = 0;
    };

    void Count(size_t bytes)
    {
        m_size += bytes;
        if (m_size > largest_memory)
            throw std::runtime_error("the result is too large");
    }

    std::string ReadText(int index)
    {
        Count(lua_rawlen(m_state, index));
        return lua_tostring(m_state, index);
    }

    LuaValue ReadValue()
    {
        switch (lua_type(m_state, -1))
        {
        case LUA_TBOOLEAN:
            return lua_toboolean(m_state, -1) != 0;
        case LUA_TNUMBER:
            return lua_tonumber(m_state, -1);
        case LUA_TSTRING:
            return ReadText(-1);
        case LUA_TTABLE:
            return ReadTable();
        default:
            return {};
        }
    }

    lua_State* m_state;
    std::deque<LuaTable>& m_tables;
    std::map<const void*, KnownTable> m_known;
    size_t m_size = 0;
    int m_depth = 0;
};
} // namespace

LuaScript::LuaScript(const std::string& source, const std::string& name, const LuaTable& globals)
{
    Limits limits;
    const std::unique_ptr<lua_State, decltype(&lua_close)> owner(lua_newstate(Allocate, &limits), lua_close);
    lua_State* state = owner.get();
    if (!state)
        throw std::bad_alloc();

    OpenLibraries(state);
    for (const auto& [global, value] : globals.by_name)
    {
        Push(state, value);
        lua_setglobal(state, global.c_str());
    }

    // Outside a protected call Lua ends the program when it gets no memory: the limit holds only within.
    limits.most_memory = limits.memory + largest_memory;
    lua_sethook(state, CheckTime, LUA_MASKCOUNT, steps_between_checks);
    const bool succeeded = luaL_loadbufferx(state, source.data(), source.size(), ("=" + name).c_str(), "t") == LUA_OK &&
                           lua_pcall(state, 0, 1, 0) == LUA_OK;
    limits.most_memory = std::numeric_limits<size_t>::max();

    if (!succeeded)
        throw std::runtime_error(lua_isstring(state, -1) ? lua_tostring(state, -1) : name + ": the script failed");
    if (!lua_istable(state, -1))
        throw std::runtime_error(name + ": the script returns no table");
    TableReader(state, m_tables).ReadTable();
}
