// The item shop: it sells and buys equipment, items and buildings, and its smith strengthens equipment.
#include "game/ids/Events.h"
#include "game/island/player/Player.h"
#include "game/online/news/NewsBanner.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/items/ListParts.h"
#include "game/subscreens/shops/ItemShop.h"
#include "game/subscreens/shops/Shopkeeper.h"

namespace sorel::game {

using namespace item_shop;

namespace {

const std::string WELCOME = "いらっしゃい";

// By Mode.
const Array<std::string> QUESTIONS = {"何を買いますか?", "何を売ってくれますか?", "何を強化しますか?"};

template <class Row>
void ClearSeenMarks(const Table<Row>& table) {
    for (Row& row : table) {
        // A row loses its mark of being new only if newDelete_ was set as well; other new rows
        // keep theirs for the next visit. The rows are changed although the table itself is const.
        if (row.newDelete_ == YES) row.new_ = NO;
    }
}

bool LeaveShop(SubForm& form) {
    SayFirstOrUsual(EV_SHOP_FIRST_END_TALK, EV_SHOP_END_TALK);
    // The marks are cleared on leaving, so they stay visible as long as the player is in the shop.
    ClearSeenMarks(form.apdat_->equipList_);
    ClearSeenMarks(form.apdat_->consList_);
    ClearSeenMarks(form.apdat_->chipModel_);
    return form.Pop();
}

void OpenList(SubForm& form) {
    if (form.mode_ == MODE_SMITH) {
        Vector<Ware>& rows = form.ary1_.New<Ware>();
        for (Equip& piece : form.apdat_->equipList_) {
            // The smith's list is built here and has no tabs. It holds the player's found
            // equipment, so its rows carry an equip, which ProSmith relies on.
            if (piece.find_ != NO) rows.Add(Ware(piece));
        }
        form.select_ = form.scrollValue_ = 0;
        form.processStep_ = SMITH;
    } else {
        form.SetShopTab(TAB_ALL);
        form.processStep_ = SHOPPING;
    }
    // Has to come after the list is opened, because SetShopTab hides the balloon.
    SetShopBalloon(form, QUESTIONS[form.mode_]);
}

// Returns to the menu and drops the rows, so a Ware pointer from ChooseRow must not be used
// afterwards. The greeting step calls it too, to enter the menu for the first time.
void CloseList(SubForm& form) {
    form.ary1_ = nullptr;
    form.select_ = form.scrollValue_ = 0;
    form.processStep_ = MODE_SELECT;
    SetShopBalloon(form, WELCOME);
}

bool ProModeSelect(SubForm& form) {
    // Set again on each call, so the balloon's time does not run out while the menu is open.
    SetShopBalloon(form, WELCOME);
    form.mode_ = SubForm::Wrap(form.mode_ + form.RepeatY(), MODE_END);
    if (form.IsDecide()) {
        OpenList(form);
    } else if (form.IsBack()) {
        return LeaveShop(form);
    }
    form.newsBanner_->Update();
    return true;
}

// Moves the cursor. Gives the row that the player has decided on, and leaves the list on the back key.
Ptr<const Ware> ChooseRow(SubForm& form) {
    const int row = form.select_;
    form.ScrollControl(form.ary1_.Size(), LIST_ROWS);
    // The sparkle belongs to the row of the last deal and ends when the cursor leaves it.
    if (form.select_ != row) CoinFrames(form) = 0;
    // An empty list leaves select_ without a row, hence the bound. The pointer leads into ary1_
    // and holds until the rows are replaced.
    if (form.IsDecide() && form.select_ < form.ary1_.Size()) return &RowsOf(form)[form.select_];
    if (form.IsBack()) CloseList(form);
    return nullptr;
}

void ProShopping(SubForm& form) {
    // Compares first, because SetShopTab rebuilds the list and puts the cursor back to the top,
    // which must not happen without a change of tab.
    if (const int tab = SubForm::Wrap(TabOf(form) + form.RepeatX(), LIST_TABS); tab != TabOf(form))
        form.SetShopTab(tab);
    if (const Ptr<const Ware> ware = ChooseRow(form)) {
        form.formMan_->DrawAllForms();
        form.mode_ == MODE_BUY ? Buy(form, *ware) : Sell(form, *ware);
    }
}

// Asks whether to strengthen the piece, unless it is at its limit or the medals do not cover the
// cost. Nothing is paid here; the answer comes back to ProSmith as a dialog.
bool OfferStrengthening(SubForm& form, const Equip& piece) {
    if (!piece.IsStrengthen()) return form.Push("これ以上強化できません");
    const int cost = piece.GetStrengthenCost();
    if (form.apdat_->player_->GetGoldPoint() < cost) return form.Push(SubForm::CreatePointCheckDialog(Player::GOLD));
    const std::string medals = Language::LT(Player::GetPointName(Player::GOLD));
    // The values are joined by tabs and fill the placeholders in order: medals' name, cost, name
    // of the piece.
    return form.Push(
        Language::LT("<0><1>個を使い\n<2>を強化しますか", fmt::format("{}\t{}\t{}", medals, cost, piece.name_)),
        SubForm::BUTTONSTR_HAI_IIE);
}

bool ProSmith(SubForm& form) {
    // The answer is handled before ChooseRow, which could move select_ away from the row that the
    // question was about.
    if (const Ref<SubForm> question = form.TakeDialog(); question && question->result_ == SubForm::RESULT_YES) {
        return form.Push(SubForm::CreateSmithEquip(RowsOf(form)[form.select_].equip));
    }
    const Ptr<const Ware> ware = ChooseRow(form);
    // No chosen row keeps the screen open; this also covers the call in which the back key has
    // closed the list.
    return !ware || OfferStrengthening(form, *ware->equip);
}

const SubScreen ITEM_SHOP({SubForm::TYPE_ITEM_SHOP}, &SubForm::InitItemShop, &SubForm::ProItemShop,
                          &SubForm::DrawItemShop, {.tab = &SubForm::SetShopTab, .spends = [](const SubForm& form) {
                                                       return form.processStep_ == SHOPPING;
                                                   }});

}  // namespace

void item_shop::SetShopBalloon(SubForm& form, const std::string& text) {
    form.text_ = text;
    // The count belongs to the text: a new text restarts it, an empty one sets it to 0.
    BalloonFrames(form) = text.empty() ? 0 : SHOP_BALLOON_FRAMES;
}

void SubForm::InitItemShop() {
    constexpr int BANNER_SCALE = 80;
    newsBanner_ = MakeRef<NewsBanner>(NewsBanner::KeyConfig{}, BANNER_SCALE, NewsBanner::OptionFlags::None);
}

void SubForm::SetShopTab(int tab) {
    TabOf(*this) = tab;
    SetShopBalloon(*this, "");
    ary1_ = GetShoppingList(mode_, tab);
    // The old position may lie beyond the end of the new list.
    select_ = scrollValue_ = 0;
}

bool SubForm::ProItemShop() {
    CoinFrames(*this) = std::max(CoinFrames(*this) - 1, 0);
    // A count of 3 goes to 2, 1 and 0, and the fourth call hides the balloon. Hiding sets the
    // count back to 0, so it does not sink further while no balloon is shown.
    if (--BalloonFrames(*this) < 0) SetShopBalloon(*this, "");
    Count(frame_);
    SetSoftlabel();
    switch (processStep_) {
        case SHOP_GREETING:
            SayFirstOrUsual(EV_SHOP_FIRST_GREETING, EV_SHOP_GREETING);
            CloseList(*this);
            return true;
        case MODE_SELECT:
            return ProModeSelect(*this);
        case SHOPPING:
            ProShopping(*this);
            return true;
        default:
            return ProSmith(*this);
    }
}

}  // namespace sorel::game
