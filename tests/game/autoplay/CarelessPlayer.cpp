// He plays sensibly for a moment, which gets him deep into screens, runs and battles, and there he begins to fidget.
#include <GLES3/gl3.h>
#include <fmt/ranges.h>
#include <malloc.h>

#include <numbers>

#include "core/Guard.h"
#include "game/autoplay/Errands.h"
#include "game/autoplay/Fidget.h"
#include "game/autoplay/Pointing.h"
#include "game/autoplay/SavedGames.h"
#include "game/autoplay/Screens.h"
#include "game/autoplay/Starts.h"
#include "game/autoplay/Title.h"
#include "game/autoplay/Trials.h"
#include "host/Files.h"
#include "host/dialogs/TextEntry.h"

namespace sorel::game::play {
namespace {

constexpr int STARTS_PER_NEW_DEVICE = 6, STARTS_PER_JAPANESE = 4;
constexpr int MOST_FRAMES_OF_SENSE = 1200, MOST_FRAMES_OF_FIDGETING = 400;
constexpr size_t MOST_GROWTH_MB = 16;  // once the caches hold what he has seen
constexpr size_t MONTHS_OF_FILLING = 12;

struct Distracted {};

size_t HeapInUse() {
    glFinish();  // a software driver piles up its work while no picture is shown
    const struct mallinfo2 heap = mallinfo2();
    return heap.uordblks + heap.hblkhd;
}

// As on a device where an earlier game has bought them.
void GrantPermits() {
    for (const int permit : {Player::FLAG_AUTO_BATTLE_OK, Player::FLAG_HIGH_SPEED}) Me().EventFlagOn(permit);
}

// Only these battles go on behind the island's screens, and get into saved games.
bool LeaveBattlesToParty(Hands& hands) {
    if (!Has(Player::FLAG_AUTO_BATTLE_OK) || Me().autoBattleMode_ == YES) return false;
    OpenScreen(hands, SubForm::MAIN_MENU_ENEMY, SubForm::MENU_OPERATIONS, SubForm::TYPE_OPERATIONS);
    return true;
}

class CarelessPlayer {
public:
    explicit CarelessPlayer(Hands& hands)
        : hands_(hands), fidget_(hands, hands.sitting.options.seed * 1000 + hands.diary.starts) {}

    void Play(int64_t seconds) {
        hands_.sitting.afterFrame = [this] { AfterFrame(); };
        const Guard unhook([this] { hands_.sitting.afterFrame = nullptr; });
        if (fidget_.OneIn(4)) {
            while (!HasGame() && !hands_.sitting.HasEnded()) fidget_.For(MOST_FRAMES_OF_FIDGETING);
        } else {
            EnterGame(hands_);
        }
        if (HasGame() && fidget_.OneIn(2)) GrantPermits();
        while (played_ < seconds && !hands_.sitting.HasEnded()) {
            if (played_ < TIME_WEEK && fidget_.OneIn(10)) fidget_.ResizeWindow();
            PlaySensibly(1 + fidget_.Below(fidget_.OneIn(2) ? MOST_FRAMES_OF_SENSE : MOST_FRAMES_OF_SENSE / 20));
            fidget_.For(1 + fidget_.Below(fidget_.OneIn(2) ? MOST_FRAMES_OF_FIDGETING : MOST_FRAMES_OF_FIDGETING / 20));
            LookAtMemory();
        }
        hands_.sitting.Tell(fmt::format("== the heap, in MB by month: {}", heap_));
    }

private:
    void AfterFrame() {
        const int64_t now = HasGame() ? Seconds() : -1;
        if (const int64_t before = std::exchange(lastSeconds_, now); before != -1 && now > before) {
            played_ += now - before;
            hands_.diary.tally.secondsPlayed += now - before;
        }
        if (framesOfSense_ > 0 && (--framesOfSense_ == 0 || hands_.sitting.HasEnded())) throw Distracted();
    }

    // Builds, removes and moves what happens to lie there. Time stands still meanwhile, and with it all that each of
    // its steps puts right.
    void Rearrange() {
        OpenMainMenu(hands_, SubForm::MAIN_MENU_BUILD);
        const Ref<SubForm> list = Await(hands_, SubForm::TYPE_BUILD);
        for (int right = fidget_.Below(24); right > 0; right--) hands_.Press(Keys::Right);
        for (int down = fidget_.Below(6); down > 0; down--) hands_.Press(Keys::Down);
        PressUntil(hands_, list, Keys::Select, [] { return IslandScreen().IsBuildState(); });
        const auto& cells = Me().GetCurrentMap()->AllChips();
        for (int plots = 1 + fidget_.Below(8); plots > 0 && IslandScreen().IsBuildState(); plots--) {
            PointAt(hands_, *cells[fidget_.Below(cells.Length())]);
            for (int presses = 1 + fidget_.Below(3); presses > 0; presses--) hands_.Press(Keys::Select);
            fidget_.For(fidget_.Below(20));
        }
    }

    void PlaySensibly(int frames) {
        static constexpr bool (*ERRANDS[])(Hands&) = {SpendMedals, CareForParty, SpendMoney,         SpendWood,
                                                      Explore,     Explore,      LeaveBattlesToParty};
        if (host::TextEntry::IsOpen()) return;
        framesOfSense_ = frames;
        const Guard end([this] { framesOfSense_ = 0; });
        try {
            for (ReturnToIsland(hands_);; ReturnToIsland(hands_)) {
                if (fidget_.OneIn(6)) Rearrange();
                if (ERRANDS[fidget_.Below(std::size(ERRANDS))](hands_) && fidget_.OneIn(3)) return;
                for (int i = fidget_.Below(100); i >= 0 && IsOnIsland(); i--) hands_.Wait();
            }
        } catch (const Distracted&) {
        } catch (const Interrupted&) {
        } catch (const Exception& confusion) {
            // Not the game's, which come as a Failure: the errands don't expect the places where fidgeting leads.
            hands_.sitting.Tell(fmt::format("confused: {}", confusion.what()));
        }
    }

    // The lowest of each month, since pictures come and go.
    void LookAtMemory() {
        const size_t month = static_cast<size_t>(played_ / TIME_WEEK), megabytes = HeapInUse() >> 20;
        heap_.resize(month + 1, megabytes);
        heap_[month] = std::min(heap_[month], megabytes);
        if (month > 2 && heap_[month - 1] > heap_[std::min(month / 2, MONTHS_OF_FILLING)] + MOST_GROWTH_MB) {
            throw Failure(fmt::format("The heap grows, in MB by month: {}", heap_));
        }
    }

    Hands& hands_;
    Fidget fidget_;
    int framesOfSense_ = 0;
    int64_t played_ = 0, lastSeconds_ = -1;
    std::vector<size_t> heap_;
};

}  // namespace

bool PlayCarelessly(const Options& options, Diary& diary) {
    const std::vector<std::string> games = ListSavedGames(options.from);
    const int64_t seconds = int64_t{options.months} * TIME_WEEK;
    while (diary.tally.secondsPlayed < seconds) {
        diary.game = {};
        // Steps of the golden ratio spread evenly, however many there will be.
        const double place = std::fmod((options.seed * 100 + diary.starts) * std::numbers::phi, 1);
        const std::string& game = games[static_cast<size_t>(place * static_cast<double>(games.size()))];
        if (options.verbose) fmt::print("From {}\n", game);
        PutOnDevice(game);
        if (diary.starts % STARTS_PER_NEW_DEVICE == 1) host::Files::Delete("data");
        host::Files::Delete("preferences");  // they would keep the language
        setenv("LC_ALL", diary.starts % STARTS_PER_JAPANESE == 2 ? "ja_JP.UTF-8" : "en_US.UTF-8", 1);
        // One long sitting for the memory, then a month from each of many games.
        const int64_t sitting = diary.starts == 0 ? seconds / 4 : int64_t{TIME_WEEK};
        if (!RunOneStart(options, diary, [&](Hands& hands) { CarelessPlayer(hands).Play(sitting); })) return false;
    }
    fmt::print("{} months played carelessly, in {} starts and {} frames; {} kinds of screen met.\n", options.months,
               diary.starts, diary.frames, diary.screensMet.count());
    return true;
}

}  // namespace sorel::game::play
