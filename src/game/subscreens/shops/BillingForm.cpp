/*
 * Runs what the gold shop and the medal history have in common, as one form whose type_ is fixed
 * at construction. Update hands each turn to ProGoldShop or ProMedalHistory and returns its
 * result, and Draw chooses in the same way, but shows nothing before the first Update has cleared
 * untilActiveHide_. Touches write straight into select_, scrollValue_ or value1_, the same fields
 * that the keys and the shop's steps work with.
 */
#include "game/subscreens/shops/BillingForm.h"

#include "app/touch/TouchComponent.h"
#include "game/ids/SoftKeys.h"
#include "game/online/install/InstallForm.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/subscreens/ListFrame.h"
#include "game/subscreens/shops/ShopDoors.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::game {

namespace {

// The low 16 bits are a parameter and the bits above them the kind, so 0x20005 gives 0x20000.
constexpr int KindOf(int touchValue) { return touchValue & ~0xFFFF; }

// Reading and writing both go through this, so they agree on the field behind a kind. Null means
// that this form has none for it.
int* FieldOf(BillingForm& form, int touchValue) {
    const int kind = KindOf(touchValue);
    if (kind == GameView::VALUE_SELECT) return &form.select_;
    if (kind == GameView::VALUE_SCROLL) return &form.scrollValue_;
    return kind == GameView::VALUE_1 ? &form.value1_ : nullptr;
}

}  // namespace

Ref<MyFormBase> CreateGoldShop() { return MakeRef<BillingForm>(BillingForm::TYPE_GOLD_SHOP, false); }
Ref<MyFormBase> CreateMedalHistory() { return MakeRef<BillingForm>(BillingForm::TYPE_MEDAL_HISTORY, true); }

BillingForm::BillingForm(int type, bool bUpdateLabel)
    : MyFormBase(FORMID_BILLING), type_(type), bUpdateLabel_(bUpdateLabel) {}

std::string BillingForm::ToString() { return fmt::format("BillingForm:{}", type_); }

bool BillingForm::Init() {
    MyFormBase::Init();
    frame_ = 0;
    hasCompanion_ = VarnuPlugin::IsInstalledVarnuClub();
    if (type_ == TYPE_MEDAL_HISTORY) InitMedalHistory();
    SetSoftlabel();
    return true;
}

void BillingForm::SetSoftlabel() { SetSoftLabel(IsShopType() ? SOFT_RIREKI : SOFT_KIYAKU, SOFT_MODORU); }

bool BillingForm::Update() {
    MyFormBase::Update();
    untilActiveHide_ = false;
    IgnoreDiagonals(*canvas_);
    SubForm::Count(loopCounter_);
    PlayListMarks(*apdat_);
    // A type that is neither of the two does nothing and returns true.
    const bool done = IsShopType() ? ProGoldShop() : type_ != TYPE_MEDAL_HISTORY || ProMedalHistory();
    // The flag is cleared as it is read, so one request sets the labels once.
    if (std::exchange(bUpdateLabel_, false)) SetSoftlabel();
    return done;
}

void BillingForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (untilActiveHide_ || !Active()) return;
    g.SetOrigin(0, 0);
    // An exception costs only the rest of this picture; the origin is put back below in either
    // case.
    try {
        if (IsShopType()) DrawGoldShop(g);
        if (type_ == TYPE_MEDAL_HISTORY) DrawMedalHistory(g);
    } catch (const std::exception& error) {
        Swallow(error, "BillingForm::Draw");
    }
    g.SetOrigin(0, 0);
}

int BillingForm::GetTouchValue(int type, int index) {
    if (const int* field = FieldOf(*this, type)) return *field;
    // Kind 0 reads as 0 and is ignored when written. Other kinds without a field belong to the
    // base class.
    return KindOf(type) == 0 ? 0 : MyFormBase::GetTouchValue(type, index);
}

void BillingForm::SetTouchValue(int type, int value) {
    const int selected = select_;
    if (int* field = FieldOf(*this, type)) {
        *field = value;
    } else if (KindOf(type) != 0) {
        MyFormBase::SetTouchValue(type, value);
    }
    // Touching the row that is already chosen leaves the current balloon alone.
    if (IsShopType() && processStep_ == GOLD_SHOP_BUY) RefreshShopBalloon(select_ != selected);
}

bool BillingForm::OnTouchEvent(TouchEvent& e) {
    if (!IsShopType() || e.component->id != GameView::ID_KEYCLICK) return true;
    const bool taps = e.type == TouchEvent::TYPE_UP || e.type == TouchEvent::TYPE_ENTER;
    if (taps && KindOf(e.component->value) == GameView::VALUE_PRESS_INSTALL_BONUS) Push(MakeRef<InstallForm>());
    return false;
}

void BillingForm::ScrollControl(int num, int showMax) {
    if (num < 1) return;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) {
        // Up from row 0 passes -1 and down from the last row passes num, so Wrap has to bring both
        // back into the list.
        select_ = SubForm::Wrap(select_ - 1, num);
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
        select_ = SubForm::Wrap(select_ + 1, num);
    }
    ScrollUpdate(num, showMax);
}

void BillingForm::ScrollUpdate(int num, int showMax, int value) {
    scrollValue_ = SubForm::FollowRow(num, showMax, value, scrollValue_);
}

}  // namespace sorel::game
