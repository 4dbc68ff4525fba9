#pragma once

#include "moxwell/preferences/stored_values.h"

#include <wx/timer.h>

#include <optional>

/// Brings a stored rectangle back on a screen of this size.
wxRect FixFormBounds(wxRect bounds, const wxSize& screen);

/// The place of a window as the registry has it: the rectangle that it has while it is not maximised, and its state.
class StoredPlace
{
public:
    /// Made at the first call, and goes with the window.
    static StoredPlace& Of(wxTopLevelWindow& window);

    explicit StoredPlace(wxTopLevelWindow& window);
    ~StoredPlace();
    StoredPlace(const StoredPlace&) = delete;
    StoredPlace& operator=(const StoredPlace&) = delete;

    // What these read takes effect with `ApplyBounds` and `ApplyState`.

    /// "Left" and "Top".
    std::vector<StoredValue> PositionValues();
    /// "Width" and "Height".
    std::vector<StoredValue> SizeValues();
    StoredValue StateValue();

    void ApplyBounds();
    /// Only the main window opens minimised: the others are shown because the player needs them.
    void ApplyState();

private:
    void OnMoveOrSize(wxEvent& event);
    void OnShow(wxShowEvent& event);
    void NoteBounds();
    void Note();

    wxTopLevelWindow& m_window;
    std::optional<int> m_left;
    std::optional<int> m_top;
    wxSize m_size;
    int m_state;
    /// The desktop tells the size of a maximised window before it tells that it is maximised.
    wxTimer m_settle_timer;
};
