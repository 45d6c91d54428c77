#pragma once

#include <memory>
#include <string>

#include "core/Ref.h"
#include "host/Device.h"

namespace sorel::host {

class RenderTarget;
class Texture2D;
struct PictureSize;

// The window with its picture, or the picture alone when headless. Its size stays the same within a frame.
class Screen {
public:
    enum class Orientation { PORTRAIT, PORTRAIT_UPSIDE_DOWN, LANDSCAPE_LEFT, LANDSCAPE_RIGHT, AUTOMATIC };

    // Read when the screen opens. A picture of a given size keeps it, and the window scales it; else it follows the
    // window, which opens as WindowMemory says.
    inline static int startWidth = 0;
    inline static int startHeight = 0;
    inline static bool headless = false;
    inline static std::string title{device::PRODUCT_NAME};

    // Opens it at the first call. IOException when there is no display or no OpenGL ES 3.
    static Screen& GetInstance();

    int Width() const;
    int Height() const;
    const PictureSize& FullSize() const;  // whatever the resolution
    float Dpi() const { return 160 * Density(); }
    float Density() const;

    // The picture gets exactly this size with the next frame. The window keeps its own and shows it scaled.
    void SetResolution(int width, int height);

    // The system's switch for hiding a status bar. The window doesn't change.
    bool IsFullscreen() const;
    void SetFullscreen(bool fullscreen);

    // Follows the picture's shape. A window doesn't turn, so setting it does nothing.
    Orientation GetOrientation() const;
    void SetOrientation(Orientation orientation);

    // A position in the window (y down) as pixels of the picture (y up).
    void FromWindow(float& x, float& y) const;

    void Turn(int width, int height);  // as a window of that size does. Fingers and keys are let go
    void Raise();                      // brings the window to the front, also when it is minimised

    // The last finished picture.
    Ref<Texture2D> Capture();
    // Saves the picture of the running frame as PNG once it is finished. The file appears whole.
    void SaveScreenshot(const std::string& file);

    // For the painter: where the window's picture is drawn, and a fresh target for the next one.
    RenderTarget& Picture();
    void NextPicture();
    // For the loop and for overlays.
    void BeginFrame();  // the asked resolution holds from here on
    void Present(int vsyncCount);
    Ref<RenderTarget> OpenOverlay();
    void ShowOverlay();

private:
    Screen();
    ~Screen();

    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace sorel::host
