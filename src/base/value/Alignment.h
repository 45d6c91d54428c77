#pragma once

namespace sorel::varnu::type {

// A side of something.
enum class Alignment { None = 0, Left = 1, Top = 2, Right = 3, Bottom = 4 };

}  // namespace sorel::varnu::type

namespace sorel {
using varnu::type::Alignment;
}
