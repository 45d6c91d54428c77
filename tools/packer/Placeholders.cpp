// A ".placeholders" file stands in for pictures that nobody has drawn yet, a line for each:
//
//     plank 85x27 EACD84 plain                # its name, its size and its colour; plain has no line and no label
//     chest 16x14 E8593F cells 2 SHUT OPEN    # cells side by side, with a label each, else the name
//     tools 16x16 A3A6B2 cells 17 wrap 10     # ten in a row
//     digits 8x10 FFFFFF bare cells 3 0 1 2   # only the labels, outlined
#include "packer/Placeholders.h"

#include <algorithm>

#include "packer/LineReader.h"
#include "packer/TinyFont.h"

namespace sorel::packer {

namespace {

constexpr std::string_view MARK_PREFIX = "placeholder:";
constexpr uint32_t DARK = 0xFF2A2240;

void DrawLabel(Picture& cell, std::string label, uint32_t color, bool isOutlined) {
    label = label.substr(0, std::max((cell.width - 1) / TinyFont::PITCH, 1));
    const int x = (cell.width + 1 - static_cast<int>(label.size()) * TinyFont::PITCH) / 2;
    const int y = (cell.height - TinyFont::HEIGHT) / 2;
    for (int i = 0; i < 9 && isOutlined; i++) TinyFont::Draw(cell, label, x + i % 3 - 1, y + i / 3 - 1, DARK);
    TinyFont::Draw(cell, label, x, y, color);
}

void ReadPlaceholder(LineReader& line, FileMap& files) {
    const std::string name = line.Word("a name");
    const auto [width, height] = line.Numbers('x', "a size (16x16)");
    const uint32_t color = line.Color();
    const bool isPlain = line.Accept("plain");
    const bool isBare = line.Accept("bare");
    const int count = line.Accept("cells") ? line.Number("how many") : 1;
    const int wrap = line.Accept("wrap") ? line.Number("how many") : count;
    if (std::min({width, height, count, wrap}) < 1 || std::max({width, height, count, wrap}) > Picture::MAX_SIDE) {
        line.Fail("there is no such picture");
    }

    Picture picture(width * wrap, height * ((count + wrap - 1) / wrap));
    const std::string unnamed = line.AtEnd() ? name : "";
    for (int i = 0; i < count; i++) {
        Picture cell(width, height);
        if (!isBare) cell.Fill(0, 0, width, height, isPlain ? color : DARK);
        if (!isBare) cell.Fill(1, 1, width - 2, height - 2, color);
        if (!isPlain) DrawLabel(cell, line.AtEnd() ? unnamed : line.Word("a label"), isBare ? color : DARK, isBare);
        picture.Paste(cell, i % wrap * width, i / wrap * height);
    }
    line.End();
    if (files.contains(name + ".png")) line.Fail("there is a picture " + name + " already");
    files[name + ".png"] = picture.EncodePng();
    MarkPlaceholder(name + ".png", files);
}

void ConvertPlaceholders(const Source& source, FileMap& files) {
    ForEachLine(source, [&](LineReader& line) { ReadPlaceholder(line, files); });
}

const Converter PLACEHOLDERS(".placeholders", ConvertPlaceholders, Converter::Cached{});

}  // namespace

void MarkPlaceholder(const std::string& name, FileMap& files) { files[std::string(MARK_PREFIX) + name]; }

std::vector<std::string> TakePlaceholderMarks(FileMap& files) {
    std::vector<std::string> names;
    std::erase_if(files, [&](const auto& file) {
        if (file.first.starts_with(MARK_PREFIX)) names.push_back(file.first.substr(MARK_PREFIX.size()));
        return file.first.starts_with(MARK_PREFIX);
    });
    return names;
}

}  // namespace sorel::packer
