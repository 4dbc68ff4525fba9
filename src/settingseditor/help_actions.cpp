/*
 * Carries out the entries of the help menu: two open a dialog, two open a page of the website.
 * Both dialogs take their parent from `GetSettingsMessageBoxParent`.
 */
#include "settingseditor/help_actions.h"

#include "controls/credits_dialog.h"
#include "controls/message_box.h"
#include "controls/web_pages.h"

#include <wx/aboutdlg.h>
#include <wx/generic/aboutdlgg.h>

void showAboutBox()
{
    wxAboutDialogInfo info;
    info.SetName("Tavisk");
    info.SetVersion("0.2.1");
    info.SetDescription(_("Tavisk is a graphical frontend to the Settings of the Orvel engine"));
    info.SetCopyright("(C) The Quennet developers");
    info.SetIcon(GetMessageBoxIcon(OWNER_SETTINGS_EDITOR));
    // The generic box is asked for by name, because `wxAboutBox` may choose the platform's own
    // dialog instead.
    wxGenericAboutBox(info, GetSettingsMessageBoxParent());
}

void showCredits()
{
    CreditsDialog dialog(GetSettingsMessageBoxParent(), _("Credits"), OWNER_SETTINGS_EDITOR);
    dialog.AddCredit(_("The author of Pandrel"), _("wrote Pandrel, from which Tavisk grew"));
    dialog.AddCredit(_("The Quennet project"),
                     _("took the editor in, and gave code to reuse, infrastructure and help in general"));
    dialog.AddCredit(_("everyone reporting bugs/suggestions"), "");
    // This returns when the dialog is closed, so the dialog can live on the stack.
    dialog.ShowModal();
}

void openContactPage()
{
    openUrl(WebsiteAddress("/wiki/Contact"));
}

void openBugReportPage()
{
    openUrl(WebsiteAddress("/newticket?component=tavisk&owner=tavisk"));
}
