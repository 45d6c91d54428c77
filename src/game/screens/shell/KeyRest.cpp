#include "game/screens/shell/KeyRest.h"

#include <cstdlib>

#include "app/canvas/Canvas.h"
#include "app/touch/SurfaceBase.h"
#include "game/ids/Common.h"
#include "game/ids/SoftKeys.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "host/threads/Clock.h"

namespace sorel::game {
namespace {

constexpr int REST_MILLIS = 500;
constexpr int BACK_MILLIS = 1000;
constexpr int AFTER_BATTLE_MILLIS = 1000;
constexpr int ARROWS = Canvas::KEY_UP | Canvas::KEY_DOWN | Canvas::KEY_LEFT | Canvas::KEY_RIGHT;
constexpr int DOUBLE_CLICK_MILLIS = 400, DOUBLE_CLICK_PIXELS = 16;

// Boxes, and whatever offers no way back when it closes or never did: it is read or watched to its end.
bool IsMessage(const SubForm& screen) {
    const int type = screen.type_;
    if (type == SubForm::TYPE_VIEW_CHANGE && screen.value1_ > 0) return false;  // the map glides to a tap
    return type == SubForm::TYPE_DIALOG || type == SubForm::TYPE_NEWS || type == SubForm::TYPE_COMP_EQUIP ||
           type == SubForm::TYPE_SMITH_EQUIP || screen.GetRightSoftLabel() != AppData::softLabels_[SOFT_MODORU] ||
           SubForm::configData_.at(type).rightLabel == SOFT_NONE;
}

// Else a key that was meant for the message before it might answer, or what comes next might ask.
bool IsOnlyRead(const SubForm& message) {
    const int type = message.type_;
    return message.selectButtons_.Length() < 2 && type != SubForm::TYPE_VEHICLE_SELECT &&
           type != SubForm::TYPE_VIEW_CHANGE && type != SubForm::TYPE_WAIT;
}

bool IsQuestion(const SubForm& screen) {
    return screen.type_ == SubForm::TYPE_DIALOG && screen.selectButtons_.Length() > 1;
}

}  // namespace

KeyRest& KeyRest::GetInstance() {
    static KeyRest rest;
    return rest;
}

void KeyRest::Begin() { Canvas::GetInstance().SetInputGuard(REST_MILLIS); }

void KeyRest::BeginSelect() { selectRests_ = host::Clock::SteadyMillis(); }

bool KeyRest::DoesSelectRest() const { return host::Clock::SteadyMillis() - selectRests_ < REST_MILLIS; }

bool KeyRest::DoKeysCount() const { return !DoesSelectRest() && !Canvas::GetInstance().CheckInputGuard(); }

void KeyRest::BeforeKeys(const Ref<FormBase>& top) {
    if (!top) return;
    const Ref<SubForm> screen = top.As<SubForm>();
    const bool isMessage = screen ? IsMessage(*screen) : top->GetId() == FORMID_BATTLE;
    const int64_t now = host::Clock::SteadyMillis();
    if (const Ref<FormBase> last = last_.Lock(); top != last) {
        const bool closed = !last || !last->CheckUsable();
        if (wasBattle_) leftBattle_ = now;
        if (isMessage && screen && IsOnlyRead(*screen)) {
            Canvas::GetInstance().SetInputGuard(0);
            // Or presses that were meant for the end of the battle would turn its page unread.
            if (now - leftBattle_ < AFTER_BATTLE_MILLIS) BeginSelect();
        } else if (closed && wasMessage_) {
            Begin();
        }
        if (screen && IsQuestion(*screen)) BeginSelect();
    }
    last_ = top;
    wasMessage_ = isMessage;
    wasBattle_ = top->GetId() == FORMID_BATTLE;
}

void KeyRest::AfterKeys() {
    Canvas& canvas = Canvas::GetInstance();
    Keypad& keys = canvas.CurrentKeypad();  // it answers also while the canvas doesn't
    const int softKey = canvas.GetShowBackSoftKey();
    const bool back = keys.GetKeyPulse(static_cast<int>(Keys::Back)) || (softKey != -1 && keys.GetKeyPulse(softKey));
    if (back) wentBack_ = host::Clock::SteadyMillis();
    if ((back || keys.GetKeyPulse(Canvas::KEY_SELECT)) && canvas.CheckInputGuard()) Begin();
    if (keys.GetKeyPulse(ARROWS)) selectRests_ = LONG_AGO;
    if (DoesSelectRest() && keys.IsPhysicalInput() && keys.CheckKeyPulse(Canvas::KEY_SELECT)) BeginSelect();
}

bool KeyRest::HasJustGoneBack() const { return host::Clock::SteadyMillis() - wentBack_ < BACK_MILLIS; }

bool KeyRest::IsSecondHalf(const TouchEvent& event) {
    if (event.type == TouchEvent::TYPE_DOWN) {
        const int64_t now = host::Clock::SteadyMillis();
        const Ref<FormBase> top = FormManager::GetInstance().GetTopForm();
        const TouchComponent& area = *event.component;
        // The first half may have been the pad's, whose game units are others than the view's.
        const auto [x, y] = area.surface_->LocalTouchToScreen(event.x, event.y);
        isSecondHalf_ = now - click_.time < DOUBLE_CLICK_MILLIS &&
                        std::abs(x - click_.x) + std::abs(y - click_.y) < DOUBLE_CLICK_PIXELS &&
                        (top != click_.top.Lock() || !area.surface_->GetComponent(click_.id, click_.value));
        // Messages in a row are clicked away as fast as one likes, and then the rest begins.
        const bool onMessage = wasMessage_ && top->GetId() != FORMID_BATTLE;
        if (!isSecondHalf_) click_ = {top, area.id, area.value, x, y, onMessage ? LONG_AGO : now};
    }
    return isSecondHalf_;
}

}  // namespace sorel::game
