/*
 * Keeps pairs of key and expansion in a sorted map and finds them by searching each key for a
 * part, ignoring case.
 */
#include "controls/text_completion_database.h"

void TextCompletionDatabase::AddMapping(const wxString& key, const wxString& expansion)
{
    m_mappings.emplace(key, expansion);
}

void TextCompletionDatabase::RemoveMapping(const wxString& key)
{
    m_mappings.erase(key);
}

CompletionHashMap TextCompletionDatabase::GetMapping(const wxString& word) const
{
    // An empty word is contained in every key, so it finds all pairs.
    const wxString wanted = word.Lower();
    CompletionHashMap found;
    for (const auto& [key, expansion] : m_mappings)
        if (key.Lower().Contains(wanted))
            found.emplace(key, expansion);
    return found;
}
