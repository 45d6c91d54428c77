/*
 * Draws the framework's own sprites: spinners, link buttons, controller glyphs, the new mark and
 * the touch ripple. The sprite sets come out of the shared resource package, so that has to be set
 * first. The spinners keep their progress in variables of this namespace, which all callers share.
 * Matrices, fonts and render modes that a drawing sets are undone by guards, also when a sprite
 * set can't be reached and throws.
 */
#include "graphics/Varnulib.h"

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "app/joystick/SteamInputManager.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "app/touch/TouchOption.h"
#include "base/java/JSystem.h"
#include "base/math/Graph.h"
#include "base/runtime/Config.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/Matrix.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"
#include "text/language/Language.h"

namespace sorel::R::Library {
namespace {

using varnu::ui::Canvas;

// The spinner's steps.
constexpr int STEP_MILLIS = 100;
constexpr int RESTART_MILLIS = 10000;
constexpr int STEP_ANGLE = 30;
constexpr int STEPS = 12;

constexpr int PRIVACY_VALUE = 310;
constexpr int CURRENCY_VALUE = 561;
constexpr int TOUCH_MARGIN = 10;

constexpr int RIPPLE_SIDE = 80;

// Shared by all connecting spinners, so several drawn at the same time turn together instead of
// each running faster.
int64_t lastConnectingTime_ = 0;
int connectingFrame_ = 0;
int autosaveFrame_ = 0;
int autosaveX_ = 0;
int autosaveY_ = 0;

// Twelve steps of 30 degrees make a full turn, so the count may grow on: step 14 is step 2, at 60
// degrees.
Matrix Turned(int step) { return Matrix::Rotate(static_cast<float>(step % STEPS * STEP_ANGLE), 0, 0); }

// A button of one frame and, for the time it is touched, the next one. Gives its rectangle.
Rect DrawLinkButton(Graphics& g, Seb& seb, int frame, int x, int y, int touchId, int value, int anchor,
                    std::string (*url)()) {
    const Rect size = seb.GetBRect(frame);
    const auto [left, top] = Graphics::GetAnchorPosition(x, y, size.Width, size.Height, anchor);
    SurfaceBase& surface = *SurfaceManagerBase::CurrentSurface();
    seb.Draw(g, static_cast<float>(left), static_cast<float>(top),
             surface.CheckTouch(touchId, value) ? frame + 1 : frame);
    // The touch area takes in the origin of the graphics and reaches 10 beyond the picture on each
    // side: 100 by 40 becomes 120 by 60. The handler keeps just the function pointer, so nothing
    // of this call has to outlive it, and the address is built when the touch is released.
    surface.AddTouchComponent(touchId, left + g.GetOriginX() - TOUCH_MARGIN, top + g.GetOriginY() - TOUCH_MARGIN,
                              size.Width + 2 * TOUCH_MARGIN, size.Height + 2 * TOUCH_MARGIN, value,
                              TouchOption::Create(TouchOption::FLAG_SAME_ID)->OnTouchEvent([url](TouchEvent& event) {
                                  if (event.type == TouchEvent::TYPE_UP) Canvas::OpenBrowser(url());
                              }));
    // Without origin and margin, so that the caller can place text on the button in its own
    // coordinates.
    return {left, top, size.Width, size.Height};
}

}  // namespace

Array<Ref<Seb>>& Varnulib::seb() { return resource->seb; }
Array<Ref<Image>>& Varnulib::img() { return resource->img; }
Array<Ref<varnu::ui::SoundBase>>& Varnulib::sound() { return resource->sound; }

void Varnulib::DrawConnectingAnim(Graphics& g, bool bg) {
    SurfaceBase& surface = *SurfaceManagerBase::CurrentSurface();
    DrawConnectingAnim(g, surface.GetGameWidth() / 2, surface.GetGameHeight() / 2, bg);
}

void Varnulib::DrawConnectingAnim(Graphics& g, int x, int y, bool bg) {
    const int64_t now = JSystem::CurrentTimeMillis();
    // After a pause of more than ten seconds the spinner starts afresh rather than catching up.
    // The first call comes here too, as the time starts at 0.
    if (now - lastConnectingTime_ > RESTART_MILLIS) {
        lastConnectingTime_ = now;
        connectingFrame_ = 0;
    } else {
        const int64_t steps = (now - lastConnectingTime_) / STEP_MILLIS;
        connectingFrame_ += static_cast<int>(steps);
        // Moves on by whole steps only, so the rest isn't lost: after 250 ms there are two steps,
        // and 50 ms count towards the next one.
        lastConnectingTime_ += steps * STEP_MILLIS;
    }
    const auto left = static_cast<float>(x);
    const auto top = static_cast<float>(y);
    // Drawn before the matrix is pushed, so the background doesn't turn.
    if (bg) ConnectingBg().Draw(g, left, top);
    g.PushMatrix(Turned(connectingFrame_));
    const Guard pop([&] { g.PopMatrix(); });
    ConnectingAnim().Draw(g, left, top, 0);
}

void Varnulib::DrawPrivacyPolicy(Graphics& g, int x, int y, int touchId, int anchor) {
    DrawLinkButton(g, PrivacyPolicy(), 0, x, y, touchId, PRIVACY_VALUE, anchor,
                   [] { return Config::VARNU_SITE + "/priv.html?pid=" + std::to_string(Config::PID); });
}

// The law asks for it in one shop only.
void Varnulib::DrawCurrencyPolicy(Graphics& g, int x, int y, int style, int touchId, int anchor) {
    const bool isAsked = Config::APPLI_TYPE == Config::APPLITYPE_IPHONE && Language::Japanese();
    // The editor and debug builds show the button in any case, so that it can be seen without the
    // iPhone app in Japanese.
    if (!Config::HOST_EDITOR && !Config::DEBUG && !isAsked) return;
    // Each style has two frames, untouched and touched: style 1 uses 2 and 3.
    const Rect button = DrawLinkButton(g, CurrencyPolicy(), style * 2, x, y, touchId, CURRENCY_VALUE, anchor, [] {
        return Config::VARNU_NOTICE_SITE + "/iphone/settlement/app_rq" + std::to_string(Config::PID) +
               "_settlement.html";
    });
    const auto left = static_cast<float>(button.X);
    const auto middle = static_cast<float>(button.Y + button.Height / 2);
    g.PushFont(style == 0 ? 8 : 5);
    const Guard pop([&] { g.PopFont(); });
    // Style 0 has the text in one centred line; the others split it into two, 4 from the left edge
    // and 8 apart.
    if (style == 0) {
        g.DrawString("資金決済法に基づく表示", left + static_cast<float>(button.Width / 2), middle + 1,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, Graphics::BLACK);
        return;
    }
    constexpr int ANCHOR = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE;
    g.DrawString("資金決済法に", left + 4, middle - 3, ANCHOR, Graphics::BLACK);
    g.DrawString("基づく表示", left + 4, middle + 5, ANCHOR, Graphics::BLACK);
}

void Varnulib::SetAutoSavePosition(int x, int y) {
    autosaveX_ = x;
    autosaveY_ = y;
}

void Varnulib::DrawAutoSaveAnim(Graphics& g, bool bg, bool scaling) {
    // The ratio is a percentage, so 150 gives 1.5.
    const float scale = scaling ? IApplication::GetCurrentApp()->GetScaleRatio(false) / 100 : 1;
    const auto x = static_cast<float>(autosaveX_);
    const auto y = static_cast<float>(autosaveY_);
    // Here the step follows the calls and not the clock, so drawing it twice in a frame doubles
    // its speed.
    autosaveFrame_ = (autosaveFrame_ + 1) % STEPS;
    g.PushMatrix(Matrix::Scale(scale, scale, 0, 0));
    const Guard pop([&] { g.PopMatrix(); });
    if (bg) g.FillRect(scale * (x - 30), scale * y, 61, 61, Graphics::GetColorOfRGB(0, 0, 0, 128));
    {
        // The half size and the turn are for the spinner alone. Both are popped at the end of this
        // block, before the picture below is drawn.
        g.PushMatrix(Matrix::Scale(0.5F, 0.5F, 0, 0));
        g.PushMatrix(Turned(autosaveFrame_));
        const Guard popBoth([&] {
            g.PopMatrix();
            g.PopMatrix();
        });
        ConnectingAnim().Draw(g, scale * x, scale * (y + 37), 0);
    }
    AutoSave().Draw(g, scale * x, scale * y, 0);
}

void Varnulib::DrawButtons(Graphics& g, int x, int y, int buttonFrame, int layer, bool autoKeyReverse, bool force) {
    const bool lacksController = Config::APPLI_TYPE == Config::APPLITYPE_STEAM && !SteamInputManager::HasController();
    // On Steam without a controller just this one glyph is drawn, unless forced. The return also
    // skips telling the form.
    if (lacksController && buttonFrame != Canvas::JOYSTICK_INDEX_R && !force) return;
    const Canvas& canvas = Canvas::GetInstance();
    if (autoKeyReverse && buttonFrame == Canvas::JOYSTICK_INDEX_B) {
        buttonFrame = canvas.GetJoystickKeyCancel();
    } else if (autoKeyReverse && buttonFrame == Canvas::JOYSTICK_INDEX_A) {
        buttonFrame = canvas.GetJoystickKeyOK();
    }
    // The second layer of these four frames lies 16 further on: 16 to 19 become 32 to 35.
    if (layer == 1 && buttonFrame >= 16 && buttonFrame <= 19) buttonFrame += 16;
    const auto draw = [&](Seb& buttons) {
        buttons.Draw(g, static_cast<float>(x), static_cast<float>(y), buttonFrame, 0);
    };
    switch (canvas.joystickButtonType_) {
        case Canvas::JOYSTICK_BUTTON_SWITCH:
            draw(ButtonsSwitch());
            break;
        case Canvas::JOYSTICK_BUTTON_PS4:
            draw(ButtonsPs4());
            break;
        case Canvas::JOYSTICK_BUTTON_XBOX:
            draw(ButtonsXbox());
            break;
        // Another button type draws nothing, but the form below is still told.
        default:
            break;
    }
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    const Ref<FormBase> form = AutoCancelJoystick && forms ? forms->GetCurrentForm() : nullptr;
    // Gets the number after the swaps above, so it matches the glyph and not the argument.
    if (form) form->SetAutoCancelJoystick(buttonFrame);
}

void Varnulib::DrawNewText(Graphics& g, float x, float y, int frame, float scale) {
    constexpr int FRAMES = 16;
    if (scale != 1) g.PushMatrix(Matrix::Scale(scale, scale, 0, 0));
    // Repeats the test of the push, so that the two stay paired; at scale 1 there is neither.
    const Guard pop([&] {
        if (scale != 1) g.PopMatrix();
    });
    NewText().Draw(g, x, y, frame % FRAMES);
}

void Varnulib::DrawTouchEffect(Graphics& g, float x, float y, int frame, int maxFrame) {
    // Keeps the length at 1 or more, for zero and negative values too.
    if (maxFrame < 2) maxFrame = 1;
    const int alpha = Graph::Easing(255, 0, maxFrame, frame, 0);
    if (alpha <= 0) return;
    // The ripple grows by half while it fades: at a ratio of 100 the side goes from 80 to 120.
    const float growth = Graph::Easing(1.0F, 1.5F, static_cast<float>(maxFrame), static_cast<float>(frame), 0.0F);
    const float side = IApplication::GetCurrentApp()->GetScaleRatio(false) / 100 * growth * RIPPLE_SIDE;
    g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
    // A guard, because img() throws while the package isn't loaded, and the additive mode would
    // stay on.
    const Guard restore([&] { g.SetRenderMode(); });
    // Half a side is taken off, so the ripple grows around the touched point.
    g.DrawScaledImage(img()[IMG_TOUCH_EFFECT], x - side / 2, y - side / 2, side, side, 0, 0, RIPPLE_SIDE, RIPPLE_SIDE);
}

}  // namespace sorel::R::Library
