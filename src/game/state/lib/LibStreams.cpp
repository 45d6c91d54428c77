/*
 * Reads arrays, counts and floats from saved records. The array readers name their element type
 * and leave the work to one template. ReadFloat asks the loaded save which layout is in force at
 * each call, so that flag must be set before floats are read.
 */
#include <fmt/format.h>

#include "codec/EOFException.h"
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {

Array<int> Lib::ReadIntArray(InputStream& in) { return ReadArray<Array<int>>(in); }
Array<int64_t> Lib::ReadLongArray(InputStream& in) { return ReadArray<Array<int64_t>>(in); }
Array<int16_t> Lib::ReadShortArray(InputStream& in) { return ReadArray<Array<int16_t>>(in); }
Array<int8_t> Lib::ReadByteArray(InputStream& in) { return ReadArray<Array<int8_t>>(in); }
Array<Array<int>> Lib::ReadIntDoubleArray(InputStream& in) { return ReadArray<Array<Array<int>>>(in); }
Array<Array<int64_t>> Lib::ReadLongDoubleArray(InputStream& in) { return ReadArray<Array<Array<int64_t>>>(in); }
Array<Array<int8_t>> Lib::ReadByteDoubleArray(InputStream& in) { return ReadArray<Array<Array<int8_t>>>(in); }
Array<ExInt> Lib::ReadExIntArray(InputStream& in) { return ReadArray<Array<ExInt>>(in); }
Array<ExLong> Lib::ReadExLongArray(InputStream& in) { return ReadArray<Array<ExLong>>(in); }

Array<int> Lib::ReadIntArrayLength(InputStream& in, Array<int> defaults) {
    const Array<int> stored = ReadIntArray(in);
    // Stored values replace the front of the defaults, and the length stays that of the defaults:
    // {9} over {1, 2, 3} gives {9, 2, 3}, and surplus stored values are dropped.
    std::copy_n(stored.begin(), std::min(stored.Length(), defaults.Length()), defaults.begin());
    return defaults;
}

int Lib::ReadCount(InputStream& in, int bytesEach) {
    const int count = StreamUtil::ReadInt(in);
    // Checks the count against the bytes left before a caller acts on it: 1000 things of 4 bytes
    // don't fit in 100. The product is in 64 bits, since a huge count could overflow an int and
    // pass.
    if (count < 0 || int64_t{count} * bytesEach > in.Available()) {
        throw EOFException(fmt::format("A record counts {} things in its last {} bytes.", count, in.Available()));
    }
    return count;
}

bool Lib::IsOldLayout() { return apdat_ && apdat_->save_ && apdat_->save_->ints[SAVEI_RESTORE_OLD_LOAD] == 1; }

float Lib::ReadFloat(InputStream& in) {
    return IsOldLayout() ? StreamUtil::ReadFloat_iOS_OLD(in) : StreamUtil::ReadFloat(in);
}

}  // namespace sorel::game
