/*
 * Keeps one snapshot of the display's densities, dpi and size, and answers the getters from it.
 * The first call reads the screen; later ones return the same numbers until Update replaces the
 * snapshot, so a change of resolution stays unseen without it.
 */
#include "base/runtime/DisplayMetrics.h"

#include "base/runtime/Config.h"
#include "host/draw/Screen.h"

namespace sorel::varnu::util {
namespace {

struct Metrics {
    float density, scaledDensity, xdpi, ydpi;
    int dpi, width, height;
};

Metrics Read() {
    const host::Screen& screen = host::Screen::GetInstance();
    // Densities and dpi are fixed here; only the size is the screen's.
    if (Config::HOST_EDITOR) return {1.6f, 1.6f, 1.6f, 1.6f, 240, screen.Width(), screen.Height()};
    const float dpi = screen.Dpi();
    return {screen.Density(), screen.Density(), dpi, dpi, static_cast<int>(dpi), screen.Width(), screen.Height()};
}

Metrics& Current() {
    static Metrics metrics = Read();
    return metrics;
}

}  // namespace

void DisplayMetrics::Update() { Current() = Read(); }

float DisplayMetrics::Density() { return Current().density; }
int DisplayMetrics::DensityDPI() { return Current().dpi; }
int DisplayMetrics::HeightPixels() { return Current().height; }
int DisplayMetrics::WidthPixels() { return Current().width; }
float DisplayMetrics::ScaledDensity() { return Current().scaledDensity; }
float DisplayMetrics::XDPI() { return Current().xdpi; }
float DisplayMetrics::YDPI() { return Current().ydpi; }

}  // namespace sorel::varnu::util
