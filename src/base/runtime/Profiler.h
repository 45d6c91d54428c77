#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::varnu::util {

// Measures named sections of the frame and shows, once a second, their milliseconds and calls per frame:
//     const auto sample = Profiler::BeginSample("DrawImage");
// Switched off, a sample costs the test of one flag. Only the UI thread is measured.
class Profiler {
public:
    // Normal: a section's time includes the sections in it. Unit: it doesn't. Flat: nor are they listed below it.
    enum class Modes { Normal, Unit, Flat };

    // Ends its sample with its scope.
    class [[nodiscard]] Controller {
    public:
        explicit Controller(bool enabled) : enabled_(enabled) {}
        ~Controller() { Dispose(); }
        Controller(const Controller&) = delete;
        Controller& operator=(const Controller&) = delete;

        void Dispose() {
            if (std::exchange(enabled_, false)) EndSample();
        }

    private:
        bool enabled_;
    };

    struct Line {
        std::string indent;
        std::string label;  // the indent, the name and the calls per frame
        std::string duration;
        std::string name;
        std::string time;  // the bare number of milliseconds
    };

    // Showing it, switching it on and setting a mode start the measurement anew.
    static bool Visible() { return visible_; }
    static void SetVisible(bool visible);
    static bool Enabled() { return enabled_; }
    static void SetEnabled(bool enabled);
    static Modes Mode() { return mode_; }
    static void SetMode(Modes mode);
    static void Reset();
    static void ChangePattern();  // runs and stops each mode in turn, then hides

    // What is done between this and BeginSample, such as building the name, counts for no section.
    static void ReadySample();
    static Controller BeginSample(std::string_view name) {
        if (enabled_) [[unlikely]]
            Open(name);
        return Controller(enabled_);
    }
    static void EndSample();

    static void FrameUpdate();
    static void SecondUpdate();
    static const std::vector<Line>& Logs();
    static double GetSampleTime(const std::string& name);  // the milliseconds of all lines of that name
    static void Draw(ui::Graphics& g, int x, int y, int width, int height);

private:
    static void Open(std::string_view name);

    // Each thread has its own switch, so that workers which draw or measure text never touch the samples.
    inline static thread_local bool enabled_ = false;
    inline static bool visible_ = false;
    inline static Modes mode_ = Modes::Normal;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::Profiler;
}
