#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "base/java/Vector.h"
#include "codec/SecureByteArray.h"
#include "codec/SecureNumber.h"
#include "codec/SecureString.h"

namespace sorel::java::io {
class InputStream;
class OutputStream;
}  // namespace sorel::java::io

namespace sorel::varnu::system {

// One row of the players' shared table: its key, values to write (set entries) and columns to read (get entries). It is
// a value. VarnuBase::ConnectGameData sends it.
class GameDataRecord {
public:
    struct Data {
        SecureString name_;
        std::optional<SecureByteArray> value_;
        bool toset_ = false;
        bool acquired_ = false;  // a get entry that the server has filled

        void Serialize(java::io::OutputStream& os) const;
        void Deserialize(java::io::InputStream& stream);
    };

    // With insert, writing makes the row; else it updates it. Without a friend id it is the player's own, which is a
    // FormatException before the first login.
    GameDataRecord() : GameDataRecord(-1, 0, true) {}
    GameDataRecord(int friendId, int number, bool insert) : friendId_(friendId), number_(number), isInsert_(insert) {}
    GameDataRecord(int friendId, int number, const std::string& list, bool insert);
    GameDataRecord(int number, bool insert);
    GameDataRecord(int number, const std::string& list, bool insert);

    void Add(const std::string& name);  // a get entry
    void Add(const std::string& name, const std::string& text);
    void Add(const std::string& name, int64_t value) { Add(name, std::to_string(value)); }
    void Add(const std::string& name, const std::optional<Bytes>& value);
    void AddList(const std::string& list);  // "level,score=5" reads the one and writes the other
    void Acquire(const std::string& name, const std::optional<Bytes>& value);

    // What the server has told, else what is to be written. A text that is no number is a FormatException.
    bool Contains(const std::string& name) const { return Find(name) != nullptr; }
    std::optional<Bytes> GetData(const std::string& name) const;
    std::optional<std::string> GetString(const std::string& name) const;
    int GetInteger(const std::string& name) const;    // the smallest number when it is absent
    int64_t GetValue(const std::string& name) const;  // likewise
    bool TryGetData(const std::string& name, std::optional<Bytes>& value, const std::optional<Bytes>& def) const;
    bool TryGetString(const std::string& name, std::string& value, const std::string& def) const;
    bool TryGetInteger(const std::string& name, int& value, int def) const;
    bool TryGetValue(const std::string& name, int64_t& value, int64_t def) const;
    Array<std::string> GetNames() const;

    int GetUserId() const { return userId_; }
    int GetFriendId() const { return friendId_; }
    int GetNumber() const { return number_; }
    bool Exist() const { return exist_; }

    GameDataRecord Copy(bool set) const;  // with one kind of entries, for a request
    GameDataRecord Clone() const;
    std::string ToString() const;

    void Pack(java::io::OutputStream& os) const;       // as a request carries it
    void Serialize(java::io::OutputStream& os) const;  // as it is stored, without the insert flag
    void Deserialize(java::io::InputStream& stream);

    SecureInt userId_ = -1;
    SecureInt friendId_;
    SecureInt number_;
    Vector<Data> dataSet_;
    bool exist_ = true;  // the server had it in the last exchange
    bool isInsert_;

private:
    const Data* Find(const std::string& name) const;
    Data* FindEntry(const std::string& name, bool set);
    void WriteKey(java::io::OutputStream& os) const;
};

}  // namespace sorel::varnu::system

namespace sorel {
using varnu::system::GameDataRecord;
}
