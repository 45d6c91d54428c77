#include "codec/Property.h"

#include <fmt/format.h>

#include <algorithm>

#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"
#include "core/Guard.h"

namespace sorel::varnu::util {
namespace {

// The texts of a bag never pass through the table of stored texts.
auto Untranslated() {
    return Guard(
        [before = std::exchange(StreamUtil::TranslateEnable, false)] { StreamUtil::TranslateEnable = before; });
}

constexpr int MAX_NESTING = 32;  // of bags inside bags; saves have two or three

// A child's own bytes inside its parent's stream.
class BlockStream : public InputStream {
public:
    BlockStream(InputStream& parent, int length) : parent_(parent), left_(length) {}

    using InputStream::Read;
    int Read(std::span<uint8_t> buffer) override {
        const int count = parent_.Read(buffer.first(std::min(buffer.size(), static_cast<size_t>(left_))));
        if (count > 0) left_ -= count;
        return count;
    }
    int Available() override { return std::min(left_, parent_.Available()); }
    int Left() const { return left_; }

private:
    InputStream& parent_;
    int left_;
};

// Reads the items of one section. An absent section takes them all. Its size may be damaged, so it grows with what is
// really there.
template <class T, class ReadItem>
void ReadItems(Section<T>& section, int size, ReadItem readItem) {
    const bool grow = !section.present;
    if (grow && size < 0) throw FormatException(fmt::format("A section of {} items.", size));
    section.present = true;
    for (int i = 0; i < size; i++) {
        if (grow && i == section.Length()) section.Resize(std::min(size, 2 * i + 16));
        if (i < section.Length()) {
            section[i] = readItem(section[i]);
        } else {
            readItem(T{});
        }
    }
}

// How many bytes a bag has in its stored form.
int64_t StoredSize(const Property& bag) {
    int64_t size = 4 + 8 * PropertyBase::TYPE_END + 4 * bag.ints.Length() + 8 * bag.lngs.Length();
    for (const Property& child : bag.pros) size += 4 + StoredSize(child);
    for (const std::string& text : bag.strs) size += 4 + static_cast<int64_t>(text.size());
    for (const std::optional<Bytes>& bytes : bag.bins) size += 4 + (bytes ? bytes->Length() : 0);
    return size;
}

}  // namespace

const char* PropertyBase::GetTypeTag(int type) {
    constexpr const char* TAGS[] = {"pro", "int", "lng", "str", "bin"};
    return type >= 0 && type < TYPE_END ? TAGS[type] : nullptr;
}

Property::Property(Section<Property> pros, Section<int> ints, Section<int64_t> lngs, Section<std::string> strs,
                   Section<std::optional<Bytes>> bins)
    : pros(std::move(pros)), ints(std::move(ints)), lngs(std::move(lngs)), strs(std::move(strs)) {
    this->bins = std::move(bins);
}

void Property::Load(const Bytes& data) {
    ByteArrayInputStream stream(data);
    Load(stream);
}

void Property::Load(InputStream& stream) { Load(stream, 0, false); }

void Property::Load_iOS_OLD(const Bytes& data) {
    ByteArrayInputStream stream(data);
    Load_iOS_OLD(stream);
}

void Property::Load_iOS_OLD(InputStream& stream) { Load(stream, 0, true); }

void Property::Load(InputStream& stream, int depth, bool mayEndEarly) {
    if (depth > MAX_NESTING) throw FormatException(fmt::format("Bags are nested deeper than {} levels.", MAX_NESTING));
    const int sections = StreamUtil::ReadInt(stream);
    for (int i = 0; i < sections; i++) {
        if (mayEndEarly && stream.Available() <= 0) return;
        const int type = StreamUtil::ReadInt(stream);
        const int size = StreamUtil::ReadInt(stream);
        Read(stream, type, size, depth);
    }
}

void Property::Read(InputStream& stream, int type, int size, int depth) {
    switch (type) {
        case TYPE_PRO:
            return ReadItems(pros, size, [&](Property child) {
                const int length = StreamUtil::ReadInt(stream);
                if (length < 0) throw FormatException("A child bag is missing.");
                BlockStream block(stream, length);
                child.Load(block, depth + 1, false);
                StreamUtil::Read(stream, block.Left());
                return child;
            });
        case TYPE_INT:
            return ReadItems(ints, size, [&](int) { return StreamUtil::ReadInt(stream); });
        case TYPE_LNG:
            return ReadItems(lngs, size, [&](int64_t) { return StreamUtil::ReadLong(stream); });
        case TYPE_STR:
            return ReadItems(strs, size, [&](const std::string&) {
                const auto asStored = Untranslated();
                return StreamUtil::ReadString(stream).value_or(std::string());
            });
        case TYPE_BIN:
            return ReadItems(bins, size, [&](const std::optional<Bytes>&) { return StreamUtil::Read(stream, true); });
    }
}

Bytes Property::ToByteArray() const {
    ByteArrayOutputStream stream(static_cast<int>(StoredSize(*this)));
    ToByteArray(stream);
    return stream.ToByteArray();
}

void Property::ToByteArray(OutputStream& stream) const {
    StreamUtil::WriteInt(stream, TYPE_END);
    for (int type = 0; type < TYPE_END; type++) {
        StreamUtil::WriteInt(stream, type);
        StreamUtil::WriteInt(stream, Size(type));
        Write(stream, type);
    }
}

void Property::Write(OutputStream& stream, int type) const {
    if (type == TYPE_PRO) {
        for (const Property& child : pros) {
            StreamUtil::WriteInt(stream, static_cast<int>(StoredSize(child)));
            child.ToByteArray(stream);
        }
    }
    if (type == TYPE_INT)
        for (const int item : ints) StreamUtil::WriteInt(stream, item);
    if (type == TYPE_LNG)
        for (const int64_t item : lngs) StreamUtil::WriteLong(stream, item);
    if (type == TYPE_STR) {
        const auto asStored = Untranslated();
        for (const std::string& item : strs) StreamUtil::WriteString(stream, item);
    }
    if (type == TYPE_BIN)
        for (const std::optional<Bytes>& item : bins) StreamUtil::Write(stream, item, true);
}

void Property::DisposeBin() {
    for (std::optional<Bytes>& item : bins) item = Bytes();
}

}  // namespace sorel::varnu::util
