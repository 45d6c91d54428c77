/*
 * Checks and pays the costs of making, levelling and composing from the player's purses and stock.
 * Checking and paying are separate calls, and paying tests nothing, so the check has to come
 * first.
 */
#include "game/subscreens/items/Recipes.h"

#include "game/island/player/ThePlayer.h"
#include "game/state/AppData.h"

namespace sorel::game {

namespace {

// A line holds its kind and an amount of wood, or its kind, an index into equipList_ and a number
// of pieces. Slot 1 thus has two meanings.
enum { LINE_KIND, LINE_WOOD, LINE_EQUIP = LINE_WOOD, LINE_PIECES };

}  // namespace

std::optional<int> FindShortPurse(const Vector<Amount>& cost, int times) {
    for (const auto [purse, amount] : cost) {
        if (ThePlayer().GetResearchPoint(purse) < amount * times) return purse;
    }
    return std::nullopt;
}

void PayFromPurses(const Vector<Amount>& cost, int times) {
    for (const auto [purse, amount] : cost) {
        ThePlayer().AddResearchPoint(Player::RESEARCH_ADD_OTHER, purse, -amount * times);
    }
}

Material::Material(const Equip& composed, const Array<int>& line) {
    if (line[LINE_KIND] == Equip::COMP_EQUIP) equip = &AppData::GetInstance().equipList_[line[LINE_EQUIP]];
    count = line[equip ? LINE_PIECES : LINE_WOOD];
    isComposed_ = equip && equip->id_ == composed.id_;
}

// The piece that is composed is used up as well, so it can't also be its own material.
bool Material::IsCovered() const {
    if (!equip) return ThePlayer().GetResearchPoint(Player::WOOD) >= count;
    // A recipe that takes 2 of the composed piece itself needs 3 in stock.
    return equip->num_ >= count + (isComposed_ ? 1 : 0);
}

void Material::Pay() const {
    if (equip) {
        // Takes only the material; the extra piece that IsCovered asks for is not removed here.
        equip->Add(-count);
    } else {
        ThePlayer().AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::WOOD, -count);
    }
}

}  // namespace sorel::game
