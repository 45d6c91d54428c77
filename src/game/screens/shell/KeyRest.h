#pragma once

#include <cstdint>

#include "app/form/FormBase.h"
#include "app/touch/TouchEvent.h"
#include "core/Ref.h"

namespace sorel::game {

// Who presses once too often means what was there a moment ago. So a press counts for nothing
// - within a quarter of a second after the last one of the same key that counted, or after a window or a battle's menu
//   came up (half a second for a message, unless it follows one that is only read),
// - within half a second after a message has closed and no other follows, or where select would spend something at
//   once, and within a second after a battle. There each press too many begins the rest anew. After a battle slower
//   clicks at one place rest, too, for up to four seconds.
// Arrows count meanwhile, and after one that chooses the next press is meant, unless the window came unasked. Back
// answers a question at once. The form manager tells of every frame.
class KeyRest {
public:
    static KeyRest& GetInstance();

    void Begin();         // also for what closes as a message does
    void BeginAnew();     // a press too many
    void BeginUnasked();  // for what opens unasked: there an arrow may still be meant for what was there before
    // Where the select key has led to something that it would accept or buy at once. Only this key rests.
    void BeginSelect();
    bool DoKeysCount() const;
    void BeforeKeys(const Ref<FormBase>& top);  // the frame's keys are about to be read
    void AfterKeys();

    // The back key where no window takes it. Whoever leaves windows step by step doesn't count the steps, so it rests
    // for a second and a half after each press and each window. But three seconds after the last window it leads on,
    // however often it was pressed.
    void BeginBack();  // it has led somewhere without another window, or its question was answered
    bool MayLeave();   // another island, or the game; rests anew when it may

    // The second half of a double click isn't meant for the window that the first has opened, nor for what stands in
    // the place of a button that the first has clicked away. Nor is a slower click for a question that has just come up
    // at its place.
    bool IsSecondHalf(const varnu::surface::TouchEvent& event);
    // A press of the button that began at rest and ended after it.
    bool BeganAtRest() const;
    bool MayMark() const;  // while clicks rest they mark nothing, or the next one would choose what nobody has marked
    bool BeganOn(const varnu::surface::TouchComponent& area) const;  // the last press of the button
    void OnlyMark();  // the second half of the last click isn't another one: it has marked, or put something down

private:
    static constexpr int64_t LONG_AGO = -1'000'000;

    bool DoesSelectRest() const;
    void Rest(int keys, int millis);
    bool DoActionsRest() const;
    bool GoesOnFromBattle(int x, int y) const;  // a click, in pixels of the screen
    void HearClicks();

    Weak<FormBase> last_;  // on top when keys were read last
    int step_ = 0;
    bool wasMessage_ = false, wasRead_ = false, wasBattle_ = false;
    bool looks_ = false;           // an arrow was pressed
    int64_t changed_ = LONG_AGO;   // milliseconds of the steady clock: another window, or another state of it
    int64_t wentBack_ = LONG_AGO;  // the back key was pressed
    int64_t leftBattle_ = LONG_AGO;
    int64_t selectRests_ = LONG_AGO;
    int resting_ = 0;  // of select and the soft keys, until
    int64_t restEnd_ = LONG_AGO;
    int64_t unaskedEnd_ = LONG_AGO;

    struct {
        Weak<FormBase> top;
        int step = 0;
        int id = -1, value = 0;  // of the area
        int x = 0, y = 0;        // pixels of the screen
        int64_t time = LONG_AGO;
        int64_t end = LONG_AGO;  // until when another click is its second half
        bool onlyMarks = false;
    } click_;
    struct {
        int x = 0, y = 0;
        int64_t time = LONG_AGO;
    } battleClick_;  // the last one in a battle, or of those that went on at the same place
    bool isSecondHalf_ = false, beganAtRest_ = false;  // until the button is pressed again
};

}  // namespace sorel::game
