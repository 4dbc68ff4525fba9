/*
 * Provides what a filter is built from: a text match, a comparison with a number and a choice of a
 * count. TextFilter prepares its text and expression once, and the Accepts methods only read them.
 * ComparisonButton keeps its state in its label alone, which ComparisonFromSign and SignOf
 * translate to and from the enum.
 */
#include "controls/filter_controls.h"

#include "base/convert.h"
#include "controls/display_text.h"

#include <wx/intl.h>
#include <wx/regex.h>

TextFilter::TextFilter(const wxString& text) : m_upper_text(text.Upper())
{
    // Without a special character an expression would find just what the search for a part finds,
    // so none is compiled.
    if (text.find_first_of("\\^$.|?*+()[]{}") == wxString::npos)
        return;
    // Half an expression is only logged: the player is still typing.
    auto expression = std::make_shared<wxRegEx>(text, wxRE_EXTENDED | wxRE_ICASE | wxRE_NOSUB);
    if (expression->IsValid())
        m_expression = std::move(expression);
}

bool TextFilter::IsPartOf(const wxString& name) const
{
    return m_upper_text.empty() || name.Upper().Contains(m_upper_text);
}

bool TextFilter::Accepts(const wxString& name) const
{
    // The part comes first, so that "[x]" also finds a name with brackets in it.
    return IsPartOf(name) || (m_expression && m_expression->Matches(name));
}

bool TextFilter::AcceptsMap(const wxString& map_name) const
{
    return m_upper_text.empty() || Accepts(MakeMapDisplayName(map_name));
}

bool TextFilter::AcceptsMod(const wxString& mod_name) const
{
    // An expression is tried on the short form only: "^ID" finds "Iron Dawn" through "ID".
    return IsPartOf(mod_name) || Accepts(ShortenModName(mod_name));
}

Comparison ComparisonFromSign(const wxString& sign)
{
    return sign == "<" ? Comparison::Less : sign == ">" ? Comparison::Greater : Comparison::Equal;
}

wxString SignOf(Comparison comparison)
{
    return comparison == Comparison::Less ? "<" : comparison == Comparison::Greater ? ">" : "=";
}

bool Compare(long long value, Comparison comparison, long long limit)
{
    return comparison == Comparison::Less      ? value < limit
           : comparison == Comparison::Greater ? value > limit
                                               : value == limit;
}

ComparisonButton::ComparisonButton(wxWindow* parent, const wxString& sign)
    : wxButton(parent, wxID_ANY, sign, wxDefaultPosition, wxDefaultSize, wxBU_EXACTFIT)
{
    SetMinSize(wxSize(GetBestSize().y, GetBestSize().y));
    Bind(wxEVT_BUTTON,
         [this](wxCommandEvent& event)
         {
             constexpr int comparisons = 3;
             // Follows the order of the enum and wraps around: from ">" (2) it goes to (2 + 1) % 3
             // = 0, which is "=".
             SetLabel(SignOf(Comparison((static_cast<int>(GetComparison()) + 1) % comparisons)));
             event.Skip();
         });
}

CountChoice::CountChoice(wxWindow* parent, int lowest, int highest, const wxString& stored_index) : m_lowest(lowest)
{
    wxArrayString items;
    items.push_back(_("All"));
    for (int number = lowest; number <= highest; ++number)
        items.push_back(IntToWxString(number));
    Create(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, items);

    // The settings hold the position, not the number: with a lowest number of 2, a stored 3
    // chooses "4".
    const long index = StringToLong(stored_index);
    SetSelection(index > 0 && index < static_cast<long>(items.size()) ? index : 0);
}

std::optional<int> CountChoice::GetNumber() const
{
    // Position 0 is "All", and no selection is negative. Position 3 with a lowest number of 2
    // gives 2 + 3 - 1 = 4.
    return GetSelection() > 0 ? std::optional(m_lowest + GetSelection() - 1) : std::nullopt;
}

wxString CountChoice::GetStoredIndex() const
{
    return IntToWxString(GetSelection());
}
