#pragma once

#include "lua_script.h"

#include <array>
#include <optional>
#include <set>
#include <string>
#include <vector>

/// Reads a table of a description, entry by entry. What is missing, of the wrong kind or unknown throws, with its
/// place: "maps/delta/item.lua: options[2].type is missing".
class Description
{
public:
    /// `place` stands before the names of the entries in messages.
    Description(const LuaTable& table, std::string place) : m_table(table), m_place(std::move(place)) {}

    /// Without a fallback the entry has to be there.
    std::string Text(const std::string& name, const std::optional<std::string>& fallback = {}) const;
    double Number(const std::string& name, double fallback) const;
    int Whole(const std::string& name, int fallback) const;
    bool Truth(const std::string& name, bool fallback) const;

    /// { "Sun", "Moon" }
    std::vector<std::string> Texts(const std::string& name) const;
    /// { { "sunfac", "Sun Factory" }, ... }; rows that are shorter than `columns` are filled up with "".
    std::vector<std::vector<std::string>> Rows(const std::string& name, size_t columns) const;
    /// { 512, 3584 }
    std::array<int, 2> Pair(const std::string& name, std::array<int, 2> fallback) const;
    /// { { 512, 512 }, ... }
    std::vector<std::array<int, 2>> Pairs(const std::string& name) const;
    /// { { key = "flood", ... }, ... }
    std::vector<Description> Tables(const std::string& name) const;

    /// Comes last: throws when the table has an entry that nobody has asked for.
    void ExpectNothingElse() const;

private:
    template <typename Type>
    const Type* Find(const std::string& name, const char* kind) const;

    const LuaTable& m_table;
    std::string m_place;
    mutable std::set<std::string, std::less<>> m_read;
};
