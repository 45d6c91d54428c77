#pragma once

#include <optional>

#include "game/state/data/Amount.h"
#include "game/state/data/Equip.h"

// What making, composing and a tool's next level cost.
namespace sorel::game {

std::optional<int> FindShortPurse(const Vector<Amount>& cost, int times = 1);  // the first that can't pay
void PayFromPurses(const Vector<Amount>& cost, int times = 1);

// A line of an equipment's recipe: wood, or pieces of equipment.
class Material {
public:
    Material(const Equip& composed, const Array<int>& line);

    bool IsCovered() const;
    void Pay() const;

    Ptr<Equip> equip;  // null: wood
    int count;

private:
    bool isComposed_;
};

}  // namespace sorel::game
