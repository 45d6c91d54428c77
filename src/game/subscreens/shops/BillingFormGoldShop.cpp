// The gold shop: rare items, permits that hold on the whole device, and the record that a new game takes over.
#include "game/ids/Events.h"
#include "game/ids/SoftKeys.h"
#include "game/ids/Sounds.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/data/Consumables.h"
#include "game/subscreens/shops/BillingForm.h"
#include "game/subscreens/shops/ShopDoors.h"
#include "game/subscreens/shops/Shopkeeper.h"

namespace sorel::game {

namespace {

using Offer = BillingForm::Offer;

constexpr const char* WHICH_ONE = "ﾌﾌﾌ。どれにします";

bool IsSlotUp(const Consumables& item) { return item.type_ == Consumables::TYPE_SLOT_UP; }

// Each one bought for money makes the next dearer.
int& BoughtCount(const Consumables& item) {
    // Returns a reference into the save, so raising it changes the saved count. Items of one type
    // share a counter.
    return AppData::GetInstance().save_->ints[IsSlotUp(item) ? SAVEI_SLOT_UP_ITEM_COUNT : SAVEI_LV_UP_ITEM_COUNT];
}

int64_t GetMoneyPrice(const Consumables& item) {
    // Held in 64 bits so that the products below are too; 1'100 slot items would already exceed an
    // int. After two purchases a slot item costs 4'010'000 and a level item 55'000.
    const int64_t bought = BoughtCount(item);
    return IsSlotUp(item) ? 10'000 + 2'000'000 * bought : 5'000 + 25'000 * bought;
}

Offer MakeSet(Consumables& item) {
    constexpr int BOOKS = 5;
    // A slot set holds a single item, by the default of quantity, while a level set holds five.
    // Both prices are fixed, whatever was bought before.
    if (IsSlotUp(item)) return {Offer::ITEM_SET, item.name_, 40, &item};
    return {Offer::ITEM_SET, Language::LT("<0><1>個ｾｯﾄ", fmt::format("{}\t{}", item.name_, BOOKS)), 20, &item, BOOKS};
}

// The first item that raises a level and the first that adds a slot, in the table's order.
Vector<Ptr<Consumables>> FindRareItems(const AppData& apdat) {
    Vector<Ptr<Consumables>> items;
    // The pointers lead into consList_ itself, so what is later added through them goes to the
    // real stock.
    for (Consumables& item : apdat.consList_) {
        if (item.type_ != Consumables::TYPE_LV_UP && !IsSlotUp(item)) continue;
        // A second item must differ in type from the first, so the result has two at most, and
        // fewer if the table lacks a type. Level, level, slot yields the first and the third.
        if (items.Size() == 0 || (items.Size() == 1 && items[0]->type_ != item.type_)) items.Add(&item);
    }
    return items;
}

void PushSave(BillingForm& form, int mode = 0) {
    const Ref<SubForm> save = MakeRef<SubForm>(SubForm::TYPE_SAVE);
    save->mode_ = mode;
    form.Push(save);
}

void GrantPermit(BillingForm& form, int flag, std::optional<int> event = {}) {
    form.apdat_->player_->EventFlagOn(flag);
    // A permit is sold once, so its row goes and the selection returns to the top. The offer that
    // Pay and Deliver hold is a reference into this list, so neither may read it after this.
    form.ary1_.RemoveElementAt(std::exchange(form.select_, 0));
    if (event) form.apdat_->eventList_[*event].ExeEvent();
    // Saving comes last, when the price has been taken and the flag is set.
    PushSave(form);
}

void Deliver(BillingForm& form, Offer& offer) {
    switch (offer.kind) {
        case Offer::ITEM_SET:
            // Sets don't raise the counter, so buying with medals never makes the money price
            // dearer.
            return offer.item->Add(offer.quantity);
        case Offer::ITEM:
            offer.item->Add(offer.quantity);
            // Counted before the price is worked out, as GetMoneyPrice reads the counter. The row
            // stays in the list with its new price: the first level item costs 5'000, and the row
            // then says 30'000.
            BoughtCount(*offer.item)++;
            offer.price = GetMoneyPrice(*offer.item);
            return;
        case Offer::TAKE_DATA:
            form.apdat_->eventList_[EV_BUY_TAKE_DATA].ExeEvent();
            return PushSave(form, SubForm::SAVE_MODE_TAKE_DATA);
        case Offer::HIGH_SPEED:
            return GrantPermit(form, Player::FLAG_HIGH_SPEED);
        case Offer::CAPTURE_PERMIT:
            return GrantPermit(form, Player::FLAG_CAPTURE_EVENT_GROUP, EV_BUY_CAPTURE_EVENT_GROUP);
        case Offer::AUTO_BATTLE:
            return GrantPermit(form, Player::FLAG_AUTO_BATTLE_OK, EV_BUY_AUTO_BATTLE);
    }
}

void Pay(BillingForm& form, Offer& offer) {
    Player& player = *form.apdat_->player_;
    form.apdat_->PlaySe(RESSND_SE_KIRAN);
    form.SetShopBalloon("ﾌﾌﾌ。ありがとうございます");
    // The price must be taken before Deliver, which may raise it for the next purchase or remove
    // the offer altogether.
    if (offer.kind == Offer::ITEM_SET) {
        // Sets cost 20 or 40 medals, so the cast to int loses nothing.
        player.AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::GOLD, -static_cast<int>(offer.price));
    } else {
        player.AddMoney(Player::MONEY_TYPE_OTHER, -offer.price);
    }
    Deliver(form, offer);
}

// All of it is dear.
void AskToPay(BillingForm& form, const Offer& offer) {
    const std::string price = offer.kind == Offer::ITEM_SET ? Language::LT("メダル<0>枚", offer.price)
                                                            : MyFormBase::YEN(MyFormBase::LT("Ｇ"), offer.price);
    // Nothing is bought yet. The dialog is kept in question_, and ProBuy reads its result in a
    // later update.
    form.question_ =
        SubForm::MakeDialog(Language::LT("<0>を\n<1>で買いますか", Language::LT(offer.name) + "\t" + price),
                            SubForm::BUTTONSTR_HAI_IIE, SubForm::RESULT_NO);
    form.Push(form.question_);
}

void ChooseOffer(BillingForm& form, Offer& offer) {
    Player& player = *form.apdat_->player_;
    const bool forMedals = offer.kind == Offer::ITEM_SET;
    if (!offer.IsAffordable(player)) {
        form.SetShopBalloon(forMedals ? "ﾌﾌﾌ。ﾒﾀﾞﾙがたりませんよ" : "ﾌﾌﾌ。Ｇがたりませんよ");
        // Only missing money leads to an exchange; missing medals end with the balloon.
        if (!forMedals) form.GotoExchangeMoney(offer.price);
        return;
    }
    // Permits and the takeover data have no item and skip this limit. A set is refused as a whole:
    // with room for 3 more, a set of 5 can't be bought.
    if (offer.item && offer.item->num_ + offer.quantity > Consumables::MAX_NUM) {
        return form.SetShopBalloon("ﾌﾌﾌ。所持数が超えちゃうよ");
    }
    AskToPay(form, offer);
}

void ProBuy(BillingForm& form) {
    // Emptied as it is read, so that one answer can't pay twice. After a no, the update goes on as
    // usual.
    const Ref<SubForm> question = std::exchange(form.question_, nullptr);
    // Relies on select_ still being the row that was asked about.
    if (question && question->result_ == SubForm::RESULT_YES) return Pay(form, form.ary1_[form.select_]);
    // The balloon's time is up once the counter falls below 0. Setting the usual question starts
    // it again.
    if (--form.value1_ < 0) form.SetShopBalloon(WHICH_ONE);
    const int selected = form.select_;
    form.ScrollControl(form.ary1_.Size(), BillingForm::OFFER_ROWS);
    // Thanks and refusals stay up until their time runs out or the selection moves.
    form.RefreshShopBalloon(form.select_ != selected);
    // The second test also covers an empty list, where select_ 0 isn't below size 0.
    if (form.canvas_->CheckKeyPulse(Canvas::KEY_SELECT) && form.select_ < form.ary1_.Size()) {
        form.formMan_->DrawAllForms();
        ChooseOffer(form, form.ary1_[form.select_]);
    } else if (AppData::IsPushSoftLabel(SOFT_MODORU)) {
        SayFirstOrUsual(EV_GOLD_SHOP_FIRST_END_TALK, EV_GOLD_SHOP_END_TALK);
        form.Pop();
    } else if (AppData::IsPushSoftLabel(SOFT_RIREKI)) {
        form.Push(CreateMedalHistory());
    }
}

}  // namespace

bool BillingForm::ProGoldShop() {
    // Each of the first two steps takes one update. The list has to be filled before the balloon
    // is refreshed, since that reads the chosen row, and before ProBuy can run.
    if (processStep_ == GOLD_SHOP_GET_LIST) {
        processStep_ = GOLD_SHOP_GREETING;
    } else if (processStep_ == GOLD_SHOP_GREETING) {
        RefreshMarketList(true);
        RefreshShopBalloon(true);
        apdat_->eventList_[EV_GOLD_SHOP_GREETING].ExeEvent();
        processStep_ = GOLD_SHOP_BUY;
    } else {
        ProBuy(*this);
    }
    return true;
}

void BillingForm::RefreshMarketList(bool force) {
    if (!force) return;
    ary1_.Clear();
    const Vector<Ptr<Consumables>> items = FindRareItems(*apdat_);
    // Sets come first, then the same items for money, then whatever the flags allow.
    for (const Ptr<Consumables>& item : items) ary1_.Add(MakeSet(*item));
    for (const Ptr<Consumables>& item : items) ary1_.Add({Offer::ITEM, item->name_, GetMoneyPrice(*item), item});
    // Permits are offered until they are held. The takeover data works the other way round and
    // appears only once FLAG_ENDING is set.
    const auto has = [&](int flag) { return apdat_->player_->CheckEventFlag(flag); };
    if (!has(Player::FLAG_HIGH_SPEED)) ary1_.Add({Offer::HIGH_SPEED, "高速モード解禁", 5'000});
    if (!has(Player::FLAG_AUTO_BATTLE_OK)) ary1_.Add({Offer::AUTO_BATTLE, "おまかせ戦闘許可", 100'000});
    if (has(Player::FLAG_ENDING)) ary1_.Add({Offer::TAKE_DATA, "引継データ作成", 20'000});
    if (!has(Player::FLAG_CAPTURE_EVENT_GROUP)) ary1_.Add({Offer::CAPTURE_PERMIT, "ボス捕獲許可証", 15'000});
}

void BillingForm::RefreshShopBalloon(bool reflect) {
    // A selection outside the list, as when it is empty, leaves the balloon as it was.
    if (!reflect || !AppData::CheckLength(ary1_, select_)) return;
    const Offer& offer = ary1_[select_];
    if (offer.item) {
        SetShopBalloon(IsSlotUp(*offer.item) ? "読むと仲間のｽﾛｯﾄ数アップ!" : "読むと仲間のﾚﾍﾞﾙがアップ!");
    } else if (offer.kind == Offer::TAKE_DATA) {
        SetShopBalloon("引継ﾃﾞｰﾀを『<co=255,0,0>ｾｰﾌﾞ</co>』するよ");
    } else {
        SetShopBalloon("『<co=255,0,0>ｾｰﾌﾞ</co>』するから気をつけて");
    }
}

void BillingForm::SetShopBalloon(const std::string& text) {
    text_ = text;
    // An empty text leaves no time on the counter, so the next ProBuy that handles no purchase
    // brings the usual question back.
    value1_ = text.empty() ? 0 : SHOP_BALLOON_FRAMES;
}

// Only a sub-screen can read the answer, so an invisible one goes between the shop and the question.
void BillingForm::GotoExchangeMoney(int64_t price) {
    const Ref<SubForm> carrier = MakeRef<SubForm>(SubForm::TYPE_GOTO_EXCHANGE_MONEY);
    // Asks only for what is missing: a price of 5'000 with 1'200 in hand gives 3'800.
    carrier->dialogExchangeMoney_ =
        carrier->GetDialogExchangeMoney(price - apdat_->player_->GetMoney(), SubForm::EXCHANGE_MONEY);
    // With no dialog nothing is pushed, and the balloon set by ChooseOffer is the whole answer.
    if (!carrier->dialogExchangeMoney_) return;
    Push(carrier->dialogExchangeMoney_);
    Push(carrier);
}

}  // namespace sorel::game
