/*
 * Runs a request on a worker and shows a spinner until it is done. Init starts the worker with a
 * new Job, Run puts the outcome there, and Update looks at the job's state in each frame. Once
 * there is an outcome, Update pops the form and either shows the error or hands the result to the
 * second callback. That callback therefore runs in the form's update, not on the worker.
 */
#include "game/online/HttpForm.h"

#include "app/form/FormWorker.h"
#include "game/ids/SoftKeys.h"
#include "game/screens/shell/GameView.h"
#include "game/subscreens/SubForm.h"
#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"
#include "online/http/Http.h"

namespace sorel::game {
namespace {

constexpr int DEGREES_A_STEP = 30;

void DrawSpinner(Graphics& g, int x, int y, int frame) {
    ResourceManager& package = *IApplication::GetCurrentApp()->GetResource();
    g.PushMatrix(Matrix::Scale(0.5F, 0.5F, 0, 0));
    const Guard unscale([&] { g.PopMatrix(); });
    package.DrawSeb(g, x, y, Varnulib::CONNECTING_BG);
    // Pushed after the background is drawn, so only the ring turns. It moves 30 degrees every
    // second frame: frame 5 gives 60 degrees, and a full turn takes 24 frames.
    g.PushMatrix(Matrix::Rotate(DEGREES_A_STEP * (frame / 2) % 360, 0, 0));
    const Guard turnBack([&] { g.PopMatrix(); });
    package.DrawSeb(g, x, y, Varnulib::CONNECTING_ANIM);
}

void DrawCaption(Graphics& g, int centerX, int y, int frame) {
    constexpr int FRAMES_A_DOT = 4;
    static const std::array<std::string, 4> CAPTIONS = {"Transmission", "Transmission.", "Transmission..",
                                                        "Transmission..."};
    g.PushFont(10);
    const Guard pop([&] { g.PopFont(); });
    // The width is taken without dots, so the caption stands still while they come and go. They
    // change every 4 frames; frame 9 shows two.
    const int x = centerX - g.GetFont().StringWidth(CAPTIONS[0]) / 2 - 7;
    g.DrawString(CAPTIONS[frame / FRAMES_A_DOT % CAPTIONS.size()], x, y, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
}

}  // namespace

HttpForm::HttpForm(HttpMethod connectMethod, HttpMethod resultMethod)
    : MyFormBase(FORMID_HTTP), connectMethod_(std::move(connectMethod)), resultMethod_(std::move(resultMethod)) {}

bool HttpForm::Init() {
    MyFormBase::Init();
    job_ = MakeRef<Job>();
    // The worker gets its own copy of the callback and its own reference to the job. If Init runs
    // again, an older worker still writes to the old job and can't touch the new one.
    StartFormWorker(Self().Cast<HttpForm>(),
                    [connect = connectMethod_, job = job_](HttpForm& form) { form.Run(connect, *job); });
    SetSoftLabel(SOFT_NONE, SOFT_NONE);
    return true;
}

void HttpForm::Run(const HttpMethod& connect, Job& job) {
    ResultData& result = job.resultData_;
    try {
        // An empty callback counts as a success.
        if (connect) connect(*this, result);
        result.Succeed = true;
    } catch (const std::exception& error) {
        Log::Info(error);
        result.Error = Http::PopErrorText();
        // Kept so that the result callback can look at the original exception, not only at its
        // text.
        result.Exception = std::current_exception();
        result.Succeed = false;
    }
    // The state is set last. Update reads the result as soon as it sees success or failure, so the
    // result must be complete by then.
    job.threadState_ = result.Succeed ? THSTATE_SUCCESS : THSTATE_FAILURE;
}

bool HttpForm::Update() {
    MyFormBase::Update();
    const State state = job_->threadState_;
    if (state == THSTATE_NONE || state == THSTATE_RUN) return true;
    // Back to NONE, so that the outcome is handled only once and Draw stops showing the spinner.
    job_->threadState_ = THSTATE_NONE;
    ResultData& result = job_->resultData_;
    if (state == THSTATE_FAILURE) Log::Info(result.Error);
    // With ProcessError on, a failure ends in the dialog and the result callback isn't called.
    // With it off, the callback gets failures too and has to check Succeed.
    const bool showsError = state == THSTATE_FAILURE && ProcessError;
    if (showsError) Push(SubForm::MakeDialog(result.Error));
    Pop();
    if (!showsError && resultMethod_) resultMethod_(*this, result);
    return true;
}

void HttpForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (job_->threadState_ != THSTATE_NONE) DrawConnect(g);
}

void HttpForm::DrawConnect(Graphics& g) {
    try {
        g.PushOrigin(0, 0, false);
        const Guard pop([&] { g.PopOrigin(); });
        GameView& view = GameView::GetInstance();
        const int x = view.GetGameWidth() / 2;
        const int y = view.GetGameHeight() / 2;
        // The frames of the application drive the animation, so the spinner needs no counter of
        // its own.
        DrawSpinner(g, x, y, IApplication::TotalFrames());
        DrawCaption(g, x, y - 42, IApplication::TotalFrames());
    } catch (const std::exception& error) {
        Swallow(error, "The spinner of a request");
    }
}

}  // namespace sorel::game
