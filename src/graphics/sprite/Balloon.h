#pragma once

#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "core/Argb.h"
#include "core/Ref.h"
#include "graphics/Rectangle.h"
#include "graphics/RectangleF.h"

namespace sorel::host {
struct Matrix4;
}

namespace sorel::varnu::ui {

class BalloonBody;
class Graphics;
class Seb;

// A short text in a box whose tail points down at a place. It stays inside the borders, spares the masks, and can keep
// room beside its text for pictures. On the screen it is drawn at once; drawn into an offscreen picture it waits there
// until the picture is drawn.
class Balloon {
public:
    enum Colors : int {
        Blue = Argb(0xFF0C45FB),
        Red = Argb(0xFFFF3838),
        Black = Argb(0xFF1E1E1E),
        Shadow = Argb(0xFFACACAC)
    };
    static constexpr int COLOR_BLUE = Blue;
    static constexpr int COLOR_RED = Red;
    static constexpr int COLOR_BLACK = Black;
    static constexpr int COLOR_SHADOW = Shadow;

    // Draw into the spaces that a balloon keeps free for pictures: above its text, left of it and right of it. The
    // second form also gets the number of draws so far.
    using BalloonRender = std::function<void(Graphics&, float, const RectangleF&, const RectangleF&)>;
    using BalloonRender2 = std::function<void(Graphics&, float, const RectangleF&, const RectangleF&, int)>;
    // Draws into the space on the right alone, between its edges.
    using RightRender = std::function<void(Graphics&, int left, int right)>;

    explicit Balloon(const std::string& text, int color = Black);

    const std::string& Text() const { return text_; }
    void SetText(const std::string& text);  // is translated

    int TextColor;
    float Scale = 1;
    Ref<varnu::ui::Seb> Seb;  // frames 0 to 8 are the box, row by row, frame 9 is the tail
    int FontSize = 9;
    int WidthMax = 0;   // the font shrinks for a text that is wider; 0: never
    int Frame = 0;      // counts the draws
    float scale2_ = 1;  // how much larger the picture is drawn on which it waits

    void SetSpace(int left, int right, int top, int bottom, BalloonRender render = {});
    void SetSpace(int left, int right, int top, int bottom, BalloonRender2 render);
    // As wide as these pictures, which are drawn in the rooms.
    void SetSpace(const Ref<varnu::ui::Seb>& leftSeb, int leftFrame, const Ref<varnu::ui::Seb>& rightSeb,
                  int rightFrame, int top, int bottom, BalloonRender render = {});
    void SetSpace(const Ref<varnu::ui::Seb>& leftSeb, int leftFrame, const Ref<varnu::ui::Seb>& rightSeb,
                  int rightFrame, int top, int bottom, BalloonRender2 render);
    // A small render takes no memory, however often it is set.
    void SetRightSpace(int width, const RightRender& render);
    void SetTail(bool show) { isTail_ = show; }
    void SetShadow(bool show, int color = Shadow) { isShadow_ = show, shadowColor_ = color; }
    void SetClip(float x, float y, float width, float height);
    void AddMask(int x, int y, int width, int height);

    void Draw(Graphics& g, float x, float y);
    // The matrix brings borders, clip and masks to where the balloon is drawn.
    void Draw(Graphics& g, float x, float y, const host::Matrix4& matrix);

    // What all balloons stay inside; NaN leaves an edge open.
    static void SetBorder(float left, float right, float top, float bottom);

    // A picture with ready-made boxes, from which plain balloons are drawn in one piece.
    static void MakeTemplate();
    static bool HasTemplate();

    static void DrawTemplate(Graphics& g, float x, float y, float width, float height);
    static void DrawRepeat(Graphics& g, float x, float y, float width, float height, varnu::ui::Seb& seb, int frame);
    static float Clamp(float value, float min, float max) { return ClampMin(ClampMax(value, max), min); }
    static float ClampMin(float value, float min) { return value < min ? min : value; }
    static float ClampMax(float value, float max) { return value > max ? max : value; }

private:
    static constexpr float NONE = std::numeric_limits<float>::quiet_NaN();
    inline static RectangleF border_{NONE, NONE, NONE, NONE};

    static Ref<varnu::ui::Seb> BuiltInSeb();  // null while the package isn't loaded

    void Queue(Graphics& g, float x, float y) const;
    void DrawNow(Graphics& g, float x, float y, const host::Matrix4& matrix);
    // The text and the rooms for pictures. By overhang it is wider than its place.
    void DrawContents(Graphics& g, const BalloonBody& body, const RectangleF& box, int overhang, int fontSize);
    void DrawText(Graphics& g, float x, float y) const;

    std::string text_;
    bool isTail_ = true;
    bool isShadow_ = true;
    int shadowColor_ = Shadow;
    int leftSpace_ = 0;
    int rightSpace_ = 0;
    int topSpace_ = 0;
    int bottomSpace_ = 0;
    Ref<varnu::ui::Seb> leftSpaceSeb_;
    int leftSpaceSebFrame_ = 0;
    Ref<varnu::ui::Seb> rightSpaceSeb_;
    int rightSpaceSebFrame_ = 0;
    BalloonRender render_;
    BalloonRender2 render2_;
    RightRender rightRender_;
    std::vector<Rectangle> maskList_;
    std::optional<RectangleF> clip_;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::Balloon;
}
