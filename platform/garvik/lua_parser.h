#pragma once

#include "lua_script.h"

#include <deque>
#include <memory>
#include <string>
#include <vector>

/// Runs one script for a caller who then walks through its tables. Tables that the caller builds before are the
/// script's globals.
class LuaParser
{
public:
    void Open(std::string source, std::string name);
    void Execute();
    const std::string& GetError() const { return m_error; }

    // Building
    template <typename Key>
    void AddValue(const Key& key, LuaValue value)
    {
        Entry(*m_built.back(), key) = std::move(value);
    }
    /// Starts a table. Unless it overrides, it goes on with what already stands under the key.
    template <typename Key>
    void AddTable(const Key& key, bool overrides)
    {
        LuaValue& entry = Entry(*m_built.back(), key);
        const auto* old = std::get_if<const LuaTable*>(&entry);
        LuaTable& table = m_tables.emplace_back(old && !overrides ? **old : LuaTable());
        entry = &table;
        m_built.push_back(&table);
    }
    void EndTable();

    // Walking
    bool GoToRoot();
    /// Enters a table by its path: `missions[2].start`.
    bool Enter(const std::string& path);
    void Leave();
    const LuaTable& GetTable() const;

    /// Nothing is found before a script has run.
    template <typename Key>
    const LuaValue* Find(const Key& key) const
    {
        if (m_path.empty())
            return nullptr;
        const auto& entries = Entries(GetTable(), key);
        const auto found = entries.find(key);
        return found == entries.end() ? nullptr : &found->second;
    }
    template <typename Key>
    bool EnterKey(const Key& key)
    {
        const LuaValue* value = Find(key);
        const auto* table = value ? std::get_if<const LuaTable*>(value) : nullptr;
        if (table)
            m_path.push_back(*table);
        return table != nullptr;
    }

private:
    static const auto& Entries(const LuaTable& table, const std::string&) { return table.by_name; }
    static const auto& Entries(const LuaTable& table, int) { return table.by_number; }
    static LuaValue& Entry(LuaTable& table, const std::string& key) { return table.by_name[key]; }
    static LuaValue& Entry(LuaTable& table, int key) { return table.by_number[key]; }

    std::string m_source;
    std::string m_name;
    std::string m_error;
    std::deque<LuaTable> m_tables{1};             // what the caller builds; the first holds the globals
    std::vector<LuaTable*> m_built{&m_tables[0]}; // the open ones
    std::unique_ptr<LuaScript> m_script;
    std::vector<const LuaTable*> m_path; // from the root to the current table
};
