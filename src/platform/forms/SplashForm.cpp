/*
 * Leads from the start of the game to the next form as a state machine. Update runs one state at a
 * time, and as soon as the state is STATE_READY, it hands over to nextForm_ and pops. Questions
 * are pushed as dialogs, kept in dialogForm_ and read by TakeAnswer in a later update. The check
 * after a resume is a path of its own: a worker asks for a newer cloud save, and the form then
 * pops or asks whether to take it. Init switches the automatic text layout off and Finish restores
 * it.
 */
#include "platform/forms/SplashForm.h"

#include "app/form/Dialog.h"
#include "app/form/FormManagerBase.h"
#include "app/form/FormWorker.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "base/math/Graph.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "core/Guard.h"
#include "graphics/Graphics.h"
#include "graphics/Varnulib.h"
#include "graphics/sprite/Seb.h"
#include "platform/bridge/VarnuPlugin.h"
#include "platform/forms/DialogForm.h"
#include "platform/social/Trophy.h"
#include "storage/PlayerPrefs.h"
#include "text/language/FilledText.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::form {
namespace {

using ui::Dialog;

constexpr const char* PREF_ARCADE_DISP = "_arcade_disp";
constexpr const char* TITLE = "メッセージ";
constexpr const char* ICLOUD_UPDATE_MESSAGE =
    "別の端末でiCloudのセーブデータが更新されました。<br>iCloudから受信すると現在のこの端末のデータに上書きされます。"
    "<br><br>このまま続けてプレイした後にセーブをすると、現在のデータがサーバーに上書きされます。";
constexpr const char* ICLOUD_YES_RECEIVE = "データを受信してこの端末に上書きする";
constexpr const char* ICLOUD_NO_CONTINUE = "このまま続けてプレイする";
constexpr const char* AUTOSAVE_NOTICE =
    "このゲームはオートセーブに対応しています。<br><br>このアイコンが表示されている間は<br>電源を切らないでください。";

constexpr int COLOR_BOLD = Argb(0xFF1E1E1E);
constexpr float OUTLINE_WIDTH = 0.5F;

// Updates.
constexpr int BLANK_FRAMES = 3;
// Compared with a counter that starts at 1, so the state is left in update 61.
constexpr int WAIT_FRAMES = 60;
constexpr int AUTOSAVE_FRAMES = 120;

void DrawAutoSaveNotice(Graphics& g, int x, int y) {
    g.PushFont(10);
    const Guard pop([&] { g.PopFont(); });
    TextLayout::Draw(g, *Filled(AUTOSAVE_NOTICE), x, y, Graphics::WHITE,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM, false);
}

}  // namespace

SplashForm::SplashForm(Ref<FormBase> nextForm) : LibraryFormBase(FORMID_SPLASH), nextForm_(std::move(nextForm)) {
    // Tests the member, because the argument has already been moved from.
    if (!nextForm_) throw ArgumentException("A splash form needs the form that follows it.");
}

bool SplashForm::Init() {
    LibraryFormBase::Init();
    SetState(STATE_SPLASHWAIT);
    SetSoftLabel("", "");
    // Kept for Finish, which restores it once and then clears it. A Finish without an Init before
    // it changes nothing.
    saveAutoTextLayout_ = Graphics::IsAutoTextLayout();
    Graphics::SetAutoTextLayout(false);
    return true;
}

bool SplashForm::Finish() {
    LibraryFormBase::Finish();
    SetSoftLabel("", "");
    if (saveAutoTextLayout_) Graphics::SetAutoTextLayout(*saveAutoTextLayout_);
    saveAutoTextLayout_.reset();
    return true;
}

// Restarts the counter too, so each state measures its own time.
void SplashForm::SetState(int state) {
    state_ = state;
    frame_ = 0;
}

void SplashForm::SetTrophyData(int trophyMax) {
    util::Trophy::SetData(trophyMax);
    // Update then passes the trophy state without initialising anything.
    trophySkip_ = trophyMax == -1 && Config::DEBUG;
}

void SplashForm::StartCloudCheck() {
    // The exchange sets the flag and tells its old value in one step, so a call during a running
    // check starts no second worker.
    if (!checksCloud_.exchange(true)) StartFormWorker(Self().Cast<SplashForm>(), &SplashForm::Run);
}

void SplashForm::Run() {
    // Clears the flag after the result is stored, and also when the check throws.
    // UpdateResumeCheck therefore sees the result once the flag is down.
    const Guard end([this] { checksCloud_ = false; });
    tagChange_ = VarnuPlugin::iCloudCheckUpdateSync();
}

void SplashForm::Ask(int type, const std::string& message) {
    dialogForm_ = MakeRef<DialogForm>(type, LT(TITLE), LT(message));
    Push(dialogForm_);
}

// Only the top form is updated, so a question has been answered by now.
std::optional<bool> SplashForm::TakeAnswer() {
    // Null means that nothing was asked, which the callers tell apart from a no.
    if (!dialogForm_) return std::nullopt;
    // The exchange forgets the dialog, so an answer counts once.
    return std::exchange(dialogForm_, nullptr)->result_ == Dialog::BUTTON_YES;
}

bool SplashForm::Update() {
    LibraryFormBase::Update();
    // Counts before the switch, so a state sees 1 in its first update.
    frame_++;
    switch (state_) {
        case STATE_SPLASHWAIT:
            if (frame_ <= WAIT_FRAMES) break;
            SetState(STATE_READY);
            Graphics::SetOutlineWidth(OUTLINE_WIDTH);
            break;
        case STATE_FADEIN:
            if (frame_ > FADE_MAX) SetState(STATE_TROPHYINIT);
            break;
        case STATE_TROPHYINIT:
            InitTrophies();
            break;
        case STATE_CHECKBROKEN: {
            const std::optional<bool> restore = TakeAnswer();
            // Without a question there is nothing to repair and the game goes on. A yes leads to
            // STATE_RESTORE, a no to the question about deleting the data.
            SetState(!restore ? STATE_READY : *restore ? STATE_RESTORE : STATE_RESTART);
            break;
        }
        case STATE_RESTORE:
            SetState(TakeAnswer().has_value() ? STATE_RESTART : STATE_READY);
            break;
        case STATE_RESTART:
            // The state is passed twice: the first update asks, and the one after the dialog
            // closes takes the answer.
            if (const std::optional<bool> restart = TakeAnswer()) {
                SetState(*restart ? STATE_READY : STATE_EXITGAME);
            } else {
                Ask(Dialog::DIALOG_YESNO, "破損したセーブデータを削除して<br>ゲームを開始しますか？");
            }
            break;
        case STATE_EXITGAME:
            // Closing the message leads back to the question before it, so the two alternate until
            // the player agrees to delete the data.
            TakeAnswer().has_value() ? SetState(STATE_RESTART) : Ask(Dialog::DIALOG_INFO, "ゲームを終了してください。");
            break;
        case STATE_AUTOSAVE:
            if (frame_ > AUTOSAVE_FRAMES) SetState(STATE_READY);
            break;
        case STATE_ARCADESPLASH:
            if (VarnuPlugin::IsEndArcadeSplash()) EndArcadeSplash();
            break;
        // These states have no work of their own and pass on at once.
        case STATE_CHECKSPACE:
        case STATE_CLOUDLOAD:
        case STATE_CLOUDWAIT:
            SetState(STATE_READY);
            break;
        case STATE_RESUMECHECK:
            UpdateResumeCheck();
            break;
        default:
            break;
    }
    // Tested after the switch, so a state that has just become ready hands over in the same
    // update.
    if (state_ != STATE_READY) return true;
    formManager_->ChangeCurrentForm(nextForm_);
    return Pop();
}

void SplashForm::InitTrophies() {
    if (!trophySkip_) {
        Log::Info("VarnuPlugin.TrophyInitialise[Start]");
        util::Trophy::Initialise();
        Log::Info("VarnuPlugin.TrophyInitialise[End]");
    }
    SetState(STATE_CHECKBROKEN);
}

void SplashForm::EndArcadeSplash() {
    // The next update turns this state into STATE_READY and hands over.
    SetState(STATE_CLOUDLOAD);
    Graphics::SetOutlineWidth(OUTLINE_WIDTH);
    PlayerPrefs::SetInt(PREF_ARCADE_DISP, 1);
    PlayerPrefs::Save();
}

// The game was resumed, and another device may have saved meanwhile. Taking its save needs a new start.
void SplashForm::UpdateResumeCheck() {
    // The answer must be taken first: tagChange_ is still set after the question, so testing it
    // earlier would ask again.
    if (const std::optional<bool> receive = TakeAnswer()) {
        *receive ? formManager_->RemoveAllForms() : Pop();
    } else if (checksCloud_) {
        // The player need not wait for the worker and can return to the game.
        if (IsPushSoftLabel(CANCEL, 0)) Pop();
    } else if (tagChange_) {
        // The two button labels are passed as one text joined by a comma, with the one for
        // receiving first.
        dialogForm_ = MakeRef<DialogForm>(Dialog::DIALOG_YESNO, LT(TITLE), LT(ICLOUD_UPDATE_MESSAGE),
                                          LT(ICLOUD_YES_RECEIVE) + "," + LT(ICLOUD_NO_CONTINUE), true);
        dialogForm_->SetDrawBG(false);
        Push(dialogForm_);
    } else {
        Pop();
    }
}

void SplashForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    SurfaceBase& view = view_ ? *view_ : *SurfaceManagerBase::CurrentSurface();
    const int width = view.GetGameWidth();
    const int height = view.GetGameHeight();
    // Black lies under every state, so nothing of an earlier picture shows through.
    g.FillRect(0, 0, width, height, Graphics::BLACK);
    if (state_ == STATE_RESUMECHECK) return Varnulib::DrawConnectingAnim(g, width / 2, height / 2 + 12, false);
    // During the wait, frames 1 to 3 stay black and the notice appears from frame 4 on.
    if (state_ != STATE_SPLASHWAIT || frame_ > BLANK_FRAMES) DrawPreparing(g, width, height);
    if (state_ == STATE_AUTOSAVE) DrawAutoSaveNotice(g, width / 2, height / 2 - 12);
    if (state_ == STATE_FADEIN) {
        // Drawn last, because this black sheet has to cover the rest while its alpha falls from
        // 255 to 0.
        g.FillRect(0, 0, width, height, Graphics::GetColorOfRGB(0, 0, 0, Graph::Easing(255, 0, FADE_MAX, frame_, 0)));
    }
}

void SplashForm::DrawPreparing(Graphics& g, int width, int height) {
    Varnulib::Varnukun().Draw(g, width - 24, height - 8, draw_);
    g.SetColor(Graphics::WHITE);
    // The text ends 48 from the right edge, 24 to the left of the point where the figure is
    // placed.
    g.DrawStringBold(*Filled("システム準備中"), width - 48, height - 14, COLOR_BOLD,
                     Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
}

}  // namespace sorel::varnu::form
