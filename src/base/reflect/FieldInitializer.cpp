/*
 * Copies field values into a process-wide map and writes them back, going only through the get,
 * set and kind functions of each registered field. A backup fills one entry per pair of type and
 * address. A restore walks that entry, writes where live and kept value differ, and leaves the
 * entry in place, so it can be repeated. Execute chooses between the two by whether the entry
 * exists, ExecuteAll by a separate flag.
 */
#include "base/reflect/FieldInitializer.h"

#include <fmt/format.h>

#include <map>

#include "app/IApplication.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "storage/ResourceManager.h"

namespace sorel::varnu::util {
namespace {

struct Data {
    Ptr<const FieldInfo> field;
    std::any value;
};
using Key = std::pair<const Type*, void*>;  // no object for the static fields

std::map<Key, std::vector<Data>> snapshots_;
bool backupAssembly_ = false;

Key KeyOf(const Instance& object) { return {object.type.Get(), object.address}; }

std::string DescribeChange(const Data& kept, const std::any& live) {
    const ValueKind& kind = *kept.field->kind;
    return fmt::format("\n{} : {} ( {}{} )", StringUtil::FormatString(kind.name, 15, ' ', true),
                       StringUtil::FormatString(kept.field->name, 20, ' ', true),
                       kind.isArray ? "" : kind.toString(live) + " ⇒ ", kind.toString(kept.value));
}

}  // namespace

void FieldInitializer::Execute(const Instance& object) {
    IsBackupFields(object) ? RestoreFields(object) : BackupFields(object);
}

void FieldInitializer::ExecuteAll() { backupAssembly_ ? RestoreAllFields() : BackupAllFields(); }

void FieldInitializer::BackupFields(const Instance& object) {
    if (!object.type) return;
    std::vector<Data> snapshot;
    for (const FieldInfo& field : object.type->fields) {
        // What has no setter couldn't be put back. A null address lets only static fields pass, an
        // object only its own.
        if (!field.set || field.isStatic != (object.address == nullptr)) continue;
        std::any value = field.get(object.address);
        if (field.kind->isPlain || field.kind->isNull(value)) snapshot.push_back({&field, std::move(value)});
    }
    // Stored even when empty, since the entry's existence is what IsBackupFields reports.
    snapshots_[KeyOf(object)] = std::move(snapshot);
}

void FieldInitializer::BackupAllFields() {
    for (const Type& type : IApplication::GetEntryAssembly().Types()) BackupFields(type);
    backupAssembly_ = true;
}

void FieldInitializer::RestoreFields(const Instance& object) {
    if (!IsBackupFields(object)) return;
    std::string lines;
    int count = 0;
    for (const Data& kept : snapshots_[KeyOf(object)]) {
        const std::any live = kept.field->get(object.address);
        if (kept.field->kind->equals(live, kept.value)) continue;
        // Never null here: such a field was kept as null, so a null live value has already counted
        // as equal. It must be disposed before the field lets go of it.
        if (const auto* package = std::any_cast<Ref<ResourceManager>>(&live)) (*package)->Dispose();
        kept.field->set(object.address, kept.value);
        lines += DescribeChange(kept, live);
        count++;
    }
    if (count > 0) Log::Info(fmt::format("[RESTORE FIELDS]  {} ({}){}", object.type->Name(), count, lines));
}

void FieldInitializer::RestoreAllFields() {
    for (const Type& type : IApplication::GetEntryAssembly().Types()) RestoreFields(type);
}

bool FieldInitializer::IsBackupFields(const Instance& object) { return snapshots_.contains(KeyOf(object)); }
bool FieldInitializer::IsBackupAllFields() { return backupAssembly_; }

}  // namespace sorel::varnu::util
