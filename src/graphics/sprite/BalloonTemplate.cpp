/*
 * Paints balloon bodies 10 to 110 wide into one image, so that a body can later be drawn as a
 * single picture. MakeTemplate arranges the pieces and renders them, and DrawReadyMade takes the
 * narrowest one that is wide enough and shrinks it to the box. Until MakeTemplate has found the
 * built-in animation, DrawReadyMade returns false and the body is drawn piece by piece.
 */
#include <algorithm>
#include <array>

#include "base/value/Rect.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/Varnulib.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Balloon.h"
#include "graphics/sprite/BalloonBody.h"
#include "storage/ResourceManager.h"

namespace sorel::varnu::ui {
namespace {

constexpr int STEP = 10;
constexpr int WIDEST = 110;

// Ready-made bodies, from the narrowest to the widest.
struct Template {
    Ref<Image> image;
    Ref<Seb> seb;
    std::vector<Rect> pieces;
};

Template& Made() {
    // Never deleted, so the image isn't released by static destruction at exit.
    static Template& made = *new Template;
    return made;
}

RectangleF ToBox(float x, float y, float width, float height) { return {x, y, x + width, y + height}; }

// Two to a row, as wide as the widest one together.
std::vector<Rect> Arrange(int height) {
    std::vector<Rect> pieces;
    // The first row holds 110 alone, the next 10 and 100, the last 50 and 60. A gap of one lies
    // between neighbors, so a row takes up to 111.
    for (int width = 0; width < WIDEST / 2; width += STEP) {
        const int y = width / STEP * (height + BalloonBody::TAIL_HEIGHT + 1);
        if (width > 0) pieces.emplace_back(0, y, width, height + BalloonBody::TAIL_HEIGHT);
        pieces.emplace_back(width > 0 ? width + 1 : 0, y, WIDEST - width, height + BalloonBody::TAIL_HEIGHT);
    }
    // The search in DrawReadyMade stops at the first piece that is wide enough, which is the
    // closest one only in ascending order.
    std::sort(pieces.begin(), pieces.end(), [](const Rect& a, const Rect& b) { return a.Width < b.Width; });
    return pieces;
}

}  // namespace

Ref<Seb> Balloon::BuiltInSeb() {
    if (!Varnulib::resource || Varnulib::seb().Length() <= Varnulib::BALLOON) return nullptr;
    return Varnulib::seb()[Varnulib::BALLOON];
}

void Balloon::MakeTemplate() {
    Template& made = Made();
    if (made.image) made.image->Dispose();
    // This also empties the image and the pieces, so without an animation no template is left.
    made = {.seb = BuiltInSeb()};
    if (!made.seb) return;
    const BalloonBody body(made.seb);
    const int height = body.Top() + body.Bottom();
    made.pieces = Arrange(height);
    // Gives 6, one for each pass of the loop in Arrange; the two have to change together.
    const int rows = (WIDEST / STEP + 1) / 2;
    made.image = Image::CreateImage(Image::GetPowerOf2Value(WIDEST + 1),
                                    Image::GetPowerOf2Value(rows * (height + BalloonBody::TAIL_HEIGHT + 1)),
                                    Image::Format::ARGB32, Image::Filter::Point);
    made.image->SetName("Balloon");
    Offscreen::Render(made.image, [&](Graphics& g, Offscreen&) {
        for (const Rect& piece : made.pieces) {
            DrawTemplate(g, static_cast<float>(piece.X), static_cast<float>(piece.Y), static_cast<float>(piece.Width),
                         static_cast<float>(height));
        }
        return true;
    });
}

bool Balloon::HasTemplate() { return Made().image && !Made().image->IsDisposed(); }

void Balloon::DrawTemplate(Graphics& g, float x, float y, float width, float height) {
    const BalloonBody body(BuiltInSeb());
    const RectangleF box = ToBox(x, y, width, height);
    body.Draw(g, box);
    // At width 10 the tail would start at 0, less than the 4 that DrawTail asks for, so that piece
    // has none.
    body.DrawTail(g, box, x + static_cast<float>(ToInt(width) / 2 - 5));
}

bool BalloonBody::DrawReadyMade(Graphics& g, const RectangleF& box) const {
    const Template& made = Made();
    // The pieces are just as high as both edges, so a box raised by extra space or a large font
    // doesn't match.
    if (!made.image || seb_ != made.seb || ToInt(box.Height()) != top_ + bottom_) return false;
    // Narrow ones would show that they are stretched.
    constexpr int NARROW = 24;
    const int width = ToInt(box.Width());
    const auto piece =
        std::find_if(made.pieces.begin(), made.pieces.end(), [&](const Rect& each) { return each.Width >= width; });
    // A width of 46 takes the piece of 50. 20 fits exactly, 22 would need the piece of 30 and is
    // refused, and above 110 there is none.
    if (piece == made.pieces.end() || (width <= NARROW && piece->Width != width)) return false;
    g.DrawScaledImage(made.image, box.left, box.top, box.Width(), static_cast<float>(piece->Height), piece->X, piece->Y,
                      piece->Width, piece->Height);
    return true;
}

}  // namespace sorel::varnu::ui
