#include "moxwell/filters/records.h"

#include "moxwell/misc/ini_file.h"
#include "moxwell/misc/report.h"

namespace
{
constexpr const char* text_section = "TextFilter";
/// By `TFilterText::Field`.
constexpr std::array stored_fields = {"Host",          "Map",          "Mod",      "Description",
                                      "DisabledUnits", "OrvelVersion", "FileName", "Players"};
/// By `TFilterNumber::Comparison`.
constexpr std::array stored_signs = {"sup", "inf", "equal"};
} // namespace

bool TFilterText::Passes(const wxString& text) const
{
    const bool is_found = !Value.empty() && text.Lower().Contains(Value.Lower());
    return !Enabled || is_found == Contains;
}

bool TFilterNumber::Passes(double number) const
{
    return !Enabled || Sign == (number > Value ? Above : number < Value ? Below : Equal);
}

void ReadNumberFilter(const IniFile& file, const wxString& key, TFilterNumber& filter)
{
    const wxString sign = file.ReadString(StaticFilters, key + "Sign", stored_signs[filter.Sign]);
    filter.Sign = sign == stored_signs[TFilterNumber::Above]   ? TFilterNumber::Above
                  : sign == stored_signs[TFilterNumber::Below] ? TFilterNumber::Below
                                                               : TFilterNumber::Equal;
    filter.Value = file.ReadInteger(StaticFilters, key + "Value", filter.Value);
    filter.Enabled = file.ReadBool(StaticFilters, key, filter.Enabled);
}

void WriteComparison(IniFile& file, const wxString& key, const TFilterNumber& filter)
{
    file.WriteString(StaticFilters, key + "Sign", stored_signs[filter.Sign]);
    file.WriteInteger(StaticFilters, key + "Value", filter.Value);
}

std::list<TFilterText> ReadTextFilters(const IniFile& file)
{
    std::list<TFilterText> filters;
    for (const wxString& section : file.ReadNumberedSections(text_section))
    {
        const auto field = std::ranges::find(stored_fields, file.ReadString(section, "Type").utf8_string());
        if (field == stored_fields.end())
            ReportError("TextFilter type uknown !");
        else
            filters.push_back({static_cast<TFilterText::Field>(field - stored_fields.begin()),
                               file.ReadBool(section, "Contains", true), file.ReadExactString(section, "Value"),
                               file.ReadBool(section, "Enabled", true)});
    }
    return filters;
}

void WriteTextFilters(IniFile& file, const std::list<TFilterText>& filters)
{
    for (int number = 0; const TFilterText& filter : filters)
    {
        const wxString section = text_section + std::to_string(number++);
        file.WriteString(section, "Type", stored_fields[filter.Type]);
        file.WriteBool(section, "Contains", filter.Contains);
        file.WriteExactString(section, "Value", filter.Value);
        file.WriteBool(section, "Enabled", filter.Enabled);
    }
}
