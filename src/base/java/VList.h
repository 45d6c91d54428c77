#pragma once

#include "base/java/Vector.h"

namespace sorel::java::util {

// A vector whose ends may not be asked for while it is empty.
template <class T>
class VList : public Vector<T> {
public:
    using Vector<T>::Vector;
    template <class Sequence>
    requires requires(const Sequence& s) { s.begin(); }
    explicit VList(const Sequence& list) {
        for (const T& item : list) this->AddElement(item);
    }

    const T& FirstElement() const { return this->ElementAt(0); }
    const T& LastElement() const { return this->ElementAt(this->Size() - 1); }
};

}  // namespace sorel::java::util

namespace sorel {
using java::util::VList;
}
