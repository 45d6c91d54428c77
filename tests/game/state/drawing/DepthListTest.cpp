/*
 * Checks the order in which things on the map are drawn, and how long map effects last. Order adds
 * depths to a DepthList, sorts it and returns the original places, which makes the treatment of
 * equal depths visible. The effects run in a real game, first alone to count their updates, then
 * together for a picture.
 */
#include "game/state/drawing/DepthList.h"

#include <gtest/gtest.h>

#include <random>

#include "game/RunningGame.h"

namespace sorel::game {
namespace {

// The places at which the things were added, in their drawing order.
std::vector<int> Order(const std::vector<int>& depths, bool quick = true) {
    DepthList list;
    // The size before adding is the place of the new entry, so the ids count up from 0.
    for (const int depth : depths) list.Add({.id = list.Size(), .depth = depth});
    list.Sort(quick);
    std::vector<int> order;
    for (int i = 0; i < list.Size(); i++) order.push_back(list.At(i).id);
    return order;
}

TEST(DepthList, EqualDepthsComeInTheQuickSortsOwnOrder) {
    EXPECT_EQ(Order({}), std::vector<int>{});
    EXPECT_EQ(Order({4, 4, 4}), (std::vector{0, 1, 2}));
    // The quick sort puts the second 5, at place 2, before the one at place 0. The other sort
    // keeps them as they were added.
    EXPECT_EQ(Order({5, 3, 5, 1}), (std::vector{3, 1, 2, 0}));
    EXPECT_EQ(Order({5, 3, 5, 1}, false), (std::vector{3, 1, 0, 2}));
}

TEST(DepthList, SortsAWholePicture) {
    std::mt19937 random(1);
    std::vector<int> depths(4000);
    // 4000 values fall on just 300 depths, from -50 to 249, so many are equal. The fixed seed
    // gives the same depths in every run.
    for (int& depth : depths) depth = static_cast<int>(random() % 300) - 50;
    std::vector<int> order = Order(depths);
    EXPECT_TRUE(std::ranges::is_sorted(order, {}, [&](int i) { return depths[i]; }));
    std::ranges::sort(order);
    // Once the places are sorted, equal ones would be neighbours, so this shows that nothing is
    // drawn twice.
    EXPECT_EQ(std::ranges::adjacent_find(order), order.end());
}

TEST(MapEffects, EachLivesItsTime) {
    RunningGame game(PlayedIsland{});
    AppData& state = game.State();
    const auto life = [&] {
        int steps = 0;
        // The effects are updated without stepping the game, and the limit ends the count if one
        // never goes away.
        for (; !state.effect_.IsEmpty() && steps < 1000; steps++) state.UpdataEffect();
        return steps;
    };
    state.AddEffAddMoney(5, 0, 0, 0);
    EXPECT_EQ(life(), 18);
    state.AddEffectAddPoint(Player::WOOD, 5, 0, 0);
    EXPECT_EQ(life(), 21);
    state.AddSetChipEffect(0, 5, 0, 0, 100);
    EXPECT_EQ(life(), 101 + 21 + 10 + 16);

    // Positions are taken from the cursor to keep the effects together around it. The two chip
    // effects get 32 steps ahead, so the picture shows them further on than the rest.
    const auto [x, y] = game.GetPlayer().GetCursor();
    state.AddSetChipEffect(0, 12, x - 60, y - 40, 0);
    state.AddSetChipEffect(3, -4, x + 60, y - 40, 0);
    game.StepIsland(32);
    state.AddEffect(EFF_TYPE_DESTRUCT, x, y + 90);
    state.AddEffAddMoney(1234567, x - 50, y + 30, Graphics::ANCHOR_CENTER);
    state.AddEffAddHarvestMoney(0, 80, x + 70, y + 30, Graphics::ANCHOR_CENTER);
    game.StepIsland(4);
    game.SavePicture("map-effects");
    // Only the chip effects may go; the destruction effect added later must still be there.
    state.RemoveSetChipEffect();
    EXPECT_FALSE(state.SearchEffect(EFF_TYPE_SET_CHIP));
    EXPECT_TRUE(state.SearchEffect(EFF_TYPE_DESTRUCT));
}

}  // namespace
}  // namespace sorel::game
