/*
 * Opens a battle and lets a Python handler change the map at the very moment a map option is sent,
 * while the option's editor is still handling its own event.
 */
#include "lobbyd/world.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/scripts/script_test.h"

#include <wx/spinctrl.h>

namespace
{
class OptionRowsTest : public ScriptTest
{
protected:
    OptionRowsTest() : ScriptTest(std::make_unique<LobbyPeer>(WorldOptions())) {}
};
} // namespace

TEST_F(OptionRowsTest, AScriptMayChangeTheMapWhileARowIsInUse)
{
    Start();
    ASSERT_TRUE(WaitUntil([] { return Holds("api.GetMyUser()"); }));
    Python("assert api.HostBattle(6, 0, 'Iron Dawn 1.2', 'Rows', '', 8453, 0)");
    Python(R"(
        def handleOut(line):
            if line.startswith("SETSCRIPTTAGS GAME/MAPOPTIONS") and not notes:
                note(line)
                api.ChangeMap("Salt_Flats.smf")
    )");

    const std::function<void()> uses[] = {
        [] { Press("BattleForm.MapOption_flood_Editor"); },
        []
        {
            auto& current = Find<wxSpinCtrlDouble>("BattleForm.MapOption_current_Editor");
            wxFocusEvent left(wxEVT_KILL_FOCUS);
            current.ProcessWindowEvent(left);
        },
    };
    for (const auto& use : uses)
    {
        // While notes holds the 0, handleOut ignores whatever the change back to Twin_Rivers.smf
        // sends. The clear() then arms it for a single line, because its own note fills the list
        // again.
        Python("notes.append(0); api.ChangeMap('Twin_Rivers.smf'); notes.clear()");
        use();
        EXPECT_TRUE(Holds("len(notes) == 1"));
        EXPECT_EQ(BattleForm->CurrentMapName, "Salt_Flats.smf");
    }
}
