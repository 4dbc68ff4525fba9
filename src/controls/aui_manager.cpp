#include "controls/aui_manager.h"

#include "base/global_object_holder.h"

AuiManagerContainer& auimanager()
{
    static constinit GlobalObjectHolder<AuiManagerContainer> holder;
    return holder;
}
