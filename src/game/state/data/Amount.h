#pragma once

#include "base/java/Vector.h"
#include "core/Array.h"

namespace sorel::game {

// So much of one purse: food, wood or medals. auto [kind, count] = amount;
struct Amount {
    int kind = 0;
    int count = 0;

    bool operator==(const Amount&) const = default;
};

// A cost that is listed by purse, without the purses that it leaves alone.
Vector<Amount> PositiveAmounts(const Array<int>& byKind);

}  // namespace sorel::game
