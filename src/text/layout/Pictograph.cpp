/*
 * Keeps one registry of pictures by key for the whole program, and measures and draws the pictures
 * and controller buttons that stand in texts. Widths and drawing both read a picture's tag through
 * Shown, which fills what the tag leaves out from the registered picture. The picture is looked up
 * anew at each call, so a change to the registry shows at the next draw, while widths already laid
 * out stay as they were. The two visibility flags are read when drawing and not when measuring, so
 * hiding never moves the text around.
 */
#include "text/layout/Pictograph.h"

#include <algorithm>
#include <map>
#include <utility>

#include "base/java/StringEx.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/Varnulib.h"
#include "graphics/sprite/Seb.h"
#include "text/font/Font.h"
#include "text/language/Language.h"
#include "text/layout/Markup.h"
#include "text/layout/PictographDrawing.h"
#include "text/layout/TextBlock.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::ui {
namespace {

// Also reached without "∞", when the tag's number or the registered frame is -1.
constexpr int ALL_FRAMES = -1;

bool pictographVisible = true;
bool buttonVisible = true;

std::map<std::string, Ref<Pictograph>>& Registry() {
    static std::map<std::string, Ref<Pictograph>> registry;
    return registry;
}

// A parameter that ParseNumber rejects counts like a missing one, so a later parameter can be
// given without settling those before it.
int GetNumber(const Array<std::string>& parameters, int index, int fallback) {
    return index < parameters.Length() ? ParseNumber(parameters[index]).value_or(fallback) : fallback;
}

// In twelfths of the font size, like all measures of pictures.
float GetUnit(const Font& font) { return static_cast<float>(font.GetHeight()) / 12; }

// A registered picture as a tag wants it.
struct Shown {
    // Without a picture the other members keep their defaults and mean nothing, so callers test
    // picture first.
    explicit Shown(const Array<std::string>& parameters)
        : picture(parameters.empty() ? nullptr : TextLayout::GetPictograph(parameters[0])) {
        if (!picture) return;
        const bool isAnimated = parameters.Length() > 1 && parameters[1] == "∞";
        frame = isAnimated ? ALL_FRAMES : GetNumber(parameters, 1, picture->Frame());
        // The wait divides the draw count in DrawPictograph, so it must not be 0. The tag may say
        // 0, and so may SetWait, which takes any number.
        wait = std::max(1, GetNumber(parameters, 2, picture->Wait()));
        x = GetNumber(parameters, 3, picture->X());
        y = GetNumber(parameters, 4, picture->Y());
    }

    Ref<Pictograph> picture;
    int frame = 0, wait = 1, x = 0, y = 0;
};

}  // namespace

// The transform isn't a parameter: it starts as a default Matrix until SetTransform is called.
Pictograph::Pictograph(const std::string& key, const Ref<ui::Seb>& seb, int frame, int wait, int x, int y, int margin,
                       int scale, bool enableColor)
    : key_(key),
      seb_(seb),
      frame_(frame),
      wait_(std::max(wait, 1)),
      x_(x),
      y_(y),
      margin_(margin),
      scale_(scale),
      enableColor_(enableColor) {}

// A key that is already registered has its picture overwritten in place, so whoever holds the
// earlier Ref sees the new values. All members are copied, and with them the default transform, so
// one that was set before is lost.
Ref<Pictograph> TextLayout::AddPictograph(const std::string& key, const Ref<Seb>& seb, int frame, int wait, int x,
                                          int y, int margin, int scale, bool enableColor) {
    const Pictograph pictograph(key, seb, frame, wait, x, y, margin, scale, enableColor);
    Ref<Pictograph>& registered = Registry()[key];
    if (registered) {
        *registered = pictograph;
    } else {
        registered = MakeRef<Pictograph>(pictograph);
    }
    return registered;
}

Ref<Pictograph> TextLayout::GetPictograph(const std::string& key) {
    const auto found = Registry().find(key);
    return found == Registry().end() ? nullptr : found->second;
}

// Tags that still name the key then measure 0 and draw nothing.
void TextLayout::RemovePictograph(const std::string& key) { Registry().erase(key); }
void TextLayout::ClearPictographs() { Registry().clear(); }

void TextLayout::SetPictographVisible(bool visible) { pictographVisible = visible; }
bool TextLayout::IsPictographVisible() { return pictographVisible; }
void TextLayout::SetButtonVisible(bool visible) { buttonVisible = visible; }
bool TextLayout::IsButtonVisible() { return buttonVisible; }

// The sum is in twelfths of the font size. With x 1, margin 1, a right edge of 14 and a scale of
// 50 it is 16 * 50 / 100 = 8, and a font height of 24 makes each twelfth 2 pixels, so the picture
// takes 16. An unknown key takes no room.
float GetPictographWidth(const Array<std::string>& parameters, const Font& font) {
    const Shown shown(parameters);
    if (!shown.picture) return 0;
    const Pictograph& picture = *shown.picture;
    // An animation is measured without naming a frame, so its width doesn't depend on the draw
    // count and the text behind it stays still.
    const Rect rect =
        shown.frame == ALL_FRAMES ? picture.Seb()->GetBoundingRect() : picture.Seb()->GetBoundingRect(shown.frame);
    auto right = static_cast<float>(rect.X + rect.Width);
    auto bottom = static_cast<float>(rect.Y + rect.Height);
    picture.Transform().MapPoints(right, bottom);
    const int width = (shown.x + picture.Margin() + ToInt(right + 0.9F)) * picture.Scale() / 100;
    return static_cast<float>(ToInt(GetUnit(font) * static_cast<float>(width) + 0.01F));
}

void DrawPictograph(Graphics& g, const Array<std::string>& parameters, const Font& font, int color, float x, float y,
                    int draws, const TextWindow& window) {
    const Shown shown(parameters);
    if (!shown.picture || !pictographVisible) return;
    const Pictograph& picture = *shown.picture;
    Seb& seb = *picture.Seb();
    // With a wait of 3 and 4 frames, draw 7 shows frame 2 and draw 12 starts over at frame 0. A
    // fixed frame past the end shows the last one.
    const int frame = shown.frame == ALL_FRAMES ? Mod(draws / shown.wait, seb.GetMaxFrame())
                                                : std::min(shown.frame, seb.GetMaxFrame() - 1);

    const std::string language = StringEx::ToLowerCase(Language::GetLanguageCode());
    // Only the beginning of the code counts, so regional variants go with their language. All
    // other languages get the picture one twelfth lower.
    const bool isLower = !language.starts_with("ja") && !language.starts_with("ko") && !language.starts_with("zh");
    const float unit = GetUnit(font);
    x += unit * static_cast<float>(shown.x);
    y += unit * static_cast<float>(shown.y + (isLower ? 1 : 0));
    const Rect rect = seb.GetBoundingRect(frame);
    // Stands before the pushes below, so that this early return leaves nothing to pop.
    if (!window.Shows(y + unit * static_cast<float>(rect.Y), y + unit * static_cast<float>(rect.Y + rect.Height))) {
        return;
    }

    const float scale = unit * static_cast<float>(picture.Scale()) / 100;
    // Works on a copy, since the transform belongs to a picture that all texts share. The scale
    // comes after that transform: a unit of 2 at 50 percent gives 1.
    g.PushMatrix(Matrix(picture.Transform()).PostScale(scale, scale, 0, 0));
    if (picture.EnableColor()) g.PushBlendMode(Graphics::BLEND_LIGHT, color);
    // Pops in the reverse order of the pushes. EnableColor is asked a second time here, so it must
    // not change while the picture is drawn.
    const Guard pop([&] {
        if (picture.EnableColor()) g.PopBlendMode();
        g.PopMatrix();
    });
    seb.Draw(g, x, y, frame);
}

// One pixel is left free on either side. For a height of 24 the width is 26, and DrawButton puts
// the centre at 13.
float GetButtonWidth(const Font& font) { return static_cast<float>(font.GetHeight() + 2); }

// The glyphs are drawn for texts of four times the smallest size.
void DrawButton(Graphics& g, const Array<std::string>& parameters, const Font& font, float x, float y) {
    if (!buttonVisible || !Varnulib::resource) return;
    const auto size = static_cast<float>(font.GetHeight());
    const float scale = GetUnit(font) * 0.25F;
    // The button is drawn at the origin, then scaled, then moved to the middle of its place. At a
    // font height of 24 the scale is 0.5, at 48 it is 1.
    g.PushMatrix(Matrix::Scale(scale, scale, 0, 0).PostTranslate(x + size * 0.5F + 1, y + size * 0.5F));
    // The old value is taken as the guard is made, before the button is drawn, and put back
    // afterwards.
    const Guard pop([&, before = std::exchange(Varnulib::AutoCancelJoystick, false)] {  // a text asks for no button
        Varnulib::AutoCancelJoystick = before;
        g.PopMatrix();
    });
    Varnulib::DrawButtons(g, 0, 0, GetNumber(parameters, 0, 0), GetNumber(parameters, 1, 0), true, true);
}

}  // namespace sorel::varnu::ui
