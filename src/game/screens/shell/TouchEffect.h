#pragma once

#include <array>
#include <cstdint>
#include <variant>

#include "app/touch/SurfaceBase.h"
#include "base/value/Rect.h"
#include "graphics/Graphics.h"
#include "graphics/image/Image.h"

namespace sorel::game {

class Human;

// The echo of a tap: what was tapped swells and fades over all surfaces, for 400 ms of real time.
class TouchEffect {
public:
    enum : int { ID_BUTTON = 0, ID_BUILDTAB = 1, ID_HUMAN = 2, ID_MAPCHIP = 3 };  // the last one shows nothing

    struct Button {
        Ref<Image> image;
        float width, height;  // game units
        RectF source;
    };
    using Argument = std::variant<std::monostate, Button, Ref<Human>>;

    void Init(SurfaceBase& surface, int id, float x, float y, Ptr<const TouchComponent> area, Argument arg = {});
    bool Frame();  // true when it has ended
    void Draw(Graphics& g) const;

    Ptr<SurfaceBase> surface_;
    float x_ = 0, y_ = 0;    // the surface's game units
    float vx_ = 0, vy_ = 0;  // a second
    float ax_ = 0, ay_ = 0;
    int64_t time_ = 0;
    int64_t lastFrameTime_ = 0;
    long long key_ = 0;  // of the area that started it
    int id_ = ID_BUTTON;
    Argument arg_;
};

}  // namespace sorel::game
