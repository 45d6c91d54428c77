// The window that tells what an event has brought: a resident, a guest, a route, a building, goods or money. What
// there is to give is given when it is confirmed.
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "game/ids/Balloons.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResEvent.h"
#include "game/ids/ResWindow.h"
#include "game/ids/Sounds.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/VehicleModel.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/dialogs/EventScreen.h"

namespace sorel::game {

namespace {

// Shows what an event has brought and hands it over on confirmation. InitGameEvent completes the
// message and looks up the stop and vehicle of a route, DrawGameEvent paints the scene and counts
// frame_, and ProGameEvent waits for that count, gives what there is to give and closes. All three
// see the opener's values through a Gain made for the call, so whatever must last between calls is
// written back to the form.
constexpr int OPENING_DRAWS = 16;  // keys are dead meanwhile; frame_ counts the draws
constexpr int NO_STOP = -1;

// The opener's values, by what they mean in each mode.
struct Gain {
    // Has to stay first: members are initialised in the order of their declaration, and those
    // below read from form.
    SubForm& form;
    AppData& apdat = *form.apdat_;
    const int subject = form.value1_;  // a character, a cell model, a vehicle model or an amount of money
    const int kind = form.value1_;     // of goods: FixEvent::EVENT_TYPE_GET_
    const int row = form.value2_;
    const int count = form.value3_;
    // References to the same fields that row and count copy. InitGameEvent writes its finds
    // through them, and a Gain built for a later draw reads them back; row and count mean nothing
    // for a route.
    int& stop = form.value2_;  // of a route: cell and vehicle models
    int& vehicle = form.value3_;
};

// The first model in list order whose original type fits. Move types other than road and railroad
// have no stop, and NO_STOP also comes back when no model fits.
int FindStop(const AppData& apdat, int moveType) {
    if (moveType != VehicleModel::MOVE_TYPE_ROAD && moveType != VehicleModel::MOVE_TYPE_RAILROAD) return NO_STOP;
    const int type = moveType == VehicleModel::MOVE_TYPE_ROAD ? ChipModel::TYPE_BUSSTOP : ChipModel::TYPE_STATION;
    for (const ChipModel& model : apdat.chipModel_) {
        if (model.CheckOriginalType(type)) return model.id_;
    }
    return NO_STOP;
}

int FindFirstVehicle(const AppData& apdat, int moveType) {
    for (const VehicleModel& model : apdat.vehicleList_) {
        if (model.moveType_ == moveType && model.lv_ == 0) return model.id_;
    }
    // Without a match the result is 0 and not NO_STOP, since DrawRoute uses it as an index into
    // vehicleList_.
    return 0;
}

// The kind picks the table and row is the index in it, except for points, where row is the type of
// point. GiveGoods and DrawGoods branch on the same kinds, so a new one has to be added to all
// three.
std::string GetGoodsName(const Gain& gain) {
    switch (gain.kind) {
        case FixEvent::EVENT_TYPE_GET_CHIP:
            return gain.apdat.chipModel_[gain.row].name_;
        case FixEvent::EVENT_TYPE_GET_ITEM:
            return gain.apdat.consList_[gain.row].name_;
        case FixEvent::EVENT_TYPE_GET_EQUIP:
            return gain.apdat.equipList_[gain.row].name_;
        case FixEvent::EVENT_TYPE_GET_POINT:
            return Language::LT(Player::GetPointName(gain.row));
        default:
            return {};
    }
}

void GiveGoods(const Gain& gain) {
    switch (gain.kind) {
        case FixEvent::EVENT_TYPE_GET_CHIP:
            return gain.apdat.chipModel_[gain.row].Add(gain.count);
        case FixEvent::EVENT_TYPE_GET_ITEM:
            return gain.apdat.consList_[gain.row].Add(gain.count);
        case FixEvent::EVENT_TYPE_GET_EQUIP:
            return gain.apdat.equipList_[gain.row].Add(gain.count);
        case FixEvent::EVENT_TYPE_GET_POINT:
            return gain.apdat.player_->AddResearchPoint(Player::RESEARCH_ADD_OTHER, gain.row, gain.count);
        default:
            return;
    }
}

// On a block of ground of that height; gives the y of the cell's box.
int DrawCell(Graphics& g, const AppData& apdat, int modelID, int height) {
    const ChipModel& model = apdat.chipModel_[modelID];
    const int y = 84 - ChipModel::heightList[height];
    // The ground is painted first and the model over it, both at the raised y.
    apdat.chipModel_[model.heightType_].Draw(g, 79, y, height);
    model.Draw(g, 79, y, 0);
    return y;
}

void DrawPerson(Graphics& g, const Gain& gain) {
    const int frame = WrapFrame(*gain.apdat.resBody_, RESBODY_SEB_WALK_DOWN, gain.form.frame_);
    gain.apdat.charList_[gain.subject].Draw(g, 109, 100, RESBODY_SEB_WALK_DOWN, frame);
    AppData::DrawBalloon(g, BALLOON_ARIGATOU, 109, 82);
}

void DrawGoods(Graphics& g, const Gain& gain) {
    // From two on, the icon moves left from 101 to 85 to make room for the plus sign and the
    // number.
    const bool several = gain.count >= 2;
    const int x = several ? 85 : 101;
    switch (gain.kind) {
        case FixEvent::EVENT_TYPE_GET_CHIP:
            // Leaves at once, so a cell model is shown without its count.
            DrawCell(g, gain.apdat, gain.row, 2);
            return;
        case FixEvent::EVENT_TYPE_GET_ITEM:
            gain.apdat.consList_[gain.row].DrawIcon(g, x, 80);
            break;
        case FixEvent::EVENT_TYPE_GET_EQUIP:
            gain.apdat.equipList_[gain.row].DrawIcon(g, x, 80);
            break;
        case FixEvent::EVENT_TYPE_GET_POINT:
            DrawCommon(g, x, 80, RESCOM_SEB_RESEARCH_POINT_ICON, gain.row);
            break;
        default:
            return;
    }
    if (!several) return;
    DrawCommon(g, 107, 84, RESCOM_SEB_NUM4, FRAME_NUM4_PLUS);
    DrawNumber(g, RESCOM_SEB_NUM4, gain.count, 129, 84, Graphics::ANCHOR_CENTER);
}

void DrawRoute(Graphics& g, const Gain& gain) {
    const bool better = gain.form.mode_ == SubForm::GAME_EVENT_MODE_VEHICLE_LVUP;
    // An upgrade names its vehicle in the opener's first value; for a new route it is the one that
    // InitGameEvent found.
    const VehicleModel& model = gain.apdat.vehicleList_[better ? gain.subject : gain.vehicle];
    // The vehicle is placed relative to its stop. Without one, as on a sky route, 80 stands in,
    // which puts the vehicle at y 91 or 103.
    const int y = gain.stop != NO_STOP ? DrawCell(g, gain.apdat, gain.stop, 3) : 80;
    const int frame = gain.form.frame_, slowFrame = frame / 8;
    switch (model.moveType_) {
        case VehicleModel::MOVE_TYPE_ROAD:
            return model.DrawMain(g, 105, y + 16, 0, slowFrame, VehicleModel::ANGLE_RIGHT);
        case VehicleModel::MOVE_TYPE_RAILROAD:
            return model.DrawMain(g, 117, y + 15, 0, slowFrame, VehicleModel::ANGLE_DOWN);
        case VehicleModel::MOVE_TYPE_SKY:
            return model.DrawMain(g, 109, y + (better && model.lv_ != 0 ? 11 : 23), 0, better ? frame : slowFrame,
                                  VehicleModel::ANGLE_DOWN);
        default:
            return;
    }
}

void DrawGain(Graphics& g, const Gain& gain) {
    switch (gain.form.mode_) {
        case SubForm::GAME_EVENT_MODE_RESUCUE:
        case SubForm::GAME_EVENT_MODE_FIND_GUEST:
            return DrawPerson(g, gain);
        case SubForm::GAME_EVENT_MODE_FIND_CHIP:
            DrawCell(g, gain.apdat, gain.subject, 2);
            return;
        case SubForm::GAME_EVENT_MODE_GET_EVENT:
            return DrawGoods(g, gain);
        case SubForm::GAME_EVENT_MODE_GET_MONEY:
            for (const auto& [x, y] : {std::pair(99, 80), {106, 84}, {103, 78}})
                DrawCommon(g, x, y, RESCOM_SEB_MONEY, 0);
            return;
        case SubForm::GAME_EVENT_MODE_OPEN_ROAD:
        case SubForm::GAME_EVENT_MODE_OPEN_RAIL_ROAD:
        case SubForm::GAME_EVENT_MODE_OPEN_SKY_ROAD:
        case SubForm::GAME_EVENT_MODE_VEHICLE_LVUP:
            return DrawRoute(g, gain);
        default:
            return;
    }
}

// The player and the first companion cheer on either side of a little stage.
void DrawStage(Graphics& g, SubForm& form) {
    const AppData& apdat = *form.apdat_;
    const Player& player = *apdat.player_;
    form.resEvent_->DrawSeb(g, 19, 36, RESEVENT_SEB_BACKDROP, FRAME_MEADOW_BACK);
    player.Draw(g, 44, 104, RESBODY_SEB_JOY_JUMP_RIGHT,
                WrapFrame(*apdat.resBody_, RESBODY_SEB_JOY_JUMP_RIGHT, form.frame_));
    // A player without companions cheers alone; the check keeps [0] off an empty list.
    if (!player.enemyBox_.IsEmpty()) {
        const int frame = WrapFrame(*apdat.resEnemy_, RESENEMY_SEB_JOY_LEFT, form.frame_);
        player.enemyBox_[0]->GetKind().Draw(g, 176, 104, 0, RESENEMY_SEB_JOY_LEFT, frame);
    }
    // Comes after the backdrop and before DrawGain, so what was gained is painted over the stage.
    DrawWindowItem(g, 71, 37, RESWINDOW_STAGE, 0);
}

const SubScreen GAME_EVENT({SubForm::TYPE_GAME_EVENT}, &SubForm::InitGameEvent, &SubForm::ProGameEvent,
                           &SubForm::DrawGameEvent);

}  // namespace

void SubForm::InitGameEvent() {
    Gain gain{*this};
    eventText_ = FixEvent::GetMessage(eventID_).text;
    if (!text_.empty()) eventText_ = StringUtil::Replace(eventText_, text_);
    InitBackdrop();
    jingle_ = RESSND_SE_YOROKOBI;
    switch (mode_) {
        case GAME_EVENT_MODE_RESUCUE:
        case GAME_EVENT_MODE_FIND_GUEST:
            eventText_ = apdat_->Replace(eventText_, apdat_->charList_[gain.subject].name_);
            break;
        case GAME_EVENT_MODE_OPEN_ROAD:  // these three have the numbers of their move types
        case GAME_EVENT_MODE_OPEN_RAIL_ROAD:
        case GAME_EVENT_MODE_OPEN_SKY_ROAD:
            // mode_ is passed as a move type, so the numbers of these modes and of VehicleModel's
            // move types have to be kept equal.
            gain.stop = FindStop(*apdat_, mode_);
            gain.vehicle = FindFirstVehicle(*apdat_, mode_);
            break;
        case GAME_EVENT_MODE_FIND_CHIP:
            eventText_ = apdat_->Replace(eventText_, apdat_->chipModel_[gain.subject].name_);
            break;
        case GAME_EVENT_MODE_GET_EVENT:
            // Name and count go in as one string with a tab between them.
            eventText_ = apdat_->Replace(eventText_, fmt::format("{}\t{}", GetGoodsName(gain), gain.count));
            break;
        case GAME_EVENT_MODE_GET_MONEY:
            eventText_ = StringUtil::Replace(eventText_, "<money>", AppData::CommaSeparate(gain.subject));
            break;
        case GAME_EVENT_MODE_VEHICLE_LVUP:
            // Here the move type comes from the upgraded vehicle, as this mode's own number isn't
            // one. gain.vehicle is left alone because DrawRoute takes the subject instead.
            gain.stop = FindStop(*apdat_, apdat_->vehicleList_[gain.subject].moveType_);
            break;
        default:
            break;
    }
}

bool SubForm::ProGameEvent() {
    SetSoftlabel();
    // With debug commands switched on, this key passes over both the opening and the wait for a
    // confirmation.
    const bool skipped = Config::DEBUG_CMD && canvas_->CheckKeyState(Keys::Num6);
    if (!skipped && (frame_ <= OPENING_DRAWS || !IsDecide())) return true;
    const Gain gain{*this};
    // The gifts are handed out just before the window closes, so once per showing. Modes not named
    // here, such as a new route, only tell the news.
    if (mode_ == GAME_EVENT_MODE_GET_MONEY) apdat_->player_->AddMoney(Player::MONEY_TYPE_OTHER, gain.subject);
    if (mode_ == GAME_EVENT_MODE_GET_EVENT) GiveGoods(gain);
    if (mode_ == GAME_EVENT_MODE_RESUCUE) apdat_->player_->AddMapResident(gain.subject);
    return Pop();
}

void SubForm::DrawGameEvent(Graphics& g) {
    if (!IsTopForm()) return;  // one that waits under another would use up its opening unseen
    AddDecideTouch();
    apdat_->DrawWindow(g, 218, 179, WINDOW_OFFSET_Y, "イベント", true);
    apdat_->DrawBox(g, 10, 26, 198, 144);
    frame_++;
    // Written before the clip is set, which would otherwise cut the message to the stage's part of
    // the window.
    DrawEventMessage(*this, g);
    g.SetClip(18, 33, 182, 82);
    DrawStage(g, *this);
    DrawGain(g, Gain{*this});
    g.ClearClip();
    // The mark uses the same limit as ProGameEvent, so it appears when a key begins to count,
    // after 16 draws.
    if (frame_ > OPENING_DRAWS) DrawNextMark(g, 196, 162);
}

}  // namespace sorel::game
