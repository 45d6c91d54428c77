#pragma once

#include <functional>
#include <string>

#include "game/RunningGame.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

// The walk through all screens. A subject has a file of its own in this folder:
//
//     TEST(Walk, Records) {
//         WalkScreens({.year = 3}, [](Walk& walk) {
//             walk.Show("trophies", MakeRef<SubForm>(SubForm::TYPE_TROPHY));
//             walk.Open(MakeRef<SubForm>(SubForm::TYPE_PICTURE_BOOK));
//             walk.Press(Keys::Select);
//             walk.Look("picture-book-details");
//             walk.Close();
//         });
//     }
//
// It is walked five times, and leaves NAME-en-upright.png, -en-wide, -en-low, -ja-upright and -ja-wide in gallery/game/
// beside the test program, or in the folder that SOREL_PICTURES names. SOREL_WALK=en-upright (or en, or wide) walks
// fewer.
class Walk : public RunningGame {
public:
    static constexpr int OPENING_FRAMES = 30;

    enum Network { OFFLINE, WITH_SERVER };

    Walk(const PlayedIsland& island, std::string variant, Network network = OFFLINE);

    void Open(const Ref<FormBase>& screen, int frames = OPENING_FRAMES);  // pushes it and lets it run
    void Glimpse(const std::string& name);  // saves the picture; fails on a text that stays Japanese in English
    void Look(const std::string& name);     // the same; fails also when the standing picture goes on taking memory
    void Close();  // back to the island by the back key, or by select where there is none; fails when that never ends
    void Show(const std::string& name, const Ref<FormBase>& screen, int frames = OPENING_FRAMES);  // all three

private:
    std::string variant_;
};

void SavePicturesBesideTheTests();  // in gallery/game/, unless SOREL_PICTURES names a folder
void WalkScreens(const PlayedIsland& island, const std::function<void(Walk&)>& visit,
                 Walk::Network network = Walk::OFFLINE);

}  // namespace sorel::game
