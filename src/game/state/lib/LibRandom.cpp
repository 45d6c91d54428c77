/*
 * Draws the game's random numbers from one generator, made at first use, so each draw moves the
 * sequence on for the next caller.
 */
#include <numeric>

#include "game/state/lib/Dice.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {
namespace {

JRandom& Source() {
    static JRandom random;
    return random;
}

}  // namespace

int Lib::Random(int range) { return range == 0 ? 0 : GetRand(range); }
int Lib::GetRand(int range) { return Source().NextInt(range); }
int Lib::GetRand(int a, int b) { return DrawBetween(Source(), a, b); }

Array<int> Lib::GetRandTable(int min, int max) {
    if (min == max) return {min};
    Array<int> table(std::abs(max - min));
    std::iota(table.begin(), table.end(), 0);
    for (int i = 0; i < table.Length(); i++) ArrayChange(table, i, Random(table.Length()));
    return table;
}

int Lib::GetRatioValue(int value, int minRatio, int maxRatio) {
    const int share = value * GetRand(minRatio, maxRatio) / 100;
    // A value other than 0 doesn't shrink to nothing: 3 at 10 percent comes to 0 and becomes 1,
    // and -3 becomes -1.
    if (share != 0 || value == 0) return share;
    return value > 0 ? 1 : -1;
}

}  // namespace sorel::game
