#pragma once

#include <cstdint>

namespace sorel::game {

// A byte flag of tables and saves, in which 0 means yes. It is compared, never tested: hide_ == YES.
enum class Flag : int8_t { YES = 0, NO = 1 };
using enum Flag;

constexpr Flag ToFlag(bool yes) { return yes ? YES : NO; }

}  // namespace sorel::game
