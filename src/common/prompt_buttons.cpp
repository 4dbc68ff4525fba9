#include "common/prompt_buttons.h"

#include "common/gtk.h"

namespace
{
void OnActivate(void* button)
{
    CallGtk("gtk_button_clicked", button);
}
} // namespace

void PressButtonsAtOnce()
{
    const auto type = CallGtk<size_t>("gtk_button_get_type");
    CallGtk<void*>("g_type_class_ref", type); // it has no signals before
    CallGtk("g_signal_override_class_handler", "activate", type, &OnActivate);
}
