// Models: solids and hand-drawn grids that are rendered to pixel art, a PNG for each "picture". data/PICTURES.md tells
// the format.
#include <algorithm>

#include "packer/Parallel.h"
#include "packer/Placeholders.h"
#include "packer/model/Canvas.h"
#include "packer/model/Settings.h"

namespace sorel::packer::model {

namespace {

constexpr Vec SUN = {-.55, .35, .76};  // right, towards the viewer, up

struct View {
    double turn, pitch;
    Vec pixelsPerUnit;
};
// In the map view one unit along x or y is lengthened to 1.414 and turned by 45 degrees, so it
// goes one pixel sideways and, tilted by 30, half a pixel down the screen. One unit of height is
// 1.155 times the cosine of 30 degrees, so one pixel.
const std::map<std::string, View> VIEWS = {
    {"map", {45, 30, {std::numbers::sqrt2, std::numbers::sqrt2, 2 / std::numbers::sqrt3}}},
    {"figure", {0, 18, {1, 1, 1}}},
    {"side", {0, 0, {1, 1, 1}}}};

// A picture: a cell for each line of its list of rows and each line of its list of columns, or each of its frames.
class Sheet {
public:
    Sheet(const Library& library, const Line& line)
        : library_(library), line_(line), settings_(line, 2, {}, {}), size_(settings_.Pair("cell")) {
        if (std::min(size_.x, size_.y) < 1 || std::max(size_.x, size_.y) > Picture::MAX_SIDE)
            line.Fail("there is no such cell");
        const auto view = VIEWS.find(settings_.Word("view"));
        if (view == VIEWS.end()) line.Fail("a view is map, figure or side");
        const double cos = std::cos(Radians(view->second.pitch)), sin = std::sin(Radians(view->second.pitch));
        // The columns are right, front and up as the canvas sees them, where y runs down and z
        // away from the viewer. This mirrors, with a determinant of -1, and Arrange counts on
        // that.
        const Frame tilt{{1, 0, 0}, {0, sin, -cos}, {0, -cos, -sin}};
        camera_ = tilt * Frame::Turn(view->second.turn) * Frame::Scale(view->second.pixelsPerUnit);
        // Tilted but not turned, so the light comes from the same side of the screen in each view.
        sun_ = tilt.Way(SUN.Unit());
    }

    bool IsPlaceholder() const { return settings_.Has("placeholder"); }

    Picture Draw() const {
        std::vector<std::vector<Names>> rows;
        size_t longest = 0;
        for (const Names& row : Each(settings_.Has("rows") ? settings_.Word("rows") : "", settings_.Over({}))) {
            longest = std::max(longest, rows.emplace_back(Columns(row)).size());
        }
        const int wrap = static_cast<int>(settings_.Number("wrap", static_cast<double>(longest)));
        // Reached when the lists are empty; it also keeps the divisions by wrap below from
        // dividing by zero.
        if (wrap < 1) line_.Fail("it has no cells");

        std::vector<Cell> cells;
        int top = 0;
        for (const std::vector<Names>& row : rows) {
            const int count = static_cast<int>(row.size());
            for (int i = 0; i < count; i++) cells.push_back({i % wrap, top + i / wrap, row[i]});
            // Rounds up: 5 cells at a wrap of 3 end at column 1, row 1, and the next row of the
            // list starts at 2.
            top += (count + wrap - 1) / wrap;
        }
        Picture sheet(Width() * wrap, Height() * top);
        // Each task pastes into its own rectangle and otherwise only reads what is shared, so no
        // lock is needed.
        ForEachInParallel(cells.size(), [&](size_t i) {
            sheet.Paste(DrawCell(cells[i]), cells[i].column * Width(), cells[i].row * Height());
        });
        return sheet;
    }

private:
    struct Cell {
        int column, row;
        Names names;
    };

    int Width() const { return static_cast<int>(size_.x); }
    int Height() const { return static_cast<int>(size_.y); }

    std::vector<Names> Each(const std::string& list, const Names& outer) const {
        if (list.empty()) return {outer};
        std::vector<Names> all;
        // An item may read the outer names, and what it sets is laid over them.
        for (const Line& item : library_.Find("list", list, line_).children) {
            all.push_back(Settings(item, 0, {}, outer).Over(outer));
        }
        return all;
    }

    std::vector<Names> Columns(const Names& row) const {
        // A row's own list goes before the picture's columns, and frames count only without both.
        if (const Value* across = row.Find("across")) return Each(across->word, row);
        if (settings_.Has("columns")) return Each(settings_.Word("columns"), row);
        std::vector<Names> all;
        const double frames = settings_.Number("frames", 1);
        // t stops short of 1: four frames give 0, .25, .5 and .75, so a loop doesn't show its
        // start twice.
        for (int frame = 0; frame < frames; frame++) all.push_back(row.With("f", frame).With("t", frame / frames));
        return all;
    }

    Picture DrawCell(const Cell& cell) const {
        const std::vector<Shape> shapes = Unfold(library_, line_, camera_, cell.names);
        Picture picture = settings_.Has("grounded")
                              ? DrawGrounded(shapes, cell)
                              : Canvas(library_, shapes, Width(), Height(), settings_.Pair("foot"), sun_).Draw();
        if (settings_.Has("whole")) {
            const Picture::Bounds ink = picture.Ink();
            // Ink that touches an edge may have gone on beyond it, so a margin of one pixel must
            // stay free on each side.
            if (ink.left == 0 || ink.top == 0 || ink.right == Width() || ink.bottom == Height()) FailCut(cell);
        }
        if (settings_.Has("flip")) picture.Mirror();
        return picture;
    }

    // Drawn with room to spare, then set down on the cell's lower edge.
    Picture DrawGrounded(const std::vector<Shape>& shapes, const Cell& cell) const {
        // For a cell of 16 by 24 the canvas is 16 by 48 with the foot at 8, 36, which leaves 36
        // rows above it and 12 below.
        const Picture tall = Canvas(library_, shapes, Width(), Height() * 2, {size_.x / 2, size_.y * 1.5}, sun_).Draw();
        const Picture::Bounds ink = tall.Ink();
        if (ink.bottom - ink.top > Height() || ink.left == 0 || ink.right == Width()) FailCut(cell);
        Picture picture(Width(), Height());
        // The offset may be negative: with ink down to 40 it is -16, which puts the last inked
        // row, 39, into the cell's last, 23.
        picture.Paste(tall, 0, Height() - ink.bottom);
        return picture;
    }

    [[noreturn]] void FailCut(const Cell& cell) const {
        line_.Fail("the figure in row " + std::to_string(cell.row) + ", column " + std::to_string(cell.column) +
                   " doesn't fit its cell");
    }

    const Library& library_;
    const Line& line_;
    Settings settings_;
    Vec size_, sun_;
    Frame camera_;
};

void ConvertModel(const Source& source, FileMap& files) {
    const Library library(source);
    for (const Line& line : library.Pictures()) {
        const std::string name = line.words[1] + ".png";
        // Asked before drawing, since the assignment below would replace a picture of the same
        // name silently.
        if (files.contains(name)) line.Fail("there is a picture " + line.words[1] + " already");
        const Sheet sheet(library, line);
        files[name] = sheet.Draw().EncodePng();
        if (sheet.IsPlaceholder()) MarkPlaceholder(name, files);
    }
}

const Converter MODEL(".model", ConvertModel, Converter::Cached{"model"});

}  // namespace

}  // namespace sorel::packer::model
