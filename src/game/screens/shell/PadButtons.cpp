/*
 * Draws the keys of the pad and makes the enabled ones touchable. AddButton is the way in: it
 * draws the picture and label, works out the area from the pressed picture and its margins, and
 * registers that area with the pad. In a small side view the soft keys branch off to be shrunk
 * into a corner. Labels come from the canvas or from the state of the pad and the form manager,
 * and an empty one means that no text is drawn.
 */
#include "app/canvas/Canvas.h"
#include "base/java/JSystem.h"
#include "base/runtime/Config.h"
#include "game/ids/SoftKeys.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/PadPictures.h"
#include "game/state/AppData.h"
#include "host/input/Input.h"
#include "text/language/Language.h"

namespace sorel::game::pad {
namespace {

constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
constexpr int LABEL_WIDTH = 60;
constexpr int LOGO_ROOM = 12;  // the web key's label makes way for the mascot

// Both tests compare ranges, so they depend on the order of the ids in GamePad; the web key lies
// outside the range and is named by itself.
bool IsSoftLabelID(int id) { return id <= GamePad::ID_SOFT4 || id == GamePad::ID_WEB; }
bool IsDirection(int id) { return id >= GamePad::ID_UP && id <= GamePad::ID_RIGHT; }

std::string GetSoftLabel(int softKey) { return Canvas::GetInstance().GetSoftLabel(softKey).value_or(""); }

std::string GetLabel(const GamePad& pad, int id) {
    switch (id) {
        case GamePad::ID_SOFT1:
        case GamePad::ID_WEB:
            return GetSoftLabel(Canvas::SOFT_KEY_1);
        case GamePad::ID_SOFT2:
            return GetSoftLabel(Canvas::SOFT_KEY_2);
        case GamePad::ID_SOFT3:
            return GetSoftLabel(Canvas::SOFT_KEY_3);
        case GamePad::ID_SOFT4:
            return GetSoftLabel(Canvas::SOFT_KEY_4);
        case GamePad::ID_SOFTM:
            // The third soft key's label goes first, and the fourth's is shown only when the third
            // is missing or empty.
            return GetSoftLabel(HasSoftLabel(Canvas::SOFT_KEY_3) ? Canvas::SOFT_KEY_3 : Canvas::SOFT_KEY_4);
        case GamePad::ID_SOFT_BONUS:
            return pad.strSoftLabelBonus_.value_or("");
        case GamePad::ID_DEBUG:
            return "debug";
        case GamePad::ID_SKIP:
            return "skip";
        case GamePad::ID_DIALOG:
            return "dialog";
        case GamePad::ID_HITTEST:
            return "hittest";
        case GamePad::ID_SLOW:
            return "slow";
        case GamePad::ID_OPTION:
            return std::to_string(pad.GetOptionPage() + 1) + " / " + std::to_string(pad.optionPageMax_);
        case GamePad::ID_LAYOUT:
            return "layout";
        case GamePad::ID_PAUSE:
            return FormManager::GetInstance().IsPause() ? "play" : "pause";
        case GamePad::ID_CAPTCHA:
            return "captcha";
        case GamePad::ID_HIDE:
            return "hide";
        default:
            return {};
    }
}

void DrawShrunk(Graphics& g, int x, int y, int tex, float ratio) {
    // A look may lack a picture for one of its states; nothing is drawn then.
    if (tex == TEX_NONE) return;
    const SurfacePictures::Piece piece = GetTexture(tex);
    DrawScaledImage(g, x, y, ToInt(ratio * piece.w), ToInt(ratio * piece.h), tex);
}

// A key that is as large as designed has the ratio 1.
void DrawLabel(Graphics& g, const GamePad& pad, int x, int y, int id, float ratio) {
    constexpr int POSE_MILLIS = 400, SMALL_FONT = 8;
    const std::string label = GetLabel(pad, id);
    if (label.empty()) return;
    const int tex = GetComponent(id).tex;
    const SurfacePictures::Piece key = GetTexture(tex);
    // The piece's x and w serve as left and right edge, counted from one origin, so half their sum
    // is the middle: edges 4 and 60 at ratio 1 give x + 31.
    float centerX = x + ToInt(ratio * (key.x + key.w) / 2) - 1;
    const float centerY = y + ToInt(ratio * (key.y + key.h) / 2) - 1;
    if (id == GamePad::ID_WEB) {
        // Runs by the clock and not by draws: the first pose from 0 to 399 ms, the second from 400
        // to 799, and so on.
        const bool firstPose = JSystem::CurrentTimeMillis() / POSE_MILLIS % 2 == 0;
        DrawShrunk(g, ToInt(centerX - 27 * ratio), ToInt(centerY - 10 * ratio), firstPose ? TEX_VARNU1 : TEX_VARNU2,
                   ratio);
        centerX += LOGO_ROOM * ratio;
    }
    // Small buttons have a fixed font size, the others scale the current one. PopFont brings back
    // the font, but the colour stays changed for what is drawn next.
    g.PushFont(tex == TEX_SBUTTON ? SMALL_FONT : ToInt(ratio * g.GetFont().GetSize()));
    g.SetColor(ratio < 1 ? Graphics::BLACK : Graphics::WHITE);
    g.DrawText(Language::TranslateSoftLabel(label), centerX - LABEL_WIDTH / 2, centerY, LABEL_WIDTH, CENTERED);
    g.PopFont();
}

void DrawButton(Graphics& g, const GamePad& pad, int x, int y, int id, bool enable, float ratio) {
    const Component look = GetComponent(id);
    // A disabled key shows only this picture, with neither label nor pressed look.
    if (!enable) return DrawShrunk(g, x, y, look.texHide, ratio);
    DrawShrunk(g, x, y, look.tex, ratio);
    if (pad.CheckFirstTouch(id)) DrawShrunk(g, x, y, look.texOn, ratio);
    if (id == GamePad::ID_PAD_ON || id == GamePad::ID_PAD_OFF) {
        DrawImage(g, x + (Config::DEBUG ? 10 : 28), y + 4, id == GamePad::ID_PAD_ON ? TEX_PAD_ON : TEX_PAD_OFF);
    }
    DrawLabel(g, pad, x, y, id, ratio);
}

Rect GetHitRect(int x, int y, int id) {
    Component margin = GetComponent(id);
    if (host::Input::GetInstance().IsMouse() && !IsDirection(id)) {
        // With a mouse the area doesn't reach beyond the key: a margin of 12 becomes 0, while one
        // of -4 still narrows it. The component is a copy, so its margins are whole again at the
        // next call.
        for (int* side : {&margin.left, &margin.right, &margin.top, &margin.bottom}) *side = std::min(*side, 0);
    }
    const SurfacePictures::Piece pressed = GetTexture(margin.texOn);
    // The width runs from the widened left edge to w plus the right margin. With x 4, w 60 and
    // margins 6 and 8 the area starts at -2, is 70 wide and ends at 68.
    return {x + pressed.x - margin.left, y + pressed.y - margin.top, margin.left + pressed.w + margin.right - pressed.x,
            margin.top + pressed.h + margin.bottom - pressed.y};
}

// Over a window the way back is easier to hit with a finger; the developer's screen has buttons of its own beside it.
void FitBackKey(const GamePad& pad, Rect& hit) {
    const Ref<FormBase> top = FormManager::GetInstance().GetTopForm();
    if (!top || Canvas::GetInstance().GetSoftLabelR() != AppData::softLabels_[SOFT_MODORU]) return;
    const bool isWindow = top->GetId() == FORMID_RANK || top->GetId() == FORMID_SUB;
    if (isWindow && pad.GetMode() == GamePad::MODE_OVERLAP && !host::Input::GetInstance().IsMouse()) {
        // Grows to the left and upwards only; the right and lower edges stay where they were.
        hit = {hit.X - 10, hit.Y - 30, hit.Width + 10, hit.Height + 30};
    } else if (top->GetId() == FORMID_DEBUG) {
        hit = {hit.X + 30, hit.Y, hit.Width - 30, hit.Height};
    }
}

// Below the view the forms' areas come first, where they reach over the pad.
Ref<TouchOption> GetOption(const GamePad& pad, int id) {
    // Skip lets touches through in full mode alone, the directions and the dialog key in every
    // mode.
    const bool through =
        IsDirection(id) || id == GamePad::ID_DIALOG || (id == GamePad::ID_SKIP && pad.GetMode() == GamePad::MODE_FULL);
    const int flag = (through ? TouchOption::FLAG_THROUGH : 0) |
                     (pad.GetMode() != GamePad::MODE_OVERLAP ? TouchOption::FLAG_MIN_PRIORITY : 0);
    return flag != 0 ? TouchOption::Create(flag) : nullptr;
}

void Register(GamePad& pad, int id, const Rect& hit, int value, const Ref<TouchOption>& option, int x, int y) {
    // The area can be null, so it is tested first. It also keeps where the key was drawn, which
    // differs from the corner of the area.
    const Ptr<TouchComponent> area = pad.AddTouchComponent(id, hit.X, hit.Y, hit.Width, hit.Height, value, option);
    if (area) area->SetPaint(x, y);
}

// Beside a narrow view a soft key shrinks into its corner, on a mount of its own.
void AddSmallSoftKey(Graphics& g, GamePad& pad, int x, int y, int id, int value, bool enable) {
    // Without a label the key vanishes altogether, mount and touch area included.
    if (GetLabel(pad, id).empty()) return;
    const float ratio = pad.GetSideViewRatio();
    const SurfacePictures::Piece key = GetTexture(TEX_BUTTON);
    // Moves down by the height that was lost, so the lower edge stays: 40 high at ratio 0.5 moves
    // by 20. Keys in the right half keep their right edge in the same way.
    y += key.h - ToInt(ratio * key.h);
    if (x >= pad.GetGameWidth() / 2) x += key.w - ToInt(ratio * key.w);
    // The mount is drawn before the key, which lies on top of it.
    if (id == GamePad::ID_SOFT1 || id == GamePad::ID_WEB) DrawShrunk(g, x - 2, y - 3, TEX_SOFT1_FRAME, ratio);
    if (id == GamePad::ID_SOFT2) DrawShrunk(g, x - 6, y - 3, TEX_SOFT2_FRAME, ratio);
    DrawButton(g, pad, x, y, id, enable, ratio);
    if (!enable) return;
    const Rect hit = GetHitRect(x, y, id);
    // Makes up for the smaller picture by reaching upwards: at ratio 0.5 and a height of 80 the
    // area begins 20 higher and is 20 taller, so its lower edge stays.
    const int reach = ToInt((1 - ratio) * GetTexture(TEX_BUTTON_L).h / 2);
    Register(pad, id, {hit.X, hit.Y - reach, ToInt(ratio * hit.Width), hit.Height + reach}, value, nullptr, x, y);
}

}  // namespace

bool HasSoftLabel(int softKey) {
    const Canvas::SoftLabel& label = Canvas::GetInstance().GetSoftLabel(softKey);
    return label && !label->empty();
}

void AddButton(Graphics& g, int x, int y, int id, int value, bool enable) {
    GamePad& pad = GamePad::GetInstance();
    if (pad.IsSmallSideView() && IsSoftLabelID(id)) return AddSmallSoftKey(g, pad, x, y, id, value, enable);
    DrawButton(g, pad, x, y, id, enable, 1);
    if (!enable) return;
    // Drawing counts from the origin of the graphics, but the touch area needs it added. This must
    // follow DrawButton, or the key would be shifted twice.
    x += g.GetOriginX();
    y += g.GetOriginY();
    Rect hit = GetHitRect(x, y, id);
    if (id == GamePad::ID_SOFT2) FitBackKey(pad, hit);
    Register(pad, id, hit, value, GetOption(pad, id), x, y);
}

}  // namespace sorel::game::pad
