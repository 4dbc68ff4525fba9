/*
 * Turns the skin's templates into the pages that the browser shows. LoadMenu fills in the
 * placeholders for the page's kind, then colours and stored values, writes the result beside the
 * template and sends the browser there. It also notes the path as one the browser may open and
 * adds the page to the history, from which reloading and going back take their file and kind. The
 * minimap is a separate picture, saved into the same folders before a page needs it.
 */
#include "moxwell/singleplayer/menu_form.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/browser/web_browser_wrapper.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/misc/files.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/singleplayer/menu_error.h"
#include "moxwell/singleplayer/skirmish_page.h"

#include <wx/file.h>

namespace
{
const wxString generated_page = "temp654dsq.html";
const wxString minimap_file = "minimap.bmp";

MenuError CannotCreate(const wxString& path)
{
    return MenuError("Cannot create file \"" + path + "\".");
}

/// Nothing is lost with such a file, so the player doesn't wait for the disk as with `SaveFile`.
void WriteScratchFile(const wxString& path, const std::string& bytes)
{
    wxFile file;
    // A short write, as on a full disk, counts as a failure too.
    if (!file.Create(path, true) || file.Write(bytes.data(), bytes.size()) != bytes.size() || !file.Close())
        throw CannotCreate(path);
}

/// One "skinItem.html" with "[skinId]" and "[skinName]" for each name, if `thing` is "skin".
wxString NamesText(const wxString& thing, const std::vector<wxString>& names, PageTemplates& templates)
{
    // The ids are places counted from 0, which links such as "lobby:selectmod:2" bring back. Names
    // are escaped, since they come from files and may hold characters that mean something in HTML.
    wxString text;
    for (std::size_t i = 0; i < names.size(); ++i)
    {
        text += templates.Fill(thing + "Item.html",
                               {{thing + "Id", std::to_string(i)}, {thing + "Name", EscapeHtml(names[i])}});
    }
    return text;
}

std::vector<Placeholder> MainPlaceholders(const std::vector<wxString>& skins, PageTemplates& templates)
{
    const auto is_preferred = [](const wxString& skin)
    { return CurrentPreferences.SPTheme.IsSameAs(skin + ".ssk", false); };
    // The names lack the ending that the preference has. If the third skin is the preferred one
    // this gives 2, and -1 if none is.
    const auto selected = std::ranges::find_if(skins, is_preferred);
    return {{"SKINLIST", NamesText("skin", skins, templates)},
            {"SelectedSKIN", std::to_string(selected == skins.end() ? -1 : selected - skins.begin())},
            {"MODLIST", NamesText("mod", ModList.Names(), templates)}};
}

/// `thing` is "campaign" or "mission".
Placeholder CampaignsPlaceholder(const wxString& thing, const std::vector<TCampaign>& campaigns,
                                 PageTemplates& templates)
{
    wxString text;
    for (std::size_t i = 0; i < campaigns.size(); ++i)
    {
        // Entries of the other sort are skipped but still counted. With a campaign, a mission and
        // a campaign, the campaigns get the ids 0 and 2, which are their places in the whole list.
        if (campaigns[i].IsCampaign != (thing == "campaign"))
            continue;
        text += templates.Fill(thing + "Item.html", {{thing + "Id", std::to_string(i)},
                                                     {thing + "Name", EscapeHtml(campaigns[i].Name)},
                                                     {thing + "Description", EscapeHtml(campaigns[i].Description)}});
    }
    return {thing + "List", text};
}

std::vector<Placeholder> CommonPlaceholders(const wxString& engine_version, PageKind kind)
{
    std::vector<Placeholder> placeholders{{"OrvelVersion", EscapeHtml(engine_version)}};
    if (kind == PageKind::Main)
        return placeholders;
    placeholders.push_back({"SelectedModId", std::to_string(ModList.IndexOf(BattleForm->CurrentModName))});
    placeholders.push_back({"SelectedModName", EscapeHtml(BattleForm->CurrentModName)});
    return placeholders;
}
} // namespace

void TMenuForm::LoadMenu(const wxString& file, PageKind kind)
{
    // The copy is needed: ReloadPage passes a reference into PageHistory, whose elements may move
    // when the page is added below.
    const TBrowsePage page{file, kind};
    // A missing template throws here, before a file is written or the history changes.
    wxString text = FillTemplate(FillPage(page), ColorPlaceholders());
    // Errors in stored values don't stop the page. They are kept and shown once it is on its way.
    const std::optional<wxString> errors[] = {MenuParams.FillInto(text, "LOBBY:LOADPARAM", page.file),
                                              MenuSettings.FillInto(text, "LOBBY:LOADSETTINGS", page.file)};
    // The browser reads a page of the same name anew, but not a picture.
    text.Replace(minimap_file, wxString::Format("%s?%d", minimap_file, m_minimap_count));

    // The result stands in the template's own folder, so relative links to pictures and styles
    // still work. For "sub/page.html" that is the folder "sub". A later page from the same folder
    // overwrites it.
    const wxString path = wxPathOnly(SkinFile(PageFolder(), page.file)) + '/' + generated_page;
    WriteScratchFile(path, PageBytes(WithoutNetwork(text)));
    // The path must be known before the browser is sent there, or
    // htmlBrowserControlBeforeNavigate2 would cancel the navigation.
    m_generated_pages.insert(path.Lower());
    PageHistory.push_back(page);
    htmlBrowser->NavigateToLocalFile(path);

    for (const std::optional<wxString>& error : errors)
    {
        if (error)
            MessageDlg(*error, MessageKind::Error);
    }
}

wxString TMenuForm::PageFolder() const
{
    return UseModSkin ? m_folders.ModSkinFolder() : m_folders.SkinFolder();
}

wxString TMenuForm::FillPage(const TBrowsePage& page) const
{
    // The same object serves the page and the items within it, so both come from one folder.
    PageTemplates templates(PageFolder());
    // What pages have in common is filled in first; the kind then adds its own, and a game's main
    // page needs no more.
    const wxString text = templates.Fill(page.file, CommonPlaceholders(m_engine_version, page.kind));
    switch (page.kind)
    {
    case PageKind::Main:
        return FillTemplate(text, MainPlaceholders(m_skins, templates));
    case PageKind::Mod:
        break;
    case PageKind::CampaignList:
        return FillTemplate(text, {CampaignsPlaceholder("campaign", m_campaigns, templates)});
    case PageKind::MissionList:
        return FillTemplate(text, {CampaignsPlaceholder("mission", m_campaigns, templates)});
    case PageKind::Campaign:
    case PageKind::Mission:
        return FillCampaignPage(text, page.kind, templates);
    case PageKind::Skirmish:
        return FillTemplate(text, SkirmishPlaceholders(m_skirmish, templates));
    case PageKind::Message:
        return FillTemplate(text, {{"MSG", EscapeHtml(m_message)}});
    }
    return text;
}

wxString TMenuForm::FillCampaignPage(const wxString& page, PageKind kind, PageTemplates& templates) const
{
    // The history may lead back to a campaign of another game.
    if (!m_current_campaign)
        throw MenuError("No campaign is selected.");
    const TCampaign& campaign = m_campaigns[*m_current_campaign];
    std::vector<Placeholder> names = CommonPlaceholders(m_engine_version, kind);
    names.push_back({"CampaignId", std::to_string(*m_current_campaign)});
    names.push_back({"CampaignName", EscapeHtml(campaign.Name)});
    // The names go in before the campaign's own templates, so text that those bring in isn't
    // searched for the names in this call.
    const wxString content = FillTemplate(FillTemplate(page, names), campaign.Templates);
    if (!campaign.Incrusted)
        return content;
    // The finished page becomes one more placeholder of the skin's frame page, which gets the same
    // names as the page did.
    names.push_back({"CampaignContent", content});
    return templates.Fill(kind == PageKind::Campaign ? "defaultCampaignSkin.html" : "defaultMissionSkin.html", names);
}

void TMenuForm::ReloadPage()
{
    LoadMenu(PageHistory.back().file, PageHistory.back().kind);
}

void TMenuForm::GoBack()
{
    if (PageHistory.size() < 2)
        return;
    // A copy again, as LoadMenu adds to the history. With the pages A and B it loads A, the
    // history becomes A, B, A, and cutting two leaves A.
    const TBrowsePage before = PageHistory.end()[-2];
    LoadMenu(before.file, before.kind);
    // Only now: a page that fails leaves the history as it was.
    PageHistory.resize(PageHistory.size() - 2);
}

void TMenuForm::SaveMinimap()
{
    wxImage picture = DrawSkirmishMinimap(m_marker_size).ConvertToImage();
    // The picture is stored opaque.
    if (picture.HasAlpha())
        picture.ClearAlpha();
    // LoadMenu puts this number behind the picture's name, as in "minimap.bmp?3", so each saving
    // gives the browser a new address to read.
    ++m_minimap_count;
    const auto save_in = [&](const wxString& folder)
    {
        // The name is put straight behind the folder, which therefore has to end with a separator.
        if (!picture.SaveFile(folder + minimap_file, wxBITMAP_TYPE_BMP))
            throw CannotCreate(folder + minimap_file);
    };
    save_in(m_folders.SkinFolder());
    // The skin's own pages have been copied there, too.
    if (UseModSkin)
        save_in(m_folders.ModSkinFolder());
}
