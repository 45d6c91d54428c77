/*
 * Turns the rows of a World into lines of cells, column by column in the Schema's order. Numbers
 * read the same in each language; texts differ and are also noted with their place. GetFile joins
 * the cells for one language.
 */
#include "packer/tables/StoredTable.h"

namespace sorel::packer {

StoredTable::StoredTable(const World& world, const Schema& schema) {
    for (const Row& row : world[schema.IsWritten() ? schema.name : schema.rowsOf]) {
        // With ONE_LINE only the first row opens a line, and the others add to it.
        if (schema.layout != Schema::ONE_LINE || lines_.empty()) lines_.emplace_back();
        if (schema.layout == Schema::ROWS) Add(row.id);
        AddRow(world, schema.columns, row);
    }
}

std::string StoredTable::GetFile(Language language) const {
    std::string file;
    for (const std::vector<Wording>& line : lines_) {
        for (const Wording& cell : line) file += cell.*language + "\t";
        // Turns the tab after the last cell into the line's end.
        file.back() = '\n';
    }
    if (!file.empty()) file.pop_back();
    return file;
}

void StoredTable::AddRow(const World& world, const std::vector<Column>& columns, const Row& row) {
    for (const Column& column : columns) {
        if (!column.parts.empty()) {
            // The count tells a reader where the parts end.
            Add(row.parts.size());
            for (const Row& part : row.parts) AddRow(world, column.parts, part);
        } else if (column.isStored) {
            AddCell(column.derive ? column.derive(world, row) : row[column.name]);
        }
    }
}

void StoredTable::AddCell(const Cell& cell) {
    if (cell.form == Cell::LIST) Add(cell.numbers.size());
    if (cell.form == Cell::LINES) Add(cell.lines.size());
    if (cell.form == Cell::PAGES) Add(cell.texts.size());
    for (const int number : cell.numbers) Add(number);
    for (const Numbers& line : cell.lines) {
        Add(line.size());
        for (const int number : line) Add(number);
    }
    for (const Wording& wording : cell.texts) {
        // Noted before the cell is added, so the line's present size is the cell's index.
        texts_.push_back({static_cast<int>(lines_.size()) - 1, static_cast<int>(lines_.back().size()), wording});
        lines_.back().push_back(wording);
    }
}

void StoredTable::Add(int number) { lines_.back().push_back({std::to_string(number), std::to_string(number)}); }

}  // namespace sorel::packer
