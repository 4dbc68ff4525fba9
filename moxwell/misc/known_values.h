#pragma once

#include <wx/string.h>

#include <functional>
#include <map>

/// What this program has last read or stored, by name. Two windows may run on one home, and one that has changed
/// nothing must not undo what the other has stored since: what is saved without being asked for is only what
/// `HasChanged` here.
template <typename Value, typename IsSame = std::equal_to<Value>>
class KnownValues
{
public:
    void Note(const wxString& name, const Value& value) { m_values.insert_or_assign(name, value); }

    bool HasChanged(const wxString& name, const Value& value) const
    {
        const auto known = m_values.find(name);
        return known == m_values.end() || !IsSame()(known->second, value);
    }

private:
    std::map<wxString, Value> m_values;
};
