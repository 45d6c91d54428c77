#include "game/autoplay/Moments.h"

#include "game/autoplay/SavedGames.h"
#include "game/autoplay/Sight.h"
#include "game/battle/BattleForm.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/island/people/Human.h"
#include "game/screens/shell/FormManager.h"

namespace sorel::game::play {
namespace {

constexpr int SECONDS_BETWEEN = 4 * TIME_HOUR + 1234;  // never at the same time of day
constexpr int SECONDS_TO_WAIT = 4 * TIME_HOUR;         // for the kind whose turn it is

struct Kind {
    const char* name;
    bool (*holds)();
};

bool IsAnyGuestQueueing() {
    return Any(World().humans_[HUMAN_GUEST], [](const Ref<Human>& guest) { return guest->visitQueueIndex_ >= 0; });
}

// The rare ones first.
const Kind KINDS[] = {
    {"battle", [] { return Me().frmBattle_ != nullptr; }},
    {"voyage", [] { return Me().IsSailing(); }},
    {"talk", [] { return !IsOnIsland(); }},
    {"run", [] { return Me().searchCourse_ != nullptr; }},
    {"queue", IsAnyGuestQueueing},
    {"day", [] { return true; }},
};
constexpr int KIND_COUNT = std::size(KINDS);

// The game saves from the island's menu, and by itself at the end of a step, even of one that has opened a window.
bool CanSave(bool wasOnIsland) {
    if (FormManager::GetInstance().GetDownForm() != World().frmGame_ || !IslandScreen().init_) return false;
    if (IslandScreen().fadeType_ != GameForm::FADE_NONE || IslandScreen().IsBuildState()) return false;
    if (IsOnIsland()) return wasOnIsland;
    return wasOnIsland && TopType() != SubForm::TYPE_MAIN_MENU && !Me().searchCourse_ && !Me().frmBattle_;
}

}  // namespace

void Moments::Look(const std::string& folder) {
    const bool wasOnIsland = std::exchange(wasOnIsland_, IsOnIsland());
    if (!HasGame()) return;
    if (due_ < 0) due_ = Seconds() + SECONDS_BETWEEN;
    if (Seconds() < due_ || !CanSave(wasOnIsland)) return;
    const bool waited = Seconds() > due_ + SECONDS_TO_WAIT;
    const int kind = waited ? FindRow(KINDS, [](const Kind& any) { return any.holds(); }) : kind_;
    if (!KINDS[kind].holds()) return;
    World().SaveGame(false);
    CopyDevice(fmt::format("{}/{:06.3f}-{}", folder, Months(), KINDS[kind].name));
    kind_ = (kind_ + 1) % (KIND_COUNT - 1);
    due_ = Seconds() + SECONDS_BETWEEN;
}

}  // namespace sorel::game::play
