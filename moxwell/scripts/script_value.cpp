/*
 * Makes script values and converts them leniently, so that callers needn't check types first. Both
 * the search by key and the conversion to an integer fall back on the text form.
 */
#include "moxwell/scripts/script_value.h"

#include "base/convert.h"

#include <algorithm>
#include <climits>
#include <cmath>

ScriptValue::ScriptValue(bool truth) : m_value(truth) {}
ScriptValue::ScriptValue(int64_t number) : m_value(number) {}
ScriptValue::ScriptValue(double number) : m_value(number) {}
ScriptValue::ScriptValue(const wxString& text) : m_value(text) {}
// Without this overload a string literal would silently become a truth value.
ScriptValue::ScriptValue(const char* text) : m_value(wxString::FromUTF8(text)) {}
ScriptValue::ScriptValue(const wxDateTime& moment) : m_value(moment) {}
ScriptValue::ScriptValue(List list) : m_value(std::move(list)) {}
ScriptValue::ScriptValue(Dict dict) : m_value(std::move(dict)) {}

const ScriptValue* ScriptValue::Find(const wxString& key) const
{
    const auto* dict = As<Dict>();
    if (!dict)
        return nullptr;
    // Keys are compared as text, so the number 1 is found under "1". The first match wins.
    const auto entry = std::ranges::find(*dict, key, [](const auto& entry) { return entry.first.ToText(); });
    return entry == dict->end() ? nullptr : &entry->second;
}

wxString ScriptValue::ToText() const
{
    if (const auto* text = As<wxString>())
        return *text;
    if (const auto* truth = As<bool>())
        return *truth ? "True" : "False";
    if (const auto* number = As<int64_t>())
        return ConvertToWxString(*number);
    if (const auto* number = As<double>())
        return wxString::FromCDouble(*number);
    return {};
}

int ScriptValue::ToInteger() const
{
    if (const auto* truth = As<bool>())
        return *truth;
    if (const auto* number = As<int64_t>())
        return static_cast<int>(*number);
    // Clamping comes before rounding, so 3e9 gives 2147483647. Halves go to the even neighbour by
    // default: 2.5 gives 2.
    if (const auto* number = As<double>(); number && std::isfinite(*number))
        return static_cast<int>(std::lrint(std::clamp<double>(*number, INT_MIN, INT_MAX)));
    return static_cast<int>(StringToLong(ToText()));
}
