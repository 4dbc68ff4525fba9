/*
 * Checks that a team's colour swatch goes back to the remaining player's colour once a visitor
 * with another colour has left the team. Server lines built by Status go in through Receive, and
 * GetSwatchColour reads the result from the drawn icon.
 */
#include "controls/art/icon_image_list.h"
#include "lobby/lobby_test.h"

namespace
{
using TeamSwatchTest = LobbyTest;

constexpr int red = 0x0000ff;
constexpr int blue = 0xff0000;

std::string Status(const std::string& nick, int team, int colour, bool plays = true)
{
    // The team starts at bit 2 and bit 10 says whether the user plays: team 5 gives 20 | 1024 =
    // 1044, or 20 for a spectator.
    return "CLIENTBATTLESTATUS " + nick + " " + std::to_string(team << 2 | plays << 10) + " " + std::to_string(colour);
}

int GetSwatchColour(int team)
{
    UserBattleStatus status;
    status.team = team;
    const wxImage swatch = icons().GetBitmap(icons().GetColourIcon(status)).ConvertToImage();
    const int x = swatch.GetWidth() / 2;
    const int y = swatch.GetHeight() / 2;
    // Packed with red in the lowest byte, like the constants above, so the two compare directly.
    return swatch.GetRed(x, y) | swatch.GetGreen(x, y) << 8 | swatch.GetBlue(x, y) << 16;
}

TEST_F(TeamSwatchTest, KeepsNoColourOfSomebodyWhoIsNotInTheTeam)
{
    Receive({"BATTLEOPENED 1 0 0 ann 10.0.0.1 8452 8 0 0 1 Twin_Rivers.smf\t\tIron Dawn 1.2", "JOINBATTLE 1 1",
             "JOINEDBATTLE 1 me", "JOINEDBATTLE 1 bob", Status("ann", 5, red)});
    // Three ways out of team 5: changing team, becoming a spectator and leaving the battle.
    // Leaving comes last, as bob has to be in the battle for his other visit.
    const std::pair<std::string, std::string> visits[] = {
        {"bob", Status("bob", 6, blue)}, {"me", Status("me", 5, blue, false)}, {"bob", "LEFTBATTLE 1 bob"}};
    for (const auto& [visitor, departure] : visits)
    {
        Receive({Status(visitor, 5, blue)});
        EXPECT_EQ(GetSwatchColour(5), blue) << departure;
        Receive({departure});
        EXPECT_EQ(GetSwatchColour(5), red) << departure;
    }
}
} // namespace
