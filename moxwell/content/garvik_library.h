#pragma once

#include "platform/garvik/garvik.h"

#include <wx/string.h>

/// The functions of the content library in the program's folder, under their own names. One that is missing, or whose
/// whole library is, does nothing and gives 0. Only `content/`, and what reads maps,
/// options and campaigns, call them, on the main thread.
struct GarvikFunctions
{
#define GARVIK_FUNCTION(result, name, arguments) decltype(&Garvik::name) name = nullptr;
#include "platform/garvik/garvik_exports.inc"
};

/// Loads the library at the first call.
const GarvikFunctions& garvik();

/// A copy of what a function has returned, which may be null.
wxString LibraryText(const char* text);
