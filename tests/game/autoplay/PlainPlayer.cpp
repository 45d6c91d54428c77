/*
 * Plays one sitting, from entering the game to saving and quitting. In between it runs errands
 * from the island, and waits a little when there are none, until the game is over or bedtime has
 * come. The chapter in the diary tells which game is being played, and CloseChapter() moves it on.
 */
#include "game/autoplay/PlainPlayer.h"

#include "game/autoplay/Errands.h"
#include "game/autoplay/Milestones.h"
#include "game/autoplay/Screens.h"
#include "game/autoplay/Title.h"

namespace sorel::game::play {
namespace {

constexpr int FRAMES_BETWEEN_ERRANDS = 60;
constexpr float MONTHS_OF_A_SITTING = 6.7F;  // so that it quits at any hour, and in the middle of anything
constexpr float MONTHS_OF_A_GLANCE = 1;      // at the game that was carried over

bool IsWholeGame(const Hands& hands) { return hands.diary.chapter == Diary::FIRST_GAME || hands.sitting.options.hard; }

// With 40 months the game is over at month 40. With 60 or more it also has to have shown its
// ending, so it may run past that month.
bool IsGameOver(const Hands& hands) {
    if (!IsWholeGame(hands)) return Months() >= MONTHS_OF_A_GLANCE;
    const int months = hands.sitting.options.months;
    return Months() >= static_cast<float>(months) && (months < MONTHS_TO_ENDING || Has(Player::FLAG_ENDING));
}

// Each failed attempt but the last leads back to the island and a pause before the next. The tenth
// interruption is passed on to the caller.
void Insist(Hands& hands, void (*deed)(Hands&)) {
    constexpr int ATTEMPTS = 10, FRAMES_BETWEEN = 200;
    for (int attempt = 1;; attempt++) {
        try {
            return deed(hands);
        } catch (const Interrupted& reason) {
            if (attempt == ATTEMPTS) throw;
            hands.sitting.Tell(fmt::format("interrupted: {}", reason.what()));
        }
        ReturnToIsland(hands);
        hands.Wait(FRAMES_BETWEEN);
    }
}

void CloseChapter(Hands& hands) {
    Diary& diary = hands.diary;
    const bool ended = Has(Player::FLAG_ENDING);
    // The report comes before the check, so that a game that fails it is still reported.
    if (IsWholeGame(hands)) ReportGame(diary);
    if (ended && hands.sitting.options.mustWin && !IsLastBossBeaten()) throw Failure("The last boss isn't beaten.");
    diary.chapter = diary.chapter == Diary::FIRST_GAME && ended ? Diary::NEW_GAME_DUE : Diary::OVER;
    if (diary.chapter == Diary::NEW_GAME_DUE) Insist(hands, LeaveHeirlooms);
}

}  // namespace

// The order is the priority: the first errand that gets something done ends the round, and the
// next round starts again with medals. An interrupted errand gives way to the one after it.
bool RunErrands(Hands& hands) {
    for (const auto errand : {SpendMedals, CareForParty, SpendMoney, SpendWood, Explore, Browse}) {
        try {
            if (errand(hands)) return true;
        } catch (const Interrupted& reason) {
            hands.sitting.Tell(fmt::format("interrupted: {}", reason.what()));
            ReturnToIsland(hands);
        }
    }
    return false;
}

void PlayPlainly(Hands& hands) {
    EnterGame(hands);
    const float bedtime = Months() + MONTHS_OF_A_SITTING;
    for (ReturnToIsland(hands); !IsGameOver(hands) && Months() < bedtime; ReturnToIsland(hands)) {
        if (RunErrands(hands)) continue;
        // A window that opens ends the wait early, and the outer loop then returns to the island.
        for (int i = 0; i < FRAMES_BETWEEN_ERRANDS && IsOnIsland(); i++) hands.Wait();
    }
    if (IsGameOver(hands)) CloseChapter(hands);
    Insist(hands, SaveAndQuit);
}

}  // namespace sorel::game::play
