/*
 * Gives the pages of a battle their scrolling and their pane, and fixes the order in which they
 * part from it.
 */
#include "battleroom/battle_page.h"

#include "common/steady_app.h"
#include "controls/aui_manager.h"

BattlePage::BattlePage(wxWindow* parent, const wxString& pane_caption)
    : wxScrolledWindow(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxHSCROLL | wxVSCROLL | wxTAB_TRAVERSAL)
{
    SetScrollRate(3, 3);
    RegisterPane(*this, pane_caption);
}

void BattlePage::CutOff()
{
    // Set first, so that code reached from `OnCutOff` already finds the page cut off.
    m_is_cut_off = true;
    OnCutOff();
    SteadyApp::DestroyAfterHandlers(*this);
}
