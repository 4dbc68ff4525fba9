#pragma once

#include "content/async_requests.h"

/// A member through which a window asks for pictures and facts of maps without waiting. For each request the window
/// gets one `GarvikAsyncOperationCompletedEvt`, unless it is gone by then, and fetches the result from `garvik()`.
class GarvikAsyncOps
{
public:
    explicit GarvikAsyncOps(wxEvtHandler* owner);
    ~GarvikAsyncOps();
    GarvikAsyncOps(const GarvikAsyncOps&) = delete;
    GarvikAsyncOps& operator=(const GarvikAsyncOps&) = delete;

    void GetMinimap(const wxString& mapname, int width, int height);
    void GetMetalmap(const wxString& mapname, int width, int height);
    void GetHeightmap(const wxString& mapname, int width, int height);
    void GetMapEx(const wxString& mapname);

private:
    const int m_receiver;
};
