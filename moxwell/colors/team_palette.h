#pragma once

#include <wx/panel.h>

#include <functional>

/// The cells of `TeamColorTable`, five in a row. The linked one is marked.
class TeamPalette : public wxPanel
{
public:
    /// A click on a cell sets `linked` to its index, then calls the handler.
    TeamPalette(wxWindow* parent, int& linked, std::function<void()> on_click);

    /// Gives the linked entry, if there is one, this colour.
    void SetLinkedColor(int color);
    /// "Reset all colors to default".
    wxButton* NewResetButton();

private:
    wxSize GetCellSize() const;
    int GetIndexAt(const wxPoint& point) const;
    void Paint();
    void ShowChange();

    int& m_linked;
};
