// The stage, full-size and in the strip below the island: backdrop, fighters and effects by depth, marks.
#include <climits>

#include "game/MyConfig.h"
#include "game/battle/BattleForm.h"
#include "game/battle/BattlePaint.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/battle/menus/BattleCommand.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResGame.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/SkillEffect.h"
#include "game/state/data/Stage.h"

namespace sorel::game {
namespace {

using battle_paint::Veil;

// All counted down from the stage's ofy: the far and ground layers are placed at 43, the left one
// at 81, the near one at 112.
constexpr int STAGE_HEIGHT = 112, HORIZON = 43, LEFT_LAYER_Y = 81;
constexpr int SCALE_CHANGE_DEPTH = 10;  // what is nearer than this is drawn at double size

// --- The backdrop ---

void DrawFiller(const BattleForm& form, Graphics& g) {
    const Player& player = *form.apdat_->player_;
    // A fully opened sailing strip has a fixed height; otherwise the course search's open height
    // counts, or nothing when there is no search.
    const int strip = player.sailingBottomHeight_ == Player::BOTTOM_HEIGHT ? BattleForm::SAILING_STRIP_HEIGHT
                      : player.searchCourse_                               ? player.searchCourse_->openHeight_
                                                                           : 0;
    const int covered = (form.IsOverlap() ? 0 : strip) + form.GetSkySpace();
    // When the covered part and the design size already fill the view, no gap is left to fill.
    if (covered + GameView::DESIGN_SIZE >= form.view_->GetGameHeight()) return;
    const Ref<Image>& filler = form.resBattle_->img[RESBATTLE_IMG_YOHAKU];
    // Puts the filler's lower edge exactly where the covered part begins.
    g.DrawImage(filler, 0, -covered - filler->GetHeight());
}

void DrawSkyColor(Graphics& g, int x, int y, int width, int height) {
    const auto [red, green, blue] = GameForm::GetBackColor();
    // Both ends of the gradient come from the game's back colour, so a change there moves the
    // whole sky.
    const battle_paint::Gradient sky{{255, red, green, blue}, {255, red - 44, green - 80, blue - 44}, height, 30};
    sky.Fill(g, x, y, width, height, 4);
}

// From the view's left edge to its right one, with a piece at x.
void DrawRepeat(const BattleForm& form, Graphics& g, const Ref<ResourceManager>& layer, int x, int y) {
    if (!layer) return;
    const Sprite piece = layer->seb[RESBATTLE_SEB_BACKDROP]->GetSprite(0, 0);
    // A width of zero would divide by zero below, and the loop would never advance.
    if (piece.W() <= 0) return;
    // The view's left edge in the coordinates of the current origin.
    const int left = -g.GetOriginX();
    // Brings x within one piece of the left edge, then steps back if it lies to the right of it.
    // With left 0 and width 120, x = 250 becomes 10 and then -110, so pieces start at -110, 10 and
    // 130; x = -250 becomes -10 and needs no step back.
    x = left + (x - left) % piece.W();
    for (x = x > left ? x - piece.W() : x; x < left + form.GetFillWidth(); x += piece.W()) {
        g.DrawImage(layer->GetImage(piece.TexId()), x + piece.X(), y + piece.Y(), piece.U(), piece.V(), piece.W(),
                    piece.H());
    }
}

void DrawLeftLayer(const BattleForm& form, Graphics& g, int x, int y) {
    // Scrolls with the ground but is drawn only once, so it can leave the view.
    if (form.resLeft_) form.resLeft_->DrawSeb(g, x + form.groundPos_, y + LEFT_LAYER_Y, RESBATTLE_SEB_BACKDROP);
}

// The backdrop darkens while a skill is used.
void DrawStageFade(const BattleForm& form, Graphics& g, int x, int y, int w, int h) {
    if (form.stageFadeMode_ == BattleForm::STAGE_FADE_NONE) return;
    Veil(g, Graphics::BLACK, Graph::Easing(0, 128, BattleForm::FADE_MAX_FRAME, form.stageFadeFrame_, 0), x, y, w, h);
}

// --- What stands on it ---

void RegistFighters(BattleForm& form, int ofx, int ofy) {
    // Enemies go in first: the sort keeps equals in order, so at the same depth the party is drawn
    // over them.
    for (const int side : {Fighter::TYPE_ENEMY, Fighter::TYPE_PLAYER}) {
        for (int i = 0; i < form.force_[side].Size(); i++) {
            const Fighter& fighter = *form.force_[side][i];
            // Also leaves out the food a dead fighter has thrown, which is registered further
            // down.
            if (fighter.dead_) continue;
            // A large member stands lower, so that it leaves the enemies in view.
            const int drop = fighter.IsEnemy() || form.IsExAutoBattle() ? 0 : 12 * fighter.model_->size_;
            // Each side slides with the layer it stands by, enemies with the ground and the party
            // with the near layer.
            const int slide = fighter.IsEnemy() ? form.groundPos_ : form.nearPos_;
            form.AddZObj({fighter.IsEnemy() ? BattleForm::ZTYPE_ENEMY : BattleForm::ZTYPE_PLAYER, i, ToInt(fighter.z_),
                          ofx + slide, ofy + drop});
            if (fighter.throwItemIndex_ == -1) continue;
            // Unlike a fighter's entry, which holds only the offset of the scene, this one holds
            // the complete place, because the icon is drawn right at it.
            form.AddZObj({BattleForm::ZTYPE_FOOD_ITEM, fighter.throwItemIndex_, ToInt(fighter.throwItemZ_),
                          ToInt(ofx + fighter.throwItemX_), ToInt(ofy + fighter.throwItemY_), false,
                          fighter.throwItemEatRatio_});
        }
    }
}

void RegistSkillEffects(BattleForm& form, int type, const Vector<Ref<SkillEffect>>& effects, int ofx, int ofy) {
    // Registered from the last to the first, so among effects of equal depth the earlier one in
    // the list ends up on top.
    for (int i = effects.Size() - 1; i >= 0; i--) form.AddZObj({type, i, ToInt(effects[i]->z_), ofx, ofy});
}

// The farthest first; equals stay in their order.
void ZSort(std::vector<BattleForm::ZObj>& list) {
    // Writing i + 1 on the left keeps an empty list from wrapping the unsigned size around.
    for (size_t i = 0; i + 1 < list.size(); i++) {
        for (size_t j = list.size() - 1; j > i; j--) {
            // Must stay a strict comparison, or equals would change places: depths 5, 9, 5 become
            // 9, 5, 5 with the two fives in their former order.
            if (list[j].depth > list[j - 1].depth) std::swap(list[j], list[j - 1]);
        }
    }
}

void DrawZObj(BattleForm& form, Graphics& g, const BattleForm::ZObj& obj) {
    const auto drawAtItsPlace = [&](const SkillEffect& effect) {
        effect.DrawEffect(g, obj.x + ToInt(effect.x_), obj.y + ToInt(effect.y_));
    };
    switch (obj.type) {
        case BattleForm::ZTYPE_SKILL_EFFECT:
            return drawAtItsPlace(*form.skillEffect_[obj.id]);
        case BattleForm::ZTYPR_COMMAND_EFFECT:
            // Indexing the first command is valid because entries of this type are registered only
            // when it exists, in the same call that draws them.
            return drawAtItsPlace(*form.command_[0]->commandEffect_[obj.id]);
        case BattleForm::ZTYPE_FOOD_ITEM:
            return form.apdat_->consList_[obj.id].DrawIconCenter(g, obj.x, obj.y, obj.opt);
        case BattleForm::ZTYPE_EFFECT:
            return form.DrawEffect(g, obj.id, obj.x, obj.y);
        default:
            const Force& side = obj.type == BattleForm::ZTYPE_PLAYER ? form.Party() : form.Enemies();
            Enemy::scaleDraw_ = MyConfig::sebScaleDraw_;
            side[obj.id]->Draw(g, obj.x, obj.y, form.apdat_->stageList_[form.course_->battleBack_].IsShadow());
    }
}

void DrawZSort(BattleForm& form, Graphics& g, int ofx, int ofy) {
    // The entries are indexes into lists that change between frames, so they are gathered anew for
    // every drawing.
    form.zObj_.clear();
    RegistFighters(form, ofx, ofy);
    RegistSkillEffects(form, BattleForm::ZTYPE_SKILL_EFFECT, form.skillEffect_, ofx, ofy);
    if (const Ref<BattleCommand>& menu = form.command_.FirstElement()) {
        RegistSkillEffects(form, BattleForm::ZTYPR_COMMAND_EFFECT, menu->commandEffect_, ofx, ofy);
    }
    form.RegistZsortEffect(ofx, ofy);
    ZSort(form.zObj_);
    for (const BattleForm::ZObj& obj : form.zObj_) {
        // Depth 9 is doubled and depth 10 is not; a background battle doubles nothing.
        MyConfig::sebScaleDraw_ = !form.IsExAutoBattle() && !obj.unscaled && obj.depth < SCALE_CHANGE_DEPTH;
        // Both flags are static and would enlarge whatever is drawn next. The guard resets them
        // after each object, even when drawing throws.
        const Guard plain([] { MyConfig::sebScaleDraw_ = Enemy::scaleDraw_ = false; });
        DrawZObj(form, g, obj);
    }
}

// --- What lies over it ---

void DrawFlash(const BattleForm& form, Graphics& g, int x, int y, int height) {
    if (BattleForm::flash_ <= 0) return;
    // Counted down by drawing, so a value of 3 means three white frames; the counter is shared by
    // all forms.
    BattleForm::flash_--;
    Veil(g, Graphics::WHITE, 128, x, y, form.GetFillWidth(), height);
}

void DrawTargetMark(const BattleForm& form, Graphics& g, const Fighter& fighter) {
    const int x = ToInt(fighter.x_), y = ToInt(fighter.y_);
    if (fighter.IsEnemy()) {
        form.resBattle_->DrawSeb(g, x, y + 4, RESBATTLE_SELECT_POINT);
        // The health bar appears only for kinds marked as captured.
        if (fighter.model_->GetKind().isCapture_ == YES) fighter.DrawHPMater(g, x, y + 2, fighter.type_);
        return;
    }
    constexpr std::array<int, 3> RAISE_BY_SIZE{25, 60, 100};  // percent of the arrow's own height
    const Seb& arrow = *form.resBattle_->seb[RESBATTLE_SELECT_PLAYER];
    // With a sprite Y of -20 and size 1 this is -20 * 60 / 100 = -12, so the arrow sits 12 higher.
    // A size outside 0 to 2 makes at() throw.
    const int raise = arrow.GetSprite(arrow.GetCurFrame(), 0).Y() * RAISE_BY_SIZE.at(fighter.model_->size_) / 100;
    form.resBattle_->DrawSeb(g, x, y + raise, RESBATTLE_SELECT_PLAYER);
}

void DrawTargetMarks(const BattleForm& form, Graphics& g) {
    if (form.command_.IsEmpty()) return;
    const auto& marks = form.command_[0]->focusPoint_;
    for (int i = marks.Size() - 1; i >= 0; i--) {
        const auto [side, index] = marks[i];
        // A mark may point at a place that is no longer filled; it is then skipped.
        if (const Ptr<Fighter> fighter = form.FindFighter(side, index)) DrawTargetMark(form, g, *fighter);
    }
}

void DrawHighSpeedArrows(BattleForm& form, Graphics& g) {
    // The remainder keeps the counter from overflowing, and leaving high speed starts it over.
    form.highSpeedArrow_ = form.IsHighSpeed() ? (form.highSpeedArrow_ + 1) % INT_MAX : 0;
    if (!form.IsHighSpeed()) return;
    // Shows one arrow for counts 0 to 11, two up to 23, three up to 35, then one again.
    for (int i = 0; i <= form.highSpeedArrow_ / 12 % 3; i++) {
        form.apdat_->resCom_->DrawSeb(g, 4 + 5 * i, form.GetLowerEdge() - 10, RESCOM_SEB_MINI_ARW, FRAME_ARROW_RIGHT);
    }
}

void DrawTimeOfDay(const BattleForm& form, Graphics& g, int x, int y) {
    if (form.timeZone_ != -1) form.apdat_->resGame_->DrawSeb(g, x + 4, y + 4, RESGAME_SEB_SEASON_ICON, form.timeZone_);
}

}  // namespace

void BattleForm::SetStageFade(int type) {
    stageFadeMode_ = type;
    // Only the end of the fade resets the frame; changing between other modes carries it on.
    if (type == STAGE_FADE_NONE) stageFadeFrame_ = 0;
}

// Paints from back to front, so the order of the calls decides what covers what. An exception ends
// this stage's drawing for the frame but does not reach the caller.
void BattleForm::DrawStage(Graphics& g, int ofx, int ofy) {
    try {
        const int left = -g.GetOriginX(), width = GetFillWidth();
        // The party's panel hangs before a wide sky.
        const int sky = GetSkySpace() + (IsOverlap() ? ofy : 0), top = ofy - sky;
        DrawFiller(*this, g);
        DrawSkyColor(g, left, top, width, sky + HORIZON + 1);
        {
            // Holds the layers within the sky and the stage; the guard lifts the clip even if one
            // of them throws.
            g.SetImageClip(left, top, width, sky + STAGE_HEIGHT);
            const Guard unclip([&] { g.ClearImageClip(); });
            DrawRepeat(*this, g, resFar_, ofx + farPos_, ofy + HORIZON);
            DrawRepeat(*this, g, resGround_, ofx + groundPos_, ofy + HORIZON);
            DrawLeftLayer(*this, g, ofx, ofy);
            if (apdat_->IsTimeEffectEnable()) {
                // The island's veil begins at the view's left edge, below its top bar. The clip moves with the origin.
                const int clipTop = top + g.GetOriginY() + GameForm::VIEW_Y;
                g.PushOrigin(0, -GameForm::VIEW_Y, false);
                g.SetImageClip(0, clipTop, width, sky + STAGE_HEIGHT);
                apdat_->frmGame_->DrawSky(g, 100);
                g.PopOrigin();
            }
        }
        DrawStageFade(*this, g, left, top, width, sky + STAGE_HEIGHT + 1);
        // The fighters get no offset here, so they stay put when ofx and ofy move the backdrop.
        DrawZSort(*this, g, 0, 0);
        // Comes after the fighters because it lies in front of them, and outside the clip because
        // it starts at the stage's lower edge.
        DrawRepeat(*this, g, resNear_, ofx + nearPos_, ofy + STAGE_HEIGHT);
        DrawFlash(*this, g, left, top, sky + STAGE_HEIGHT);
        DrawTargetMarks(*this, g);
        DrawUpinfo(g);
        DrawHighSpeedArrows(*this, g);
        DrawTimeOfDay(*this, g, ofx, IsOverlap() ? ofy - GetSkySpace() : ofy);  // below the party's panel
    } catch (const std::exception& error) {
        Swallow(error, "BattleForm::DrawStage");
    }
}

// The small form of DrawStage: it leaves out the near layer, the target marks, the upper
// information and the speed arrows.
void BattleForm::DrawAutoBattleStage(Graphics& g, int ofx, int ofy) {
    try {
        const int viewW = view_->GetGameWidth();
        DrawSkyColor(g, 0, ofy, viewW, HORIZON + 1);
        g.SetRenderMode(Graphics::OP_ADD, 216, 39);
        DrawRepeat(*this, g, resFar_, ofx + farPos_, ofy + HORIZON);
        // Back to the normal mode at once, or the ground would be added to the sky as well.
        g.SetRenderMode();
        DrawRepeat(*this, g, resGround_, ofx + groundPos_, ofy + HORIZON);
        DrawLeftLayer(*this, g, 0, ofy);
        apdat_->frmGame_->DrawSky(g, 100);
        DrawStageFade(*this, g, 0, ofy, GetFillWidth(), STAGE_HEIGHT + 1);
        // Centres the scene in the width that remains between the two side strips, and moves it up
        // by TOP_HEIGHT.
        DrawZSort(*this, g, ofx + (viewW - 2 * view_->GetSideSoftWidth() - GameView::DESIGN_SIZE) / 2,
                  ofy - TOP_HEIGHT);
        DrawFlash(*this, g, 0, ofy, STAGE_HEIGHT);
        DrawTimeOfDay(*this, g, ofx, ofy);
    } catch (const std::exception& error) {
        Swallow(error, "BattleForm::DrawAutoBattleStage");
    }
}

}  // namespace sorel::game
