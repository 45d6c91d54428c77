/*
 * Pins the numbers each logic draws from a seed, since a change to the generator would alter every
 * sequence that is replayed from one.
 */
#include "base/java/JRandom.h"

#include <gtest/gtest.h>

namespace sorel {
namespace {

TEST(JRandom, SeedsGiveTheSameNumbersForEver) {
    const struct {
        JRandom::Logics logic;
        int64_t seed;
        int numbers[3];
    } cases[] = {
        {JRandom::Default, 0, {1559595546, 1755192844, 1649316166}},
        {JRandom::Default, 1, {534011718, 237820880, 1002897798}},
        {JRandom::Default, 1LL << 32, {1559595546, 1755192844, 1649316166}},
        {JRandom::Default, -1, {534011718, 237820880, 1002897798}},
        {JRandom::Compat2018, 0, {1976681210, 551155468, 2145952487}},
        {JRandom::Xorshift128, 0, {88675226, -1027908693, 1291460570}},
    };
    // In the default logic only the low 32 bits of a seed count and its sign is dropped: 1 << 32
    // acts like 0, and -1 like 1.
    for (const auto& c : cases) {
        JRandom::SetLogic(c.logic);
        JRandom random(c.seed);
        for (const int number : c.numbers) EXPECT_EQ(random.NextInt(), number) << c.logic << " " << c.seed;
    }
    JRandom::SetLogic(JRandom::Default);

    JRandom random(0);
    EXPECT_EQ(random.NextInt(0), 1559595546);
    EXPECT_EQ(random.NextInt(-1), 0);
    // A bound takes the remainder: the third number, 1649316166, leaves 166. The call with -1 used
    // up the second one.
    EXPECT_EQ(random.NextInt(1000), 166) << "it went on";

    JRandom::fix_ = true;
    random.SetSeed(99);
    EXPECT_EQ(random.NextInt(), 1559595546);
}

}  // namespace
}  // namespace sorel
