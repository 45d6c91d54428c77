/*
 * Shows the inn's guests seven at a time, with a scroll bar, and opens a question when a guest is
 * tapped. Draw registers the touch areas anew along with the picture, and the hook set in Init
 * receives their events. A drag on the list or on the bar ends in SetTouchValue, which keeps the
 * first visible guest within range; the next Draw then starts from it. Guests belong to the inn,
 * so what changes here is still there after the form closes.
 */
#include "gallery/inn/GuestsForm.h"

#include <algorithm>

#include "app/touch/TouchEvent.h"
#include "app/touch/TouchOption.h"
#include "core/Argb.h"
#include "gallery/inn/QuestionForm.h"
#include "graphics/Varnulib.h"
#include "graphics/sprite/Seb.h"

namespace sorel::gallery {
namespace {

enum { LIST = 10, GUEST = 11, BAR = 12, TRACK = 13, BACK = 14 };
constexpr int KIND_TOP = 0x10000;  // the first visible guest as a touch value
constexpr int VISIBLE = 7;
constexpr int ROW = 47;
constexpr int X = 20, Y = 40, WIDTH = 184, HEIGHT = VISIBLE * ROW;
constexpr int BAR_X = X + WIDTH + 4, BAR_WIDTH = 10;

}  // namespace

bool GuestsForm::Init() {
    inn_.surfaces.view->SetScrollComponent(TRACK, {BAR});
    // The hook calls into this form, so Finish has to take it off again.
    inn_.surfaces.view->RegistTouchEventHook(Self(), [this](TouchEvent& event) { return OnTouchEvent(event); });
    return true;
}

bool GuestsForm::Finish() {
    inn_.surfaces.view->UnregistTouchEventHook(*this);
    return true;
}

bool GuestsForm::Update() {
    frame_++;
    return true;
}

void GuestsForm::SetTouchValue(int type, int value) {
    // With 12 guests the top may be 0 to 5. Draw reads seven guests from the top on, and clamp
    // needs an upper bound of 0 or more, so the inn must have at least seven.
    if (type == KIND_TOP) top_ = std::clamp(value, 0, static_cast<int>(inn_.guests.size()) - VISIBLE);
}

void GuestsForm::Draw(Graphics& g) {
    Varnulib::SteamBg().DrawRect(g, 0, 0, Inn::WIDTH, Inn::HEIGHT, 0, Seb::Repeat, Seb::Repeat);
    Inn::DrawWindow(g, 8, 6, 224, 412, "お客さんの一覧");
    // A finger scrolls the whole list, whichever guest it is on.
    inn_.surfaces.view->AddTouchComponent(LIST, X, Y, WIDTH, HEIGHT, 0, TouchOption::Drag(0, ROW));
    for (int i = 0; i < VISIBLE; i++) DrawGuest(g, top_ + i, static_cast<float>(Y + i * ROW));

    const int guests = static_cast<int>(inn_.guests.size());
    // The bar's height for one guest. With 14 guests it is 329 / 14 = 23.5, and the handle is 7 *
    // 23.5 - 6 = 158.5 high; at the lowest top, 7, it ends at 364, one short of its track.
    const float step = static_cast<float>(HEIGHT) / static_cast<float>(guests);
    g.FillRoundRect(BAR_X, Y, BAR_WIDTH, HEIGHT - 4, 4, Argb(0xFFCB9350));
    g.FillRoundRect(BAR_X + 1, Y + 1 + step * static_cast<float>(top_), BAR_WIDTH - 2, step * VISIBLE - 6, 4,
                    inn_.surfaces.view->CheckFirstTouch(BAR) ? Inn::SUN : Inn::CREAM);
    // One step of this drag is one guest on the bar, while the list needs a whole row of 47 for
    // it. That is why the bar scrolls faster when there are many guests.
    const Ref<TouchOption> bar = TouchOption::Drag(0, step);
    inn_.surfaces.view->AddTouchComponent(TRACK, BAR_X, Y, BAR_WIDTH, HEIGHT, 0, nullptr);
    inn_.surfaces.view->AddTouchComponent(BAR, BAR_X, Y, BAR_WIDTH, HEIGHT, KIND_TOP, bar->Arg({guests, VISIBLE, -1}));
    inn_.DrawButton(g, BACK, 70, 384, 100, "もどる", [this] { Pop(); });
}

void GuestsForm::DrawGuest(Graphics& g, int number, float y) const {
    const Inn::Guest& guest = inn_.guests[static_cast<size_t>(number)];
    // The rows share the id GUEST, so the guest's number tells them apart. The same number is the
    // value of the touch area below, and OnTouchEvent uses it as an index.
    const bool isHeld = inn_.surfaces.view->CheckFirstTouch(GUEST, number);
    g.FillRoundRect(X, y, WIDTH, ROW - 4, 5, Argb(0xFFCB9350));
    g.FillRoundRect(X + 1, y + 1, WIDTH - 2, ROW - 6, 4, isHeld ? Inn::SUN : Inn::CREAM);
    Varnulib::Emoji().Draw(g, X + 8, y + 15, guest.mood);
    g.SetColor(Inn::INK);
    g.DrawText(guest.name, X + 28, y + 15, 104, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_TOP);
    if (guest.isWelcome) {
        g.DrawString("宿泊中", X + WIDTH - 8, y + 15, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP, Argb(0xFF2F7A3A));
    } else if (guest.isNew) {
        // Shown only for a new guest who isn't staying yet, as staying comes first.
        Varnulib::DrawNewText(g, X + WIDTH - 19, y + 13, frame_ % 16, 1);
    }
    inn_.surfaces.view->AddTouchComponent(GUEST, X, static_cast<int>(y), WIDTH, ROW - 4, number,
                                          TouchOption::Create(TouchOption::FLAG_THROUGH));
}

// The list follows the finger, so it scrolls the other way; the bar goes with it.
bool GuestsForm::OnTouchEvent(TouchEvent& event) {
    const int id = event.component->id;
    // Going through SetTouchValue clamps the result. A finger that moves up one row on the list
    // gives dy -1, and the top goes from 2 to 3; on the bar the same dy gives 1.
    if (event.type == TouchEvent::TYPE_GRID_DRAG) SetTouchValue(KIND_TOP, top_ + (id == BAR ? event.dy : -event.dy));
    if (id == GUEST && event.type == TouchEvent::TYPE_CLICK) {
        Inn::Guest& guest = inn_.guests[static_cast<size_t>(event.component->value)];
        guest.isNew = false;
        inn_.Play(Inn::BUTTON);
        // A guest who already stays gets the sound but no question.
        if (!guest.isWelcome) Push(MakeRef<QuestionForm>(inn_, guest));
    }
    return id == TRACK;
}

}  // namespace sorel::gallery
