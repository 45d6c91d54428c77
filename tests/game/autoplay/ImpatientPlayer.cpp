// He plays sensibly. But whenever something closes, another process takes his place for a moment and goes on pressing.
// It must come to the same screen as he does, who waits for as long.
#include <sys/wait.h>
#include <unistd.h>

#include "core/Guard.h"
#include "game/autoplay/PlainPlayer.h"
#include "game/autoplay/SavedGames.h"
#include "game/autoplay/Screens.h"
#include "game/autoplay/Starts.h"
#include "game/autoplay/Trials.h"
#include "game/battle/BattleForm.h"
#include "game/ids/SoftKeys.h"
#include "host/dialogs/Dialogs.h"
#include "host/input/HostKey.h"
#include "host/input/Input.h"
#include "host/java/JavaTable.h"

namespace sorel::game::play {
namespace {

using host::HostKey;

constexpr int FRAMES_OF_A_GAME = 6000;
constexpr int PRESSES = 3, FRAMES_BETWEEN = 6;  // 0.3 seconds
constexpr int FRAMES_TO_SETTLE = 2;             // then a screen shows its own soft keys
constexpr int FRAMES_AFTERWARDS = 12;

struct Enough {};

// As a player can see: it is read to its end, since there is no way back out of it. The newspaper and a save have one.
bool OnlyTells() {
    if (TopType() == SubForm::TYPE_NEWS || TopType() == SubForm::TYPE_SAVE) return true;
    return TopScreen() && TopType() != SubForm::TYPE_DIALOG &&
           AppData::canvas_->GetSoftLabelR() != AppData::softLabels_[SOFT_MODORU];
}

bool IsReadWithSelect() { return OnlyTells() || TopType() == SubForm::TYPE_DIALOG || Top() == World().frmBattle_; }

// Elsewhere back leads on to where one came from.
bool IsOnBareIsland() { return IsOnIsland() && IslandScreen().state_ == GameForm::STATE_MAIN; }

// What a press can have opened or spent.
std::string DescribeOutcome() {
    const std::string form = Top()->ToString();
    return fmt::format("{} with {} food, {} wood, {} medals and {} money", form.substr(0, form.find_first_of(",\n")),
                       Me().GetResearchPoint(Player::FOOD), Me().GetResearchPoint(Player::WOOD), Me().GetGoldPoint(),
                       Me().GetMoney());
}

class ImpatientPlayer {
public:
    explicit ImpatientPlayer(Hands& hands) : hands_(hands) {
        host::JavaTable::Set("varnu.android.plugin.Utility#showDialog", [this](const host::JavaArguments&) {
            isAsked_ = true;
            return host::JavaValue(int{host::Dialogs::NO});
        });
    }

    void Play() {
        AwaitTitle(hands_);
        World().LoadGame(0, false);
        ShowLoadedGame(hands_);
        end_ = hands_.diary.frames + FRAMES_OF_A_GAME;
        hands_.sitting.afterFrame = [this] { AfterFrame(); };
        const Guard unhook([this] { hands_.sitting.afterFrame = nullptr; });
        try {
            for (ReturnToIsland(hands_);; ReturnToIsland(hands_)) {
                if (!RunErrands(hands_)) hands_.Wait();
            }
        } catch (const Enough&) {
        }
    }

private:
    void AfterFrame() {
        if (isAsked_) throw Failure("It asks whether to quit.");
        if (isTrying_) return;
        if (hands_.diary.frames > end_) throw Enough();
        if (Top() == top_) {
            if (++framesOnTop_ == FRAMES_TO_SETTLE) isRead_ = IsReadWithSelect();
            return;
        }
        if (top_ && !top_->CheckUsable() && (isRead_ || IsOnBareIsland())) TryPressing();
        top_ = Top();
        framesOnTop_ = 0;
        isRead_ = false;
    }

    void TryPressing() {
        isTrying_ = true;
        const Guard end([this] { isTrying_ = false; });
        host::Input::GetInstance().KeyUp(HostKey::RETURN);  // in a battle it is held
        const std::string closed = top_->ToString();
        const std::string pressed = AskOther([this] { return GoOn(true); });
        const std::string waited = GoOn(false);
        hands_.diary.tally.done++;
        if (pressed == waited) return;
        throw Failure(fmt::format("After {}, presses too many have led to\n  {} and not to\n  {}.",
                                  closed.substr(0, closed.find('\n')), pressed, waited));
    }

    // In a copy of this process, which ends with it.
    std::string AskOther(const std::function<std::string()>& ask) {
        const int64_t frames = hands_.diary.frames;
        int ends[2];
        if (pipe(ends) != 0) throw IOException("There is no pipe.");
        std::fflush(nullptr);
        const pid_t other = fork();
        if (other == 0) {
            const std::string answer = ask();
            _exit(write(ends[1], answer.data(), answer.size()) > 0 ? EXIT_SUCCESS : EXIT_FAILURE);
        }
        close(ends[1]);
        std::string answer(1000, '\0');
        answer.resize(std::max<ssize_t>(read(ends[0], answer.data(), answer.size()), 0));
        close(ends[0]);
        int status = -1;
        waitpid(other, &status, 0);
        if (!IsSoundEnd(status)) throw Failure("Presses too many are a failure, as told above.");
        hands_.diary.frames = frames;
        return answer;
    }

    std::string GoOn(bool presses) {
        if (isRead_) PassTime(presses ? HostKey::RETURN : HostKey::NONE);
        PassTime(presses ? HostKey::ESCAPE : HostKey::NONE);
        hands_.Wait(FRAMES_AFTERWARDS);
        return DescribeOutcome();
    }

    // Until another message comes, which a press would only read.
    void PassTime(int key) {
        for (int i = 0; i < PRESSES; i++) {
            hands_.Wait(FRAMES_BETWEEN - FRAMES_TO_SETTLE);
            for (Ref<FormBase> top; top != Top();) {
                top = Top();
                hands_.Wait(FRAMES_TO_SETTLE);
            }
            if (OnlyTells()) return;
            if (key == HostKey::NONE) continue;
            hands_.sitting.Note(fmt::format("key {} too often", key));
            host::Input::GetInstance().KeyDown(key);
            host::Input::GetInstance().KeyUp(key);
        }
    }

    Hands& hands_;
    bool isAsked_ = false, isTrying_ = false;
    int64_t end_ = 0;
    Ref<FormBase> top_;
    int framesOnTop_ = 0;
    bool isRead_ = false;  // it is closed by the select key
};

}  // namespace

bool PlayImpatiently(const Options& options, Diary& diary) {
    const std::vector<std::string> games = ListSavedGames(options.from);
    const size_t count = std::min<size_t>(options.impatient, games.size());
    for (size_t i = 0; i < count; i++) {
        const std::string& game = games[(2 * i + 1) * games.size() / (2 * count)];
        if (options.verbose) fmt::print("From {}\n", game);
        PutOnDevice(game);
        diary.game = {};
        if (!RunOneStart(options, diary, [&](Hands& hands) { ImpatientPlayer(hands).Play(); })) return false;
    }
    fmt::print("Presses too many did nothing when {} windows and battles had closed, in {} games.\n", diary.tally.done,
               count);
    return true;
}

}  // namespace sorel::game::play
