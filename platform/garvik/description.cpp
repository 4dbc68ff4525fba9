/*
 * Gives typed access to a table that a Lua script has returned, and turns each fault into an
 * exception that names the place. All reading by name goes through Find, which notes the name in
 * m_read; ExpectNothingElse later compares the table with these notes. Lists go through ReadList,
 * which checks their numbering and the kind of each value.
 */
#include "description.h"

#include <stdexcept>

namespace
{
[[noreturn]] void Fail(const std::string& place, const std::string& fault)
{
    throw std::runtime_error(place + " " + fault);
}

int WholeNumber(double number, const std::string& place)
{
    constexpr int limit = 1'000'000;
    // Written as a negation so that NaN, for which both comparisons are false, is refused too. The
    // limit keeps the cast below defined; it cuts off fractions, so 2.9 becomes 2.
    if (!(number >= -limit && number <= limit))
        Fail(place, "is too large");
    return static_cast<int>(number);
}

template <typename Type>
std::vector<Type> ReadList(const LuaTable& list, const std::string& place, const char* kind)
{
    std::vector<Type> values;
    for (const auto& [number, value] : list.by_number)
    {
        // Lua counts from 1 and a list may have no gaps: with entries 1 and 3, the second round
        // expects 2, finds 3 and reports "[2]".
        const int expected = static_cast<int>(values.size()) + 1;
        const Type* typed = std::get_if<Type>(&value);
        if (number != expected || !typed)
            Fail(place + "[" + std::to_string(expected) + "]", std::string("has to be ") + kind);
        values.push_back(*typed);
    }
    return values;
}

std::array<int, 2> ReadPair(const LuaTable& list, const std::string& place)
{
    const std::vector<double> numbers = ReadList<double>(list, place, "a number");
    if (numbers.size() != 2)
        Fail(place, "has to be two numbers");
    return {WholeNumber(numbers[0], place), WholeNumber(numbers[1], place)};
}
} // namespace

template <typename Type>
const Type* Description::Find(const std::string& name, const char* kind) const
{
    // Noted even when the entry is missing or of the wrong kind. m_read is mutable because the
    // readers are const.
    m_read.insert(name);
    const auto entry = m_table.by_name.find(name);
    if (entry == m_table.by_name.end())
        return nullptr;
    const Type* value = std::get_if<Type>(&entry->second);
    // An entry of the wrong kind throws rather than giving way to the caller's fallback, which is
    // for missing entries only.
    if (!value)
        Fail(m_place + name, std::string("has to be ") + kind);
    return value;
}

std::string Description::Text(const std::string& name, const std::optional<std::string>& fallback) const
{
    const auto* text = Find<std::string>(name, "a text");
    // An entry that is there but empty counts as given, and "" is returned even when there is a
    // fallback.
    if (!text && !fallback)
        Fail(m_place + name, "is missing");
    return text ? *text : *fallback;
}

double Description::Number(const std::string& name, double fallback) const
{
    const auto* number = Find<double>(name, "a number");
    return number ? *number : fallback;
}

int Description::Whole(const std::string& name, int fallback) const
{
    const auto* number = Find<double>(name, "a number");
    // Only a number from the table is checked and cut to a whole one; the fallback is returned as
    // it is.
    return number ? WholeNumber(*number, m_place + name) : fallback;
}

bool Description::Truth(const std::string& name, bool fallback) const
{
    const auto* truth = Find<bool>(name, "true or false");
    return truth ? *truth : fallback;
}

std::vector<std::string> Description::Texts(const std::string& name) const
{
    // Find gives a pointer to the table's entry, which is itself a pointer to a table, hence the
    // two stars below.
    const auto* list = Find<const LuaTable*>(name, "a list");
    return list ? ReadList<std::string>(**list, m_place + name, "a text") : std::vector<std::string>();
}

std::vector<std::vector<std::string>> Description::Rows(const std::string& name, size_t columns) const
{
    std::vector<std::vector<std::string>> rows;
    const auto* list = Find<const LuaTable*>(name, "a list");
    if (!list)
        return rows;
    for (const LuaTable* row : ReadList<const LuaTable*>(**list, m_place + name, "a list"))
    {
        // The size before the row is added, plus 1, is its number in Lua: the third unit is
        // reported as "units[3]".
        const std::string place = m_place + name + "[" + std::to_string(rows.size() + 1) + "]";
        rows.push_back(ReadList<std::string>(*row, place, "a text"));
        if (rows.back().empty() || rows.back().size() > columns)
            Fail(place, "has to be 1 to " + std::to_string(columns) + " texts");
        // Callers can index every column without a check: with two columns { "sunfac" } becomes {
        // "sunfac", "" }. Longer rows have been refused above, so nothing is cut off.
        rows.back().resize(columns);
    }
    return rows;
}

std::array<int, 2> Description::Pair(const std::string& name, std::array<int, 2> fallback) const
{
    const auto* list = Find<const LuaTable*>(name, "two numbers");
    return list ? ReadPair(**list, m_place + name) : fallback;
}

std::vector<std::array<int, 2>> Description::Pairs(const std::string& name) const
{
    std::vector<std::array<int, 2>> pairs;
    if (const auto* list = Find<const LuaTable*>(name, "a list"))
        for (const LuaTable* pair : ReadList<const LuaTable*>(**list, m_place + name, "two numbers"))
            pairs.push_back(ReadPair(*pair, m_place + name + "[" + std::to_string(pairs.size() + 1) + "]"));
    return pairs;
}

std::vector<Description> Description::Tables(const std::string& name) const
{
    std::vector<Description> tables;
    // The place ends in a dot, so that an entry of the second table is reported as
    // "options[2].type". Each table keeps its own notes of what was read, and needs its own call
    // of ExpectNothingElse.
    if (const auto* list = Find<const LuaTable*>(name, "a list"))
        for (const LuaTable* table : ReadList<const LuaTable*>(**list, m_place + name, "a table"))
            tables.emplace_back(*table, m_place + name + "[" + std::to_string(tables.size() + 1) + "].");
    return tables;
}

void Description::ExpectNothingElse() const
{
    // Stops at the first unknown name. An entry that is read only after this call would be refused
    // here.
    for (const auto& [name, value] : m_table.by_name)
        if (!m_read.contains(name))
            Fail(m_place + name, "is unknown");
}
