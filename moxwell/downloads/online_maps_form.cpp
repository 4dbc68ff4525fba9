/*
 * Shows the maps of the content site and starts the threads that fill the list. A row's number is
 * its index in OnlineMaps, so whatever changes that vector has to call ShowMaps before the tree
 * draws or reports a click again. ReadingCache and Updating keep the two threads apart: they are
 * raised here before a thread starts, and the thread lowers them on the main thread when it hands
 * over its result. Downloads go on to HttpGetForm.
 */
#include "moxwell/downloads/online_maps_form.h"

#include "base/safe_text.h"
#include "common/resource_pictures.h"
#include "moxwell/content/utility.h"
#include "moxwell/downloads/http_get_form.h"
#include "moxwell/downloads/online_map.h"
#include "moxwell/downloads/online_maps_threads.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/system.h"

#include <wx/dir.h>

namespace
{
// These are the column numbers that the tree passes to its callbacks, so they must follow the
// order of the columns in the constructor.
enum MapColumn
{
    PictureColumn,
    NameColumn,
    ButtonColumn,
};

constexpr int side = TOnlineMap::minimap_side;

// Compares without endings, since the site's "Foo.sd7" may be installed as "Foo.smf". Upper and
// lower case count as different.
bool IsInstalled(const TOnlineMap& map)
{
    const wxString name = WithoutEnding(map.GetFileName());
    return std::ranges::any_of(MapList, [&](const wxString& installed) { return WithoutEnding(installed) == name; });
}

wxBitmap GetPicture(const TOnlineMap& map)
{
    // Only the substitute is scaled; a loaded minimap was already cut to this size by SetMinimap.
    return map.IsMinimapLoaded()
               ? map.Minimap
               : ResourceBitmap("moxwell/no_map.png").ConvertToImage().Scale(side, side, wxIMAGE_QUALITY_HIGH);
}

/// The site's texts are no addresses for mail or files.
void OpenWebPage(const wxString& url)
{
    if (url.Lower().StartsWith("http://") || url.Lower().StartsWith("https://"))
        OpenURLInDefaultBrowser(url);
}
} // namespace

TOnlineMapsForm::TOnlineMapsForm() : Form("OnlineMapsForm", "Online map list", {560, 600})
{
    Move(10, 10);

    // 100 + 20 = 120 pixels for the picture's column and, below, for the height of a row.
    MapsList = new VirtualDrawTree(this, "MapsList", {{"", side + 20}, {"", 120, true}, {"", 120}},
                                   VirtualDrawTree::no_header);
    MapsList->SetRowHeight(side + 20);
    MapsList->OnDrawCell = [this](ListCell& cell) { DrawCell(cell); };
    MapsList->OnGetHint = [this](int row, int column, int)
    { return column == PictureColumn ? OnlineMaps[row]->PageURL : wxString(); };
    MapsList->OnCellClick = [this](int row, int column, int)
    {
        if (column == PictureColumn)
            OpenWebPage(OnlineMaps[row]->PageURL);
        else if (column == ButtonColumn)
            DownloadButtonClick(row);
    };
    MapsList->OnDblClick = [this](int row, int column)
    {
        // A single click already acts in these two columns. Without the test a double click on the
        // button would ask for the download once more.
        if (column != PictureColumn && column != ButtonColumn)
            DownloadButtonClick(row);
    };

    auto* status = NewLabel(this, "StatusTitleLabel", "Status:");
    StatusLabel = NewLabel(this, "StatusLabel", "", wxST_ELLIPSIZE_END | wxST_NO_AUTORESIZE);
    // Lets the label shrink and shorten its text, so that a long map name in the status doesn't
    // widen the window.
    StatusLabel->SetMinSize({1, wxDefaultCoord});
    auto* link = NewLink(this, "MapsPageLabel", "Click here to go to maps page",
                         [] { OpenWebPage(SiteUrl(Endpoints::ContentSite, "/files.php?subcategory_id=2")); });
    auto* update = NewButton(this, "UpdateButton", "Update", [this] { UpdateButtonClick(); });
    auto* clear = NewButton(this, "ClearCacheButton", "Clear cache", [this] { ClearCacheButtonClick(); });
    auto* close = NewButton(this, "CloseButton", "Close", [this] { Close(); });
    SetContent(this,
               Column({Grow(MapsList), Row({status, Grow(StatusLabel)}), Row({update, clear, link, Spring(), close})}));

    m_shown_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { OfferFirstUpdate(); });
}

void TOnlineMapsForm::DrawCell(ListCell& cell) const
{
    const TOnlineMap& map = *OnlineMaps[cell.row];
    if (cell.column == PictureColumn)
    {
        cell.Skip(6);
        cell.DrawPicture(GetPicture(map));
    }
    else if (cell.column == NameColumn)
    {
        // Installed comes first: such a map is green even if its file is no archive.
        if (IsInstalled(map))
            cell.SetTextColour({0, 128, 0});
        else if (!map.URL.EndsWith("sdz") && !map.URL.EndsWith("sd7"))
            cell.SetTextColour({255, 200, 0});
        cell.dc.SetFont(wxFontInfo(GetFont().GetFractionalPointSize()).Family(wxFONTFAMILY_TELETYPE));
        cell.DrawText(OneLine(map.Name));
    }
    else
    {
        // The button is only painted, 100 pixels wide and two lines high. OnCellClick asks for
        // nothing but the column, so a click beside it in the same cell counts as well.
        const wxRect button = wxRect(0, 0, side, GetCharHeight() * 2).CentreIn(cell.rect);
        ListCell(*MapsList, cell.dc, button, cell.row, cell.column, false, {}).DrawButton("Download");
    }
}

// The hint for an empty list depends on both flags, so this is also needed after one of them has
// changed, and the flag has to be set first.
void TOnlineMapsForm::ShowMaps()
{
    MapsList->SetRows(OnlineMaps);
    MapsList->SetEmptyText(
        ReadingCache || Updating ? "" : "No map list found. Click on the \"Update\" button to download the map list.");
}

void TOnlineMapsForm::ShowStatus(const wxString& text)
{
    // Map names and the server's reasons come in here, and the label has room for one line.
    SetCaption(StatusLabel, OneLine(text));
}

void TOnlineMapsForm::FormShow()
{
    m_is_just_shown = true;
}

void TOnlineMapsForm::FormActivate()
{
    // One that has been downloaded is green now.
    MapsList->RefreshRows();
    // Asked any earlier, the question would belong to another window, and pull that over this one.
    if (std::exchange(m_is_just_shown, false))
        m_shown_timer.StartOnce(100);
}

void TOnlineMapsForm::OfferFirstUpdate()
{
    // Much may have happened since the timer was started, so everything is tested again here.
    if (IsShown() && !ReadingCache && !Updating && OnlineMaps.empty() &&
        Confirm("Your \"online map list\" is empty. Do you wish to update it now?"))
        UpdateButtonClick();
}

// Appends without sorting; whoever adds maps calls SortMapsByName at the end.
void TOnlineMapsForm::AddOnlineMap(std::shared_ptr<TOnlineMap> map)
{
    OnlineMaps.push_back(std::move(map));
    ShowMaps();
}

// The index must exist. All later maps move down by one, so a loop that removes several has to run
// from the end.
void TOnlineMapsForm::RemoveOnlineMap(int index)
{
    OnlineMaps.erase(OnlineMaps.begin() + index);
    ShowMaps();
}

void TOnlineMapsForm::FreeAllOnlineMaps()
{
    OnlineMaps.clear();
    ShowMaps();
}

void TOnlineMapsForm::SortMapsByName()
{
    // Stable, so maps whose names differ only in case keep their order.
    std::ranges::stable_sort(OnlineMaps,
                             [](const auto& one, const auto& other) { return one->Name.CmpNoCase(other->Name) < 0; });
    ShowMaps();
}

// The name needs an ending of three letters, as four characters are cut off blindly: "Foo.smf"
// finds "Foo.sd7", while a bare "Foobar" would look for "Fo".
int TOnlineMapsForm::DoesOnlineMapExist(const wxString& file_name) const
{
    const auto found = std::ranges::find(OnlineMaps, WithoutEnding(file_name),
                                         [](const auto& map) { return WithoutEnding(map->GetFileName()); });
    return found == OnlineMaps.end() ? -1 : static_cast<int>(found - OnlineMaps.begin());
}

void TOnlineMapsForm::ScrollToMap(int index)
{
    MapsList->ScrollToRow(index);
}

void TOnlineMapsForm::ReadCache()
{
    // Raised before ShowMaps, which would otherwise claim that no list was found. TReadCacheThrd
    // lowers it.
    ReadingCache = true;
    ShowStatus("Reading cache ...");
    ShowMaps();
    StartThread<TReadCacheThrd>();
}

void TOnlineMapsForm::SaveOnlineMapsToCache(const wxString& folder) const
{
    if (!wxDirExists(folder))
    {
        MessageDlg("Error caching \"online maps\" - cache folder does not exist!", MessageKind::Error);
        return;
    }
    // The numbers run from 0 without a gap, because reading stops at the first number that has no
    // entry.
    for (size_t number = 0; number < OnlineMaps.size(); ++number)
        OnlineMaps[number]->SaveToCache(folder, number);
}

// Removes the files only; the maps in memory stay. An update relies on this to keep the minimaps
// it already has.
void TOnlineMapsForm::ClearCache()
{
    const wxString folder = OnlineMapsCacheFolder();
    if (!wxDirExists(folder))
    {
        MessageDlg("Unable to clear cache - cache folder does not exist!", MessageKind::Error);
        return;
    }
    // wxWidgets logs each file that it can't remove, and the log would show a box. Such files are
    // simply left.
    const wxLogNull no_box;
    wxArrayString files;
    // Without wxDIR_DIRS the search doesn't go into subfolders.
    wxDir::GetAllFiles(folder, &files, {}, wxDIR_FILES);
    for (const wxString& file : files)
        wxRemoveFile(file);
}

void TOnlineMapsForm::UpdateButtonClick()
{
    // The cache reader replaces the whole vector when it is done, and would throw away what an
    // update had put there.
    if (ReadingCache)
    {
        MessageDlg("Unable to start update - caching in progress. Please retry in a second or so.\n"
                   "If the update still won't start, please report this to " +
                       CrashReportAddress(),
                   MessageKind::Warning);
    }
    else if (std::exchange(Updating, true))
    {
        MessageDlg("Update already in progress!", MessageKind::Information);
    }
    else
    {
        ShowMaps();
        StartThread<TUpdateThrd>();
    }
}

void TOnlineMapsForm::ClearCacheButtonClick()
{
    // Both threads work with these files, and either would fill the list again afterwards.
    if (Updating || ReadingCache)
    {
        MessageDlg("Can't clear cache while update is in progress!", MessageKind::Warning);
        return;
    }
    FreeAllOnlineMaps();
    ClearCache();
}

void TOnlineMapsForm::DownloadButtonClick(int index)
{
    // A pointer of its own keeps the map alive while the questions are open, when an update may
    // remove it from the list. at() throws for an index that doesn't exist.
    const std::shared_ptr<const TOnlineMap> map = OnlineMaps.at(index);
    if (IsInstalled(*map) &&
        !Confirm("It seems you already have this map. Are you sure you wish to download it again?"))
        return;
    if (!map->IsArchive() && !Confirm("This map is not a .sd7/.sdz file, are you sure you wish to download it? "
                                      "(You will have to manually decompress it if you choose yes)"))
        return;
    // No option is set, so the file is neither opened nor installed. Its name comes from the
    // site's address and therefore passes through SafeFileName before it becomes part of a path.
    HttpGetForm->OnStartDownloadMessage({map->URL, "maps\\" + SafeFileName(map->GetFileName())});
}
