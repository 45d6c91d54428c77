/*
 * Plays at random for ten virtual minutes and checks that nothing piles up. The application's
 * update hook calls the Player, which rolls the dice of the shared Play to send input, change
 * forms, move the focus and start worker threads. After each minute the hook is taken away, the
 * workers run out and a plain form takes over, so that forms, images and allocations can be
 * compared from minute to minute. A last part terminates the application in the middle of such a
 * play.
 */
#include <gtest/gtest.h>

#include <fmt/format.h>

#include <cstdlib>

#include "Allocations.h"
#include "app/Play.h"
#include "app/StartedApplication.h"
#include "base/java/JThread.h"
#include "core/Guard.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "host/draw/Screen.h"
#include "host/input/Input.h"
#include "host/threads/Clock.h"
#include "storage/RecordStore.h"
#include "text/language/Language.h"

namespace sorel {
namespace {

constexpr int MINUTES = 10;
constexpr int64_t MINUTE = 60'000;  // milliseconds

// Somebody who does whatever comes to mind: keys, fingers, forms, workers, another window in front.
class Player {
public:
    Player(Play& play, StartedApplication& app) : play_(play), app_(app) {}

    void Act() {
        UseFingers();
        if (play_.Chance(3)) UseKeys();
        if (play_.Chance(15)) play_.ChangeStack(nullptr);
        if (play_.Chance(40) && workers_.size() < 4) StartWorker();
        // Without focus the dice are kinder. ChangeWindow gets to the focus in half of its calls
        // (3/4 * 2/3), so the focus goes about once in 200 calls and comes back after about 10.
        if (play_.Chance(hasFocus_ ? 100 : 5)) ChangeWindow();
        std::erase_if(workers_, [](const host::Thread& worker) { return !worker.IsRunning(); });
        // The check for an empty list comes first, since Roll(0) would divide by zero.
        if (!workers_.empty() && play_.Chance(200)) {
            play_.Step("interrupts a worker");
            workers_[static_cast<size_t>(play_.Roll(static_cast<int>(workers_.size())))].Interrupt();
        }
    }
    // Brings input and focus back to where a minute begins. The update hook has to be gone by
    // then, or the next Act would press things again. Workers aren't stopped here; the caller
    // waits for them with HasWorkers.
    void Rest() {
        host::Input::GetInstance().ReleaseAll();
        fingers_ = {};
        if (!hasFocus_) ChangeFocus();
    }
    bool HasWorkers() {
        std::erase_if(workers_, [](const host::Thread& worker) { return !worker.IsRunning(); });
        return !workers_.empty();
    }

private:
    // A lifted finger goes down in one of 10 calls. One that is down does something in one of 3,
    // half of that a move and half a lift, so it stays down for about 6 calls.
    void UseFingers() {
        for (int finger = 0; finger < 2; finger++) {
            bool& isDown = fingers_[static_cast<size_t>(finger)];
            const auto x = static_cast<float>(play_.Roll(Play::WIDTH));
            const auto y = static_cast<float>(play_.Roll(Play::HEIGHT));
            if (!play_.Chance(isDown ? 3 : 10)) continue;
            if (!isDown) {
                input_.TouchDown(finger, x, y);
                isDown = true;
            } else if (play_.Chance(2)) {
                input_.TouchMove(finger, x, y);
            } else {
                input_.TouchUp(finger);
                isDown = false;
            }
        }
        if (play_.Chance(30)) input_.Wheel(static_cast<float>(play_.Roll(5) - 2));
    }
    void UseKeys() {
        const int key = play_.Roll(host::HostKey::LIMIT);
        play_.Chance(2) ? input_.KeyDown(key) : input_.KeyUp(key);
    }
    void ChangeWindow() {
        play_.Step("changes the window");
        if (play_.Chance(4)) {
            EXPECT_TRUE(Language::SetLanguagePack(play_.Chance(2) ? Language::VARNU_ENGLISH : Language::VARNU_JAPANESE,
                                                  {}, play_.Chance(2)));
        } else if (play_.Chance(3)) {
            // One of 50, 60, 70, 80, 90 and 100.
            app_.SetResolutionScaleRatio(static_cast<float>(50 + 10 * play_.Roll(6)));
        } else {
            ChangeFocus();
        }
    }
    void ChangeFocus() {
        hasFocus_ = !hasFocus_;
        host::Application& application = app_;
        if (!hasFocus_) input_.ReleaseAll();
        application.HostFocus(hasFocus_);
        application.HostPause(!hasFocus_);
    }

    // The thread's function uses this Player and its Play, so both have to outlive it. That's why
    // the test waits for all threads before it returns.
    void StartWorker() {
        play_.Step("starts a worker");
        host::Thread worker([this] {
            try {
                // Counts down to 0 inclusive, so a roll of 0 still does one piece of work and a
                // roll of 7 does eight.
                for (int i = play_.Roll(8); i >= 0; i--) Work();
            } catch (const host::InterruptedException&) {
                play_.Step("a worker was interrupted");
            } catch (const std::exception& error) {
                play_.Fail("A worker", error);
            }
        });
        worker.Start();
        workers_.push_back(worker);
    }
    void Work() {
        const int action = play_.Roll(8);
        play_.Step(fmt::format("work {}", action));
        switch (action) {
            case 0:
                JThread::Sleep(play_.Roll(2000));
                break;
            case 1:
                IApplication::RunOnUiThread([this] { play_.ChangeStack(nullptr); }, play_.Chance(2));
                break;
            case 2:
                app_.forms.Push(play_.MakeForm());
                break;
            case 3: {
                app_.forms.LockUpdate();
                // The guard unlocks even when an interrupt throws out of the sleep; a lock left
                // behind would outlast its worker. The same goes for EndSynchronize below.
                const Guard unlock([this] { app_.forms.UnlockUpdate(); });
                JThread::Sleep(play_.Roll(100));
                break;
            }
            case 4: {
                app_.forms.BeginSynchronize();
                const Guard end([this] { app_.forms.EndSynchronize(); });
                JThread::Sleep(play_.Roll(100));
                break;
            }
            case 5: {
                const Ref<Image> image = Image::Load(play_.files[play_.Roll(play_.files.Length())]);
                image->Resize(50);
                break;
            }
            case 6:
                app_.forms.WaitLateUpdate();
                break;
            default: {
                const int record = play_.Roll(4);
                // What is written depends on the record's number alone. Two workers on the same
                // record write the same bytes, so the comparison holds whoever came last.
                RecordStore::WriteRecord(0, record, play_.files[record]);
                if (RecordStore::ReadRecord(0, record) != play_.files[record]) throw IOException("another record");
                break;
            }
        }
    }

    Play& play_;
    StartedApplication& app_;
    host::Input& input_ = host::Input::GetInstance();
    std::array<bool, 2> fingers_{};
    bool hasFocus_ = true;
    std::vector<host::Thread> workers_;
};

// SEED=7 plays that one in place of the fixed ones.
int SeedOr(int fixed) {
    const char* given = std::getenv("SEED");
    return given ? std::atoi(given) : fixed;
}

struct LongPlay : testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(Seeds, LongPlay, testing::Values(1, 2));

TEST_P(LongPlay, TenMinutesAtRandomLeaveNothingBehind) {
    host::Clock::UseVirtual();
    host::Screen::startWidth = Play::WIDTH;
    host::Screen::startHeight = Play::HEIGHT;
    StartedApplication app;
    // Play and Player are declared after the application they refer to, so they are destroyed
    // before it. They are filled in the create hook because Play brings its own surfaces.
    std::optional<Play> play;
    std::optional<Player> player;
    app.create = [&] {
        play.emplace(SeedOr(GetParam()), app.forms);
        player.emplace(*play, app);
        app.forms.Push(MakeRef<TraceForm>("first"));
    };
    app.Start();
    app.Run(10);
    // Counted once the first form has settled. Every minute has to come back to exactly this
    // number.
    const size_t images = Image::All().size();

    // At the end of each minute everybody goes, and a single form has to be as light as it was a minute ago.
    std::vector<long> held;
    for (int minute = 1; minute <= MINUTES && !testing::Test::HasFailure(); minute++) {
        app.forms.ChangeCurrentForm(play->MakeForm());
        app.update = [&] { player->Act(); };
        const int64_t begin = host::Clock::Millis();
        while (host::Clock::Millis() - begin < MINUTE && play->failures.empty()) app.Run(20);

        // The hook goes first, so that nobody starts a worker or touches the screen while the
        // others run out.
        app.update = {};
        player->Rest();
        for (int i = 0; i < 100 && player->HasWorkers(); i++) app.Run(20);
        EXPECT_FALSE(player->HasWorkers());
        app.forms.ChangeCurrentForm(MakeRef<TraceForm>("rest"));
        // Every minute is weighed in one language: English holds a table of all texts, Japanese none.
        EXPECT_TRUE(Language::SetLanguagePack(Language::VARNU_ENGLISH, {}, false));
        app.Run(520);  // until the materials of images that are gone have ended, too
        TraceForm::Take();
        EXPECT_EQ(app.forms.GetFormsNum(), 1);
        EXPECT_EQ(play->FormsLeft(), 0);
        EXPECT_EQ(Image::All().size(), images);
        EXPECT_TRUE(Offscreen::All().empty());
        held.push_back(LiveAllocations());

        for (const std::string& failure : play->failures) ADD_FAILURE() << failure;
        EXPECT_EQ(host::Loop::GetInstance().Failures(), 0);
        EXPECT_FALSE(app.IsTermination());
    }
    // Compares the last minute with the one in the middle and allows a tenth more. With ten
    // minutes that is held[9] against held[5], so growth during the first five isn't held against
    // it.
    EXPECT_LE(held.back(), held[held.size() / 2] * 11 / 10);

    // It ends in the middle of everything.
    app.update = [&] { player->Act(); };
    app.Run(play->Roll(1000));
    // Workers may still be running when the application terminates, but no new ones begin.
    // WaitForAll below checks that they do end.
    app.update = {};
    app.Terminate();
    app.Run(20);
    EXPECT_TRUE(host::Loop::GetInstance().IsQuitting());
    EXPECT_EQ(host::Loop::GetInstance().Failures(), 0);
    host::Loop::GetInstance().Finish();
    EXPECT_TRUE(host::Thread::WaitForAll(1000));
    EXPECT_EQ(play->FormsLeft(), 0);
    if (testing::Test::HasFailure()) fmt::print("{}", play->LastSteps());
}

}  // namespace
}  // namespace sorel
