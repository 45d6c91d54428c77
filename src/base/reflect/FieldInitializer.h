#pragma once

#include "base/reflect/Assembly.h"

namespace sorel::varnu::util {

// For development runs that start the game again in one process: remembers registered fields and puts the changed ones
// back. Numbers, texts and their arrays are kept; a field that holds an object only while it is null. An object's
// fields go by the object, the static ones by their class. For the UI thread only.
// An object is known by its address: call BackupFields, not Execute, for one that may lie where an earlier one did.
class FieldInitializer {
public:
    // The first call remembers, later ones put back.
    static void Execute(const Instance& object);
    static void Execute(const Type& type) { Execute(Instance(type, nullptr)); }
    static void ExecuteAll();  // the static fields of all classes of the game

    static void BackupFields(const Instance& object);
    static void BackupFields(const Type& type) { BackupFields(Instance(type, nullptr)); }
    static void BackupAllFields();

    static void RestoreFields(const Instance& object);
    static void RestoreFields(const Type& type) { RestoreFields(Instance(type, nullptr)); }
    static void RestoreAllFields();

    static bool IsBackupFields(const Instance& object);
    static bool IsBackupFields(const Type& type) { return IsBackupFields(Instance(type, nullptr)); }
    static bool IsBackupAllFields();
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::FieldInitializer;
}
