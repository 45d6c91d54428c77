/*
 * Supplies the current time with its offset, the time zone in use, and texts for durations. The
 * text functions reduce a duration to whole seconds, split these into counts per unit and then
 * choose which units to show. Countdown texts round up before choosing, the other texts cut off.
 * Calendars are made in the zone from TimeZone, which is shared between threads under a lock.
 */
#include "base/util/TimeUtil.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <mutex>

#include "base/runtime/ClockTime.h"
#include "base/util/StringUtil.h"
#include "host/threads/Clock.h"
#include "text/language/Language.h"

namespace sorel::varnu::util {
namespace {

// Indexes both UNITS and Counts, from the largest unit to the smallest; the loops below rely on
// that order.
enum { DAYS, HOURS, MINUTES, SECONDS, UNIT_COUNT };

constexpr struct {
    int64_t seconds;
    const char* text;
    // Days have none, because no larger unit can come before them.
    const char* afterAnother;
} UNITS[UNIT_COUNT] = {
    {86400, "<0>日", nullptr},
    {3600, "<0>時間", "と<0>時間"},
    {60, "<0>分", "と<0>分"},
    {1, "<0>秒", "と<0>秒"},
};

using Counts = std::array<int64_t, UNIT_COUNT>;

// Guards timeZone, which stays empty until it is first asked for or set.
std::mutex zoneLock;
std::optional<JTimeZone> timeZone;

int64_t WholeSeconds(int64_t time) { return std::max<int64_t>(time, 0) / 1000; }

Counts Split(int64_t seconds, int highestUnit = DAYS) {
    Counts counts{};
    // Units above highestUnit stay 0 and their time goes into the highest one: 90000 seconds are 1
    // day and 1 hour, or 25 hours when starting at HOURS.
    for (int unit = highestUnit; unit < UNIT_COUNT; unit++) {
        counts[unit] = seconds / UNITS[unit].seconds;
        seconds %= UNITS[unit].seconds;
    }
    return counts;
}

// The seconds when all are 0.
int FirstUnit(const Counts& counts) {
    int unit = DAYS;
    while (unit < SECONDS && counts[unit] == 0) unit++;
    return unit;
}

Counts RoundUp(int64_t seconds, int highestUnit, int unitMax) {
    // The last unit shown sets the step for rounding. 3661 seconds with unitMax 2 start at hours
    // and end at minutes, so they rise to 3720, which is 1 hour and 2 minutes.
    const int lastUnit = FirstUnit(Split(seconds, highestUnit)) + std::clamp<int>(unitMax, 1, UNIT_COUNT) - 1;
    const int64_t size = UNITS[std::min<int>(lastUnit, SECONDS)].seconds;
    return Split((seconds + size - 1) / size * size, highestUnit);
}

std::string ClockText(const Counts& counts) {
    const std::string days = counts[DAYS] > 0 ? fmt::format("{}d ", counts[DAYS]) : "";
    return fmt::format("{}{:02}:{:02}:{:02}", days, counts[HOURS], counts[MINUTES], counts[SECONDS]);
}

JCalendar CalendarAt(int64_t time) {
    JCalendar calendar(TimeUtil::TimeZone());
    calendar.SetTimeInMillis(time);
    return calendar;
}

}  // namespace

JTimeZone TimeUtil::TimeZone() {
    if (const std::lock_guard lock(zoneLock); timeZone) return *timeZone;
    const JTimeZone device = JTimeZone::GetDefault();  // outside the lock: it waits for the main thread
    const std::lock_guard lock(zoneLock);
    // Looked at again, since another thread may have set a zone while the lock was free; that one
    // is kept.
    if (!timeZone) timeZone = device;
    return *timeZone;
}

void TimeUtil::SetTimeZone(const JTimeZone& zone) {
    const std::lock_guard lock(zoneLock);
    timeZone = zone;
}

int64_t TimeUtil::GetTimeMillis() { return ClockTime::GetTime() + TimeOffset; }

float TimeUtil::GetTimeMillisF() {
    static const int64_t start = host::Clock::Micros();
    // The difference is taken in whole microseconds, before float can lose digits of the large
    // clock values.
    return static_cast<float>(host::Clock::Micros() - start) / 1000;
}

std::string TimeUtil::GetTimeText(int64_t time, bool digital) {
    const Counts counts = Split(WholeSeconds(time));
    if (digital) return ClockText(counts);
    const int first = FirstUnit(counts), next = first + 1;
    std::string text = Language::LT(UNITS[first].text, counts[first]);
    // Only the unit directly below counts: 1 day, 0 hours and 5 minutes show the day alone.
    if (next < UNIT_COUNT && counts[next] != 0) text += Language::LT(UNITS[next].afterAnother, counts[next]);
    return text;
}

std::string TimeUtil::GetTimeDigital(int64_t time, bool hour, bool minute) {
    const Counts counts = Split(WholeSeconds(time));
    if (counts[DAYS] != 0) return ClockText(counts);
    if (counts[HOURS] != 0 || hour)
        return fmt::format("{}:{:02}:{:02}", counts[HOURS], counts[MINUTES], counts[SECONDS]);
    if (counts[MINUTES] != 0 || minute) return fmt::format("{}:{:02}", counts[MINUTES], counts[SECONDS]);
    return fmt::format("{:02}", counts[SECONDS]);
}

std::string TimeUtil::GetTimeTextUnit(int64_t time, bool useDay, int unitMax, bool fig, char32_t fill) {
    const Counts counts = RoundUp(WholeSeconds(time), useDay ? DAYS : HOURS, unitMax);
    // Found anew, because rounding can carry into a higher unit: 3599 seconds with unitMax 1
    // become 1 hour.
    const int first = FirstUnit(counts);
    std::string text = Language::LT(UNITS[first].text, counts[first]);
    for (int unit = first + 1; unit < UNIT_COUNT && unit - first < unitMax; unit++) {
        // A skipped unit still uses up one of the unitMax places.
        if (counts[unit] == 0 && !fig) continue;
        if (!Language::Japanese()) text += ' ';
        text += Language::LT(UNITS[unit].text, StringUtil::FormatString(counts[unit], fig ? 2 : 0, fill));
    }
    return text;
}

TimeElements TimeUtil::GetTimeElements(int64_t time) { return TimeElements(std::max<int64_t>(time, 0)); }

Calendar TimeUtil::GetCalendar(int64_t time) { return Calendar(CalendarAt(std::max<int64_t>(time, 0))); }

int64_t TimeUtil::GetCalendarTime(int year, int month, int day, int hour, int minute, int second, int ms) {
    JCalendar calendar = CalendarAt(GetTimeMillis());
    // Callers count months from 1, the calendar from 0.
    calendar.Set(year, month - 1, day, hour, minute, second);
    // Set separately, or the milliseconds of the current time would remain.
    calendar.Set(JCalendar::MILLISECOND, ms);
    return calendar.GetTimeInMillis();
}

}  // namespace sorel::varnu::util
