#pragma once

#include <span>

#include "base/java/Vector.h"
#include "base/math/BspGrid.h"

namespace sorel::zrt::bsp {

// A spatial index: finds the objects near a rectangle without visiting the rest. The objects stay the caller's.
template <std::derived_from<IBspObject> T>
class BspMap : public BspGrid {
public:
    using BspGrid::BspGrid;

    int Count() const { return list_.Size(); }
    T& operator[](int index) const { return *list_[index]; }  // in the order of adding

    void Add(T& contents) {
        if (Enter(contents)) list_.Add(&contents);
    }
    void Remove(T& contents) {
        if (list_.RemoveElement(&contents)) Leave(contents);
    }
    // After its bounds have changed. Adds an object that isn't in the map.
    void Update(T& contents) {
        if (!Move(contents)) Add(contents);
    }

    // The objects whose cells meet the rectangle, each once, by their first cell row after row. The result lies in the
    // map's own buffer, so that a query allocates nothing, and is good until the next one.
    std::span<const Ptr<T>> GetRange(float x, float y, float width, float height) {
        bspResult_.clear();
        for (const Ptr<BspContents> entry : Query({x, y, width, height})) {
            bspResult_.push_back(static_cast<T*>(entry->contents_.Get()));
        }
        return bspResult_;
    }

private:
    Vector<Ptr<T>> list_;
    std::vector<Ptr<T>> bspResult_;
};

}  // namespace sorel::zrt::bsp

namespace sorel {
using zrt::bsp::BspKey;
using zrt::bsp::BspMap;
using zrt::bsp::BspRange;
using zrt::bsp::IBspObject;
}  // namespace sorel
