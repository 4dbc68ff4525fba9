#pragma once

#include <wx/string.h>

#include <map>

using CompletionHashMap = std::map<wxString, wxString>;

/// Texts that Tab completes in the chat input line, by the key that is typed: nicks and abbreviations.
class TextCompletionDatabase
{
public:
    virtual ~TextCompletionDatabase() = default;

    /// A key that is already there keeps its expansion.
    void AddMapping(const wxString& key, const wxString& expansion);
    void RemoveMapping(const wxString& key);

    /// All pairs whose key contains the word, in any case.
    CompletionHashMap GetMapping(const wxString& word) const;

private:
    CompletionHashMap m_mappings;
};
