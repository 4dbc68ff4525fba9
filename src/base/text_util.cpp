/*
 * Compares texts and checks nicks. The distance counts the edits between two lower-cased texts and
 * divides them by the longer length; the search for the best match runs it on each candidate and
 * keeps the smallest result. The other functions stand alone.
 */
#include "base/text_util.h"

#include "base/algorithms.h"

#include <wx/log.h>

#include <algorithm>
#include <numeric>

double LevenshteinDistance(wxString a, wxString b)
{
    a.MakeLower();
    b.MakeLower();
    // One row of the table at a time: the distances from the beginning of b to the beginnings of a.
    std::vector<int> row(a.length() + 1);
    std::iota(row.begin(), row.end(), 0);
    int row_number = 0;
    for (const wxUniChar letter : b)
    {
        // This is the old row[0], needed as the diagonal neighbour of the first cell, so it is
        // saved before row[0] is raised.
        int upper_left = row_number;
        row[0] = ++row_number;
        std::size_t i = 1;
        for (const wxUniChar other : a)
        {
            const int upper = row[i];
            // An edit drops, adds or replaces a letter. "cat" and "cut" need one replacement,
            // which gives 1 / 3 in the end.
            row[i] = Min3(row[i - 1] + 1, upper + 1, upper_left + (other != letter));
            upper_left = upper;
            ++i;
        }
    }
    const double distance = static_cast<double>(row.back()) / std::max(a.length(), b.length());
    wxLogMessage("LevenshteinDistance('%s', '%s') = %g", a, b, distance);
    return distance;
}

wxString GetBestMatch(const wxArrayString& candidates, const wxString& word, double* distance)
{
    double best = 1.0;
    wxString match;
    for (const wxString& candidate : candidates)
    {
        const double candidate_distance = LevenshteinDistance(candidate, word);
        // Strictly less, from a start of 1.0: of equally near candidates the first one stays.
        if (candidate_distance < best)
        {
            best = candidate_distance;
            match = candidate;
        }
    }
    if (distance)
        *distance = best;
    return match;
}

bool IsValidNickname(const wxString& nick)
{
    wxString letters = nick;
    letters.Replace("[", "");
    letters.Replace("]", "");
    static const wxString forbidden = wxString::FromUTF8(" \t\r\n\v\föäüß,.:<>\\!§$%&+-");
    // Brackets are not forbidden; taking them out matters for a nick like "[]", which ends up
    // empty and is refused.
    return !letters.empty() && letters.find_first_of(forbidden) == wxString::npos;
}

int ArrayStringToStringArray(const wxArrayString& texts, wxString** array)
{
    *array = new wxString[texts.size()];
    std::copy(texts.begin(), texts.end(), *array);
    return static_cast<int>(texts.size());
}
