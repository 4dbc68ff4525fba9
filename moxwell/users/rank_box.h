#pragma once

#include <wx/bmpcbox.h>

#include <functional>

/// A choice of the ranks, each with its picture.
wxBitmapComboBox* NewRankBox(wxWindow* parent, const wxString& name, std::function<void()> on_change = {});
