// The money helicopter lands on another island and hands the investment over. Holding the select key hurries it.
#include "base/math/Graph.h"
#include "game/ids/Balloons.h"
#include "game/ids/ResEffect.h"
#include "game/ids/ResEvent.h"
#include "game/ids/ResGame.h"
#include "game/island/player/Player.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/Client.h"
#include "game/state/data/Island.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/islands/IslandScenes.h"
#include "game/subscreens/islands/IslandWindows.h"

namespace sorel::game {

namespace {

constexpr int TEXT_CENTER = 109, TEXT_WIDTH = 194;

// Indexed by the kind of investment, so the order must match Island::investNames_.
const Array<std::string> RESULT_TEXTS = {"島への観光客が増えそうです", "島の流通が良くなりました",
                                         "お店を巡る数が増えそうです", "移動手段が向上しました"};

// A bag is invisible while aboard, appears when set down, and sinks one pixel when it settles. The
// delay is the number of updates it still waits before its next change.
struct Bag {
    enum State { ABOARD, SET_DOWN, SETTLED };
    int y, delay;
    State state = ABOARD;
};

// Advance steps to the next number, so the stages must stay in playing order. RISEN is the last,
// and the scene isn't played any further once it is reached.
struct Scene {
    enum Stage { DESCENDING, WINDING_DOWN, UNLOADING, SPARKLING, THANKING, RISING, RISEN };

    // False when the stage has ended, and the next has begun.
    bool RunsFor(int length, bool hurried) {
        // A length of 50 runs for updates 1 to 50 and ends on the 51st. Hurrying ends a stage at
        // once but still spends one update on it, so stages pass quickly without being jumped
        // over.
        if (++timer <= length && !hurried) return true;
        Advance();
        return false;
    }
    void Advance() {
        stage = static_cast<Stage>(stage + 1);
        timer = 0;
    }

    Stage stage = DESCENDING;
    int timer = 0;
    int height = HELI_OUT_OF_SIGHT;
    int rotor = 0;
    // Each bag lies 5 pixels above the one before and comes 20 updates later, which builds the
    // pile from the bottom.
    std::array<Bag, 3> bags{{{96, 0}, {91, 20}, {86, 40}}};
    std::string addressee;
};

// True when it has changed its state.
bool MoveBag(Bag& bag, bool hurried) {
    // A delay of 0 acts on the first call and 10 on the eleventh, because the count has to fall
    // below zero.
    if (bag.state == Bag::SETTLED || (--bag.delay >= 0 && !hurried)) return false;
    if (bag.state == Bag::SET_DOWN) bag.y++;
    bag.state = bag.state == Bag::ABOARD ? Bag::SET_DOWN : Bag::SETTLED;
    bag.delay = 10;
    return true;
}

void Unload(Scene& scene, bool hurried) {
    constexpr int PAUSE = 20;
    // The timer stops at the pause's length, so the wait happens once and the bags get their turn
    // on every update after it.
    scene.timer = hurried ? PAUSE : std::min(scene.timer + 1, PAUSE);
    if (scene.timer < PAUSE) return;
    // Checked before the bags move, so the finished pile is seen for one update before the stage
    // ends. Unhurried, the bags are set down on updates 20, 40 and 60, each settles 11 later, and
    // update 72 moves on.
    if (std::ranges::all_of(scene.bags, [](const Bag& bag) { return bag.state == Bag::SETTLED; }))
        return scene.Advance();
    for (Bag& bag : scene.bags) {
        // When hurried the delays don't count, so only one change is let through per update;
        // otherwise all three bags would drop together. The pile then takes six updates.
        if (MoveBag(bag, hurried) && hurried) return;
    }
}

void Play(Scene& scene, bool hurried) {
    constexpr int LANDING = 50;
    switch (scene.stage) {
        case Scene::DESCENDING:
            SpinRotor(scene.rotor);
            // Whether the time is up or the key cuts it short, the helicopter ends exactly on the
            // ground.
            scene.height = scene.RunsFor(LANDING, hurried)
                               ? Graph::Easing(HELI_OUT_OF_SIGHT, 0, LANDING, scene.timer, SCENE_EDGING)
                               : 0;
            break;
        case Scene::WINDING_DOWN:
            // The last argument climbs from 1 to 6 as the timer goes to 50, the reverse of the
            // spin-up when the helicopter sets out.
            if (scene.RunsFor(LANDING, hurried)) SpinRotor(scene.rotor, scene.timer, scene.timer / 10 + 1);
            break;
        case Scene::UNLOADING:
            Unload(scene, hurried);
            break;
        case Scene::SPARKLING:
            // The effect is drawn at half the timer, two updates to a frame. With 8 frames the
            // length is 15, and 15 / 2 = 7 is the last one, so the drawing never asks for a ninth.
            scene.RunsFor(2 * AppData::GetInstance().GetEffectMaxFrame(RESEFFECT_SEB_GET_EFFECT) - 1, hurried);
            break;
        default:
            scene.RunsFor(scene.stage == Scene::THANKING ? 20 : 30, hurried);
    }
}

void DrawHandOver(AppData& apdat, Graphics& g, const Scene& scene) {
    apdat.resGame_->DrawSeb(g, 96, 105, RESGAME_SEB_OPERATOR, 0);
    for (const Bag& bag : scene.bags) {
        if (bag.state != Bag::ABOARD) DrawCommon(g, 105, bag.y, RESCOM_SEB_MONEY, 0);
    }
    // From the first bag on the ground until the stage ends; the pause before it has no balloon.
    if (scene.stage == Scene::UNLOADING && scene.bags[0].state != Bag::ABOARD) {
        AppData::DrawBalloon(g, BALLOON_DOUZO, 93, 82);
    }
    if (scene.stage == Scene::SPARKLING) apdat.DrawEffect(g, 111, 84, RESEFFECT_SEB_GET_EFFECT, scene.timer / 2);
    if (scene.stage == Scene::THANKING) AppData::DrawBalloon(g, BALLOON_ARIGATOU, 131, 82);
}

void DrawPicture(SubForm& form, Graphics& g, const Scene& scene, const Island& island) {
    AppData& apdat = *form.apdat_;
    // Once the unloading begins the rotor is drawn at rest, whatever frame it stopped on.
    const bool landed = scene.stage >= Scene::UNLOADING;
    form.resEvent_->DrawSeb(g, 19, 34, RESEVENT_SEB_BACKDROP, FRAME_MEADOW_BACK);
    DrawWindowItem(g, 72, 35, RESWINDOW_STAGE);
    // An island without such a client has -1 here, which is no index into the list.
    if (island.eventClientID_ != -1) apdat.clientList_[island.eventClientID_].Draw(g, 131, 105);
    // The helicopter starts far above the picture and would otherwise be drawn across the window's
    // frame.
    g.PushClip(19, 34, 180, 80);
    SubForm::DrawHeli(g, 84, 102, scene.height, landed ? 0 : scene.rotor);
    if (landed) DrawHandOver(apdat, g, scene);
    g.PopClip();
}

void DrawArrivalText(Graphics& g, const Scene& scene) {
    DrawCentered(g, scene.addressee, TEXT_CENTER, 127, TEXT_WIDTH, AppData::COLOR_FONT_BLUE);
    DrawCentered(g, "投資金が到着したようです。", TEXT_CENTER, 143, TEXT_WIDTH, AppData::COLOR_FONT_BLUE);
}

// The new step blinks before it stays.
void DrawGrowth(Graphics& g, const Scene& scene, const Island& island, int kind) {
    const bool risen = scene.stage == Scene::RISEN;
    // The island's level isn't raised until the player closes the window, so the new step is added
    // here for show. It is off for timer 1 to 9, on for 10 to 19, and so on; once risen it stays
    // on.
    const int filled = island.investEnventStep_[kind] + (risen || scene.timer / 10 % 2 == 1);
    static const TextFormat NAME_FORMAT(",-8,");
    TextLayout::Draw(NAME_FORMAT, g, Island::investNames_[kind], 32, 126, 32, 12, AppData::COLOR_FONT_BLUE, 0,
                     Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE, false);
    DrawCommon(g, 66, 138, RESCOM_SEB_UP_DOWN, FRAME_RISES);
    DrawInvestSteps(g, island, kind, filled, 86, 127);
    // Follows the filled count, so the mark for the last step blinks along with it.
    if (filled >= island.investEnvent_[kind].Length()) DrawCommon(g, 159, 128, RESCOM_SEB_MAX, 0);
    if (!risen) return;
    DrawCentered(g, RESULT_TEXTS[kind], TEXT_CENTER, 146, TEXT_WIDTH, AppData::COLOR_FONT_BLUE);
    SubForm::DrawNextMark(g, 200, 163);
}

const SubScreen INVEST({SubForm::TYPE_INVEST_ISLAND}, &SubForm::InitBackdrop, &SubForm::ProInvestIsland,
                       &SubForm::DrawInvestIsland);

}  // namespace

bool SubForm::ProInvestIsland() {
    Player& player = *apdat_->player_;
    // With no island to land on there is nothing to show or to book.
    if (player.heliGoIsland_ == -1) return Pop();
    Island& island = apdat_->islandList_[player.heliGoIsland_];
    Scene& scene = Kept<Scene>();
    // Composed on the first update and kept with the scene, since the drawing needs it again and
    // again.
    if (scene.addressee.empty()) scene.addressee = Language::LT("<0>への", island.GetName());
    SetSoftlabel();
    if (scene.stage != Scene::RISEN) {
        Play(scene, IsHurried());
        if (scene.stage == Scene::RISEN) view_->ForgetTouches();  // letting go is no click
    } else if (IsDecide()) {
        // The investment takes effect only here; playing the scene changes nothing on the island.
        // The kind is read from the player before the helicopter is sent home.
        island.AddLvInvest(player.heliInvestType_);
        player.ReturnInvestHeli();
        Pop();
    }
    return true;
}

void SubForm::DrawInvestIsland(Graphics& g) {
    const Player& player = *apdat_->player_;
    // The same test as in the update, since the number is used as an index below.
    if (player.heliGoIsland_ == -1) return;
    const Island& island = apdat_->islandList_[player.heliGoIsland_];
    const Scene& scene = Kept<Scene>();
    apdat_->DrawWindow(g, 218, 179, WINDOW_OFFSET_Y, "イベント", true);
    apdat_->DrawBox(g, 10, 26, 198, 144);
    DrawPicture(*this, g, scene, island);
    if (scene.stage < Scene::RISING) {
        DrawArrivalText(g, scene);
    } else {
        DrawGrowth(g, scene, island, player.heliInvestType_);
    }
    // After the picture, so that the helicopter comes down behind the island's name.
    FillRect2(g, 47, 39, 128, 20, Rgb(0xFFCCD9), Rgb(0xFCFFD5));
    DrawCentered(g, island.GetName(), TEXT_CENTER, 44, 120, AppData::COLOR_FONT_BLUE);
    AddDecideTouch();
}

}  // namespace sorel::game
