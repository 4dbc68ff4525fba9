#pragma once

#include "tdf/tdf_tree.h"

#include <wx/string.h>

#include <istream>

/// Reads TDF text. What is broken is logged and counted, the rest is in the tree.
RefPtr<DataList> ParseTDF(std::istream& input, int* errors = nullptr);
