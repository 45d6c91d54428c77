/*
 * Normalises a local date by writing its fields into a JCalendar and reading them all back, which
 * also yields the weekday. Setters and constructors with fields take this path through Set.
 */
#include "base/util/Calendar.h"

#include "base/util/TimeUtil.h"

namespace sorel::varnu::util {

Calendar::Calendar(int year, int month, int day, int hour, int minute, int second, int milisecond) {
    Set(year, month, day, hour, minute, second, milisecond);
}

Calendar::Calendar(const JCalendar& calendar)
    : year_(static_cast<int16_t>(calendar.Get(JCalendar::YEAR))),
      month_(static_cast<int8_t>(calendar.Get(JCalendar::MONTH) + 1)),
      day_(static_cast<int8_t>(calendar.Get(JCalendar::DATE))),
      hour_(static_cast<int8_t>(calendar.Get(JCalendar::HOUR_OF_DAY))),
      minute_(static_cast<int8_t>(calendar.Get(JCalendar::MINUTE))),
      second_(static_cast<int8_t>(calendar.Get(JCalendar::SECOND))),
      milisecond_(static_cast<int16_t>(calendar.Get(JCalendar::MILLISECOND))),
      deyOfWeek_(static_cast<int8_t>(calendar.Get(JCalendar::DAY_OF_WEEK) - JCalendar::SUNDAY)) {}

void Calendar::Set(int year, int month, int day, int hour, int minute, int second, int milisecond) {
    JCalendar calendar;
    // JCalendar counts months from 0, so the month is shifted here and shifted back when read. 32
    // January comes back as 1 February.
    calendar.Set(year, month - 1, day, hour, minute, second);
    // The call above carries no milliseconds, so they are set on their own.
    calendar.Set(JCalendar::MILLISECOND, milisecond);
    *this = Calendar(calendar);
}

int64_t Calendar::GetTime() const {
    return TimeUtil::GetCalendarTime(year_, month_, day_, hour_, minute_, second_, milisecond_);
}

}  // namespace sorel::varnu::util
