#pragma once

#include <functional>
#include <string>

#include "core/Array.h"
#include "core/Ref.h"
#include "game/state/lib/Table.h"

namespace sorel::varnu::util {
class JarInflater;
}

namespace sorel::game {

// One text file of an archive as a table: a row for each line that isn't empty. Whatever is wrong with the file is told
// with its name and the line.
class TableReader {
public:
    TableReader(varnu::util::JarInflater& archive, std::string file);

    Array<std::string> Lines() const;
    std::string FirstLine() const;

    // The rows at their place in the file, or at their ids.
    template <class Row>
    Table<Row> InOrder() const {
        Table<Row> table(file_);
        ForEachLine([&](const std::string& line) { table.Add(Row::UnPack(line)); });
        return table;
    }
    template <class Row>
    Table<Row> ById() const {
        Table<Row> table(file_);
        ForEachLine([&](const std::string& line) {
            const Ref<Row> row = Row::UnPack(line);
            table.Put(row->id_, row);
        });
        return table;
    }

    // The whole file is one row.
    template <class Row>
    Ref<Row> AsOneRow() const {
        try {
            return Row::UnPack(text_);
        } catch (const std::exception& error) {
            Fail(file_, error);
        }
    }

private:
    void ForEachLine(const std::function<void(const std::string&)>& read) const;
    [[noreturn]] static void Fail(const std::string& place, const std::exception& error);

    std::string file_;
    std::string text_;
};

}  // namespace sorel::game
