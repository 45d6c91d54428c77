#pragma once

#include <functional>
#include <string>
#include <vector>

#include "packer/tables/Words.h"
#include "packer/tables/World.h"

namespace sorel::packer {

// A column of a table: how it is written, or how it follows from others. Columns stand in the order in which the
// row's UnPack reads them, after the id.
struct Column {
    std::string name;
    std::function<void(Words&)> read = {};
    std::function<Cell(const World&, const Row&)> derive = {};
    std::vector<Column> parts = {};
    std::function<std::string(const Row&)> fallback = {};  // what a row that leaves it out says
    bool isStored = true;

    Column Or(const std::string& written) const;
    Column OrRule(std::function<std::string(const Row&)> rule) const;
    Column OrName() const;
    Column OrId() const;
    Column Unstored() const;  // for other columns and for the checks
};

Column Value(const std::string& name, Term term);
Column List(const std::string& name, Term term);
Column Lines(const std::string& name, Term line);  // each in brackets
// Lines, and speech between them. That becomes rows of the talk table, and the command that shows one.
Column Script(const std::string& name, Term line, int talkCommand);
Column Text(const std::string& name);
Column Icon();  // a cell of a sheet, counted from 0; stored as column and row
Column Constant(int number);
Column Derived(Cell::Form form, std::function<Numbers(const World&, const Row&)> numbers);
Column Parts(std::vector<Column> columns);

struct Schema {
    enum Layout { ROWS, TEXTS, ONE_LINE };  // TEXTS have no ids; ONE_LINE is all texts with tabs between them

    std::string name;  // of its source and of its stored file
    std::vector<Column> columns;
    Layout layout = ROWS;
    std::string rowsOf = {};  // for those without a source: the table that has its rows
    bool allowsGaps = false;

    bool IsWritten() const { return rowsOf.empty(); }
};

// The first thirty in the order in which the game loads them; then "install", and the battle effects.
const std::vector<Schema>& Schemas();
constexpr size_t LOADED_TABLES = 30;

// Words that several tables use.
Term Purse();
Term Attribute();
Term Chance();
Term Level();

Schema Buildings(), Rebuilds(), Crops(), People(), Occupations(), Clients(), Tools(), Research(), Vehicles();
Schema Monsters(), SkillGroups(), Skills(), Effects(), Groups(), Stages(), Motions(), Items(), Equipment();
Schema Islands(), ChartCells(), Areas(), Courses(), Encounters(), Events(), Talks(), Messages(), Trophies();

// What a casket can hold: [chance kind which], and for a purse how much.
Term Find();

}  // namespace sorel::packer
