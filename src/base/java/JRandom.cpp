#include "base/java/JRandom.h"

#include <cstdlib>
#include <limits>

#include "base/java/JSystem.h"
#include "core/Exception.h"
#include "core/Numbers.h"

namespace sorel::java::util {

SubtractiveRandom::SubtractiveRandom(int seed, int distance) : inextp_(distance) {
    constexpr int MAX = std::numeric_limits<int>::max();
    const auto below = [](int a, int b) { return a - b < 0 ? a - b + MAX : a - b; };
    int last = 161803398 - (seed == std::numeric_limits<int>::min() ? MAX : std::abs(seed));
    int next = 1;
    seedArray_[0] = 0;
    seedArray_[55] = last;
    for (size_t i = 1; i < 55; i++) {
        int& place = seedArray_[21 * i % 55];
        place = next;
        next = below(last, next);
        last = place;
    }
    for (int round = 0; round < 4; round++) {
        for (size_t i = 1; i < 56; i++) seedArray_[i] = below(seedArray_[i], seedArray_[1 + (i + 30) % 55]);
    }
}

int SubtractiveRandom::Next() {
    constexpr int MAX = std::numeric_limits<int>::max();
    if (++inext_ == 56) inext_ = 1;
    if (++inextp_ == 56) inextp_ = 1;
    int& place = seedArray_[static_cast<size_t>(inext_)];
    place -= seedArray_[static_cast<size_t>(inextp_)];
    if (place == MAX) place--;
    if (place < 0) place += MAX;
    return place;
}

void Xorshift128::SetSeed(int seed) {
    SetSeed(static_cast<uint32_t>(seed) & 0x7FFFFFFF, 362436069, 521288629, 88675123);
}

void Xorshift128::SetSeed(uint32_t seedX, uint32_t seedY, uint32_t seedZ, uint32_t seedW) {
    if ((seedX | seedY | seedZ | seedW) == 0) throw ArgumentException("Four zeros give nothing but zeros.");
    x_ = seedX, y_ = seedY, z_ = seedZ, w_ = seedW;
}

int Xorshift128::Next() {
    uint32_t t = x_ ^ x_ << 11;
    t ^= t >> 8;
    x_ = y_, y_ = z_, z_ = w_;
    w_ ^= t ^ w_ >> 19;
    return static_cast<int>(w_);
}

JRandom::JRandom() : JRandom(lang::JSystem::CurrentTimeMillis()) {}

JRandom::JRandom(int64_t seed)
    : random_(fix_ ? 0 : static_cast<int>(seed)),
      random2018_(fix_ ? 0 : static_cast<int>(seed), 31),
      randomXor_(fix_ ? 0 : static_cast<int>(seed)) {}

int JRandom::NextInt() {
    switch (logic_) {
        case Xorshift128:
            return randomXor_.Next();
        case Compat2018:
            return random2018_.Next();
        default:
            return random_.Next();
    }
}

int JRandom::NextInt(int n) { return Mod(NextInt(), n); }

}  // namespace sorel::java::util
