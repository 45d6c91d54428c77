// An exploration in the saved game. Commands and effects are kept whole, so it goes on in the middle of anything.
#include "game/battle/exploration/SearchCourse.h"
#include "game/battle/exploration/SearchEffects.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Course.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/SearchEvent.h"
#include "game/state/lib/Lib.h"
#include "game/state/lib/SavedCommands.h"

namespace sorel::game {

namespace {

// Turns a running exploration into a flat stream of numbers and builds it again by reading them
// back in the same order, so a change to Save needs the matching change in Load. Numbers that
// point at rows, animations or places in a list are tested while they are read, and a bad one
// throws a FormatException. The tests build on each other: effects are tested against the events
// read before them, and the script comes last, since it can point into both the events and the
// monsters on the path.
constexpr auto ANIMATION = IsAnimation<&AppData::resBody_>;
constexpr auto GROUP = IsRow<&AppData::groupList_>;
constexpr auto GROUP_OR_NONE = IsRowOrNone<&AppData::groupList_>;
constexpr auto TOOL = IsRow<&AppData::survivalList_>;
constexpr auto TALK = IsRow<&AppData::talkList_>;
constexpr auto EVENT = IsRow<&AppData::eventList_>;
constexpr auto PURSE = IsWithin<Player::FOOD, Player::END - 1>;
constexpr auto FIND = IsWithin<Course::GET_EVENT_TYPE_POINT, Course::GET_EVENT_TYPE_RESEARCH>;

// The checks stand in the order of the arguments after the code, so they must follow the positions
// that the handlers use. SCR_USE_ITEM, for example, has its tool in command[1], which must be a
// row of survivalList_, and its number of uses in command[2], which may be anything. ANY also
// stands where a plain row check can't decide, as for the place in SCR_DASH_BATTLE, which
// CheckScript tests afterwards.
const CommandFormat COMMANDS[] = {
    {SearchCourse::SCR_EMOTION, {ANY}},
    {SearchCourse::SCR_WAIT, {ANY}},
    {SearchCourse::SCR_SEARCH_BATTLE, {ANY, GROUP, ANY, ANY}},
    {SearchCourse::SCR_ANIME, {ANIMATION, ANY}},
    {SearchCourse::SCR_CHECK_TERM},
    {SearchCourse::SCR_SEARCH_END},
    {SearchCourse::SCR_EVENT_END},
    {SearchCourse::SCR_DESTRUCT_OBJ, {ANY, ANIMATION, ANY, ANY, FIND, ANY, ANY}},
    {SearchCourse::SCR_GET_POINT, {ANY, PURSE, ANY}},
    {SearchCourse::SCR_SHOVEL, {ANY, ANY, GROUP_OR_NONE}},
    {SearchCourse::SCR_OPEN_CASKET, {ANY, ANY, FIND, ANY, GROUP, ANY, ANY}},
    {SearchCourse::SCR_CALL_EVENT, {EVENT}},
    {SearchCourse::SCR_TALK_CHAR, {TALK, IsRow<&AppData::charList_>}},
    {SearchCourse::SCR_TALK_ENEMY, {TALK, IsRow<&AppData::enemyList_>}},
    {SearchCourse::SCR_FLYING_ObJ, {ANY, ANY, ANY, ANY}},
    {SearchCourse::SCR_DASH_BATTLE, {ANY, GROUP, ANY, ANY}},
    {SearchCourse::SCR_DINNER, {ANY}},
    {SearchCourse::SCR_SUSPEND},
    {SearchCourse::SCR_BATTLE, {GROUP, ANY, ANY}},
    {SearchCourse::SCR_CHAR_FREE},
    {SearchCourse::SCR_SLEEP, {ANY, ANY, ANY}},
    {SearchCourse::SCR_USE_ITEM, {TOOL, ANY}},
    {SearchCourse::SCR_NORMAL_BATTLE, {ANY, ANY, GROUP, ANY}},
    {SearchCourse::SCR_EVENT_ALL_CLEAR, {ANY, ANY, ANY}},
    {SearchCourse::SCR_IGNORE, {ANY, ANY, ANY, ANY, ANY}},
    {SearchCourse::SCR_DETOUR, {ANY, ANY, ANY, ANY, ANY, ANY}},
    {SearchCourse::SCR_GROW, {ANY, ANY, ANY, ANY}},
    {SearchCourse::SCR_TALK, {TALK}},
    {SearchCourse::SCR_ADD_RESERVE_CASKET, {FIND, ANY}},
    {SearchCourse::SCR_ADD_EXENUM},
    {SearchCourse::SCR_RESCUE_EVENT, {EVENT, ANY}},
    {SearchCourse::SCR_CHECK_GROW, {ANY}},
};

// The size goes first, because ReadList has no other way to know where the list ends.
template <class T, class Write>
void WriteList(OutputStream& os, const Vector<T>& list, Write write) {
    StreamUtil::WriteInt(os, list.Size());
    for (const T& item : list) write(os, item);
}

// The element type is whatever the reader returns, so ReadDashEnemy gives a Vector of Array<int>
// and ReadEvent a Vector of events. A count of zero reads nothing more and gives an empty list.
template <class Read>
auto ReadList(InputStream& is, Read read) {
    Vector<decltype(read(is))> list;
    for (int left = Lib::ReadCount(is); left > 0; left--) list.Add(read(is));
    return list;
}

// What is drawn in every frame is checked here: a failure there would come again and again.
void Require(bool sound, const char* what) {
    // The name is put into the message, so "effect" gives "The saved exploration has a damaged
    // effect."
    if (!sound) throw FormatException(fmt::format("The saved exploration has a damaged {}.", what));
}

bool IsWholeObject(const Array<int>& object) {
    // The length is tested before the fields are read by their index. A longer array is accepted.
    if (object.Length() < SearchEvent::OBJ_END) return false;
    const AppData& apdat = AppData::GetInstance();
    switch (object[SearchEvent::OBJ_TYPE]) {
        case SearchEvent::SHOW_ENEMY:
            return apdat.enemyList_.Has(object[SearchEvent::OBJ_INDEX]);
        case SearchEvent::SHOW_CAUGHT:
        case SearchEvent::SHOW_CHARACTER:
            return apdat.charList_.Has(object[SearchEvent::OBJ_INDEX]);
        // The other types pass with whatever stands in OBJ_INDEX, as it isn't looked up here.
        default:
            return true;
    }
}

SearchCourse::Objects ReadObjects(InputStream& is) {
    SearchCourse::Objects objects = Lib::ReadIntDoubleArray(is);
    for (const Array<int>& object : objects) Require(IsWholeObject(object), "object");
    return objects;
}

void WriteEvent(OutputStream& os, const SearchCourse::Event& event) {
    StreamUtil::WriteInt(os, event.index);
    Lib::WriteIntDoubleArray(os, event.objects);
}

// The row is tested before the objects are read, so a wrong number is reported as a damaged event
// and not as a damaged object.
SearchCourse::Event ReadEvent(InputStream& is) {
    const int index = StreamUtil::ReadInt(is);
    Require(AppData::GetInstance().searchEventList_.Has(index), "event");
    return {index, ReadObjects(is)};
}

bool IsAnimation(const ResourceManager& package, int seb) {
    // Being in range isn't enough, since a slot of the package can be empty.
    return AppData::CheckLength(package.seb, seb) && package.seb[seb];
}

// The rows, animations and objects that it names are there.
bool CanShowEffect(const SearchCourse& run, const Array<int>& effect) {
    using namespace search;
    const AppData& apdat = AppData::GetInstance();
    // The fields are read without a test of the length, so IsWholeEffect must have accepted the
    // array first.
    switch (effect[EFFECT_KIND]) {
        case SearchCourse::EFF_TYPE_APPER_SMOKE_ENEMY:
            return apdat.enemyList_.Has(effect[SmokeEnemy::ENEMY]);
        case SearchCourse::EFF_TYPE_APPER_ENEMY:
            return apdat.enemyList_.Has(effect[LeapingEnemy::ENEMY]);
        case SearchCourse::EFF_TYPE_EFFECT:
            return IsAnimation(*apdat.resEffect_, effect[Animation::SEB]);
        case SearchCourse::EFF_TYPE_POP_EVENT_OBJ: {
            const int event = effect[FlyingObject::EVENT];
            // The effect names its event by its place in event_, not by its row, so the events of
            // the run must be loaded by now. The range is tested before the place is used to reach
            // the objects.
            return event >= 0 && event < run.event_.Size() &&
                   AppData::CheckLength(run.event_[event].objects, effect[FlyingObject::OBJECT]);
        }
        case SearchCourse::EFF_TYPE_OPEN_CASKET:
            // A find of points has an amount as well. AMOUNT is an index, so the array must be
            // longer than it, not just as long.
            if (effect[OpenedCasket::KIND] == Course::GET_EVENT_TYPE_POINT)
                return effect.Length() > OpenedCasket::AMOUNT;
            // VALUE is a row of groupList_ for an enemy in the casket. With other finds it isn't
            // looked up.
            return effect[OpenedCasket::KIND] != Course::GET_EVENT_TYPE_ENEMY ||
                   apdat.groupList_.Has(effect[OpenedCasket::VALUE]);
        default:
            return true;
    }
}

Array<int> ReadEffect(InputStream& is, const SearchCourse& run) {
    Array<int> effect = Lib::ReadIntArray(is);
    // The order matters: && keeps CanShowEffect from indexing an array that is too short.
    Require(search::IsWholeEffect(effect) && CanShowEffect(run, effect), "effect");
    return effect;
}

Array<int> ReadDashEnemy(InputStream& is) {
    Array<int> dash = Lib::ReadIntArray(is);
    // As with the objects, the length comes first, so that reading DASH_INDEX stays inside the
    // array.
    Require(dash.Length() >= SearchCourse::DASH_END &&
                AppData::GetInstance().groupList_.Has(dash[SearchCourse::DASH_INDEX]),
            "monster");
    return dash;
}

// Some commands name a monster on the path, or an object of the current event, by its place.
void CheckScript(const SearchCourse& run) {
    // This goes first, because the loop below reads command[1] of the two special commands without
    // testing their length.
    CheckCommands(run.script_, COMMANDS, "an exploration");
    for (int i = 0; i < run.script_.Size(); i++) {
        const Command& command = run.script_[i];
        // The list is a parameter of any type, as the monsters and the objects are kept in
        // different containers.
        const auto names = [&](const auto& list) { return AppData::CheckLength(list, command[1]); };
        if (command[0] == SearchCourse::SCR_DASH_BATTLE) Require(names(run.dashEnemy_), "command");
        // Execute lets the object fly out of event 0, so the place is tested against that event.
        // HasEvents stands in front to keep event_[0] from being read in an empty list.
        if (command[0] == SearchCourse::SCR_FLYING_ObJ)
            Require(run.HasEvents() && names(run.event_[0].objects), "command");
    }
}

// NO_SEB passes only where an animation is optional, as for the one laid over the walker. The
// walker's own animation must exist.
int ReadAnimation(InputStream& is, bool optional) {
    const int seb = StreamUtil::ReadInt(is);
    Require((optional && seb == SearchCourse::NO_SEB) || IsAnimation(*AppData::GetInstance().resBody_, seb),
            "animation");
    return seb;
}

}  // namespace

// The course is written as its id alone, and Load takes the row from AppData again. The open
// question in dialog_ is not written, which CheckGrow is prepared for.
void SearchCourse::Save(OutputStream& os) const {
    StreamUtil::WriteInt(os, course_->id_);
    WriteFlag(os, active_);
    WriteList(os, event_, WriteEvent);
    StreamUtil::WriteFloat(os, playerPosX_);
    StreamUtil::WriteFloat(os, playerPosY_);
    // Load reads these five one by one, so the order inside the braces is part of the format. The
    // insert position comes before the script it belongs to.
    for (const int value : {playerHungry_, processStep_, openFrame_, openHeight_, script_.insertScriptIndex_}) {
        StreamUtil::WriteInt(os, value);
    }
    script_.Save(os);
    WriteList(os, effect_, Lib::WriteIntArray);
    for (const int value : {playerSeb_, playerFrame_, playerOverwriteSeb_}) StreamUtil::WriteInt(os, value);
    Lib::WriteArray(os, casketInfo_);
    WriteList(os, dashEnemy_, Lib::WriteIntArray);
    StreamUtil::WriteInt(os, dashEnemyWait_);
    WriteList(os, dummyEvObj_, Lib::WriteIntDoubleArray);
    WriteFlag(os, clearFlag_);
    WriteFlag(os, forceEnd_);
    WriteList(os, achievePoint_, [](OutputStream& out, int type) { StreamUtil::WriteInt(out, type); });
    WriteFlag(os, courseClear_);
    WriteFlag(os, perfect_);
}

// A failed check throws before the run is returned, so the caller never gets a half-filled
// exploration.
Ref<SearchCourse> SearchCourse::Load(InputStream& is) {
    const int course = StreamUtil::ReadInt(is);
    // The number must be tested first, as the run is made from the course's row.
    Require(AppData::GetInstance().courseList_.Has(course), "course");
    const Ref<SearchCourse> run = MakeRef<SearchCourse>(AppData::GetInstance().courseList_.Share(course));
    run->active_ = ReadFlag(is);
    run->event_ = ReadList(is, ReadEvent);
    run->playerPosX_ = Lib::ReadFloat(is);
    run->playerPosY_ = Lib::ReadFloat(is);
    run->playerHungry_ = StreamUtil::ReadInt(is);
    run->processStep_ = ReadIndex(is, STEP_END, "step of the exploration");
    run->openFrame_ = StreamUtil::ReadInt(is);
    run->openHeight_ = StreamUtil::ReadInt(is);
    run->script_.insertScriptIndex_ = StreamUtil::ReadInt(is);
    run->script_.Load(is);
    // The reader captures the run because an effect can point into event_, which is why the events
    // are read earlier.
    run->effect_ = ReadList(is, [&](InputStream& in) { return ReadEffect(in, *run); });
    run->playerSeb_ = ReadAnimation(is, false);
    run->playerFrame_ = StreamUtil::ReadInt(is);
    run->playerOverwriteSeb_ = ReadAnimation(is, true);
    run->casketInfo_ = Lib::ReadArray<Course::Info>(is);
    run->dashEnemy_ = ReadList(is, ReadDashEnemy);
    run->dashEnemyWait_ = StreamUtil::ReadInt(is);
    // Objects already left behind pass the same test as those of the events still to come.
    run->dummyEvObj_ = ReadList(is, ReadObjects);
    run->clearFlag_ = ReadFlag(is);
    run->forceEnd_ = ReadFlag(is);
    run->achievePoint_ = ReadList(is, [](InputStream& in) { return StreamUtil::ReadInt(in); });
    run->courseClear_ = ReadFlag(is);
    run->perfect_ = ReadFlag(is);
    // It can't move up: it needs the script, event_ and dashEnemy_ in place.
    CheckScript(*run);
    return run;
}

}  // namespace sorel::game
