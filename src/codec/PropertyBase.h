#pragma once

#include <optional>

#include "core/Array.h"

namespace sorel::java::io {
class InputStream;
class OutputStream;
}  // namespace sorel::java::io

namespace sorel::varnu::util {

class Property;

// One section of a property bag: an array that may also be absent. Assigning an array makes it present.
template <class T>
struct Section : Array<T> {
    bool present = false;

    Section() = default;
    Section(Array<T> items) : Array<T>(std::move(items)), present(true) {}
};

// A bag of values in five sections, the container of the save records. The kinds of bag differ in how they hold
// their values and share one stored form.
class PropertyBase {
public:
    static constexpr int TYPE_PRO = 0;  // child bags
    static constexpr int TYPE_INT = 1;
    static constexpr int TYPE_LNG = 2;
    static constexpr int TYPE_STR = 3;
    static constexpr int TYPE_BIN = 4;  // byte blocks
    static constexpr int TYPE_END = 5;

    Section<std::optional<Bytes>> bins;

    virtual ~PropertyBase() = default;
    virtual Bytes ToByteArray() const = 0;
    virtual Property ToProperty() const = 0;

    static int GetTypeNum() { return TYPE_END; }
    static const char* GetTypeTag(int type);  // null for an unknown type

protected:
    template <class Bag>
    static int SizeOf(const Bag& bag, int type) {
        const int sizes[TYPE_END] = {bag.pros.Length(), bag.ints.Length(), bag.lngs.Length(), bag.strs.Length(),
                                     bag.bins.Length()};
        return type >= 0 && type < TYPE_END ? sizes[type] : 0;
    }
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::PropertyBase;
using varnu::util::Section;
}  // namespace sorel
