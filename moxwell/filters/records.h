#pragma once

// What the filters of battles and those of replays have in common, and how their files keep it. No window.

#include <wx/string.h>

#include <array>
#include <list>

class IniFile;

/// Shows only what has a text in one of its fields, or only what hasn't.
struct TFilterText
{
    /// Battles have the first four. What a battle or replay lacks filters nothing; only a file can ask for it.
    enum Field
    {
        Host,
        Map,
        Mod,
        Description,
        DisabledUnits,
        OrvelVersion,
        FileName,
        Players
    };
    static constexpr std::array FieldNames = {"Host",           "Map",           "Mod",       "Description",
                                              "Disabled Units", "Orvel Version", "File Name", "Players"};

    Field Type = Host;
    bool Contains = true;
    wxString Value;
    bool Enabled = true;

    /// Without regard to case.
    bool Passes(const wxString& text) const;

    bool operator==(const TFilterText&) const = default;
};

/// Shows only what has a number above, below or equal to a value.
struct TFilterNumber
{
    enum Comparison
    {
        Above,
        Below,
        Equal
    };
    static constexpr std::array SignCaptions = {">", "<", "="};

    Comparison Sign = Above;
    int Value = 0;
    bool Enabled = false;

    void TakeNextSign() { Sign = static_cast<Comparison>((Sign + 1) % SignCaptions.size()); }
    bool Passes(double number) const;

    bool operator==(const TFilterNumber&) const = default;
};

/// The section of all filters but those of texts.
inline constexpr const char* StaticFilters = "StaticFilters";

/// What the file lacks stays.
void ReadNumberFilter(const IniFile& file, const wxString& key, TFilterNumber& filter);
/// All but whether it is enabled.
void WriteComparison(IniFile& file, const wxString& key, const TFilterNumber& filter);

/// One without a known type is left out, with a line in the main log.
std::list<TFilterText> ReadTextFilters(const IniFile& file);
void WriteTextFilters(IniFile& file, const std::list<TFilterText>& filters);
