#pragma once

#include <string>

#include "game/island/map/Map.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"

// What the player sees of the game. It reads all it likes, but changes nothing and draws none of the game's chance.
namespace sorel::game::play {

inline AppData& World() { return AppData::GetInstance(); }
inline bool HasGame() { return AppData::CheckInstance() && World().save_ && World().player_; }
inline Player& Me() { return *World().player_; }
inline Map& Home() { return *Me().GetHomeMap(); }
inline GameForm& IslandScreen() { return *World().frmGame_; }

inline int Food() { return Me().GetResearchPoint(Player::FOOD); }
inline int Wood() { return Me().GetResearchPoint(Player::WOOD); }
inline int Medals() { return Me().GetGoldPoint(); }
inline bool Has(int flag) { return Me().CheckEventFlag(flag); }
inline bool IsHard() { return Has(Player::FLAG_HARD_MODE); }

// The place of the first element for which the test holds; -1 without one.
int FindRow(const auto& list, const auto& test) {
    int row = 0;
    for (const auto& element : list) {
        if (test(element)) return row;
        row++;
    }
    return -1;
}

bool Any(const auto& list, const auto& test) { return FindRow(list, test) != -1; }

int CountIf(const auto& list, const auto& test) {
    int count = 0;
    for (const auto& element : list) count += test(element) ? 1 : 0;
    return count;
}

Ref<FormBase> Top();
Ref<SubForm> TopScreen();  // null when no sub-screen is on top
int TopType();             // -1 then
bool IsOnIsland();         // with nothing above it
std::string DescribeForms();

int64_t Seconds();  // of the game's clock, since its start
float Months();
int MonthsBegun();  // turns of the calendar: 0 in the first month
std::string Date();

}  // namespace sorel::game::play
