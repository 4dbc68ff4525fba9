/*
 * Serves map facts and pictures to the windows, either at once or through a worker thread that
 * reports to registered receivers. Pictures in their own size go through GetCachedImage, which
 * works for the three kinds with a suffix and a pointer to the library's reader. Scaled versions
 * are made from those, and only small minimaps are kept after scaling. A picture of one pixel
 * stands for one that can't be had, so code that scales tests for sides below 2 first. The worker
 * is created on first use.
 */
#include "content/orvel_garvik.h"

#include "base/checks.h"
#include "base/make_fit.h"
#include "base/safe_text.h"
#include "common/decode_picture.h"
#include "content/async_requests.h"
#include "content/cache_files.h"
#include "content/orvel_garvik_lib.h"

#include <vector>

// Facts and pictures of maps: from memory, else from the cache folder, else from the library. No lock is held from one
// of these steps to the next, so the window never waits in memory for what the worker reads elsewhere.

namespace
{
/// What the windows show for a picture that can't be had.
wxImage NoImage()
{
    return wxImage(1, 1);
}

/// The picture in the largest size of these proportions that fits into the bounds.
wxImage Fit(const wxImage& image, const wxSize& proportions, const wxSize& bounds)
{
    // Without room there is no size to scale to. The image returned then isn't valid, so callers
    // need IsOk() before they use it.
    if (bounds.x <= 0 || bounds.y <= 0)
        return wxImage();
    wxSize size = MakeFit(proportions, bounds);
    // Of a long and narrow map something stays to be seen.
    size.IncTo(wxSize(1, 1));
    return size == image.GetSize() ? image : image.Scale(size.x, size.y);
}

wxString SizeText(const wxString& mapname, int width, int height)
{
    return wxString::Format("%s size: %dx%d", mapname, width, height);
}
} // namespace

// The hash is part of the file name, so a map or game whose content changes gets a new cache file
// instead of the old data. The folder is joined without adding a separator. Without a name or a
// cache folder the path is empty.
wxString OrvelGarvik::GetFileCachePath(const wxString& name, bool is_mod, const wxString& suffix)
{
    const auto content = CurrentContent();
    if (name.empty() || content->cache_dir.empty())
        return "";
    const Table& table = is_mod ? content->mods : content->maps;
    return content->cache_dir + SafeFileName(name + "-" + table.HashOf(name) + suffix);
}

MapInfo OrvelGarvik::GetCachedMapInfo(const wxString& mapname)
{
    MapInfo info;
    if (m_map_infos.TryGet(mapname, info))
        return info;

    const wxString path = GetFileCachePath(mapname, false, ".infoex");
    try
    {
        // An assert_exception from reading the cache file is the signal to ask the library. Other
        // exceptions leave the method.
        info = GetCacheMapInfo(path);
    }
    catch (const assert_exception&)
    {
        // If the library fails, the exception goes to the caller and nothing is remembered, so the
        // next call tries again. GetCachedImage differs in this.
        info = garviklib().GetMapInfoEx(mapname, 1);
        SetCacheMapInfo(path, info);
    }
    m_map_infos.Add(mapname, info);
    return info;
}

GarvikMap OrvelGarvik::GetMapEx(const wxString& mapname)
{
    LOG_ENTRY();
    const int index = GetMapIndex(mapname);
    // An unknown name is treated as an error of the caller, while the version by index answers a
    // bad index with an empty GarvikMap.
    ASSERT_LOGIC(index >= 0, "Map does not exist");
    return GetMapEx(index);
}

GarvikMap OrvelGarvik::GetMapEx(int index)
{
    // Name and hash are taken from the same content, so they fit together even if the current
    // content is replaced meanwhile.
    const auto content = CurrentContent();
    if (index < 0 || index >= static_cast<int>(content->maps.names.size()))
        return {};
    const wxString name = content->maps.names[index];
    return {name, content->maps.HashOf(name), GetCachedMapInfo(name)};
}

wxImage OrvelGarvik::GetCachedImage(const wxString& mapname, const wxString& suffix, ImageReader reader)
{
    wxImage image;
    // The suffix in the key keeps the three pictures of one map apart in the shared m_images.
    if (m_images.TryGet(mapname + suffix, image))
        return image;

    const wxString path = GetFileCachePath(mapname, false, suffix);
    try
    {
        image = GetCacheImage(path);
    }
    catch (const assert_exception&)
    {
        try
        {
            image = (garviklib().*reader)(mapname);
            SetCacheImage(path, image);
        }
        catch (const std::exception&)
        {
            // When the reader fails, the substitute goes only into memory and not into the cache
            // folder.
            image = NoImage();
        }
    }
    // A failure is remembered too: windows read the picture again when they hear that it is ready.
    m_images.Add(mapname + suffix, image);
    return image;
}

wxImage OrvelGarvik::GetMinimap(const wxString& mapname)
{
    LOG_ENTRY(mapname);
    return GetCachedImage(mapname, ".minimap.png", &OrvelGarvikLib::GetMinimap);
}

wxImage OrvelGarvik::GetMetalmap(const wxString& mapname)
{
    LOG_ENTRY(mapname);
    return GetCachedImage(mapname, ".metalmap.png", &OrvelGarvikLib::GetMetalmap);
}

wxImage OrvelGarvik::GetHeightmap(const wxString& mapname)
{
    LOG_ENTRY(mapname);
    return GetCachedImage(mapname, ".heightmap.png", &OrvelGarvikLib::GetHeightmap);
}

wxImage OrvelGarvik::GetMinimap(const wxString& mapname, int width, int height)
{
    LOG_ENTRY(SizeText(mapname, width, height));
    const wxSize bounds(width, height);
    const bool is_thumbnail = width <= 100 && height <= 100;
    wxImage image;
    // A thumbnail fitted earlier already has the proportions of the map, so its own size serves as
    // proportions and no map facts are needed.
    if (is_thumbnail && m_thumbnails.TryGet(mapname, image))
        return Fit(image, image.GetSize(), bounds);

    image = GetMinimap(mapname);
    if (image.GetWidth() >= 2 && image.GetHeight() >= 2)
    {
        // The library gives every minimap as a square.
        try
        {
            // The true proportions come from the map's facts: a map of 16 by 8 within 100 by 100
            // gives 100 by 50. If the facts can't be had, the substitute is shown rather than a
            // distorted map.
            const MapInfo info = GetCachedMapInfo(mapname);
            ASSERT_EXCEPTION(info.width > 0 && info.height > 0, "map without size");
            image = Fit(image, wxSize(info.width, info.height), bounds);
        }
        catch (const std::exception&)
        {
            image = NoImage();
        }
    }
    // Bounds of 0 or less also count as a thumbnail, and Fit answers them with an invalid image.
    // The test keeps that out of the store.
    if (is_thumbnail && image.IsOk())
        m_thumbnails.Add(mapname, image);
    return image;
}

wxImage OrvelGarvik::GetScaledImage(const wxString& mapname, MapImageGetter getter, int width, int height)
{
    const wxImage image = (this->*getter)(mapname);
    // The substitute picture is returned as it is, so that it isn't blown up to the wanted size
    // and can still be recognized.
    if (image.GetWidth() < 2 || image.GetHeight() < 2)
        return image;
    // Metal and height maps are fitted by their own sides, without the map facts that the square
    // minimap needs.
    return Fit(image, image.GetSize(), wxSize(width, height));
}

wxImage OrvelGarvik::GetMetalmap(const wxString& mapname, int width, int height)
{
    LOG_ENTRY(SizeText(mapname, width, height));
    return GetScaledImage(mapname, &IGarvik::GetMetalmap, width, height);
}

wxImage OrvelGarvik::GetHeightmap(const wxString& mapname, int width, int height)
{
    LOG_ENTRY(SizeText(mapname, width, height));
    return GetScaledImage(mapname, &IGarvik::GetHeightmap, width, height);
}

wxImage OrvelGarvik::GetSidePicture(const wxString& modname, const wxString& side_name)
{
    LOG_ENTRY();
    LOG_ENTRY("SideName = \"" + side_name + "\"");
    // The game has to be set first, as the file is then opened by a path that doesn't name the
    // game.
    garviklib().SetCurrentMod(modname);
    const int file = garviklib().OpenFileVFS("SidePics/" + side_name.Upper() + ".bmp");
    ASSERT_EXCEPTION(file, "cannot find side image");
    // A negative size counts as 0, which is reported below, after the file has been closed.
    std::string bytes(std::max(garviklib().FileSizeVFS(file), 0), '\0');
    if (!bytes.empty())
        garviklib().ReadFileVFS(file, bytes.data(), static_cast<int>(bytes.size()));
    garviklib().CloseFileVFS(file);
    ASSERT_EXCEPTION(!bytes.empty(), "side image has size 0");

    wxImage image = DecodePicture(bytes);
    // Bytes that can't be decoded give an invalid image and no exception, unlike a missing or
    // empty file.
    if (!image.IsOk())
        return image;
    // White is the background of these pictures, and nothing else is transparent.
    if (image.HasAlpha())
        image.ClearAlpha();
    image.SetMaskColour(255, 255, 255);
    image.InitAlpha();
    return image;
}

// The test and the creation take no lock, so the first call must not come from two threads at
// once.
WorkerThread& OrvelGarvik::Worker()
{
    if (!m_worker)
    {
        m_worker = std::make_unique<WorkerThread>();
        m_worker->Create();
        // Set before Start, so that the thread has the lowest priority from its first piece of
        // work.
        m_worker->SetPriority(wxPRIORITY_MIN);
        m_worker->Start();
    }
    return *m_worker;
}

void OrvelGarvik::PrefetchMap(const wxString& mapname)
{
    LOG_ENTRY(mapname);
    // One priority is worked out for the map and shared by its three pictures.
    const int priority = PrefetchPriority(mapname);
    Worker().DoWork(new CacheMinimapWorkItem(*this, mapname), priority);
    Worker().DoWork(new CacheMapWorkItem(*this, mapname, &IGarvik::GetMetalmap), priority);
    Worker().DoWork(new CacheMapWorkItem(*this, mapname, &IGarvik::GetHeightmap), priority);
}

int OrvelGarvik::RegisterEvtHandler(wxEvtHandler* handler)
{
    return m_receivers.Register(handler);
}

void OrvelGarvik::UnregisterEvtHandler(int receiver)
{
    m_receivers.Unregister(receiver);
}

namespace
{
// Pictures requested for a receiver share this number, whether whole or scaled. PrefetchMap gets
// its own from PrefetchPriority.
constexpr int image_priority = 100;
constexpr int info_priority = 200;
} // namespace

// The type of getter selects the overload that takes only a name, so callers can write
// &IGarvik::GetMinimap although there is also one with a size.
void OrvelGarvik::QueueMapImageRequest(const wxString& mapname, MapImageGetter getter, int receiver)
{
    Worker().DoWork(new GetMapImageAsyncWorkItem(*this, m_receivers, mapname, receiver, getter), image_priority);
}

void OrvelGarvik::GetMinimapAsync(const wxString& mapname, int receiver)
{
    LOG_ENTRY(mapname);
    QueueMapImageRequest(mapname, &IGarvik::GetMinimap, receiver);
}

void OrvelGarvik::GetMinimapAsync(const wxString& mapname, int width, int height, int receiver)
{
    LOG_ENTRY(SizeText(mapname, width, height));
    // Unlike the metal and height maps, the minimap passes its size on to the worker, so scaling
    // is done there and a small result can land in m_thumbnails.
    Worker().DoWork(
        new GetScaledMapImageAsyncWorkItem(*this, m_receivers, mapname, receiver, width, height, &IGarvik::GetMinimap),
        image_priority);
}

void OrvelGarvik::GetMetalmapAsync(const wxString& mapname, int receiver)
{
    LOG_ENTRY(mapname);
    QueueMapImageRequest(mapname, &IGarvik::GetMetalmap, receiver);
}

// The two below are only scaled when they are fetched: nothing of the size is kept.

void OrvelGarvik::GetMetalmapAsync(const wxString& mapname, int, int, int receiver)
{
    GetMetalmapAsync(mapname, receiver);
}

void OrvelGarvik::GetHeightmapAsync(const wxString& mapname, int receiver)
{
    LOG_ENTRY(mapname);
    QueueMapImageRequest(mapname, &IGarvik::GetHeightmap, receiver);
}

void OrvelGarvik::GetHeightmapAsync(const wxString& mapname, int, int, int receiver)
{
    GetHeightmapAsync(mapname, receiver);
}

void OrvelGarvik::GetMapExAsync(const wxString& mapname, int receiver)
{
    LOG_ENTRY(mapname);
    // Queued with info_priority, apart from the pictures, as only facts are fetched here.
    Worker().DoWork(new GetMapExAsyncWorkItem(*this, m_receivers, mapname, receiver), info_priority);
}
