/*
 * Checks how AtlasMap hands out rectangles: where it looks first, how it reuses freed areas, and
 * that a free pixel stays between neighbours. The first two tests follow fixed places step by
 * step, each depending on those taken before; the last mixes placing and freeing at random and
 * checks the spacing against all areas still taken.
 */
#include "graphics/atlas/AtlasMap.h"

#include <gtest/gtest.h>

#include "base/java/JRandom.h"

namespace sorel::varnu::ui {
namespace {

std::string Place(AtlasMap& map, int width, int height) {
    const std::optional<Rect> area = map.Place(width, height);
    return area ? std::to_string(area->X) + "," + std::to_string(area->Y) : "none";
}

TEST(AtlasMap, LooksForRoomFromTheTopLeft) {
    AtlasMap map(512, 512);
    EXPECT_EQ(Place(map, 10, 10), "0,0");
    EXPECT_EQ(Place(map, 10, 10), "11,0") << "a column stays free between them";
    EXPECT_EQ(Place(map, 512, 10), "0,11");
    EXPECT_EQ(Place(map, 513, 1), "none");
    // The third area ends at row 21 and needs a free row, so 512 - 22 = 490 rows remain, one too
    // few.
    EXPECT_EQ(Place(map, 512, 491), "none");

    AtlasMap wide(512, 64);
    EXPECT_EQ(Place(wide, 201, 1), "0,0");
    EXPECT_EQ(Place(wide, 30, 1), "0,2") << "rather a little lower than a hundred columns to the right";
    EXPECT_EQ(Place(wide, 30, 1), "202,0");
}

TEST(AtlasMap, GivesFreedAreasAgain) {
    AtlasMap map(32, 32);
    const Rect area = *map.Place(20, 20);
    ASSERT_EQ(Place(map, 11, 32), "21,0");
    map.Free(area);
    EXPECT_EQ(map.FreedPixels(), 400);
    EXPECT_EQ(Place(map, 10, 10), "0,21") << "what leaves much over goes elsewhere first";
    // Using part of the freed area is enough to bring the count of freed pixels down to zero,
    // though 20 by 8 of it remain.
    EXPECT_EQ(Place(map, 20, 12), "0,0");
    EXPECT_EQ(map.FreedPixels(), 0);
    map.Raise();
    EXPECT_EQ(Place(map, 1, 1), "none");
}

TEST(AtlasMap, KeepsAPixelAroundEverything) {
    // The fixed seed makes a failure repeatable.
    JRandom random(1);
    AtlasMap map(256, 256);
    std::vector<Rect> taken = {{100, 60, 40, 40}};
    map.Take(taken[0]);
    int places = 0;
    for (int i = 0; i < 2000; i++) {
        if (taken.size() > 1 && random.NextInt(3) == 0) {
            // Skips index 0, so the area from Take stays occupied throughout.
            const auto gone = taken.begin() + 1 + random.NextInt(static_cast<int>(taken.size()) - 1);
            map.Free(*gone);
            taken.erase(gone);
        }
        const std::optional<Rect> area = map.Place(1 + random.NextInt(40), 1 + random.NextInt(40));
        if (!area) continue;
        places++;
        ASSERT_TRUE(area->X >= 0 && area->Y >= 0 && area->Right() <= 256 && area->Bottom() <= 256);
        for (const Rect& other : taken) {
            // Strictly greater, so areas that merely touch fail as well.
            ASSERT_TRUE(area->X > other.Right() || other.X > area->Right() || area->Y > other.Bottom() ||
                        other.Y > area->Bottom())
                << area->ToString() << " beside " << other.ToString();
        }
        taken.push_back(*area);
    }
    EXPECT_GT(places, 200);
}

}  // namespace
}  // namespace sorel::varnu::ui
