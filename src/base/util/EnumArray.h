/*
 * Keeps values in a reference-held array in which a member's number is its slot, so a lookup by
 * member is plain indexing. The length comes from the list that MembersOf gives, and GetIndex
 * serves both that length and the lookups. Objects can be moved but not copied, so a duplicate has
 * to be asked for with Clone.
 */
#pragma once

#include <algorithm>

#include "base/java/JSystem.h"
#include "base/util/EnumMember.h"
#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::util {

// An array of U with a slot for each number from 0 to the largest member of the enumeration T (see EnumMember).
template <class T, class U>
class EnumArray {
public:
    static constexpr int GetLength() {
        int length = 0;
        // The highest number decides, not how many members there are: members numbered 0 and 3
        // give a length of 4. An empty list gives 0.
        for (const EnumMember<T>& member : MembersOf(T{})) length = std::max(length, GetIndex(member.value) + 1);
        return length;
    }
    static constexpr int GetIndex(T key) { return static_cast<int>(key); }

    EnumArray() : ary_(MakeRef<Array<U>>(GetLength())) {}
    explicit EnumArray(const Array<U>& values) : EnumArray() {  // as many as fit
        // The delegated constructor has already made the full-length array, so slots beyond the
        // given values keep what they got there.
        std::copy_n(values.begin(), std::min(values.Length(), Length()), begin());
    }
    explicit EnumArray(Ref<Array<U>> storage) : ary_(std::move(storage)) {}  // shares it, whatever its length
    EnumArray(EnumArray&&) = default;
    EnumArray& operator=(EnumArray&&) = default;

    U& operator[](int index) { return (*ary_)[index]; }
    const U& operator[](int index) const { return (*ary_)[index]; }
    U& operator[](T key) { return (*ary_)[GetIndex(key)]; }
    const U& operator[](T key) const { return (*ary_)[GetIndex(key)]; }

    int Length() const { return ary_->Length(); }
    int Count() const { return Length(); }
    U* begin() { return ary_->begin(); }
    U* end() { return ary_->end(); }
    const U* begin() const { return ary_->begin(); }
    const U* end() const { return ary_->end(); }
    Array<U>& ToArray() { return *ary_; }  // the storage itself

    void Init(const U& value) { std::fill(begin(), end(), value); }
    void Clear() { Init(U{}); }
    void CopyTo(Array<U>& array, int index) const { JSystem::Arraycopy(*ary_, 0, array, index, Length()); }
    EnumArray Clone() const {
        EnumArray clone;
        CopyTo(*clone.ary_, 0);
        return clone;
    }

private:
    Ref<Array<U>> ary_;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::EnumArray;
}
