// Small pictures are drawn as text, a character for each pixel:
//
//     colors island.colors        # colours of another file
//     k = 2C150A                  # what a character stands for: RRGGBB or RRGGBBAA; "." is transparent
//     .kk.
//     kwwk
//     at 8,0                      # what follows lies there in the picture
//     kk
#include <algorithm>
#include <array>
#include <filesystem>
#include <optional>

#include "packer/LineReader.h"
#include "packer/Packer.h"
#include "packer/Picture.h"

namespace sorel::packer {

namespace {

using Colors = std::array<std::optional<uint32_t>, 256>;

// "k = 2C150A"; false when the line is none.
bool ReadColor(LineReader& line, Colors& colors) {
    // A colour line has a blank right behind its first character. "kwwk" has none there, and
    // neither has a lone "k", which is a row of one pixel. Nothing is taken from the line before
    // this is settled, because the caller goes on to read it as a row.
    if (line.Rest().find_first_of(" \t") != 1) return false;
    // Plain char may be signed; without the cast, characters above 127 could give a negative
    // index.
    const auto name = static_cast<unsigned char>(line.Word("a character")[0]);
    if (!line.Accept("=")) line.Fail("expected \"=\" behind \"" + std::string(1, static_cast<char>(name)) + "\"");
    if (name == '.') line.Fail("\".\" is always transparent");
    colors[name] = line.Color();
    line.End();
    return true;
}

void ReadColorFile(const std::filesystem::path& path, Colors& colors) {
    ForEachLine({path, path.filename(), ReadFile(path)}, [&](LineReader& line) {
        if (!ReadColor(line, colors)) line.Fail("expected a colour (k = RRGGBB)");
    });
}

struct Row {
    int x, y;
    std::vector<uint32_t> pixels;
};

// Reads all rows with their places first, as the size of the picture is known only at the end.
// Colours are looked up while a row is read, so they have to stand above it, and giving a
// character a new colour affects only the rows below.
void ConvertPixels(const Source& source, FileMap& files) {
    Colors colors;
    colors['.'] = 0;
    std::vector<Row> rows;
    int x = 0;
    int y = 0;
    int blockWidth = 0;  // of the rows since the last "at"
    ForEachLine(source, [&](LineReader& line) {
        if (line.Accept("colors")) {
            const std::filesystem::path path = source.path.parent_path() / line.Word("a file");
            if (!std::filesystem::exists(path)) line.Fail("there is no file " + path.string());
            ReadColorFile(path, colors);
            return line.End();
        }
        if (line.Accept("at")) {
            const auto [left, top] = line.Numbers(',', "a place (X,Y)");
            if (left < 0 || top < 0 || left >= Picture::MAX_SIDE || top >= Picture::MAX_SIDE)
                line.Fail("the place lies outside");
            x = left;
            y = top;
            // Zero means that no row has set the width yet, so each block may have its own.
            blockWidth = 0;
            return line.End();
        }
        if (ReadColor(line, colors)) return;

        Row row{x, y++, {}};
        for (const char character : line.Word("a row of pixels")) {
            const std::optional<uint32_t> color = colors[static_cast<unsigned char>(character)];
            if (!color) line.Fail("no colour is given for \"" + std::string(1, character) + "\"");
            row.pixels.push_back(*color);
        }
        line.End();
        const int width = static_cast<int>(row.pixels.size());
        if (blockWidth != 0 && width != blockWidth) {
            line.Fail("the row has " + std::to_string(width) + " pixels, the ones above have " +
                      std::to_string(blockWidth));
        }
        // y has moved on to the next row already, so it equals the height so far: 2048 rows or
        // columns are allowed, one more isn't.
        if (x + width > Picture::MAX_SIDE || y > Picture::MAX_SIDE) line.Fail("the picture gets too large");
        blockWidth = width;
        rows.push_back(std::move(row));
    });
    if (rows.empty()) throw SourceError(source.path, 0, "has no rows of pixels");

    // The picture reaches to the farthest row in each direction. In the example at the top, the
    // first block is 4 wide and "kk" at 8,0 ends at 10, which makes 10 by 2 pixels.
    int width = 0;
    int height = 0;
    for (const Row& row : rows) {
        width = std::max(width, row.x + static_cast<int>(row.pixels.size()));
        height = std::max(height, row.y + 1);
    }
    Picture picture(width, height);
    // Rows are copied, not blended: where blocks overlap, the later one wins, even with its
    // transparent pixels. Places that no row covers stay transparent.
    for (const Row& row : rows) std::ranges::copy(row.pixels, &picture.At(row.x, row.y));
    files[WithEnding(source.name, ".png")] = picture.EncodePng();
}

const Converter PIXELS(".pixels", ConvertPixels);
const Converter COLORS(".colors", [](const Source&, FileMap&) {});  // read by the pictures

}  // namespace

}  // namespace sorel::packer
