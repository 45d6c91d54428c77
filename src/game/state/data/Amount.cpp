/*
 * Keeps the kinds with a positive count, in order: {0, 5, 2} becomes {1, 5} and {2, 2}.
 */
#include "game/state/data/Amount.h"

namespace sorel::game {

Vector<Amount> PositiveAmounts(const Array<int>& byKind) {
    Vector<Amount> amounts;
    for (int kind = 0; kind < byKind.Length(); kind++) {
        if (byKind[kind] > 0) amounts.Add({kind, byKind[kind]});
    }
    return amounts;
}

}  // namespace sorel::game
