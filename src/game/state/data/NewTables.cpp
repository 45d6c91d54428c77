/*
 * Reads all the data tables from the archive and later exchanges them for those in use.
 * ReadSkillEffects and ReadTables parse into new tables and leave the game's data alone; Keep
 * stores each finished table in moves_ as a pending assignment. PutInPlace then carries the
 * assignments out and rebuilds what is derived from several tables at once. If a read throws, the
 * old tables are still whole, as long as PutInPlace isn't called.
 */
#include "game/state/data/NewTables.h"

#include "base/util/StringUtil.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Client.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Group.h"
#include "game/state/data/Harvest.h"
#include "game/state/data/Install.h"
#include "game/state/data/Island.h"
#include "game/state/data/Lineup.h"
#include "game/state/data/Motion.h"
#include "game/state/data/News.h"
#include "game/state/data/Rebuild.h"
#include "game/state/data/Research.h"
#include "game/state/data/SearchEvent.h"
#include "game/state/data/Skill.h"
#include "game/state/data/SkillEffect.h"
#include "game/state/data/SkillGroup.h"
#include "game/state/data/Stage.h"
#include "game/state/data/Survival.h"
#include "game/state/data/TableReader.h"
#include "game/state/data/Talk.h"
#include "game/state/data/Trophy.h"
#include "game/state/data/VehicleModel.h"
#include "game/state/data/WorldChipModel.h"
#include "game/state/events/FixEvent.h"
#include "storage/JarInflater.h"

namespace sorel::game {
namespace {

constexpr int TABLE_FILES = 30;  // the lines of scr.inf
constexpr int UNUSED_HELP_PAGE = 35;

// A message takes one line in the file, so a tab marks each of its line breaks.
Array<std::string> EventMessages(const TableReader& file) {
    Array<std::string> messages = file.Lines();
    for (std::string& message : messages) message = StringUtil::Replace(message, "\t", "\n");
    return messages;
}

// The help and the notes are one line each, in which ";" stands for a comma.
std::string OneLineText(const TableReader& file) {
    return StringUtil::Replace(StringUtil::Replace(file.FirstLine(), "\t", "\n"), ";", ",");
}

// Tabs separate the pages. Piece 35, counted from 0, is left out, so piece 36 becomes page 35 and
// all later ones move down by one.
Array<std::string> HelpPages(const TableReader& file) {
    const Array<std::string> pieces = StringUtil::Split(OneLineText(file), "\n", true);
    Vector<std::string> pages;
    for (int i = 0; i < pieces.Length(); i++) {
        if (i != UNUSED_HELP_PAGE) pages.Add(pieces[i]);
    }
    return pages.ToArray();
}

// Gives courses and areas their way back to what contains them. A course gets its area's id, but
// an area gets its island's position in the list, not an id. Ids without a row are skipped.
void Link(const Table<Island>& islands, const Table<Area>& areas, const Table<Course>& courses) {
    for (const Area& area : areas) {
        for (const int id : area.course_) {
            if (const Ptr<Course> course = courses.Find(id)) course->areaIndex_ = area.id_;
        }
    }
    for (int i = 0; i < islands.Length(); i++) {
        for (const int id : islands[i].area_) {
            if (const Ptr<Area> area = areas.Find(id)) area->islandIndex_ = i;
        }
    }
}

}  // namespace

// The closure owns the new value but holds only a reference to the place, so the place must still
// exist when PutInPlace runs. Both arguments must have the same type T.
template <class T>
void NewTables::Keep(T& place, T value) {
    moves_.push_back([&place, value = std::move(value)]() mutable { place = std::move(value); });
}

// Here list.inf names one file for each effect, and each whole file becomes a single row.
void NewTables::ReadSkillEffects(JarInflater& archive) {
    const TableReader list(archive, "list.inf");
    Table<SkillEffect> effects("of skill effects");
    for (const std::string& file : list.Lines()) effects.Add(TableReader(archive, file).AsOneRow<SkillEffect>());
    Keep(game_.skillEffectList_, std::move(effects));
}

// The order of the statements below is the file format: each takes the next name from scr.inf,
// whatever that file is called. Moving a statement makes a table read another's file.
void NewTables::ReadTables(JarInflater& archive, const std::function<void()>& progress) {
    const Array<std::string> files = TableReader(archive, "scr.inf").Lines();
    // The calls below take exactly 30 names, files[0] to files[29], without checking again.
    // Further lines in scr.inf are ignored.
    if (files.Length() < TABLE_FILES) {
        throw FormatException(fmt::format("scr.inf names {} tables instead of {}.", files.Length(), TABLE_FILES));
    }
    int line = 0;
    const auto next = [&] { return TableReader(archive, files[line++]); };
    // PROGRESS_STEPS equals the number of calls to this, 20. Whoever changes a next() to a
    // counted(), or back, must change that number too.
    const auto counted = [&] {  // a step of the bar
        progress();
        return next();
    };

    Keep(game_.chipModel_, next().ById<ChipModel>());
    Keep(game_.vehicleList_, counted().ById<VehicleModel>());
    Keep(game_.charList_, counted().ById<Character>());
    Keep(game_.survivalList_, counted().ById<Survival>());
    Keep(game_.enemyList_, counted().ById<Enemy>());
    Keep(game_.stageList_, counted().InOrder<Stage>());
    Keep(game_.groupList_, counted().InOrder<Group>());
    Keep(game_.courseList_, counted().ById<Course>());
    Keep(game_.motionList_, counted().InOrder<Motion>());
    Keep(game_.islandList_, counted().InOrder<Island>());
    Keep(game_.worldChipModelList_, counted().InOrder<WorldChipModel>());
    Keep(game_.talkList_, counted().InOrder<Talk>());
    Keep(game_.eventList_, counted().ById<FixEvent>());
    Keep(AppData::eventMsgs_, EventMessages(counted()));
    Keep(game_.newsList_, next().InOrder<News>());
    Keep(game_.searchEventList_, next().ById<SearchEvent>());
    Keep(game_.skillList_, next().InOrder<Skill>());
    Keep(game_.researchList_, counted().InOrder<Research>());
    Keep(game_.consList_, counted().InOrder<Consumables>());
    Keep(game_.areaList_, counted().ById<Area>());
    Keep(game_.clientList_, counted().InOrder<Client>());
    Keep(game_.equipList_, counted().InOrder<Equip>());
    Keep(game_.skillGroup_, counted().InOrder<SkillGroup>());
    Keep(game_.helpText_, HelpPages(counted()));
    Keep(game_.occupationList_, next().Lines());
    Keep(game_.rebuildList_, next().InOrder<Rebuild>());
    Keep(game_.harvestList_, next().InOrder<Harvest>());
    Keep(game_.trophyList_, next().InOrder<Trophy>());
    Keep(game_.lineupList_, next().InOrder<Lineup>());
    // OneLineText has already made commas of the semicolons, so the text is cut at both: "a;b,c"
    // gives three notes.
    Keep(game_.notesList_, StringUtil::Split(OneLineText(next()), ",", true));
    // This file has a fixed name and takes no line of scr.inf.
    Keep(game_.installList_, TableReader(archive, "install.txt").InOrder<Install>());
}

void NewTables::PutInPlace() {
    // The exchange empties moves_ before the first move runs, so a second call wouldn't put
    // moved-from tables in place.
    for (const std::function<void()>& move : std::exchange(moves_, {})) move();
    // Must follow the moves: it writes into the rows now in use, and the new rows have no links
    // yet.
    Link(game_.islandList_, game_.areaList_, game_.courseList_);
    // SEA_INDEX lives outside the tables and must follow them. If several models are sea, the last
    // one counts.
    for (const ChipModel& model : game_.chipModel_) {
        if (model.CheckOriginalType(ChipModel::TYPE_SEA)) ChipModel::SEA_INDEX = model.id_;
    }
}

}  // namespace sorel::game
