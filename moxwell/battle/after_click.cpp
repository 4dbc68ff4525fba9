/*
 * Queues the opening on the battle form; a static flag drops further requests that run while one
 * is still open.
 */
#include "moxwell/battle/after_click.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/flag_guard.h"

void AfterClick(std::function<void()> open)
{
    BattleForm->CallAfter(
        [open = std::move(open)]
        {
            static bool is_open = false;
            if (is_open)
                return;
            const FlagGuard opened(is_open, true);
            open();
        });
}
