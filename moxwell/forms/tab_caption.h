#pragma once

#include <cstddef>

class wxNotebook;

/// Shows the caption of one page in bold letters, or in plain ones again.
void SetTabBold(wxNotebook* tabs, std::size_t page, bool bold);
