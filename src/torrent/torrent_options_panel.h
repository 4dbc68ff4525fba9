#pragma once

#include <wx/scrolwin.h>

#include <array>
#include <vector>

class Ui;
class wxRadioButton;
class wxTextCtrl;

/// The options of the torrent system: when it connects, what it does during a game, its limits and its port.
/// The controls hold the values until they are applied.
class TorrentOptionsPanel : public wxScrolledWindow
{
public:
    TorrentOptionsPanel(wxWindow* parent, Ui& ui);

    void OnApply(wxCommandEvent& event);
    void OnRestore(wxCommandEvent& event);
    /// Shows the start mode anew if the menu has changed it.
    void FollowSettings();

private:
    wxSizer* CreateAutostart();
    wxSizer* CreateSuspendMode();
    wxSizer* CreateNumbers();
    wxTextCtrl* CreateField(wxWindow* box);
    void LoadFromSettings();
    void LoadStartMode();

    /// By the number of their mode.
    std::array<wxRadioButton*, 3> m_start_modes;
    /// As the page last read or wrote it.
    size_t m_stored_start_mode = 0;
    wxRadioButton* m_pause;
    wxRadioButton* m_throttle;
    /// In the order of the table of numbers.
    std::vector<wxTextCtrl*> m_fields;
};
