#pragma once

#include <typeinfo>
#include <utility>

#include "base/java/Vector.h"
#include "core/Ref.h"

namespace sorel::game {

// A list whose kind of row is chosen by the screen that fills it, so that no row type stands in a shared header:
//     auto& shown = ary1_.New<Ptr<Trophy>>();         // in the screen's Init
//     for (auto& row : ary1_.As<Ptr<Trophy>>()) …     // in its step and draw
// A reference from New or As ends with the next New or assignment.
class Rows {
public:
    template <class T>
    Vector<T>& New() {
        list_ = MakeOwn<ListOf<T>>();
        return As<T>();
    }
    template <class T>
    Rows& operator=(Vector<T> rows) {
        New<T>() = std::move(rows);
        return *this;
    }
    Rows& operator=(std::nullptr_t) {
        list_ = nullptr;
        return *this;
    }

    // A NullReferenceException without a list, an InvalidCastException when its rows are of another type.
    template <class T>
    Vector<T>& As() {
        List& list = *list_;
        if (typeid(list) != typeid(ListOf<T>)) throw InvalidCastException("A list holds rows of another type.");
        return static_cast<ListOf<T>&>(list).rows;
    }

    int Size() const { return list_ ? list_->Size() : 0; }
    explicit operator bool() const { return list_ != nullptr; }

private:
    struct List {
        virtual ~List() = default;
        virtual int Size() const = 0;
    };
    template <class T>
    struct ListOf : List {
        int Size() const override { return rows.Size(); }
        Vector<T> rows;
    };

    Own<List> list_;
};

}  // namespace sorel::game
