#pragma once

#include "base/work_item.h"
#include "content/igarvik.h"

#include <wx/event.h>
#include <wx/thread.h>

#include <map>

/// Who gets the events about finished requests. Any thread may post; an id is never given twice.
class AsyncReceiverRegistry
{
public:
    int Register(wxEvtHandler* handler);
    void Unregister(int receiver);
    /// Without effect when the receiver has gone.
    void Post(int receiver, const wxCommandEvent& event);

private:
    wxCriticalSection m_lock;
    std::map<int, wxEvtHandler*> m_handlers;
    int m_last_id = 0;
};

/// The pictures are not handed over: the work leaves them in the caches of the content layer.
using MapImageGetter = wxImage (IGarvik::*)(const wxString& mapname);
using ScaledMapImageGetter = wxImage (IGarvik::*)(const wxString& mapname, int width, int height);

/// A request whose end is told to a receiver.
class GetMapImageAsyncResult : public WorkItem
{
public:
    GetMapImageAsyncResult(IGarvik& content, AsyncReceiverRegistry& receivers, const wxString& mapname, int receiver,
                           int kind);
    void Run() override;

protected:
    virtual void RunImpl() = 0;

    IGarvik& m_content;
    wxString m_mapname;

private:
    AsyncReceiverRegistry& m_receivers;
    int m_receiver;
    int m_kind;
};

class GetMapExAsyncWorkItem : public GetMapImageAsyncResult
{
public:
    GetMapExAsyncWorkItem(IGarvik& content, AsyncReceiverRegistry& receivers, const wxString& mapname, int receiver);

private:
    void RunImpl() override;
};

class GetMapImageAsyncWorkItem : public GetMapImageAsyncResult
{
public:
    GetMapImageAsyncWorkItem(IGarvik& content, AsyncReceiverRegistry& receivers, const wxString& mapname, int receiver,
                             MapImageGetter getter);

private:
    void RunImpl() override;

    MapImageGetter m_getter;
};

class GetScaledMapImageAsyncWorkItem : public GetMapImageAsyncResult
{
public:
    GetScaledMapImageAsyncWorkItem(IGarvik& content, AsyncReceiverRegistry& receivers, const wxString& mapname,
                                   int receiver, int width, int height, ScaledMapImageGetter getter);

private:
    void RunImpl() override;

    int m_width;
    int m_height;
    ScaledMapImageGetter m_getter;
};

/// Makes the thumbnail of a map ready.
class CacheMinimapWorkItem : public WorkItem
{
public:
    CacheMinimapWorkItem(IGarvik& content, const wxString& mapname);
    void Run() override;

private:
    IGarvik& m_content;
    wxString m_mapname;
};

/// Makes another picture of a map ready.
class CacheMapWorkItem : public WorkItem
{
public:
    CacheMapWorkItem(IGarvik& content, const wxString& mapname, MapImageGetter getter);
    void Run() override;

private:
    IGarvik& m_content;
    wxString m_mapname;
    MapImageGetter m_getter;
};

/// Below every request that somebody waits for, and different from map to map.
int PrefetchPriority(const wxString& mapname);
