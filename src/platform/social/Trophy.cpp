/*
 * Records in memory which trophies are unlocked and counts the points they are worth. SetData
 * makes the rows, Unlock stamps a row with the time, and IsUnlock and the point methods read that
 * stamp. A separate array maps slots to the platform's achievement ids. Both the table and this
 * array decide whether there is a platinum trophy, which in turn sets how many ids are valid, so a
 * change to either has the cached answer worked out again.
 */
#include "platform/social/Trophy.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/java/JInteger.h"
#include "base/java/JSystem.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::util {
namespace {

// A table of exactly this many rows counts as one with a platinum trophy, whatever the achievement
// ids say.
constexpr int PLATINUM_ROWS = 19;

Array<int> trophyPoints_ = {3, 6, 18, 36};
std::optional<bool> platinumState_;
std::optional<Array<Trophy::TrophyData>> trophyDatas_;
std::array<std::string, Trophy::SLOTS> STEAM_ACHIEVEMENT_IDS;

// Null when the table hasn't been set, or is shorter.
Ptr<Trophy::TrophyData> FindRow(const char* operation, int trophyId) {
    if (trophyDatas_ && trophyId >= 0 && trophyId < trophyDatas_->Length()) return &(*trophyDatas_)[trophyId];
    Log::Info(fmt::format("Trophy.{}({})    [ERROR]Not Set Data", operation, trophyId));
    return nullptr;
}

}  // namespace

// A line with the id alone leaves the other fields as they were; any longer line must have all
// five.
void Trophy::TrophyData::Load(const std::string& line) {
    enum { ID, GRADE, HIDE, TITLE, EXPLAIN };
    const Array<std::string> fields = StringUtil::Split(line, "\t");
    id_ = JInteger::ParseInt(fields[ID]);
    if (fields.Length() == 1) return;
    grade_ = JInteger::ParseInt(fields[GRADE]);
    hide_ = JInteger::ParseInt(fields[HIDE]) == 1;
    title_ = fields[TITLE];
    explain_ = fields[EXPLAIN];
}

void Trophy::Initialise() { VarnuPlugin::TrophyInitialise(); }
void Trophy::Terminate() { VarnuPlugin::TrophyTerminate(); }

void Trophy::SetData(int trophyMax) {
    // A count below 1 keeps the present table; any other replaces it, and the unlock times go with
    // it.
    if (trophyMax < 1) return;
    trophyDatas_.emplace(trophyMax);
    for (int i = 0; i < trophyMax; i++) (*trophyDatas_)[i].Load(std::to_string(i));
    IsPlatinum(true);
}

const std::optional<Array<Trophy::TrophyData>>& Trophy::GetData() { return trophyDatas_; }

void Trophy::SetPoints(const Array<int>& points) {
    if (points.Length() == TROPHY_GRADE_MAX) {
        trophyPoints_ = points;
    } else {
        Log::Info(fmt::format("Trophy.SetPoints[ERROR]    points.Length = {}(MISMATCH)", points.Length()));
    }
}

bool Trophy::IsEnable() { return Config::IsPS4() || Config::Platform() == Config::x86; }

// With a limit of 6, ids 0 to 5 can be unlocked, however many rows the table has.
int Trophy::LimitNum() { return IsPlatinum(false) ? 128 : Config::IsXbox() ? 100 : 6; }

// The platinum trophy has the first slot, and no achievement of its own.
bool Trophy::IsPlatinum(bool reCheck) {
    if (reCheck || !platinumState_) {
        // For example, an empty slot 0 and an id in slot 1 mean platinum. The answer is kept until
        // a caller asks for a new check.
        platinumState_ =
            (trophyDatas_ && trophyDatas_->Length() == PLATINUM_ROWS) || (!GetAchievementId(0) && GetAchievementId(1));
    }
    return *platinumState_;
}

void Trophy::Unlock(int trophyId, bool checkOnetime) {
    if (trophyId >= LimitNum() || !IsEnable()) return;
    const Ptr<TrophyData> row = FindRow("Unlock", trophyId);
    if (!row) return;
    const bool already = row->getDate_ != -1;
    // Only the first unlock sets the time, so a repeated call keeps the original one. checkOnetime
    // changes nothing but the log line.
    if (!already) row->getDate_ = JSystem::CurrentTimeMillis();
    Log::Info(fmt::format("Trophy.Unlock({}){}", trophyId, checkOnetime && already ? "    ALREADY" : ""));
}

bool Trophy::IsUnlock(int trophyId) {
    // Comes before the platform check, so an id past the limit counts as unlocked everywhere and
    // shouldUnlock never asks for it.
    if (trophyId >= LimitNum()) return true;
    if (!IsEnable()) return false;
    const Ptr<TrophyData> row = FindRow("IsUnlock", trophyId);
    return row && row->getDate_ != -1;
}

// Grades from 0 up wrap round: with the default points grade 2 gives 18, and grade 5 becomes 1 and
// gives 6.
int Trophy::GetGradePoint(int grade) { return trophyPoints_[grade % TROPHY_GRADE_MAX]; }

int Trophy::GetUnlockPoint(int trophyId) {
    if (trophyId >= LimitNum()) return 0;
    const Ptr<TrophyData> row = FindRow("_getUnlockPoint", trophyId);
    return row && row->getDate_ != -1 ? GetGradePoint(row->grade_) : 0;
}

int Trophy::GetUnlockPoint() {
    int total = 0;
    // Rows made by SetData have grade 0, so with the default points two unlocked ones add up to 6.
    for (int id = 0; trophyDatas_ && id < trophyDatas_->Length(); id++) total += GetUnlockPoint(id);
    return total;
}

void Trophy::StartAchievementSystem(const Array<std::string>& achievementIds) {
    // Takes at most SLOTS ids. A shorter array leaves the later slots as they were.
    std::copy_n(achievementIds.begin(), std::min(achievementIds.Length(), SLOTS), STEAM_ACHIEVEMENT_IDS.begin());
    IsPlatinum(true);
}

std::optional<std::string> Trophy::GetAchievementId(int trophyId) {
    if (trophyId < 0 || trophyId >= SLOTS || STEAM_ACHIEVEMENT_IDS[trophyId].empty()) return std::nullopt;
    return STEAM_ACHIEVEMENT_IDS[trophyId];
}

int Trophy::GetAchievementIndex(const std::string& id) {
    for (int slot = 0; slot < SLOTS; slot++) {
        // An empty slot yields no value and so equals no string: a search for "" gives -1. Of
        // duplicates the lowest slot wins.
        if (GetAchievementId(slot) == id) return slot;
    }
    return -1;
}

}  // namespace sorel::varnu::util
