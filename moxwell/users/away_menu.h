#pragma once

class TMainForm;

/// Makes `ConnectionPopupMenu`, in which the player says whether he is away, and why.
void MakeAwayMenu(TMainForm& form);
