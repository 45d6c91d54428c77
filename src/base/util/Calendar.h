#pragma once

#include <cstdint>

#include "base/java/JCalendar.h"

namespace sorel::varnu::util {

// A local date and time. Months count from 1, weekdays from 0 for Sunday. A field that is set beyond its range runs
// over into the others: month 13 is January of the next year.
class Calendar {
public:
    Calendar() = default;
    Calendar(int year, int month, int day, int hour, int minute, int second, int milisecond);
    explicit Calendar(const JCalendar& calendar);

    void Set(int year, int month, int day, int hour, int minute, int second, int milisecond);
    int64_t GetTime() const;  // since 1970 UTC, taking the fields in the zone of TimeUtil

    int Year() const { return year_; }
    int Month() const { return month_; }
    int Day() const { return day_; }
    int Hour() const { return hour_; }
    int Minute() const { return minute_; }
    int Second() const { return second_; }
    int Milisecond() const { return milisecond_; }
    int DeyOfWeek() const { return deyOfWeek_; }

    void SetYear(int year) { Set(year, month_, day_, hour_, minute_, second_, milisecond_); }
    void SetMonth(int month) { Set(year_, month, day_, hour_, minute_, second_, milisecond_); }
    void SetDay(int day) { Set(year_, month_, day, hour_, minute_, second_, milisecond_); }
    void SetHour(int hour) { Set(year_, month_, day_, hour, minute_, second_, milisecond_); }
    void SetMinute(int minute) { Set(year_, month_, day_, hour_, minute, second_, milisecond_); }
    void SetSecond(int second) { Set(year_, month_, day_, hour_, minute_, second, milisecond_); }
    void SetMilisecond(int milisecond) { Set(year_, month_, day_, hour_, minute_, second_, milisecond); }
    void SetDeyOfWeek(int weekday) { SetDay(day_ + (weekday - deyOfWeek_ + 7) % 7); }  // this day or up to six later

private:
    int16_t year_ = 0;
    int8_t month_ = 0, day_ = 0, hour_ = 0, minute_ = 0, second_ = 0;
    int16_t milisecond_ = 0;
    int8_t deyOfWeek_ = 0;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::Calendar;
}
