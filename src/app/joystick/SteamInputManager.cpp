/*
 * Draws three touch buttons on the desktop platform and answers what is done with them. The draw
 * methods share DrawTouchButton, which draws the sprite and then gives its scaled rectangle to the
 * caller's addTouch, together with an option whose callback receives the touch events. The review
 * button also depends on steamThanksState_, which is -1 until the preference is read and 1 once
 * the button was used: OpenStorePage sets it, the next draw obeys it and ForgetReview takes it
 * back to -1. The other two buttons share downButtonTime_, the start of the hold that opens a
 * debug form.
 */
#include "app/joystick/SteamInputManager.h"

#include <algorithm>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/FormManagerBase.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "app/touch/TouchOption.h"
#include "base/java/JSystem.h"
#include "base/runtime/Config.h"
#include "core/Guard.h"
#include "graphics/Graphics.h"
#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "host/Preferences.h"
#include "host/Settings.h"
#include "platform/forms/TrophyManagementForm.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {
namespace {

constexpr const char* PREF_STEAM_REVIEW = "@STEAM_THANKS";

constexpr int GAMEPAD_VALUE = 20211130;
constexpr int KEYBOARD_VALUE = 20220329;
constexpr int REVIEW_VALUE = 20220418;
constexpr float BUTTON_SCALE = 0.5F;
constexpr float REVIEW_SCALE = 0.15F;
constexpr int BUTTON_MARGIN = 15;
constexpr int REVIEW_MARGIN = 5;
constexpr int REVIEW_GLYPH_SIZE = 67;
constexpr int GAMEPAD_GLYPH_ID = 24;
constexpr int GAMEPAD_GLYPH_OFFSET = 14;
constexpr int64_t DEBUG_HOLD_MILLIS = 3000;

int64_t downButtonTime_ = 0;
int steamThanksState_ = -1;  // not read yet

struct Place {
    int x, y;
    float scale;
    // Registered with the touch area and asked for in CheckTouch, so both calls have to take them
    // from the same Place.
    int id, value;
};

// Scales the offset as well as the size, since the rectangle is relative to the point where the
// sprite is drawn. At 0.5, (-100, -40, 200, 80) becomes (-50, -20, 100, 40).
Rect ScaledRect(const Seb& sprite, float scale) {
    const Rect rect = sprite.GetBRect(0);
    const auto scaled = [&](int length) { return ToInt(static_cast<float>(length) * scale); };
    return {scaled(rect.X), scaled(rect.Y), scaled(rect.Width), scaled(rect.Height)};
}

// Larger and lighter while it is touched.
void DrawSprite(Graphics& g, Seb& sprite, const Place& place) {
    const bool touched = SurfaceManagerBase::CurrentSurface()->CheckTouch(place.id, place.value);
    // A button of scale 0.5 is drawn at 0.55 while touched; its touch area comes from place.scale
    // and doesn't grow.
    const float scale = touched ? place.scale * 1.1F : place.scale;
    g.PushMatrix(Matrix::Scale(scale, scale, 0, 0));
    g.PushBlendMode();
    const Guard pop([&] {
        g.PopBlendMode();
        g.PopMatrix();
    });
    if (touched) g.SetBlendMode(Graphics::BLEND_COLOR, Argb(0x80FFFFFF));
    sprite.Draw(g, place.x, place.y, 0);
}

// The touch area is taken from outline, which may be another sprite than the one drawn. With the
// example of ScaledRect, a button at (300, 200) registers (250, 180, 100, 40).
void DrawTouchButton(Graphics& g, Seb& sprite, const Seb& outline, const Place& place,
                     const SteamInputManager::AddTouchDelegate& addTouch, const Ref<TouchOption>& option) {
    g.PushOrigin(0, 0, false);
    const Guard pop([&] { g.PopOrigin(); });
    DrawSprite(g, sprite, place);
    const Rect area = ScaledRect(outline, place.scale);
    addTouch(g, place.id, place.x + area.X, place.y + area.Y, area.Width, area.Height, place.value, option);
}

Ref<TouchOption> WithMargin(int margin) { return TouchOption::Create()->Margin(margin, margin, margin, margin); }

void OpenTrophiesWhenHeld(const TouchEvent& event) {
    if (!Config::DEBUG) return;
    const int64_t now = JSystem::CurrentTimeMillis();
    // Entered at 10000, the button does nothing at 13000 and opens the form at 13001.
    if (event.type == TouchEvent::TYPE_ENTER) downButtonTime_ = now;
    if (event.type != TouchEvent::TYPE_ON || now - downButtonTime_ <= DEBUG_HOLD_MILLIS) return;
    FormManagerBase::GetInstance()->Push(MakeRef<TrophyManagementForm>());
    // Starts the count anew, or the next TYPE_ON would push another form.
    downButtonTime_ = now;
}

void OpenControllerMap(const TouchEvent& event) {
    // Comes before the test for TYPE_UP, because the hold is measured with the other events.
    OpenTrophiesWhenHeld(event);
    if (event.type != TouchEvent::TYPE_UP) return;
    Canvas::OpenBrowser(host::Settings::Get("community-site") + "controller/?lang=" + Language::GetLanguageCode());
}

// A controller's button sends the click alone, a finger the release and the click.
void OpenStorePage(const TouchEvent& event) {
    const bool used = event.type == TouchEvent::TYPE_UP || event.type == TouchEvent::TYPE_CLICK;
    // The second event of a finger finds the state at 1 and ends here, so the page opens once.
    if (!used || steamThanksState_ == 1) return;
    host::Preferences::GetInstance().SetInt(PREF_STEAM_REVIEW, steamThanksState_ = 1);
    host::Preferences::GetInstance().Save();
    Canvas::OpenBrowser(host::Settings::Get("store-page"));
}

}  // namespace

void SteamInputManager::Button::CreateVisibility(Image& image) {
    Array<host::Color> pixels = image.GetPixels(0, 0, image.GetWidth(), image.GetHeight());
    for (host::Color& pixel : pixels) {
        if (pixel.a <= 0) continue;
        // One visible pixel that isn't nearly white ends the method before SetPixels, so a
        // coloured picture stays as it is. Otherwise 0.95 becomes about 0.05, and alpha is kept.
        if (std::min({pixel.r, pixel.g, pixel.b}) < 0.9F) return;
        pixel = {1 - pixel.r, 1 - pixel.g, 1 - pixel.b, pixel.a};
    }
    image.SetPixels(0, 0, image.GetWidth(), image.GetHeight(), pixels);
    image.Apply();
}

void SteamInputManager::ForgetReview() { steamThanksState_ = -1; }

// The argument is ignored: whatever button is asked for, the picture is that of the right click.
Ref<Image> SteamInputManager::GetMouseButtonImage(int) {
    const Seb& sprite = Varnulib::RightClick();
    return sprite.GetImage(sprite.GetSprite(0, 0).TexId());
}

void SteamInputManager::DrawButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method) {
    if (Config::Platform() != Config::x86) return;
    DrawTouchButton(g, Varnulib::ButtonGamePad(), Varnulib::ButtonGamePad(), {x, y, BUTTON_SCALE, id, GAMEPAD_VALUE},
                    method, WithMargin(BUTTON_MARGIN)->OnTouchEvent(OpenTrophiesWhenHeld));
    // The glyph is placed in pixels, the button in units. With a ratio of 200, unit 114 becomes
    // (114 - 14) * 200 / 100 = 200.
    const auto pixels = [ratio = IApplication::GetCurrentApp()->GetScaleRatio(false)](int units) {
        return ToInt(static_cast<float>(units - GAMEPAD_GLYPH_OFFSET) * ratio / 100);
    };
    Canvas::GetInstance().SetJoystickButtonDraw(Canvas::JOYSTICK_INDEX_ZL, pixels(x), pixels(y), GAMEPAD_GLYPH_ID, 100);
}

void SteamInputManager::DrawKeyboardButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method) {
    if (Config::Platform() != Config::x86) return;
    // The outline is the gamepad's, so both buttons have a touch area of the same size.
    DrawTouchButton(g, Varnulib::ButtonKeyboard(), Varnulib::ButtonGamePad(), {x, y, BUTTON_SCALE, id, KEYBOARD_VALUE},
                    method, WithMargin(BUTTON_MARGIN)->OnTouchEvent(OpenControllerMap));
}

void SteamInputManager::DrawReviewButton(Graphics& g, int x, int y, float scale, int anchor, int id,
                                         const AddTouchDelegate& method, Joystick::Buttons button) {
    if (Config::Platform() != Config::x86) return;
    if (steamThanksState_ == -1) steamThanksState_ = host::Preferences::GetInstance().GetInt(PREF_STEAM_REVIEW);
    if (steamThanksState_ == 1) return;
    Seb& sprite = Varnulib::ButtonReview();
    const Rect size = ScaledRect(sprite, scale * REVIEW_SCALE);
    // Moves x from the anchored edge to the middle. A sprite 200 wide at scale 1 measures 30 here,
    // so x moves by 15, to the right for a left anchor. Without a horizontal flag x is the middle
    // already.
    x += anchor & Graphics::ANCHOR_LEFT ? size.Width / 2 : anchor & Graphics::ANCHOR_RIGHT ? -size.Width / 2 : 0;
    y += anchor & Graphics::ANCHOR_TOP ? size.Height / 2 : anchor & Graphics::ANCHOR_BOTTOM ? -size.Height / 2 : 0;
    const Ref<TouchOption> option = WithMargin(REVIEW_MARGIN)
                                        ->Flag(TouchOption::FLAG_MAX_PRIORITY)
                                        ->Button(static_cast<int>(button), 0, 0, 0, REVIEW_GLYPH_SIZE)
                                        ->OnTouchEvent(OpenStorePage);
    DrawTouchButton(g, sprite, sprite, {x, y, scale * REVIEW_SCALE, id, REVIEW_VALUE}, method, option);
    if (Config::FRAMEWORK) return;
    g.PushOrigin(0, 0, false);
    const Guard pop([&] { g.PopOrigin(); });
    Joystick::ShowButton(g, button, x + size.Right(), y, REVIEW_GLYPH_SIZE);
}

}  // namespace sorel::varnu::ui
