/*
 * Tests a map that sorts objects into grid cells by their rectangles and finds them again by area.
 * One test pins the cell arithmetic on a few objects, the other compares random changes with a
 * search through all objects.
 */
#include "base/math/BspMap.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <set>

#include "Allocations.h"

namespace sorel {
namespace {

struct Crate : IBspObject {
    RectF bounds;
    Ref<BspKey> key;
    bool inMap = false;

    explicit Crate(const RectF& rect = RectF::Null) : bounds(rect) {}
    // Hands out the rectangle and returns false for an empty one, which keeps the object out of
    // the map.
    bool GetBspRect(RectF& rect) override { return !(rect = bounds).IsEmpty(); }
    Ref<BspKey> GetBspKey() override { return key; }
    void SetBspKey(const Ref<BspKey>& newKey) override { key = newKey; }
};

TEST(BspMap, CellsGrowForObjectsOnly) {
    BspMap<Crate> map(16, 16);
    EXPECT_EQ(map.GetBspPoints({0, 0, 16, 16}), (BspRange{0, 0, 0, 0}));
    // Cells round down below zero, so -20 is in cell -2, and the right and bottom edges don't
    // count.
    EXPECT_EQ(map.GetBspPoints({-20, 8, 10, 16}), (BspRange{-2, 0, -1, 1}));

    Crate near({8, 8, 16, 16}), far({-40, -40, 1, 1}), nowhere;
    for (Crate* crate : {&near, &far, &nowhere}) map.Add(*crate);
    EXPECT_EQ(map.Count(), 2);
    const auto all = map.GetRange(-1e9f, -1e9f, 2e9f, 2e9f);
    EXPECT_EQ(std::vector(all.begin(), all.end()), (std::vector<Ptr<Crate>>{&far, &near}));
    EXPECT_EQ(map.Cells(), (BspRange{-3, -3, 1, 1}));

    near.bounds = RectF::Null;
    map.Update(near);
    const long before = Allocations();
    // The empty rectangle didn't move near: it is still found in cell (1, 1), and asking allocates
    // nothing.
    EXPECT_EQ(map.GetRange(20, 20, 1, 1).size(), 1u);
    EXPECT_EQ(Allocations(), before);
}

TEST(BspMap, AgreesWithAPlainSearch) {
    std::mt19937 random(7);
    const auto below = [&](unsigned limit) { return static_cast<float>(random() % limit); };
    const auto anywhere = [&] { return RectF{below(400) - 200, below(400) - 200, 1 + below(90), 1 + below(90)}; };
    BspMap<Crate> map(16, 24);
    std::vector<Crate> crates(40);
    for (int round = 0; round < 1000; round++) {
        Crate& crate = crates[random() % crates.size()];
        crate.inMap = round % 4 != 0;
        crate.bounds = anywhere();
        // The bounds have already changed, so Remove can't use them to find the old cells. Crates
        // not in the map come up in both calls.
        crate.inMap ? map.Update(crate) : map.Remove(crate);

        const RectF asked = anywhere();
        const BspRange a = map.GetBspPoints(asked);
        // The map answers by cells, not by exact rectangles, so the plain search does too.
        // Multisets reveal a crate reported twice.
        std::multiset<Crate*> wanted, found;
        for (Crate& each : crates) {
            const BspRange b = map.GetBspPoints(each.bounds);
            if (each.inMap && a.X1 <= b.X2 && b.X1 <= a.X2 && a.Y1 <= b.Y2 && b.Y1 <= a.Y2) wanted.insert(&each);
        }
        for (const Ptr<Crate> each : map.GetRange(asked.X, asked.Y, asked.Width, asked.Height))
            found.insert(each.Get());
        ASSERT_EQ(found, wanted) << round;
        ASSERT_EQ(map.Count(), std::ranges::count(crates, true, &Crate::inMap));
    }
}

}  // namespace
}  // namespace sorel
