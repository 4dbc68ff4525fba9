#include "content/map_work_items.h"

#include "content/async_requests.h"

#include <algorithm>
#include <cstdint>
#include <limits>

int AsyncReceiverRegistry::Register(wxEvtHandler* handler)
{
    wxCriticalSectionLocker locker(m_lock);
    m_handlers[++m_last_id] = handler;
    return m_last_id;
}

void AsyncReceiverRegistry::Unregister(int receiver)
{
    wxCriticalSectionLocker locker(m_lock);
    m_handlers.erase(receiver);
}

void AsyncReceiverRegistry::Post(int receiver, const wxCommandEvent& event)
{
    // Held while posting: a window that unregisters meanwhile must not be gone before the event has arrived.
    wxCriticalSectionLocker locker(m_lock);
    const auto found = m_handlers.find(receiver);
    if (found != m_handlers.end() && found->second)
        found->second->AddPendingEvent(event);
}

GetMapImageAsyncResult::GetMapImageAsyncResult(IGarvik& content, AsyncReceiverRegistry& receivers,
                                               const wxString& mapname, int receiver, int kind)
    : m_content(content), m_mapname(mapname), m_receivers(receivers), m_receiver(receiver), m_kind(kind)
{
}

void GetMapImageAsyncResult::Run()
{
    wxCommandEvent event(GarvikAsyncOperationCompletedEvt, m_kind);
    try
    {
        RunImpl();
        event.SetString(m_mapname);
    }
    catch (const std::exception&)
    {
        // The empty name tells the receiver.
    }
    m_receivers.Post(m_receiver, event);
}

GetMapExAsyncWorkItem::GetMapExAsyncWorkItem(IGarvik& content, AsyncReceiverRegistry& receivers,
                                             const wxString& mapname, int receiver)
    : GetMapImageAsyncResult(content, receivers, mapname, receiver, REQ_MAP_EX)
{
}

void GetMapExAsyncWorkItem::RunImpl()
{
    m_content.GetMapEx(m_mapname);
}

GetMapImageAsyncWorkItem::GetMapImageAsyncWorkItem(IGarvik& content, AsyncReceiverRegistry& receivers,
                                                   const wxString& mapname, int receiver, MapImageGetter getter)
    : GetMapImageAsyncResult(content, receivers, mapname, receiver, REQ_MAP_IMAGE), m_getter(getter)
{
}

void GetMapImageAsyncWorkItem::RunImpl()
{
    (m_content.*m_getter)(m_mapname);
}

GetScaledMapImageAsyncWorkItem::GetScaledMapImageAsyncWorkItem(IGarvik& content, AsyncReceiverRegistry& receivers,
                                                               const wxString& mapname, int receiver, int width,
                                                               int height, ScaledMapImageGetter getter)
    : GetMapImageAsyncResult(content, receivers, mapname, receiver, REQ_SCALED_MAP_IMAGE),
      m_width(width),
      m_height(height),
      m_getter(getter)
{
}

void GetScaledMapImageAsyncWorkItem::RunImpl()
{
    (m_content.*m_getter)(m_mapname, m_width, m_height);
}

CacheMinimapWorkItem::CacheMinimapWorkItem(IGarvik& content, const wxString& mapname)
    : m_content(content), m_mapname(mapname)
{
}

void CacheMinimapWorkItem::Run()
{
    // The size that the map selection shows.
    m_content.GetMinimap(m_mapname, 98, 98);
}

CacheMapWorkItem::CacheMapWorkItem(IGarvik& content, const wxString& mapname, MapImageGetter getter)
    : m_content(content), m_mapname(mapname), m_getter(getter)
{
}

void CacheMapWorkItem::Run()
{
    (m_content.*m_getter)(m_mapname);
}

int PrefetchPriority(const wxString& mapname)
{
    if (mapname.empty())
        return 0;
    // Letters from the middle of the name: many maps begin or end alike.
    const size_t length = mapname.length() > 4 ? mapname.length() - 4 : 0;
    const auto letter = [&](size_t quarter) -> std::int64_t { return mapname[quarter * length / 4].GetValue(); };
    const std::int64_t priority = -(letter(1) << 16 | letter(2) << 8 | letter(3));
    return static_cast<int>(std::max<std::int64_t>(priority, std::numeric_limits<int>::min()));
}
