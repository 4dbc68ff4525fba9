/*
 * Cuts a name down in three steps: the extension, the directories before either kind of slash,
 * then the "LuaAI:" prefix.
 */
#include "battleroom/ai_name.h"

#include "content/igarvik.h"

wxString ShortenAIName(const wxString& name)
{
    if (garvik().SupportsFeature(GF_SKIRMISH_AIS))
        return name;
    // `BeforeLast` gives an empty string when there is no dot, so a name without one has to bypass
    // it.
    const wxString path = name.Contains(".") ? name.BeforeLast('.') : name;
    const wxString file = path.AfterLast('/').AfterLast('\\');
    return file.Contains("LuaAI:") ? file.AfterFirst(':') : file;
}
