/*
 * Prepares a played island as a quiet place for the hero and the monster and lets time pass there.
 * The constructor clears the five by five cells around the hero's house and puts both into a known
 * state; tests then place buildings by offsets from that house and run steps until something
 * happens. Each method that changes cells also refreshes the player's map info, because lists
 * there are worked out from the cells.
 */
#include "game/island/people/Homestead.h"

#include "game/state/data/Area.h"
#include "game/state/data/Survival.h"

namespace sorel::game {

Homestead::Homestead(const PlayedIsland& island) : RunningGame(island) {
    for (Area& area : State().areaList_) area.hide_ = NO;  // so that the wharf is there
    for (int dy = -2; dy <= 2; dy++) {
        for (int dx = -2; dx <= 2; dx++) {
            MapChip& chip = Cell(dx, dy);
            if (const Ptr<Area> area = chip.GetArea()) area->forceBreak_ = YES;
            // The house at (0, 0) stays, and so does water; the rest turns to grass.
            if ((dx || dy) && !chip.IsWater()) chip.Destruct(Home(), GRASS, true);
        }
    }
    GetPlayer().UpdataMapInfo();
    Hero().DropPlans();
    Hero().ChangeState(Human::STATE_HOME);
    Hero().SetPosition(Cell(0, 0).GetCenter(), Human::DIR_DOWN);
    // Copied from a fresh resident, so that nothing the played island left there remains.
    Hero().workArea_ = Human(Human::TYPE_RESIDENT, 0).workArea_;
    Hero().MoveHPMax();
    Monster().DropPlans();
    Monster().homeX_ = Monster().homeY_ = -1;  // its pen lay under the grass
    Monster().ChangeState(Human::ENEMY_STATE_HOME);
    Monster().SetPosition(Cell(2, -2).GetCenter(), Human::DIR_DOWN);
}

MapChip& Homestead::Cell(int dx, int dy) { return *Home().GetAryMapChip(Hero().homeX_ + dx, Hero().homeY_ + dy, true); }

MapChip& Homestead::Put(int model, int dx, int dy) {
    Cell(dx, dy).Destruct(Home(), model, true);
    GetPlayer().UpdataMapInfo();
    return Cell(dx, dy);
}

MapChip& Homestead::Order(int model, int dx, int dy) {
    // Leaves a building site, where Put gives a finished building.
    Cell(dx, dy).Build(model);
    GetPlayer().UpdataMapInfo();
    return Cell(dx, dy);
}

void Homestead::HouseMonster(int dx, int dy) {
    Monster().MoveInto(Put(PEN, dx, dy));
    Monster().firstGetHouse_ = YES;
    Monster().SetPosition(Cell(dx, dy).GetCenter(), Human::DIR_DOWN);
    Monster().MoveHPMax();
}

void Homestead::PlaceMaster(const MapChip& hall) {
    // The fifth and sixth numbers are the cell of the hall.
    const std::array<int, Player::MASTER_PARAM_END> row = {0, 40, 0, 50, hall.GetAX(), hall.GetAY(), 0};
    GetPlayer().masterList_.Add(MakeRef<Player::Master>(row.begin(), row.end()));
}

Survival& Homestead::FindTool(int kind) {
    Survival& tool = *std::ranges::find(State().survivalList_, kind, &Survival::searchPlace_);
    tool.Find();
    return tool;
}

void Homestead::Live(int steps) {
    for (; steps > 0; steps--) {
        for (const Vector<Ref<Human>>& list : State().humans_) {
            // The size is asked again each time, so someone who joins the end of the list during a
            // step still acts in it.
            for (int i = 0; i < list.Size(); i++) {
                list[i]->Control(i);
                list[i]->Update(i);
                list[i]->RecordPosition();
            }
        }
    }
}

int Homestead::LiveUntil(const std::function<bool()>& done, int mostSteps) {
    // The condition is asked before the first step, so a result of 0 means that it already held.
    for (int steps = 0; steps <= mostSteps; steps++, Live()) {
        if (done()) return steps;
    }
    throw InvalidOperationException("It never happened. The player character runs " +
                                    std::to_string(Hero().script_.HeadCode()) + ", the monster " +
                                    std::to_string(Monster().script_.HeadCode()) + ".");
}

int Homestead::LiveUntilRuns(const Human& human, int code) {
    return LiveUntil([&] { return human.script_.HeadCode() == code; });
}

}  // namespace sorel::game
