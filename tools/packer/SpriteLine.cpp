/*
 * Reads one line of a sprite animation and spreads it over its frames. The constructor takes the
 * words from left to right: the layer, the frames, what is shown, and the options. They fill a
 * template keyframe and, for a picture cut into cells, the list of their corners. Keyframes() then
 * copies the template for the frames where something changes; it checks nothing, because the
 * constructor has refused every line that doesn't fit.
 */
#include "packer/SpriteLine.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <tuple>

#include "base/util/StringUtil.h"
#include "graphics/sprite/Seb.h"

namespace sorel::packer {

namespace {

constexpr int MAX_LAYER = 999;
constexpr int MAX_FRAME = 9999;
// Places and sizes end up as shorts in the file, and this is the largest value of a short.
constexpr int MAX_PLACE = 32767;

bool AtNumber(const LineReader& line) {
    return !line.AtEnd() && std::isdigit(static_cast<unsigned char>(line.Rest()[0])) != 0;
}

std::pair<int, int> ReadPlace(LineReader& line) {
    const auto [x, y] = line.Numbers(',', "a place (X,Y)");
    if (std::abs(x) > MAX_PLACE || std::abs(y) > MAX_PLACE) line.Fail("the place is too far away");
    return {x, y};
}

int ReadUpTo(LineReader& line, const std::string& what, int most) {
    const int number = line.Number(what);
    if (number < 0 || number > most) line.Fail(what + " is a number from 0 to " + std::to_string(most));
    return number;
}

// "7", or "2.1" for row 2, column 1.
int ReadCell(const LineReader& line, const std::string& word, int columns) {
    // The extra character catches whatever follows the number, so "7" gives 1 match and "2.1"
    // gives 2 and goes on to the second pattern. With 10 columns "2.1" is cell 21. Whether the
    // picture has that many cells is left to ReadCells.
    int row = 0, column = 0;
    char rest = 0;
    if (std::sscanf(word.c_str(), "%4d%c", &column, &rest) == 1) return column;
    if (std::sscanf(word.c_str(), "%4d.%4d%c", &row, &column, &rest) != 2 || column < 0 || column >= columns) {
        line.Fail("there is no cell " + word);
    }
    return row * columns + column;
}

}  // namespace

// The frames have to be read before the thing, since ReadMark checks a loop against the first
// frame. With "all" the last frame is known only after the cells: 44 cells, held for 2 frames
// each, end at frame 87.
SpriteLine::SpriteLine(LineReader& line, const SpritePictures& pictures) : layer(line.Number("a layer")) {
    if (layer < 0 || layer > MAX_LAYER) line.Fail("there is no layer " + std::to_string(layer));
    const bool isAll = ReadFrames(line);
    ReadThing(line, pictures);
    ReadOptions(line);
    const int length = static_cast<int>(cells_.size()) * hold_;
    if (isAll) last = length - 1;
    if (isAll && (length == 0 || last > MAX_FRAME)) line.Fail("\"all\" is for cells, and for some thousand frames");
    // The last cell isn't stretched: 4 cells held for 1 frame each can fill frames 0-3, but 0-4 is
    // refused. Cells behind "play" start over instead.
    if (!cells_.empty() && !repeats_ && last - first >= length) {
        line.Fail("the picture's cells last for " + std::to_string(length) + " frames only");
    }
}

bool SpriteLine::ReadFrames(LineReader& line) {
    if (line.Accept("all")) return true;
    const std::string what = "a frame or a range of frames (0-3)";
    // Only the first word decides, because a minus may come later in the line: "7 window.png at
    // -8,-8" is the single frame 7.
    if (line.Rest().substr(0, line.Rest().find_first_of(" \t")).find('-') == std::string_view::npos) {
        first = last = line.Number(what);
    } else {
        const LineReader::Pair range = line.Numbers('-', what);
        first = range.first;
        last = range.second;
    }
    if (first < 0 || last < first || last > MAX_FRAME) line.Fail("there are no such frames");
    return false;
}

// "nothing" leaves the template as it is, with its kind of -1. A word that is no keyword is looked
// up as a picture, and Find fails if the list lacks it.
void SpriteLine::ReadThing(LineReader& line, const SpritePictures& pictures) {
    const std::string thing = line.Word("a picture or a shape");
    if (thing == "fill" || thing == "outline") {
        keyframe_.kind = thing == "fill" ? Seb::TEXID_FRECT : Seb::TEXID_RECT;
        ReadSize(line);
        ReadColor(line);
    } else if (thing == "line") {
        keyframe_.kind = Seb::TEXID_LINE;
        // The extent of a line is read as a place, not as a size, so that it can be negative and
        // the line can run left or up.
        std::tie(keyframe_.w, keyframe_.h) = ReadPlace(line);
        ReadColor(line);
    } else if (thing == "marker") {
        keyframe_.kind = Seb::TEXID_HIDERECT;
        ReadSize(line);
    } else if (thing == "edges") {
        keyframe_.kind = Seb::TEXID_HIDELINE;
        std::tie(keyframe_.u, keyframe_.v) = ReadPlace(line);
        std::tie(keyframe_.w, keyframe_.h) = ReadPlace(line);
    } else if (thing != "nothing" && !ReadMark(line, thing)) {
        ReadPiece(line, thing, pictures.Find(line, thing));
    }
}

// Takes nothing from the line when the word is no mark, so that ReadThing can go on with a
// picture.
bool SpriteLine::ReadMark(LineReader& line, const std::string& word) {
    if (word == "mark") {
        if (AtNumber(line)) ReadSize(line);
    } else if (word == "loop") {
        // A loop only goes back: on frame 5 it may name 0 to 4, and on frame 0 there is no number
        // that fits.
        keyframe_.u = ReadUpTo(line, "the frame to go back to", first - 1);
    } else if (word == "food") {
        std::tie(keyframe_.u, keyframe_.v) = ReadPlace(line);
        ReadSize(line);
    } else if (word == "light") {
        keyframe_.u = 2 * ReadUpTo(line, "a strength", 255);
    } else {
        return false;
    }
    keyframe_.kind = word == "light" ? LIGHT_MARK : MARK;
    return true;
}

// The picture, a part of it, or its cells.
void SpriteLine::ReadPiece(LineReader& line, const std::string& name, const SpritePictures::Listed& picture) {
    keyframe_.kind = picture.number;
    if (AtNumber(line)) {
        std::tie(keyframe_.u, keyframe_.v) = ReadPlace(line);
        ReadSize(line);
    } else if (!picture.size) {
        line.Fail("the size of " + name + " isn't known here; name a part of it");
    } else if (line.Accept("cells")) {
        ReadCells(line, *picture.size);
    } else {
        keyframe_.w = picture.size->width;
        keyframe_.h = picture.size->height;
    }
    // When another package brings the picture, its size is unknown and the part is taken as
    // written.
    if (!picture.size) return;
    const auto [width, height] = *picture.size;
    // For cells the corner is still 0,0 here, as ReadCells has checked each of them. The piece
    // 24,0 8x8 needs a picture at least 32 pixels wide.
    if (keyframe_.u + keyframe_.w > width || keyframe_.v + keyframe_.h > height) {
        line.Fail("the part lies outside " + name + ", which has " + std::to_string(width) + "x" +
                  std::to_string(height) + " pixels");
    }
}

void SpriteLine::ReadCells(LineReader& line, const SpritePictures::Size& picture) {
    ReadSize(line);
    if (keyframe_.w == 0 || keyframe_.h == 0) line.Fail("the cells are empty");
    // What is left over at the right and at the bottom is no cell: 100x50 pixels in cells of 48x48
    // make 2 columns and 2 cells.
    const int columns = picture.width / keyframe_.w;
    const int count = columns * (picture.height / keyframe_.h);
    const auto add = [&](int cell) {
        // Has to come before the division by columns: if a cell is wider than the picture, there
        // are 0 columns and 0 cells, and even cell 0 is refused here.
        if (cell < 0 || cell >= count) {
            line.Fail("the picture has " + std::to_string(count) + " cells, there is no cell " + std::to_string(cell));
        }
        cells_.emplace_back(cell % columns * keyframe_.w, cell / columns * keyframe_.h);
    };
    repeats_ = line.Accept("play");
    if (repeats_) {
        for (const std::string& word : StringUtil::Split(line.Word("cells (0,1,0,2)"), ",")) {
            add(ReadCell(line, word, columns));
        }
    } else {
        int cell = line.Accept("from") ? ReadCell(line, line.Word("a cell"), columns) : 0;
        // Adds at least one cell, so that a start behind the last cell reaches the check in add
        // instead of giving an empty list.
        do {
            add(cell);
        } while (++cell < count);
    }
    // Keyframes() divides by the hold, so 0 counts as 1.
    if (line.Accept("hold")) hold_ = std::max(ReadUpTo(line, "how long a cell is held", MAX_FRAME), 1);
}

void SpriteLine::ReadOptions(LineReader& line) {
    if (line.Accept("at")) std::tie(keyframe_.x, keyframe_.y) = ReadPlace(line);
    if (line.Accept("to")) target_ = ReadPlace(line);
    if (line.Accept("flip")) {
        const std::string way = line.Word("x, y or xy");
        if (way != "x" && way != "y" && way != "xy") line.Fail("a picture flips in x, y or xy, not " + way);
        keyframe_.flipX = way.find('x') != std::string::npos;
        keyframe_.flipY = way.find('y') != std::string::npos;
    }
    constexpr const char* BLENDS[] = {"blend", "add", "subtract"};
    for (int i = 0; i < 3; i++) {
        if (!line.Accept(BLENDS[i])) continue;
        keyframe_.blend = i + 1;
        // Replaces only the alpha: "blend 128" makes 0x80FFFFFF of the default white, and a shape
        // keeps its red, green and blue.
        keyframe_.color = static_cast<uint32_t>(ReadUpTo(line, "a strength", 255)) << 24 | (keyframe_.color & 0xFFFFFF);
    }
    line.End();
}

void SpriteLine::ReadSize(LineReader& line) {
    const auto [width, height] = line.Numbers('x', "a size (16x16)");
    if (width < 0 || height < 0 || width > MAX_PLACE || height > MAX_PLACE) line.Fail("there is no such size");
    keyframe_.w = width;
    keyframe_.h = height;
}

void SpriteLine::ReadColor(LineReader& line) {
    keyframe_.color = line.Color();
    // A translucent colour needs a blend to have an effect; an opaque one leaves it at 0.
    if (keyframe_.color >> 24 < 255) keyframe_.blend = 1;
}

// The first and the last frame get a keyframe in any case: Animation looks both up, and the last
// one holds the picture in place until the line ends. Between them there is one for each new cell,
// or for each frame if the picture moves. Frames 10-15 with "play 0,1 hold 2" give 10, 12, 14 and
// 15, showing cells 0, 1, 0 and 0.
std::map<int, Keyframe> SpriteLine::Keyframes() const {
    std::map<int, Keyframe> keyframes;
    for (int frame = first; frame <= last; frame++) {
        const int step = frame - first;
        const bool changes = target_ || (!cells_.empty() && step % hold_ == 0);
        if (!changes && frame != first && frame != last) continue;
        Keyframe& keyframe = keyframes[frame] = keyframe_;
        if (!cells_.empty()) std::tie(keyframe.u, keyframe.v) = cells_[step / hold_ % cells_.size()];
        // The first frame stays at the start. This also keeps a line of one frame from dividing by
        // 0 below.
        if (!target_ || step == 0) continue;
        const double share = static_cast<double>(step) / (last - first);
        // Counts from the start each time, so that rounding doesn't add up: from 0 to 10 in frames
        // 0-4, x is 0, 3, 5, 8 and 10.
        keyframe.x += static_cast<int>(std::lround((target_->first - keyframe.x) * share));
        keyframe.y += static_cast<int>(std::lround((target_->second - keyframe.y) * share));
    }
    return keyframes;
}

}  // namespace sorel::packer
