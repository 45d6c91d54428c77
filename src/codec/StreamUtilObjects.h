#pragma once

// The rarer forms of StreamUtil, kept out of its header, which the whole game includes. Version marks are in
// VersionObject.h, ids in app/CommonControl.h.

#include "base/util/EnumMember.h"
#include "base/value/FixedFloat.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"

namespace sorel::varnu::util {

inline void WriteFixedFloat(OutputStream& os, FixedFloat value) { value.Serialize(os); }
inline FixedFloat ReadFixedFloat(InputStream& stream) {
    FixedFloat value;
    value.Deserialize(stream);
    return value;
}

// A member of an enumeration by its name (see EnumMember). What is no member is an ArgumentException.
template <class T>
void WriteEnum(OutputStream& os, T data) {
    for (const EnumMember<T>& member : MembersOf(data)) {
        if (member.value == data) return StreamUtil::WriteString(os, std::string(member.name));
    }
    throw ArgumentException("No member of the enumeration has the value " + std::to_string(static_cast<int>(data)) +
                            ".");
}

template <class T>
T ReadEnum(InputStream& stream) {
    const std::string name = StreamUtil::ReadString(stream).value_or("");
    for (const EnumMember<T>& member : MembersOf(T{})) {
        if (member.name == name) return member.value;
    }
    throw ArgumentException("No member of the enumeration is named \"" + name + "\".");
}

namespace element {

template <class T>
inline constexpr bool IS_ARRAY = false;
template <class T>
inline constexpr bool IS_ARRAY<Array<T>> = true;
template <class T>
inline constexpr bool IS_ARRAY<std::optional<Array<T>>> = true;

// A stream with the length 1, in one byte, before it.
class ArrayOfOne : public InputStream {
public:
    explicit ArrayOfOne(InputStream& stream) : stream_(stream) {}

    int Read(std::span<uint8_t> buffer) override {
        if (lengthRead_ || buffer.empty()) return stream_.Read(buffer);
        lengthRead_ = true;
        buffer[0] = 1;
        return 1;
    }
    int Available() override { return lengthRead_ ? stream_.Available() : 1; }

private:
    InputStream& stream_;
    bool lengthRead_ = false;
};

}  // namespace element

// One value of any type that StreamUtil::WriteArray takes as an element, in that form: it is an array of one without
// its length. An array has a byte before it that tells whether it is there; a record is stored as by StreamUtil.
template <class T>
void WriteObject(OutputStream& os, const T& object) {
    if constexpr (requires { object->Serialize(os); }) {
        StreamUtil::WriteObject(os, object);
    } else if constexpr (element::IS_ARRAY<T>) {
        bool present = true;
        if constexpr (requires { object.has_value(); }) present = object.has_value();
        StreamUtil::WriteBoolean(os, present);
        if (present) StreamUtil::WriteArray(os, object, 4);
    } else {
        ByteArrayOutputStream array;
        StreamUtil::WriteArray(array, Array<T>(1, object), 1);
        os.Write(array.View().subspan(1));
    }
}

template <class T>
T ReadObject(InputStream& stream) {
    if constexpr (requires(T object) { object->Deserialize(stream); }) {
        return StreamUtil::ReadObject<std::remove_reference_t<decltype(*T())>>(stream);
    } else if constexpr (element::IS_ARRAY<T> && requires(T array) { array.has_value(); }) {
        if (!StreamUtil::ReadBoolean(stream)) return std::nullopt;
        return StreamUtil::ReadArray<typename T::value_type::value_type>(stream, 4);
    } else if constexpr (element::IS_ARRAY<T>) {
        return ReadObject<std::optional<T>>(stream).value_or(T());
    } else {
        element::ArrayOfOne array(stream);
        return StreamUtil::ReadArray<T>(array, 1).value()[0];
    }
}

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::ReadEnum;
using varnu::util::ReadFixedFloat;
using varnu::util::ReadObject;
using varnu::util::WriteEnum;
using varnu::util::WriteFixedFloat;
using varnu::util::WriteObject;
}  // namespace sorel
