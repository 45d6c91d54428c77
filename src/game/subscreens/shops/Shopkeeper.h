#pragma once

#include "game/state/events/FixEvent.h"
#include "game/subscreens/ScreenParts.h"

// What the keepers of all shops do.
namespace sorel::game {

constexpr int SHOP_BALLOON_FRAMES = 40;

// The first event runs only once in a game.
inline void SayFirstOrUsual(int firstEvent, int usualEvent) {
    const Table<FixEvent>& events = AppData::GetInstance().eventList_;
    if (!events[firstEvent].ExeEvent()) events[usualEvent].ExeEvent();
}

// The keeper, an animation of game.dat, above the list with an empty balloon.
inline void DrawShopkeeper(Graphics& g, int seb) {
    SubForm::PlaySeb(g, *AppData::GetInstance().resGame_, 26, 40, seb);
    DrawCommon(g, 36, 21, RESCOM_SEB_SHOP_BALLOON, 0);
}

}  // namespace sorel::game
