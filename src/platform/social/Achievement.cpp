/*
 * Keeps the table of achievements and sends progress on them to the platform through VarnuPlugin.
 * SetData must come first: without a table GetKey finds no key and Unlock returns without sending.
 * The completion time in each entry lets Unlock hold back repeats during a run.
 */
#include "platform/social/Achievement.h"

#include <algorithm>
#include <vector>

#include "base/java/JInteger.h"
#include "base/java/JSystem.h"
#include "base/util/StringUtil.h"
#include "platform/bridge/VarnuPlugin.h"
#include "platform/social/KeyTable.h"

namespace sorel::varnu::system::social {
namespace {

constexpr int COMPLETE = 100;

std::optional<Array<Achievement::AchievementData>> achievementDatas_;

}  // namespace

void Achievement::SetData(const Array<std::string>& rows) {
    enum { ID, KEY };
    Array<AchievementData> table(rows.Length());
    for (int i = 0; i < rows.Length(); i++) {
        const Array<std::string> pieces = StringUtil::Split(rows[i], "\t");
        // A row "7\tabc" gives the id 7 and the key "abc". The new table replaces the old one
        // whole, so the completion times start again at -1.
        table[i].id_ = JInteger::ParseInt(pieces[ID]);
        table[i].key_ = pieces[KEY];
    }
    achievementDatas_ = std::move(table);
}

const std::optional<Array<Achievement::AchievementData>>& Achievement::GetData() { return achievementDatas_; }

std::string Achievement::GetKey(int achievementId) {
    const Ptr<AchievementData> entry = FindEntry("Achievement", achievementDatas_, achievementId);
    return entry ? entry->key_ : std::string();
}

bool Achievement::IsLogin() { return VarnuPlugin::IsAuthenticateNativeUser(); }
void Achievement::Show() { VarnuPlugin::AchievementShow(); }
void Achievement::LoadAll() { VarnuPlugin::AchievementLoad(); }

void Achievement::ResetAll() {
    if (achievementDatas_) {
        // Forgets the completions, so that Unlock with checkOnetime sends them again after the
        // reset.
        for (AchievementData& entry : *achievementDatas_) entry.getDate_ = -1;
    }
    VarnuPlugin::AchievementResetAll();
}

void Achievement::Unlock(int achievementId, int progress, bool checkOnetime) {
    const std::string key = GetKey(achievementId);
    if (key.empty()) return;
    // A key that isn't empty proves that the table is set and has this entry, so neither needs
    // another check.
    int64_t& date = (*achievementDatas_)[achievementId].getDate_;
    if (checkOnetime && date != -1) {
        Log::Info("Achievement.Unlock( " + key + " )    ALREADY");
        return;
    }
    progress = std::clamp(progress, 0, COMPLETE);
    // Only the first full completion sets the time: 150 is clamped to 100 and counts, 99 doesn't.
    // Partial progress is therefore sent each time, even with checkOnetime, until then.
    if (date == -1 && progress == COMPLETE) date = JSystem::CurrentTimeMillis();
    Log::Info(fmt::format("Achievement.Unlock( {} / {} )", key, progress));
    VarnuPlugin::AchievementSend(key, progress);
}

int Achievement::GetUnlockPoint(int achievementId) {
    if (!achievementDatas_)
        Log::Info(fmt::format("Achievement._getUnlockPoint({})    [ERROR]Not Set Data", achievementId));
    return 0;
}

}  // namespace sorel::varnu::system::social
