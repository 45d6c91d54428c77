/*
 * Reads the written tables in two passes. NameRows first gives the rows of every such table their
 * ids and names, so that a cell can name a row of any of them. ReadCells then runs the readers of
 * the schema over the written cells, and over those of the parts by calling itself. A row's id is
 * its index in Table::rows, on which Find, At and the second pass rely. The small methods at the
 * top answer questions about what was read, or throw errors with file and line.
 */
#include "packer/tables/World.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>

#include "packer/Packer.h"
#include "packer/SourceError.h"
#include "packer/tables/Schema.h"
#include "packer/tables/TableSource.h"

namespace sorel::packer {

bool Cell::Has(const std::string& verb) const { return std::ranges::count(verbs, verb) > 0; }

Numbers Cell::Mentioned(const std::string& table, const std::string& verb) const {
    Numbers ids;
    for (const Mention& mention : mentions) {
        if (mention.table == table && (verb.empty() || mention.verb == verb)) ids.push_back(mention.id);
    }
    return ids;
}

void Row::Fail(const std::string& message, const std::string& column) const {
    const auto cell = cells.find(column);
    throw SourceError(file, cell == cells.end() ? line : cell->second.line, name + ": " + message);
}

// Gaps have no entry in ids, so they are never found. The pointer leads into rows and is good only
// until that vector grows.
const Row* Table::Find(const std::string& name) const {
    const auto id = ids.find(name);
    return id == ids.end() ? nullptr : &rows[static_cast<size_t>(id->second)];
}

void Table::Fail(const std::string& message) const { throw SourceError(file, 0, message); }

Numbers World::Naming(const std::string& table, const std::string& column, const Row& row) const {
    Numbers ids;
    for (const Row& other : (*this)[table]) {
        // Number throws for a row without the column, so each row of the table must have it. A
        // "none" is -1 and matches no id.
        if (other.Number(column) == row.id) ids.push_back(other.id);
    }
    return ids;
}

namespace {

// Gives each row its id and name, so that cells can name rows of any table. The written rows come back by id.
std::vector<WrittenRow> NameRows(const Schema& schema, Table& table) {
    std::vector<WrittenRow> byId;
    int id = -1;
    for (WrittenRow& written : ReadTableSource({table.file, table.file.filename(), ReadFile(table.file)})) {
        // A row without a number follows the one written before it: a, "5 b" and c get 0, 5 and 6.
        // The places 1 to 4 are gaps unless later rows claim them.
        id = written.number >= 0 ? written.number : id + 1;
        // The max keeps a smaller number that comes later from cutting rows off.
        byId.resize(std::max(byId.size(), static_cast<size_t>(id) + 1));
        WrittenRow& place = byId[static_cast<size_t>(id)];
        if (!place.name.empty())
            throw SourceError(table.file, written.line, fmt::format("number {} is {}'s already", id, place.name));
        if (!table.ids.emplace(written.name, id).second)
            throw SourceError(table.file, written.line, "there is a row \"" + written.name + "\" already");
        place = std::move(written);
    }
    for (const WrittenRow& written : byId) {
        const int number = static_cast<int>(table.rows.size());
        if (written.name.empty() && !schema.allowsGaps)
            table.Fail(fmt::format("no row has number {}; saves hold rows by their place, so leave no gap", number));
        table.rows.push_back({table.file, written.line, number, written.name, {}, {}});
    }
    return byId;
}

void ReadCells(World& world, const std::vector<Column>& columns, const WrittenRow& written, Row& row) {
    for (const auto& [name, pieces] : written.cells) {
        // A column that only has parts has no reader, so its name isn't accepted for a cell.
        if (std::ranges::none_of(columns, [&](const Column& column) { return column.read && column.name == name; }))
            throw SourceError(row.file, pieces.front().line, "this table has no column \"" + name + "\"");
    }
    bool hasParts = false;
    for (const Column& column : columns) {
        if (!column.parts.empty()) {
            hasParts = true;
            for (const WrittenRow& part : written.parts) {
                // A part carries the id and name of its row, so an error in it names that row, but
                // at the part's own line.
                row.parts.push_back({row.file, part.line, row.id, row.name, {}, {}});
                ReadCells(world, column.parts, part, row.parts.back());
            }
        }
        if (!column.read) continue;
        const auto pieces = written.cells.find(column.name);
        if (pieces == written.cells.end() && !column.fallback) row.Fail("\"" + column.name + "\" is missing");
        // A fallback is text for the same reader, placed at the row's line. It can use only the
        // cells of earlier columns, since row.cells fills in the order of the columns.
        Words words(
            world, row, column.name,
            pieces != written.cells.end() ? pieces->second : std::vector<Piece>{{row.line, column.fallback(row)}});
        column.read(words);
        row.cells[column.name] = words.Finish();
    }
    // Equal means wrong: parts are expected and none are written, or none are expected and some
    // are written.
    if (hasParts == written.parts.empty()) row.Fail(hasParts ? "needs a \"+\" line at least" : "has no \"+\" lines");
}

}  // namespace

World ReadWorld(const std::filesystem::path& sources) {
    World world{sources, {}, {}};
    std::map<std::string, std::vector<WrittenRow>> written;
    for (const Schema& schema : Schemas()) {
        // A table that isn't written gets an entry too, though no rows here, so that looking it up
        // by name doesn't throw.
        Table& table = world.tables[schema.name];
        table.file = sources / "world" / (schema.name + ".table");
        if (schema.IsWritten()) written[schema.name] = NameRows(schema, table);
    }
    // Backwards, since talks are numbered as they are read. A saved exploration names those of the encounters, which so
    // keep their numbers when there is another event.
    for (const Schema& schema : std::views::reverse(Schemas())) {
        if (!schema.IsWritten()) continue;
        // Gaps pass through here as well. They have no written cells, so in a table that allows
        // gaps each column with a reader needs a fallback.
        for (Row& row : world.tables[schema.name].rows)
            ReadCells(world, schema.columns, written[schema.name][static_cast<size_t>(row.id)], row);
    }
    return world;
}

}  // namespace sorel::packer
