#pragma once

#include <functional>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "codec/InputStream.h"
#include "codec/OutputStream.h"
#include "core/Ref.h"

namespace sorel::varnu::type {
struct Point;
struct PointF;
struct Location;
struct Circle;
struct CircleF;
struct Cylinder;
struct CylinderF;
struct Rect;
struct RectF;
struct Size;
struct SizeF;
}  // namespace sorel::varnu::type
namespace sorel::varnu::m3d4::util3d {
struct Vector3D;
}

namespace sorel::varnu::util {

class SecureString;

// How every record is stored and sent: plain fields one after another, numbers big-endian, byte blocks and texts with
// a 32-bit length before them (-1 for null). Data that ends too early is an EOFException "request[4] read[1]"; no
// read takes more memory than the stream has bytes for.
class StreamUtil {
public:
    // Byte blocks. A size of -1 is null and reads nothing.
    static std::optional<Bytes> Read(InputStream& stream, int size);
    static Bytes& Read(InputStream& stream, Bytes& buffer, int size);
    static void ReadFully(InputStream& stream, std::span<uint8_t> buffer);
    static Bytes Read(InputStream& stream);                                // up to the end
    static std::optional<Bytes> Read(InputStream& stream, bool withSize);  // with its length before it, or to the end
    static void Write(OutputStream& os, const Bytes& data) { os.Write(data); }
    static void Write(OutputStream& os, const Bytes& data, bool withSize);
    static void Write(OutputStream& os, const std::optional<Bytes>& data, bool withSize);

    static int8_t ReadByte(InputStream& stream);
    static uint8_t ReadUnsignedByte(InputStream& stream);
    static int16_t ReadShort(InputStream& stream);
    static int16_t ReadShortLE(InputStream& stream);
    static uint16_t ReadUnsignedShort(InputStream& stream);
    static int32_t ReadInt(InputStream& stream);
    static int32_t ReadIntLE(InputStream& stream);
    static uint32_t ReadUnsignedInt(InputStream& stream);
    static int64_t ReadLong(InputStream& stream);
    static int64_t ReadLongLE(InputStream& stream);
    static uint64_t ReadUnsignedLong(InputStream& stream);
    static bool ReadBoolean(InputStream& stream);  // true for 1 only
    static float ReadFloat(InputStream& stream);
    static float ReadFloat_iOS_OLD(InputStream& stream);  // an integer holding the value times 10000
    static double ReadDouble(InputStream& stream);

    // The low bits of the value, signed or not.
    static void WriteByte(OutputStream& os, int value);
    static void WriteShort(OutputStream& os, int value);
    static void WriteInt(OutputStream& os, int32_t value);
    static void WriteLong(OutputStream& os, int64_t value);
    static void WriteBoolean(OutputStream& os, bool value);
    static void WriteFloat(OutputStream& os, float value);
    static void WriteDouble(OutputStream& os, double value);

    // Texts that are no UTF-8 are read as Shift_JIS.
    static std::optional<std::string> ReadString(InputStream& stream);
    static void WriteString(OutputStream& os, const std::string& text);
    static void WriteString(OutputStream& os, const char* text) { WriteString(os, std::string(text)); }
    static void WriteString(OutputStream& os, const std::optional<std::string>& text);
    static void WriteString(OutputStream& os, const SecureString& text);

    // With Config SAVEDATA_LOCALIZE stored texts are read through "translate_table.txt", and a developer's run collects
    // what is written into that file.
    static std::string ReadTranslate(const std::string& text);
    static void WriteTranslate(const std::string& text);
    inline static thread_local bool TranslateEnable = true;  // a writer may switch it off for itself

    // Value types. An empty one is a sentinel in every field, and comes back as the type's Null.
    static constexpr int INT_NULL = 123456789;
    static constexpr float FLOAT_NULL = 123456792.0f;
    static constexpr double DOUBLE_NULL = 123456789.0;

    static void WritePoint(OutputStream& os, const type::Point& value);
    static void WritePointF(OutputStream& os, const type::PointF& value);
    static void WriteLocation(OutputStream& os, const type::Location& value);
    static void WriteCircle(OutputStream& os, const type::Circle& value);
    static void WriteCircleF(OutputStream& os, const type::CircleF& value);
    static void WriteCylinder(OutputStream& os, const type::Cylinder& value);
    static void WriteCylinderF(OutputStream& os, const type::CylinderF& value);
    static void WriteRect(OutputStream& os, const type::Rect& value);
    static void WriteRectF(OutputStream& os, const type::RectF& value);
    static void WriteSize(OutputStream& os, const type::Size& value);
    static void WriteSizeF(OutputStream& os, const type::SizeF& value);
    static void WriteVector3D(OutputStream& os, const m3d4::util3d::Vector3D& value);

    static type::Point ReadPoint(InputStream& stream);
    static type::PointF ReadPointF(InputStream& stream);
    static type::Location ReadLocation(InputStream& stream);
    static type::Circle ReadCircle(InputStream& stream);
    static type::CircleF ReadCircleF(InputStream& stream);
    static type::Cylinder ReadCylinder(InputStream& stream);
    static type::CylinderF ReadCylinderF(InputStream& stream);
    static type::Rect ReadRect(InputStream& stream);
    static type::RectF ReadRectF(InputStream& stream);
    static type::Size ReadSize(InputStream& stream);
    static type::SizeF ReadSizeF(InputStream& stream);
    static m3d4::util3d::Vector3D ReadVector3D(InputStream& stream);
    static m3d4::util3d::Vector3D ReadVector3D_iOS_OLD(InputStream& stream);

    // A record that may be null: one byte, 1 when it is there, then what its Serialize writes.
    template <class T>
    static void WriteObject(OutputStream& os, const Ref<T>& object) {
        WriteBoolean(os, object != nullptr);
        if (object) object->Serialize(os);
    }
    template <class T>
    static Ref<T> ReadObject(InputStream& stream) {
        if (!ReadBoolean(stream)) return nullptr;
        Ref<T> object = MakeRef<T>();
        object->Deserialize(stream);
        return object;
    }
    // Into an object that is there already, which stays as it is when the stream tells of no more bytes. False when a
    // null was stored.
    template <class T>
    static bool ReadObject(InputStream& stream, T& object) {
        if (stream.Available() <= 0) return true;
        if (!ReadBoolean(stream)) return false;
        object.Deserialize(stream);
        return true;
    }

    // Arrays: a length of 1, 2, 4 or 8 bytes (-1 for null), then the elements. An element is a number in its own width,
    // an enumerator in 32 bits, a text, a holder of one of these, an array, or a record as WriteObject writes it.
    // Nothing is read from a stream that tells of no more bytes: the result is null, or the array given to fill.
    template <class T>
    static void WriteArray(OutputStream& os, const Array<T>& array, int arrayLengthBytes) {
        WriteArrayLength(os, array.Length(), arrayLengthBytes);
        for (const T& item : array) WriteElement(os, item, arrayLengthBytes);
    }
    template <class T>
    static void WriteArray(OutputStream& os, const std::optional<Array<T>>& array, int arrayLengthBytes) {
        if (array) {
            WriteArray(os, *array, arrayLengthBytes);
        } else {
            WriteArrayLength(os, -1, arrayLengthBytes);
        }
    }
    template <class T>
    static std::optional<Array<T>> ReadArray(InputStream& stream, int arrayLengthBytes) {
        if (stream.Available() <= 0) return std::nullopt;
        return ReadStoredArray<T>(stream, arrayLengthBytes);
    }
    // Fills as many elements as both have. False when a null was stored.
    template <class T>
    static bool ReadArray(InputStream& stream, Array<T>& array, int arrayLengthBytes) {
        if (stream.Available() <= 0) return true;
        std::optional<Array<T>> stored = ReadArray<T>(stream, arrayLengthBytes);
        if (!stored) return false;
        for (int i = 0; i < array.Length() && i < stored->Length(); i++) array[i] = std::move((*stored)[i]);
        return true;
    }
    // One byte, 1 for null and else 0, then the 32-bit count of rows and each row with its own.
    static void WriteDoubleIntArray(OutputStream& os, const std::optional<Array<Array<int>>>& data);

    // What has to wait until a whole structure is read: run in the order of adding, those added meanwhile included.
    using FinalDeserialize = std::function<void()>;
    static void AddFinalDeserialize(FinalDeserialize method);
    static void ExecuteFinalDeserialize();
    static void ClearFinalDeserialize();
    static void PushFinalDeserialize();  // starts a list of its own
    static void PopFinalDeserialize();   // runs it and goes back to the one before

private:
    static void WriteArrayLength(OutputStream& os, int length, int arrayLengthBytes);
    static int64_t ReadArrayLength(InputStream& stream, int arrayLengthBytes);

    template <class T>
    static std::optional<Array<T>> ReadStoredArray(InputStream& stream, int arrayLengthBytes) {
        const int64_t length = ReadArrayLength(stream, arrayLengthBytes);
        if (length < 0) return std::nullopt;
        std::vector<T> items;  // grows with what is read: the length may be damaged
        for (int64_t i = 0; i < length; i++) items.push_back(ReadElement<T>(stream, arrayLengthBytes));
        return Array<T>(items.begin(), items.end());
    }

    template <class T>
    static void WriteElement(OutputStream& os, const T& item, int arrayLengthBytes) {
        if constexpr (std::is_enum_v<T>) {
            WriteInt(os, static_cast<int>(item));
        } else if constexpr (std::is_same_v<T, float>) {
            WriteFloat(os, item);
        } else if constexpr (std::is_same_v<T, double>) {
            WriteDouble(os, item);
        } else if constexpr (std::is_integral_v<T>) {
            if constexpr (sizeof(T) == 1) WriteByte(os, item);
            if constexpr (sizeof(T) == 2) WriteShort(os, item);
            if constexpr (sizeof(T) == 4) WriteInt(os, static_cast<int32_t>(item));
            if constexpr (sizeof(T) == 8) WriteLong(os, static_cast<int64_t>(item));
        } else if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, std::optional<std::string>>) {
            WriteString(os, item);
        } else if constexpr (requires { WriteArray(os, item, arrayLengthBytes); }) {
            WriteArray(os, item, arrayLengthBytes);
        } else if constexpr (requires { WriteObject(os, item); }) {
            WriteObject(os, item);
        } else {
            WriteElement(os, item.Get(), arrayLengthBytes);
        }
    }
    template <class T>
    static T ReadElement(InputStream& stream, int arrayLengthBytes) {
        if constexpr (std::is_enum_v<T>) {
            return static_cast<T>(ReadInt(stream));
        } else if constexpr (std::is_same_v<T, bool>) {
            return ReadBoolean(stream);
        } else if constexpr (std::is_same_v<T, float>) {
            return ReadFloat(stream);
        } else if constexpr (std::is_same_v<T, double>) {
            return ReadDouble(stream);
        } else if constexpr (std::is_integral_v<T>) {
            if constexpr (sizeof(T) == 1) return static_cast<T>(ReadByte(stream));
            if constexpr (sizeof(T) == 2) return static_cast<T>(ReadShort(stream));
            if constexpr (sizeof(T) == 4) return static_cast<T>(ReadInt(stream));
            if constexpr (sizeof(T) == 8) return static_cast<T>(ReadLong(stream));
        } else if constexpr (std::is_same_v<T, std::string>) {
            return ReadString(stream).value_or(std::string());
        } else if constexpr (std::is_same_v<T, std::optional<std::string>>) {
            return ReadString(stream);
        } else if constexpr (requires(T array) {
                                 WriteArray(std::declval<OutputStream&>(), array, arrayLengthBytes);
                             }) {
            return ReadNested(stream, arrayLengthBytes, static_cast<T*>(nullptr));
        } else if constexpr (requires(T object) { WriteObject(std::declval<OutputStream&>(), object); }) {
            return ReadObject<typename std::remove_reference_t<decltype(*std::declval<T>())>>(stream);
        } else {
            return T(ReadElement<std::decay_t<decltype(std::declval<T>().Get())>>(stream, arrayLengthBytes));
        }
    }
    template <class T>
    static Array<T> ReadNested(InputStream& stream, int arrayLengthBytes, Array<T>*) {
        return ReadStoredArray<T>(stream, arrayLengthBytes).value_or(Array<T>());
    }
    template <class T>
    static std::optional<Array<T>> ReadNested(InputStream& stream, int arrayLengthBytes, std::optional<Array<T>>*) {
        return ReadStoredArray<T>(stream, arrayLengthBytes);
    }
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::StreamUtil;
}
