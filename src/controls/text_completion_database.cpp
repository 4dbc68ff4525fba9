#include "controls/text_completion_database.h"

#include "base/checks.h"

void TextCompletionDatabase::AddMapping(const wxString&, const wxString&)
{
    NotBuilt();
}

void TextCompletionDatabase::RemoveMapping(const wxString&)
{
    NotBuilt();
}

CompletionHashMap TextCompletionDatabase::GetMapping(const wxString&) const
{
    NotBuilt();
}
