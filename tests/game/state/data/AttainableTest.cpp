// What players seldom come to can be had, with nothing but what the island's own buildings give.
#include "game/RunningGame.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Rebuild.h"
#include "game/state/data/Trophy.h"

namespace sorel::game {
namespace {

constexpr int WELL = 34, DYNAMO = 39, FOUNTAIN = 41, FLOWERS = 69, LOOKOUT = 87;
constexpr int PICTURE_POSTCARD = 26;

// Sets up buildings on an island whose areas are all open. The tests lay out a site and its
// neighbours by hand, have the map work out its values with ColParam, and then ask the game's own
// check.
class Town : public testing::Test {
protected:
    // The middle of open land, with room for two rings of neighbours.
    Ref<MapChip> FindSite() {
        for (const Ref<MapChip>& chip : map_.GetOpenChips()) {
            // Two rings are a square of 5 by 5, so the 24 neighbours and the site itself make 25.
            // At the edge of the map or of an open area the count is lower, and the cell is passed
            // over.
            if (CountRoom(*chip) == 25) return chip;
        }
        throw InvalidOperationException("The island has no open square.");
    }

    void Build(MapChip& site, int model) {
        site.Destruct(map_, model, true);
        site.building_->build_ = NO;
    }

    // The cells of the square around the site, row by row and without the site itself. Cells that
    // are off the map, closed or without a building are left out, so a radius of 1 gives at most
    // 8, 2 at most 24 and 3 at most 48.
    std::vector<Ref<MapChip>> Around(const MapChip& site, int radius) {
        std::vector<Ref<MapChip>> cells;
        for (int y = -radius; y <= radius; y++) {
            for (int x = -radius; x <= radius; x++) {
                const Ref<MapChip>& cell = map_.GetAryMapChip(site.GetAX() + x, site.GetAY() + y, true);
                if ((x != 0 || y != 0) && cell && cell->building_ && !cell->IsAreaClosed()) cells.push_back(cell);
            }
        }
        return cells;
    }

    // Of the fixtures that a player would try, until the values suffice.
    void Furnish(const MapChip& site, const Array<int>& wanted) {
        for (const Ref<MapChip>& cell : Around(site, 2)) {
            // Only flowers are replaced, so the neighbours that the recipe asks for stay where
            // they are.
            if (cell->GetModelID() != FLOWERS) continue;
            // A recipe may list fewer values than there are, and those behind its end are not
            // asked for.
            const auto lacks = [&](int param) {
                return param < wanted.Length() && site.building_->GetParam(param) < wanted[param];
            };
            // The first value that is short decides. If both energy and sights are lacking, a
            // dynamo comes first, and a fountain follows only when the energy suffices.
            const int model = lacks(ChipModel::PARAM_ENERGY)         ? DYNAMO
                              : lacks(ChipModel::PARAM_AT_HOME)      ? WELL
                              : lacks(ChipModel::PARAM_CIVILIZATION) ? FOUNTAIN
                              : lacks(ChipModel::PARAM_SEE)          ? FOUNTAIN
                                                                     : -1;
            if (model == -1) return;
            Build(*cell, model);
            // The values must be worked out after each fixture, or the next round would still see
            // the old lack and build too much.
            map_.ColParam(false);
        }
    }

    void Settle(MapChip& house, const Array<int>& wanted) {
        // No entry means that the recipe asks for no dweller.
        if (wanted.empty()) return;
        Player& player = game_.GetPlayer();
        const int kind = wanted[Rebuild::WORKER_KIND];
        const bool isMonster = kind == Rebuild::USE_ENEMY || kind == Rebuild::USE_ENEMY_ALL;
        if (isMonster) {
            // When any monster will do, the first row of the table is taken.
            const int id = kind == Rebuild::USE_ENEMY ? wanted[Rebuild::WORKER_ID] : 0;
            const Ref<Enemy> monster = state_.enemyList_[id].GetInitEnemy(1);
            player.AddEnemyBox(monster);
            player.AddMapEnemy(monster);
        } else {
            const auto person = std::ranges::find_if(state_.charList_, [&](const Character& character) {
                return kind == Rebuild::USE_RESIDENT_ALL || character.occupationID_ == wanted[Rebuild::WORKER_ID];
            });
            player.AddMapResident((*person).id_);
        }
        // The newcomer was added just above and so stands last in the list of its kind.
        Human& dweller = *state_.humans_[isMonster ? HUMAN_ENEMY : HUMAN_RESIDENT].LastElement();
        dweller.MoveInto(house);
        dweller.firstGetHouse_ = YES;
    }

    // The two references below are taken from this game, so it must stay the first member.
    RunningGame game_{PlayedIsland{.allAreasOpen = true}};
    AppData& state_ = game_.State();
    Map& map_ = *game_.GetPlayer().GetHomeMap();

private:
    int CountRoom(const MapChip& site) {
        int count = 0;
        for (const Ref<MapChip>& cell : Around(site, 2)) count += cell->CheckBuild(&state_.chipModel_[FLOWERS]);
        return count + site.CheckBuild(&state_.chipModel_[FLOWERS]);
    }
};

TEST_F(Town, EveryRebuildIsFoundBesideTheRightNeighbours) {
    const Ref<MapChip> site = FindSite();
    for (Rebuild& recipe : state_.rebuildList_) {
        // Flowers all around clear away what the recipe before it needed, so each recipe must
        // succeed by its own neighbours.
        for (const Ref<MapChip>& cell : Around(*site, 2)) Build(*cell, FLOWERS);
        Build(*site, recipe.srcChip_);
        Settle(*site, recipe.useChar_);
        const std::vector<Ref<MapChip>> beside = Around(*site, 1);
        size_t taken = 0;
        // Required neighbours take the cells of the inner ring in order, and what is left of both
        // rings is free for fixtures.
        for (const int neighbour : recipe.requireChips_) Build(*beside[taken++], neighbour);
        // Furnish compares the site's values at once, so they must already count the neighbours.
        map_.ColParam(false);
        Furnish(*site, recipe.requirePoint_);
        map_.RebuildCheck(*site, false);
        EXPECT_EQ(site->building_->rebuild_, YES) << state_.chipModel_[recipe.dstChip_].name_;
        EXPECT_EQ(recipe.find_, YES) << state_.chipModel_[recipe.dstChip_].name_;
    }
}

TEST_F(Town, FountainsMakeAPicturePostcard) {
    Trophy& postcard = state_.trophyList_[PICTURE_POSTCARD];
    const Ref<MapChip> site = FindSite();
    Build(*site, LOOKOUT);
    // The lookout alone must not be enough, or the fountains would prove nothing.
    EXPECT_FALSE(postcard.CheckTerm());
    for (const Ref<MapChip>& cell : Around(*site, 3)) Build(*cell, FOUNTAIN);
    map_.ColParam(false);
    EXPECT_TRUE(postcard.CheckTerm());
}

}  // namespace
}  // namespace sorel::game
