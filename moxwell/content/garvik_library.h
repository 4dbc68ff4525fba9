#pragma once

#include "platform/garvik/garvik.h"

/// The functions of the content library in the program's folder, under their own names. Only `content/` and the
/// campaigns call them, and only on the main thread.
struct GarvikFunctions
{
#define GARVIK_FUNCTION(result, name, arguments) decltype(&Garvik::name) name = nullptr;
#include "platform/garvik/garvik_exports.inc"

    /// False when the library is missing, or lacks a function. What is missing does nothing and gives 0.
    bool IsComplete = true;
};

/// Loads the library at the first call.
const GarvikFunctions& garvik();
