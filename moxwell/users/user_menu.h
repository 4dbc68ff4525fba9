#pragma once

class TMainForm;

/// Makes `ClientPopupMenu`, whose items are about the user `SelectedUserName`.
void MakeUserMenu(TMainForm& form);
