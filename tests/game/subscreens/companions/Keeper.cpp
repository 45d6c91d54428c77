/*
 * Drives the companions' sub-screens and the battle menus of a running game with keys, taps and
 * typed text, and prepares the island they are played on. Press, Tap and Type let the game run a
 * few steps after an input, so that the screen can answer before the next one. The waiting methods
 * share TapUntil, which polls a condition on the current screen or menu and throws instead of
 * hanging. Only a reference to the game is kept, so the game must outlive its Keeper.
 */
#include "game/subscreens/companions/Keeper.h"

#include "game/screens/shell/FormManager.h"
#include "game/state/data/Survival.h"
#include "host/input/HostKey.h"
#include "host/input/Input.h"
#include "platform/panel/FepPanel.h"

namespace sorel::game {

PlayedIsland WithCompanions(std::vector<int> kinds, int level, bool cart) {
    PlayedIsland island = WithParty(std::move(kinds), level);
    // The new hook holds a copy of the one it replaces and runs it first, because the loop over
    // the monsters needs the party already formed.
    island.more = [formParty = island.more, cart](AppData& apdat) {
        formParty(apdat);
        for (Survival& tool : apdat.survivalList_) {
            if (cart && tool.searchPlace_ == Survival::TYPE_CARRY) tool.Find();
        }
        for (const Ref<Enemy>& monster : apdat.player_->enemyBox_) {
            // With room for 3, the ids 0 to 2 stay and id 3 leaves the party.
            if (monster->GetForceID() >= apdat.player_->GetForceMax()) monster->RemoveForce();
        }
    };
    return island;
}

Consumables& Keeper::Stock(int type, int count) {
    Consumables& item = *std::ranges::find(game_.State().consList_, type, &Consumables::type_);
    // Adds the difference, which may be negative: with 5 in stock and a count of 1 it adds -4.
    item.Add(count - item.GetNum());
    return item;
}

Equip& Keeper::StockPiece(int type, int slots) {
    for (Equip& piece : game_.State().equipList_) {
        // Held pieces are skipped, so a second call with the same type yields a further row.
        if (piece.type_ != type || piece.GetNum() > 0) continue;
        piece.slot_ = slots;
        piece.find_ = YES;
        piece.Add(1);
        return piece;
    }
    throw InvalidOperationException("The table has no further piece of that type.");
}

Ref<SubForm> Keeper::Open(const Ref<SubForm>& screen) {
    FormManager::GetInstance().Push(screen);
    game_.Step(3);
    return screen;
}

int Keeper::TopType() { return game_.TopScreen() ? game_.TopScreen()->type_ : -1; }

void Keeper::Press(std::initializer_list<Keys> keys) {
    for (const Keys key : keys) {
        game_.Press(key);
        game_.Step(3);
    }
}

void Keeper::Tap(int id, int kind, int index) {
    game_.Step(3);
    const Ptr<TouchComponent> area = GameView::GetInstance().GetComponent(id, SubForm::Tv(kind, index));
    if (!area)
        throw InvalidOperationException(fmt::format("No area {:x} {} at {}", kind, index, game_.Top()->ToString()));
    game_.Tap(area->x + area->width / 2, area->y + area->height / 2);
    game_.Step(2);
}

void Keeper::TapUntil(const std::function<bool()>& done) {
    for (int taps = 0; !done(); taps++) {
        // The condition is checked before each tap, so one that already holds costs no tap.
        if (taps == 300) throw InvalidOperationException("The test tapped in vain, at " + game_.Top()->ToString());
        game_.Tap(200, 60);
    }
}

void Keeper::PassTalks() {
    TapUntil([&] { return TopType() != SubForm::TYPE_TALK; });
    game_.Step(3);
}

void Keeper::Type(const std::string& text) {
    constexpr int LONGEST_DEFAULT = 16;
    ASSERT_TRUE(FepPanel::Current());
    host::Input& input = host::Input::GetInstance();
    for (int i = 0; i < LONGEST_DEFAULT; i++) {
        input.KeyDown(host::HostKey::BACKSPACE);
        input.KeyUp(host::HostKey::BACKSPACE);
        game_.Step(2);
    }
    input.Type(text);
    Press({Keys::Select});
}

Ref<BattleCommand> Keeper::Menu() {
    const Ref<BattleForm>& battle = game_.State().frmBattle_;
    return battle ? battle->GetLiveCommand() : nullptr;
}

void Keeper::AwaitOrders() {
    // IsInMenu is false while a sub-screen lies on top, so messages over the menu are tapped away
    // first.
    TapUntil([&] { return IsInMenu(BattleCommand::TYPE_MAIN_COMMAND) || IsInMenu(BattleCommand::TYPE_WIN); });
    game_.Step(2);
}

}  // namespace sorel::game
