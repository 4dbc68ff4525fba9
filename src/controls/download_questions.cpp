/*
 * Asks a yes-or-no question about a missing map or game and hands hash and name to the Ui if the
 * answer is yes. Both offers share the dialog in AskToDownload and differ in caption and download.
 */
#include "controls/download_questions.h"

#include "battle/ibattle.h"
#include "controls/message_box.h"
#include "ui/ui.h"

#include <wx/intl.h>

namespace
{
bool AskToDownload(const wxString& caption, const wxString& need)
{
    const wxString offer =
        _("Should i try to download it for you?\nYou can see the progress in the \"Download Manager\" tab.");
    return ShowModalMessageBox(OWNER_LOBBY, need + offer, caption, wxYES_NO | wxICON_QUESTION) == wxYES;
}
} // namespace

void OfferMapDownload(Ui& ui, const IBattle& battle, const wxString& need)
{
    // Copied before the question, as the battle must not be touched after it.
    const wxString hash = battle.GetHostMapHash();
    const wxString name = battle.GetHostMapName();
    if (AskToDownload(_("Map not available"), need))
        ui.DownloadMap(hash, name);
}

void OfferModDownload(Ui& ui, const IBattle& battle, const wxString& need)
{
    const wxString hash = battle.GetHostModHash();
    const wxString name = battle.GetHostModName();
    if (AskToDownload(_("Mod not available"), need))
        ui.DownloadMod(hash, name);
}
