#pragma once

class wxButton;
class wxMenu;

// The items of the menus in which a number, a team colour or a side is chosen. Their ids count up from `first_id`, and
// the current one is marked; -1 marks none.

void AppendNumberItems(wxMenu& menu, int first_id, int current);
void AppendColorItems(wxMenu& menu, int first_id, int current);
void AppendSideItems(wxMenu& menu, int first_id, int current);

// The buttons that open such menus.

/// Its caption is the number + 1.
void ShowNumberOnButton(wxButton& button, int number);
int NumberOnButton(const wxButton& button);
void ShowColorOnButton(wxButton& button, int color_index);
void ShowSideOnButton(wxButton& button, int side);
