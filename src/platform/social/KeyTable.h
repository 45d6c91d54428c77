#pragma once

#include <fmt/format.h>

#include <optional>

#include "base/runtime/Log.h"
#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::system::social {

// The entry of a game centre's table at a position; null, and the log says why, when there is none.
template <class Entry>
Ptr<Entry> FindEntry(const char* name, std::optional<Array<Entry>>& table, int position) {
    if (table && position >= 0 && position < table->Length()) return &(*table)[position];
    Log::Info(fmt::format("{}.GetKey( {} )    [ERROR]{}", name, position,
                          table ? fmt::format("Array Over({}/{})", position, table->Length()) : "Not Set Data"));
    return nullptr;
}

}  // namespace sorel::varnu::system::social
