/*
 * Turns the text of a map into tiles, stored row by row, and writes them out again in the form
 * that is packed. The constructor reads line by line: legend lines fill one map of letters for
 * grounds and one for regions, and any other line is a row whose letters are looked up in them. A
 * letter must therefore be explained above the first row that uses it. The source line of each row
 * is kept, so that later checks can report a tile at its place through Fail.
 */
#include "packer/maps/GridMap.h"

#include <fmt/format.h>

#include <cctype>
#include <map>

#include "packer/LineReader.h"
#include "packer/Packer.h"

namespace sorel::packer {

namespace {

constexpr int MAX_HEIGHT = 5;
constexpr int MAX_SIDE = 127;  // the route search holds a cell's place in signed bytes
constexpr char NO_REGION = '.';

using Legend = std::map<char, GridMap::Tile>;

// Returns the new, empty entry for the caller to fill in. A std::map doesn't move its entries, so
// the reference holds while others are added.
GridMap::Tile& AddLetter(LineReader& line, Legend& legend) {
    const std::string letter = line.Word("a letter");
    if (letter.size() != 1) line.Fail("expected one letter, not \"" + letter + "\"");
    const auto [entry, isNew] = legend.try_emplace(letter.front());
    if (!isNew) line.Fail("\"" + letter + "\" has a meaning already");
    return entry->second;
}

// The tiles keep this pointer and are compared by it, so the tables must outlive the map.
const Row* ReadRow(LineReader& line, const Table& table) {
    const std::string name = line.Word("a name");
    const Row* row = table.Find(name);
    if (row == nullptr) line.Fail(table.file.filename().string() + " has no row \"" + name + "\"");
    return row;
}

// The column counts from 0 within its own grid, not from the start of the line.
const GridMap::Tile& Look(const LineReader& line, const Legend& legend, char letter, int column) {
    const auto entry = legend.find(letter);
    if (entry == legend.end()) line.Fail(fmt::format("column {}: the legend has no \"{}\"", column, letter));
    return entry->second;
}

}  // namespace

GridMap::GridMap(const std::filesystem::path& file, const Table& grounds, const Table& regions) : file_(file) {
    // The letter for no region is there from the start with an empty tile, so a legend line can't
    // give it another meaning.
    Legend groundLegend, regionLegend = {{NO_REGION, {}}};
    ForEachLine({file, file.filename(), ReadFile(file)}, [&](LineReader& line) {
        if (line.Accept("ground")) {
            Tile& tile = AddLetter(line, groundLegend);
            tile.ground = ReadRow(line, grounds);
            tile.height = line.AtEnd() ? 0 : line.Number("a height");
            if (tile.height < 0 || tile.height > MAX_HEIGHT) line.Fail("heights run from 0 to 5");
        } else if (line.Accept("region")) {
            Tile& tile = AddLetter(line, regionLegend);
            tile.region = ReadRow(line, regions);
        } else {
            const std::string what = line.Word("the cells of a row"), whose = line.Word("the regions of the row");
            // The first row sets the width for all others.
            if (lines_.empty()) columns_ = static_cast<int>(what.size());
            if (std::ssize(what) != columns_ || whose.size() != what.size())
                line.Fail(fmt::format("expected twice {} letters, not {} and {}", columns_, what.size(), whose.size()));
            for (size_t i = 0; i < what.size(); i++) {
                const int x = static_cast<int>(i);
                const auto letter = static_cast<unsigned char>(whose[i]);
                // The copy from the legend brings the ground and height; place and region are set
                // below.
                Tile& tile = tiles_.emplace_back(Look(line, groundLegend, what[i], x));
                tile.x = x;
                // The row's own line is added only after its last cell, so Rows() is still the
                // index of this row: 0 for the first.
                tile.y = Rows();
                // Looked up as a small letter, so the legend must name regions in small letters:
                // "A" gives the region of "a" and marks its main cell.
                tile.region = Look(line, regionLegend, static_cast<char>(std::tolower(letter)), x).region;
                tile.isMain = std::isupper(letter) != 0;
            }
            lines_.push_back(line.Line());
        }
        line.End();
    });
    if (tiles_.empty() || Rows() > MAX_SIDE || columns_ > MAX_SIDE) Fail("a map has 1 to 127 rows and columns");
}

const GridMap::Tile* GridMap::At(int x, int y) const {
    // In a map of 4 columns, x 1 and y 2 give index 2 * 4 + 1 = 9.
    return x < 0 || y < 0 || x >= columns_ || y >= Rows() ? nullptr : &tiles_[static_cast<size_t>(y * columns_ + x)];
}

// In the order north, east, south, west. Cells outside are left out, so fewer than four tiles mean
// that the tile lies on the border.
std::vector<const GridMap::Tile*> GridMap::Beside(const Tile& tile) const {
    std::vector<const Tile*> tiles = {At(tile.x, tile.y - 1), At(tile.x + 1, tile.y), At(tile.x, tile.y + 1),
                                      At(tile.x - 1, tile.y)};
    std::erase(tiles, nullptr);
    return tiles;
}

// The first line holds rows and columns, such as "2,4"; then each tile has a line with ground,
// height, region or -1, and 0 for a main cell but 1 for others. Tiles carry no position, so their
// order matters. No line end follows the last.
std::string GridMap::GetStored(const std::string& lineEnd) const {
    std::string text = fmt::format("{},{}", Rows(), columns_);
    for (const Tile& tile : tiles_) {
        text += fmt::format("{}{},{},{},{}", lineEnd, tile.ground->id, tile.height,
                            tile.region != nullptr ? tile.region->id : -1, tile.isMain ? 0 : 1);
    }
    return text;
}

void GridMap::Fail(const std::string& message) const { throw SourceError(file_, 0, message); }

void GridMap::Fail(const Tile& tile, const std::string& message) const {
    // Needs the tile's row to be finished, as its line is stored only then.
    throw SourceError(file_, lines_[static_cast<size_t>(tile.y)], fmt::format("column {}: {}", tile.x, message));
}

}  // namespace sorel::packer
