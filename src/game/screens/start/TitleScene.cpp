/*
 * Moves the title's picture on from frame to frame: the steps of the intro, the figures' walk, the
 * drifting clouds and the change from the opening tune to the loop. The constructor lines up the
 * figures and copies the sprites, ProIntro then leads from the fade through the wait and the pan
 * to rest, and SkipIntro jumps straight to the end. Places are kept in units of 1/4096 pixel so
 * that slow movement isn't lost to rounding. The clouds use orgX_, which Draw sets.
 */
#include "game/screens/start/TitleScene.h"

#include <span>

#include "base/math/Graph.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/StreamUtil.h"
#include "core/Swallow.h"
#include "game/MyConfig.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResTitle.h"
#include "game/ids/Sounds.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "storage/ResourceManager.h"
#include "storage/SoundBase.h"

namespace sorel::game {
namespace {

constexpr int PIXEL = TitleScene::PIXEL;
constexpr int CLOUD_ADD_WIDTH_SIZE = 390;  // a wider screen has more clouds
constexpr int WAIT_FRAMES = 20;
constexpr int WALK_FRAMES = 60;

// The record holds a count and then one byte for each kind, whose position is the kind's number.
std::vector<int> ReadCapturedKinds(const AppData& data) {
    std::vector<int> kinds;
    const Bytes& record = data.SystemBlock(SYSSAVEB_CAPTURE);
    if (record.empty()) return kinds;
    try {
        ByteArrayInputStream in(record);
        const int count = StreamUtil::ReadInt(in);
        for (int kind = 0; kind < count; kind++) {
            // The byte is read before the enemy list is asked. The other way round, a kind missing
            // from the list would leave its byte unread, and all later flags would slip by one.
            if (static_cast<Flag>(StreamUtil::ReadByte(in)) == YES && data.enemyList_.Has(kind)) kinds.push_back(kind);
        }
    } catch (const std::exception& error) {
        Swallow(error, "The list of tamed monsters in the system record is damaged.");
        // Kinds read before the damage are dropped too, so that the choice falls back to the first
        // companions.
        kinds.clear();
    }
    return kinds;
}

// Two that the player has tamed, once there are enough to choose from; else the first companions.
std::vector<int> ChooseMonsters(const AppData& data) {
    constexpr size_t MONSTERS = 2;
    std::vector<int> chosen;
    // Takes three or more tamed kinds to draw from. Each pick is erased, so the two are never the
    // same kind.
    if (std::vector<int> tamed = ReadCapturedKinds(data); tamed.size() > MONSTERS) {
        while (chosen.size() < MONSTERS) {
            const auto pick = tamed.begin() + AppData::GetRandInt(static_cast<int>(tamed.size()));
            chosen.push_back(*pick);
            tamed.erase(pick);
        }
    }
    // Does nothing when two were drawn above. It may also end with fewer than two, which
    // AddFigures allows for.
    for (int kind = 0; kind < data.enemyList_.Length() && chosen.size() < MONSTERS; kind++) {
        if (data.enemyList_.Has(kind) && data.enemyList_[kind].firstFriend_ == YES) chosen.push_back(kind);
    }
    return chosen;
}

// Reads whole pixels and writes 1/4096 pixels, so it must be applied just once to a sprite, fresh
// from the layout.
Sprite Moved(Sprite sprite, int dx, int dy) {
    if (!sprite) return sprite;
    sprite[Sprite::SP_TRANS_X] = (sprite.X() + dx) * PIXEL;
    sprite[Sprite::SP_TRANS_Y] = (sprite.Y() + dy) * PIXEL;
    return sprite;
}

// Narrow clouds drift faster. One that has left the screen comes in again at the right.
void Drift(std::span<Sprite> clouds, int originX) {
    constexpr int WIDEST = 169;
    for (Sprite& cloud : clouds) {
        if (!cloud) continue;
        int& x = cloud[Sprite::SP_TRANS_X];
        // A cloud 169 wide moves 204 units a frame, about 0.05 pixel; one 84 wide counts as 49
        // percent and moves 622, about 0.15.
        x -= static_cast<int>((1'024'000'000 - 8'192'000LL * (100 * cloud.W() / WIDEST)) / 1'000'000);
        // The screen spans -originX to its width minus originX. With a width of 400 and an origin
        // of 80, a cloud 100 wide leaves below -180 and returns at 320.
        if (x / PIXEL < -(originX + cloud.W())) x = (GameView::GetInstance().GetGameWidth() - originX) * PIXEL;
    }
}

}  // namespace

TitleScene::TitleScene() {
    AddFigures();
    CopyLayout();
}

void TitleScene::AddFigures() {
    const auto add = [this](int type, int index, int seb, int x, int y, int endX, int endY) {
        // The figure's current x and y aren't given here and so begin at its start.
        objects_.push_back({type, index, seb, x * PIXEL, y * PIXEL, endX * PIXEL, endY * PIXEL});
    };
    add(OBJTYPE_CHAR, 0, RESBODY_SEB_WALK_LEFT, 240, 730, 170, 680);
    const std::vector<int> monsters = ChooseMonsters(AppData::GetInstance());
    if (monsters.size() > 0) add(OBJTYPE_ENEMY, monsters[0], RESENEMY_SEB_WALK_LEFT, 260, 740, 189, 693);
    if (monsters.size() > 1) add(OBJTYPE_ENEMY, monsters[1], RESENEMY_SEB_WALK_LEFT, 253, 713, 214, 693);
}

bool TitleScene::IsWide() { return GameView::GetInstance().GetGameWidth() > CLOUD_ADD_WIDTH_SIZE; }

void TitleScene::CopyLayout() {
    sprite_.clear();
    sprite2_.clear();
    const Array<Sprite> layout = AppData::GetInstance().resTitle_->seb[RESTITLE_SEB_LAYOUT]->GetSprites(0);
    const bool isWide = IsWide();
    for (int i = 0; i < layout.Length(); i++) {
        // On a wide screen all but the last two sprites move 160 to the left, and a second set
        // without the last, the island, goes 120 to the right and 15 down.
        sprite_.push_back(Moved(layout[i], isWide && i < layout.Length() - 2 ? -160 : 0, 0));
        if (isWide && i < layout.Length() - 1) sprite2_.push_back(Moved(layout[i], 120, 15));
    }
}

void TitleScene::ProCloud() {
    if (IsWide() == sprite2_.empty()) CopyLayout();  // the window has changed
    // The island is last and must not drift. The test for empty keeps size() - 1 from wrapping
    // around.
    if (!sprite_.empty()) Drift(std::span(sprite_).first(sprite_.size() - 1), orgX_);
    Drift(sprite2_, orgX_);
}

// To be called only until IsAtRest: in STEP_REST the last branch would begin the pan again. The
// fade lasts 10 calls, and the 11th starts the tune and returns false.
bool TitleScene::ProIntro() {
    if (processStep_ == STEP_FADE_IN) {
        if (++fadeFrame_ <= FADE_MAX_FRAME) return true;
        fadeType_ = FADE_NONE;
        processStep_ = STEP_WAIT;
        AppData::GetInstance().PlayBgm(RESSND_BGM_TITLE_MAE);
        return false;
    }
    moveFrame_++;
    if (processStep_ == STEP_PAN) {
        ProPan();
    } else if (moveFrame_ > WAIT_FRAMES) {
        processStep_ = STEP_PAN;
        moveFrame_ = 0;
    }
    return true;
}

// The pan begins with a white flash.
void TitleScene::ProPan() {
    constexpr int FLASH = 6;
    // White rises up to frame 6, sinks again up to frame 11, and is gone from frame 12.
    fadeType_ = moveFrame_ < 2 * FLASH ? FADE_OUT : FADE_NONE;
    fadeFrame_ = moveFrame_ <= FLASH ? Graph::Easing(0, FADE_MAX_FRAME, FLASH, moveFrame_, 0)
                                     : Graph::Easing(FADE_MAX_FRAME, 0, FLASH, moveFrame_ - FLASH, 0);
    ProObject(false);
    if (moveFrame_ > WALK_FRAMES) processStep_ = STEP_REST;
}

void TitleScene::SkipIntro() {
    ProObject(true);
    fadeType_ = FADE_NONE;
    processStep_ = STEP_REST;
    // A skip during the fade comes before ProIntro has started the tune.
    AppData::GetInstance().PlayBgm(RESSND_BGM_TITLE_MAE);
}

void TitleScene::ProObject(bool skip) {
    const AppData& data = AppData::GetInstance();
    for (Figure& figure : objects_) {
        // The 61st step sets the exact end, as the divisions below lose a little: 70 pixels to the
        // left are 60 steps of 4778 units, 40 units short. ProPan comes to rest in that same
        // frame.
        if (skip || ++figure.steps > WALK_FRAMES) {
            figure.frame = 0;
            figure.x = figure.endX;
            figure.y = figure.endY;
            continue;
        }
        const ResourceManager& package = figure.type == OBJTYPE_ENEMY ? *data.resEnemy_ : *data.resBody_;
        figure.frame = Mod(figure.frame + 1, package.seb[figure.seb]->GetMaxFrame());
        figure.x += (figure.endX - figure.startX) / WALK_FRAMES;
        figure.y += (figure.endY - figure.startY) / WALK_FRAMES;
    }
}

void TitleScene::PlayBGM() {
    AppData& data = AppData::GetInstance();
    if (intro_ || !MyConfig::SOUND_LOAD_OK || !data.resSound_) return;
    const Ref<SoundBase>& opening = data.resSound_->sound[RESSND_BGM_TITLE_MAE];
    // PAUSED is the state taken for an ended tune. Each early return leaves intro_ as it is, so a
    // later call tries again.
    if (opening && opening->GetState() != SoundBase::PAUSED) return;
    data.PlayBgm(RESSND_BGM_TITLE_USHIRO);
    intro_ = true;
}

}  // namespace sorel::game
