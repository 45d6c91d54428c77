#pragma once

#include <array>

#include "core/Exception.h"

namespace sorel::varnu::ui {

// One layer of a sprite animation at one frame: a piece of a texture image, or a shape, and where it is drawn. It is
// empty where the layer has nothing at that frame; following an empty one throws a NullReferenceException.
class Sprite {
public:
    enum Shape : int {
        TEXID_NONE = -1,
        TEXID_FRECT = -2,
        TEXID_RECT = -3,
        TEXID_LINE = -4,
        TEXID_HIDELINE = -8,  // not drawn: two depth lines
        TEXID_HIDERECT = -9   // not drawn: the depth of the layers that follow
    };
    enum Field : int {
        SP_FRAME_NO,
        SP_TEX_ID,  // number of the image, or a kind of shape
        SP_U,       // corner of the piece in its image
        SP_V,
        SP_W,  // size
        SP_H,
        SP_TRANS_X,  // position from the animation's origin
        SP_TRANS_Y,
        SP_REVERS_U,  // 1: drawn mirrored
        SP_REVERS_V,
        SP_BLEND,  // 0 plain, 1 translucent, 2 additive, 3 subtractive, by the colour's alpha
        SP_COLOR,  // ARGB; -1 for what has none
        SP_END
    };

    Sprite() = default;
    explicit Sprite(const std::array<int, SP_END>& value) : value_(value), isEmpty_(false) {}

    bool IsEmpty() const { return isEmpty_; }
    explicit operator bool() const { return !isEmpty_; }

    bool IsDrawn() const { return !isEmpty_ && (TexId() >= 0 || (TexId() <= TEXID_FRECT && TexId() >= TEXID_LINE)); }

    int& operator[](int field) { return value_[Check(field)]; }
    int operator[](int field) const { return value_[Check(field)]; }

    int FrameNo() const { return (*this)[SP_FRAME_NO]; }
    int TexId() const { return (*this)[SP_TEX_ID]; }
    int U() const { return (*this)[SP_U]; }
    int V() const { return (*this)[SP_V]; }
    int W() const { return (*this)[SP_W]; }
    int H() const { return (*this)[SP_H]; }
    int X() const { return (*this)[SP_TRANS_X]; }
    int Y() const { return (*this)[SP_TRANS_Y]; }
    int TransX() const { return X(); }
    int TransY() const { return Y(); }
    int ReverseU() const { return (*this)[SP_REVERS_U]; }
    int ReverseV() const { return (*this)[SP_REVERS_V]; }
    int Blend() const { return (*this)[SP_BLEND]; }
    int Color() const { return (*this)[SP_COLOR]; }

private:
    size_t Check(int field) const {
        if (isEmpty_) [[unlikely]]
            ThrowNullReference();
        if (field < 0 || field >= SP_END) [[unlikely]]
            ThrowIndexOutOfRange(field, SP_END);
        return static_cast<size_t>(field);
    }

    std::array<int, SP_END> value_{};
    bool isEmpty_ = true;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::Sprite;
}
