#pragma once

#include <string>
#include <vector>

#include "packer/tables/Schema.h"

namespace sorel::packer {

// A table as the game reads it: a line for each row, tabs between its cells, and a file for each language.
class StoredTable {
public:
    using Language = std::string Wording::*;
    struct Place {
        int line, cell;
        Wording wording;
    };

    StoredTable(const World& world, const Schema& schema);

    std::string GetFile(Language language) const;
    const std::vector<Place>& GetTexts() const { return texts_; }

private:
    void AddRow(const World& world, const std::vector<Column>& columns, const Row& row);
    void AddCell(const Cell& cell);
    void Add(size_t count) { Add(static_cast<int>(count)); }
    void Add(int number);

    std::vector<std::vector<Wording>> lines_;
    std::vector<Place> texts_;
};

}  // namespace sorel::packer
