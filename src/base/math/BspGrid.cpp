/*
 * Keeps shared entries in a row-major block of cells, so that a rectangle is answered from the
 * cells it meets. Entering an object grows the block, gives the object a key to its entry and
 * lists that entry in the cells it covers; moving and leaving go through the key. The entry's
 * range_ has to match the cells that list it, because removal looks nowhere else.
 */
#include "base/math/BspGrid.h"

#include <algorithm>

#include "core/Numbers.h"

namespace sorel::zrt::bsp {
namespace {

constexpr BspRange NO_CELLS{0, 0, -1, -1};

// Negative pixels count from -1, so that they don't share cell 0: with a size of 32, pixel 31
// gives 0 and pixel -1 gives -1 - 0 = -1.
int CellOf(float coordinate, int size) {
    const int64_t pixel = ToInt(coordinate);
    return static_cast<int>(pixel >= 0 ? Div(pixel, size) : -1 - Div(-pixel, size));
}

size_t Span(int first, int last) { return static_cast<size_t>(int64_t{last} - first + 1); }

// In cells with columns -1 to 2 and rows 0 to 1, cell (0, 1) has the index (2 - 1) * 4 + 2 - 1 =
// 5.
size_t IndexIn(const BspRange& cells, int x, int y) {
    return (Span(cells.Y1, y) - 1) * Span(cells.X1, cells.X2) + Span(cells.X1, x) - 1;
}

void ForEachCell(const BspRange& range, const auto& visit) {
    for (int y = range.Y1; y <= range.Y2; y++) {
        for (int x = range.X1; x <= range.X2; x++) visit(x, y);
    }
}

}  // namespace

BspRange BspGrid::GetBspPoints(const RectF& rect) const {
    return {CellOf(rect.X, bspWidth_), CellOf(rect.Y, bspHeight_), CellOf(rect.X + rect.Width - 1, bspWidth_),
            CellOf(rect.Y + rect.Height - 1, bspHeight_)};
}

void BspGrid::Expand(const BspRange& range) {
    const BspRange cells{std::min(cells_.X1, range.X1), std::min(cells_.Y1, range.Y1), std::max(cells_.X2, range.X2),
                         std::max(cells_.Y2, range.Y2)};
    if (cells == cells_) return;
    std::vector<BspNode> nodes(Span(cells.X1, cells.X2) * Span(cells.Y1, cells.Y2));
    // NodeAt still reads the old cells_ and nodes_ here, so both may be replaced only after the
    // lists have moved.
    ForEachCell(cells_, [&](int x, int y) { nodes.at(IndexIn(cells, x, y)) = std::move(NodeAt(x, y)); });
    nodes_ = std::move(nodes);
    cells_ = cells;
}

bool BspGrid::Enter(IBspObject& object) {
    RectF rect;
    if (!object.GetBspRect(rect)) return false;
    const auto entry = MakeRef<BspContents>(BspContents{&object, GetBspPoints(rect)});
    Expand(entry->range_);
    object.SetBspKey(MakeRef<BspKey>(BspKey{entry}));
    List(entry, entry->range_, NO_CELLS);
    return true;
}

void BspGrid::Leave(IBspObject& object) {
    const Ref<BspContents> entry = object.GetBspKey()->contents_;
    Unlist(entry, entry->range_, NO_CELLS);
    // The object can still hold its key; the null tells a later Move that the entry is out of use.
    entry->contents_ = nullptr;
}

bool BspGrid::Move(IBspObject& object) {
    const Ref<BspKey> key = object.GetBspKey();
    if (!key || !key->contents_->contents_) return false;
    RectF rect;
    if (!object.GetBspRect(rect)) return true;
    const BspRange from = key->contents_->range_, to = GetBspPoints(rect);
    if (to == from) return true;
    Expand(to);
    // Cells in both ranges are left alone: going from columns 0-1 to 1-2 in one row touches
    // columns 0 and 2.
    Unlist(key->contents_, from, to);
    List(key->contents_, to, from);
    key->contents_->range_ = to;
    return true;
}

const std::vector<Ptr<BspContents>>& BspGrid::Query(const RectF& rect) {
    const BspRange range = GetBspPoints(rect);
    // A query doesn't grow the grid. Without an overlap an end lies before its start, and no cell
    // is visited.
    const BspRange inside{std::max(cells_.X1, range.X1), std::max(cells_.Y1, range.Y1), std::min(cells_.X2, range.X2),
                          std::min(cells_.Y2, range.Y2)};
    bspList_.clear();
    ForEachCell(inside, [&](int x, int y) {
        for (const Ref<BspContents>& entry : NodeAt(x, y).list_) {
            if (!std::exchange(entry->check_, true)) bspList_.push_back(entry);
        }
    });
    // The marks have to be cleared before returning, or the next query would skip these entries.
    for (const Ptr<BspContents> entry : bspList_) entry->check_ = false;
    return bspList_;
}

BspNode& BspGrid::NodeAt(int x, int y) { return nodes_.at(IndexIn(cells_, x, y)); }

void BspGrid::List(const Ref<BspContents>& entry, const BspRange& range, const BspRange& except) {
    ForEachCell(range, [&](int x, int y) {
        if (!except.Contains(x, y)) NodeAt(x, y).list_.push_back(entry);
    });
}

void BspGrid::Unlist(const Ref<BspContents>& entry, const BspRange& range, const BspRange& except) {
    ForEachCell(range, [&](int x, int y) {
        if (!except.Contains(x, y)) std::erase(NodeAt(x, y).list_, entry);
    });
}

}  // namespace sorel::zrt::bsp
