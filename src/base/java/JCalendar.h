#pragma once

#include <cstdint>
#include <string>

#include "base/java/JDate.h"
#include "base/java/JTimeZone.h"

namespace sorel::java::util {

// An instant read and moved by the fields of a zone's local time. Months count from 0, weekdays from 1 for Sunday.
//
// A new calendar asks the device for its zone; who needs many makes one and moves it with SetTimeInMillis.
class JCalendar {
public:
    enum Field {
        YEAR = 1,
        MONTH = 2,
        DATE = 5,
        DAY_OF_MONTH = 5,
        DAY_OF_YEAR = 6,
        DAY_OF_WEEK = 7,
        AM_PM = 9,
        HOUR = 10,  // 0 to 11
        HOUR_OF_DAY = 11,
        MINUTE = 12,
        SECOND = 13,
        MILLISECOND = 14
    };
    enum Day { SUNDAY = 1, MONDAY, TUESDAY, WEDNESDAY, THURSDAY, FRIDAY, SATURDAY };
    enum Month { JANUARY, FEBRUARY, MARCH, APRIL, MAY, JUNE, JULY, AUGUST, SEPTEMBER, OCTOBER, NOVEMBER, DECEMBER };
    enum HalfOfDay { AM, PM };

    JCalendar();
    explicit JCalendar(const JTimeZone& zone);
    static JCalendar GetInstance() { return JCalendar(); }
    static JCalendar GetInstance(const JTimeZone& zone) { return JCalendar(zone); }

    // NotSupportedException for other fields than the above. A value beyond the field's range runs over into the next
    // one; a move out of the years 1 to 9999 throws an ArgumentOutOfRangeException and changes nothing.
    int Get(int field) const;
    void Set(int field, int value);
    void Set(int year, int month, int date);
    void Set(int year, int month, int date, int hourOfDay, int minute);
    void Set(int year, int month, int date, int hourOfDay, int minute, int second);
    void Add(int field, int value);

    int64_t GetTimeInMillis() const { return date_.GetTime(); }
    void SetTimeInMillis(int64_t millis) { date_.SetTime(millis); }
    JDate GetTime() const { return date_; }
    void SetTime(const JDate& date) { date_ = date; }
    const JTimeZone& GetTimeZone() const { return timezone_; }
    void SetTimeZone(const JTimeZone& zone) { timezone_ = zone; }
    void Clear();

    bool After(const JCalendar& when) const { return GetTimeInMillis() > when.GetTimeInMillis(); }
    bool Before(const JCalendar& when) const { return GetTimeInMillis() < when.GetTimeInMillis(); }
    bool Equals(const JCalendar& other) const { return date_ == other.date_; }
    bool operator==(const JCalendar& other) const { return Equals(other); }

    // The text with its tokens filled: [YYYY] [YY] [MM] [M] [DD] [D] [HH] [H] [hh] [h] [ap] [mm] [m] [ss] [s] [ms]
    // [w] [wj] [we] [tz] [tzs] [tzd] [date].
    std::string GetString(const std::string& format) const;

private:
    JDate date_;
    JTimeZone timezone_;
};

}  // namespace sorel::java::util

namespace sorel {
using java::util::JCalendar;
}
