/*
 * Works out numbers, searches and sorts arrays, and packs arrays into byte blocks. The index
 * searches share FirstBest and differ only in their comparison, and both forms of Search go
 * through PlaceOf. The block functions share one writer and one reader, whose layouts must change
 * together: the count, then the elements.
 */
#include "game/state/lib/Values.h"

#include <cmath>
#include <functional>
#include <numbers>
#include <numeric>

#include "game/state/RowBlocks.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {
namespace {

template <class Before>
int FirstBest(const Array<int>& list, Before before) {
    // The comparison must be strict, so that the first of equal elements wins. With std::greater
    // the "minimum" is the largest element.
    return list.empty() ? -1 : static_cast<int>(std::min_element(list.begin(), list.end(), before) - list.begin());
}

// Takes 64 bits because the magnitude of the lowest int doesn't fit in an int.
bool IsNearerToZero(int64_t a, int64_t b) { return std::abs(a) < std::abs(b); }

template <class T>
int PlaceOf(const Array<T>& array, const T& key, int none) {
    const T* found = std::find(array.begin(), array.end(), key);
    return found == array.end() ? none : static_cast<int>(found - array.begin());
}

template <class T, class Write>
Bytes MakeCountedBlock(const Array<T>& values, Write write) {
    return MakeBlock([&](OutputStream& os) {
        StreamUtil::WriteInt(os, values.Length());
        for (const T value : values) write(os, value);
    });
}

template <class T, class Read>
Array<T> ReadCountedBlock(const Bytes& block, int size, Read read) {
    ByteArrayInputStream in(block);
    const int count = Lib::ReadCount(in);
    // The size asked for sets the length, not the stored count. With 2 stored and a size of 4, two
    // elements are read and the rest stay as the array was made; with a size of 1 the second is
    // not read.
    Array<T> values(size == -1 ? count : size);
    for (int i = 0; i < count && i < values.Length(); i++) values[i] = read(in);
    return values;
}

}  // namespace

int Values::RoundFloat(float value) {
    // Rounds the magnitude and puts the sign back afterwards: -2.5 becomes 3, then -3.
    const int magnitude = ToInt(std::abs(value) + 0.5F);
    return value < 0 ? -magnitude : magnitude;
}

int Values::RotaryMotion(int angle, int scale) {
    // The angle is in degrees: 30 with a scale of 100 gives 50.
    return RoundFloat(static_cast<float>(std::sin(angle * std::numbers::pi / 180) * scale));
}

// Multiplies before dividing, or the fraction would be lost: 1 of 3 gives 33. The clamp comes
// before the cast to int; 5 of 4 is 125 and becomes 100.
int Values::GetRatio(int64_t now, int64_t max) { return static_cast<int>(Clamp(Div(now * 100, max), 0, 100)); }
int Values::GetPageMax(int size, int onePageMax) { return Lib::GetPageMax(size, onePageMax); }

int Values::Easing2(int start, int end, int length, int frame, int edging) {
    return Lib::Easing2(start, end, length, frame, edging);
}

int Values::GetMinIndex(const Array<int>& list) { return FirstBest(list, std::less()); }
int Values::GetMaxIndex(const Array<int>& list) { return FirstBest(list, std::greater()); }
int Values::GetMinAbsIndex(const Array<int>& list) { return FirstBest(list, IsNearerToZero); }
int Values::GetMaxAbsIndex(const Array<int>& list) {
    // Swapping the arguments asks for the one farther from zero. Equals still go to the first:
    // {-5, 5} gives 0.
    return FirstBest(list, [](int a, int b) { return IsNearerToZero(b, a); });
}

int Values::Sum(const Array<int>& list) { return std::accumulate(list.begin(), list.end(), 0); }
// The start value sets the type of the running sum; a plain 0 would add up in int.
int64_t Values::Sum(const Array<int64_t>& list) { return std::accumulate(list.begin(), list.end(), int64_t{0}); }

int Values::Search(const Array<int>& array, int key, int none) { return PlaceOf(array, key, none); }
int Values::Search(const Array<std::string>& array, const std::string& key, int none) {
    return PlaceOf(array, key, none);
}

void Values::Sort(Array<int>& list, bool ascending) {
    std::sort(list.begin(), list.end());
    if (!ascending) std::reverse(list.begin(), list.end());
}

Array<int> Values::ExpandArray(Array<int> list, int newLength) {
    // Only growing is allowed, so no element is cut off.
    if (newLength < list.Length()) ThrowArgumentOutOfRange(newLength, list.Length());
    list.Resize(newLength);
    return list;
}

Bytes Values::BooleanToByteArray(const Array<bool>& bools) { return MakeCountedBlock(bools, StreamUtil::WriteBoolean); }
Bytes Values::IntToByteArray(const Array<int>& ints) { return MakeCountedBlock(ints, StreamUtil::WriteInt); }

Array<bool> Values::SbyteArrayToBoolean(const Bytes& src, int size) {
    return ReadCountedBlock<bool>(src, size, StreamUtil::ReadBoolean);
}

Array<int> Values::SbyteArrayToInt(const Bytes& src, int size) {
    return ReadCountedBlock<int>(src, size, StreamUtil::ReadInt);
}

}  // namespace sorel::game
