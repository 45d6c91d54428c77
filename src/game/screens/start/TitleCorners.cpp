#include "game/screens/start/TitleCorners.h"

#include <algorithm>

#include "app/touch/TouchEvent.h"
#include "app/touch/TouchOption.h"
#include "game/ids/ResTitle.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

std::vector<Ptr<TouchComponent>> TitleCorners::Buttons() {
    constexpr int LOWEST = 40;
    const GameView& view = GameView::GetInstance();
    std::vector<Ptr<TouchComponent>> buttons;
    for (int i = 0; i < view.GetComponentLength(); i++) {
        TouchComponent& area = view.GetComponent(i);
        if (area.id == GameView::ID_DLGSEL && area.y < LOWEST) buttons.push_back(&area);
    }
    std::sort(buttons.begin(), buttons.end(), [](const auto& one, const auto& other) { return one->x < other->x; });
    return buttons;
}

void TitleCorners::Move(Canvas& canvas) {
    const int step = canvas.CheckKeyRepeat(Canvas::KEY_RIGHT) - canvas.CheckKeyRepeat(Canvas::KEY_LEFT);
    if (step == 0) return;
    const int places = static_cast<int>(Buttons().size()) + 1;  // with the menu
    chosen_ = (chosen_ + 1 + step + places) % places - 1;
}

void TitleCorners::Press(MyFormBase& title) const {
    const std::vector<Ptr<TouchComponent>> buttons = Buttons();
    if (chosen_ < 0 || chosen_ >= std::ssize(buttons)) return;
    TouchComponent area = *buttons[static_cast<size_t>(chosen_)];
    TouchEvent event(TouchEvent::TYPE_UP, &area);
    if (area.option && area.option->onTouchEvent) {
        area.option->onTouchEvent(event);
    } else {
        title.OnTouchEvent(event);
    }
}

void TitleCorners::DrawMark(Graphics& g) const {
    if (!IsChosen()) return;
    const std::vector<Ptr<TouchComponent>> buttons = Buttons();
    if (chosen_ < 0 || chosen_ >= std::ssize(buttons)) return;
    const TouchComponent& area = *buttons[static_cast<size_t>(chosen_)];
    SubForm::PlaySeb(g, *AppData::GetInstance().resTitle_, area.x + area.width / 2 - 8, area.y + area.height - 14,
                     RESTITLE_SEB_ICON);
}

}  // namespace sorel::game
