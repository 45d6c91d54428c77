#pragma once

#include <atomic>
#include <optional>
#include <string>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::io {

class Storage;

// Where stored records lie, as they are stored: files of the record folder, or, in the preference mode, the device's
// native preferences under the same names.
class RecordMedium {
public:
    inline static bool UsePreference = false;
    inline static std::atomic<bool> Sealed = false;  // the account is deleted: nothing is written any more

    explicit RecordMedium(Ref<Storage> storage) : storage_(std::move(storage)) {}

    Array<std::string> Names() const;
    bool Exists(const std::string& name) const;
    std::optional<Bytes> Read(const std::string& name) const;
    void Write(const std::string& name, const Bytes& data) const;
    void Delete(const std::string& name) const;
    int Size(const std::string& name) const;  // -1 when there is none

    static std::string Name(int rsId, int rcId);
    // The number that a name stands for: the store times 1000, and the record. None when it is no record's.
    static std::optional<int> Number(const std::string& name);

private:
    Ref<Storage> storage_;
};

}  // namespace sorel::varnu::io
