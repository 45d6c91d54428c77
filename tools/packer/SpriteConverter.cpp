// Sprite animations are written line by line: what a layer shows in which frames. The layers of a frame lie on top of
// each other, layer 0 at the bottom.
//
//     0  0      window.png at -8,-8             # layer 0, frame 0: a whole picture of img.inf
//     0  1-3    window.png 24,0 8x8             # frames 1 to 3: a piece of it
//     1  0-43   buttons.png cells 48x48         # a frame each: its cells, row by row
//     1  0-43   buttons.png cells 48x48 from 44
//     2  0      fill 20x4 2C150A                # a shape with a colour; also "outline"; RRGGBBAA lets through
//     2  0      line 20,4 2C150A                # to where
//     3  5-7    nothing                         # hides the layer between other frames
//     4  0      marker 10x4                     # how deep in the scene the layers above it stand
//     5  0      edges 20,-10 40,0               # two lines that do the same
//
// Behind it: "at X,Y"; "flip x", "flip y" or "flip xy"; "blend N", "add N" or "subtract N" with a strength up to 255.
// Between two lines of a layer the picture moves evenly from one place to the other. Before its first frame and after
// its last a layer is empty.
#include <algorithm>
#include <array>
#include <cctype>
#include <cstdio>
#include <optional>
#include <tuple>

#include "base/util/StringUtil.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "packer/LineReader.h"
#include "packer/ListFile.h"
#include "packer/SpriteFile.h"

namespace sorel::packer {

namespace {

constexpr int MAX_LAYER = 999;
constexpr int MAX_FRAME = 9999;
constexpr int MAX_PLACE = 32767;

struct Size {
    int width, height;
};

struct ListedPicture {
    int number;
    std::optional<Size> size;  // as the program counts it; none when another package brings the picture
};

class SpriteReader {
public:
    explicit SpriteReader(const Source& source) : source_(source) {}

    Bytes Read() {
        ForEachLine(source_, [&](LineReader& line) { ReadLine(line); });
        if (layers_.empty()) throw SourceError(source_.path, 0, "shows nothing");
        return WriteSprite(layers_, frames_);
    }

private:
    void ReadLine(LineReader& line) {
        const int layer = line.Number("a layer");
        if (layer < 0 || layer > MAX_LAYER) line.Fail("there is no layer " + std::to_string(layer));
        const auto [first, last] = ReadFrames(line);

        Keyframe keyframe;
        std::optional<int> cell;  // of the first frame, when each has its own
        Size picture{};
        const std::string thing = line.Word("a picture or a shape");
        if (thing == "fill" || thing == "outline") {
            keyframe.kind = thing == "fill" ? Seb::TEXID_FRECT : Seb::TEXID_RECT;
            ReadSize(line, keyframe);
            ReadColor(line, keyframe);
        } else if (thing == "line") {
            keyframe.kind = Seb::TEXID_LINE;
            std::tie(keyframe.w, keyframe.h) = ReadPlace(line);
            ReadColor(line, keyframe);
        } else if (thing == "marker") {
            keyframe.kind = Seb::TEXID_HIDERECT;
            ReadSize(line, keyframe);
        } else if (thing == "edges") {
            keyframe.kind = Seb::TEXID_HIDELINE;
            std::tie(keyframe.u, keyframe.v) = ReadPlace(line);
            std::tie(keyframe.w, keyframe.h) = ReadPlace(line);
        } else if (thing != "nothing") {
            cell = ReadPiece(line, thing, keyframe, picture);
        }
        ReadOptions(line, keyframe);

        if (cell) {
            for (int frame = first; frame <= last; frame++) {
                CutCell(line, *cell + frame - first, picture, keyframe);
                Add(line, layer, frame, keyframe);
            }
        } else {
            Add(line, layer, first, keyframe);
            if (last > first) Add(line, layer, last, keyframe);
        }
        int& end = ends_[layer];
        if (first < end) line.Fail("layer " + std::to_string(layer) + " has come to frame " + std::to_string(end));
        end = last + 1;
        frames_ = std::max(frames_, end);
    }

    static std::pair<int, int> ReadFrames(LineReader& line) {
        const std::string what = "a frame or a range of frames (0-3)";
        const std::string_view word = line.Rest().substr(0, line.Rest().find_first_of(" \t"));
        int first = 0;
        int last = 0;
        if (word.find('-') == std::string_view::npos) {
            first = last = line.Number(what);
        } else {
            const LineReader::Pair range = line.Numbers('-', what);
            first = range.first;
            last = range.second;
        }
        if (first < 0 || last < first || last > MAX_FRAME) line.Fail("there are no such frames");
        return {first, last};
    }

    static std::pair<int, int> ReadPlace(LineReader& line) {
        const auto [x, y] = line.Numbers(',', "a place (X,Y)");
        if (std::abs(x) > MAX_PLACE || std::abs(y) > MAX_PLACE) line.Fail("the place is too far away");
        return {x, y};
    }

    static void ReadSize(LineReader& line, Keyframe& keyframe) {
        const auto [width, height] = line.Numbers('x', "a size (16x16)");
        if (width < 0 || height < 0 || width > MAX_PLACE || height > MAX_PLACE) line.Fail("there is no such size");
        keyframe.w = width;
        keyframe.h = height;
    }

    static void ReadColor(LineReader& line, Keyframe& keyframe) {
        keyframe.color = line.Color();
        if (keyframe.color >> 24 < 255) keyframe.blend = 1;
    }

    static void ReadOptions(LineReader& line, Keyframe& keyframe) {
        if (line.Accept("at")) std::tie(keyframe.x, keyframe.y) = ReadPlace(line);
        if (line.Accept("flip")) {
            const std::string way = line.Word("x, y or xy");
            if (way != "x" && way != "y" && way != "xy") line.Fail("a picture flips in x, y or xy, not " + way);
            keyframe.flipX = way.find('x') != std::string::npos;
            keyframe.flipY = way.find('y') != std::string::npos;
        }
        constexpr const char* BLENDS[] = {"blend", "add", "subtract"};
        for (int i = 0; i < 3; i++) {
            if (!line.Accept(BLENDS[i])) continue;
            const int strength = line.Number("a strength");
            if (strength < 0 || strength > 255) line.Fail("a strength is a number from 0 to 255");
            keyframe.blend = i + 1;
            keyframe.color = static_cast<uint32_t>(strength) << 24 | (keyframe.color & 0xFFFFFF);
        }
        line.End();
    }

    // The picture and the part of it, or its cells.
    std::optional<int> ReadPiece(LineReader& line, const std::string& name, Keyframe& keyframe, Size& size) {
        const ListedPicture& picture = FindPicture(line, name);
        keyframe.kind = picture.number;
        if (picture.size) size = *picture.size;
        if (line.Accept("cells")) {
            if (!picture.size) line.Fail("the size of " + name + " isn't known here");
            ReadSize(line, keyframe);
            if (keyframe.w == 0 || keyframe.h == 0) line.Fail("the cells are empty");
            return line.Accept("from") ? line.Number("a cell") : 0;
        }
        const bool isPart = !line.AtEnd() && (std::isdigit(static_cast<unsigned char>(line.Rest()[0])) != 0);
        if (isPart) {
            std::tie(keyframe.u, keyframe.v) = ReadPlace(line);
            ReadSize(line, keyframe);
        } else if (picture.size) {
            keyframe.w = size.width;
            keyframe.h = size.height;
        } else {
            line.Fail("the size of " + name + " isn't known here; name a part of it");
        }
        if (picture.size && (keyframe.u + keyframe.w > size.width || keyframe.v + keyframe.h > size.height)) {
            line.Fail("the part lies outside " + name + ", which has " + std::to_string(size.width) + "x" +
                      std::to_string(size.height) + " pixels");
        }
        return std::nullopt;
    }

    static void CutCell(const LineReader& line, int cell, const Size& picture, Keyframe& keyframe) {
        const int columns = picture.width / keyframe.w;
        const int count = columns * (picture.height / keyframe.h);
        if (cell < 0 || cell >= count) {
            line.Fail("the picture has " + std::to_string(count) + " cells, there is no cell " + std::to_string(cell));
        }
        keyframe.u = cell % columns * keyframe.w;
        keyframe.v = cell / columns * keyframe.h;
    }

    void Add(const LineReader& line, int layer, int frame, const Keyframe& keyframe) {
        layers_[layer].insert_or_assign(frame, keyframe);
        if (layers_[layer].size() > MAX_PLACE) line.Fail("the layer gets too long");
    }

    const ListedPicture& FindPicture(const LineReader& line, const std::string& name) {
        if (pictures_.empty()) ReadPictures();
        const auto picture = pictures_.find(name);
        if (picture == pictures_.end()) {
            const std::string packed = WithEnding(name, ".png");
            line.Fail(ListName() + " doesn't list a picture \"" + name + "\"" +
                      (pictures_.contains(packed) ? ", but \"" + packed + "\"" : ""));
        }
        return picture->second;
    }

    std::string ListName() const { return source_.beside->contains("img.txt") ? "img.txt" : "img.inf"; }

    void ReadPictures() {
        const auto list = source_.beside->find(ListName());
        if (list == source_.beside->end()) return;
        for (const auto& [number, item] : ReadList(source_.path.parent_path() / ListName(), list->second)) {
            ListedPicture picture{number, std::nullopt};
            const auto file = source_.beside->find(item.File());
            if (file != source_.beside->end()) {
                const std::array<int, 2> size = Image::GetAreaSize(file->second);
                picture.size = StandardSize(item).value_or(Size{size[0], size[1]});
            }
            pictures_.try_emplace(item.File().substr(item.File().rfind('/') + 1), picture);
        }
    }

    // The size in which the program counts the pixels of a finer picture, from the list ("320x240").
    static std::optional<Size> StandardSize(const ListItem& item) {
        for (const std::string& option : StringUtil::Split(item.text.substr(item.File().size()), ",")) {
            Size size{};
            char rest = 0;
            if (std::sscanf(option.c_str(), "%dx%d%c", &size.width, &size.height, &rest) == 2) return size;
        }
        return std::nullopt;
    }

    const Source& source_;
    std::map<std::string, ListedPicture> pictures_;
    Layers layers_;
    std::map<int, int> ends_;  // for each layer the frame behind its last
    int frames_ = 0;
};

const Converter SPRITE(
    ".sprite",
    [](const Source& source, FileMap& files) { files[WithEnding(source.name, ".seb")] = SpriteReader(source).Read(); },
    Converter::LAST);

}  // namespace

}  // namespace sorel::packer
