/*
 * Draws images, whole or in part, with the image clip and flip mode of the shared state applied.
 * The public overloads work out a source and a target rectangle and end in _drawImage, which
 * culls, clips, pushes the flip matrix and then chooses a path. A plain image goes straight to
 * _drawBitmap. An optimised one goes through DrawBlock or DrawSprite, which find the cell, then
 * DrawPieces, which walks its passes, and DrawPiece, which cuts each piece to the part. Clipping
 * has to come before flipping, because the flip turns about the middle of what the clip has left.
 */
#include <algorithm>
#include <cmath>

#include "base/math/VarnuMath.h"
#include "base/runtime/Config.h"
#include "base/runtime/Profiler.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/GraphicsState.h"
#include "graphics/LocalFrame.h"
#include "graphics/Matrix.h"
#include "graphics/atlas/ImageAtlas.h"
#include "graphics/image/Image.h"
#include "graphics/image/ImageDrawing.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::ui {
namespace {

// What is drawn of an image, and where.
struct Part {
    float dx, dy, width, height;
    int sx, sy;
    float swidth, sheight;
};

// Cuts one axis to the image clip, and the source with it; a mirrored picture loses the other end of its source. False
// when nothing is left.
bool ClipAxis(float clip, float clipSize, bool mirrored, float& position, float& size, int& source, float& sourceSize) {
    // With position 10, size 20, clip 15 to 115 and source 0 to 40, begin is 15 and end 30, so the
    // source becomes 10 to 40. Mirrored, the left of the target shows the right of the source, so
    // the start becomes 0 + 40 - 30 - 10 = 0 and the source 0 to 30.
    const float begin = std::max(position, clip);
    const float end = std::min(position + size, clip + clipSize);
    const float newSource = (begin - position) / size * sourceSize + static_cast<float>(source);
    const float newSize = (end - position) / size * sourceSize + static_cast<float>(source) - newSource;
    int newSourceInt = ToInt(newSource);
    if (mirrored) {
        newSourceInt = ToInt(static_cast<float>(2 * source) + sourceSize - newSize - static_cast<float>(newSourceInt));
    }
    // Written last, as the formulas above need the old values. They are written even when the
    // answer is false, so the caller must then drop the part.
    position = begin;
    size = end - begin;
    source = newSourceInt;
    sourceSize = newSize;
    return size > 0 && sourceSize > 0;
}

void WarnOfImageClip() {
    static bool warned = false;
    // While PRINT is off the flag stays unset, so the one toast can still appear later.
    if (warned || !Config::PRINT) return;
    warned = true;
    VarnuPlugin::ShowToast("sebを使って最適化した画像に ImageClip は使えません。", 0);
}

// False when the image clip leaves nothing.
bool ClipImage(const GraphicsState& s, const Image& image, Part& part) {
    const auto [x, y, width, height] = s.imageClip_;
    // A NaN in the position or the size switches the clip off for that axis alone.
    const bool horizontal = !std::isnan(x) && !std::isnan(width);
    const bool vertical = !std::isnan(y) && !std::isnan(height);
    if (!horizontal && !vertical) return true;
    // Sprites are matched by their exact source rectangle in DrawSprite; a trimmed one would match
    // none, so they are drawn uncut.
    if (image.HasOptimize() && !image.optimizeSeb_.empty()) {
        WarnOfImageClip();
        return true;
    }
    return (!horizontal || ClipAxis(x, width, (s.flipmode_ & 1) != 0, part.dx, part.width, part.sx, part.swidth)) &&
           (!vertical || ClipAxis(y, height, (s.flipmode_ & 2) != 0, part.dy, part.height, part.sy, part.sheight));
}

// A flipped image turns or mirrors about the middle of its source, laid at its position.
Matrix FlipMatrix(int mode, float width, float height) {
    // Modes above FLIP_ROTATE make a quarter turn. For the others bit 1 mirrors across and bit 2
    // up and down; both together amount to a half turn.
    if (mode > Graphics::FLIP_ROTATE) return Matrix::Rotate(-90, width / 2, height / 2);
    return Matrix::Scale((mode & 1) != 0 ? -1.0F : 1.0F, (mode & 2) != 0 ? -1.0F : 1.0F, width / 2, height / 2);
}

// One piece of an optimised image. The part begins at (offX, offY) of the piece, which may lie outside.
void DrawPiece(Graphics& g, const Ref<Image>& image, const Image::Piece& piece, const Part& part, float offX,
               float offY) {
    const int ref = piece[Image::OPT_REF];
    // A reference of -1 means the piece lies in this image itself; other values index images_, and
    // one that can't be resolved draws nothing.
    const bool isOther = ref != -1;
    if (isOther && (!image->images_ || ref < 0 || ref >= image->images_->Length())) return;
    const Ref<Image>& source = isOther ? (*image->images_)[ref] : image;
    if (!source) return;

    RectangleF rect(part.dx, part.dy, part.dx + part.width, part.dy + part.height);
    // Trims one axis to the piece, moving the target edges by the same amount times the scale.
    // With offset -4, 20 visible, scale 2 and size 10, begin moves on by 8 and 16 remain; these
    // run 6 past the piece, so end comes back by 12 and 10 remain.
    const auto cut = [](float& begin, float& end, float& offset, float visible, float scale, int size) {
        if (offset < 0) {
            begin -= scale * offset;
            visible += offset;
            offset = 0;
        }
        const float over = offset + visible - static_cast<float>(size);
        if (over > 0) {
            end -= scale * over;
            visible -= over;
        }
        return visible;
    };
    const float width = cut(rect.left, rect.right, offX, part.swidth, part.width / part.swidth, piece[Image::OPT_SRCW]);
    const float height =
        cut(rect.top, rect.bottom, offY, part.sheight, part.height / part.sheight, piece[Image::OPT_SRCH]);
    // Must follow both cuts, which raise a negative offX or offY to 0.
    const float sx = offX + static_cast<float>(piece[Image::OPT_SRCX]);
    const float sy = offY + static_cast<float>(piece[Image::OPT_SRCY]);
    if (!g.CheckLocalMatrix()) {
        g._drawBitmap(source, rect.left, rect.top, rect.Width(), rect.Height(), sx, sy, width, height);
        return;
    }
    // All pieces turn about the corner of the whole.
    g.PushMatrix(Matrix::Translate(rect.left - part.dx, rect.top - part.dy));
    // Undoes the push when the function is left, so the next piece starts from the same matrix.
    const Guard pop([&] { g.PopMatrix(); });
    g._drawBitmap(source, part.dx, part.dy, rect.Width(), rect.Height(), sx, sy, width, height);
}

void DrawPieces(Graphics& g, const Ref<Image>& image, const Part& part, int cellX, int cellY, int offX, int offY) {
    // Passes are drawn in rising order, so a later one lands on top; a pass without a piece is
    // skipped.
    for (int pass = 0; pass < image->optimizePass_; pass++) {
        if (const std::optional<Image::Piece> piece = image->GetOptimize(cellX, cellY, pass)) {
            // Subtracting the piece's own place in the cell makes the offset relative to the
            // piece: one that begins at 3 gives -3 for a part at 0, and DrawPiece then leaves that
            // margin empty.
            DrawPiece(g, image, *piece, part, static_cast<float>(offX - (*piece)[Image::OPT_X]),
                      static_cast<float>(offY - (*piece)[Image::OPT_Y]));
        }
    }
}

// Only whole sprites of a sprite set can be drawn.
void DrawSprite(Graphics& g, const Ref<Image>& image, const Part& part) {
    for (int sprite = 0; sprite < image->optimizeSeb_.Length() / Image::OPTSEB_END; sprite++) {
        // The first sprite whose rectangle equals the source is drawn, with its index as the
        // cell's x; without a match nothing is drawn.
        const auto [u, v, w, h] = image->GetOptimizeSeb(sprite);
        if (u != part.sx || v != part.sy || static_cast<float>(w) != part.swidth ||
            static_cast<float>(h) != part.sheight) {
            continue;
        }
        DrawPieces(g, image, part, sprite, 0, 0, 0);
        return;
    }
}

// The block that holds the source's corner; what reaches into the next one isn't drawn.
void DrawBlock(Graphics& g, const Ref<Image>& image, Part part) {
    // Turns source values given in standard size into pixels of the block grid. Four blocks of 64
    // with a standard size of 128 give a scale of 2, so source 10 and size 30 become 20 and 60.
    // Only the source changes, not the size on screen; a standard below 1 means the values are
    // pixels already.
    const auto toPixels = [](int blocks, int block, int standard, int& source, float& size) {
        if (standard < 1) return;
        const float scale = static_cast<float>(blocks * block) / static_cast<float>(standard);
        source = ToInt(scale * static_cast<float>(source));
        // The 0.01 keeps a product such as 59.999 from being cut to 59.
        size = std::trunc(size * scale + 0.01F);
    };
    const int blockWidth = image->optimizeBlockWidth_;
    const int blockHeight = image->optimizeBlockHeight_;
    toPixels(image->optimizeWidthNum_, blockWidth, image->standardWidth_, part.sx, part.swidth);
    toPixels(image->optimizeHeightNum_, blockHeight, image->standardHeight_, part.sy, part.sheight);
    // With blocks 64 wide, sx 130 falls in column 2 at offset 2. A corner outside the grid draws
    // nothing.
    const int column = Div(part.sx, blockWidth);
    const int row = Div(part.sy, blockHeight);
    if (column < 0 || row < 0 || column >= image->optimizeWidthNum_ || row >= image->optimizeHeightNum_) return;
    DrawPieces(g, image, part, column, row, part.sx - column * blockWidth, part.sy - row * blockHeight);
}

}  // namespace

void Graphics::ImageCheckUse(const Ref<Image>& image) {
    if (image) image->CheckUse();
}

void Graphics::DrawImage(const Ref<Image>& image, float x, float y) {
    if (!CheckImage(image)) return;
    image->CheckUse();
    if (!image->HasOptimize()) {
        const Ptr<const AtlasRegion> region = image->PackedRegion();
        // The standard size goes first, then the size of the atlas region, then the image's own.
        const int width = image->standardWidth_ > 0 ? image->standardWidth_ : region ? region->Width : image->width_;
        const int height = image->standardHeight_ > 0 ? image->standardHeight_
                           : region                   ? region->Height
                                                      : image->height_;
        DrawImage(image, x, y, 0, 0, width, height);
        return;
    }
    // Gives the size of one block in the units the caller sees, which DrawBlock scales back to
    // pixels.
    const auto size = [](int blocks, int block, int standard) {
        return standard > 0 ? static_cast<float>(standard) / static_cast<float>(blocks) : static_cast<float>(block);
    };
    const int columns = image->optimizeWidthNum_;
    const int rows = image->optimizeHeightNum_;
    const float width = size(columns, image->optimizeBlockWidth_, image->standardWidth_);
    const float height = size(rows, image->optimizeBlockHeight_, image->standardHeight_);
    // The blocks turn together, and when they are mirrored they change places.
    const Area clip = state_->imageClip_;
    // Keeps the position from before the frame, which may change x and y. The clip is then shifted
    // by the same difference; an axis that is off stays off, as NaN plus anything is NaN.
    const std::array place = {x, y};
    const LocalFrame frame(*this, x, y);
    // Declared after the frame, so the clip is put back before the frame ends.
    const Guard restoreClip([&] { state_->imageClip_ = clip; });
    state_->imageClip_ = {clip[0] + x - place[0], clip[1] + y - place[1], clip[2], clip[3]};
    const int mode = state_->flipmode_ <= FLIP_ROTATE ? state_->flipmode_ : +FLIP_NONE;
    for (int row = 0; row < rows; row++) {
        const float top = static_cast<float>(row) * height;
        // With 3 rows mirrored, row 0 goes to place 2; _drawImage mirrors the block's own picture.
        const int placeY = (mode & FLIP_VERTICAL) != 0 ? rows - 1 - row : row;
        for (int column = 0; column < columns; column++) {
            const float left = static_cast<float>(column) * width;
            const int placeX = (mode & FLIP_HORIZONTAL) != 0 ? columns - 1 - column : column;
            // The source start is rounded up to stay inside its own block: with 100 over 3 blocks
            // the second begins at 33.33, and 33 would still belong to the first.
            _drawImage(image, x + static_cast<float>(placeX) * width, y + static_cast<float>(placeY) * height, width,
                       height, ToInt(std::ceil(left)), ToInt(std::ceil(top)), width, height);
        }
    }
}

void Graphics::DrawImage(const Ref<Image>& image, float dx, float dy, int sx, int sy, int width, int height) {
    DrawScaledImage(image, dx, dy, static_cast<float>(width), static_cast<float>(height), sx, sy, width, height);
}

void Graphics::DrawScaledImage(const Ref<Image>& image, float dx, float dy, float width, float height, int sx, int sy,
                               int swidth, int sheight) {
    if (!CheckImage(image)) return;
    _drawImage(image, dx, dy, width, height, sx, sy, static_cast<float>(swidth), static_cast<float>(sheight));
}

void Graphics::_drawImage(const Ref<Image>& image, float dx, float dy, float width, float height, int sx, int sy,
                          float swidth, float sheight) {
    if (!image) return;
    const GraphicsState& s = *state_;
    // The test uses the plain coordinates, so it holds only while no local matrix moves the
    // drawing.
    if (s.culling_ && !CheckLocalMatrix() &&
        !VarnuMath::CheckHitRect(dx, dy, width, height, s.culling_->left, s.culling_->top, s.culling_->Width(),
                                 s.culling_->Height())) {
        return;
    }
    const auto sample = Profiler::BeginSample("DrawImage");
    image->CheckUse();
    Part part = {dx, dy, width, height, sx, sy, swidth, sheight};
    if (!ClipImage(s, *image, part)) return;

    // Remembered once, so that push and pop stay paired.
    const bool flipped = s.flipmode_ != FLIP_NONE;
    if (flipped) PushMatrix(FlipMatrix(s.flipmode_, part.swidth, part.sheight));
    const Guard unflip([&] {
        if (flipped) PopMatrix();
    });
    if (!image->HasOptimize()) {
        _drawBitmap(image, part.dx, part.dy, part.width, part.height, static_cast<float>(part.sx),
                    static_cast<float>(part.sy), part.swidth, part.sheight);
        return;
    }
    if (image->optimizeSeb_.empty()) {
        DrawBlock(*this, image, part);
    } else {
        DrawSprite(*this, image, part);
    }
    image->checkCount_ = Config::checkCount_;  // its pieces may all come from other images
}

}  // namespace sorel::varnu::ui
