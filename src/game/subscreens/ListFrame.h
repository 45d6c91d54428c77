#pragma once

#include "app/canvas/Canvas.h"
#include "game/ids/ResCom.h"
#include "game/state/AppData.h"

// What a form of lists does in every update, before its screen's step.
namespace sorel::game {

inline void IgnoreDiagonals(Canvas& canvas) {
    int held = 0;
    for (const int key : {Canvas::KEY_UP, Canvas::KEY_DOWN, Canvas::KEY_LEFT, Canvas::KEY_RIGHT}) {
        if (canvas.CheckKeyState(key)) held++;
    }
    if (held > 1) canvas.ClearKeyBuffer();
}

inline void PlayListMarks(AppData& apdat) {
    for (const int seb : {RESCOM_SEB_FINGER_L, RESCOM_SEB_FINGER_R, RESCOM_SEB_NEW}) apdat.resCom_->seb[seb]->Frame();
}

}  // namespace sorel::game
