#pragma once

#include <ranges>

#include "codec/StreamUtil.h"
#include "game/state/AppData.h"
#include "game/state/lib/StringArrayStream.h"

namespace sorel::game {

// What the rows' source files share.

// A chance in percent passes when it is at least a number from 0 to 100, so one of 0 still passes now and then.
inline bool PassesChance(int chance) { return chance >= AppData::GetRand(101); }

// A number from a column of two: low, high.
inline int DrawBetween(const Array<int>& bounds) { return AppData::GetRand(bounds[0], bounds[1]); }

// Any one of a list of references; null, and no draw, for an empty one.
template <class T>
T DrawOneOf(const Vector<T>& list) {
    return list.IsEmpty() ? nullptr : list[AppData::GetRandInt(list.Size())];
}

template <std::ranges::forward_range Range>
std::ranges::range_value_t<Range> DrawOneOf(Range&& all) {
    const auto count = static_cast<int>(std::ranges::distance(all));
    return count == 0 ? nullptr : *std::ranges::next(all.begin(), AppData::GetRandInt(count));
}

inline void WriteFlag(OutputStream& os, Flag flag) { StreamUtil::WriteByte(os, static_cast<int>(flag)); }
inline Flag ReadFlag(InputStream& in) { return static_cast<Flag>(StreamUtil::ReadByte(in)); }

// A saved number that will serve as an index, from 0 to last.
inline int ReadIndex(InputStream& in, int last, const char* what) {
    const int index = StreamUtil::ReadInt(in);
    if (index < 0 || index > last)
        throw FormatException("The saved " + std::string(what) + " is " + std::to_string(index) + ".");
    return index;
}

}  // namespace sorel::game
