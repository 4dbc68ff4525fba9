/*
 * Does the slow work for the online map list on threads of its own: one reads the cache, the other
 * brings the list in line with the site and then fetches missing minimaps one by one. The form and
 * its vector are touched only inside OnMain, whose functions use the thread's local variables by
 * reference. Files, requests and the decoding of pictures stay outside it, so that the window
 * keeps responding.
 */
#include "moxwell/downloads/online_maps_threads.h"

#include "moxwell/downloads/online_map.h"
#include "moxwell/downloads/online_maps_form.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/split.h"
#include "moxwell/misc/text.h"
#include "moxwell/misc/web_request.h"

namespace
{
// 16 * 1,048,576 = 16,777,216 bytes, for the list as well as for each minimap.
constexpr std::uint64_t largest_answer = 16 << 20;

// No value means that the page held no list, which differs from a list without entries: that one
// would remove all maps.
std::optional<std::vector<wxString>> ReadEntries(const wxString& file)
try
{
    return CreateMapListFromHtml(SplitAtChar(ReadTextFile(file), '\n'), SiteUrl(Endpoints::ContentSite));
}
catch (const std::runtime_error&)
{
    return {};
}
} // namespace

wxString OnlineMapsCacheFolder()
{
    return ProgramFile("lobby/cache/online");
}

void TReadCacheThrd::Execute()
{
    const wxString folder = OnlineMapsCacheFolder();
    // Doesn't return: the loop then finds nothing, and the code at the end still lowers
    // ReadingCache, without which no update could start.
    if (!wxDirExists(folder))
        MessageDlgThread("Error reading cached \"online maps\" - cache folder does not exist!", MessageKind::Error);

    std::vector<std::shared_ptr<TOnlineMap>> maps;
    // The size is also the next number to read: 0, 1, 2 and so on until an entry is missing.
    while (const auto map = TestDestroy() ? nullptr : TOnlineMap::FromCache(folder, maps.size()))
        maps.push_back(map);
    if (TestDestroy())
        return;

    OnMain(
        [&]
        {
            // Before the sorting, because that calls ShowMaps, which looks at the flag.
            OnlineMapsForm->ReadingCache = false;
            OnlineMapsForm->OnlineMaps = std::move(maps);
            OnlineMapsForm->SortMapsByName();
            OnlineMapsForm->ShowStatus("Done reading cache.");
        });
}

void TUpdateThrd::Execute()
{
    // A method of its own, so that each of its early returns still leads to the lowering of
    // Updating.
    Update();
    OnMain(
        []
        {
            OnlineMapsForm->Updating = false;
            OnlineMapsForm->SortMapsByName();
        });
}

void TUpdateThrd::Update()
{
    OnMain([] { OnlineMapsForm->ClearCache(); });
    ShowStatus("Retrieving map list ...");
    const wxString page = ProgramFile("lobby/var/maplist_temp.dat");
    if (!Fetch(SiteUrl(Endpoints::ContentSite, "/maplist.html"), page, "Error retrieving map list!").Succeeded())
        return;
    const auto entries = ReadEntries(page);
    if (!entries)
        return ShowStatus("Error while parsing map html file!");

    // A copy of the pointers, so that this thread can go through the maps without holding on to
    // the form's vector.
    const auto without_minimap = OnMain(
        [&]
        {
            TakeEntries(*entries);
            auto maps = OnlineMapsForm->OnlineMaps;
            std::erase_if(maps, std::mem_fn(&TOnlineMap::IsMinimapLoaded));
            return maps;
        });
    for (const auto& map : without_minimap)
        if (!FetchMinimap(map))
            return;
}

// With A and B in the list and B and C on offer, B is crossed off and stays, A goes, and C is left
// to be added. A map with any changed text counts as a new one and loses its minimap. Runs on the
// main thread.
void TUpdateThrd::TakeEntries(const std::vector<wxString>& entries)
{
    std::set<wxString> offered(entries.begin(), entries.end());
    // From the end, since each removal moves the later maps.
    for (int index = static_cast<int>(OnlineMapsForm->OnlineMaps.size()) - 1; index >= 0; --index)
        if (!offered.erase(OnlineMapsForm->OnlineMaps[index]->ToPageEntry()))
            OnlineMapsForm->RemoveOnlineMap(index);
    for (const wxString& entry : entries)
        if (const auto map = offered.erase(entry) ? TOnlineMap::FromPageEntry(entry) : nullptr)
            OnlineMapsForm->AddOnlineMap(map);
}

bool TUpdateThrd::FetchMinimap(const std::shared_ptr<TOnlineMap>& map)
{
    // A map's texts never change, and may be read here.
    if (map->MinimapURL == "http://")
    {
        ShowStatus(map->Name + " has been skipped.");
        return true;
    }

    ShowStatus("Downloading minimap for " + map->Name + "...");
    const wxString file = ProgramFile("lobby/var/minimap_temp.dat");
    const HttpResponse response = Fetch(FixURL(map->MinimapURL), file, "Error retrieving minimap images!");
    if (!response.Succeeded())
        return response.status != 0;

    // Decoded here: a picture may be huge.
    TOnlineMap pictured;
    pictured.SetMinimap(ReadFile2(file));
    OnMain(
        [&]
        {
            // wxImage shares its data through a count that isn't atomic. The exchange leaves
            // `pictured` empty, so its end on this thread doesn't touch the picture that the form
            // now draws.
            map->Minimap = std::exchange(pictured.Minimap, {});
            map->MinimapBytes = std::move(pictured.MinimapBytes);
            OnlineMapsForm->ShowMaps();
        });
    return true;
}

HttpResponse TUpdateThrd::Fetch(const wxString& url, const wxString& file, const wxString& no_answer)
{
    HttpRequest request = OnMain([&] { return MakeWebRequest(url); });
    request.target_file = file;
    request.maximum_size = largest_answer;
    const HttpResponse response = HttpSend(request, StopToken());
    ShowStatus(response.Succeeded()     ? "Done."
               : response.status >= 400 ? wxString::Format("Failed : %d %s", response.status, response.reason)
                                        : no_answer);
    return response;
}

void TUpdateThrd::ShowStatus(const wxString& text)
{
    OnMain([&] { OnlineMapsForm->ShowStatus(text); });
}
