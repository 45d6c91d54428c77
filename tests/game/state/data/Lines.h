#pragma once

#include <algorithm>
#include <string>
#include "codec/ByteArrayOutputStream.h"
#include "game/state/SavedBlock.h"
#include "game/state/lib/Table.h"

namespace sorel::game {

// A line of a table, written with blanks for its tabs.
inline std::string Line(std::string cells) {
    std::ranges::replace(cells, ' ', '\t');
    return cells;
}

template <class Row>
Ref<Row> NewRow(const std::string& cells) {
    const Ref<Row> row = Row::UnPack(Line(cells));
    row->NewGame();
    return row;
}

// Adds a row behind those of the game. The cells begin after the id.
template <class Row>
Row& Append(Table<Row>& table, const std::string& cells) {
    table.Add(NewRow<Row>(std::to_string(table.Length()) + " " + cells));
    return table[table.Length() - 1];
}

template <class Row>
Bytes Saved(const Row& row) {
    ByteArrayOutputStream os;
    row.Save(os);
    return os.ToByteArray();
}

template <class Row>
void LoadInto(Row& row, const Bytes& saved) {
    SavedBlock in(saved);
    row.Load(in);
    EXPECT_EQ(in.Available(), 0);
}

template <class Call>
std::string FailureOf(Call call) {
    try {
        call();
    } catch (const Exception& error) {
        return error.Message();
    }
    return "no failure";
}

}  // namespace sorel::game
