#pragma once

#include <string_view>

namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::varnu::util {

// Measures named sections of the frame. It doesn't measure yet: the calls stand where the sections begin and end.
class Profiler {
public:
    static void BeginSample(std::string_view /*name*/) {}
    static void EndSample() {}
    static void FrameUpdate() {}
    static void SecondUpdate() {}
    static void Draw(ui::Graphics& /*g*/, int /*x*/, int /*y*/, int /*width*/, int /*height*/) {}
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::Profiler;
}
