#pragma once

#include "base/util/EnumArray.h"
#include "codec/StreamUtilObjects.h"

namespace sorel::varnu::util {

// An EnumArray that is stored as its count and its slots. It outlives changes at the end of its enumeration: stored
// slots beyond its length are dropped, and those that weren't stored keep their values.
template <class T, class U>
class StoredEnumArray : public EnumArray<T, U> {
public:
    using EnumArray<T, U>::EnumArray;

    void Serialize(OutputStream& stream) const {
        StreamUtil::WriteInt(stream, this->Length());
        for (const U& slot : *this) WriteObject(stream, slot);
    }
    void Deserialize(InputStream& stream) {
        const int count = StreamUtil::ReadInt(stream);
        for (int i = 0; i < count; i++) {
            U value = ReadObject<U>(stream);
            if (i < this->Length()) (*this)[i] = std::move(value);
        }
    }
};

template <class T>
using EnumInts = StoredEnumArray<T, int>;
template <class T>
using EnumStrs = StoredEnumArray<T, std::optional<std::string>>;

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::EnumInts;
using varnu::util::EnumStrs;
}  // namespace sorel
