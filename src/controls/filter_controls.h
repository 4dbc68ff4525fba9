#pragma once

// What the filters of the battle list and of the replays are made of.

#include <wx/button.h>
#include <wx/choice.h>

#include <memory>
#include <optional>

class wxRegEx;

/// What the player typed to find a name: a part of it, or else a regular expression, both without regard to case.
/// An empty text finds everything. Making one compiles the expression: once for each edit, not for each name.
class TextFilter
{
public:
    TextFilter() = default;
    explicit TextFilter(const wxString& text);

    bool Accepts(const wxString& name) const;
    /// By the name as it is shown.
    bool AcceptsMap(const wxString& map_name) const;
    /// By a part of the full name, or by its short form.
    bool AcceptsMod(const wxString& mod_name) const;

private:
    bool IsPartOf(const wxString& name) const;

    wxString m_upper_text;
    /// Null when the text is no expression, or a plain word.
    std::shared_ptr<const wxRegEx> m_expression;
};

enum class Comparison
{
    Equal,
    Less,
    Greater
};

/// Any text but "<" and ">" means equal.
Comparison ComparisonFromSign(const wxString& sign);
wxString SignOf(Comparison comparison);
/// Whether "value sign limit" is true.
bool Compare(long long value, Comparison comparison, long long limit);

/// Steps through "=", "<" and ">". Its `wxEVT_BUTTON` reaches the parent after the step.
class ComparisonButton : public wxButton
{
public:
    ComparisonButton(wxWindow* parent, const wxString& sign);

    Comparison GetComparison() const { return ComparisonFromSign(GetLabel()); }
    /// For the settings.
    wxString GetSign() const { return SignOf(GetComparison()); }
};

/// Offers "All" and the numbers from `lowest` to `highest`.
class CountChoice : public wxChoice
{
public:
    /// A stored index that is no number, or beyond the last one, chooses "All".
    CountChoice(wxWindow* parent, int lowest, int highest, const wxString& stored_index);

    /// Nothing for "All".
    std::optional<int> GetNumber() const;
    wxString GetStoredIndex() const;

private:
    int m_lowest;
};
