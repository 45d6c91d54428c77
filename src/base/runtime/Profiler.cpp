/*
 * Times nested sections of a frame and turns them into lines of text once a second. Opening a
 * sample finds or adds its record and pushes a pointer to it on stacks_; ending it stops the timer
 * and pops. FrameUpdate moves the timers into per-second totals, and SecondUpdate divides these by
 * the frames counted, so a record gives no line before its first FrameUpdate. Draw and
 * GetSampleTime read only the finished lines.
 */
#include "base/runtime/Profiler.h"

#include <fmt/format.h>

#include <algorithm>
#include <list>

#include "app/IApplication.h"
#include "base/java/JRuntime.h"
#include "base/math/Extensions.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "host/threads/Clock.h"

namespace sorel::varnu::util {
namespace {

using Modes = Profiler::Modes;

constexpr double TICKS_PER_MILLI = 1000;
// Indexed by the value of Modes, so the order must match that enum.
constexpr const char* MODE_NAMES[] = {"Normal", "Unit", "Flat"};

class Stopwatch {
public:
    bool IsRunning() const { return running_; }
    int64_t Elapsed() const { return elapsed_ + (running_ ? host::Clock::Micros() - begin_ : 0); }
    void Start() {
        // Starting a running watch keeps its first begin_, so no time is lost.
        if (!std::exchange(running_, true)) begin_ = host::Clock::Micros();
    }
    void Stop() { elapsed_ = Elapsed(), running_ = false; }
    int64_t Take() { return std::exchange(*this, {}).Elapsed(); }  // and stands at zero

private:
    bool running_ = false;
    int64_t begin_ = 0;
    int64_t elapsed_ = 0;
};

struct Record {
    std::string name_;
    int rank_ = 0;
    Stopwatch timer_;
    int call_ = 0;
    std::list<Record> childs_;
    int64_t subTicks_ = 0;  // the profiler's own work in this frame
    int64_t secondTicks_ = 0;
    int secondCount_ = 0;  // frames
};

std::list<Record> records_;
std::vector<Record*> stacks_;  // the open ones, the innermost last
Stopwatch stopwatch_;          // of the profiler's own work
std::vector<Profiler::Line> logs_;
bool readySample_ = false;

// Normal mode lets the timers of outer sections run on during bookkeeping, so that time is noted
// in every open record and subtracted at the end of the frame.
void ChargeOverhead() {
    const int64_t ticks = stopwatch_.Take();
    for (Record* open : stacks_) open->subTicks_ += ticks;
}

void EndFrame(std::list<Record>& records) {
    for (Record& record : records) {
        // Take also stops the timer of a section that is still open.
        record.secondTicks_ += record.timer_.Take() - std::exchange(record.subTicks_, 0);
        record.secondCount_++;
        EndFrame(record.childs_);
    }
}

void AddLine(const Record& record, double time, int count) {
    // Drops what is too small to matter: 0.5 ms at less than one call per frame goes, 1.2 ms at
    // the same rate stays and shows (0).
    if (time < 0.01 || (count < 1 && time < 1)) return;
    std::string indent;
    for (int i = 0; i < record.rank_; i++) indent += "　";
    const std::string number = Extensions::ToString(time, 3, 2);
    logs_.push_back(
        {indent, fmt::format("{}{} ({})", indent, record.name_, count), number + " ms ", record.name_, number});
}

void Report(std::list<Record>& records) {
    for (Record& record : records) {
        if (record.call_ < 1) continue;
        const int64_t ticks = std::exchange(record.secondTicks_, 0) + record.timer_.Elapsed();
        const int frames = std::exchange(record.secondCount_, 0);
        const int calls = std::exchange(record.call_, 0);
        // For 90000 ticks, 120 calls and 60 frames this gives 90000 / 60 = 1500 ticks, or 1.5 ms,
        // and 2 calls per frame. Both divisions by frames cut off the remainder.
        if (frames >= 1) AddLine(record, static_cast<double>(ticks / frames) / TICKS_PER_MILLI, calls / frames);
        Report(record.childs_);
    }
}

void DrawHeader(Graphics& g, bool enabled, int right, int top) {
    const std::string mode = MODE_NAMES[static_cast<int>(Profiler::Mode())];
    g.DrawString(enabled ? mode : mode + " [stop]", 10, top, Graphics::ANCHOR_DEFAULT, Rgb(0xFF80FF));
    g.DrawString(fmt::format("{}/{} kb", JRuntime::FreeMemory() / 1024, JRuntime::TotalMemory() / 1024), right, top,
                 Graphics::ANCHOR_RIGHT, Graphics::WHITE);
}

int LineColor(const Profiler::Line& line, bool enabled) {
    // An empty indent marks a top-level section. In Flat mode every line is one, so none gets a
    // colour of its own.
    if (line.indent.empty() && Profiler::Mode() == Modes::Normal) return Graphics::AQUA;
    if (line.indent.empty() && Profiler::Mode() == Modes::Unit) return Graphics::YELLOW;
    return enabled ? Graphics::WHITE : Rgb(0xE6E6E6);
}

}  // namespace

void Profiler::SetVisible(bool visible) {
    visible_ = visible;
    if (visible) Reset();
}

void Profiler::SetEnabled(bool enabled) {
    enabled_ = enabled;
    if (enabled) Reset();
}

void Profiler::SetMode(Modes mode) {
    mode_ = mode;
    Reset();
}

void Profiler::Reset() {
    // The pointers in stacks_ lead into records_, so the two must be emptied together.
    stacks_.clear();
    records_.clear();
    logs_.clear();
    stopwatch_ = {};
    readySample_ = false;
}

void Profiler::ChangePattern() {
    if (visible_ && enabled_) return SetEnabled(false);
    // Read before SetMode overwrites mode_. Repeated calls from hidden give Normal, stopped, Unit,
    // stopped, Flat, stopped, hidden.
    const bool last = visible_ && mode_ == Modes::Flat;
    SetMode(!visible_ || last ? Modes::Normal : mode_ == Modes::Normal ? Modes::Unit : Modes::Flat);
    SetVisible(!last);
    SetEnabled(!last);
}

void Profiler::ReadySample() {
    if (!enabled_) return;
    // Normal mode measures the overhead so it can be subtracted later; the other modes pause the
    // innermost section instead, so the overhead falls into no timer.
    if (mode_ == Modes::Normal) {
        stopwatch_.Start();
    } else if (!stacks_.empty()) {
        stacks_.back()->timer_.Stop();
    }
    readySample_ = true;
}

void Profiler::Open(std::string_view name) {
    // If the caller has already called ReadySample, the time since then is being kept out and
    // nothing needs starting here.
    if (!readySample_) ReadySample();
    readySample_ = false;
    // Flat mode looks up every name in the one root list, so a section reached from different
    // parents adds to a single record. In the other modes each parent has its own.
    const bool atRoot = mode_ == Modes::Flat || stacks_.empty();
    std::list<Record>& table = atRoot ? records_ : stacks_.back()->childs_;
    // A std::list never moves its elements, so the pointers in stacks_ survive later insertions.
    auto record = std::ranges::find(table, name, &Record::name_);
    if (record == table.end())
        record = table.insert(record, {std::string(name), atRoot ? 0 : stacks_.back()->rank_ + 1});
    // Comes before the push, because the new section's timer hasn't run yet and has no overhead to
    // give back.
    if (mode_ == Modes::Normal) ChargeOverhead();
    record->timer_.Start();
    record->call_++;
    stacks_.push_back(&*record);
}

void Profiler::EndSample() {
    // The stack can be empty here when FrameUpdate or Reset cleared it while a sample was open;
    // its late end then does nothing.
    if (!enabled_ || stacks_.empty()) return;
    if (mode_ == Modes::Normal) stopwatch_.Start();
    stacks_.back()->timer_.Stop();
    if (mode_ == Modes::Normal) ChargeOverhead();
    stacks_.pop_back();
    // Outside Normal mode the parent was paused when this section opened, and resumes now.
    if (mode_ != Modes::Normal && !stacks_.empty()) stacks_.back()->timer_.Start();
}

void Profiler::FrameUpdate() {
    if (!enabled_) return;
    EndFrame(records_);
    // EndFrame has already closed the timers of sections still open, so none of them carries over
    // into the next frame.
    stacks_.clear();
}

void Profiler::SecondUpdate() {
    if (!enabled_) return;
    logs_.clear();
    Report(records_);
}

const std::vector<Profiler::Line>& Profiler::Logs() { return logs_; }

double Profiler::GetSampleTime(const std::string& name) {
    double sum = 0;
    for (const Line& line : logs_) {
        // Adds up the printed numbers, so the sum is as coarse as their rounding and leaves out
        // sections that AddLine dropped.
        if (line.name == name) sum += std::stod(line.time);
    }
    return sum;
}

void Profiler::Draw(Graphics& g, int x, int y, int width, int height) {
    // Its own drawing isn't measured.
    Stopwatch* const paused =
        !stacks_.empty() && stacks_.back()->timer_.IsRunning() ? &stacks_.back()->timer_ : nullptr;
    if (paused) paused->Stop();
    // With the switch off, samples begun by the drawing calls below add no records. The old value
    // is kept for the header and the colours, which would otherwise show "[stop]".
    const bool enabled = std::exchange(enabled_, false);
    const Guard resume([&] {
        enabled_ = enabled;
        if (paused) paused->Start();
    });

    g.FillRect(x, y, width, height, Argb(0x80000000));
    // Each line takes 10 units, 9 for the font and 1 for the gap, and the header 10 more: 20 lines
    // in a height of 210 give a scale of 1, unless the app's ratio is lower.
    const float scale = std::min(static_cast<float>(height) / static_cast<float>(10 * logs_.size() + 10),
                                 IApplication::GetCurrentApp()->GetScaleRatio(false) / 100);
    const int fontSize = ToInt(scale * 9);
    const int gap = ToInt(scale);
    g.PushFont(fontSize);
    const Guard pop([&] { g.PopFont(); });
    int widest = 0;
    for (const Line& line : logs_) widest = std::max(widest, g.StringWidth(line.label));
    // Long labels may not push the column of times out of the panel.
    const int nameWidth = std::min(width - g.StringWidth("000.00 ms") - 30, widest);

    int top = y + 1;
    DrawHeader(g, enabled, x + width, top);
    for (size_t i = 0; i < logs_.size(); i++) {
        top += fontSize + gap;
        // Halving and doubling keeps the stripe even around the text: a gap of 3 gives 1 above and
        // 1 below.
        if (i % 2 == 0) g.FillRect(x, top - gap / 2, width, fontSize + gap / 2 * 2, Argb(0x40000000));
        g.SetColor(LineColor(logs_[i], enabled));
        g.DrawString(logs_[i].label, 10, top);
        g.DrawString(logs_[i].duration, nameWidth + 30, top);
    }
}

}  // namespace sorel::varnu::util
