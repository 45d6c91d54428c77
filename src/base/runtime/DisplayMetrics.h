#pragma once

namespace sorel::varnu::util {

// The display as the device reports it, its pixels scaled by the application's resolution. UI thread only.
class DisplayMetrics {
public:
    static void Update();

    static float Density();
    static int DensityDPI();
    static int HeightPixels();
    static int WidthPixels();
    static float ScaledDensity();
    static float XDPI();
    static float YDPI();
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::DisplayMetrics;
}
