/*
 * Reads a table's text line by line into rows of named cells, still unparsed. A line beginning
 * with "name" opens a section and names its columns; "column: value" lines before the first row
 * hold for the whole section, and later ones for the row or part above them. The Parser keeps the
 * section's columns, its shared cells and the column that script lines continue, so the order of
 * the lines matters.
 */
#include "packer/tables/TableSource.h"

#include <fmt/format.h>

#include <cctype>

#include "core/Text.h"
#include "packer/LineReader.h"

namespace sorel::packer {

namespace {

std::vector<std::string> SplitCells(std::string_view line) {
    std::vector<std::string> cells;
    // Running up to and including the size gives an empty line one empty cell, so front() is valid
    // for it, and "a|" gives "a" and an empty cell.
    for (size_t begin = 0; begin <= line.size();) {
        const size_t end = std::min(line.find('|', begin), line.size());
        cells.emplace_back(text::Trim(line.substr(begin, end - begin)));
        begin = end + 1;
    }
    return cells;
}

// The "wood" of "wood: 12", or nothing.
std::string ColumnNamedBy(std::string_view line) {
    const size_t end = line.find_first_not_of("abcdefghijklmnopqrstuvwxyz-");
    return end != std::string_view::npos && line[end] == ':' ? std::string(line.substr(0, end)) : "";
}

class Parser {
public:
    void Read(LineReader& line) {
        const std::string_view text = line.Rest();
        if (text.starts_with('#')) return;
        if (!text::IsValid(text)) line.Fail("is no UTF-8");
        if (text.find_first_of("\t\r") != std::string_view::npos) line.Fail("a table can't hold a tab");
        // Tested before the check for columns, since this line is what supplies them.
        if (SplitCells(text).front() == "name") return BeginSection(line);
        if (columns_.empty()) line.Fail("expected the names of the columns first: name | …");

        if (line.Accept("+")) {
            AddPart(line);
        } else if (text.starts_with('[') || text.starts_with('>')) {
            // Adds to the column last filled or named, whereas "column:" below replaces what the
            // cell held, even a value shared by the section.
            Current().cells[continued_].push_back({line.Line(), std::string(text)});
        } else if (const std::string column = ColumnNamedBy(text); !column.empty()) {
            continued_ = column;
            Current().cells[column] = {{line.Line(), std::string(text::Trim(text.substr(column.size() + 1)))}};
        } else {
            AddRow(line);
        }
    }

    std::vector<WrittenRow> rows;

private:
    void BeginSection(const LineReader& line) {
        columns_ = SplitCells(line.Rest());
        continued_ = columns_.back();
        partColumns_.clear();
        shared_ = {};
        hasRow_ = false;
    }

    WrittenRow& Current() {
        // Before the first row, cells go to the section; after it, to the newest part or, without
        // parts, the newest row.
        if (!hasRow_) return shared_;
        return rows.back().parts.empty() ? rows.back() : rows.back().parts.back();
    }

    void AddRow(const LineReader& line) {
        // Starts from the section's cells. Fill skips empty cells, so a shared value stands unless
        // the row writes its own.
        WrittenRow& row = rows.emplace_back(shared_);
        hasRow_ = true;
        Fill(row, columns_, line);
        const auto name = row.cells.extract("name");
        if (!name) line.Fail("a row begins with its name");
        row.name = name.mapped().front().text;
        if (const size_t blank = row.name.find(' '); blank != std::string::npos) {
            // "12 oak" becomes number 12 and name "oak". At most four digits are allowed, which
            // also keeps stoi in range.
            if (blank > 4 || row.name.find_first_not_of("0123456789") != blank)
                line.Fail("expected a name without blanks, or a number and a name, not \"" + row.name + "\"");
            row.number = std::stoi(row.name);
            row.name = text::Trim(std::string_view(row.name).substr(blank));
        }
    }

    void AddPart(const LineReader& line) {
        // The first "+" line of a section names the part columns and must come before its rows;
        // after them it is a part.
        if (!hasRow_) {
            partColumns_ = SplitCells(line.Rest());
        } else if (partColumns_.empty()) {
            line.Fail("the columns of the \"+\" lines must be named below those of the rows");
        } else {
            Fill(rows.back().parts.emplace_back(), partColumns_, line);
        }
    }

    // The last cell may be left to the lines below.
    void Fill(WrittenRow& row, const std::vector<std::string>& columns, const LineReader& line) {
        const std::vector<std::string> cells = SplitCells(line.Rest());
        // Four columns accept four cells or three, no fewer.
        if (cells.size() > columns.size() || cells.size() + 1 < columns.size())
            line.Fail(fmt::format("{} cells for {} columns", cells.size(), columns.size()));
        row.line = line.Line();
        for (size_t i = 0; i < cells.size(); i++) {
            if (!cells[i].empty()) row.cells[columns[i]] = {{line.Line(), cells[i]}};
        }
        // Script lines that follow belong to the last column, even when its cell was written here.
        continued_ = columns.back();
    }

    std::vector<std::string> columns_, partColumns_;
    std::string continued_;  // the column to which lines of a script belong
    WrittenRow shared_;      // what the section says of all its rows
    bool hasRow_ = false;
};

}  // namespace

std::vector<WrittenRow> ReadTableSource(const Source& source) {
    Parser parser;
    ForEachLine(source, [&](LineReader& line) { parser.Read(line); });
    return std::move(parser.rows);
}

}  // namespace sorel::packer
