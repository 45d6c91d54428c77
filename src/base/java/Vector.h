#pragma once

#include <concepts>
#include <cstdint>
#include <vector>

#include "core/Array.h"

namespace sorel::java::util {

// The system's main list. It is a value, copied whole; pass it by reference. A for-each over a vector that changes
// under it throws an InvalidOperationException at its next step.
//
// The element comes first and the index second, but for the two-argument Add.
template <class T>
class Vector {
    // std::vector<bool> gives no references to its elements.
    struct BoolSlot {
        bool value = false;
        BoolSlot() = default;
        BoolSlot(bool b) : value(b) {}
        operator bool&() { return value; }
        operator const bool&() const { return value; }
    };
    using Slots = std::vector<std::conditional_t<std::is_same_v<T, bool>, BoolSlot, T>>;

public:
    Vector() = default;
    explicit Vector(int initialCapacity, int /*capacityIncrement*/ = 0) {
        if (initialCapacity < 0) ThrowArgumentOutOfRange(initialCapacity, 0);
        items_.reserve(static_cast<size_t>(initialCapacity));
    }

    int Size() const { return static_cast<int>(items_.size()); }
    bool IsEmpty() const { return items_.empty(); }
    int Capacity() const { return static_cast<int>(items_.capacity()); }

    T& ElementAt(int index) { return items_[CheckIndex(index)]; }
    const T& ElementAt(int index) const { return items_[CheckIndex(index)]; }
    T& Get(int index) { return ElementAt(index); }
    const T& Get(int index) const { return ElementAt(index); }
    T& operator[](int index) { return ElementAt(index); }
    const T& operator[](int index) const { return ElementAt(index); }

    // T{} when the vector is empty, and so only for reading: ElementAt gives an element to change.
    const T& FirstElement() const { return items_.empty() ? None() : ElementAt(0); }
    const T& LastElement() const { return items_.empty() ? None() : ElementAt(Size() - 1); }

    void AddElement(T item) {
        if (items_.size() == items_.capacity()) items_.reserve(items_.empty() ? 4 : 2 * items_.size());
        items_.push_back(std::move(item));
        changes_++;
    }
    void Add(T item) { AddElement(std::move(item)); }
    void Add(int index, T item) { InsertElementAt(std::move(item), index); }
    void InsertElementAt(T item, int index) {
        if (index < 0 || index > Size()) ThrowArgumentOutOfRange(index, Size());
        if (items_.size() == items_.capacity()) items_.reserve(items_.empty() ? 4 : 2 * items_.size());
        items_.insert(items_.begin() + index, std::move(item));
        changes_++;
    }
    void SetElementAt(T item, int index) {
        items_[CheckIndex(index)] = std::move(item);
        changes_++;
    }
    void Set(T item, int index) { SetElementAt(std::move(item), index); }

    bool RemoveElement(const T& item) {
        const int index = IndexOf(item);
        if (index < 0) return false;
        RemoveElementAt(index);
        return true;
    }
    void RemoveElementAt(int index) {
        CheckIndex(index);
        // The element may be the last owner of something that asks this vector when it ends.
        [[maybe_unused]] const T removed = std::move(items_[static_cast<size_t>(index)]);
        items_.erase(items_.begin() + index);
        changes_++;
    }
    void RemoveAllElements() {
        changes_++;
        Slots removed;
        removed.swap(items_);
        removed.clear();  // what ends here finds the vector empty, and may fill it again
        if (items_.capacity() == 0) items_.swap(removed);
    }
    void Clear() { RemoveAllElements(); }

    void SetSize(int newSize) {
        if (newSize < 0) {
            RemoveAllElements();
            ThrowArgumentOutOfRange(newSize, 0);
        }
        while (Size() > newSize) RemoveElementAt(Size() - 1);
        if (Size() == newSize) return;
        items_.resize(static_cast<size_t>(newSize));
        changes_++;
    }
    void EnsureCapacity(int minCapacity) {
        if (minCapacity > Capacity()) items_.reserve(static_cast<size_t>(minCapacity));
    }
    void TrimToSize() { items_.shrink_to_fit(); }

    bool Contains(const T& item) const { return IndexOf(item) >= 0; }
    int IndexOf(const T& item, int index = 0) const {
        if (index < 0 || index > Size()) ThrowArgumentOutOfRange(index, Size());
        for (int i = index; i < Size(); i++) {
            if (items_[static_cast<size_t>(i)] == item) return i;
        }
        return -1;
    }
    int LastIndexOf(const T& item) const { return items_.empty() ? -1 : LastIndexOf(item, Size() - 1); }
    int LastIndexOf(const T& item, int index) const {
        if (items_.empty() && index < 0) return -1;
        for (int i = static_cast<int>(CheckIndex(index)); i >= 0; i--) {
            if (items_[static_cast<size_t>(i)] == item) return i;
        }
        return -1;
    }

    // As many elements as fit.
    void CopyInto(Array<T>& array) const {
        for (int i = 0; i < Size() && i < array.Length(); i++) array[i] = items_[static_cast<size_t>(i)];
    }
    Array<T> ToArray() const { return Array<T>(items_.begin(), items_.end()); }

    struct End {};
    template <class Owner, class Item>
    class Iterator {
    public:
        explicit Iterator(Owner& owner) : owner_(owner), changes_(owner.changes_) {}
        Item& operator*() const { return owner_.items_[index_]; }
        Iterator& operator++() {
            index_++;
            return *this;
        }
        bool operator!=(End) const {
            if (owner_.changes_ != changes_) [[unlikely]]
                throw InvalidOperationException("A vector was changed while it was walked.");
            return index_ < owner_.items_.size();
        }

    private:
        Owner& owner_;
        uint32_t changes_;
        size_t index_ = 0;
    };
    auto begin() { return Iterator<Vector, T>(*this); }
    auto begin() const { return Iterator<const Vector, const T>(*this); }
    End end() const { return {}; }

private:
    static const T& None() {
        static const T none{};
        return none;
    }
    size_t CheckIndex(int index) const {
        if (static_cast<size_t>(index) >= items_.size()) [[unlikely]]
            ThrowArgumentOutOfRange(index, Size());
        return static_cast<size_t>(index);
    }

    Slots items_;
    uint32_t changes_ = 0;
};

}  // namespace sorel::java::util

namespace sorel {
using java::util::Vector;
}
