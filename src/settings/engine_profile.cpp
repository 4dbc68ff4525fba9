/*
 * Pairs the engine program in use with its data folder.
 */
#include "settings/engine_profile.h"

#include "settings/settings.h"

EngineProfile GetCurrentUsedProfile()
{
    return {settings().GetCurrentUsedOrvelBinary(), settings().GetCurrentUsedDataDir()};
}
