/*
 * Draws no language button and never calls the function it is handed, yet returns true for every
 * touch event.
 */
#include "game/online/LanguageForm.h"
#include "game/standins/NotYet.h"

namespace sorel::game {

NOT_YET void LanguageForm::DrawButton(Graphics&, std::function<void()>, int) {}
NOT_YET bool LanguageForm::OnTouchEvent(TouchEvent&) { return true; }

}  // namespace sorel::game
