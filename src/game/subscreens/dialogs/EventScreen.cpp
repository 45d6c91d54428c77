// The window of an event message: a picture of good or bad news above its text.
#include "game/subscreens/dialogs/EventScreen.h"

#include "game/ids/RecordSlots.h"
#include "game/ids/ResEvent.h"
#include "game/ids/Sounds.h"
#include "game/state/AppData.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {

namespace {

constexpr int ISLANDERS = 3;
constexpr int OPENING_DRAWS = 16;  // keys are dead meanwhile; frame_ counts the draws

// They pop up from the picture's lower edge, one after another.
void DrawIslanders(SubForm& form, Graphics& g) {
    static constexpr std::array SUNK = {10, 9, 8, 7, 6, 5, 4, 3, 2, 1, 0, 0, 0, 0, 0, 0, 1, 2, 3, 4, 4, 3, 2, 1, 0};
    for (int i = 0; i < ISLANDERS; i++) {
        // Each entry of the table lasts two draws. The counters start at 0, -5 and -10, so the
        // clamp holds the later islanders on the first entry until their turn, and everyone on the
        // last entry afterwards.
        const int step = std::clamp<int>(form.eventAnim_[i]++ / 2, 0, SUNK.size() - 1);
        form.resEvent_->DrawSeb(g, 63 + 46 * i, 114 + SUNK[step], RESEVENT_SEB_ISLANDERS, i);
    }
}

void DrawPicture(SubForm& form, Graphics& g) {
    // The clip ends at 33 + 82 = 115, where the text box begins. Whatever part of the islanders
    // lies below that line stays hidden, which makes them seem to rise from it.
    g.SetClip(18, 33, 182, 82);
    form.resEvent_->DrawSeb(g, 19, 36, RESEVENT_SEB_BACKDROP, 0);
    if (form.eventType_ == RESEVENT_SET_GOOD_NEWS) DrawIslanders(form, g);
    g.ClearClip();
}

const SubScreen EVENT({SubForm::TYPE_EVENT}, &SubForm::InitEvent, &SubForm::ProEvent, &SubForm::DrawEvent);

}  // namespace

void DrawEventMessage(SubForm& form, Graphics& g) {
    constexpr Rect BOX(18, 115, 182, 53);
    // The text is uncovered from the top by three pixels a draw: 51 of 53 at draw 17, and all of
    // it from draw 18 on.
    g.SetClip(BOX.X, BOX.Y, BOX.Width, std::min(form.frame_ * 3, BOX.Height));
    TextLayout::Draw(g, form.eventText_, BOX.X, BOX.Y, BOX.Width, BOX.Height, Rgb(0x252336), 4,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, false);
    g.ClearClip();
}

Ref<SubForm> SubForm::MakeEvent(int eventID, const std::string& rep) {
    const FixEvent::Message message = FixEvent::GetMessage(eventID);
    return MakeEvent(message.kind, message.text, rep);
}

Ref<SubForm> SubForm::MakeEvent(int type, const std::string& text, const std::string& arg) {
    const Ref<SubForm> form = MakeRef<SubForm>(TYPE_EVENT);
    form->eventText_ = AppData::GetInstance().Replace(text, arg);
    form->eventType_ = type;
    // SetEvent fills as many counters as there are here, and DrawIslanders reads ISLANDERS of
    // them, so the array has to exist before good news is drawn.
    form->eventAnim_ = Array<int>(ISLANDERS);
    return form;
}

// Loads the pictures of one kind of event and sets the animation back to its start. The jingle is
// limited to real event windows, so other forms can use the same pictures without the sound.
void SubForm::SetEvent(int index) {
    resEvent_ = MakeRef<ResourceManager>(fmt::format("img{}.inf", index), fmt::format("seb{}.inf", index));
    resEvent_->Load(RS_RESOURCE, RSRES_EVENT);
    frame_ = 0;
    for (int i = 0; i < eventAnim_.Length(); i++) eventAnim_[i] = -5 * i;
    if (type_ == TYPE_EVENT && index == RESEVENT_SET_GOOD_NEWS) jingle_ = RESSND_SE_YOROKOBI;
}

void SubForm::InitBackdrop() { SetEvent(RESEVENT_SET_MEADOW); }

void SubForm::InitEvent() { SetEvent(eventType_); }

bool SubForm::ProEvent() {
    if (frame_ > OPENING_DRAWS && IsDecide()) return Pop();
    SetSoftlabel();
    return true;
}

void SubForm::DrawEvent(Graphics& g) {
    // A covered window is neither drawn nor counted, so frame_ stands still and the opening
    // resumes when the window is on top again.
    if (!IsTopForm()) return;
    apdat_->DrawWindow(g, 218, 179, WINDOW_OFFSET_Y, "イベント", true);
    apdat_->DrawBox(g, 10, 26, 198, 144);
    // The count goes up before the text is drawn, so the first draw already uncovers three pixels.
    frame_++;
    DrawEventMessage(*this, g);
    DrawPicture(*this, g);
    // The mark appears with the same draw count from which ProEvent accepts a decision.
    if (frame_ > OPENING_DRAWS) DrawNextMark(g, 196, 162);
    AddDecideTouch();
}

}  // namespace sorel::game
