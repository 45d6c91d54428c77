#pragma once

#include <atomic>
#include <string>

#include "base/util/Calendar.h"
#include "base/util/TimeElements.h"

namespace sorel::varnu::util {

// "Now", and durations as texts in the current language. Times are milliseconds, and a negative one counts as 0.
class TimeUtil {
public:
    inline static std::atomic<int64_t> TimeOffset = 0;  // added to the trusted clock
    static JTimeZone TimeZone();                        // the device's, until one is set
    static void SetTimeZone(const JTimeZone& zone);

    static int64_t GetTimeMillis();
    static float GetTimeMillisF();  // since its first call

    // The two highest units, cut off: "1日と2時間". Digital: "1d 02:03:04", "00:01:01".
    static std::string GetTimeText(int64_t time, bool digital = false);
    // As short as it can be ("5:09", "09"); the switches keep hours or minutes that are 0.
    static std::string GetTimeDigital(int64_t time, bool hour, bool minute);
    // For countdowns: at most unitMax units, rounded up, as "1時間3分". With fig, those after the first are shown even
    // when they are 0, and are filled to two places.
    static std::string GetTimeTextUnit(int64_t time, bool useDay, int unitMax, bool fig, char32_t fill);
    static TimeElements GetTimeElements(int64_t time);

    static Calendar GetCalendar() { return GetCalendar(GetTimeMillis()); }
    static Calendar GetCalendar(int64_t time);
    static int64_t GetCalendarTime(int year, int month, int day, int hour, int minute, int second, int ms);
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::TimeUtil;
}
