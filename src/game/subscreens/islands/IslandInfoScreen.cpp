// An island of the sea chart: look at it, set out for it, or send money there by helicopter.
#include "base/math/Graph.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/Events.h"
#include "game/ids/SoftKeys.h"
#include "game/island/map/Map.h"
#include "game/island/map/WorldChip.h"
#include "game/island/people/Human.h"
#include "game/island/player/ThePlayer.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Island.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/islands/IslandInfo.h"
#include "game/subscreens/islands/IslandScenes.h"
#include "game/subscreens/islands/IslandWindows.h"

namespace sorel::game {

namespace {

using Info = IslandInfo;

void RunEvent(int event) { AppData::GetInstance().eventList_[event].ExeEvent(); }

// Not kept in dialog_: its only button would read as "yes".
void Tell(const Info& info, const std::string& text) { info.form.Push(SubForm::MakeDialog(text)); }
// PushDialog keeps the question in the form, where TakeYes picks up the answer on a later update.
void Ask(const Info& info, const std::string& text) {
    info.form.PushDialog(SubForm::MakeDialog(text, SubForm::BUTTONSTR_HAI_IIE));
}

// Without a question, or with any answer but yes, this is false and the caller goes on to its
// usual keys.
bool TakeYes(const Info& info) {
    const Ref<SubForm> question = info.form.TakeDialog();
    return question && question->result_ == SubForm::RESULT_YES;
}

// --- Looking and setting out ---

void Depart(const Info& info) {
    ThePlayer().GoSearchMap(info.island.id_);
    // The medals are taken on departure, not when the question is asked, so saying no costs
    // nothing.
    if (info.island.colosseumFlag_ == YES) {
        ThePlayer().AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::GOLD, -Info::COLOSSEUM_COST, SubForm::IN_GAME);
    }
    info.form.Push(SubForm::CreateDepartureEvent(info.island.GetName()));
    info.form.Pop();
}

// Turns the main view to the home map or to the map being visited. The slot is set before the
// state changes, so that the view comes up with the right map.
void ShowIsland(const Info& info, int slot) {
    GameForm& screen = *info.form.apdat_->frmGame_;
    ThePlayer().currentMapIndex_ = slot;
    screen.ChangeState(GameForm::STATE_MAIN);
    screen.SetPlayerCursor(slot == Player::MAP_HOME);
    info.form.Pop();
}

// There is one helicopter: while it flies out or returns, the player is told where it is heading
// and the list stays closed.
void OpenInvestments(const Info& info) {
    const Player& player = ThePlayer();
    if (player.heliState_ == Player::HELI_STATE_RETURN_HOME) {
        Tell(info, Language::LT("<0>へ戻っています", player.GetHomeIsland()->GetName()));
    } else if (player.heliState_ == Player::HELI_STATE_GO_ISLAND) {
        Tell(info, Language::LT("<0>へ向かっています", info.form.apdat_->islandList_[player.heliGoIsland_].GetName()));
    } else {
        info.row = 0;
        RunEvent(EV_FIRST_SELECT_INVEST);
        info.form.processStep_ = Info::ISLAND_INFO_STEP_INVEST_SELECT;
    }
}

// The run counts until the party has left the area, which is some seconds after the report.
bool IsExploringAtHome(const Player& player) {
    // A trip to another island is left out, because Decide has messages of its own for that.
    return player.searchCourse_ && player.state_ != Player::STATE_NORMAL && !Info::IsTripAbroad();
}

void AskToDepart(const Info& info) {
    const std::string& name = info.island.GetName();
    // Ordinary islands are free to visit. For the colosseum the medals are checked first, so that
    // the question appears only when the price can be paid.
    if (info.island.colosseumFlag_ != YES) {
        Ask(info, Language::LT("<0>に\n出発しますか", name));
    } else if (ThePlayer().GetGoldPoint() < Info::COLOSSEUM_COST) {
        info.form.Push(SubForm::CreatePointCheckDialog(Player::GOLD));
    } else {
        // One string carries all three values, parted by tabs: the first fills <0>, the cost of 2
        // fills <1>, and the island's name fills <2>.
        const std::string cost =
            fmt::format("{}\t{}\t{}", Player::GetPointName(Player::GOLD), Info::COLOSSEUM_COST, name);
        Ask(info, Language::LT("<0>を<1>個消費して\n<2>に出発しますか", cost));
    }
}

// The first rule that fits wins, and the order matters: what can be done while the party is away
// comes first, then the reasons why it can't leave, and the question last.
void Decide(const Info& info) {
    const Player& player = ThePlayer();
    if (info.island.homeIsland_ == YES) return ShowIsland(info, Player::MAP_HOME);
    // Before the checks on the party, so that money can be sent while it is exploring or
    // travelling.
    if (info.CanInvest() && info.command == Info::COMMAND_INVEST) return OpenInvestments(info);
    if (IsExploringAtHome(player)) {
        const std::string& course = player.searchCourse_->GetCourse()->name_;
        return Tell(info, Language::LT("<0>の\n<1>を探検中です", player.GetHomeIsland()->GetName() + "\t" + course));
    }
    // Has to precede the next test, which is also true for an island the party has reached and
    // would merely close the screen.
    if (info.IsVisited()) return ShowIsland(info, Player::MAP_SEARCH);
    if (info.IsTripIsland()) {  // on the way there
        info.form.Pop();
        return;
    }
    // The party stands on some other island; this one was dealt with above.
    if (player.GetSearchMap()) return RunEvent(EV_OTHER_ISLAND_TO_OTHER_ISLAND);
    // IsTravelling has made sure there is a destination, so its name can be read.
    if (Info::IsTravelling())
        return Tell(info, Language::LT("<0>に向かっています", player.GetSearchIsland()->GetName()));
    if (!player.HasLivingFrontLine()) return RunEvent(EV_AREA_SELECT_MAIN_ALL_DEAD);
    AskToDepart(info);
}

void ChooseCommand(const Info& info) {
    // The answer is taken before any key is read, so the press that gave it can't also choose a
    // command.
    if (TakeYes(info)) return Depart(info);
    // Where investing isn't possible the command keeps its first value, COMMAND_INVEST. Decide
    // therefore tests CanInvest again instead of trusting the command alone.
    if (info.CanInvest()) info.command = SubForm::Wrap(info.command + info.form.RepeatX(), 2);
    if (info.form.IsDecide()) {
        Decide(info);
    } else if (info.form.IsBack()) {
        info.form.Pop();
    }
}

// --- Investing ---

void Pay(const Info& info) {
    // The money goes now, but the island gains its step only when the helicopter's arrival has
    // been shown.
    ThePlayer().AddMoney(Player::MONEY_TYPE_OTHER, -info.GetCost(info.kinds[info.row]));
    // The send-off counts in fields that other steps and screens use too, so all four are cleared.
    // The row is left alone, as it still names the chosen kind at the end.
    info.sendOff = info.timer = info.lift = info.rotor = 0;
    info.form.processStep_ = Info::ISLAND_INFO_STEP_GO_ISLAND;
}

void ChooseInvestment(const Info& info) {
    if (TakeYes(info)) return Pay(info);
    info.row = SubForm::Wrap(info.row + info.form.RepeatY(), info.kinds.Size());
    if (!info.kinds.IsEmpty() && info.form.IsDecide()) {
        const int kind = info.kinds[info.row];
        // Comes before the price, because a completed kind has no next step whose cost could be
        // looked up.
        if (info.island.IsInvestMax(kind)) return;
        if (!info.CanPay(kind)) return Tell(info, "お金がたりません");
        Ask(info, Language::LT("<0>に<1>を\n投資しますか",
                               fmt::format("{}\t{}", Language::LT(Island::investNames_[kind]),
                                           MyFormBase::YEN(MyFormBase::LT("Ｇ"), info.GetCost(kind)))));
    } else if (info.kinds.IsEmpty() || info.form.IsBack()) {
        // Back to the commands; the island's screen itself stays open.
        info.form.processStep_ = Info::ISLAND_INFO_STEP_SELECT;
    }
}

// Each press of the select key skips one stage.
void SendOff(const Info& info) {
    constexpr int FAREWELL = 20, SPIN_UP = 50, CLIMB = 30;
    const bool pressed = info.form.IsDecide();
    // Counts up to the length and then starts the next stage with a fresh timer. A press ends the
    // stage early, and since it is read once per update, it can't end two.
    const auto runsFor = [&](int length) {
        if (++info.timer <= length && !pressed) return true;
        info.sendOff++;
        info.timer = 0;
        return false;
    };
    switch (info.sendOff) {
        case Info::SEEING_OFF:
            // One less, so that the 20th update is the one that moves on.
            runsFor(FAREWELL - 1);
            break;
        case Info::WARMING_UP:
            if (runsFor(SPIN_UP)) SpinRotor(info.rotor, info.timer, 6 - info.timer / 10);
            // The last argument falls from 6 to 1 as the timer reaches 50.
            break;
        case Info::CLIMBING:
            SpinRotor(info.rotor);
            // A skipped climb leaves the helicopter out of sight at once, so it doesn't hang in
            // mid-air in the last stage.
            info.lift = runsFor(CLIMB) ? Graph::Easing(0, HELI_OUT_OF_SIGHT, CLIMB, info.timer, SCENE_EDGING)
                                       : HELI_OUT_OF_SIGHT;
            break;
        default:
            // Gone: one more press is needed before the helicopter is really sent and the screen
            // closes.
            if (!pressed) return;
            ThePlayer().GoInvestHeli(*info.form.wChip_, info.kinds[info.row]);
            info.form.Pop();
    }
}

const SubScreen ISLAND_INFO({SubForm::TYPE_ISLAND_INFO}, &SubForm::InitIslandInfo, &SubForm::ProIslandInfo,
                            &SubForm::DrawIslandInfo);

}  // namespace

// Everything is a reference into the form, so this object can be made anew on each update and lose
// nothing, but it must not outlive the form. The form needs a chip, and InitIslandInfo has to have
// filled both lists.
IslandInfo::IslandInfo(SubForm& screen)
    : form(screen),
      island(*screen.wChip_->GetIsland()),
      kinds(screen.ary1_.As<int>()),
      residents(screen.ary2_.As<Ptr<Character>>()),
      command(screen.value1_),
      row(screen.value2_),
      sendOff(screen.tmpStep_),
      timer(screen.value3_),
      lift(screen.value4_),
      rotor(screen.frame_) {}

bool IslandInfo::IsForeignTown() const { return island.homeIsland_ != YES && island.noHuman_ != YES; }
bool IslandInfo::CanInvest() const { return IsForeignTown() && !kinds.IsEmpty(); }
bool IslandInfo::IsTripIsland() const { return ThePlayer().searchIslandIndex_ == island.id_; }
// The state alone isn't enough, since exploring at home changes it too.
bool IslandInfo::IsTravelling() { return ThePlayer().state_ != Player::STATE_NORMAL && IsTripAbroad(); }
bool IslandInfo::IsVisited() const {
    // With no search map the party is on no other island, and there is no id to compare.
    return ThePlayer().GetSearchMap() && ThePlayer().GetSearchMap()->id_ == island.id_;
}

// False without a destination, and also when the destination is the home island.
bool IslandInfo::IsTripAbroad() {
    const Ptr<Island> goal = ThePlayer().GetSearchIsland();
    return goal && goal->homeIsland_ != YES;
}

int IslandInfo::GetCost(int kind) const {
    // The current step is the index of the next one's entry: with 2 steps done, entry 2 holds the
    // price of the third. A kind with all its steps done must not be asked for.
    return island.investEnvent_[kind][island.investEnventStep_[kind]][Island::INVEST_MONEY];
}

// Having exactly the price is enough.
bool IslandInfo::CanPay(int kind) const { return ThePlayer().GetMoney() >= GetCost(kind); }

void SubForm::InitIslandInfo() {
    InitBackdrop();
    // Without a chip there is no island to read; the first update then closes the screen.
    if (!wChip_) return;
    const Island& island = *wChip_->GetIsland();
    ary1_ = island.GetOpenInvest();
    ary2_ = island.GetGuest();
    value1_ = Info::COMMAND_INVEST;
}

bool SubForm::ProIslandInfo() {
    if (!wChip_) return Pop();
    const Info info(*this);
    if (processStep_ == Info::ISLAND_INFO_STEP_SELECT) {
        ChooseCommand(info);
    } else if (processStep_ == Info::ISLAND_INFO_STEP_INVEST_SELECT) {
        ChooseInvestment(info);
    } else {
        SendOff(info);
    }
    // Set after the step has run, so that it fits a step just begun. The send-off offers no way
    // back, as the money has already been paid.
    SetSoftLabel(SOFT_NONE, processStep_ == Info::ISLAND_INFO_STEP_GO_ISLAND ? SOFT_NONE : SOFT_MODORU);
    return true;
}

}  // namespace sorel::game
