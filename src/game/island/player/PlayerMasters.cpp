/*
 * Keeps the player's masters as rows of ints, addressed by column index. A newcomer is turned away
 * when a row with the same model, level, personality and wisdom is already there. Lookups by id
 * and by home cell share one linear search, which gives the first match or null.
 */
#include "game/ids/Events.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "game/state/events/FixEvent.h"

namespace sorel::game {
namespace {

template <class Test>
Ref<Player::Master> FindMaster(const Player& player, Test test) {
    for (const Ref<Player::Master>& master : player.masterList_) {
        if (test(*master)) return master;
    }
    return nullptr;
}

// Takes the lowest id that no row holds, so with 0, 1 and 3 in use it gives 2. When all ids below
// MASTER_MAX_NUM are taken, the list size serves instead.
int GetFreeMasterID(const Player& player) {
    for (int id = 0; id < Player::MASTER_MAX_NUM; id++) {
        if (!player.GetMaster(id)) return id;
    }
    return player.GetMasterSize();
}

}  // namespace

void Player::AddMaster(int id, const std::string& name, int model, int level, int personality, int wisdom) {
    AppData& apdat = AppData::GetInstance();
    const auto isTwin = [&](const Master& other) {
        return other[MASTER_PARAM_MODEL_ID] == model && other[MASTER_PARAM_LV] == level &&
               other[MASTER_PARAM_PERSONALITY] == personality && other[MASTER_PARAM_WISE] == wisdom;
    };
    if (FindMaster(*this, isTwin)) {
        apdat.eventList_[EV_EQUAL_MASTER_PARAM].ExeEvent();
        return;
    }
    apdat.eventList_[EV_IS_MASTER].ExeEvent(name.empty() ? apdat.enemyList_[model].name_ : name);
    // The values must stand in the order of the column indices. The two -1 mean that there is no
    // home cell yet, and an id of -1 asks for a free one.
    const std::array<int, MASTER_PARAM_END> row = {
        model, level, personality, wisdom, -1, -1, id == -1 ? GetFreeMasterID(*this) : id};
    masterList_.Add(MakeRef<Master>(row.begin(), row.end()));
}

Ref<Player::Master> Player::GetMaster(int id) const {
    return FindMaster(*this, [&](const Master& master) { return master[MASTER_ARY_ID] == id; });
}

Ref<Player::Master> Player::GetMaster(int x, int y) const {
    return FindMaster(*this,
                      [&](const Master& master) { return master[MASTER_HOME_X] == x && master[MASTER_HOME_Y] == y; });
}

void Player::RemoveMaster(int id) { masterList_.RemoveElement(GetMaster(id)); }

}  // namespace sorel::game
