/*
 * Helpers that take a test through an expedition by its windows: the area window is built
 * directly, and from then on the select key is clicked until a given condition holds.
 */
#include "game/exploration/Expedition.h"

#include "game/battle/Arena.h"
#include "game/island/map/Map.h"
#include "game/state/data/Area.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

PlayedIsland WithExplorers(int level) { return WithParty({TEACRAB, WELLYHOP}, level); }

Ref<SubForm> MakeAreaWindow(int area) {
    AppData& apdat = AppData::GetInstance();
    const Ref<SubForm> window = MakeRef<SubForm>(SubForm::TYPE_AREA_SELECT);
    window->chip_ = apdat.player_->GetCurrentMap()->GetAreaParent(&apdat.areaList_[area], true);
    return window;
}

void ConfirmUntil(RunningGame& game, const std::function<bool()>& done) {
    bool down = false;  // a key that is clicked in every frame counts as held
    const auto confirm = [&] {
        if (done()) return true;
        down = !down;
        // The key alternates, clicked in one frame and free in the next, so that each click is a
        // new one. While the game is on the island, nothing is clicked.
        if (down && !game.IsOnIsland()) Canvas::GetInstance().KeyClick(Keys::Select);
        return false;
    };
    game.StepUntil(confirm, 12000);
}

bool IsShowing(RunningGame& game, int type) { return game.TopScreen() && game.TopScreen()->type_ == type; }

}  // namespace sorel::game
