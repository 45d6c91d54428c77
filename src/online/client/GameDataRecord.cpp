/*
 * Keeps a row's entries in one list, where a name may stand twice: once as a column to read and
 * once as a value to write. The Add methods fill the list, Acquire puts the server's values into
 * the get entries, and the value getters go through Find, which decides which of the two entries
 * counts. Text is kept as UTF-8 bytes and numbers as decimal text. Pack writes the form for a
 * request and Serialize the one for storage, which Deserialize has to read in the same order.
 */
#include "online/client/GameDataRecord.h"

#include <fmt/format.h>

#include "base/java/JInteger.h"
#include "base/java/JLong.h"
#include "base/util/StringUtil.h"
#include "codec/StreamUtil.h"
#include "core/Guard.h"
#include "core/Text.h"
#include "online/client/VarnuBase.h"
#include "online/http/Utf8.h"

namespace sorel::varnu::system {
namespace {

int OwnFriendId() { return JInteger::ParseInt(VarnuBase::GetInstance().GetFriendId()); }

// An entry without a value gives null, which is not the same as empty bytes.
Body ValueOf(const GameDataRecord::Data& entry) { return entry.value_ ? Body(entry.value_->Get()) : std::nullopt; }

}  // namespace

GameDataRecord::GameDataRecord(int friendId, int number, const std::string& list, bool insert)
    : GameDataRecord(friendId, number, insert) {
    AddList(list);
}

GameDataRecord::GameDataRecord(int number, bool insert) : GameDataRecord(OwnFriendId(), number, insert) {}

GameDataRecord::GameDataRecord(int number, const std::string& list, bool insert)
    : GameDataRecord(OwnFriendId(), number, list, insert) {}

// --- Entries ---

GameDataRecord::Data* GameDataRecord::FindEntry(const std::string& name, bool set) {
    // The kind is part of the match, so a get entry and a set entry of one name never stand in for
    // each other.
    for (Data& entry : dataSet_) {
        if (entry.toset_ == set && entry.name_.Get() == name) return &entry;
    }
    return nullptr;
}

void GameDataRecord::Add(const std::string& name) {
    // Asking again for a column keeps the first entry, with whatever the server has already filled
    // in.
    if (!FindEntry(name, false)) dataSet_.Add({.name_ = name});
}

void GameDataRecord::Add(const std::string& name, const std::string& text) { Add(name, Body(ToUtf8(text))); }

void GameDataRecord::Add(const std::string& name, const std::optional<Bytes>& value) {
    // A later value replaces the earlier one: score 5 and then score 7 leave a single set entry
    // with 7.
    if (!FindEntry(name, true)) dataSet_.Add({.name_ = name, .toset_ = true});
    FindEntry(name, true)->value_ = SecureByteArray::ValueOf(value);
}

void GameDataRecord::AddList(const std::string& list) {
    for (const std::string& piece : StringUtil::Split(list, ",")) {
        const size_t equals = piece.find('=');
        if (equals == std::string::npos) {
            Add(piece);
        } else {
            // Only the first equals sign splits and only the name is trimmed: "note = a=b" writes
            // " a=b" to note. A value with a comma can't come this way, as the list is split at
            // commas first.
            Add(std::string(text::Trim(piece.substr(0, equals))), piece.substr(equals + 1));
        }
    }
}

// A column that was not asked for is ignored. A null value still marks the entry as acquired, so
// from then on it hides a value to be written under the same name.
void GameDataRecord::Acquire(const std::string& name, const std::optional<Bytes>& value) {
    Data* const entry = FindEntry(name, false);
    if (!entry) return;
    entry->value_ = SecureByteArray::ValueOf(value);
    entry->acquired_ = true;
}

// --- Values ---

const GameDataRecord::Data* GameDataRecord::Find(const std::string& name) const {
    // An acquired get entry wins wherever it stands in the list; an unanswered one is passed over.
    // With "score,score=5" this finds the 5 at first, and after Acquire has brought 7 it finds the
    // 7.
    const Data* toWrite = nullptr;
    for (const Data& entry : dataSet_) {
        if (entry.name_.Get() != name) continue;
        if (!entry.toset_ && entry.acquired_) return &entry;
        if (entry.toset_ && !toWrite) toWrite = &entry;
    }
    return toWrite;
}

// Null means either that no entry counts or that its value is null; TryGetData tells the two
// apart.
std::optional<Bytes> GameDataRecord::GetData(const std::string& name) const {
    const Data* const entry = Find(name);
    return entry ? ValueOf(*entry) : std::nullopt;
}

std::optional<std::string> GameDataRecord::GetString(const std::string& name) const {
    const Body value = GetData(name);
    return value ? std::optional(JString::New(*value)) : std::nullopt;
}

int GameDataRecord::GetInteger(const std::string& name) const {
    int value;
    TryGetInteger(name, value, INT32_MIN);
    return value;
}

int64_t GameDataRecord::GetValue(const std::string& name) const {
    int64_t value;
    TryGetValue(name, value, INT64_MIN);
    return value;
}

// True as soon as an entry counts, even if its value is null; def is then not used.
bool GameDataRecord::TryGetData(const std::string& name, Body& value, const Body& def) const {
    const Data* const entry = Find(name);
    value = entry ? ValueOf(*entry) : def;
    return entry != nullptr;
}

// Unlike in TryGetData, a null value counts as absent here and gives def. The number getters
// follow this rule too.
bool GameDataRecord::TryGetString(const std::string& name, std::string& value, const std::string& def) const {
    const std::optional<std::string> text = GetString(name);
    value = text.value_or(def);
    return text.has_value();
}

bool GameDataRecord::TryGetInteger(const std::string& name, int& value, int def) const {
    const std::optional<std::string> text = GetString(name);
    value = text ? JInteger::ParseInt(*text) : def;
    return text.has_value();
}

bool GameDataRecord::TryGetValue(const std::string& name, int64_t& value, int64_t def) const {
    const std::optional<std::string> text = GetString(name);
    value = text ? JLong::ParseLong(*text) : def;
    return text.has_value();
}

// Each name comes once, in the order of first appearance. Unanswered get entries are included, so
// Contains may be false for a name from here.
Array<std::string> GameDataRecord::GetNames() const {
    Vector<std::string> names;
    for (const Data& entry : dataSet_) {
        if (!names.Contains(entry.name_)) names.Add(entry.name_);
    }
    return names.ToArray();
}

// --- Copies and forms ---

// A name with a dot is a column of another table, which can only be read.
GameDataRecord GameDataRecord::Copy(bool set) const {
    // Only the key and the insert flag carry over; the user id starts again at -1 and exist_ at
    // true.
    GameDataRecord copy(friendId_, number_, isInsert_);
    for (const Data& entry : dataSet_) {
        if (entry.toset_ == set && !(set && entry.name_.IndexOf(U'.') >= 0)) copy.dataSet_.Add(entry);
    }
    return copy;
}

GameDataRecord GameDataRecord::Clone() const {
    GameDataRecord copy = *this;
    copy.exist_ = true;
    return copy;
}

std::string GameDataRecord::ToString() const {
    std::string text = fmt::format("userId [{}] friendId [{}] number [{}]", GetUserId(), GetFriendId(), GetNumber());
    for (const Data& entry : dataSet_) {
        text += fmt::format("\n{}:{}:{}", entry.toset_ ? "set" : "get", entry.name_.Get(),
                            entry.value_ ? JString::New(entry.value_->Get()) : "null");
    }
    return text;
}

// The common head of both written forms; Deserialize reads the three numbers in this order.
void GameDataRecord::WriteKey(OutputStream& os) const {
    for (const int number : {GetUserId(), GetFriendId(), GetNumber()}) StreamUtil::WriteInt(os, number);
}

void GameDataRecord::Pack(OutputStream& os) const {
    StreamUtil::TranslateEnable = false;
    // Switches translation back on even when a write below throws.
    const Guard restore([] { StreamUtil::TranslateEnable = true; });
    WriteKey(os);
    StreamUtil::WriteInt(os, dataSet_.Size());
    // The kind of an entry is not written, so a reader can't tell get from set; Copy separates
    // them beforehand.
    for (const Data& entry : dataSet_) {
        StreamUtil::WriteString(os, entry.name_);
        StreamUtil::Write(os, VarnuBase::ToDBValue(VarnuBase::GAMEDATA_TABLE, entry.name_.Get(), ValueOf(entry)), true);
    }
}

void GameDataRecord::Serialize(OutputStream& os) const {
    WriteKey(os);
    StreamUtil::WriteBoolean(os, exist_);
    StreamUtil::WriteInt(os, dataSet_.Size());
    for (const Data& entry : dataSet_) entry.Serialize(os);
}

void GameDataRecord::Deserialize(InputStream& stream) {
    userId_ = StreamUtil::ReadInt(stream);
    friendId_ = StreamUtil::ReadInt(stream);
    number_ = StreamUtil::ReadInt(stream);
    exist_ = StreamUtil::ReadBoolean(stream);
    // Entries from before are dropped, but isInsert_ keeps its value, since the stored form lacks
    // it.
    dataSet_.Clear();
    for (int left = StreamUtil::ReadInt(stream); left > 0; left--) {
        Data entry;
        entry.Deserialize(stream);
        dataSet_.Add(std::move(entry));
    }
}

// The order of these four fields is the stored format, so a change here needs the same change in
// Deserialize.
void GameDataRecord::Data::Serialize(OutputStream& os) const {
    StreamUtil::Write(os, name_.GetBytes(), true);
    StreamUtil::Write(os, ValueOf(*this), true);
    StreamUtil::WriteBoolean(os, toset_);
    StreamUtil::WriteBoolean(os, acquired_);
}

void GameDataRecord::Data::Deserialize(InputStream& stream) {
    name_ = JString::New(StreamUtil::Read(stream, true).value_or(Bytes()));
    value_ = SecureByteArray::ValueOf(StreamUtil::Read(stream, true));
    toset_ = StreamUtil::ReadBoolean(stream);
    acquired_ = StreamUtil::ReadBoolean(stream);
}

}  // namespace sorel::varnu::system
