#include "content/garvik_async_ops.h"

#include "base/globals_manager.h"
#include "content/igarvik.h"

GarvikAsyncOps::GarvikAsyncOps(wxEvtHandler* owner) : m_receiver(garvik().RegisterEvtHandler(owner)) {}

GarvikAsyncOps::~GarvikAsyncOps()
{
    try
    {
        garvik().UnregisterEvtHandler(m_receiver);
    }
    catch (const GlobalDestroyedError&)
    {
        // Nobody is left to answer.
    }
}

void GarvikAsyncOps::GetMinimap(const wxString& mapname, int width, int height)
{
    garvik().GetMinimapAsync(mapname, width, height, m_receiver);
}

void GarvikAsyncOps::GetMetalmap(const wxString& mapname, int width, int height)
{
    garvik().GetMetalmapAsync(mapname, width, height, m_receiver);
}

void GarvikAsyncOps::GetHeightmap(const wxString& mapname, int width, int height)
{
    garvik().GetHeightmapAsync(mapname, width, height, m_receiver);
}

void GarvikAsyncOps::GetMapEx(const wxString& mapname)
{
    garvik().GetMapExAsync(mapname, m_receiver);
}
