// Moves the island screen's view behind a fade: home, to the island being explored, or to a place on the home island.
#include "base/math/Graph.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/data/Island.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/islands/IslandScenes.h"

namespace sorel::game {

namespace {

constexpr int USUAL_GLIDE = 40;
// Position, counted from 0, of the second tab-separated answer in AskToReturn, which leads home.
constexpr int ANSWER_GO_HOME = 1;

// False while the question is open, or when its answer has closed the screen.
bool AskToReturn(SubForm& form) {
    const Player& player = *form.apdat_->player_;
    const Ref<SubForm> question = form.TakeDialog();
    // The home map is tested first, so there the question is never put and the screen just closes.
    // Any answer but going home closes it as well.
    if (player.IsCharHomeMap() || (question && question->result_ != ANSWER_GO_HOME)) {
        form.Pop();
    } else if (!question) {
        const std::string names = player.GetSearchIsland()->GetName() + "\t" + player.GetHomeIsland()->GetName();
        form.PushDialog(
            SubForm::MakeDialog(Language::LT("<0>の探検を続けますか\n<1>に戻りますか", names), "続ける\t家に帰る"));
    } else {
        form.processStep_ = SubForm::VIEW_CHANGE_STEP_FADE_IN;
        return true;
    }
    return false;
}

void ShowMap(AppData& apdat, int slot) {
    apdat.player_->currentMapIndex_ = slot;
    apdat.frmGame_->ChangeState(GameForm::STATE_MAIN);
}

void LookAtHomeMap(AppData& apdat, int x, int y) {
    apdat.player_->SetCursor(Player::MAP_HOME, x, y);
    apdat.frmGame_->SetCursor(x, y, false);
}

// Serves the plain camera move as well as both ways home, so a glide starts from the cell of the
// hero's home.
void ShowHome(AppData& apdat) {
    ShowMap(apdat, Player::MAP_HOME);
    const Human& hero = *apdat.player_->human_;
    const auto [x, y] = Map::GetCellCenter(hero.homeX_, hero.homeY_);
    LookAtHomeMap(apdat, x, y);
}

void BringPartyHome(AppData& apdat) {
    Human& hero = *apdat.player_->human_;
    // A voyage that was broken off would else go on at home, with sea routes over land.
    hero.moveState_ = Map::C3TYPE_DEFAULT;
    hero.mapMoveMode_ = Human::MAP_MOVE_MODE_NONE;
    hero.vehicleType_ = Human::VEHICLE_TYPE_NONE;
    hero.GoHome(true);
    for (const Ref<Human>& monster : apdat.humans_[HUMAN_ENEMY]) {
        // The list is not limited to the party, and monsters outside it stay where they are.
        if (!monster->IsPartyMonster()) continue;
        monster->AddCommandHide(NO);
        monster->GoHome(true);
    }
}

void ShowSearchIsland(AppData& apdat) {
    ShowMap(apdat, Player::MAP_SEARCH);
    Map& map = *apdat.player_->GetSearchMap();
    // A search map must exist by now. Its curX_ and curY_ are read only after this call, and both
    // the player and the game form get the same values.
    map.SetWharfCurPos();
    apdat.player_->SetCursor(Player::MAP_SEARCH, map.curX_, map.curY_);
    apdat.frmGame_->SetCursor(map.curX_, map.curY_);
}

void SwitchView(SubForm& form) {
    AppData& apdat = *form.apdat_;
    if (form.mode_ == SubForm::VIEW_CHANGE_SEARCH_ISLAND) return ShowSearchIsland(apdat);
    ShowHome(apdat);
    if (form.mode_ == SubForm::VIEW_CHANGE_RETURN_HOME) BringPartyHome(apdat);
}

void EndTrip(SubForm& form) {
    Player& player = *form.apdat_->player_;
    player.searchIslandIndex_ = player.GetHomeIsland()->id_;
    // Runs after the lightening, when SwitchView has already made the home map the current one, so
    // the map on show is not the one disposed of. The exchange empties the player's slot first, so
    // the slot never holds a disposed map.
    if (const Ref<Map> map = std::exchange(player.map_[Player::MAP_SEARCH], nullptr)) map->Dispose();
    form.Push(SubForm::MakeDialog("帰ってきました"));
}

// Each call eases from where the cursor stands now, as the call before left it, and not from the
// starting point. With a length of 40 and frame_ starting at 0, calls 1 to 39 move the cursor and
// the 40th only closes the screen.
void Glide(SubForm& form) {
    const int length = form.value1_ == 0 ? USUAL_GLIDE : form.value1_;
    if (++form.frame_ >= length) {
        form.Pop();
        return;
    }
    const auto [x, y] = form.apdat_->player_->GetCursor();
    LookAtHomeMap(*form.apdat_, Graph::Easing(x, form.selectX_, length, form.frame_, SCENE_EDGING),
                  Graph::Easing(y, form.selectY_, length, form.frame_, SCENE_EDGING));
}

const SubScreen VIEW_CHANGE({SubForm::TYPE_VIEW_CHANGE}, nullptr, &SubForm::ProViewChange, &SubForm::DrawViewChange);

}  // namespace

// Goes from the optional question through darkening, switch and lightening to a glide or the end.
// An answer to go home starts the darkening in the same call. Both fades count fadeFrame_ up: if
// FADE_FRAMES were 10, ten calls would fade and the eleventh would take the next step.
bool SubForm::ProViewChange() {
    SetSoftlabel();
    if (processStep_ == VIEW_CHANGE_STEP_CHECK_RETURN && !AskToReturn(*this)) return true;
    KeepIslandDrawn(*this);

    if (processStep_ == VIEW_CHANGE_STEP_MOVE_CAMERA) {
        Glide(*this);
    } else if (++fadeFrame_ <= FADE_FRAMES) {
        return true;
    } else if (processStep_ == VIEW_CHANGE_STEP_FADE_IN) {
        // The darkening ends on a black picture and the lightening starts again at frame 0 with a
        // black one, so the jump between the maps stays hidden.
        SwitchView(*this);
        fadeFrame_ = 0;
        processStep_ = VIEW_CHANGE_STEP_FADE_OUT;
    } else if (mode_ == VIEW_CHANGE_MOVE_CAMERA) {
        processStep_ = VIEW_CHANGE_STEP_MOVE_CAMERA;
    } else {
        if (mode_ == VIEW_CHANGE_RETURN_HOME) EndTrip(*this);
        Pop();
    }
    return true;
}

void SubForm::DrawViewChange(Graphics& g) {
    // While it only asks, the lightening fade at frame 0 would flash one black picture.
    if (processStep_ == VIEW_CHANGE_STEP_CHECK_RETURN) return;
    FadeEffect(g, processStep_ == VIEW_CHANGE_STEP_FADE_IN, fadeFrame_);
}

// With "in" it is the black that comes in, so true darkens the picture and false lightens it.
void SubForm::FadeEffect(Graphics& g, bool in, int frame) {
    constexpr int BLACK = 255;
    const int ratio = Graph::Easing(in ? 0 : BLACK, in ? BLACK : 0, FADE_FRAMES, frame, 0);
    if (ratio == 0) return;
    GameView& view = GameView::GetInstance();
    // The weights of the black and of the picture add up to 255: at a ratio of 51 the picture
    // keeps 204 parts, four fifths of its brightness.
    g.SetRenderMode(Graphics::OP_ADD, ratio, BLACK - ratio);
    FillRect(g, 0, 0, view.GetGameWidth() + 1, view.GetGameHeight(), Graphics::BLACK);
    g.SetRenderMode();
}

}  // namespace sorel::game
