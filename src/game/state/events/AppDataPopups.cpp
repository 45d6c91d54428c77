/*
 * Queues short notices and shows them one after another. AddPopup lays out a text and appends it,
 * UpdataPopup moves the first entry through its steps and removes it at the end, and DrawPopup
 * draws that same entry. Times are counted in calls of UpdataPopup, and entries behind the first
 * stay at frame 0.
 */
#include "base/math/Graph.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResCom.h"
#include "game/ids/Sounds.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"

namespace sorel::game {

// A tab slides in at the right edge, opens into a bar with the text, and slides out. Only the first one moves.
struct AppData::Popup {
    enum Step { SLIDE_IN, SHOW, SLIDE_OUT };
    static constexpr int NO_FACE = -1;

    void Enter(Step next) {
        step = next;
        frame = 0;
    }

    // True when it has arrived.
    bool Slide(int goal, int frames) {
        x = Graph::Easing(x, goal, frames, ++frame, 80);
        // The count is already raised here, so a slide over 12 frames answers true in its 13th
        // call.
        return frame > frames;
    }

    std::string text;
    TextLayout layout;
    int face = NO_FACE;
    int x = 240;
    int frame = 0;
    Step step = SLIDE_IN;
};

namespace {

enum { LAYER_FACE = 0, LAYER_TEXT = 3 };  // of the sprite; they tell where these lie

void DrawFace(Graphics& g, const Character& person, const Sprite& window, int x, int y) {
    x += window.X();
    y += window.Y();
    // Cuts the figure to the window. The clip has to be cleared afterwards, or it would cut later
    // drawing too.
    g.SetClip(x, y, window.W(), window.H());
    person.Draw(g, x + window.W() / 2, y + window.H() + 2, RESBODY_SEB_WALK_DOWN, 0);
    g.ClearClip();
}

}  // namespace

void AppData::AddPopup(const std::string& txt, int charID) {
    for (const Ref<Popup>& queued : popupBuff_) {
        // Only the text is compared, also with the popup on display, so the same text with another
        // face is dropped.
        if (queued->text == txt) return;
    }
    const Ref<Popup> popup = MakeRef<Popup>();
    popup->text = txt;
    popup->face = charID;
    popup->layout.SetColor(Rgb(0x525252));
    popup->layout.SetSize(168, 12);
    popup->layout.SetText(txt);
    popupBuff_.Add(popup);
}

void AppData::UpdataPopup() {
    if (popupBuff_.IsEmpty()) return;
    Popup& popup = *popupBuff_[0];
    switch (popup.step) {
        case Popup::SLIDE_IN:
            // Slide raises frame, so the sound plays once, when the popup gets its turn and not
            // when it is queued.
            if (popup.frame == 0) PlaySe(RESSND_SE_01);
            if (popup.Slide(214, 12)) popup.Enter(Popup::SHOW);
            break;
        case Popup::SHOW:
            popup.layout.Frame();
            // The frames count only once the text has ended; the 31st such call starts the way
            // out.
            if (popup.layout.IsEnd() && ++popup.frame > 30) popup.Enter(Popup::SLIDE_OUT);
            break;
        case Popup::SLIDE_OUT:
            if (popup.Slide(245, 20)) popupBuff_.RemoveElementAt(0);
            break;
    }
}

void AppData::DrawPopup(Graphics& g, int ofx, int ofy) {
    if (popupBuff_.IsEmpty()) return;
    Popup& popup = *popupBuff_[0];
    const Seb& sprite = *resCom_->seb[RESCOM_SEB_POPUP];
    const bool open = popup.step == Popup::SHOW;
    const int x = ofx + popup.x;
    if (popup.face == Popup::NO_FACE) {
        resCom_->DrawSeb(g, x, ofy, RESCOM_SEB_POPUP, open ? FRAME_POPUP_BAR : FRAME_POPUP_TAB);
    } else {
        resCom_->DrawSeb(g, x, ofy, RESCOM_SEB_POPUP, open ? FRAME_POPUP_FACE_BAR : FRAME_POPUP_FACE_TAB);
        // The place of the face comes from the tab frame even while the bar is open.
        DrawFace(g, charList_[popup.face], sprite.GetSprite(FRAME_POPUP_FACE_TAB, LAYER_FACE), x, ofy);
    }
    if (open) {
        const Sprite anchor = sprite.GetSprite(FRAME_POPUP_BAR, LAYER_TEXT);
        popup.layout.Draw(g, x + anchor.X(), ofy + anchor.Y());
    }
}

}  // namespace sorel::game
