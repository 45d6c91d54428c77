// A dojo, on the cell chip_: its master, and the companions next door who train there.
#include "game/ids/Events.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEnemy.h"
#include "game/island/map/Building.h"
#include "game/island/map/Map.h"
#include "game/island/map/MapChip.h"
#include "game/island/people/Human.h"
#include "game/state/data/ChipModel.h"
#include "game/state/events/FixEvent.h"
#include "game/state/lib/ScopedClip.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/companions/CompanionParts.h"

namespace sorel::game {
namespace {

using namespace companions;

// The cells around the dojo: a square of three by three without its middle.
constexpr int NEIGHBOURS = 8;

Vector<Ref<Enemy>>& Pupils(SubForm& form) { return form.ary1_.As<Ref<Enemy>>(); }
Ref<Player::Master> MasterOf(const MapChip& dojo) { return ThePlayer().GetMaster(dojo.GetAX(), dojo.GetAY()); }

// Runs when the form opens, as the first hook of DOJO, so the list stays as found until the form
// is opened again. A cell counts when it has a building whose tenant is a monster; the dojo's own
// cell is skipped.
void FindPupils(SubForm& form) {
    auto& pupils = form.ary1_.New<Ref<Enemy>>();
    for (const Ref<MapChip>& cell : ThePlayer().GetHomeMap()->GetSquare(*form.chip_, 1)) {
        if (cell == form.chip_ || !cell->building_) continue;
        const Ref<Human> tenant = cell->building_->GetHouseHuman();
        if (tenant && tenant->IsMonster()) pupils.Add(tenant->enemyModel_);
    }
}

// A home of -1, -1 stands for none. The entries of a master are set as 16-bit values, hence the
// casts.
void SetHome(Player::Master& master, int x, int y) {
    master[Player::MASTER_HOME_X] = static_cast<int16_t>(x);
    master[Player::MASTER_HOME_Y] = static_cast<int16_t>(y);
}

void Appoint(SubForm& form, int place) {
    // MasterOf finds a master by the coordinates of its home, so the former one must give them up
    // before another takes them, or two would share a dojo. Choosing the same master again also
    // works: its home is cleared and then set anew.
    if (const Ref<Player::Master> former = MasterOf(*form.chip_)) SetHome(*former, -1, -1);
    Player::Master& master = *ThePlayer().GetMaster(place);
    // A master has one home, so one called from another dojo leaves that dojo vacant.
    SetHome(master, form.chip_->GetAX(), form.chip_->GetAY());
    form.apdat_->eventList_[EV_SET_DOJO].ExeEvent(KindOf(master).name_);
}

void DrawPicture(SubForm& form, Graphics& g, const Ref<Player::Master>& master) {
    SubForm::DrawRect(g, 14, 44, 76, 53, Rgb(0xB57E22));
    SubForm::DrawRect(g, 15, 45, 74, 51, Rgb(0xF2E3CD));
    const ScopedClip clip(g, 16, 46, 73, 50);
    SubForm::FillRect(g, 16, 46, 73, 50, Rgb(0xACCFCF), Rgb(0x84A1B1), 4);
    form.chip_->GetModel().Draw(g, 22, 66, 0);
    if (master)
        return KindOf(*master).Draw(g, 34, 92, 0, RESENEMY_SEB_WALK_RIGHT, PlayMonsterSeb(RESENEMY_SEB_WALK_RIGHT));
    DrawCommon(g, 18, 83, RESCOM_SEB_FUKIDASHI, FRAME_PLATE_EMPTY);
}

void DrawParticulars(SubForm& form, Graphics& g, const Ref<Player::Master>& master) {
    constexpr int LABEL_X = 100, VALUE_X = 146, NATURE_Y = 49, LEVEL_Y = 65, WISDOM_Y = 81;
    SubForm::DrawExBox(g, 92, 44, 115, 54);
    DrawTextIn(g, "性格", LABEL_X, NATURE_Y, 42, AppData::COLOR_FONT_BLUE);
    DrawTextIn(g, "LV", LABEL_X, LEVEL_Y, 42, AppData::COLOR_FONT_BLUE);
    DrawTextIn(g, "賢さ", LABEL_X, WISDOM_Y, 42, AppData::COLOR_FONT_BLUE);
    if (!master) return;
    DrawTextIn(g, Enemy::personalityStr[(*master)[Player::MASTER_PARAM_PERSONALITY]], VALUE_X, NATURE_Y, 56,
               AppData::COLOR_FONT_BLACK);
    form.apdat_->DrawNumImage(g, RESCOM_SEB_NUM_YELLOW_2, (*master)[Player::MASTER_PARAM_LV], VALUE_X, LEVEL_Y + 1);
    form.apdat_->DrawNumImage(g, RESCOM_SEB_NUM_YELLOW_2, (*master)[Player::MASTER_PARAM_WISE], VALUE_X, WISDOM_Y + 1);
}

// A master teaches best a pupil of its own attribute and of another personality: each is worth half a heart.
void DrawAffinity(Graphics& g, const Enemy& pupil, const Player::Master& master, int x, int y) {
    // Two halves make a whole heart, and none draws nothing. A pupil of the same attribute and the
    // same personality gets 1 + 0 = 1.
    const int halves = (pupil.attribute_ == KindOf(master).attribute_ ? 1 : 0) +
                       (pupil.personality_ != master[Player::MASTER_PARAM_PERSONALITY] ? 1 : 0);
    if (halves > 0) DrawCommon(g, x, y, RESCOM_SEB_FEEL_ICON, FRAME_FEEL_HEART);
    // Half a heart is the whole one partly painted over, which works only on a background of this
    // very colour.
    if (halves == 1) SubForm::FillRect(g, x, y - 14, 5, 8, Rgb(0xF7F7F7));
}

void DrawPupils(SubForm& form, Graphics& g, const Player::Master& master) {
    g.PushFont(10);
    DrawTextIn(g, "通える仲間(周囲8ﾏｽ)", 16, 100, 150, AppData::COLOR_FONT_BLUE);
    DrawTextIn(g, "相性", 186, 134, 24, AppData::COLOR_FONT_GRAY);
    g.PopFont();
    for (int i = 0; i < NEIGHBOURS; i++) {
        // Filled from the right: the first pupil stands at 34 + 19 * 7 = 167, the eighth at 34.
        const Rect place(34 + 19 * (NEIGHBOURS - 1 - i), 112, 17, 20);
        SubForm::FillRect(g, place.X, place.Y, place.Width, place.Height, COLOR_CELL);
        // The cell is already drawn, so places without a pupil remain visible as empty ones.
        if (i >= Pupils(form).Size()) continue;
        DrawFace(g, *Pupils(form)[i], place, RESENEMY_SEB_WALK_RIGHT, 0);
        DrawAffinity(g, *Pupils(form)[i], master, place.X + 8, 148);
    }
}

const SubScreen DOJO({SubForm::TYPE_MASTER_HOUSE}, FindPupils, &SubForm::ProMasterHouse, &SubForm::DrawMasterHouse);

}  // namespace

bool SubForm::ProMasterHouse() {
    SetSoftlabel();
    // Takes the answer of the list that a decision below opened on an earlier pass. RESULT_NONE
    // means that nobody was chosen, and the master stays as before.
    if (const Ref<SubForm> list = TakeDialog(); list && list->result_ != RESULT_NONE) Appoint(*this, list->result_);
    if (IsDecide()) return PushDialog(CreateMasterList(MASTER_LIST_MODE_SELECT));
    return IsBack() ? Pop() : true;
}

void SubForm::DrawMasterHouse(Graphics& g) {
    static const std::string VACANT = "未設定";
    // Looked up on each pass, so a new appointment shows without further steps.
    const Ref<Player::Master> master = MasterOf(*chip_);
    apdat_->DrawWindow(g, WINDOW_WIDTH, WINDOW_HEIGHT, WINDOW_OFFSET_Y, "施設情報", true);
    DrawTextIn(g, chip_->GetName(), 14, 25, 66, COLOR_FONT_BROWN);
    DrawTextIn(g, "師匠", 82, 25, 40, AppData::COLOR_FONT_BLUE, Graphics::ANCHOR_RIGHT);
    FillCommandArea(g, true, 126, 24, 80, 14, Click());
    DrawTextIn(g, master ? KindOf(*master).name_ : VACANT, 128, 25, 74, AppData::COLOR_COMMAND_TEXT,
               Graphics::ANCHOR_CENTER);
    DrawListBox(g);
    DrawPicture(*this, g, master);
    DrawParticulars(*this, g, master);
    // Affinity needs a master to compare with, so without one the pupils are not drawn at all.
    if (master) DrawPupils(*this, g, *master);
    DrawHint(g, chip_->GetModel().explain_);
}

}  // namespace sorel::game
