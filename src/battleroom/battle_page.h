#pragma once

#include <wx/scrolwin.h>

/// A page that shows a battle. The battle may end while the player is answering one of the page's questions: the page
/// then lives on, out of sight, until its handlers have returned. None of its controls and menu items reaches a handler
/// any more, so what is left to a page is to ask `IsCutOff` after each question, and in `Update`.
class BattlePage : public wxScrolledWindow
{
public:
    /// The battle and its members may be deleted: they must not be touched.
    bool IsCutOff() const { return m_is_cut_off; }

    /// Lets go of the battle at once, and destroys the page when that is safe. Its owner takes it out of the notebook.
    void CutOff();

protected:
    /// Scrolls both ways, and is a pane of the main window under this caption.
    BattlePage(wxWindow* parent, const wxString& pane_caption);

    /// Takes the battle from the controls that hold it themselves.
    virtual void OnCutOff() {}

private:
    bool m_is_cut_off = false;
};
