/*
 * Reads the courses through an area, keeps whether each is hidden and how often it was cleared,
 * and draws the monsters and finds met on the way. Both draws pick a row evenly and then test its
 * chance, repeating until one passes. The tables are therefore checked when they are read and
 * again before each draw, and a bad one throws a FormatException instead of hanging the game.
 */
#include "game/state/data/Course.h"

#include "game/state/data/Area.h"
#include "game/state/data/RowTools.h"

namespace sorel::game {
namespace {

struct Candidate {
    int group, chance, timeZone;

    // Must agree with the loop in ChoiceEnemyGroupIndex, which also refuses group -1.
    bool IsPossible() const { return group != -1 && chance >= 0; }
};

Vector<Candidate> UsualGroups(const Course& course) {
    Vector<Candidate> groups;
    for (const Array<int>& row : course.battleGroup_)
        groups.Add({row[Course::GROUP_ID], row[Course::GROUP_CHANCE], -1});
    return groups;
}

// Groups and finds are drawn until one passes, which would never end without one that can.
void CheckGroups(const Vector<Candidate>& groups, const std::string& course) {
    for (const Candidate& candidate : groups) {
        if (candidate.IsPossible()) return;
    }
    throw FormatException("the course " + course + " has no group of monsters that can be met");
}

void CheckFinds(const Array<Array<int>>& table, const std::string& course) {
    const auto possible = [](const Array<int>& row) { return row[Course::FIND_CHANCE] >= 0; };
    // An empty table is allowed and means that nothing is found; only one with rows that are all
    // below 0 is refused.
    if (table.empty() || std::ranges::any_of(table, possible)) return;
    throw FormatException("the course " + course + " has a list of finds of which none can be made");
}

}  // namespace

Ref<Course> Course::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Course> row = MakeRef<Course>();
    row->id_ = cells.GetInt();
    row->name_ = cells.GetString();
    row->defHide_ = cells.GetFlag();
    row->attribute_ = cells.GetInt();
    row->searchBackImg_ = cells.GetInt();
    row->searchBackMove_ = cells.GetInt();
    row->searchLength_ = cells.GetInt();
    row->surpriseEnemy_ = cells.GetInt();
    row->eventNum_ = cells.GetIntArray();
    row->eventInterval_ = cells.GetIntArray();
    row->fixEvent_ = cells.GetDoubleArray();
    row->randomEvent_ = cells.GetDoubleArray();
    row->battleBack_ = cells.GetInt();
    row->battleGroup_ = cells.GetDoubleArray();
    row->battleExtGroup_ = cells.GetDoubleArray();
    // The order of this list is the order of the columns in the table.
    for (auto* finds : {&row->getPoint_, &row->getCasket_, &row->getRock_, &row->getWood_, &row->getGrass_}) {
        *finds = cells.GetDoubleArray();
        CheckFinds(*finds, row->name_);
    }
    // Without usual groups there is nothing to check yet, since the extra ones depend on the time
    // of day.
    if (!row->battleGroup_.empty()) CheckGroups(UsualGroups(*row), row->name_);
    // Gives a course a sensible state even before NewGame or Load runs.
    row->hide_ = row->defHide_;
    return row;
}

void Course::NewGame() {
    hide_ = defHide_;
    clearNum_ = 0;
}

void Course::Save(OutputStream& os) const {
    WriteFlag(os, hide_);
    StreamUtil::WriteInt(os, clearNum_);
}

void Course::Load(InputStream& in) {
    hide_ = ReadFlag(in);
    clearNum_ = StreamUtil::ReadInt(in);
}

// The index is no column of the table, and it stays -1 for a course without an area.
Ptr<Area> Course::GetArea() const { return areaIndex_ < 0 ? nullptr : &apdat_->areaList_[areaIndex_]; }

Ref<ResourceManager> Course::LoadResource() const {
    // Numbers are padded to two digits: picture 7 gives img07.inf. Picture and movement are chosen
    // separately.
    const Ref<ResourceManager> strip = MakeRef<ResourceManager>(fmt::format("img{:02}.inf", searchBackImg_),
                                                                fmt::format("seb{:02}.inf", searchBackMove_));
    strip->Load(RS_RESOURCE, RSRES_SEARCH_BACK, 3);
    return strip;
}

std::array<int, 2> Course::ChoiceEnemyGroupIndex() const {
    Vector<Candidate> groups = UsualGroups(*this);
    for (const Array<int>& row : battleExtGroup_) {
        // Extra groups join the usual ones at their time of day and don't replace them, so each
        // one added makes the others rarer.
        if (row[EXT_TIME_ZONE] == apdat_->GetTimeZone())
            groups.Add({row[EXT_GROUP_ID], row[EXT_CHANCE], row[EXT_TIME_ZONE]});
    }
    CheckGroups(groups, name_);
    while (true) {
        const Candidate& drawn = groups[AppData::GetRandInt(groups.Size())];
        // The time is returned with the group, because it tells an extra group from a usual one,
        // which has -1.
        if (PassesChance(drawn.chance) && drawn.group != -1) return {drawn.group, drawn.timeZone};
    }
}

Course::Info Course::GetInfo(const Array<Array<int>>& table) const {
    if (table.empty()) return std::nullopt;
    // The caller may pass any table, not just one that UnPack has checked.
    CheckFinds(table, name_);
    while (true) {
        const Array<int>& drawn = table[AppData::GetRandInt(table.Length())];
        if (PassesChance(drawn[FIND_CHANCE])) return GetInfo(drawn);
    }
}

Course::Info Course::GetInfo(const Array<int>& row) {
    const int kind = row[FIND_KIND];
    // An unknown kind counts as finding nothing, and no other row is drawn for it.
    if (kind < GET_EVENT_TYPE_POINT || kind > GET_EVENT_TYPE_RESEARCH) return std::nullopt;
    // Only points read the low and high columns, so rows of other kinds may end after the value.
    if (kind != GET_EVENT_TYPE_POINT) return Array<int>{kind, row[FIND_VALUE]};
    return Array<int>{kind, row[FIND_VALUE], AppData::GetRand(row[FIND_LOW], row[FIND_HIGH])};
}

}  // namespace sorel::game
