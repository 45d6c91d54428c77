#include "game/screens/shell/KeyRest.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "app/canvas/Canvas.h"
#include "app/canvas/KInput.h"
#include "app/touch/SurfaceBase.h"
#include "game/battle/BattleForm.h"
#include "game/battle/menus/BattleCommand.h"
#include "game/ids/Common.h"
#include "game/ids/SoftKeys.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "host/input/Input.h"
#include "host/threads/Clock.h"

namespace sorel::game {
namespace {

constexpr int REST_MILLIS = 500;
constexpr int LEAVE_MILLIS = 1500, LEAVE_MILLIS_AT_MOST = 3000;
constexpr int AFTER_BATTLE_MILLIS = 1000, AFTER_BATTLE_CLICKS_MILLIS = 2000;
constexpr int BLIND_MILLIS = 4000;  // of who presses on and on after a battle, at most
constexpr int DOUBLE_PRESS_MILLIS = 250;
constexpr int ARROWS = Canvas::KEY_UP | Canvas::KEY_DOWN | Canvas::KEY_LEFT | Canvas::KEY_RIGHT;
constexpr int ACTIONS = Canvas::KEY_SELECT | Canvas::KEY_SOFT1 | Canvas::KEY_SOFT2;
constexpr int DOUBLE_CLICK_MILLIS = 500, DOUBLE_CLICK_PIXELS = 16;
constexpr int MESSAGE_CLICK_MILLIS = 250;   // messages in a row are clicked away quickly, and then the rest begins
constexpr int QUESTION_CLICK_MILLIS = 750;  // since it came up
constexpr int PLOT_CLICK_MILLIS = 1000;     // who clicks a plot twice hasn't read yet what the first click has opened

// Boxes, and whatever offers no way back when it closes or never did: it is read or watched to its end.
bool IsMessage(const SubForm& screen) {
    const int type = screen.type_;
    return type == SubForm::TYPE_DIALOG || type == SubForm::TYPE_NEWS || type == SubForm::TYPE_COMP_EQUIP ||
           type == SubForm::TYPE_SMITH_EQUIP || screen.GetRightSoftLabel() != AppData::softLabels_[SOFT_MODORU] ||
           SubForm::configData_.at(type).rightLabel == SOFT_NONE;
}

// Else a key that was meant for the message before it might answer, or what comes next might ask.
bool IsOnlyRead(const SubForm& message) {
    const int type = message.type_;
    return message.selectButtons_.Length() < 2 && type != SubForm::TYPE_VEHICLE_SELECT &&
           type != SubForm::TYPE_NEW_FRIEND && type != SubForm::TYPE_VIEW_CHANGE && type != SubForm::TYPE_WAIT;
}

// A box of text, where arrows do nothing.
bool HasNothingToChoose(const Ref<FormBase>& top) {
    const Ref<SubForm> screen = top.As<SubForm>();
    return screen && IsMessage(*screen) && IsOnlyRead(*screen);
}

// On the whole screen, or the end of one in the island's strip.
bool IsBattle(const FormBase& top) {
    const auto* screen = dynamic_cast<const SubForm*>(&top);
    return top.GetId() == FORMID_BATTLE || (screen && screen->type_ == SubForm::TYPE_BATTLE_WIN);
}

bool Asks(const FormBase& top) {
    const auto* screen = dynamic_cast<const SubForm*>(&top);
    return screen && screen->selectButtons_.Length() > 1;
}

// Where a screen, a battle's menu or the building of a road is: a click may lead on without another form.
int StepOf(const FormBase& top) {
    constexpr int STEPS = 100;  // of a menu, at most
    if (const auto* screen = dynamic_cast<const SubForm*>(&top)) return screen->processStep_;
    if (const auto* island = dynamic_cast<const GameForm*>(&top)) return 2 * island->state_ + island->HasRoadStart();
    const auto* battle = dynamic_cast<const BattleForm*>(&top);
    const Ref<BattleCommand> menu = battle ? battle->GetLiveCommand() : nullptr;
    return menu ? (menu->type_ + 1) * STEPS + menu->processStep_ : 0;
}

}  // namespace

KeyRest& KeyRest::GetInstance() {
    static KeyRest rest;
    return rest;
}

void KeyRest::Begin() { Canvas::GetInstance().SetInputGuard(REST_MILLIS); }

void KeyRest::BeginUnasked() {
    const int64_t now = host::Clock::SteadyMillis();
    const bool afterBattle = wasBattle_ || now - leftBattle_ < AFTER_BATTLE_MILLIS;
    Canvas::GetInstance().SetInputGuard(afterBattle ? AFTER_BATTLE_MILLIS : REST_MILLIS);
    unaskedEnd_ = now + REST_MILLIS;
}

void KeyRest::BeginSelect() { selectRests_ = host::Clock::SteadyMillis(); }

bool KeyRest::DoesSelectRest() const { return host::Clock::SteadyMillis() - selectRests_ < REST_MILLIS; }

void KeyRest::Rest(int keys, int millis) {
    resting_ = keys;
    restEnd_ = host::Clock::SteadyMillis() + millis;
}

bool KeyRest::DoActionsRest() const { return host::Clock::SteadyMillis() < restEnd_; }

bool KeyRest::DoKeysCount() const {
    const bool clickRests = click_.onlyMarks && host::Clock::SteadyMillis() < click_.end;
    return !DoesSelectRest() && !DoActionsRest() && !clickRests && !Canvas::GetInstance().CheckInputGuard();
}

// Who clicks on and on at one place hasn't seen yet that the battle is over.
bool KeyRest::GoesOnFromBattle(int x, int y) const {
    const int64_t now = host::Clock::SteadyMillis();
    return (wasBattle_ || now - leftBattle_ < BLIND_MILLIS) && now - battleClick_.time < AFTER_BATTLE_MILLIS &&
           std::abs(x - battleClick_.x) + std::abs(y - battleClick_.y) < DOUBLE_CLICK_PIXELS;
}

void KeyRest::HearClicks() {
    for (const host::Touch& touch : host::Input::GetInstance().Frame().Touches()) {
        const auto [x, y] = Canvas::TouchPosition(touch);
        if (touch.phase != host::Touch::BEGAN || !(wasBattle_ || GoesOnFromBattle(x, y))) continue;
        battleClick_ = {x, y, host::Clock::SteadyMillis()};
    }
}

void KeyRest::BeforeKeys(const Ref<FormBase>& top) {
    HearClicks();
    if (!top) return;
    if (std::exchange(looks_, false)) selectRests_ = restEnd_ = LONG_AGO;
    const Ref<SubForm> screen = top.As<SubForm>();
    const bool isMessage = screen ? IsMessage(*screen) : top->GetId() == FORMID_BATTLE;
    const int64_t now = host::Clock::SteadyMillis();
    const Ref<FormBase> last = last_.Lock();
    const int lastStep = std::exchange(step_, StepOf(*top));
    if (top != last || step_ != lastStep) changed_ = now;
    if (top != last) {
        const bool closed = !last || !last->CheckUsable();
        if (wasBattle_) leftBattle_ = now;
        if (HasNothingToChoose(top)) {
            // Presses that were meant for the end of the battle would turn its page unread.
            const bool afterBattle = now - leftBattle_ < AFTER_BATTLE_MILLIS;
            Canvas::GetInstance().SetInputGuard(afterBattle ? AFTER_BATTLE_MILLIS : 0);
        } else if (closed && wasMessage_) {
            Canvas::GetInstance().SetInputGuard(wasBattle_ ? AFTER_BATTLE_MILLIS : REST_MILLIS);
        }
        const bool asks = Asks(*top);  // there only select rests, or what was to close the question would answer it
        if (screen && !asks && !(isMessage && wasRead_)) {
            Rest(ACTIONS, isMessage ? REST_MILLIS : DOUBLE_PRESS_MILLIS);
        }
        if (screen && screen->type_ == SubForm::TYPE_DIALOG && (asks || !wasMessage_)) BeginSelect();
    }
    // After a battle the island fades in, and only then it can be seen.
    const Ref<GameForm> island = top.As<GameForm>();
    if (island && island->fadeType_ != GameForm::FADE_NONE) {
        leftBattle_ = now;
        Canvas::GetInstance().SetInputGuard(AFTER_BATTLE_MILLIS);
    }
    if (step_ != lastStep && top->GetId() == FORMID_BATTLE) {  // a menu of it, with a rest of its own
        Canvas::GetInstance().SetInputGuard(0);
        Rest(ACTIONS, DOUBLE_PRESS_MILLIS);
    }
    last_ = top;
    wasMessage_ = isMessage;
    wasBattle_ = IsBattle(*top);
    wasRead_ = wasBattle_ || HasNothingToChoose(top);
}

void KeyRest::BeginAnew() {
    if (!Canvas::GetInstance().CheckInputGuard()) return;
    // Who clicks a battle away slowly goes on slowly: for two seconds after it a press begins a longer rest. What is to
    // be read stays longer, and then takes the next press.
    const bool reads = HasNothingToChoose(last_.Lock());
    const int longest = reads ? BLIND_MILLIS : AFTER_BATTLE_CLICKS_MILLIS;
    const int64_t left = wasBattle_ ? 0 : leftBattle_ + longest - host::Clock::SteadyMillis();
    const int64_t rest = std::clamp<int64_t>(left, reads ? 0 : REST_MILLIS, AFTER_BATTLE_MILLIS);
    if (!reads || left > 0) Canvas::GetInstance().SetInputGuard(static_cast<int>(rest));
}

void KeyRest::AfterKeys() {
    Canvas& canvas = Canvas::GetInstance();
    Keypad& keys = canvas.CurrentKeypad();  // it answers also while the canvas doesn't
    const int softKey = canvas.GetShowBackSoftKey();
    const bool back = keys.GetKeyPulse(static_cast<int>(Keys::Back)) || (softKey != -1 && keys.GetKeyPulse(softKey));
    if (back) wentBack_ = host::Clock::SteadyMillis();
    if (back || keys.GetKeyPulse(Canvas::KEY_SELECT)) BeginAnew();
    const Ref<FormBase> top = last_.Lock();
    const Ref<BattleForm> battle = top.As<BattleForm>();
    const bool isRead = HasNothingToChoose(top) || (battle && battle->telopBlinkFlag_);
    const int arrows =
        top && Asks(*top) ? Canvas::KEY_LEFT | Canvas::KEY_RIGHT : ARROWS;  // its answers lie side by side
    const bool isArrow = keys.GetKeyPulse(arrows) && !isRead;
    const bool isUnasked = host::Clock::SteadyMillis() < unaskedEnd_;
    looks_ = isArrow && !isUnasked;
    if (isArrow && canvas.CheckInputGuard()) {
        for (const int key : {Canvas::KEY_SELECT, Canvas::KEY_SOFT1, Canvas::KEY_SOFT2}) keys.CheckKeyPulse(key);
        canvas.SetInputGuard(0);
    }
    if (isArrow && isUnasked) {
        unaskedEnd_ = host::Clock::SteadyMillis() + REST_MILLIS;
        BeginSelect();
        Rest(ACTIONS, REST_MILLIS);
    }
    if (KInput::GetKeyDown('m') && keys.GetKeyPulse(Canvas::KEY_SOFT1 | Canvas::KEY_SOFT2)) {
        selectRests_ = restEnd_ = LONG_AGO;  // it is always meant: it opens the menu, and does nothing else
        canvas.SetInputGuard(0);
    }
    if (!keys.IsPhysicalInput() || canvas.CheckInputGuard()) return;
    for (const int key : {Canvas::KEY_SELECT, Canvas::KEY_SOFT1, Canvas::KEY_SOFT2}) {
        if (!keys.GetKeyPulse(key)) continue;
        const bool rests = key == Canvas::KEY_SELECT && DoesSelectRest();
        if (rests) BeginSelect();
        if (rests || (DoActionsRest() && (resting_ & key) != 0)) {
            keys.CheckKeyPulse(key);
        } else {
            Rest(key, DOUBLE_PRESS_MILLIS);
        }
    }
}

void KeyRest::BeginBack() { changed_ = host::Clock::SteadyMillis(); }

bool KeyRest::MayLeave() {
    const int64_t now = host::Clock::SteadyMillis();
    const bool may = now - std::max(changed_, wentBack_) >= LEAVE_MILLIS || now - changed_ >= LEAVE_MILLIS_AT_MOST;
    if (may) BeginBack();
    return may;
}

bool KeyRest::BeganAtRest() const { return beganAtRest_ && !Canvas::GetInstance().CheckInputGuard(); }

bool KeyRest::MayMark() const { return !beganAtRest_ && !Canvas::GetInstance().CheckInputGuard(); }

bool KeyRest::BeganOn(const TouchComponent& area) const { return click_.id == area.id && click_.value == area.value; }

void KeyRest::OnlyMark() {
    click_.onlyMarks = true;
    click_.end = std::min<int64_t>(click_.end, host::Clock::SteadyMillis() + DOUBLE_CLICK_MILLIS);
}

bool KeyRest::IsSecondHalf(const TouchEvent& event) {
    if (event.type == TouchEvent::TYPE_PINCH_START || event.type == TouchEvent::TYPE_PINCH) return false;
    if (event.type != TouchEvent::TYPE_ENTER && event.type != TouchEvent::TYPE_DOWN)
        return isSecondHalf_;  // in this order
    const bool comesUp = DoActionsRest() && resting_ == ACTIONS;
    beganAtRest_ = Canvas::GetInstance().CheckInputGuard() || (comesUp && HasNothingToChoose(last_.Lock()));
    const int64_t now = host::Clock::SteadyMillis();
    const Ref<FormBase> top = FormManager::GetInstance().GetTopForm();
    const TouchComponent& area = *event.component;
    const bool inView = area.surface_ == &GameView::GetInstance();
    // The first half may have been the pad's, whose game units are others than the view's.
    const auto [x, y] = area.surface_->LocalTouchToScreen(event.x, event.y);
    const bool isUnread = inView && top != click_.top.Lock() && Asks(*top);  // it came up under the pointer
    const int64_t end = isUnread ? std::max(click_.end, changed_ + QUESTION_CLICK_MILLIS) : click_.end;
    const bool follows = now < end && std::abs(x - click_.x) + std::abs(y - click_.y) < DOUBLE_CLICK_PIXELS;
    const bool isSwitch = inView && area.id == GameView::ID_SIDE_PAD_OPEN;  // another click would undo the first
    const bool isSoftKey = !inView && (area.id == GamePad::ID_SOFT1 || area.id == GamePad::ID_SOFT2);
    const bool isPageArrow = inView && area.id == GameView::ID_DLGPAGE;  // two pages on may be the same one
    const bool repeatsStep = (isSoftKey || isPageArrow) && now - click_.time < DOUBLE_PRESS_MILLIS;
    const bool isOver = !IsBattle(*top) && FormManager::GetInstance().GetDownForm()->GetId() != FORMID_BATTLE;
    beganAtRest_ |= isOver && GoesOnFromBattle(x, y);
    isSecondHalf_ = follows && (click_.onlyMarks || isSwitch || repeatsStep || top != click_.top.Lock() ||
                                StepOf(*top) != click_.step || !area.surface_->GetComponent(click_.id, click_.value));
    const bool liesOverAll = inView && area.id == GameView::ID_UNMARKER;  // and hears of each click first
    if (isSecondHalf_ || liesOverAll || event.type != TouchEvent::TYPE_DOWN) return isSecondHalf_;

    const bool onMap = inView && area.id == GameView::ID_CAMERA && !AppData::GetInstance().frmGame_->IsBuildState();
    const int length = onMap                                          ? PLOT_CLICK_MILLIS
                       : wasMessage_ && top->GetId() != FORMID_BATTLE ? MESSAGE_CLICK_MILLIS
                                                                      : DOUBLE_CLICK_MILLIS;
    click_ = {top, StepOf(*top), area.id, area.value, x, y, now, now + length};
    return false;
}

}  // namespace sorel::game
