#pragma once

#include "common/window_utils.h"
#include "settingseditor/control_tables.h"

#include <wx/scrolwin.h>

#include <map>

class wxSpinEvent;

/// What the editor's pages have in common: one working copy of the engine's settings, and the handlers that put
/// every change of a control into it. A page only shows the copy: a value that its control can't show stays as it is.
class abstract_panel : public wxScrolledWindow
{
public:
    /// Which controls `refresh_from_values` sets. Only `tab_quality_video` tells them apart.
    enum UpdateCode
    {
        UPDATE_ALL = 2000,
        UPDATE_QUALITY,
        UPDATE_RESOLUTION,
        UPDATE_WATER,
    };

    static inline std::map<wxString, int> int_values;
    static inline std::map<wxString, float> float_values;
    /// The player has changed something that is not saved yet.
    static inline bool changes_pending = false;

    /// From the engine's configuration, and into it. A failure is shown in a box.
    static bool load_values();
    static bool save_values();
    static void reset_values();

    virtual void refresh_from_values(UpdateCode code) = 0;

protected:
    abstract_panel(wxWindow* parent, wxWindowID id);

    virtual void on_choice_changed(wxCommandEvent& event);

    /// The last step of a page's constructor. What doesn't fit into the window is scrolled.
    void SetContent(wxSizer* content);

    template <typename Window>
    Window& GetControl(int id) const
    {
        return dynamic_cast<Window&>(*FindWindow(id));
    }

    void ShowCheckBoxes(Controls controls);
    /// Those that the page has.
    void ShowSliders(Controls controls);
    /// A value that no button stands for changes none.
    void ShowRadioButtons(Controls buttons, std::span<const int> values);

private:
    /// A control that moves away below the mouse would lose the click.
    bool ShouldScrollToChildOnFocus(wxWindow*) override { return IsFromKey(); }

    void on_slider_changed(wxCommandEvent& event);
    void on_checkbox_clicked(wxCommandEvent& event);
    void on_radio_selected(wxCommandEvent& event);
    void on_spin_changed(wxSpinEvent& event);
    void on_text_changed(wxCommandEvent& event);
};
