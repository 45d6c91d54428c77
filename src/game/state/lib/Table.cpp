/*
 * Words the exception for a missing row; an empty table name is reported as a table that isn't
 * loaded.
 */
#include "game/state/lib/Table.h"

namespace sorel::game {

void ThrowNoRow(const std::string& table, long long id) {
    const std::string name = table.empty() ? "A table that isn't loaded" : "The table " + table;
    throw IndexOutOfRangeException(name + " has no row " + std::to_string(id) + ".");
}

}  // namespace sorel::game
