/*
 * A growable list that separates its contents from its slots: elementCount says how many slots
 * count, and elementData.size() is the capacity. Adding goes through Grow, which makes room before
 * the count rises, so the count never exceeds the slots. Removing single elements empties the
 * freed slot, whereas RemoveAllElementsKeep only resets the count and leaves the objects for
 * reuse. Because the fields are public, code that changes them directly has to keep the count
 * within the slots.
 */
#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "core/Array.h"

namespace sorel::varnu::util {

// The framework's list for code that runs every frame. Its contents are the first elementCount slots of elementData.
// The slots behind them keep what they held: RemoveAllElementsKeep and ElementAt past the contents reuse pooled
// objects, so an index is checked against the slots, not against the contents.
template <class T>
class FastVector {
public:
    // The least number of slots added when the list is full; 0 or less forbids growing.
    int capacityIncrement = 2;
    int elementCount = 0;
    std::vector<T> elementData;

    FastVector() = default;
    explicit FastVector(int initialCapacity, int increment = 2) : capacityIncrement(increment) {
        if (initialCapacity > 0) elementData.resize(static_cast<size_t>(initialCapacity));
    }

    int Size() const { return elementCount; }
    bool IsEmpty() const { return elementCount == 0; }
    int Capacity() const { return static_cast<int>(elementData.size()); }

    // The reference is good only until the slots are next reallocated, for instance by an
    // AddElement on a full list.
    T& ElementAt(int index) { return elementData[CheckSlot(index)]; }
    const T& ElementAt(int index) const { return elementData[CheckSlot(index)]; }
    T& operator[](int index) { return ElementAt(index); }
    const T& operator[](int index) const { return ElementAt(index); }
    T& FirstElement() { return ElementAt(0); }
    // On a list without contents the index is -1, which CheckSlot rejects.
    T& LastElement() { return ElementAt(elementCount - 1); }
    void SetElementAt(T item, int index) { ElementAt(index) = std::move(item); }

    // The item is taken by value, so an element of this very list can be added even though Grow
    // may move the slots. Whatever the slot had kept is replaced.
    void AddElement(T item) {
        Grow();
        elementData[static_cast<size_t>(elementCount++)] = std::move(item);
    }
    void Add(T item) { AddElement(std::move(item)); }
    void InsertElementAt(T item, int index) {
        if (index < 0 || index > elementCount) ThrowIndexOutOfRange(index, elementCount);
        Grow();
        // Works from the back, since source and target overlap. Grow has made sure that the slot
        // behind the contents exists.
        std::move_backward(elementData.begin() + index, elementData.begin() + elementCount,
                           elementData.begin() + elementCount + 1);
        elementData[static_cast<size_t>(index)] = std::move(item);
        elementCount++;
    }

    // Removes only the first match and tells whether there was one.
    bool RemoveElement(const T& item) { return RemoveFound(IndexOf(item)); }
    bool RemoveElementFast(const T& item) { return RemoveFound(IndexOfFast(item)); }
    void RemoveElementAt(int index) {
        if (index < 0 || index >= elementCount) ThrowIndexOutOfRange(index, elementCount);
        // Moves the removed element behind the others: taking index 1 from A, B, C, D gives A, C,
        // D, B. The last slot is then overwritten, so that a removed reference isn't held any
        // longer.
        std::rotate(elementData.begin() + index, elementData.begin() + index + 1, elementData.begin() + elementCount);
        elementCount--;
        elementData[static_cast<size_t>(elementCount)] = T{};
    }
    void RemoveAllElements() {
        elementCount = 0;
        // Swapping with a temporary frees the memory as well, which clear() on the vector wouldn't
        // do.
        std::vector<T>().swap(elementData);
    }
    void RemoveAll() { RemoveAllElements(); }
    void Clear() { RemoveAllElements(); }
    void RemoveAllElementsKeep() { elementCount = 0; }

    // Growing within the slots brings back what they hold; shrinking drops the slots too.
    void SetSize(int newSize) {
        if (newSize < 0) ThrowArgumentOutOfRange(newSize, 0);
        if (newSize > Capacity() || newSize < elementCount) {
            // The first resize drops leftovers behind the contents, the second adds new, empty
            // slots. With 8 slots and 3 elements, SetSize(10) keeps 3 and adds 7 fresh ones,
            // SetSize(6) brings back three leftovers, and SetSize(2) leaves just two slots.
            elementData.resize(static_cast<size_t>(std::min(elementCount, newSize)));
            elementData.resize(static_cast<size_t>(newSize));
        }
        elementCount = newSize;
    }
    void EnsureCapacity(int minCapacity) {
        // The contents and the kept slots remain; only the capacity changes.
        if (minCapacity > Capacity()) elementData.resize(static_cast<size_t>(minCapacity));
    }
    void TrimToSize() {
        // Objects kept for reuse are lost here.
        elementData.resize(static_cast<size_t>(elementCount));
        elementData.shrink_to_fit();
    }

    bool Contains(const T& item) const { return IndexOf(item) >= 0; }
    bool ContainsFast(const T& item) const { return IndexOfFast(item) >= 0; }
    int IndexOf(const T& item, int index = 0) const {
        if (index < 0) ThrowIndexOutOfRange(index, elementCount);
        // Kept slots aren't searched, and a start behind the contents finds nothing.
        for (int i = index; i < elementCount; i++) {
            if (elementData[static_cast<size_t>(i)] == item) return i;
        }
        return -1;
    }
    int LastIndexOf(const T& item) const { return LastIndexOf(item, elementCount - 1); }
    int LastIndexOf(const T& item, int index) const {
        // A negative start, as with an empty list, gives -1.
        for (int i = index; i >= 0; i--) {
            if (ElementAt(i) == item) return i;
        }
        return -1;
    }
    // References compare by identity anyway, so the Fast searches are the same searches.
    int IndexOfFast(const T& item, int index = 0) const { return IndexOf(item, index); }
    int LastIndexOfFast(const T& item) const { return LastIndexOf(item); }
    int LastIndexOfFast(const T& item, int index) const { return LastIndexOf(item, index); }

    void CopyInto(Array<T>& array) const {
        // The array needs room for elementCount elements.
        for (int i = 0; i < elementCount; i++) array[i] = elementData[static_cast<size_t>(i)];
    }

    // A for-each walks the contents only, and may change the list: it goes on at the next index.
    struct End {};
    template <class Owner>
    class Iterator {
    public:
        explicit Iterator(Owner& owner) : owner_(owner) {}
        auto& operator*() const { return owner_.ElementAt(index_); }
        Iterator& operator++() {
            index_++;
            return *this;
        }
        // The count is read afresh at each step, so elements appended during the loop are visited
        // too. If the current element is removed, its successor moves into its place and is passed
        // over.
        bool operator==(End) const { return index_ >= owner_.elementCount; }

    private:
        Owner& owner_;
        int index_ = 0;
    };
    auto begin() { return Iterator<FastVector>(*this); }
    auto begin() const { return Iterator<const FastVector>(*this); }
    End end() const { return {}; }

private:
    void Grow() {
        if (elementCount < Capacity()) return;
        if (capacityIncrement <= 0) throw InvalidOperationException("A full list was told not to grow.");
        // At least doubles the slots: with an increment of 2, the capacity goes 0, 2, 4, 8.
        elementData.resize(elementData.size() + std::max(elementData.size(), static_cast<size_t>(capacityIncrement)));
    }
    bool RemoveFound(int index) {
        if (index < 0) return false;
        RemoveElementAt(index);
        return true;
    }
    size_t CheckSlot(int index) const {
        // A negative index becomes a huge unsigned number, so one comparison covers both ends.
        if (static_cast<size_t>(index) >= elementData.size()) [[unlikely]]
            ThrowIndexOutOfRange(index, Capacity());
        return static_cast<size_t>(index);
    }
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::FastVector;
}
