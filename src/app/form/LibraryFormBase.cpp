/*
 * Gives ready-made forms their touch handling. AddTouch registers areas with an id and a packed
 * value, and the hook that Init places on the game view brings their touches to OnTouchEvent,
 * which picks a handler by id. The handler calls Set, which splits the value into kind and number
 * and passes them to an accessor, by default the top form. There SetTouchValue stores a selection
 * or clicks a key. Init has to run before the rest, as it fetches the canvas and the manager, and
 * Finish takes the hook away again.
 */
#include "app/form/LibraryFormBase.h"

#include <limits>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/FormManagerBase.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "app/touch/TouchOption.h"
#include "base/util/StringUtil.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "text/language/Language.h"

namespace sorel::varnu::form {
namespace {

using surface::SurfaceBase;
using surface::SurfaceManagerBase;
using surface::TouchComponent;
using surface::TouchEvent;

// Goes back to 0 after INT_MAX - 1, so a form that stays open for long never sees a negative
// counter.
int Next(int counter) { return counter >= std::numeric_limits<int>::max() - 1 ? 0 : counter + 1; }

// The surface that a form may register areas on now.
Ptr<SurfaceBase> TouchSurface() {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    // Null makes AddTouch register nothing, so a form that is drawn beneath another can't place
    // areas over it.
    if (!forms || forms->GetCurrentForm() != forms->GetTopForm()) return nullptr;
    return SurfaceManagerBase::CurrentSurface();
}

}  // namespace

bool LibraryFormBase::Init() {
    app_ = ui::IApplication::GetCurrentApp();
    canvas_ = &ui::Canvas::GetInstance();
    formManager_ = FormManagerBase::GetInstance();
    update_ = 0;
    draw_ = 0;
    canvas_->DecideKeyState();
    if (const Ptr<SurfaceManagerBase> surfaces = canvas_->GetSurfaceManager()) {
        // The first surface with GameView in its type name is taken. Without one view_ stays null,
        // no hook is placed and OnTouchEvent isn't reached through it.
        for (const Ref<SurfaceBase>& surface : surfaces->GetSurfaceList()) {
            if (surface->GetTypeName().find("GameView") == std::string::npos) continue;
            view_ = surface;
            break;
        }
    }
    // The hook holds a bare this and must be gone before the form is, so a subclass that overrides
    // Finish has to call this class's Finish too.
    if (view_) view_->RegistTouchEventHook(Self(), [this](TouchEvent& event) { return OnTouchEvent(event); });
    return true;
}

bool LibraryFormBase::Update() {
    update_ = Next(update_);
    return true;
}

void LibraryFormBase::Draw(ui::Graphics&) { draw_ = Next(draw_); }

bool LibraryFormBase::Finish() {
    if (view_) view_->UnregistTouchEventHook(*this);
    return true;
}

// Only the selection is kept here; for other kinds the answer is 0 unless a subclass keeps them.
int LibraryFormBase::GetTouchValue(int type, int /*index*/) { return Kind(type) == VALUE_SELECT ? select_ : 0; }

void LibraryFormBase::SetTouchValue(int type, int value) {
    if (Kind(type) == VALUE_SELECT) {
        select_ = value;
    } else if (Kind(type) == VALUE_KEY) {
        // The value is the number of a key's bit: 5 clicks 1 << 5, which is 32. The mask keeps the
        // shift within 0 to 31.
        canvas_->KeyClick(static_cast<int>(1U << (value & 31)));
    }
}

bool LibraryFormBase::IsPushSoftLabel(const std::string& softlabel, int key) {
    const auto isPushed = [&](int id, int softKey) {
        // The label is compared as text, so the caller must pass the string just as the soft key
        // carries it, translated or not.
        return canvas_->GetSoftLabel(id) == softlabel && canvas_->CheckKeyPulse(softKey);
    };
    return canvas_->CheckKeyPulse(key) || isPushed(ui::Canvas::SOFT_KEY_1, ui::Canvas::KEY_SOFT1) ||
           isPushed(ui::Canvas::SOFT_KEY_2, ui::Canvas::KEY_SOFT2) ||
           isPushed(ui::Canvas::SOFT_KEY_3, ui::Canvas::KEY_SOFT3);
}

std::string LibraryFormBase::LT(const std::string& text) { return Language::TranslateText(text); }
// The text is translated before the argument goes in, so the argument itself stays untranslated.
std::string LibraryFormBase::LT(const std::string& text, const std::string& arg) { return Replace(LT(text), arg); }
std::string LibraryFormBase::LT(const std::string& text, long long number) { return LT(text, std::to_string(number)); }
std::string LibraryFormBase::Replace(const std::string& text, const std::string& arg) {
    return StringUtil::Replace(text, arg);
}
std::string LibraryFormBase::Replace(const std::string& text, const std::string& oldStr, const std::string& newStr) {
    return StringUtil::Replace(text, oldStr, newStr);
}

// Adding count keeps the sum from going negative for steps down to -count: in a list of 5, one
// step back from 0 gives 4, and one step on from 4 gives 0.
void LibraryFormBase::Turn(int& choice, int steps, int count) { choice = Mod(choice + steps + count, count); }

int LibraryFormBase::Join(int type, int value) {
    // A type that fits in a short is a bare number, otherwise its upper half is the kind. Join(2,
    // 5) and Join(VALUE_SELECT, 5) both give 0x20005. Only the low 16 bits of the value are kept.
    const bool bare = type == static_cast<short>(type);
    const unsigned kind = bare ? static_cast<unsigned>(type) : static_cast<unsigned>(type) >> 16;
    return static_cast<int>(kind << 16 | (static_cast<unsigned>(value) & 0xFFFF));
}

// The overloads of Set and Get without an accessor use this, so they need a form on the stack.
Ptr<TouchValueAccessor> LibraryFormBase::GetTouchValueAccessor() { return formManager_->GetTopForm(); }

void LibraryFormBase::Set(int value, Ptr<TouchComponent> area) { Set(GetTouchValueAccessor(), value, area); }

void LibraryFormBase::Set(Ptr<TouchValueAccessor> accessor, int value, Ptr<TouchComponent> area) {
    // Splits a packed value: 0x20005 becomes VALUE_SELECT and 5.
    Set(accessor, Kind(value), Number(value), area);
}

void LibraryFormBase::Set(int type, int value, Ptr<TouchComponent> area) {
    Set(GetTouchValueAccessor(), type, value, area);
}

void LibraryFormBase::Set(Ptr<TouchValueAccessor> accessor, int type, int value, Ptr<TouchComponent> area) {
    // An area registered without a value has kind 0 and sets nothing itself, yet the further
    // values of its option still apply, in their order.
    if (Kind(type) != 0) accessor->SetTouchValue(Kind(type), value);
    if (!area || !area->option) return;
    for (const int word : area->option->extendValues) accessor->SetTouchValue(Kind(word), Number(word));
}

int LibraryFormBase::Get(int type) { return Get(GetTouchValueAccessor(), type); }

int LibraryFormBase::Get(Ptr<TouchValueAccessor> accessor, int type) { return accessor->GetTouchValue(Kind(type), 0); }

int LibraryFormBase::GetKey(const TouchComponent& area, int defaultKey) {
    // The option's first key wins over the default; further keys are not looked at.
    return area.option && !area.option->keys.empty() ? area.option->keys[0] : defaultKey;
}

void LibraryFormBase::AddTouch(int id, int x, int y, int w, int h, int value, const Option& option) {
    if (const Ptr<SurfaceBase> surface = TouchSurface()) surface->AddTouchComponent(id, x, y, w, h, value, option);
}
void LibraryFormBase::AddTouch(int id, int x, int y, int w, int h, const Option& option) {
    AddTouch(id, x, y, w, h, 0, option);
}
void LibraryFormBase::AddTouch(ui::Graphics& g, int id, int x, int y, int w, int h, const Option& option) {
    AddTouch(g, id, x, y, w, h, 0, option);
}
void LibraryFormBase::AddTouch(ui::Graphics& g, int id, int x, int y, int w, int h, int value, const Option& option) {
    AddTouch(id, x + g.GetOriginX(), y + g.GetOriginY(), w, h, value, option);
}
void LibraryFormBase::AddTouch(int id, const Option& option) {
    const Ptr<ui::IApplication> app = ui::IApplication::GetCurrentApp();
    const float scale = app->GetScaleRatio(false);
    // The scale works as a percentage: at 200, a width of 1080 pixels becomes 540 units.
    const auto units = [&](int pixels) { return ToInt(static_cast<float>(pixels * 100) / scale); };
    AddTouch(id, 0, 0, units(app->GetWidth()), units(app->GetHeight()), 0, option);
}

bool LibraryFormBase::OnTouchEvent(TouchEvent& event) {
    switch (event.component->id) {
        case ID_ARROW:
            OnTouchArrow(event.type, event.component->value, event);
            return false;
        case ID_DLGCMD:
            OnTouchDlgCmd(event.type, event.component->value, event);
            return false;
        default:
            // Other ids are left to the caller, so an override can handle its own and pass the
            // rest on to this method.
            return true;
    }
}

void LibraryFormBase::OnTouchArrow(int type, int value, TouchEvent& event) {
    // Unlike a dialog button, an arrow acts on the click alone and presses no key of its own,
    // though its value may be of the key kind.
    if (type == TouchEvent::TYPE_CLICK) Set(value, event.component);
}

void LibraryFormBase::OnTouchDlgCmd(int type, int value, TouchEvent& event) {
    // Entering a button already applies its value, so the selection follows the finger; only
    // lifting the finger presses the key.
    if (type != TouchEvent::TYPE_UP && type != TouchEvent::TYPE_ENTER) return;
    Set(value, event.component);
    // Comes after Set, so whoever reacts to the key finds the new selection in place.
    if (type == TouchEvent::TYPE_UP) canvas_->KeyClick(GetKey(*event.component, ui::Canvas::KEY_SELECT));
}

}  // namespace sorel::varnu::form
