#include <fmt/format.h>
#include <numeric>
#include <set>

#include "game/state/AppData.h"
#include "game/state/lib/Dice.h"

namespace sorel::game {
namespace {

// Made at the first draw, so that a test has chosen its clock by then.
JRandom& Source() {
    static JRandom random;
    return random;
}

}  // namespace

int AppData::GetRand(int range) { return Source().NextInt(range); }
int AppData::GetRand(int range1, int range2) { return DrawBetween(Source(), range1, range2); }
int AppData::GetRandInt(int range) { return range == 0 ? 0 : GetRand(range); }
void AppData::Randomize(int64_t seed) { Source().SetSeed(seed); }

// The error log is written to the disk, and a bad value of a table comes again at every draw: each caller is told once.
[[gnu::noinline]] int AppData::Random(int n) {
    static std::set<const void*> told;
    if (n < 1 && CheckInstance() && told.insert(__builtin_return_address(0)).second) {
        GetInstance().AddErrorLog(fmt::format("random({})", n));
    }
    return GetRand(n);
}

int AppData::RandomChoice(std::span<const int> ratio) {
    return RandomChoice(ratio, std::accumulate(ratio.begin(), ratio.end(), 0));
}

int AppData::RandomChoice(std::span<const int> ratio, int ratioTotal) {
    if (ratio.empty() || ratioTotal == 0) return -1;
    const int drawn = Random(ratioTotal);
    int sum = 0;
    for (size_t i = 0; i < ratio.size(); i++) {
        sum += ratio[i];
        if (sum > drawn) return static_cast<int>(i);
    }
    return -1;
}

}  // namespace sorel::game
