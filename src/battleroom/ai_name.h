#pragma once

#include <wx/string.h>

/// An AI as the player reads it. Where the content library knows AIs only as files, "AI/Bot-libs/Alpha.dll" and
/// "LuaAI:Alpha" become "Alpha"; otherwise the name stays as it is.
wxString ShortenAIName(const wxString& name);
