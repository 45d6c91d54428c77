#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "packer/tables/World.h"

namespace sorel::packer {

// An island or the sea chart, drawn as two grids of letters side by side: what each cell is, and whose it is.
//
//     ground ~ sea
//     ground " grass 1       # the number is its height
//     region a old-jetty     # an area, on the chart an island; the capital letter is its main cell
//     ~~~~  ....
//     ~""~  .aA.
class GridMap {
public:
    struct Tile {
        int x = 0, y = 0;
        const Row* ground = nullptr;
        int height = 0;
        const Row* region = nullptr;
        bool isMain = false;
    };

    GridMap(const std::filesystem::path& file, const Table& grounds, const Table& regions);

    int Columns() const { return columns_; }
    int Rows() const { return static_cast<int>(lines_.size()); }
    const std::vector<Tile>& Tiles() const { return tiles_; }  // row by row
    const Tile* At(int x, int y) const;                        // null outside
    std::vector<const Tile*> Beside(const Tile& tile) const;   // across its four edges

    std::string GetStored(const std::string& lineEnd) const;

    [[noreturn]] void Fail(const std::string& message) const;
    [[noreturn]] void Fail(const Tile& tile, const std::string& message) const;

private:
    std::filesystem::path file_;
    int columns_ = 0;
    std::vector<int> lines_;  // of the source, for each row
    std::vector<Tile> tiles_;
};

}  // namespace sorel::packer
