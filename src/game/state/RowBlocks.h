#pragma once

#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"
#include "game/state/lib/Table.h"

namespace sorel::game {

// The byte blocks of the records.

template <class Write>
Bytes MakeBlock(Write write) {
    ByteArrayOutputStream os;
    write(os);
    return os.ToByteArray();
}

// The table's length, then one byte for each id.
template <class Row, class Value>
Bytes MakeByteRows(const Table<Row>& table, Value value, int forGap = 0) {
    return MakeBlock([&](OutputStream& os) {
        StreamUtil::WriteInt(os, table.Length());
        for (int id = 0; id < table.Length(); id++) {
            StreamUtil::WriteByte(os, table.Has(id) ? static_cast<int>(value(table[id])) : forGap);
        }
    });
}

// The table may have grown since the block was written: its new rows are left as they are.
template <class Row, class Take>
void ReadByteRows(const Bytes& block, const Table<Row>& table, Take take) {
    ByteArrayInputStream in(block);
    const int count = StreamUtil::ReadInt(in);
    for (int id = 0; id < count && id < table.Length(); id++) {
        const int8_t value = StreamUtil::ReadByte(in);
        if (table.Has(id)) take(table[id], value);
    }
}

}  // namespace sorel::game
