#pragma once

namespace sorel::game {

// The sets of event.dat: backdrops of sub-screens, loaded one at a time by SubForm::SetEvent.
enum : int {
    RESEVENT_SET_GOOD_NEWS = 0,
    RESEVENT_SET_BAD_NEWS = 1,
    RESEVENT_SET_MEADOW = 2,
};

// The sprites of a set.
enum : int {
    RESEVENT_SEB_BACKDROP = 0,
    RESEVENT_SEB_ISLANDERS = 1,  // with the good news only
};

// The pictures of the good news.
enum : int {
    RESEVENT_IMG_BACKDROP = 0,
    RESEVENT_IMG_ISLANDERS = 1,
};

// The frames of the meadow.
enum : int {
    FRAME_MEADOW_BACK = 0,
    FRAME_MEADOW_FRONT = 1,
};

}  // namespace sorel::game
