/*
 * Formats times and watches the frame rate. CheckFpsBoost counts its own calls, so it belongs in
 * the loop once per frame; after each window it averages the recent ones and has PlanSteps lay out
 * how many steps the coming frames take. GetFpsSkipNum then hands these out in turn.
 */
#include <fmt/format.h>
#include <vector>

#include "base/java/JCalendar.h"
#include "base/java/JSystem.h"
#include "base/runtime/Config.h"
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"
#include "host/threads/Clock.h"

namespace sorel::game {
namespace {

constexpr int FULL_RATE = 20;

// Counts the frames of each second.
struct FrameMeter {
    int64_t windowEnd = -1;
    int frames = 0;
    std::array<int, 5> lastWindows{};
    size_t nextWindow = 0;
    bool slow = false;
};

FrameMeter meter;
Array<int> stepsPerFrame = {1};  // taken in turn
int stepsPlace = 0;

void PlanSteps(int rate) {
    if (rate <= 12) {
        stepsPerFrame = {2};
        return;
    }
    stepsPlace = 0;
    if (rate >= 18) {
        stepsPerFrame = {1};
        return;
    }
    stepsPerFrame = Array<int>(rate, 1);
    // Makes up about half of the missing frames with double steps: at rate 14, 3 of the 14 entries
    // are 2, which gives 17 steps.
    std::fill_n(stepsPerFrame.begin(), (FULL_RATE - rate) / 2, 2);
    // Mixes the entries, which would otherwise have the double steps bunched at the front.
    for (int i = 0; i < rate; i++) Lib::ArrayChange(stepsPerFrame, i, Lib::Random(rate));
}

// For the debugger: how long each lap took, and last when the running one began.
std::vector<int64_t> laps;

}  // namespace

std::array<int, 3> Lib::GetTimeSplit(int64_t time) {
    time = std::max<int64_t>(time, 0);
    return {static_cast<int>(time / 3600), static_cast<int>(time / 60 % 60), static_cast<int>(time % 60)};
}

std::string Lib::GetTimeStr(int64_t time) {
    const auto [hours, minutes, seconds] = GetTimeSplit(time);
    std::string text;
    if (hours > 0) text += fmt::format("{}時間", hours);
    // Minutes appear once there are hours, even at zero: 3605 becomes 1時間00分05秒, and 45 just 45秒.
    if (hours > 0 || minutes > 0) text += fmt::format("{:02}分", minutes);
    return text + fmt::format("{:02}秒", seconds);
}

std::string Lib::GetRealTimeStr(int64_t time) {
    return AppData::GetInstance().GetCalendar(time * 1000).GetString("[YYYY]年[M]月[DD]日[HH]時[mm]分[ss]秒");
}

void Lib::StartCalTime() {
    if (Config::DEBUG) laps = {JSystem::CurrentTimeMillis()};
}

void Lib::CheckCalTime() {
    if (!Config::DEBUG || laps.empty()) return;
    const int64_t now = JSystem::CurrentTimeMillis();
    // Turns the running lap's start into its length: begun at 100 and checked at 130 and 180, the
    // list is 30, 50, 180.
    laps.back() = now - laps.back();
    laps.push_back(now);
}

void Lib::InitFpsBoost() { meter = {}; }

bool Lib::CheckFpsBoost() {
    const int64_t now = host::Clock::SteadyMillis();
    if (now <= meter.windowEnd) {
        meter.frames++;
        return meter.slow;
    }
    meter.windowEnd = now + 1000;
    // Stores the finished window over the oldest of five. The new count starts at 1 because this
    // call is itself a frame.
    meter.lastWindows[meter.nextWindow++ % meter.lastWindows.size()] = std::exchange(meter.frames, 1);

    int sum = 1, windows = 0;
    for (const int frames : meter.lastWindows) {
        sum += frames;
        // Windows still empty after a reset don't count, or they would pull the average down.
        if (frames > 0) windows++;
    }
    meter.slow = windows > 0 && sum / windows < 15;
    if (windows > 0) PlanSteps(sum / windows);
    return meter.slow;
}

int Lib::GetFpsSkipNum() {
    // The remainder is taken before the read, so a place left from a longer plan still fits a
    // shorter one.
    stepsPlace = (stepsPlace + 1) % stepsPerFrame.Length();
    return stepsPerFrame[stepsPlace];
}

}  // namespace sorel::game
