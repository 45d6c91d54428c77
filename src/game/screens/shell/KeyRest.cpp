/*
 * Judges by the frame count whether a press of select or of a soft key, or the beginning of a
 * click, counts. Before such a judgement Watch compares the top form with the one it last saw and
 * sets the end of the rests, and the tests after it rely on those times. ReadKeys then takes the
 * pulses that don't count out of the keypad, while clicks are judged when they begin.
 */
#include "game/screens/shell/KeyRest.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/touch/SurfaceBase.h"
#include "game/ids/Common.h"
#include "game/ids/SoftKeys.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/MyFormBase.h"
#include "game/state/AppData.h"
#include "host/input/Input.h"

namespace sorel::game {
namespace {

constexpr int SECOND = FormManager::FRAME_RATE;
constexpr int DOUBLE_PRESS = SECOND / 4, UNASKED = SECOND / 2, AFTER_BATTLE = SECOND, LEAVING = SECOND * 2;
constexpr int OPENING = 2;      // frames from a press to its window
constexpr int SAME_PLACE = 16;  // pixels that a pointer at rest may tremble
constexpr int ARROWS = Canvas::KEY_UP | Canvas::KEY_DOWN | Canvas::KEY_LEFT | Canvas::KEY_RIGHT;

int Now() { return IApplication::TotalFrames(); }

}  // namespace

KeyRest& KeyRest::GetInstance() {
    static KeyRest rest;
    return rest;
}

bool KeyRest::OpensMenu(int key) {
    return key == Canvas::KEY_SOFT2 && Canvas::GetInstance().GetSoftLabelR() == AppData::softLabels_[SOFT_MENU];
}

void KeyRest::Watch() {
    const FormManager& forms = FormManager::GetInstance();
    const Ref<FormBase> top = forms.GetTopForm();
    if (!top) return;
    // A press at frame 100 explains a window first seen at 102, since 2 is not above OPENING; one
    // seen at 103 came unasked.
    const bool isNew = top != top_.Lock(), isUnasked = isNew && Now() - acted_ > OPENING;
    const bool isBattle = forms.GetDownForm()->GetId() == FORMID_BATTLE;
    const bool isOver = std::exchange(wasBattle_, isBattle) && !isBattle;
    if (isOver || (isUnasked && forms.GetFormsNum() > 1)) {
        // The later end wins, so a short rest can't cut off a longer one that is still running.
        restEnd_ = std::max(restEnd_, Now() + (isOver || isBattle ? AFTER_BATTLE : UNASKED));
    }
    const Ref<MyFormBase> screen = top.As<MyFormBase>();
    const bool spends = screen && screen->SpendsAtOnce();
    if (!spends) {
        selectEnd_ = 0;
    } else if (isNew || (!spends_ && !isClicking_)) {  // a button that is being clicked was chosen
        // The wait also starts when a form that stays on top begins to spend.
        selectEnd_ = Now() + SECOND;
    }
    spends_ = spends;
    if (isNew) changed_ = Now();
    top_ = top;
}

// "Menu" comes into the place of "Back", which may have been pressed twice.
bool KeyRest::DoesPressCount(int key) const {
    return Now() >= counted_ + DOUBLE_PRESS && (Now() >= restEnd_ || OpensMenu(key));
}

bool KeyRest::DoKeysCount() {
    Watch();
    return DoesPressCount(Canvas::KEY_SELECT) && Now() >= selectEnd_;
}

void KeyRest::ReadKeys() {
    Watch();
    Keypad& keys = Canvas::GetInstance().CurrentKeypad();
    if (keys.GetKeyPulse(ARROWS)) {
        // On the bare island it opens nothing, and in a window that has just come it may still be meant for the map.
        if (FormManager::GetInstance().GetFormsNum() > 1) acted_ = Now();
        if (Now() >= restEnd_) {
            selectEnd_ = 0;
            // Watch then sees no change to spending in the next frame, which would start the wait
            // anew.
            spends_ = true;  // what it moves onto was chosen
        }
    }
    for (const int key : {Canvas::KEY_SELECT, Canvas::KEY_SOFT1, Canvas::KEY_SOFT2}) {
        if (!keys.GetKeyPulse(key)) continue;
        const bool isClick = !keys.IsPhysicalInput();  // those that don't count didn't come so far
        const bool counts = isClick || DoesPressCount(key);
        if (!counts || (key == Canvas::KEY_SELECT && Now() < selectEnd_)) {
            // Called for its effect alone: it uses up the pulse, so that no form finds it later.
            keys.CheckKeyPulse(key);
            continue;
        }
        acted_ = Now();
        // A click has set this when it began, and its quarter of a second runs from there.
        if (!isClick) counted_ = Now();
        if (OpensMenu(key)) restEnd_ = 0;
    }
    const auto& touches = host::Input::GetInstance().Frame().Touches();
    const bool isUp = touches.empty() || touches[0].phase == host::Touch::ENDED;
    // A long hold may open its window only on release, so that moment must count as the action
    // too. The exchange comes first and ends the click even if it didn't count.
    if (isUp && std::exchange(isClicking_, false) && clickCounts_) acted_ = Now();
}

bool KeyRest::DoesClickCount(const TouchEvent& event) {
    const bool begins = event.type == TouchEvent::TYPE_ENTER || event.type == TouchEvent::TYPE_DOWN;
    if (!begins || isClicking_) return clickCounts_;
    Watch();
    isClicking_ = true;
    clickCounts_ = DoesPressCount(event.component->value);
    if (!clickCounts_) return false;
    counted_ = acted_ = Now();
    const auto [x, y] = event.component->surface_->LocalTouchToScreen(event.x, event.y);
    // A move by 10 across and 6 down makes 16, still the same place, so the wait for select stays.
    if (std::abs(x - clicked_[0]) + std::abs(y - clicked_[1]) > SAME_PLACE) selectEnd_ = 0;
    clicked_ = {x, y};
    return true;
}

// The rest after a window or battle stays, as restEnd_ is left alone.
void KeyRest::Choose() { counted_ = selectEnd_ = 0; }

bool KeyRest::MayLeave() {
    const bool may = Now() - std::max(changed_, counted_) >= LEAVING;
    // Permission starts the two seconds again, so a second press right behind it is refused.
    if (may) counted_ = Now();
    return may;
}

}  // namespace sorel::game
