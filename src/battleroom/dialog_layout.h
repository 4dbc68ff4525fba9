#pragma once

class wxDialog;
class wxSizer;
class wxString;

/// Lays out one of the battle's small dialogs: the content, a line, "Cancel" at the left and `wxID_OK` at the right.
void LayOutDialog(wxDialog& dialog, wxSizer* content, const wxString& ok_label);
