#pragma once

#include "online/managers/LineupManager.h"

namespace sorel::game {

// The game's lineup: one recommendation at a start.
class MyLineup : public LineupManager {
public:
    static MyLineup& GetInstance() {
        static MyLineup& lineup = *new MyLineup;  // workers may outlive the program's end
        return lineup;
    }

    void Start() { LineupManager::Start(1); }
};

}  // namespace sorel::game
