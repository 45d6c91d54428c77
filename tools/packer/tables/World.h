#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace sorel::packer {

using Numbers = std::vector<int>;

struct Wording {
    std::string japanese, english;
};

// A row that a cell names. The verb is the word of the script that uses it: "reveal" of [reveal old-jetty].
struct Mention {
    std::string verb, table;
    int id;
};

struct Cell {
    // How the game stores it: as it is, behind its length, or as a counted list of such lists.
    enum Form { NUMBERS, LIST, LINES, TEXT, PAGES };

    Form form = NUMBERS;
    Numbers numbers;
    std::vector<Numbers> lines;
    std::vector<Wording> texts;

    std::string written;
    int line = 0;
    std::vector<std::string> verbs;  // all the words that were chosen from a list
    std::vector<Mention> mentions;

    bool Has(const std::string& verb) const;
    Numbers Mentioned(const std::string& table, const std::string& verb = "") const;  // no verb: with any
};

struct Row {
    std::filesystem::path file;
    int line = 0;
    int id = 0;
    std::string name;  // empty: fills a gap
    std::map<std::string, Cell> cells;
    std::vector<Row> parts;

    const Cell& operator[](const std::string& column) const { return cells.at(column); }
    int Number(const std::string& column) const { return cells.at(column).numbers.front(); }
    bool Is(const std::string& column, const std::string& word = "yes") const { return cells.at(column).Has(word); }

    // Throws a SourceError at the column's line, or else at the row's.
    [[noreturn]] void Fail(const std::string& message, const std::string& column = "") const;
};

struct Table {
    std::filesystem::path file;
    std::vector<Row> rows;  // by id
    std::map<std::string, int> ids;

    const Row* Find(const std::string& name) const;
    [[noreturn]] void Fail(const std::string& message) const;
};

// All tables of the game, read from the folder "world" of the sources.
struct World {
    std::filesystem::path sources;
    std::map<std::string, Table> tables;
    std::map<std::string, std::map<std::string, int>> pictures;  // the lists that were asked: numbers by file

    const std::vector<Row>& operator[](const std::string& table) const { return tables.at(table).rows; }
    const Row& At(const std::string& table, int id) const { return (*this)[table].at(static_cast<size_t>(id)); }
    // The rows whose column names that row.
    Numbers Naming(const std::string& table, const std::string& column, const Row& row) const;
};

// Throws a SourceError for what can't be read.
World ReadWorld(const std::filesystem::path& sources);

}  // namespace sorel::packer
