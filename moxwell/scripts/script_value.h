#pragma once

#include <wx/datetime.h>
#include <wx/string.h>

#include <concepts>
#include <cstdint>
#include <utility>
#include <variant>
#include <vector>

/// A Python value without Python: what passes between the program and its scripts. Unlike a Python object it can be
/// made and read without the interpreter's lock, and without the headers that are so slow to compile.
class ScriptValue
{
public:
    using List = std::vector<ScriptValue>;
    /// In the order of its keys.
    using Dict = std::vector<std::pair<ScriptValue, ScriptValue>>;
    using Variant = std::variant<std::monostate, bool, int64_t, double, wxString, wxDateTime, List, Dict>;

    /// None.
    ScriptValue() = default;
    ScriptValue(bool truth);
    ScriptValue(int64_t number);
    template <std::integral Integer>
    ScriptValue(Integer number) : ScriptValue(static_cast<int64_t>(number))
    {
    }
    ScriptValue(double number);
    ScriptValue(const wxString& text);
    ScriptValue(const char* text);
    ScriptValue(const wxDateTime& moment);
    ScriptValue(List list);
    ScriptValue(Dict dict);

    const Variant& Get() const { return m_value; }

    /// Null when it is of another type.
    template <typename Type>
    const Type* As() const
    {
        return std::get_if<Type>(&m_value);
    }

    /// The value under a key; null when there is none, or when this is no dictionary.
    const ScriptValue* Find(const wxString& key) const;

    /// A text, number or truth value as Python's `str` writes it; everything else is empty.
    wxString ToText() const;
    /// A number, a truth value or the text of a number; everything else is 0.
    int ToInteger() const;

private:
    Variant m_value;
};
