#pragma once

#include <wx/scrolwin.h>

/// A scroll box that asks for the height which its contents need, and scrolls where the screen hasn't got that.
wxScrolledWindow* NewPageBox(wxWindow* parent, const wxString& name);
