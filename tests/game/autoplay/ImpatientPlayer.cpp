// He plays sensibly. But whenever something closes, another process takes his place for a moment and goes on pressing.
// It must have spent and started no more than he has, who waits for as long.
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
#include "game/state/data/Consumables.h"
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

// What presses can have cost. A window that they only open is left again; meanwhile the island rests, so less is earned
// than by who waits. Food is also eaten, but what a trip takes of it shows as a departure.
struct Costs {
    static constexpr const char* NAMES[] = {"wood", "medals", "money", "items", "departures", "answers"};
    using Amounts = std::array<int64_t, std::size(NAMES)>;
    using Purses = std::array<int64_t, std::size(NAMES) - 2>;

    Costs() {
        Watch();
        amounts = {};
    }

    void Watch() {
        int64_t items = 0;
        for (const Consumables& item : World().consList_) items += item.GetNum();
        const Purses left = {Me().GetResearchPoint(Player::WOOD), Me().GetGoldPoint(), Me().GetMoney(), items};
        for (size_t i = 0; i < left.size(); i++) amounts[i] += std::max<int64_t>(purses[i] - left[i], 0);
        purses = left;
        const int before = std::exchange(state, Me().state_);
        if (before == Player::STATE_NORMAL && state != before) amounts[left.size()]++;
        if (question && question->result_ != SubForm::RESULT_NONE) amounts.back()++;
        question = TopScreen();
        if (question && question->selectButtons_.Length() < 2) question = nullptr;
    }

    Amounts amounts{};
    Purses purses{};
    int state = 0;
    Ref<SubForm> question;
};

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
        if (costs_) return costs_->Watch();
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
        costs_.emplace();
        const Guard end([this] { costs_.reset(); });
        host::Input::GetInstance().KeyUp(HostKey::RETURN);  // in a battle it is held
        const std::string closed = top_->ToString();
        const Costs::Amounts pressed = AskOther([this] { return GoOn(true); }), waited = GoOn(false);
        hands_.diary.tally.done++;
        for (size_t i = 0; i < pressed.size(); i++) {
            if (pressed[i] <= waited[i]) continue;
            throw Failure(fmt::format("After {}, presses too many have cost {} {} and not {}.",
                                      closed.substr(0, closed.find('\n')), pressed[i], Costs::NAMES[i], waited[i]));
        }
    }

    // In a copy of this process, which ends with it.
    Costs::Amounts AskOther(const std::function<Costs::Amounts()>& ask) {
        const int64_t frames = hands_.diary.frames;
        int ends[2];
        if (pipe(ends) != 0) throw IOException("There is no pipe.");
        std::fflush(nullptr);
        const pid_t other = fork();
        if (other == 0) {
            const Costs::Amounts answer = ask();
            _exit(write(ends[1], answer.data(), sizeof answer) == sizeof answer ? EXIT_SUCCESS : EXIT_FAILURE);
        }
        close(ends[1]);
        Costs::Amounts answer{};
        const bool isWhole = read(ends[0], answer.data(), sizeof answer) == sizeof answer;
        close(ends[0]);
        int status = -1;
        waitpid(other, &status, 0);
        if (!isWhole || !IsSoundEnd(status)) throw Failure("Presses too many are a failure, as told above.");
        hands_.diary.frames = frames;
        return answer;
    }

    Costs::Amounts GoOn(bool presses) {
        if (isRead_) PassTime(presses ? HostKey::RETURN : HostKey::NONE);
        PassTime(presses ? HostKey::ESCAPE : HostKey::NONE);
        hands_.Wait(FRAMES_AFTERWARDS);
        return costs_->amounts;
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
    bool isAsked_ = false;
    std::optional<Costs> costs_;  // while he tries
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
