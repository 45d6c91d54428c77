/*
 * Sends the party to an area or to another island, or calls it home, with the keys a player would
 * press. SetOut and GoHome both start from OpenArea, which shows the right map and opens the
 * area's page. SetOut then presses until the player's state changes, while Sail and GoHome follow
 * a fixed sequence.
 */
#include "game/autoplay/Travel.h"

#include "game/autoplay/Pointing.h"
#include "game/subscreens/exploration/AreaSelect.h"
#include "game/subscreens/islands/IslandInfo.h"

namespace sorel::game::play {
namespace {

constexpr int ANSWER_GO_HOME = 1;

Ref<SubForm> OpenArea(Hands& hands, const Area& area) {
    ShowMap(hands, Me().IsCharSearchMap() ? Player::MAP_TYPE_SEARCH : Player::MAP_TYPE_HOME);
    const Ref<MapChip> cell = Me().GetCurrentMap()->GetAreaParent(&area, false);
    if (!cell) throw Interrupted("the area isn't on this map");
    return OpenCell(hands, *cell, SubForm::TYPE_AREA_SELECT);
}

}  // namespace

// The first button of its questions resumes a run that was broken off, or gives up that one's caskets.
void SetOut(Hands& hands, const Area& area, int course) {
    constexpr int MOST_KEYS = 200;
    const Ref<SubForm> page = OpenArea(hands, area);
    const AreaSelect screen{*page};
    // Answers count as keys too. The pass that finds 200 of them spent throws, so the loop can't
    // go on for good.
    for (int keys = 0; Me().state_ == Player::STATE_NORMAL; keys++) {
        if (keys == MOST_KEYS || IsOnIsland() || page->dialogExchangeMoney_)
            throw Interrupted("the party doesn't leave");
        if (TopType() == SubForm::TYPE_DIALOG) {
            AnswerDialog(hands, SubForm::RESULT_YES);
        } else if (Top() != page) {
            Answer(hands);
        } else {
            // Down is pressed only while the course step shows another course than the wanted one.
            hands.Press(screen.step == AreaSelect::STEP_COURSE && screen.course != course ? Keys::Down : Keys::Select);
        }
    }
}

void Sail(Hands& hands, const Island& island) {
    const Ref<SubForm> page = OpenIsland(hands, island);
    // Where investing is possible, Select needs one Right before it.
    if (IslandInfo(*page).CanInvest()) hands.Press(Keys::Right);
    hands.Press(Keys::Select);
    AnswerDialog(hands, SubForm::RESULT_YES);
    hands.Wait(2);
    ReturnToIsland(hands);
}

void GoHome(Hands& hands) {
    OpenArea(hands, World().areaList_[Me().GetSearchIsland()->area_[0]]);
    hands.Press(Keys::Left);
    hands.Press(Keys::Select);
    AnswerDialog(hands, ANSWER_GO_HOME);
}

}  // namespace sorel::game::play
