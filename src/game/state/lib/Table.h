#pragma once

#include <string>
#include <vector>

#include "core/Ref.h"

namespace sorel::game {

[[noreturn]] void ThrowNoRow(const std::string& table, long long id);

// The rows of a data table, each at its id. Ids that no row has are gaps: a for-each skips them, and Length counts
// them. Rows stay where they are until the table is replaced. T need only be declared.
template <class T>
class Table {
public:
    Table() = default;
    explicit Table(std::string name) : name_(std::move(name)) {}

    const std::string& Name() const { return name_; }
    int Length() const { return static_cast<int>(rows_.size()); }

    // Throws with the table's name and the id where there is no such row.
    T& operator[](long long id) const { return *Share(id).Get(); }
    // The same row for a holder whose object may also be one of its own, as monsters and courses are.
    const Ref<T>& Share(long long id) const {
        if (!Has(id)) [[unlikely]]
            ThrowNoRow(name_, id);
        return rows_[static_cast<size_t>(id)];
    }
    bool Has(long long id) const { return id >= 0 && id < Length() && rows_[static_cast<size_t>(id)]; }
    Ptr<T> Find(long long id) const { return Has(id) ? rows_[static_cast<size_t>(id)].Get() : nullptr; }

    void Add(Ref<T> row) { rows_.push_back(std::move(row)); }
    // In place of the row that had the id; the table grows to hold it.
    void Put(int id, Ref<T> row) {
        if (id < 0) ThrowNoRow(name_, id);
        if (id >= Length()) rows_.resize(static_cast<size_t>(id) + 1);
        rows_[static_cast<size_t>(id)] = std::move(row);
    }

    class Iterator {
    public:
        using value_type = T;
        using difference_type = std::ptrdiff_t;

        Iterator() = default;
        Iterator(const Ref<T>* at, const Ref<T>* end) : at_(at), end_(end) { SkipGaps(); }
        T& operator*() const { return *at_->Get(); }
        Iterator& operator++() {
            ++at_;
            SkipGaps();
            return *this;
        }
        Iterator operator++(int) { return std::exchange(*this, ++Iterator(*this)); }
        bool operator==(const Iterator& other) const { return at_ == other.at_; }

    private:
        void SkipGaps() {
            while (at_ != end_ && !*at_) ++at_;
        }

        const Ref<T>* at_ = nullptr;
        const Ref<T>* end_ = nullptr;
    };
    Iterator begin() const { return {rows_.data(), rows_.data() + rows_.size()}; }
    Iterator end() const { return {rows_.data() + rows_.size(), rows_.data() + rows_.size()}; }

private:
    std::string name_;
    std::vector<Ref<T>> rows_;
};

}  // namespace sorel::game
