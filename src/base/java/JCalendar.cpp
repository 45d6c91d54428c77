#include "base/java/JCalendar.h"

#include <chrono>
#include <utility>

#include "base/util/StringUtil.h"
#include "core/Exception.h"

namespace sorel::java::util {
namespace {

using namespace std::chrono;

constexpr int64_t DAY_MILLIS = 86'400'000;
constexpr int LAST_YEAR = 9999;

// The instant as the zone's clocks and calendars show it.
struct LocalTime {
    explicit LocalTime(int64_t local)
        : day(floor<days>(sys_time<milliseconds>(milliseconds(local)))),
          date(day),
          time(floor<milliseconds>(sys_time<milliseconds>(milliseconds(local)) - day)) {}

    int Year() const { return static_cast<int>(date.year()); }
    int Month() const { return static_cast<int>(static_cast<unsigned>(date.month())); }
    int Day() const { return static_cast<int>(static_cast<unsigned>(date.day())); }
    int DayOfYear() const { return static_cast<int>((day - sys_days(date.year() / January / 1)).count()) + 1; }
    int Weekday() const { return static_cast<int>(weekday(day).c_encoding()); }  // 0 is Sunday
    int Hour() const { return static_cast<int>(time.hours().count()); }
    int Minute() const { return static_cast<int>(time.minutes().count()); }
    int Second() const { return static_cast<int>(time.seconds().count()); }
    int Millisecond() const { return static_cast<int>(time.subseconds().count()); }

    sys_days day;
    year_month_day date;
    hh_mm_ss<milliseconds> time;
};

// The same time of day so many months later, on the month's last day where it is shorter.
int64_t AddMonths(int64_t local, int64_t count) {
    const LocalTime from(local);
    const int64_t months = from.Year() * 12 + from.Month() - 1 + count;
    if (months < 12 || months >= (LAST_YEAR + 1) * 12) ThrowArgumentOutOfRange(months / 12, LAST_YEAR);
    const year_month month = year(static_cast<int>(months / 12)) / static_cast<int>(months % 12 + 1);
    const year_month_day last = month / std::chrono::last;
    const sys_days day = std::min(from.date.day(), last.day()) / month.month() / month.year();
    return local + (day - from.day).count() * DAY_MILLIS;
}

}  // namespace

JCalendar::JCalendar() : JCalendar(JTimeZone::GetDefault()) {}

JCalendar::JCalendar(const JTimeZone& zone) : timezone_(zone) {}

int JCalendar::Get(int field) const {
    const LocalTime local(GetTimeInMillis() + timezone_.UtcOffset());
    switch (field) {
        case YEAR:
            return local.Year();
        case MONTH:
            return local.Month() - 1;
        case DATE:
            return local.Day();
        case DAY_OF_YEAR:
            return local.DayOfYear();
        case DAY_OF_WEEK:
            return local.Weekday() + 1;
        case AM_PM:
            return local.Hour() > 11 ? PM : AM;
        case HOUR:
            return local.Hour() % 12;
        case HOUR_OF_DAY:
            return local.Hour();
        case MINUTE:
            return local.Minute();
        case SECOND:
            return local.Second();
        case MILLISECOND:
            return local.Millisecond();
        default:
            throw NotSupportedException("A calendar has no field " + std::to_string(field) + ".");
    }
}

void JCalendar::Set(int field, int value) {
    const int64_t difference = static_cast<int64_t>(value) - Get(field);
    int64_t local = GetTimeInMillis() + timezone_.UtcOffset();
    switch (field) {
        case YEAR:
            local = AddMonths(local, difference * 12);
            break;
        case MONTH:
            local = AddMonths(local, difference);
            break;
        case DATE:
        case DAY_OF_YEAR:
        case DAY_OF_WEEK:
            local += difference * DAY_MILLIS;
            break;
        case AM_PM:
            local += difference * DAY_MILLIS / 2;
            break;
        case HOUR:
        case HOUR_OF_DAY:
            local += difference * 3'600'000;
            break;
        case MINUTE:
            local += difference * 60'000;
            break;
        case SECOND:
            local += difference * 1000;
            break;
        case MILLISECOND:
            local += difference;
            break;
    }
    SetTimeInMillis(local - timezone_.UtcOffset());
}

void JCalendar::Set(int year, int month, int date) {
    Set(YEAR, year);
    Set(MONTH, month);
    Set(DATE, date);
}

void JCalendar::Set(int year, int month, int date, int hourOfDay, int minute) {
    Set(year, month, date);
    Set(HOUR_OF_DAY, hourOfDay);
    Set(MINUTE, minute);
}

void JCalendar::Set(int year, int month, int date, int hourOfDay, int minute, int second) {
    Set(year, month, date, hourOfDay, minute);
    Set(SECOND, second);
}

void JCalendar::Add(int field, int value) { Set(field, Get(field) + value); }

void JCalendar::Clear() {
    constexpr int64_t NOON = -62'135'553'600'000;  // of the first day that a date can hold, so in every zone
    SetTimeInMillis(NOON);
}

std::string JCalendar::GetString(const std::string& format) const {
    static constexpr const char* WEEKDAYS[] = {"Sun.", "Mon.", "Tue.", "Wed.", "Thu.", "Fri.", "Sat."};
    static constexpr const char* WEEKDAYS_JA[] = {"日", "月", "火", "水", "木", "金", "土"};

    const LocalTime local(GetTimeInMillis() + timezone_.UtcOffset());
    const auto number = [](int64_t value, int width = 0) { return StringUtil::FormatString(value, width, '0'); };
    const std::string& zone = timezone_.GetID();
    const std::pair<const char*, std::string> tokens[] = {
        {"[YYYY]", number(local.Year(), 4)},
        {"[YY]", number(local.Year() % 100, 2)},
        {"[MM]", number(local.Month(), 2)},
        {"[M]", number(local.Month())},
        {"[DD]", number(local.Day(), 2)},
        {"[D]", number(local.Day())},
        {"[HH]", number(local.Hour(), 2)},
        {"[H]", number(local.Hour())},
        {"[hh]", number(local.Hour() % 12, 2)},
        {"[h]", number(local.Hour() % 12)},
        {"[ap]", local.Hour() > 11 ? "PM" : "AM"},
        {"[mm]", number(local.Minute(), 2)},
        {"[m]", number(local.Minute())},
        {"[ss]", number(local.Second(), 2)},
        {"[s]", number(local.Second())},
        {"[ms]", number(local.Millisecond(), 3)},
        {"[w]", WEEKDAYS[local.Weekday()]},
        {"[wj]", WEEKDAYS_JA[local.Weekday()]},
        {"[we]", WEEKDAYS[local.Weekday()]},
        {"[tz]", zone},
        {"[tzs]", zone},
        {"[tzd]", zone},
        {"[date]", number(GetTimeInMillis())},
    };
    std::string text = format;
    for (const auto& [token, value] : tokens) text = StringUtil::Replace(text, token, value);
    return text;
}

}  // namespace sorel::java::util
