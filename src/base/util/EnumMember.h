#pragma once

#include <array>
#include <string_view>

namespace sorel::varnu::util {

// An enumeration that indexes an EnumArray, or is stored by name, lists its members in a function beside it:
//
//     constexpr auto MembersOf(Tide) { return std::to_array<EnumMember<Tide>>({{LOW, "LOW"}, {HIGH, "HIGH"}}); }
template <class T>
struct EnumMember {
    T value;
    std::string_view name;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::EnumMember;
}
