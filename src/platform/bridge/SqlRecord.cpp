/*
 * Holds the columns of one row and turns them into bytes and back. Pack writes a name, a type byte
 * and then the value for each column, and Unpack walks the same sequence until no bytes are left,
 * storing what it reads through Set. A change to the layout on one side needs the same change on
 * the other.
 */
#include "platform/bridge/SqlRecord.h"

#include <algorithm>

#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"

namespace sorel::varnu::native {
namespace {

// The order is that of the alternatives in Value, because Pack writes index() as the type byte and
// Unpack compares the byte with these names.
enum { TYPE_INT, TYPE_STRING, TYPE_BYTES, TYPE_NULL };

template <class T>
SqlRecord::Value OrNull(std::optional<T> value) {
    return value ? SqlRecord::Value(std::move(*value)) : SqlRecord::Value(std::in_place_index<TYPE_NULL>);
}

}  // namespace

SqlRecord::SqlRecord(std::initializer_list<Column> columns) {
    for (const auto& [name, value] : columns) Set(name, value);
}

// A name that is already there keeps its place and gets the new value: setting a, b and a again
// leaves the order a, b.
void SqlRecord::Set(const std::string& name, Value value) {
    const auto column = std::ranges::find(columns_, name, &Column::first);
    if (column == columns_.end()) {
        columns_.emplace_back(name, std::move(value));
    } else {
        column->second = std::move(value);
    }
}

// The result points into columns_, so a later Set that adds a column can leave it dangling.
Ptr<const SqlRecord::Value> SqlRecord::Find(const std::string& name) const {
    const auto column = std::ranges::find(columns_, name, &Column::first);
    return column == columns_.end() ? nullptr : &column->second;
}

Bytes SqlRecord::Pack() const {
    ByteArrayOutputStream os;
    for (const auto& [name, value] : columns_) {
        StreamUtil::WriteString(os, name);
        StreamUtil::WriteByte(os, static_cast<int>(value.index()));
        // At most one of these three matches. A null column matches none and ends after its type
        // byte.
        if (const auto* number = std::get_if<TYPE_INT>(&value)) StreamUtil::WriteInt(os, *number);
        if (const auto* text = std::get_if<TYPE_STRING>(&value)) StreamUtil::WriteString(os, *text);
        if (const auto* bytes = std::get_if<TYPE_BYTES>(&value)) StreamUtil::Write(os, *bytes, true);
    }
    return os.ToByteArray();
}

SqlRecord SqlRecord::Unpack(const Bytes& packed) {
    SqlRecord record;
    for (ByteArrayInputStream is(packed); is.Available() > 0;) {
        const std::string name = StreamUtil::ReadString(is).value_or("");
        const int type = StreamUtil::ReadByte(is);
        if (type == TYPE_INT) record.Set(name, StreamUtil::ReadInt(is));
        // A text or byte array that is read as null becomes a null column instead of an empty
        // value.
        if (type == TYPE_STRING) record.Set(name, OrNull(StreamUtil::ReadString(is)));
        if (type == TYPE_BYTES) record.Set(name, OrNull(StreamUtil::Read(is, true)));
        if (type == TYPE_NULL) record.Set(name, Value(std::in_place_index<TYPE_NULL>));
    }
    return record;
}

}  // namespace sorel::varnu::native
