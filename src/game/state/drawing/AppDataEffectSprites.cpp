/*
 * Draws effect pictures frame by frame and reads the marks placed in them. A mark is a sprite with
 * a special picture id: in layer 0 it starts the effect's sound when its frame is drawn, and in
 * layer 1 it tells CheckEffectHit that the blow lands. So the timing of sounds and hits lies in
 * the picture data, not in this code.
 */
#include "game/MyConfig.h"
#include "game/ids/ResEffect.h"
#include "game/ids/Sounds.h"
#include "game/state/AppData.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"

namespace sorel::game {

namespace {

// The layers in which a mark means something.
constexpr int LAYER_SOUND = 0;
constexpr int LAYER_HIT = 1;

// The range test needs the ids from HIT_PLAIN to HIT_THUNDER to lie side by side. Effects not
// named here are silent.
int SoundOf(int seb) {
    if (RESEFFECT_SEB_HIT_PLAIN <= seb && seb <= RESEFFECT_SEB_HIT_THUNDER) return RESSND_SE_DAMAGE;
    switch (seb) {
        case RESEFFECT_SEB_HIT_L:
        case RESEFFECT_SEB_BIG_HIT:
        case RESEFFECT_SEB_EXPLOSION:
            return RESSND_SE_DESTRUCT;
        case RESEFFECT_SEB_HEAL:
            return RESSND_SE_KIRAN;
        case RESEFFECT_SEB_KIRAMEKI:
            return RESSND_SE_HEAL;
        case RESEFFECT_SEB_NAIL:
        case RESEFFECT_SEB_EDGE:
        case RESEFFECT_SEB_ALL_SLASH:
            return RESSND_SE_SLASH;
        case RESEFFECT_SEB_CHANGE_SMOKE_CENTER:
            return RESSND_SE_SMOKE;
        default:
            return RESSND_NONE;
    }
}

}  // namespace

bool AppData::IsMark(const Sprite& sprite) {
    constexpr int MARK = -99;
    return sprite && sprite.TexId() == MARK;
}

int AppData::GetEffectMaxFrame(int seb) const { return resEffect_->seb[seb]->GetMaxFrame(); }

void AppData::DrawEffect(Graphics& g, int x, int y, int seb, int frame, bool se) {
    const Seb& effect = *resEffect_->seb[seb];
    // The last frame is GetMaxFrame() - 1; outside the range there is neither picture nor sound.
    if (frame < 0 || frame >= effect.GetMaxFrame()) return;
    for (int layer = 0; layer < effect.GetLayersNum(); layer++) {
        const Sprite sprite = effect.GetSprite(frame, layer);
        // The sound starts at each drawing of the marked frame, so redrawing a held frame needs se
        // off.
        if (layer == LAYER_SOUND && se && IsMark(sprite)) PlayEffectSe(seb);
        // Marks have a negative id as well, and must not reach the index into img.
        if (!sprite || sprite.TexId() < 0) continue;
        DrawSebImage(g, x, y, sprite, resEffect_->img[sprite.TexId()], MyConfig::sebScaleDraw_ ? 2 : 1);
    }
}

void AppData::DrawEffect(Graphics& g, int x, int y, int seb, bool se) {
    DrawEffect(g, x, y, seb, resEffect_->seb[seb]->GetCurFrame(), se);
}

void AppData::PlayEffectSe(int seb) {
    const int sound = SoundOf(seb);
    if (sound != RESSND_NONE) PlaySe(sound);
}

bool AppData::CheckEffectHit(int seb, int frame) const {
    const Seb& effect = *resEffect_->seb[seb];
    // An effect with a single layer has no place for a hit mark.
    if (frame < 0 || frame >= effect.GetMaxFrame() || effect.GetLayersNum() <= LAYER_HIT) return false;
    return IsMark(effect.GetSprite(frame, LAYER_HIT));
}

}  // namespace sorel::game
