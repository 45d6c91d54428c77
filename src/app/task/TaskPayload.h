#pragma once

#include <any>

#include "codec/ISerializable.h"
#include "core/Ref.h"

namespace sorel::varnu::task {

// Any object that travels with a task. Only an ISerializable is saved. Its class has to be in the game's registry with
// that base and a constructor (base/reflect/Register.h), so that a stream can make nothing else.
class TaskPayload {
public:
    TaskPayload() = default;
    template <class T>
    TaskPayload(const Ref<T>& object) {
        if constexpr (std::derived_from<T, ISerializable>) {
            record_ = object;
        } else {
            other_ = object;
        }
    }

    // Null when there is none of that class.
    template <class T>
    Ref<T> As() const {
        if constexpr (std::derived_from<T, ISerializable>) {
            return record_.As<T>();
        } else {
            const auto* object = std::any_cast<Ref<T>>(&other_);
            return object ? *object : nullptr;
        }
    }

    // The class is stored as an id of the TextTable.
    void Serialize(java::io::OutputStream& stream) const;
    void Deserialize(java::io::InputStream& stream);

private:
    Ref<ISerializable> record_;
    std::any other_;
};

}  // namespace sorel::varnu::task
