/*
 * Turns the friend data into bytes for the system record and back. The play time history and the
 * friends whose bonus is unpaid are packed as two binary blocks inside friSave_, next to its
 * numbers and the nickname. Readers and writers must keep the same order of fields, since the
 * blocks carry no names or version of their own.
 */
#include "codec/Property.h"
#include "game/online/friends/FriendData.h"
#include "game/state/RowBlocks.h"

namespace sorel::game {
namespace {

// A string stored as null is read as an empty one.
std::string ReadText(InputStream& in) { return StreamUtil::ReadString(in).value_or(""); }

template <class T, class WriteItem>
Bytes PackList(const Vector<T>& list, WriteItem write) {
    // The count goes first, so an empty list still makes a block that isn't empty.
    return MakeBlock([&](OutputStream& os) {
        StreamUtil::WriteInt(os, list.Size());
        for (const T& item : list) write(os, item);
    });
}

template <class T>
Vector<T> UnpackList(const std::optional<Bytes>& block, T (*read)(InputStream&)) {
    Vector<T> list;
    // A missing or empty block gives an empty list; reading a count from it would fail.
    if (!block || block->empty()) return list;
    ByteArrayInputStream in(*block);
    for (int left = StreamUtil::ReadInt(in); left > 0; left--) list.Add(read(in));
    return list;
}

void WriteHistory(OutputStream& os, const FriendPlayTimeData& entry) {
    StreamUtil::WriteString(os, entry.friendId_);
    StreamUtil::WriteInt(os, entry.minute_);
    StreamUtil::WriteInt(os, entry.state_);
}

FriendPlayTimeData ReadHistory(InputStream& in) {
    FriendPlayTimeData entry;
    entry.friendId_ = ReadText(in);
    entry.minute_ = StreamUtil::ReadInt(in);
    entry.state_ = StreamUtil::ReadInt(in);
    return entry;
}

void WriteFriend(OutputStream& os, const Ref<Friend>& other) {
    StreamUtil::WriteString(os, other->friendId_);
    StreamUtil::WriteInt(os, other->state_);
    StreamUtil::WriteInt(os, other->minute_);
    StreamUtil::WriteInt(os, other->updated_);
    StreamUtil::WriteString(os, other->name_);
}

Ref<Friend> ReadFriend(InputStream& in) {
    // The fields are read into locals one by one because C++ doesn't fix the order in which
    // arguments are evaluated. The name is last in the stream, so it alone may be read inside the
    // call.
    const std::string id = ReadText(in);
    const int state = StreamUtil::ReadInt(in);
    const int minute = StreamUtil::ReadInt(in);
    const int updated = StreamUtil::ReadInt(in);
    return MakeRef<Friend>(id, ReadText(in), state, minute, updated);
}

}  // namespace

void FriendData::ResetBlock() {
    // The _END values set the number of slots. The blocks start as empty bytes rather than null.
    friSave_ = Property(Array<Property>(), Array<int>(FRISAVEI_END), Array<int64_t>(), Array<std::string>(FRISAVES_END),
                        Array<std::optional<Bytes>>(FRISAVEB_END, Bytes()));
}

void FriendData::Load(const Bytes& data) {
    ResetBlock();
    friSave_.Load(data);
    UnpackFriendBinalyData();
    // Taken before any refresh of this run adds to the total, so it holds the sum as it was saved.
    friSave_.ints[FRISAVEI_MINUTE_PREVIOUS] = friSave_.ints[FRISAVEI_MINUTE_TOTAL];
}

Bytes FriendData::Write() {
    // The lists are changed outside friSave_, so without this step the old blocks would be
    // written.
    PackFriendBinalyData();
    return friSave_.ToByteArray();
}

void FriendData::PackFriendBinalyData() {
    friSave_.bins[FRISAVEB_FRIEND_HISTORY] = PackList(friendHistory_, WriteHistory);
    friSave_.bins[FRISAVEB_NEW_FRIEND] = PackList(newFriendList_, WriteFriend);
}

void FriendData::UnpackFriendBinalyData() {
    const std::optional<Bytes>& history = friSave_.bins[FRISAVEB_FRIEND_HISTORY];
    // An empty block means that no lists were ever packed, as even an empty list has its count.
    if (!history || history->empty()) return;
    friendHistory_ = UnpackList(history, ReadHistory);
    newFriendList_ = UnpackList(friSave_.bins[FRISAVEB_NEW_FRIEND], ReadFriend);
}

}  // namespace sorel::game
