#include "base/java/JCalendar.h"
#include "base/java/TimeZones.h"
#include "base/runtime/ClockTime.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"

namespace sorel::game {
namespace {

constexpr int HOUR_OF_DAY_CHANGE = 4;

// Earlier versions called every zone "Asia/Tokyo" that they didn't know. And a zone that the table lacks is only known
// to a machine that is in it.
bool IsStray(const std::string& id) {
    const JTimeZone here = JTimeZone::GetDefault();
    if (id == here.GetID()) return false;
    return id == "Asia/Tokyo" ? here.UtcOffset() != JTimeZone(id).UtcOffset() : !FindUtcOffset(id);
}

}  // namespace

int64_t AppData::GetTimeSec() { return ClockTime::GetTime() / 1000; }

// Who travels, or sets the device's zone, doesn't get a daily bonus twice. Screens ask for it in every frame, and the
// device is slow to answer.
JTimeZone AppData::GetCalendarTimeZone() {
    static std::optional<JTimeZone> zone;
    std::string& id = sysSave_->strs[SYSSAVES_TIME_ZONE];
    if (!zone || zone->GetID() != id) {
        if (id.empty() || IsStray(id)) id = JTimeZone::GetDefault().GetID();
        zone = JTimeZone::GetTimeZone(id);
    }
    return zone ? *zone : JTimeZone::GetDefault();
}

JCalendar AppData::GetCalendar(int64_t ms) {
    JCalendar calendar(GetCalendarTimeZone());
    calendar.SetTimeInMillis(ms);
    return calendar;
}

int AppData::GetRealDate() { return GetCalendar(ClockTime::GetTime()).Get(JCalendar::DAY_OF_MONTH); }

JCalendar AppData::GetNextDay4Hour(int64_t time) {
    JCalendar calendar = GetCalendar(time * 1000);
    const int days = calendar.Get(JCalendar::HOUR_OF_DAY) >= HOUR_OF_DAY_CHANGE ? 1 : 0;
    calendar.Set(calendar.Get(JCalendar::YEAR), calendar.Get(JCalendar::MONTH), calendar.Get(JCalendar::DATE) + days,
                 HOUR_OF_DAY_CHANGE, 0, 0);
    return calendar;
}

int64_t AppData::GetNextDay4HourSec(int64_t sec) {
    return GetNextDay4Hour(sec).GetTimeInMillis() / 1000 - GetTimeSec();
}

int AppData::GetTicketNum() const { return player_ ? player_->GetGoldPoint() : 0; }

int AppData::AddTicket(int add, int addType, int coinType) {
    if (!player_) return 0;
    player_->AddResearchPoint(addType, Player::GOLD, add, coinType);
    if (!IsTopForm(frmGame_)) {  // the new count shows under the open screen
        frmGame_->ResetOffscreen();
        FormManager::GetInstance().DrawAllForms();
    }
    return GetTicketNum();
}

int AppData::GetSeason(int month) { return month >= 2 && month <= 10 ? (month - 2) / 3 : SEASON_WINTER; }

int AppData::GetSeasonTime(int month, int time) {
    const int place = month >= 3 && month <= 11 ? month % 3 : month % 12;
    return time + place * TIME_WEEK;
}

bool AppData::CheckTimeZone(int time, int start, int end) {
    return end < start ? time < end || time >= start : time >= start && time < end;
}

int AppData::DateToTime(int year, int month, int day, int time) { return DateToDays(year, month, day) * 86400 + time; }

}  // namespace sorel::game
