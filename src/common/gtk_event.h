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

/// The X name of a pressed key; 0 for any other event.
inline unsigned GetKeyName(void* event)
{
    constexpr int key_press = 8;
    unsigned name = 0;
    if (CallGtk<int>("gdk_event_get_event_type", event) == key_press)
        CallGtk<int>("gdk_event_get_keyval", event, &name);
    return name;
}

/// What a pressed key writes, like a blank; 0 when it does something else.
inline char32_t GetWrittenLetter(void* event)
{
    constexpr unsigned control = 1u << 2;
    constexpr unsigned alt = 1u << 3;
    constexpr char32_t delete_key = 0x7f;
    unsigned held = 0;
    CallGtk<int>("gdk_event_get_state", event, &held);
    const auto letter = CallGtk<char32_t>("gdk_keyval_to_unicode", GetKeyName(event));
    return (held & (control | alt)) == 0 && letter >= ' ' && letter != delete_key ? letter : 0;
}
