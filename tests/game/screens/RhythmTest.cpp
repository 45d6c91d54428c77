// What a player sees of the rhythm of presses and clicks: at any the game gets on, and one too many costs nothing.
#include <sys/wait.h>
#include <unistd.h>

#include <map>

#include "game/battle/Arena.h"
#include "game/battle/exploration/Expedition.h"
#include "game/battle/menus/BattleCommand.h"
#include "game/island/map/WorldMap.h"
#include "game/screens/start/TitleForm.h"
#include "game/screens/start/TitleScene.h"
#include "game/state/data/Area.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Course.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Research.h"
#include "game/state/data/Talk.h"
#include "game/subscreens/building/Builder.h"
#include "game/subscreens/companions/Keeper.h"
#include "game/subscreens/shops/ShopDoors.h"
#include "game/voyages/Resort.h"
#include "host/Loop.h"
#include "host/input/HostKey.h"

namespace sorel::game {
namespace {

using host::HostKey;

// In frames, of which there are 20 in a second; a rhythm is the time from one press to the next.
constexpr int SECOND = 20;
// At 20 frames a second these are 0.15, 0.3, 0.45 and 0.9 seconds. All are shorter than CALM, and
// only 3 lies below DELIBERATE, so it alone counts as mashing.
constexpr int RHYTHMS[] = {3, 6, 9, 18};
constexpr int CALM = 30;       // of who looks first at what comes
constexpr int DELIBERATE = 5;  // of who knows the way; faster ones only mash

enum Device { ENTER, CLICK };
// Indexed by Device, so the order has to follow that enum.
constexpr const char* NAMES[] = {"Enter", "click"};
using Point = std::array<int, 2>;

// Plays the game as a player would, by host input and frames that pass. Aim finds where to press,
// Hit and GoOn press there, and AskCopy tries something out in a forked process, so that the game
// in this one stays at the same moment for the next try.
class Hand : public Builder {
public:
    Hand(const PlayedIsland& island, bool atTitle) : Builder(AT_TITLE) {
        SavePlayedIsland(island);
        // At the title nothing may be pressed before the scene has come to rest; otherwise the
        // saved island is continued at once.
        if (atTitle) {
            StepUntil([&] { return State().frmTitle_->scene_->IsAtRest(); });
        } else {
            Continue();
        }
        Wait(CALM);
    }

    // What leads on: the plot in question, else what is marked, a button, or anywhere.
    Point Aim() {
        // The plot is kept in map coordinates, so the offset of the view is added to get a point
        // on the screen. Under an open form it is passed over, and the touch areas decide.
        if (plot && IsOnIsland())
            return {(*plot)[0] + Island().GetViewOffsetX(), (*plot)[1] + Island().GetViewOffsetY()};
        const GameView& view = GameView::GetInstance();
        // Stays the aim when no area ranks above 0, as on a screen that goes on wherever it is
        // touched.
        Point aim = {120, 150};
        for (int i = 0, best = 0; i < view.GetComponentLength(); i++) {
            const TouchComponent& area = view.GetComponent(i);
            const int rank = RankOf(area);
            // Of areas with equal rank the first is kept, and as best starts at 0, an area of rank
            // 0 is never aimed at.
            if (rank <= best) continue;
            best = rank;
            aim = {area.x + area.width / 2, area.y + area.height / 2};
        }
        return aim;
    }
    // The higher the rank, the sooner an area is aimed at: 0 is never pressed, 1 is a button that
    // isn't marked, 2 the key click area with value 0, 3 a marked ID_SEL area and 4 any other
    // marked one.
    int RankOf(const TouchComponent& area) {
        // The upper 16 bits of a value hold the kind and the lower 16 the entry: 0x30002 is entry
        // 2 of kind 0x30000.
        const int kind = area.value & ~0xFFFF;
        // Has to come before the test of the kind, since a value of 0 has kind 0 too and would be
        // ranked 0 there.
        if (area.id == GameView::ID_KEYCLICK) return area.value == 0 ? 2 : 0;
        if (kind == 0 || kind == GameView::VALUE_SCROLL || kind == GameView::VALUE_BUILDCATEGORY ||
            kind == GameView::VALUE_SHOP_TAB || area.id == GameView::ID_ARROW_PRESS) {
            return 0;
        }
        // Not every top form need be a MyFormBase. Without one nothing counts as marked, and
        // buttons get rank 1.
        const Ref<MyFormBase> form = Top().As<MyFormBase>();
        const bool isMarked = form && form->GetTouchValue(area.value, 0) == (area.value & 0xFFFF);
        return !isMarked ? 1 : area.id == GameView::ID_SEL ? 3 : 4;  // of two menus the first stays in sight
    }

    // Enter ignores the point, so it acts on whatever the game itself has marked. A click is
    // turned from game into host coordinates: with a ratio of 200 the scale is 2, and x = 120
    // lands 240 to the right of the view's edge.
    void Down(Device device, Point at) {
        const GameView& view = GameView::GetInstance();
        const float scale = view.GetScaleRatio() / 100;
        host::Input& input = host::Input::GetInstance();
        if (device == ENTER) return input.KeyDown(HostKey::RETURN);
        input.TouchDown(0, view.GetX() + at[0] * scale, view.GetY() + at[1] * scale);
    }
    void Up(Device device) {
        host::Input& input = host::Input::GetInstance();
        device == ENTER ? input.KeyUp(HostKey::RETURN) : input.TouchUp(0);
    }
    void Wait(int frames) {
        for (; frames > 0; frames--) host::Loop::GetInstance().StepUnseen();
    }
    // Holds for one frame, as a press and release within the same frame would leave the game no
    // step in between. The whole takes the given number of frames, which must be at least 1.
    void Hit(Device device, Point at, int frames) {
        Down(device, at);
        Wait(1);
        Up(device);
        Wait(frames - 1);
    }
    void Hit(int key, int frames) {
        host::Input::GetInstance().KeyDown(key);
        Wait(1);
        host::Input::GetInstance().KeyUp(key);
        Wait(frames - 1);
    }

    // Presses in that rhythm; who pauses does so for half a second after each second. Gives the frames until it is
    // true, or nothing when it takes more than that.
    std::optional<int> GoOn(Device device, int rhythm, bool pauses, int most, const std::function<bool(Hand&)>& done) {
        // Starting at -CALM lets the first press fall on frame 0 in any rhythm up to CALM.
        for (int frame = 0, last = -CALM; frame < most; frame++) {
            // Asked before the press of this frame, so nothing more is pressed once it is true.
            // The last frame asked about is most - 1.
            if (done(*this)) return frame;
            // Of every 30 frames the last 10 are rest: a rhythm of 3 presses at 0, 3 and so on up
            // to 18, then again at 30.
            const bool rests = pauses && frame % (3 * SECOND / 2) >= SECOND;
            if (frame - last >= rhythm && !rests) Down(device, Aim()), last = frame;
            // Released after two frames, or after one in a rhythm of 3, so that the release always
            // comes before the next press. It doesn't look at the pause, so nothing is held
            // through one.
            if (frame - last == std::min(rhythm / 2, 2)) Up(device);
            Wait(1);
        }
        return std::nullopt;
    }

    std::string Where() {
        const std::string form = Top()->ToString();
        // Without a line break find gives npos, and the whole text is returned.
        return form.substr(0, form.find('\n'));
    }

    // A copy of this process answers, and ends with it.
    std::string AskCopy(const std::function<std::string()>& ask) {
        int ends[2];
        if (pipe(ends) != 0) throw IOException("There is no pipe.");
        // Output still buffered would be copied along by the fork and could then be written twice.
        std::fflush(nullptr);
        const pid_t copy = fork();
        if (copy == 0) {
            // An exception must not climb out of here, or the copy would go on running the tests
            // as a second runner. With noexcept it terminates the copy instead, which the parent
            // sees in the status.
            const std::string answer = [&]() noexcept { return ask(); }();
            // _exit leaves without destructors or exit handlers, which belong to the parent. The
            // exit code is 1 if the answer couldn't be written, else 0.
            _exit(write(ends[1], answer.data(), answer.size()) < 0);
        }
        // While the parent held a writing end itself, read would wait forever for a copy that ends
        // without an answer.
        close(ends[1]);
        std::string answer(4000, '\0');
        // One read, so an answer is cut at 4000 bytes. An empty answer or a failed read both give
        // an empty string.
        answer.resize(std::max<ssize_t>(read(ends[0], answer.data(), answer.size()), 0));
        close(ends[0]);
        int status = 0;
        // Waiting also clears away the ended process. The status is the raw one, 0 only after an
        // exit with code 0.
        waitpid(copy, &status, 0);
        return status == 0 ? answer : fmt::format("a failure ({})", status);
    }

    std::optional<Point> plot;  // on the map
    // Null where no question is part of the place; Tell then leaves the answer out.
    Ref<SubForm> question;      // below what is read first
    // The belongings at the start of the way, against which HasSpent compares.
    std::map<std::string, int64_t> had;
};

// All that can be spent, lost, begun or built.
std::map<std::string, int64_t> Belongings(Hand& game) {
    const AppData& apdat = game.State();
    const Player& player = game.GetPlayer();
    std::map<std::string, int64_t> all = {{"money", player.GetMoney()},
                                          {"food", player.GetResearchPoint(Player::FOOD)},
                                          {"wood", player.GetResearchPoint(Player::WOOD)},
                                          {"medals", player.GetGoldPoint()},
                                          {"friends", player.enemyBox_.Size()},
                                          {"trip", player.state_},
                                          {"helicopter", player.heliGoIsland_}};
    // A negative count is taken as 0, so that it doesn't hide what there is of other items.
    for (const Consumables& item : apdat.consList_) all["items"] += std::max(item.num_, 0);
    for (const Equip& piece : apdat.equipList_) all["gear"] += std::max(piece.num_, 0);
    for (const Research& research : apdat.researchList_) all["research"] += research.investPoint_;
    for (const Ref<Enemy>& monster : player.enemyBox_) all["levels"] += monster->Lv_;
    // Order counts here, unlike in a sum: models 2 and 5 give 2 * 31 + 5 = 67, but 5 and 2 give
    // 157. So two plots that change places show as well.
    for (const Ref<MapChip>& chip : game.Home().AllChips()) all["plots"] = all["plots"] * 31 + chip->GetModelID();
    return all;
}

// The map is sorted by name, so equal belongings and an equal answer give equal text, and the
// tests can compare strings.
std::string Tell(Hand& game) {
    std::string told = game.question ? fmt::format("answer {}, ", game.question->result_) : "";
    for (const auto& [name, amount] : Belongings(game)) told += fmt::format("{} {}, ", name, amount);
    return told;
}

// A starting point for the tests of Rhythm, with the condition that ends the way from there.
struct Place {
    const char* name;
    PlayedIsland island;
    // Run once by the fixture, before it notes what is had, so whatever is stocked here counts as
    // owned from the start.
    std::function<void(Hand&)> arrive;  // where Enter and clicks lead on
    std::function<bool(Hand&)> hasArrived;
    bool tells = false;  // there are messages on the way, and one may mash through them
    bool atTitle = false;
};

// Keeps the bare pointer, so pass a literal. The name must be one that Belongings uses: an unknown
// one reads as 0 on both sides and the condition never comes true.
std::function<bool(Hand&)> HasSpent(const char* what) {
    return [what](Hand& game) { return Belongings(game)[what] < game.had[what]; };
}

void PointAt(Hand& game, const Ref<MapChip>& chip) {
    // For clicks, which Aim sends to this point. Enter carries no point, so the chip is also given
    // to the PointAt of the game.
    game.plot = {chip->GetDrawX() + 30, chip->GetDrawHeightY() + 15};
    game.PointAt(*chip);
}

void OpenTalk(Hand& game) { game.Open(SubForm::MakeTalkForm(Talk::TYPE_OPERATOR, "Hi", "")); }

bool IsFighting(Hand& game) {
    const Ref<BattleForm>& battle = game.State().frmBattle_;
    // Relies on the order of the states: whatever comes from STATE_ACTION on counts as fighting.
    return battle && battle->state_ >= BattleForm::STATE_ACTION;
}

// Brings a battle straight to its victory without fighting it out. It leaves the game at that
// moment, with the messages and the way home still to come.
void Win(Hand& game) {
    const Ref<BattleForm> battle = Meet({.level = 40, .foreground = true});
    // The comma yields false after each press, so StepUntil goes on until a command can be given.
    game.StepUntil([&] { return battle->GetLiveCommand() != nullptr || (game.Hit(HostKey::RETURN, 12), false); });
    battle->Enemies()[0]->SetNowParam(Fighter::PARAM_HP, 0);
    // What is still queued is dropped before the change of state, so that it can't run on into the
    // victory.
    battle->script_.Clear();
    battle->command_.Clear();
    battle->ChangeState(BattleForm::STATE_WIN);
}

bool IsOnIsland(Hand& game) { return game.IsOnIsland(); }

// There each deliberate press buys or sells another one.
bool IsTrading(Hand& game) { return game.TopType() == SubForm::TYPE_ITEM_SHOP; }

// The tests take these by index and their names from the first field, so each name must be unique
// and made of letters and digits.
const Place PLACES[] = {
    {"Title",
     {},
     [](Hand&) {},
     [](Hand& game) { return game.State().frmTitle_->state_ == TitleForm::STATE_SAVESLOT; },
     false,
     true},
    {"SavedGame", {}, [](Hand& game) { game.Hit(HostKey::RETURN, CALM); }, IsOnIsland, false, true},
    {"MenuAndListOfBuildings",
     {},
     [](Hand& game) { game.Hit('m', CALM); },
     [](Hand& game) { return game.IsOnIsland() && game.Island().IsBuildState(); }},
    {"TalkAndQuestion",
     {},
     [](Hand& game) {
         // The question is opened first and the talk on top of it, so the talk has to be read away
         // before an answer can be given.
         game.question = game.Open(SubForm::MakeDialog("?", SubForm::BUTTONSTR_HAI_IIE));
         OpenTalk(game);
         game.Wait(CALM);
     },
     [](Hand& game) { return game.question->result_ != SubForm::RESULT_NONE; },
     true},
    {"QuestionThatComesUnasked",
     {},
     [](Hand& game) { AppData::Push(game.question = SubForm::MakeDialog("?", SubForm::BUTTONSTR_HAI_IIE)); },
     [](Hand& game) { return game.question->result_ != SubForm::RESULT_NONE; },
     true},
    {"MessagesInARow",
     {},
     [](Hand& game) {
         for (int message = 0; message < 4; message++) game.Open(SubForm::MakeDialog("Hi"));
         game.Wait(CALM);
     },
     IsOnIsland,
     true},
    {"PlotAfterATalk",
     {.buildings = {{BENCH}}},
     [](Hand& game) {
         PointAt(game, game.FindCell(BENCH));
         OpenTalk(game);
         game.Wait(CALM);
     },
     [](Hand& game) { return game.TopType() == SubForm::TYPE_CHIP_INFO; },
     true},
    {"ReportOfATrip", WithExplorers(5),
     [](Hand& game) {
         Player& player = game.GetPlayer();
         player.searchCourse_ = MakeRef<SearchCourse>(game.State().courseList_.Share(DRIFTWOOD_BEACH));
         player.searchAreaIndex_ = DRIFTWOOD_BEACH;
         // The trip is set going by hand, and its caskets are filled before the report is made
         // from the same course.
         player.searchCourse_->StartSearch();
         player.state_ = Player::STATE_SEARCH;
         player.AddReserveCasket(Player::CASKET_TYPE_WOOD, {Course::GET_EVENT_TYPE_POINT, Player::WOOD, 120});
         player.AddReserveCasket(Player::CASKET_TYPE_RED, {Course::GET_EVENT_TYPE_EQUIP, 3});
         game.Open(SubForm::CreateSearchEnd(player.searchCourse_));
     },
     IsOnIsland, true},
    {"SettingOut", WithExplorers(5),
     [](Hand& game) {
         game.Open(MakeAreaWindow(DRIFTWOOD_BEACH));
         game.Wait(CALM);
     },
     [](Hand& game) { return game.IsOnIsland() && game.GetPlayer().state_ != Player::STATE_NORMAL; }, true},
    {"BattleFromItsOpening", WithParty({}, 10), [](Hand&) { Meet({.foreground = true}); }, IsFighting},
    {"BattleAfterATalk", WithParty({}, 10),
     [](Hand& game) {
         OpenTalk(game);
         game.Wait(CALM);
     },
     [](Hand& game) {
         // The condition itself starts the battle, as soon as the talk is closed. GoOn asks before
         // each press, so the battle opens right into the rhythm of the presses that closed the
         // talk.
         if (game.IsOnIsland()) Meet({.foreground = true});
         return IsFighting(game);
     },
     true},
    {"VictoryAndLevels", WithParty({}, 3), Win, IsOnIsland, true},
    {"Research",
     {.wood = 40, .buildings = {{LAB}}, .flags = {Player::FLAG_RESEARCH_OK}},
     [](Hand& game) {
         for (int id = 0; id < 3; id++) game.State().researchList_[id].find_ = YES;
         game.Open(MakeRef<SubForm>(SubForm::TYPE_DEVELOP));
         game.Wait(CALM);
     },
     HasSpent("wood")},
    {"ShopAndItsGreeting",
     {.money = 2000},
     [](Hand& game) { game.Open(MakeRef<SubForm>(SubForm::TYPE_ITEM_SHOP)); },
     HasSpent("money"),
     true},
    {"ExchangeAndItsGreeting",
     {.medals = 60},
     [](Hand& game) { game.Top()->Push(CreateGoldShop()); },
     [](Hand& game) { return game.TopType() == SubForm::TYPE_DIALOG; },  // "No" is marked
     true},
    {"AgencyAndItsGreeting",
     {.medals = 60},
     [](Hand& game) { game.Open(MakeRef<SubForm>(SubForm::TYPE_GACHA)); },
     HasSpent("medals"),
     true},
    {"ItemForAFriend",
     {},
     [](Hand& game) {
         const Ref<SubForm> friends = MakeRef<SubForm>(SubForm::TYPE_ENEMY_LIST);
         friends->mode_ = SubForm::ENEMY_LIST_MODE_USE_ITEM;
         friends->consItem_ = &Keeper(game).Stock(Consumables::TYPE_LV_UP, 3);
         game.Open(friends);
         game.Wait(CALM);
     },
     HasSpent("items")},
    {"Placing",
     {},
     [](Hand& game) {
         game.Island().BuildMode(HUT);
         PointAt(game, game.FindFree());
         game.Wait(CALM);
     },
     HasSpent("wood")},
    {"Road",
     {},
     [](Hand& game) {
         game.Island().BuildMode(PATH);
         PointAt(game, game.FindFree());
         game.Wait(CALM);
     },
     HasSpent("wood")},
    {"Removing",
     {.buildings = {{BENCH}}},
     [](Hand& game) {
         PointAt(game, game.FindCell(BENCH));
         game.Open(MakeRef<SubForm>(SubForm::TYPE_BUILD))->select_ = 1;
         game.Wait(CALM);
         for (const int key : {HostKey::RETURN, HostKey::UP}) game.Hit(key, CALM);
     },
     [](Hand& game) { return !game.FindCell(BENCH); }},
    {"Moving",
     {.buildings = {{BENCH}}},
     [](Hand& game) {
         game.Island().ReplaceMode(0);
         PointAt(game, game.FindCell(BENCH));
         // Arrival is when replaceModel_ is no longer -1; that the bench is set down again isn't
         // waited for.
         game.Wait(CALM);
     },
     [](Hand& game) { return game.Island().replaceModel_ != -1; }},
    {"Investment",
     {.hour = 9, .money = 90'000, .allAreasOpen = true},
     [](Hand& game) {
         std::ranges::fill(game.State().islandList_[SAFFRON_DUNES].investOk_, YES);
         game.Open(SubForm::CreateIslnadInfo(Discover(game.State(), SAFFRON_DUNES)));
         game.Wait(CALM);
     },
     HasSpent("money"),
     true},
    {"Voyage",
     {.hour = 9, .allAreasOpen = true, .flags = {Player::FLAG_WORLD_MAP_OK}},
     [](Hand& game) {
         for (Survival& tool : game.State().survivalList_) tool.Find();
         game.Open(SubForm::CreateIslnadInfo(Discover(game.State(), SAFFRON_DUNES)));
         game.Wait(CALM);
     },
     [](Hand& game) { return game.IsOnIsland() && game.GetPlayer().state_ != Player::STATE_NORMAL; }},
    {"SeaChart",
     {.hour = 9, .allAreasOpen = true, .flags = {Player::FLAG_WORLD_MAP_OK}},
     [](Hand& game) {
         const Ref<WorldChip> island = Discover(game.State(), SAFFRON_DUNES);
         // The same point serves both devices: clicks get it through the plot, and Enter through
         // the cursor set below.
         game.plot = {island->GetDrawX() + 10, island->GetDrawY() + 5};
         game.Island().mode_ = GameForm::MODE_MAP;
         game.Island().ChangeState(GameForm::STATE_MAP);
         game.Island().SetCursor((*game.plot)[0], (*game.plot)[1]);
         game.Wait(CALM);
     },
     [](Hand& game) { return game.TopType() == SubForm::TYPE_ISLAND_INFO; }},
    {"Selling",
     {},
     [](Hand& game) {
         Keeper(game).Stock(Consumables::TYPE_HP_HEAL, 5);
         game.Open(MakeRef<SubForm>(SubForm::TYPE_ITEM_SHOP));
         while (game.TopType() == SubForm::TYPE_TALK) game.Hit(HostKey::RETURN, CALM);
         // Only once the greeting is read away, or the key would go to the talk and not to the
         // shop.
         game.Hit(HostKey::DOWN, CALM);
     },
     HasSpent("items")},
    {"Farewell", WithCompanions({TEACRAB, WELLYHOP, SOCKLING, SOCKLING}, 5),
     [](Hand& game) {
         game.GetPlayer().EventFlagOn(Player::FLAG_MASTER_OK);
         game.Open(SubForm::CreateEnemyGoodBay(SubForm::ENEMY_GOOD_BAY_MODE_DEL));
         game.Wait(CALM);
     },
     HasSpent("friends"), true},
};

class Rhythm : public testing::TestWithParam<size_t> {
protected:
    Rhythm() : place(PLACES[GetParam()]), game(place.island, place.atTitle) {
        // This order matters: had must include what arrive adds, or HasSpent would compare with
        // too little.
        place.arrive(game);
        game.had = Belongings(game);
    }

    // Declared before the game, because members are initialized in this order and the game is
    // built from the island of the place.
    const Place& place;
    Hand game;
};

// Whoever presses faster than the calm one is there as soon as he, or within two seconds. Who mashes through messages
// may have to pause now and then.
TEST_P(Rhythm, IsNeverDeaf) {
    std::string deaf;
    for (const Device device : {ENTER, CLICK}) {
        // The calm way is measured first and gives the measure for the others. It may take 30
        // seconds, and an empty answer means it never arrived.
        const std::string calm = game.AskCopy([&] {
            const std::optional<int> frames = game.GoOn(device, CALM, false, 30 * SECOND, place.hasArrived);
            return frames ? std::to_string(*frames) : "";
        });
        // Ends the test here, since the number is needed below and an empty string has none.
        ASSERT_NE(calm, "") << NAMES[device] << " doesn't lead on at all.";
        for (const int rhythm : RHYTHMS) {
            const bool mashes = place.tells && rhythm < DELIBERATE;
            // A calm 20 frames give a limit of max(20, 45) = 45, and 90 give 90. Where messages
            // are mashed through, 30 are added for the pauses, so 75 and 120.
            const int most = std::max(std::stoi(calm), 2 * SECOND + DELIBERATE) + (mashes ? CALM : 0);
            // Each rhythm starts from the same moment, in a copy of its own. Failures are
            // gathered, so one run names every rhythm that didn't arrive.
            deaf += game.AskCopy([&] {
                const bool arrives = game.GoOn(device, rhythm, mashes, most, place.hasArrived).has_value();
                return arrives ? "" : fmt::format("{} every {:.2f} s, ", NAMES[device], rhythm / 20.0);
            });
        }
    }
    EXPECT_EQ(deaf, "");
}

// Wherever one is on the way, two presses for one take and begin nothing that the one doesn't.
TEST_P(Rhythm, IsNeverCostly) {
    constexpr int MOST_STEPS = 8, AFTERWARDS = 2 * SECOND;
    // Goes the way with calm presses and tries at each step, in copies, what a doubled press would
    // do there. Running out of steps is no failure here; whether one arrives is for IsNeverDeaf.
    const auto walk = [&](Device device) {
        std::string costly;
        for (int step = 0; step < MOST_STEPS && !place.hasArrived(game); step++) {
            const Point at = game.Aim();
            const auto press = [&](int again) {
                return game.AskCopy([&] {
                    // Both cases last 40 frames in all, say 4 + 36 against 40, so what changes
                    // with time alone can't make them differ.
                    if (again > 0) game.Hit(device, at, again);
                    game.Hit(device, at, AFTERWARDS - again);
                    return Tell(game);
                });
            };
            // Of two clicks the first one chooses the plot.
            const bool chooses = device == CLICK && game.IsOnIsland() && game.Island().IsBuildState();
            const std::string once = press(0);
            for (const int again : {4, 6}) {
                // In a shop 6 frames is a deliberate second press, which may well trade once more,
                // so only the one after 4 is compared.
                if (chooses || (again > DELIBERATE && IsTrading(game))) continue;
                const std::string twice = press(again);
                if (twice == once) continue;
                costly += fmt::format("At {} a second {} after {} s leaves\n  {}\nand not\n  {}\n", game.Where(),
                                      NAMES[device], again / 20.0, twice, once);
            }
            // The one press that really moves this walk on, slow enough for the next screen to be
            // settled.
            game.Hit(device, at, CALM);
        }
        return costly;
    };
    // The walk runs in a copy as well, so the click starts where Enter did and not where its walk
    // ended.
    for (const Device device : {ENTER, CLICK}) EXPECT_EQ(game.AskCopy([&] { return walk(device); }), "");
}

INSTANTIATE_TEST_SUITE_P(At, Rhythm, testing::Range(size_t{0}, std::size(PLACES)),
                         [](const auto& info) { return PLACES[info.param].name; });

// Who goes on after a battle as he fought: what he opens, back closes again, and all is as it was.
TEST(Rhythm, PressesTooManyAfterABattleCostNothing) {
    Hand game(WithExplorers(3), false);
    const Area& beach = game.State().areaList_[DRIFTWOOD_BEACH];
    // Set before the battle, so that presses left over on the island fall on the beach's plot,
    // where they can open something.
    PointAt(game, game.Home().GetAreaParent(&beach, true));
    Win(game);
    for (const Device device : {ENTER, CLICK}) {
        const auto goOn = [&](int presses) {
            return game.AskCopy([&]() -> std::string {
                if (!game.GoOn(device, DELIBERATE, false, 20 * SECOND, IsOnIsland)) return "The battle doesn't end.";
                for (int i = 0; i < presses; i++) game.Hit(device, game.Aim(), DELIBERATE);
                // Presses and waiting add up to 30 frames for any count: 2 presses take 10 and
                // leave 20.
                game.Wait((6 - presses) * DELIBERATE);
                // Back is pressed up to five times, for as long as something is still open.
                for (int i = 0; i < 5 && !game.IsOnIsland(); i++) game.Hit(HostKey::ESCAPE, 2 * SECOND);
                // If that didn't lead back to the island, the name of the form is put in front, so
                // the comparison shows where it got stuck.
                return (game.IsOnIsland() ? "" : game.Where() + ": ") + Tell(game);
            });
        };
        const std::string none = goOn(0);
        for (int presses = 1; presses <= 5; presses++)
            EXPECT_EQ(goOn(presses), none) << presses << " times " << NAMES[device];
    }
}

// Whoever knows the way is there as surely as who looks first.
TEST(Rhythm, ADeliberateSequenceLeadsWhereTheSlowOneDoes) {
    // This ENTER is a key code and hides the Device of the same name within this test.
    constexpr int ENTER = HostKey::RETURN, UP = HostKey::UP, DOWN = HostKey::DOWN, RIGHT = HostKey::RIGHT;
    Hand game({.money = 2000}, false);
    const struct {
        const char* name;
        // Called within the copy, so what one sequence opens is gone before the next one begins.
        std::function<void()> arrive;
        std::vector<int> keys;
    } sequences[] = {
        {"menu, items", [] {}, {'m', DOWN, DOWN, ENTER, DOWN, ENTER}},
        {"menu, settings", [] {}, {'m', UP, ENTER, DOWN, ENTER}},
        {"menu, a bench", [] {}, {'m', ENTER, RIGHT, DOWN, ENTER}},
        {"menu after a talk", [&] { OpenTalk(game), game.Wait(CALM); }, {ENTER, 'm', DOWN, ENTER, DOWN, ENTER}},
        {"a second answer after a talk",
         [&] {
             // Opened in this order the talk lies on top: the first Enter closes it, and Right and
             // Enter then go to the question.
             game.Open(SubForm::MakeDialog("?", SubForm::BUTTONSTR_HAI_IIE));
             OpenTalk(game), game.Wait(CALM);
         },
         {ENTER, RIGHT, ENTER}},
        {"the last row, which starts the game",
         [&] { game.Open(MakeRef<SubForm>(SubForm::TYPE_NEWGAME)), game.Wait(CALM); },
         {UP, ENTER}},
        {"the third ware, and the next one",
         [&] {
             game.Open(MakeRef<SubForm>(SubForm::TYPE_ITEM_SHOP));
             game.Wait(CALM);
             while (game.TopType() == SubForm::TYPE_TALK) game.Hit(ENTER, CALM);
         },
         {ENTER, DOWN, DOWN, ENTER, DOWN, ENTER}},
        {"items in a battle",
         [&] {
             const Ref<BattleForm> battle = Meet({.foreground = true});
             game.StepUntil(
                 [&] { return battle->GetLiveCommand() != nullptr || (game.Hit(HostKey::RETURN, 12), false); });
             game.Wait(CALM);
         },
         {UP, ENTER, DOWN, ENTER}},
    };
    for (const auto& [name, arrive, keys] : sequences) {
        const auto play = [&](int frames) {
            return game.AskCopy([&] {
                arrive();
                for (const int key : keys) game.Hit(key, frames);
                // The same time to settle after either speed, so that a screen still opening after
                // the last quick key isn't taken for a different end.
                game.Wait(2 * SECOND);
                const Ref<SubForm> screen = game.TopScreen();
                return fmt::format("{}, row {}, {}", game.Where(), screen ? screen->select_ : -1, Tell(game));
            });
        };
        // The form on top, its chosen row and all belongings must agree between 5 and 30 frames a
        // key. A key that was swallowed at the quick speed would show in one of them.
        EXPECT_EQ(play(DELIBERATE), play(CALM)) << name;
    }
}

}  // namespace
}  // namespace sorel::game
