#pragma once

#include <string>

namespace sorel::game::play {

class Sitting;

// Watches the game go by, whoever plays it: the screens that were met, the milestones, and the turn of each month with
// its picture and its saved game.
class Chronicle {
public:
    explicit Chronicle(Sitting& sitting) : sitting_(sitting) {}
    void Look();  // after each frame

private:
    void LookAtScreen();
    void LookAtParty();
    void TurnMonth();
    std::string NameMonth() const;

    Sitting& sitting_;
    int month_ = -1;
    bool fighting_ = false;
    int monthPictured_ = -1;
};

}  // namespace sorel::game::play
