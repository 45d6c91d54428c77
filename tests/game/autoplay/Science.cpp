// Wood that goes into the lab and the workshop.
#include "game/autoplay/Belongings.h"
#include "game/autoplay/Strength.h"
#include "game/autoplay/TownWishes.h"
#include "game/state/data/Research.h"
#include "game/subscreens/items/Recipes.h"
#include "game/subscreens/research/ResearchParts.h"

namespace sorel::game::play {
namespace {

constexpr int CHEAP_TOOL = 120;  // wood

bool IsRichInWood() { return Wood() > 700; }

// Small projects are done in ten hours, large ones in a month and a half. Under a fiftieth they would fail.
int WoodFor(const Research& project) {
    // The + 1 makes up for the integer division, so the share never falls below a 36th, or a 20th
    // when wood is plentiful. A cost of 1000 takes 28 wood, or 51 when rich. For small projects
    // the tenth wins: a cost of 100 takes 10, not 3.
    const int cost = project.GetCost();
    return std::max(std::min(cost / 10, 20), cost / (IsRichInWood() ? 20 : 36) + 1);
}

void StartResearch(Hands& hands, Research& project, int wood) {
    constexpr int LARGEST_STEP = 10;
    const Ref<SubForm> lab =
        OpenScreen(hands, SubForm::MAIN_MENU_ACTION, SubForm::MENU_RESEARCH, SubForm::TYPE_DEVELOP);
    // A project that the lab doesn't list gives -1, on which MoveInList throws Interrupted.
    MoveInList(hands, lab, Projects(*lab).IndexOf(&project));
    PressUntil(hands, lab, Keys::Select, [&] { return lab->processStep_ == RESEARCH_STEP_NUM_INPUT; });
    // Wood may have been spent since the wish was made, and the loops below wait until the number
    // reaches this goal.
    wood = std::min(wood, Wood());
    // The held key raises the number by up to 10 at once, so it is let go early and single presses
    // do the rest. For 51 wood the hold ends from 41 on.
    hands.Hold(Keys::Up);
    while (WoodToInvest(*lab) + LARGEST_STEP < wood) hands.Wait();
    hands.Release(Keys::Up);
    hands.Wait();
    PressUntil(hands, lab, Keys::Up, [&] { return WoodToInvest(*lab) >= wood; });
    PressUntil(hands, lab, Keys::Select, [&] { return lab->processStep_ == RESEARCH_STEP_MAIN_SELECT; });
}

int WoodOf(const Vector<Amount>& cost) {
    int wood = 0;
    for (const auto [purse, amount] : cost) wood += purse == Player::WOOD ? amount : 0;
    return wood;
}

// Takes null as well, which gives no wish. Neither does a tool that isn't found yet or whose
// improvement takes no wood.
MaybeWish WishToImprove(Ptr<Survival> tool) {
    if (!tool || tool->find_ != YES || WoodOf(tool->GetLvupPoint()) == 0) return std::nullopt;
    return Wish{"improves the " + Language::LT(tool->name_), WoodOf(tool->GetLvupPoint()),
                [tool](Hands& hands) { ImproveTool(hands, *tool); }};
}

// Takes the first piece in the list that fits, not the cheapest. The wish keeps a reference into
// the equipment list, so it mustn't outlive that list.
MaybeWish WishToCompose(bool (*isWanted)(const Equip& result)) {
    for (Equip& piece : World().equipList_) {
        if (!piece.CheckComp() || piece.num_ < 1 || !isWanted(World().equipList_[piece.compResult_])) continue;
        int wood = 0;
        // Adds up the wood while it looks for a missing piece. The search stops at the first one
        // missing, which leaves the sum incomplete, but then the piece is skipped and the sum
        // isn't used.
        const bool lacksPieces = Any(piece.compItem_, [&](const Array<int>& line) {
            const Material material(piece, line);
            if (!material.equip) wood += material.count;
            return material.equip && !material.IsCovered();
        });
        if (lacksPieces) continue;
        return Wish{"composes " + Language::LT(piece.name_), wood,
                    [&piece](Hands& hands) { ComposePiece(hands, piece); }};
    }
    return std::nullopt;
}

int ChooseSweet() {
    constexpr int WISE_ENOUGH = 95;
    // Alternates by month between the attack sweet and the type numbered right after it, so the
    // order of those constants matters.
    if (!IsHard() && !SavesSweets()) return Consumables::TYPE_PARAM_UP_ATK + MonthsBegun() % 2;
    const bool canLearn =
        Any(FrontRow(), [](const Ref<Enemy>& member) { return member->GetParam(Enemy::PARAM_WISE) < WISE_ENOUGH; });
    return canLearn ? Consumables::TYPE_PARAM_UP_WISE : Consumables::TYPE_PARAM_UP_HP;
}

}  // namespace

MaybeWish WishResearch(const TownPlan&) {
    constexpr int DEAREST_SWEETS = 5000;
    Ptr<Research> next;
    for (Research& project : World().researchList_) {
        if (!CanStart(project) || project.IsExeNow()) continue;
        // Projects marked this way are considered only when wood is plentiful and the cost is at
        // most 5000.
        if (project.notLvup_ == YES && (project.GetCost() > DEAREST_SWEETS || !IsRichInWood())) continue;
        // Keeps the cheapest; on a tie the earlier one stays.
        if (!next || project.GetCost() < next->GetCost()) next = &project;
    }
    if (!next || !Me().IsReseachOk()) return std::nullopt;
    const int wood = WoodFor(*next);
    return Wish{fmt::format("researches {} {}", Language::LT(next->name_), next->end_ + 1), wood,
                [=](Hands& hands) { StartResearch(hands, *next, wood); }};
}

MaybeWish WishBadge(const TownPlan&) {
    constexpr int LEVELS_AHEAD = 4;
    // With a level limit of 30, the wish comes up once the highest level is 26.
    if (HighestLevel() + LEVELS_AHEAD < LevelLimit()) return std::nullopt;
    return WishToImprove(Me().GetSurvival(Survival::TYPE_LV_LIMIT));
}

MaybeWish WishAnyTool(const TownPlan&) {
    MaybeWish cheapest;
    for (Survival& tool : World().survivalList_) {
        // The tool for the level limit is left to WishBadge.
        if (tool.searchPlace_ == Survival::TYPE_LV_LIMIT || tool.searchPlace_ == Survival::TYPE_GROW) continue;
        MaybeWish wish = WishToImprove(&tool);
        if (wish && (!cheapest || wish->cost < cheapest->cost)) cheapest = std::move(wish);
    }
    return cheapest;
}

MaybeWish WishCheapTool(const TownPlan& town) {
    const MaybeWish wish = WishAnyTool(town);
    // If even the cheapest tool costs more than the bound, no other can be within it.
    return wish && wish->cost <= CHEAP_TOOL ? wish : std::nullopt;
}

MaybeWish WishWeaponForBoss(const TownPlan&) {
    // Goes on until there is one for each place in a line of the party.
    return WishToCompose(
        [](const Equip& result) { return BeatsBossAhead(result) && CountOwned(result) < Player::FORCE_LINE_MAX; });
}

// From spare pieces, to see what comes of it.
MaybeWish WishComposition(const TownPlan&) {
    return WishToCompose([](const Equip& result) { return result.find_ != YES; });
}

MaybeWish WishSweet(const TownPlan&) {
    constexpr int FULL = 90;  // percent
    if (Me().GetResearchPointRatio(Player::FOOD) < FULL) return std::nullopt;
    const int type = ChooseSweet();
    const Ptr<Consumables> sweet =
        FindItem([&](const Consumables& item) { return item.type_ == type && CanMake(item, 2); });
    // One in stock is enough, unless sweets are being saved up.
    if (!sweet || (sweet->num_ > 0 && !SavesSweets())) return std::nullopt;
    return Wish{"makes " + Language::LT(sweet->name_), WoodOf(sweet->GetCreatePoint()),
                [sweet](Hands& hands) { MakeItem(hands, *sweet, 1); }};
}

}  // namespace sorel::game::play
