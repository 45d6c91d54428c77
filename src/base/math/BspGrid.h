#pragma once

#include <vector>

#include "base/value/Rect.h"
#include "core/Ref.h"

namespace sorel::zrt::bsp {

struct BspKey;

// What a BspMap can hold. It keeps the key that the map hands it, and has to leave the map before it ends.
class IBspObject {
public:
    virtual ~IBspObject() = default;
    virtual bool GetBspRect(RectF& rect) = 0;  // false while it has no bounds
    virtual Ref<BspKey> GetBspKey() = 0;
    virtual void SetBspKey(const Ref<BspKey>& key) = 0;
};

// Columns and rows of cells, both ends included.
struct BspRange {
    int X1 = 0, Y1 = 0, X2 = 0, Y2 = 0;

    bool operator==(const BspRange&) const = default;
    bool Contains(int x, int y) const { return X1 <= x && x <= X2 && Y1 <= y && y <= Y2; }
};

// An object's entry.
struct BspContents {
    Ptr<IBspObject> contents_;  // null once it was removed
    BspRange range_;
    bool check_ = false;  // the running query has found it already
};

struct BspKey {
    Ref<BspContents> contents_;
};

struct BspNode {
    std::vector<Ref<BspContents>> list_;
};

// The cells of a BspMap, whatever its objects are. The grid grows in any direction and never shrinks.
class BspGrid {
public:
    BspGrid(int width, int height) : bspWidth_(width), bspHeight_(height) {}  // of a cell

    BspRange GetBspPoints(const RectF& rect) const;  // of the pixels from X to X + Width - 1, and likewise down
    void Expand(const BspRange& range);
    const BspRange& Cells() const { return cells_; }

protected:
    bool Enter(IBspObject& object);  // false for one without bounds
    void Leave(IBspObject& object);
    bool Move(IBspObject& object);  // false for one that isn't in the grid
    const std::vector<Ptr<BspContents>>& Query(const RectF& rect);

private:
    BspNode& NodeAt(int x, int y);
    void List(const Ref<BspContents>& entry, const BspRange& range, const BspRange& except);
    void Unlist(const Ref<BspContents>& entry, const BspRange& range, const BspRange& except);

    int bspWidth_, bspHeight_;
    BspRange cells_;
    std::vector<BspNode> nodes_{1};  // row after row
    std::vector<Ptr<BspContents>> bspList_;
};

}  // namespace sorel::zrt::bsp
