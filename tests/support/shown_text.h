#pragma once

#include <wx/string.h>

/// All that the program's windows say: labels, texts and the rows of lists, also those of pages that are not in front.
wxString ShownText();
