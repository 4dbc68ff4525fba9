/*
 * Gives the host's entry the hash of the installed edition when the named edition is gone but
 * another of that name is there.
 */
#include "battle/installed_editions.h"

#include "battle/ibattle.h"
#include "content/igarvik.h"

void TakeInstalledEditions(IBattle& battle)
{
    const wxString game = battle.GetHostModName();
    if (!battle.ModExists() && garvik().ModExists(game))
        battle.SetHostMod(game, garvik().GetMod(game).hash);
    const wxString map = battle.GetHostMapName();
    if (!battle.MapExists() && garvik().MapExists(map))
        battle.SetHostMap(map, garvik().GetMap(map).hash);
}
