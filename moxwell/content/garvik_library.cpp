/*
 * Fills a table of function pointers once, on first use, by looking up each listed name in the
 * shared library, with Bind putting in a stub for what it can't find, so that callers never meet a
 * null pointer.
 */
#include "moxwell/content/garvik_library.h"

#include "moxwell/misc/files.h"
#include "moxwell/misc/text.h"

#include <wx/dynlib.h>

namespace
{
template <typename Result, typename... Arguments>
void Bind(Result (*&function)(Arguments...), wxDllType library, const char* name)
{
    if (void* address = library ? wxDynamicLibrary::RawGetSymbol(library, name) : nullptr)
        function = reinterpret_cast<Result (*)(Arguments...)>(address);
    else
        function = [](Arguments...) { return Result(); };
}

GarvikFunctions Load()
{
    // Nothing here unloads the library again, so the pointers stay valid until the program ends.
    const wxDllType library = wxDynamicLibrary::RawLoad(ProgramFile("garvik" + wxDynamicLibrary::GetDllExt()));
    GarvikFunctions functions;
#define GARVIK_FUNCTION(result, name, arguments) Bind(functions.name, library, #name);
#include "platform/garvik/garvik_exports.inc"
    return functions;
}
} // namespace

const GarvikFunctions& garvik()
{
    static const GarvikFunctions functions = Load();
    return functions;
}

wxString LibraryText(const char* text)
{
    return DecodeText(text ? text : "");
}
