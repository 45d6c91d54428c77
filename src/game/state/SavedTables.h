/*
 * Pairs the block numbers of a saved game with their tables in a single list, which a visitor
 * walks through. PackedGame packs its table blocks this way, so a table that is added here is
 * packed without a change there.
 */
#pragma once

#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Group.h"
#include "game/state/data/Install.h"
#include "game/state/data/Island.h"
#include "game/state/data/Rebuild.h"
#include "game/state/data/Research.h"
#include "game/state/data/SearchEvent.h"
#include "game/state/data/Skill.h"
#include "game/state/data/Survival.h"
#include "game/state/data/Trophy.h"
#include "game/state/events/FixEvent.h"

namespace sorel::game {

// Calls visit(block, table) for each table whose rows have a state in a game, in the order of the record.
template <class Visit>
void ForEachSavedTable(const AppData& apdat, Visit visit) {
    // The tables differ in type, so the visitor has to be generic, such as a lambda with an auto
    // parameter. The block number and not the position in this list decides where PackedGame puts
    // the bytes.
    visit(SAVEB_CHIP_MODEL, apdat.chipModel_);
    visit(SAVEB_SURVIVAL, apdat.survivalList_);
    visit(SAVEB_EVENT, apdat.eventList_);
    visit(SAVEB_COURSE, apdat.courseList_);
    visit(SAVEB_SEARCH_EVENT, apdat.searchEventList_);
    visit(SAVEB_RESEARCH, apdat.researchList_);
    visit(SAVEB_CONSUMABLES, apdat.consList_);
    visit(SAVEB_AREA, apdat.areaList_);
    visit(SAVEB_EQUIP, apdat.equipList_);
    visit(SAVEB_SKILL, apdat.skillList_);
    visit(SAVEB_ISLAND, apdat.islandList_);
    visit(SAVEB_CHAR, apdat.charList_);
    visit(SAVEB_GROUP, apdat.groupList_);
    visit(SAVEB_REBUILD, apdat.rebuildList_);
    visit(SAVEB_ENEMY, apdat.enemyList_);
    visit(SAVEB_TROPHY, apdat.trophyList_);
    visit(SAVEB_INSTALL, apdat.installList_);
}

}  // namespace sorel::game
