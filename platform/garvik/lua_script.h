#pragma once

#include <deque>
#include <map>
#include <string>
#include <variant>

struct LuaTable;
using LuaValue = std::variant<std::monostate, bool, double, std::string, const LuaTable*>;

/// The part of a Lua table that descriptions use: values under texts and under whole numbers.
struct LuaTable
{
    std::map<std::string, LuaValue, std::less<>> by_name;
    std::map<int, LuaValue> by_number;
};

/// Runs a script that may come from anywhere, and keeps the table that it returned. The script sees no files and no
/// other code, and has little memory and time. What is wrong with it throws, with the line.
class LuaScript
{
public:
    /// The script finds the values of `globals` under their names.
    LuaScript(const std::string& source, const std::string& name, const LuaTable& globals = {});
    LuaScript(const LuaScript&) = delete;

    const LuaTable& GetResult() const { return m_tables.front(); }

private:
    std::deque<LuaTable> m_tables; // they point to each other, maybe in circles
};
