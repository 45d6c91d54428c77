/*
 * Writes the object of a task to a stream and builds it again from there. Serialize stores a flag,
 * the class name as a number of the TextTable, then the object. Deserialize looks the class up
 * through the same filter before it creates anything.
 */
#include "app/task/TaskPayload.h"

#include "app/task/TextTable.h"
#include "base/reflect/Assembly.h"
#include "codec/StreamUtil.h"
#include "core/TypeName.h"

namespace sorel::varnu::task {
namespace {

Ptr<const util::Type> FindPayloadClass(const std::string& fullName) {
    const Ptr<const util::Type> type = Assembly::Get(Assembly::GAME).GetType(fullName);
    return type && type->construct && type->IsA(typeid(ISerializable)) ? type : nullptr;
}

}  // namespace

void TaskPayload::Serialize(OutputStream& stream) const {
    StreamUtil::WriteBoolean(stream, record_ != nullptr);
    if (!record_) return;
    const ISerializable& record = *record_;
    const Ptr<const util::Type> type = util::Type::Find(typeid(record));
    // The lookup that loading will use is tried now, so an unregistered class fails on saving and
    // not on loading.
    if (!type || FindPayloadClass(type->fullName) != type) {
        throw NotSupportedException(TypeName(typeid(record)) + " couldn't be loaded again: register it as a payload.");
    }
    StreamUtil::WriteInt(stream, ui::TextTable::Regist(type->fullName));
    StreamUtil::WriteObject(stream, record_);
}

void TaskPayload::Deserialize(InputStream& stream) {
    *this = {};
    if (!StreamUtil::ReadBoolean(stream)) return;
    const std::string fullName = ui::TextTable::Get(StreamUtil::ReadInt(stream)).value_or("");
    const Ptr<const util::Type> type = FindPayloadClass(fullName);
    if (!type) throw FormatException("A stored task has a payload of the class \"" + fullName + "\", which is none.");
    // A second flag stands between the class and the object's data; if it is false the payload
    // stays empty.
    if (!StreamUtil::ReadBoolean(stream)) return;
    record_ = type->Create<ISerializable>();
    record_->Deserialize(stream);
}

}  // namespace sorel::varnu::task
