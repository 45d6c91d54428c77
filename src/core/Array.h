#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <type_traits>
#include <vector>

#include "core/Exception.h"

namespace sorel {

// An array of fixed length with checked elements. It is a value: pass it by reference, and copy it on purpose.
// Where null and an empty array differ, std::optional<Array<T>> says so.
template <class T>
class Array {
    // std::vector<bool> gives no references to its elements.
    struct BoolSlot {
        bool value = false;
        BoolSlot() = default;
        BoolSlot(bool b) : value(b) {}
    };
    using Slot = std::conditional_t<std::is_same_v<T, bool>, BoolSlot, T>;

public:
    using value_type = T;

    Array() = default;
    explicit Array(int length) : items_(CheckLength(length)) {}
    Array(int length, const T& value) : items_(CheckLength(length), Slot(value)) {}
    Array(std::initializer_list<T> items) : items_(items.begin(), items.end()) {}
    explicit Array(std::span<const T> items) : items_(items.begin(), items.end()) {}
    template <class Iterator>
    requires(!std::is_arithmetic_v<Iterator>) Array(Iterator first, Iterator last) : items_(first, last) {}

    int Length() const { return static_cast<int>(items_.size()); }
    size_t size() const { return items_.size(); }
    bool empty() const { return items_.empty(); }

    T& operator[](long long index) { return *(data() + CheckIndex(index)); }
    const T& operator[](long long index) const { return *(data() + CheckIndex(index)); }

    T* data() { return reinterpret_cast<T*>(items_.data()); }
    const T* data() const { return reinterpret_cast<const T*>(items_.data()); }
    T* begin() { return data(); }
    T* end() { return data() + items_.size(); }
    const T* begin() const { return data(); }
    const T* end() const { return data() + items_.size(); }
    operator std::span<const T>() const { return {data(), items_.size()}; }

    // Keeps what fits; new elements are T{}.
    void Resize(int length) { items_.resize(CheckLength(length)); }

    bool operator==(const Array& other) const {
        if (size() != other.size()) return false;
        for (size_t i = 0; i < size(); i++) {
            if (!(data()[i] == other.data()[i])) return false;
        }
        return true;
    }

private:
    static size_t CheckLength(int length) {
        if (length < 0) [[unlikely]]
            ThrowArgumentOutOfRange(length, 0);
        return static_cast<size_t>(length);
    }
    size_t CheckIndex(long long index) const {
        if (static_cast<unsigned long long>(index) >= items_.size()) [[unlikely]]
            ThrowIndexOutOfRange(index, static_cast<long long>(items_.size()));
        return static_cast<size_t>(index);
    }

    std::vector<Slot> items_;
};

using Bytes = Array<uint8_t>;

}  // namespace sorel
