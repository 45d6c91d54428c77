/*
 * Checks how an inhabitant faces, plans a route and spends its steps. The first tests call the
 * static geometry with plain coordinates. The others put commands into the hero's script and step
 * it, counting the steps or watching the path until a wait placed at the end is reached.
 */
#include <gtest/gtest.h>

#include "game/island/people/Homestead.h"

namespace sorel::game {
namespace {

TEST(Walk, FacesAlongTheGrid) {
    // Cells are drawn twice as wide as high, so 30 across and 15 down is a direction along the
    // grid. Without a distance the answer is UP.
    EXPECT_EQ(Human::GetDirect(0, 0, 30, 15), Human::DIR_RIGHT);
    EXPECT_EQ(Human::GetDirect(0, 0, -30, 15), Human::DIR_DOWN);
    EXPECT_EQ(Human::GetDirect(0, 0, -30, -15), Human::DIR_LEFT);
    EXPECT_EQ(Human::GetDirect(0, 0, 30, -15), Human::DIR_UP);
    EXPECT_EQ(Human::GetDirect(0, 0, 0, 0), Human::DIR_UP);
}

TEST(Walk, SmoothingLeavesTheCornersAndTheEnd) {
    Vector<Point> points;
    for (const auto [xi, yi] : {Map::XY{5, 5}, {6, 5}, {7, 5}, {8, 5}, {8, 6}, {8, 6}, {8, 7}, {8, 8}}) {
        const auto [x, y] = Map::GetCellCenter(xi, yi);
        points.Add({x, y});
    }
    // The start is passed separately and isn't kept as a point. What remains is the corner (8, 5)
    // and the end (8, 8); the repeated (8, 6) mustn't pass for a turn.
    Human::Smooth(points, points[0].X, points[0].Y);
    ASSERT_EQ(points.Size(), 2);
    EXPECT_EQ(Map::GetCellLocation(points[0].X, points[0].Y), (Map::XY{8, 5}));
    EXPECT_EQ(Map::GetCellLocation(points[1].X, points[1].Y), (Map::XY{8, 8}));
}

TEST(Walk, CommandsTakeTheirSteps) {
    Homestead home;
    Human& hero = home.Hero();
    const auto [x, y] = hero.GetPosition();
    const std::pair<Command, int> cases[] = {
        {{Human::SCR_WAIT, 0, 1}, 1},
        {{Human::SCR_WAIT, 5, 1}, 5},
        {{Human::SCR_ROTATE, Human::DIR_LEFT, 0}, 1},
        {{Human::SCR_ROTATE, Human::DIR_UP, 0}, 3},
        {{Human::SCR_KYORO_KYORO, 50, 0, 0}, 50},
        {{Human::SCR_MOVE, x + 2, y, 0}, 2},
        {{Human::SCR_MOVE, x + 30, y + 15, 0}, 16},
        {{Human::SCR_MOVE, x + 30, y + 15, -1}, 1},
        {{Human::SCR_HARVEST, Player::WOOD, 123, -1, 0, 0}, 27},
        {{Human::SCR_BALLOON_ARRIVE_DOWN, 0, 0, 0, 0, 0}, 40},
    };
    for (const auto& [command, steps] : cases) {
        hero.SetPosition({x, y}, Human::DIR_DOWN);
        hero.ClearScript();
        hero.script_.Add(command);
        hero.AddCommandRemove();
        // Counts from 1 because the Update that returns false is a step too: a wait of 5 returns
        // true four times, then false, which makes 5. A wait of 0 still takes one.
        int taken = 1;
        while (hero.Update(0) && taken < 100) taken++;
        EXPECT_EQ(taken, steps) << "command " << command[0] << ", " << command[1];
    }
}

TEST(Walk, FollowsTheAxesOfTheGridAndStaysOnLand) {
    Homestead home;
    Human& hero = home.Hero();
    const MapChip& wharf = *home.Home().ports_[1][0];
    hero.SetPosition(home.Cell(0, 0).GetCenter(0, 8), Human::DIR_DOWN);
    hero.AddCommandMoveRoute(wharf.GetCenter());
    // Marks the arrival: when this wait heads the script, the route is finished.
    hero.AddCommandWait(1000);
    home.LiveUntil([&] {
        EXPECT_FALSE(hero.CheckOnSea());
        // Along either axis the step across is twice the step down, which holds for standing still
        // as well.
        EXPECT_NEAR(std::abs(hero.ovx_), 2 * std::abs(hero.ovy_), 0.2);
        return hero.script_.HeadCode() == Human::SCR_WAIT;
    });
    EXPECT_NEAR(hero.x_, wharf.GetCenter()[0], 0.5);
    EXPECT_NEAR(hero.y_, wharf.GetCenter()[1] + 8, 0.5);
}

}  // namespace
}  // namespace sorel::game
