/*
 * Plays a battle one step at a time. Each call of Fight looks at the menu that is open, works out
 * the tactics anew and presses the one key that brings the cursor nearer to the wanted entry, or
 * selects it. Nothing is remembered between calls except what a defeat or flight writes to the
 * diary, so the menu's own state tells how far the orders have come. When no menu asks, it waits
 * or holds a key to speed up the action.
 */
#include "game/autoplay/Fighting.h"

#include "game/autoplay/Screens.h"
#include "game/autoplay/Seating.h"
#include "game/autoplay/Strength.h"
#include "game/autoplay/Tactics.h"
#include "game/battle/menus/BattleCommand.h"
#include "game/state/data/Area.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Course.h"
#include "game/state/data/Skill.h"

namespace sorel::game::play {
namespace {

// The steps of the lists of items and skills.
constexpr int STEP_LIST = 0, STEP_ITEM_TARGET = 1, STEP_SKILL_TARGET = 2;
// A page of a list shows three rows of two.
constexpr int LIST_ROWS = 3, LIST_COLUMNS = 2;

// Goes one way only and counts on the cursor coming round to entries that lie behind it.
Keys Towards(int now, int goal, Keys onward) { return now == goal ? Keys::Select : onward; }

// First down to the row, then right until the index fits, which also turns the pages. Index 7 lies
// in row 7 / 2 % 3 = 0, on the second page.
Keys InList(const BattleCommand& menu, int index) {
    const int row = index / LIST_COLUMNS % LIST_ROWS;
    return menu.focusY_ != row ? Keys::Down : Towards(menu.GetListIndex(), index, Keys::Right);
}

Keys InMainMenu(const BattleCommand& menu, const Tactics& tactics) {
    if (tactics.plan == Tactics::AUTOMATIC) return Keys::Soft1;
    if (tactics.plan == Tactics::FLIGHT) return Keys::Soft2;
    const int command = tactics.plan == Tactics::ITEM       ? BattleCommand::COMMAND_ITEM
                        : tactics.plan == Tactics::EXCHANGE ? BattleCommand::COMMAND_CHANGE
                                                            : BattleCommand::COMMAND_ATTACK;
    // The cursor's place is not the command itself; useCommand_ tells which command stands there.
    return Towards(menu.useCommand_[menu.focus_], command, Keys::Down);
}

Keys InItems(const BattleCommand& menu, const Tactics& tactics) {
    // The tactics are new with each key, so the plan may have changed since this list was opened.
    // Then it backs out.
    if (tactics.plan != Tactics::ITEM) return Keys::Soft2;
    if (menu.processStep_ == STEP_ITEM_TARGET && tactics.itemTarget != Tactics::FOR_ALL)
        return Towards(menu.target_, tactics.itemTarget, Keys::Right);
    if (menu.processStep_ != STEP_LIST) return Keys::Select;
    return InList(
        menu, FindRow(menu.dVec_, [&](const BattleCommand::Entry& entry) { return entry.id == tactics.item->id_; }));
}

// No key means that the menu is not ready for one, either because all members have their orders or
// because it is in a step not handled here; the caller then lets a frame pass.
std::optional<Keys> InOrders(const BattleCommand& menu, const Tactics& tactics) {
    if (menu.processStep_ == BattleCommand::INPUT_STATE_ERR ||
        menu.processStep_ == BattleCommand::INPUT_STATE_SELECT_AURA) {
        return Keys::Select;
    }
    if (menu.inputChar_ >= std::ssize(tactics.orders)) return std::nullopt;
    const Tactics::Order& order = tactics.orders[menu.inputChar_];
    if (menu.processStep_ == BattleCommand::INPUT_STATE_SELECT_ATTACK)
        return Towards(menu.inputSubSelect_, order.target, Keys::Down);
    if (menu.processStep_ != BattleCommand::INPUT_STATE_INPUT) return std::nullopt;
    const Fighter& member = *menu.form_->Party()[menu.inputChar_];
    // Comes before the command, as long as the aura is full and not yet running. Once it runs, the
    // next call goes on to the order.
    if (tactics.usesAura && member.IsAuraMax() && !member.IsAuraTime()) return Keys::Soft1;
    return Towards(menu.inputSelect_, order.command, Keys::Down);
}

Keys InSkills(const BattleCommand& menu, const Tactics& tactics) {
    const Tactics::Order& order = tactics.orders[menu.inputChar_];
    // A list opened for a member whose order is no longer a skill is left again.
    if (menu.processStep_ == STEP_LIST)
        return order.command == Fighter::COMMAND_SKILL ? InList(menu, order.skill) : Keys::Soft2;
    if (menu.processStep_ != STEP_SKILL_TARGET) return Keys::Select;
    // A skill that hits all has no target to move to.
    if (menu.targetFighter_->GetSkill(order.skill).range_ == Skill::RANGE_ALL) return Keys::Select;
    return Towards(menu.target_, order.target, Keys::Down);
}

void GiveOrders(Hands& hands, BattleForm& battle, const BattleCommand& menu) {
    const Tactics tactics(battle);
    if (menu.type_ == BattleCommand::TYPE_ITEM_SELECT) return hands.Press(InItems(menu, tactics));
    if (menu.type_ == BattleCommand::TYPE_SKILL) return hands.Press(InSkills(menu, tactics));
    if (menu.type_ == BattleCommand::TYPE_INPUT) {
        const std::optional<Keys> key = InOrders(menu, tactics);
        return key ? hands.Press(*key) : hands.Wait();
    }
    hands.Press(InMainMenu(menu, tactics));
    // Whether the key has opened a question shows only after the press. The flight is confirmed at
    // once, and an exchange goes on to the seats, as neither dialog is a menu that Fight answers.
    if (TopType() == SubForm::TYPE_DIALOG && tactics.plan == Tactics::FLIGHT) {
        hands.sitting.Tell("flees");
        hands.Press(Keys::Select);
    } else if (menu.dialog_ && tactics.plan == Tactics::EXCHANGE) {
        hands.sitting.Tell("calls a reserve");
        SwapSeats(hands, tactics.reserveSlot, tactics.fallenSlot);
    }
}

// A party that loses at level 20 comes back at 22, or after a month if the game is not hard. Fight
// calls this at each step, so it may run several times for one defeat; it sets values instead of
// adding to them. A longer pause from Leave is kept.
void LearnFromDefeat(Diary::Game& diary, const BattleForm& battle) {
    constexpr int MORE_LEVELS = 2;
    constexpr float MONTHS_OF_FEAR = 1;
    if (battle.state_ != BattleForm::STATE_LOSE && battle.state_ != BattleForm::STATE_ESCAPE) return;
    const Ptr<Area> area = battle.course_->GetArea();
    if (!area) return;
    diary.levelToRetry.at(area->id_) = PartyLevel() + MORE_LEVELS;
    diary.notBefore.at(area->id_) = std::max(diary.notBefore.at(area->id_), Months() + MONTHS_OF_FEAR);
}

// A held key hurries the blows.
void Hurry(Hands& hands, const BattleForm& battle) {
    // Held for at least one frame, until another screen is on top, the action ends or the text
    // blinks. The frame after the release lets the game see the key up, so that the next press
    // counts as a new one.
    hands.Hold(Keys::Select);
    do {
        hands.Wait();
    } while (Top() == &battle && battle.state_ == BattleForm::STATE_ACTION && !battle.telopBlinkFlag_);
    hands.Release(Keys::Select);
    hands.Wait();
}

}  // namespace

void Fight(Hands& hands) {
    const Ref<BattleForm> battle = World().frmBattle_;
    LearnFromDefeat(hands.diary.game, *battle);
    const Ref<BattleCommand> menu = battle->GetLiveCommand();
    const bool asks =
        menu && (menu->type_ == BattleCommand::TYPE_MAIN_COMMAND || menu->type_ == BattleCommand::TYPE_INPUT ||
                 menu->type_ == BattleCommand::TYPE_ITEM_SELECT || menu->type_ == BattleCommand::TYPE_SKILL);
    // In an automatic battle the open menus are left alone.
    if (asks && !battle->autoBattle_) return GiveOrders(hands, *battle, *menu);
    // A key that is pressed while a menu opens would choose in it.
    if (battle->state_ == BattleForm::STATE_MAIN_INPUT && !battle->telopBlinkFlag_) return hands.Wait();
    Hurry(hands, *battle);
}

}  // namespace sorel::game::play
