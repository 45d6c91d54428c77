#pragma once

#include <string>

#include "core/Ref.h"
#include "graphics/Matrix.h"

namespace sorel::varnu::ui {

class Seb;

// A small picture that texts show by its key: "<pic=key>". It is shared by all texts, so a change shows in each of
// them.
class Pictograph {
public:
    // A frame of -1 plays the whole animation, each frame for that many draws. Offsets and margin are in twelfths of
    // the font size, the scale in percent. With colour the picture is tinted like the text.
    Pictograph(const std::string& key, const Ref<ui::Seb>& seb, int frame, int wait, int x, int y, int margin,
               int scale, bool enableColor);

    const std::string& Key() const { return key_; }
    const Ref<ui::Seb>& Seb() const { return seb_; }
    void SetSeb(const Ref<ui::Seb>& seb) { seb_ = seb; }
    int Frame() const { return frame_; }
    void SetFrame(int frame) { frame_ = frame; }
    int Wait() const { return wait_; }
    void SetWait(int wait) { wait_ = wait; }
    int X() const { return x_; }
    void SetX(int x) { x_ = x; }
    int Y() const { return y_; }
    void SetY(int y) { y_ = y; }
    int Margin() const { return margin_; }
    void SetMargin(int margin) { margin_ = margin; }
    int Scale() const { return scale_; }
    void SetScale(int scale) { scale_ = scale; }
    bool EnableColor() const { return enableColor_; }
    void SetEnableColor(bool enable) { enableColor_ = enable; }
    const Matrix& Transform() const { return transform_; }
    void SetTransform(const Matrix& transform) { transform_ = transform; }

private:
    std::string key_;
    Ref<ui::Seb> seb_;
    int frame_, wait_, x_, y_, margin_, scale_;
    bool enableColor_;
    Matrix transform_;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::Pictograph;
}
