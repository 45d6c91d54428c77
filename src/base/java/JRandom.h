#pragma once

#include <array>
#include <cstdint>

namespace sorel::java::util {

// Subtracts two places of a ring of 55 numbers that lie `distance` apart. Gives 0 to 2147483646.
class SubtractiveRandom {
public:
    explicit SubtractiveRandom(int seed, int distance = 21);
    int Next();

private:
    std::array<int, 56> seedArray_;  // place 0 holds nothing
    int inext_ = 0;
    int inextp_;
};

// Four words, shifted and mixed. Gives every int.
class Xorshift128 {
public:
    explicit Xorshift128(int seed) { SetSeed(seed); }
    void SetSeed(int seed);
    void SetSeed(uint32_t seedX, uint32_t seedY, uint32_t seedZ, uint32_t seedW);  // ArgumentException for four zeros
    int Next();

private:
    uint32_t x_, y_, z_, w_;
};

// The system's random source. A seed always gives the same numbers.
class JRandom {
public:
    enum Logics { Default, Compat2018, Xorshift128 };  // which of its generators answers

    inline static bool fix_ = false;  // every seed becomes 0, so that a run repeats itself

    JRandom();  // seeded by the clock
    explicit JRandom(int64_t seed);
    void SetSeed(int64_t seed) { *this = JRandom(seed); }  // only its low 32 bits count

    int NextInt();
    int NextInt(int n);  // NextInt() modulo n; for 0 the number itself
    int64_t NextLong() { return NextInt(); }

    static Logics Logic() { return logic_; }
    static void SetLogic(Logics logic) { logic_ = logic; }

private:
    inline static Logics logic_ = Default;

    SubtractiveRandom random_;
    SubtractiveRandom random2018_;
    util::Xorshift128 randomXor_;
};

}  // namespace sorel::java::util

namespace sorel {
using java::util::JRandom;
}
