#pragma once

#include "common/gtk.h"

#include <memory>
#include <utility>

struct FreeGtkEvent
{
    void operator()(void* event) const { CallGtk("gdk_event_free", event); }
};
using GtkEvent = std::unique_ptr<void, FreeGtkEvent>;

/// A copy of what is being handled.
inline GtkEvent GetCurrentGtkEvent()
{
    return GtkEvent(CallGtk<void*>("gtk_get_current_event"));
}

/// Where it has happened, as GDK knows it.
inline void SetSurface(void* event, void* surface)
{
    struct AnyEvent
    {
        int type;
        void* surface;
    };
    void*& current = static_cast<AnyEvent*>(event)->surface;
    CallGtk("g_object_unref", std::exchange(current, CallGtk<void*>("g_object_ref", surface)));
}
