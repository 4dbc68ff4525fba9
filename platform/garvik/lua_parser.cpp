/*
 * Keeps a script's source, runs it and holds a caller's position in the table that it returned.
 * Tables built beforehand stay in m_tables and go in as globals; Open drops them, Execute doesn't.
 * m_path leads from the root to the current table, and lookups use its last entry, so Execute has
 * to succeed before anything is found.
 */
#include "lua_parser.h"

#include <charconv>
#include <stdexcept>

void LuaParser::Open(std::string source, std::string name)
{
    *this = LuaParser();
    m_source = std::move(source);
    m_name = std::move(name);
}

void LuaParser::Execute()
{
    // m_path points into the old script's tables, so it is emptied along with them; after a
    // failure nothing is found.
    m_script.reset();
    m_path.clear();
    m_error.clear();
    try
    {
        m_script = std::make_unique<LuaScript>(m_source, m_name, m_tables.front());
    }
    catch (const std::exception& error)
    {
        m_error = error.what();
        throw;
    }
    GoToRoot();
}

void LuaParser::EndTable()
{
    // The first entry is the table of globals, which is never closed.
    if (m_built.size() < 2)
        throw std::runtime_error("no table is being built");
    m_built.pop_back();
}

bool LuaParser::GoToRoot()
{
    m_path.clear();
    if (m_script)
        m_path.push_back(&m_script->GetResult());
    return m_script != nullptr;
}

// With "missions[2].start" the loop enters "missions", then 2, then "start". A part that fails
// brings the former path back.
bool LuaParser::Enter(const std::string& path)
{
    const std::vector<const LuaTable*> before = m_path;
    for (size_t start = 0; start < path.size();)
    {
        const bool is_number = path[start] == '[';
        const size_t end = is_number ? path.find(']', start) : std::min(path.find_first_of(".[", start), path.size());
        int number = 0;
        if (is_number && end != path.npos)
            std::from_chars(&path[start + 1], &path[end], number);
        if (end == path.npos || !(is_number ? EnterKey(number) : EnterKey(path.substr(start, end - start))))
        {
            m_path = before;
            return false;
        }
        start = end + is_number;
        if (start < path.size() && path[start] == '.')
            ++start;
    }
    // However long the way was, one step leads back.
    const LuaTable* entered = m_path.back();
    m_path = before;
    m_path.push_back(entered);
    return true;
}

void LuaParser::Leave()
{
    if (m_path.size() < 2)
        throw std::runtime_error("no table was entered");
    m_path.pop_back();
}

const LuaTable& LuaParser::GetTable() const
{
    if (m_path.empty())
        throw std::runtime_error("no script has run");
    return *m_path.back();
}
