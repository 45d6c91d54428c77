#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/RunningGame.h"
#include "game/battle/BattleForm.h"

namespace sorel::game {

class Consumables;

// Kinds of monsters, as the table has them.
enum : int { SOCKLING, TEACRAB, WELLYHOP };

struct Encounter {
    std::vector<int> foes{SOCKLING};
    int level = 3;
    bool foreground = false;
    bool story = true;  // an event group: no first strike, no flight
    int stage = 0;
    int timeZone = -1;
    int64_t seed = 1;
};

// The party of a played island: the first companion and those kinds, all at that level.
PlayedIsland WithParty(std::vector<int> kinds, int level);

// Starts a battle at sea, against a group that takes the place of the table's first one.
Ref<BattleForm> Meet(const Encounter& encounter);

Consumables& FirstTamingFood();

// Collects the telops of a battle as they appear.
class Transcript {
public:
    void Listen(const BattleForm& battle);
    int Count(const std::string& words) const;

    std::vector<std::string> lines;

private:
    std::vector<std::string> shown_;
};

// A background battle that is stepped by itself, without the island and without pictures.
class Arena : public RunningGame {
public:
    explicit Arena(const PlayedIsland& island = WithParty({}, 10)) : RunningGame(island) {}

    void Begin(const Encounter& encounter = {});  // returns when the first turn's input is due
    void RunUntil(const std::function<bool()>& done, int mostSteps = 20000);
    void RunToDecision();  // won, lost or fled
    void PlayScripts();    // of the fighters, while the turns stand still

    Fighter& Member(int index = 0) { return *battle->Party()[index]; }
    Fighter& Foe(int index = 0) { return *battle->Enemies()[index]; }

    Ref<BattleForm> battle;
    Transcript heard;
};

}  // namespace sorel::game
