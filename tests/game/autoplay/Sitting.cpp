#include "game/autoplay/Sitting.h"

#include "game/autoplay/Sight.h"
#include "game/battle/BattleForm.h"
#include "game/screens/shell/FormManager.h"
#include "graphics/backend/Offscreen.h"
#include "host/Files.h"
#include "host/Loop.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"
#include "host/threads/Clock.h"

namespace sorel::game::play {
namespace {

constexpr int DRAWN_FRAMES = 2;  // offscreens show what the frame before asked for
constexpr int64_t HOUR = 3'600'000;

void MakeFleeting(const Ref<Offscreen>& offscreen) {
    if (offscreen && offscreen->Image()) offscreen->Image()->GetImage().Cast<host::RenderTarget>()->fleeting = true;
}

// The top bar and the balloons are drawn only when they change, so they can't be left out.
void StepUnseen() {
    if (HasGame()) {
        MakeFleeting(IslandScreen().imgGameScreen_);
        MakeFleeting(World().frmBattle_->imgGameScreen_);
        if (const Ref<SubForm> scene = TopScreen()) MakeFleeting(scene->imgGameScreenFindArea_);
    }
    host::Loop::GetInstance().StepUnseen();
}

void SavePicture(const std::string& file) {
    host::Files::Write(file, host::Screen::GetInstance().Capture()->EncodePng());
}

}  // namespace

Sitting::Sitting(const Options& chosen, Diary& kept) : options(chosen), diary(kept), chronicle_(*this) {
    host::Screen::headless = true;
    host::Clock::UseVirtual();
    // The game seeds its chance by the clock, so a seed is the time at which the player sits down: within the years
    // that a calendar can write, and different in its milliseconds after that.
    constexpr int LAST_START = 50'000;
    host::Clock::Shift(options.seed % LAST_START * (1000 * HOUR) + options.seed + diary.starts++ * 12 * HOUR);
    host::Loop::GetInstance().Start(main_);
}

void Sitting::Frame(int frames) {
    for (; frames > 0 && !HasEnded(); frames--) {
        diary.frames++;
        if (framesToPicture_ == 0) {
            StepUnseen();
        } else {
            host::Loop::GetInstance().Step();
            if (--framesToPicture_ == 0) SavePicture(picture_);
        }
        watchdog_.Look();
        if (options.damages == 0) chronicle_.Look();  // it takes the game to be sound
        if (!options.moments.empty()) moments_.Look(options.moments);
        if (afterFrame) afterFrame();
    }
}

bool Sitting::HasEnded() { return main_.IsTermination() || host::Loop::GetInstance().IsQuitting(); }

void Sitting::End() {
    host::Loop::GetInstance().Finish();
    Watchdog::ThrowFailures();
}

void Sitting::WantPicture(const std::string& name) {
    if (options.pictures.empty() || framesToPicture_ > 0) return;
    picture_ = fmt::format("{}/{}.png", options.pictures, name);
    framesToPicture_ = DRAWN_FRAMES;
}

void Sitting::PictureNow(const std::string& file) {
    for (int i = 0; i < DRAWN_FRAMES && !HasEnded(); i++) {
        FormManager::GetInstance().DrawAllForms();
        host::Loop::GetInstance().Step();
    }
    SavePicture(file);
}

void Sitting::Note(const std::string& input) {
    auto& line = diary.inputs[diary.inputCount++ % Diary::KEPT_INPUTS];
    const std::string form = Top() ? Top()->ToString() : "";
    const std::string_view name = std::string_view(form).substr(0, form.find('\n'));
    *fmt::format_to_n(line.data(), line.size() - 1, "{} {} {} at {}", diary.frames, Date(), input, name).out = '\0';
}

void Sitting::Tell(const std::string& line) const {
    if (options.verbose) fmt::print("{}  {}\n", Date(), line);
}

}  // namespace sorel::game::play
