/*
 * Lets the keys choose among touch areas that the view already holds. SetButtons notes their keys
 * after a drawing, Move shifts chosen_, and Press and DrawMark work on the area that Chosen looks
 * up. Keys are kept rather than pointers, so each use asks the view for the area that it has at
 * that moment.
 */
#include "game/screens/start/TitleCorners.h"

#include <algorithm>

#include "app/touch/TouchEvent.h"
#include "app/touch/TouchOption.h"
#include "game/ids/ResTitle.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

Ptr<TouchComponent> Find(long long key) {
    return GameView::GetInstance().GetComponent(TouchComponent::GetId(key), TouchComponent::GetValue(key));
}

}  // namespace

void TitleCorners::SetButtons(int first) {
    const GameView& view = GameView::GetInstance();
    buttons_.clear();
    for (int i = first; i < view.GetComponentLength(); i++) buttons_.push_back(view.GetComponent(i).GetKey());
    // Sorted by the areas' present positions, so the view must still hold all the areas just
    // noted: the comparison reads each one's x.
    std::sort(buttons_.begin(), buttons_.end(), [](long long a, long long b) { return Find(a)->x < Find(b)->x; });
}

Ptr<TouchComponent> TitleCorners::Chosen() const {
    // The upper test covers a later drawing with fewer buttons, which leaves chosen_ past the end.
    return chosen_ >= 0 && chosen_ < std::ssize(buttons_) ? Find(buttons_[static_cast<size_t>(chosen_)]) : nullptr;
}

void TitleCorners::Move(Canvas& canvas) {
    const int step = canvas.CheckKeyRepeat(Canvas::KEY_RIGHT) - canvas.CheckKeyRepeat(Canvas::KEY_LEFT);
    if (step == 0) return;
    const int places = static_cast<int>(buttons_.size()) + 1;  // with the menu
    // Moved up by one for the sum, as the menu is -1. With three buttons there are 4 places: right
    // from button 2 gives (2 + 1 + 1 + 4) % 4 - 1 = -1, the menu, and left from the menu gives 2.
    chosen_ = (chosen_ + 1 + step + places) % places - 1;
}

void TitleCorners::Press(MyFormBase& title) const {
    const Ptr<TouchComponent> button = Chosen();
    if (!button) return;
    TouchComponent area = *button;
    TouchEvent event(TouchEvent::TYPE_UP, &area);
    // An area's own handler goes first; without one the title gets the event, as a finger's
    // release would reach it.
    if (area.option && area.option->onTouchEvent) {
        area.option->onTouchEvent(event);
    } else {
        title.OnTouchEvent(event);
    }
}

void TitleCorners::DrawMark(Graphics& g) const {
    const Ptr<TouchComponent> area = Chosen();
    if (!area) return;
    SubForm::PlaySeb(g, *AppData::GetInstance().resTitle_, area->x + area->width / 2 - 8, area->y + area->height - 14,
                     RESTITLE_SEB_ICON);
}

}  // namespace sorel::game
