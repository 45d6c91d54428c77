/*
 * Splits a span of milliseconds into days, hours, minutes, seconds and milliseconds and puts it
 * together again. The setters go through Total and the constructor, so the parts are brought back
 * into range after a change. Setting 90 seconds therefore adds a minute and leaves 30 seconds.
 */
#pragma once

#include <cstdint>

namespace sorel::varnu::util {

// A duration in its parts. A part that is set beyond its range runs over into the others.
class TimeElements {
public:
    static constexpr int64_t SECOND = 1000, MINUTE = 60 * SECOND, HOUR = 60 * MINUTE, DAY = 24 * HOUR;

    TimeElements() = default;
    // Division cuts towards zero, so a negative span has no positive part: -1500 becomes -1 second
    // and -500 milliseconds. The number of days has to fit into 16 bits.
    explicit TimeElements(int64_t milis)
        : days_(static_cast<int16_t>(milis / DAY)),
          hour_(static_cast<int8_t>(milis / HOUR % 24)),
          minute_(static_cast<int8_t>(milis / MINUTE % 60)),
          second_(static_cast<int8_t>(milis / SECOND % 60)),
          milisecond_(static_cast<int16_t>(milis % SECOND)) {}

    int64_t GetTime() const { return Total(days_, hour_, minute_, second_, milisecond_); }
    void Set(int64_t milis) { *this = TimeElements(milis); }
    void Set(int days, int hour, int minute, int second, int milisecond) {
        Set(Total(days, hour, minute, second, milisecond));
    }

    int Days() const { return days_; }
    int Hour() const { return hour_; }
    int Minute() const { return minute_; }
    int Second() const { return second_; }
    int Milisecond() const { return milisecond_; }
    void SetDays(int days) { Set(days, hour_, minute_, second_, milisecond_); }
    void SetHour(int hour) { Set(days_, hour, minute_, second_, milisecond_); }
    void SetMinute(int minute) { Set(days_, hour_, minute, second_, milisecond_); }
    void SetSecond(int second) { Set(days_, hour_, minute_, second, milisecond_); }
    void SetMilisecond(int milisecond) { Set(days_, hour_, minute_, second_, milisecond); }

private:
    static int64_t Total(int days, int hour, int minute, int second, int milisecond) {
        // The unit constants are 64 bits wide, so the products are too, even though the parts come
        // as int.
        return days * DAY + hour * HOUR + minute * MINUTE + second * SECOND + milisecond;
    }

    int16_t days_ = 0;
    int8_t hour_ = 0, minute_ = 0, second_ = 0;
    int16_t milisecond_ = 0;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::TimeElements;
}
