/*
 * Holds the arithmetic that the rest of the game shares: whole-number sine, curves, page and
 * percentage sums, and the comparisons and operations chosen by a code. The functions keep no
 * state apart from a sine table filled on first use. Directions are indexes into a list, which
 * GetDir searches backwards from a step.
 */
#include <algorithm>
#include <numbers>

#include "base/math/Graph.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {
namespace {

// Whole degrees, in ten thousandths: the same picture on every machine.
int SineOfFirstQuarter(int degrees) {
    static const auto TABLE = [] {
        std::array<int, 91> table;
        for (size_t i = 0; i < table.size(); i++) table[i] = std::lround(std::sin(i * std::numbers::pi / 180) * 10000);
        return table;
    }();
    return TABLE.at(degrees);
}

}  // namespace

// Clockwise from up, with y growing downwards. DIR_STR has the same order, and GetDir returns
// these indexes, so the two lists must change together.
const Array<std::array<int, 2>> Lib::DIR_LIST = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
const Array<std::array<int, 2>> Lib::DIR_EX_LIST = {{1, -1}, {1, 1}, {-1, 1}, {-1, -1}};
const Array<std::string> Lib::DIR_STR = {"UP", "RIGHT", "DOWN", "LEFT"};

float Lib::Sin(int degrees) {
    const int angle = degrees < 0 ? 360 + degrees % 360 : degrees;
    // Folds the angle into the table's 0 to 90, then takes the sign from the half turn. For -90
    // the angle is 270, inHalf is 90 and the half is odd, which gives -1.
    const int inHalf = angle % 180;
    return SineOfFirstQuarter(std::min(inHalf, 180 - inHalf)) / (angle / 180 % 2 == 0 ? 10000.0F : -10000.0F);
}

// The exponent comes first: Pow(3, 2) is 8.
int Lib::Pow(int loop, int value) {
    if (loop == 0) return 1;
    int power = value;
    for (int i = 1; i < loop; i++) power *= value;
    return power;
}

int Lib::Bezier(int64_t a, int64_t b, int64_t c, int t) {
    // t runs from 0 to 4096. With a and c at 0 and b at 100, t 2048 gives 50. The sums are in 64
    // bits because the weights alone multiply to 4096 squared.
    constexpr int64_t ONE = 4096;
    const int64_t done = std::clamp<int64_t>(t, 0, ONE), left = ONE - done;
    return static_cast<int>((left * left * a + 2 * done * left * b + done * done * c) / (ONE * ONE));
}

int Lib::Easing2(int from, int to, int length, int frame, int edging) {
    const int half = length / 2;
    if (frame <= half) return Graph::Easing(from, to, half, frame, edging);
    // The way back takes the odd frame: a length of 15 goes out in 7 frames and returns in 8.
    return Graph::Easing(to, from, length - half, frame - half, -edging);
}

int Lib::GetNumWidth(int64_t num) {
    int digits = 1;
    while ((num /= 10) != 0) digits++;
    return digits;
}

bool Lib::CheckHitPointRect2(int x, int y, int rx, int ry, int rw, int rh) {
    // Both far edges count as hits, so a width of 20 covers 21 whole positions.
    return x >= rx && x <= rx + rw && y >= ry && y <= ry + rh;
}

int Lib::GetPageMax(int size, int perPage) { return size < 1 || perPage < 1 ? 1 : (size - 1) / perPage + 1; }

int Lib::GetRatio(int64_t now, int64_t max, int range) {
    if (now < 1 || max < 1 || range < 1) return 0;
    return static_cast<int>(std::clamp<int64_t>(now * range / max, 0, range));
}

// The second number is tested against the first: Comp(5, COMPARA_OVER, 7) is true.
bool Lib::Comp(int64_t num1, int code, int64_t num2) {
    switch (code) {
        case COMPARA_OVER_UP:
            return num2 > num1;
        case COMPARA_OVER:
            return num2 >= num1;
        case COMPARA_UNDER:
            return num2 <= num1;
        case COMPARA_LESS:
            return num2 < num1;
        case COMPARA_EQUAL:
            return num2 == num1;
        case COMPARA_NOT_EQUAL:
            return num2 != num1;
        default:
            return false;
    }
}

int Lib::Col(int op, int original, int value) {
    switch (op) {
        case COL_RND:
            return Random(value);
        case COL_ADD:
            return original + value;
        case COL_SUB:
            return original - value;
        case COL_MUL:
            return original * value;
        case COL_DIV:
            return Div(original, value);
        case COL_MOD:
            return value == 0 ? 0 : Mod(original, value);
        default:
            return original;
    }
}

int Lib::GetDir(int x, int y) {
    for (int dir = 0; dir < DIR_LIST.Length(); dir++) {
        if (DIR_LIST[dir] == std::array{x, y}) return dir;
    }
    return -1;
}

}  // namespace sorel::game
