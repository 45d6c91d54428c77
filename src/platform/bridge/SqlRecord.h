#pragma once

#include <initializer_list>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::native {

// A row of a table on the Java side: values by column, in the order in which they were first set.
class SqlRecord {
public:
    using Value = std::variant<int, std::string, Bytes, std::nullptr_t>;  // the index is the packed type
    using Column = std::pair<std::string, Value>;

    SqlRecord() = default;
    SqlRecord(std::initializer_list<Column> columns);

    void Set(const std::string& name, Value value);
    Ptr<const Value> Find(const std::string& name) const;  // null when it has no such column
    bool operator==(const SqlRecord& other) const = default;

    Bytes Pack() const;
    static SqlRecord Unpack(const Bytes& packed);

private:
    std::vector<Column> columns_;
};

}  // namespace sorel::varnu::native
