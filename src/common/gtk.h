#pragma once

#include <wx/dynlib.h>

inline void* FindGtkFunction(const char* name)
{
    return wxDynamicLibrary::RawGetSymbol(wxDynamicLibrary::RawLoad("libgtk-3.so.0"), name);
}

/// For the few things that the toolkit can't do, and GTK below it can. Pointers pass as they are, truth values as
/// `int`.
template <typename Result = void, typename... Arguments>
Result CallGtk(const char* function, Arguments... arguments)
{
    void* const address = FindGtkFunction(function);
    return address ? reinterpret_cast<Result (*)(Arguments...)>(address)(arguments...) : Result();
}
