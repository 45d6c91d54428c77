/*
 * Draws the speech balloons over the map, each type with its own translated text. The newer
 * methods share one cached balloon per type, set the extra room beside its text and draw it with
 * the image clip lifted. The older one puts a balloon together from sprite parts and a picture of
 * the text.
 */
#include "game/ids/Balloons.h"
#include "game/ids/ResCom.h"
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"
#include "graphics/sprite/Balloon.h"

namespace sorel::game {

namespace {

int TextColorOf(int type) {
    // The red table goes before the type, so even BALLOON_AKI turns red when it is marked there.
    if (AppData::isBalloonTextRed[type]) return Balloon::COLOR_RED;
    return type == BALLOON_AKI ? Balloon::COLOR_BLACK : Balloon::COLOR_BLUE;
}

// Made once, and again when the language has changed its text.
Balloon& BalloonOf(int type) {
    struct Made {
        std::string translation;
        Own<Balloon> balloon;
    };
    static Array<Made>& made = *new Array<Made>(BALLOON_ID_MAX);  // never ends: its sprite belongs to a package
    Made& entry = made[type];
    const Ref<const std::string> translation = Language::Translated(AppData::BalloonTexts[type]);
    // The untrimmed translation is what is kept and compared; only the balloon gets the trimmed
    // text.
    if (!entry.balloon || !entry.balloon->Seb || entry.translation != *translation) {
        entry = {*translation, MakeOwn<Balloon>(std::string(text::Trim(*translation)), TextColorOf(type))};
    }
    return *entry.balloon;
}

void DrawUnclipped(Graphics& g, Balloon& balloon, int x, int y) {
    g.PushImageClip(NAN, NAN, NAN, NAN);
    // The guard takes the clip off again even when Draw throws.
    const Guard pop([&] { g.PopImageClip(); });
    balloon.Draw(g, x, y);
}

}  // namespace

void AppData::DrawBalloon(Graphics& g, int type, int x, int y, int leftAdd, int rightAdd) {
    Balloon& balloon = BalloonOf(type);
    const bool room = leftAdd > 0 || rightAdd > 0;
    // The balloon is shared by all calls for its type, so the room is set each time, also to 0, or
    // that of the last call would remain.
    balloon.SetSpace(room ? leftAdd : 0, room ? rightAdd : 0, 0, 0);
    DrawUnclipped(g, balloon, x, y);
}

void AppData::DrawBalloonWith(Graphics& g, int type, int x, int y, int width,
                              const std::function<void(Graphics& g, int left, int right)>& drawRoom) {
    Balloon& balloon = BalloonOf(type);
    balloon.SetRightSpace(width, drawRoom);
    DrawUnclipped(g, balloon, x, y);
}

void AppData::DrawBalloonOld(Graphics& g, int type, int x, int y) {
    enum { LEFT, RIGHT, MIDDLE, TAIL };
    const Seb& frame = *resCom_->seb[RESCOM_SEB_FUKIDASHI_BASE];
    const Sprite left = frame.GetSprite(LEFT, 0);
    const Sprite right = frame.GetSprite(RIGHT, 0);
    const int textWidth = resCom_->seb[RESCOM_SEB_FUKIDASHI]->GetSprite(type, 0).W();
    const int width = left.W() + textWidth + right.W();
    const int top = y - 21;
    int pen = x - width / 2;
    Lib::DrawPart(g, resCom_->img, left, pen, top);
    pen += left.W();
    // With equal ends this is just the text's width. Ends of 4 and a text of 30 give 38, so the
    // balloon starts at x - 19 and the text at x - 15.
    pen += Lib::RepeatPart(g, resCom_->img, frame.GetSprite(MIDDLE, 0), pen, top, width - 2 * left.W());
    Lib::DrawPart(g, resCom_->img, right, pen, top);
    resCom_->DrawSeb(g, x - 2, y - 6, RESCOM_SEB_FUKIDASHI_BASE, TAIL);
    resCom_->DrawSeb(g, x - textWidth / 2, y - 17, RESCOM_SEB_FUKIDASHI, type);
}

}  // namespace sorel::game
