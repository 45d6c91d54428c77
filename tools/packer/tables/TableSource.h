#pragma once

#include <map>
#include <string>
#include <vector>

#include "packer/Converter.h"

namespace sorel::packer {

// What one line of a source says about a cell.
struct Piece {
    int line;
    std::string text;
};

// A row of a ".table" file as it was written; data/README.md tells how.
struct WrittenRow {
    int line = 0;
    int number = -1;  // when it stands before the name
    std::string name;
    std::map<std::string, std::vector<Piece>> cells;  // by column
    std::vector<WrittenRow> parts;                    // the levels of a tool, the steps of a research
};

std::vector<WrittenRow> ReadTableSource(const Source& source);

}  // namespace sorel::packer
