/*
 * Orders the things of one picture by depth, smallest first, without moving the objects
 * themselves. Add stores an object and a small key with its depth and index, the sorts swap only
 * keys, and At looks up the object through them. Each picture thus takes Clear, Add, Sort and At,
 * in that order.
 */
#include "game/state/drawing/DepthList.h"

#include <algorithm>

namespace sorel::game {

void DepthList::Clear() {
    objects_.clear();
    order_.clear();
}

void DepthList::Add(const GameObject& object) {
    // The key comes first, while Size() is still the index that the object will get.
    order_.push_back({object.depth, Size()});
    objects_.push_back(object);
}

const GameObject& DepthList::At(int place) const { return objects_[order_.at(place).index]; }

void DepthList::Sort(bool quick) {
    if (quick) {
        QuickSort(order_.data(), 0, Size() - 1);
    } else {
        std::ranges::stable_sort(order_, {}, &Key::depth);
    }
}

void DepthList::QuickSort(Key* keys, int first, int last) {
    while (first < last) {
        // The pivot is the larger of the first two different depths, so neither part is empty.
        int other = first + 1;
        while (other <= last && keys[other].depth == keys[first].depth) other++;
        // All depths are equal, so their order stays.
        if (other > last) return;
        const int pivot = std::max(keys[first].depth, keys[other].depth);

        int left = first;
        for (int right = last; left <= right; left++, right--) {
            while (left <= last && keys[left].depth < pivot) left++;
            while (right >= first && keys[right].depth >= pivot) right--;
            if (left > right) break;
            std::swap(keys[left], keys[right]);
        }
        QuickSort(keys, first, left - 1);
        first = left;
    }
}

}  // namespace sorel::game
