#include "moxwell/hosting/host_info_form.h"

#include "moxwell/forms/layout.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/system.h"

THostInfoForm::THostInfoForm() : Form("HostInfoForm", "Help", wxDefaultSize, fixed)
{
    const auto link = [this](const wxString& name, const wxString& caption, const wxString& path)
    {
        return Narrow(
            NewLink(this, name, caption, [path] { OpenURLInDefaultBrowser(SiteUrl(Endpoints::Website, path)); }));
    };

    SetContent(
        this,
        Column({NewBoldLabel(this, "TitleLabel", "Important notes if you are hosting for the first time:"),
                NewParagraph(this, "RouterLabel",
                             "* If you are behind a router, you must forward the port you specified in the host battle "
                             "dialog before hosting a game."),
                NewParagraph(this, "FirewallLabel",
                             "* if you are behind a firewall, make sure it doesn't block Moxwell.exe or orvel.exe "
                             "before launching game."),
                NewParagraph(this, "FAQLabel",
                             "* Consider reading FAQ page at official Orvel web site if you can't resolve your hosting "
                             "problems (see link bellow)."),
                link("RouterLink", "How do I configure my router?", "/routers.htm"),
                link("FAQLink", "Frequently asked questions", "/wiki/FAQ"),
                Row({Spring(), NewButton(this, "CloseButton", "Close", [this] { Close(); })})},
               layout_margin));
}
