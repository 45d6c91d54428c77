// The report at the end of an exploration: it books the clear, opens the caskets, and pays when it is closed.
#include "base/math/Graph.h"
#include "game/ids/Events.h"
#include "game/ids/SoftKeys.h"
#include "game/ids/Sounds.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Research.h"
#include "game/state/events/FixEvent.h"
#include "game/state/lib/Sparkle.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/exploration/SearchReport.h"

namespace sorel::game {

namespace {

using Report = SearchReport;

// In window coordinates. DrawScene clips the picture at 18 + 178 = 196, so the walker starts
// beyond its right edge.
constexpr int WALKER_START = 206;
// Has to equal the step of 20 between caskets in DrawProcession, or the next casket would not stop
// where the last one stood.
constexpr int CASKET_PITCH = 20;
constexpr int RESEARCH_BALLOON = 2;

// One for each fifth of the island's achievement that the gain lands on for the first time.
int ClaimMedals(Island& island, int gain) {
    constexpr int FIFTH = 20;
    int medals = 0;
    // Goes point by point, so that a large gain skips no fifth on its way. With a maximum of 50, a
    // score of 8 and a gain of 13, the scores 10 and 20 give 20 and 40 percent, which are places 0
    // and 1 and two medals.
    for (int point = 0; point <= gain; point++) {
        const int percent = Div((island.achieveNow_ + point) * 100, island.achieveMax_);
        const int place = percent / FIFTH - 1;
        // Zero percent passes the first test and gives place -1, so the length check is needed
        // below as well as above.
        if (percent % FIFTH != 0 || !AppData::CheckLength(island.getGold_, place)) continue;
        // The mark is set in the same step as it is read, so a percentage that several points
        // share, or a later run, earns nothing more.
        if (std::exchange(island.getGold_[place], YES) == NO) medals++;
    }
    return medals;
}

// True when that many updates have passed, or at once while the player is in a hurry. The counter then begins anew.
bool HasWaited(Report& report, int updates) {
    // The counter rises before the test: with 16 updates the drawing sees 0 to 15, and the
    // sixteenth call gives true.
    if (++report.counter < updates && !report.form.IsHurried()) return false;
    report.counter = 0;
    return true;
}

// Sets the position outright, since a hurried player may have cut the walk short. The cleared
// counter and rows are what the next steps start from.
void StopAtCenter(Report& report) {
    report.counter = report.rows = report.form.frame_ = 0;
    report.form.charPos_ = Report::CENTER_X;
}

// Without caskets the phase is left as it is. After the last casket it stays at CASKET_SHUT, and
// STEP_ACHIEVE begins with whatever phase it finds.
void BeginCaskets(Report& report) {
    const bool any = !report.player.reserveCasket_.IsEmpty();
    report.step = any ? Report::STEP_CASKET_CHECK : Report::STEP_AREA_CHECK;
    if (any) report.phase = Report::CASKET_PAUSE;
}

// The walker comes in while first the bars and then their texts appear. True after the last row.
bool OpenRows(Report& report, int rowsBefore) {
    SubForm& form = report.form;
    form.charPos_ =
        Graph::Easing(WALKER_START, Report::CENTER_X, 2 * Report::ROWS * Report::ROW_FRAMES, ++form.frame_, 0);
    if (!HasWaited(report, Report::ROW_FRAMES + 1)) return false;
    // A row lasts ROW_FRAMES + 1 updates but is worth only ROW_FRAMES of the walk. Setting the
    // frame anew drops the extra one, and after a hurried row it takes the walker on to where he
    // would have been.
    form.frame_ = Report::ROW_FRAMES * (rowsBefore + report.rows);
    return ++report.rows > Report::ROWS;
}

// The sound plays only on the first update, while the counter is still 0. Hurrying has no effect
// here; with a sparkle of 30 the step ends on update 71.
void CelebratePerfect(Report& report) {
    if (report.counter == 0) report.apdat.PlaySe(RESSND_SE_PERFECT);
    if (++report.counter <= GetSparkleLength() + 40) return;
    StopAtCenter(report);
    BeginCaskets(report);
}

void BeginPhase(Report& report, int phase) {
    report.phase = phase;
    report.counter = report.form.frame_ = 0;
}

// True when the walker has gone that far.
bool WalkOn(Report& report, int from, int distance, int updates) {
    // A hurried walk jumps past its last update, so it ends in this very call.
    report.counter = report.form.IsHurried() ? updates + 1 : report.counter + 1;
    report.form.frame_++;
    report.form.charPos_ = Graph::Easing(from, from - distance, updates, report.counter, 0);
    return report.counter > updates;
}

// Until the first casket stands in the middle.
void PullInCaskets(Report& report) {
    // The first casket is drawn GetTowLength() to the right of the walker. When he has gone that
    // far left from the centre, it stands exactly there.
    if (WalkOn(report, Report::CENTER_X, report.GetTowLength(), 10)) BeginPhase(report, Report::CASKET_SHUT);
}

void ShowContents(Report& report) {
    // Hurrying skips the sparkle but not the last few updates, so the player still gets a glimpse
    // of the contents.
    report.counter = std::max(report.counter + 1, report.form.IsHurried() ? GetSparkleLength() : 0);
    if (report.counter <= GetSparkleLength() + 5) return;
    const Array<int>& contents = report.player.reserveCasket_[report.casket].contents;
    FixEvent& labFound = report.apdat.eventList_[EV_RESEARCH_HOUSE_OK];
    // The kind is tested before the value is used as an index into chipModel_, because for other
    // kinds it may be a sum of money or a place in another list. CheckEvent keeps the event from
    // being run again.
    if (!labFound.CheckEvent() && contents[Course::INFO_KIND] == Course::GET_EVENT_TYPE_BUILD &&
        report.apdat.chipModel_[contents[Course::INFO_VALUE]].CheckType(ChipModel::TYPE_RESEARCH)) {
        labFound.ExeEvent();
    }
    // WalkOn eases from a fixed start while it overwrites charPos_, so the start has to be kept
    // apart.
    report.walkerStart = report.form.charPos_;
    BeginPhase(report, Report::CASKET_NEXT);
}

void PullNextCasket(Report& report) {
    if (!WalkOn(report, report.walkerStart, CASKET_PITCH, 5)) return;
    BeginPhase(report, Report::CASKET_SHUT);
    // After the last casket the index equals the size. The step changes in the same update, so
    // neither OpenCaskets nor the drawing uses that index.
    if (++report.casket >= report.player.reserveCasket_.Size()) report.step = Report::STEP_AREA_CHECK;
}

// The pause and the pull-in happen once; then each casket goes through shut, open and next.
// HasWaited and BeginPhase leave the counter at 0, which the following phase relies on.
void OpenCaskets(Report& report) {
    switch (report.phase) {
        case Report::CASKET_PAUSE:
            if (HasWaited(report, 11)) report.phase = Report::CASKET_PULL_IN;
            return;
        case Report::CASKET_PULL_IN:
            return PullInCaskets(report);
        case Report::CASKET_SHUT:
            if (!HasWaited(report, 2)) return;
            report.phase = Report::CASKET_OPEN;
            report.apdat.PlaySe(RESSND_SE_KIRAN);
            // From here on DrawProcession shows this casket open, also in the later steps.
            report.form.list1_[report.casket] = Report::OPENED;
            return;
        case Report::CASKET_OPEN:
            return ShowContents(report);
        default:
            return PullNextCasket(report);
    }
}

// True when the island has its gain.
bool CountUpAchievement(Report& report) {
    Island& island = report.island;
    // Ends the step at once for an island that is full, whether it came so or the count has just
    // filled it.
    if (island.achieveNow_ >= island.achieveMax_) return true;
    report.counter++;
    if (report.phase == Report::ACHIEVE_MEDALS) return report.counter > GetSparkleLength();
    // Counts from the score kept by InitSearchEnd, as achieveNow_ itself changes with every
    // update. From 90 with a gain of 20 the goal is 110, but a maximum of 100 holds the score
    // there.
    const int goal = report.achieveBefore + report.form.achievePoint_;
    island.achieveNow_ = std::min(
        island.achieveMax_, Graph::Easing(report.achieveBefore, goal, Report::COUNT_UP_FRAMES, report.counter, 0));
    if (report.counter > Report::COUNT_UP_FRAMES) {
        report.phase = Report::ACHIEVE_MEDALS;
        report.counter = 0;
    }
    return false;
}

void HandOut(Report& report, const Array<int>& contents) {
    AppData& apdat = report.apdat;
    // The meaning hangs on the kind: the purse for points, the sum for money, and otherwise an
    // index into the list of that kind.
    const int value = contents[Course::INFO_VALUE];
    switch (contents[Course::INFO_KIND]) {
        case Course::GET_EVENT_TYPE_POINT:
            return report.player.AddResearchPoint(Player::RESEARCH_ADD_OTHER, value, contents[Course::INFO_AMOUNT]);
        case Course::GET_EVENT_TYPE_ITEM:
            return apdat.consList_[value].Add(1);
        case Course::GET_EVENT_TYPE_EQUIP:
            return apdat.equipList_[value].Add(1);
        case Course::GET_EVENT_TYPE_BUILD: {
            ChipModel& model = apdat.chipModel_[value];
            // Looks at find_ before the model is added, so the message comes only for a building
            // not found before.
            if (model.find_ == NO) report.form.Push(SubForm::CreateFindChip(model.findEvMsg_, value));
            return model.Add(1);
        }
        case Course::GET_EVENT_TYPE_MONEY:
            return report.player.AddMoney(Player::MONEY_TYPE_OTHER, value);
        case Course::GET_EVENT_TYPE_RESEARCH:
            apdat.researchList_[value].find_ = YES;
            if (value == RESEARCH_BALLOON) apdat.eventList_[EV_GET_BALLOON_RESEARCH].ExeEvent();
            return;
        default:
            return;
    }
}

// Nothing from the caskets or medals is paid before this. The caskets must be handed out before
// they are removed, and the island's events start after its score has been counted up.
void PayAndClose(Report& report) {
    Player& player = report.player;
    player.AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::GOLD, report.form.getGoldNum_);
    for (const Player::Casket& casket : player.reserveCasket_) HandOut(report, casket.contents);
    player.RemoveReserveCasket();
    player.ResetSearch();
    report.island.StartAchieveEvent();
    report.island.StartFrontierEvent(false);
    report.form.Pop();
}

void WaitForKey(Report& report) {
    SubForm& form = report.form;
    const bool hasCaskets = !report.player.reserveCasket_.IsEmpty();
    form.SetSoftLabel(hasCaskets ? SOFT_SYOUSAI : SOFT_NONE, SOFT_MODORU);
    // Keeps the arrow in DrawSearchEnd blinking while the report waits.
    SubForm::Count(form.frame_);
    if (hasCaskets && AppData::IsPushSoftLabel(SOFT_SYOUSAI)) {
        form.Push(MakeRef<SubForm>(SubForm::TYPE_SHOW_RESERVE_CASKET));
    } else if (form.IsDecide() || form.IsBack()) {
        PayAndClose(report);
    }
}

// Ties the form type to the three functions that set up, update and draw the report.
const SubScreen SEARCH_END({SubForm::TYPE_SEARCH_END}, &SubForm::InitSearchEnd, &SubForm::ProSearchEnd,
                           &SubForm::DrawSearchEnd);

}  // namespace

void SubForm::InitSearchEnd() {
    Report report{*this};
    SearchCourse& run = *endCourse_;
    // An imperfect run leaves an earlier perfect mark alone. perfectFirstGet_ is set only when the
    // mark is new, and gives the badge its own step.
    if (report.area.perfect_ == NO && run.perfect_ == YES) report.area.perfect_ = perfectFirstGet_ = YES;
    // Must come before the points are turned into the island's gain below, or the bonus for a
    // first clear would be lost.
    if (report.course.clearNum_++ == 0) run.AddAchievePoint(Island::COL_COURSE_CLEAR);
    achievePoint_ = report.island.GetAchievePoint(run.achievePoint_);
    run.achievePoint_.Clear();
    charPos_ = WALKER_START;
    list1_ = Array<int>(report.player.reserveCasket_.Size(), Report::SHUT);
    // Needs the score from before the count, since it walks up from achieveNow_. The fifths are
    // marked here, though PayAndClose pays the medals.
    getGoldNum_ = ClaimMedals(report.island, achievePoint_);
    text_ = report.island.GetClearInfoStr();
    report.achieveBefore = report.island.achieveNow_;
    apdat_->PlayBgm(RESSND_NONE);
    apdat_->PlayBgm(RESSND_BGM_TITLE_USHIRO);
    InitBackdrop();
}

// One step at a time: ribbon, window, bars, texts, a first perfect clear, caskets, a pause, the
// island's gain, and the wait for a key. The report is built anew for each update and each
// drawing, so what must last has to live in the form.
bool SubForm::ProSearchEnd() {
    // One more than the 15 frames the drawing gives the window to open, so the counter reaches 15
    // and the full window with its title is seen.
    constexpr int OPENING_UPDATES = 16;
    formMan_->DrawAllForms();
    Report report{*this};
    if (report.step != Report::STEP_END) SetSoftlabel();
    switch (report.step) {
        case Report::STEP_END_TITLE:
            if (HasWaited(report, OPENING_UPDATES)) report.step = Report::STEP_WINDOW_OPEN;
            break;
        case Report::STEP_WINDOW_OPEN:
            if (!HasWaited(report, OPENING_UPDATES)) break;
            report.step = Report::STEP_BAR_OPEN;
            report.rows = 1;
            break;
        case Report::STEP_BAR_OPEN:
            if (!OpenRows(report, 0)) break;
            report.step = Report::STEP_STR_OPEN;
            report.rows = 1;
            break;
        case Report::STEP_STR_OPEN:
            // The bars took the first half of the walk; passing ROWS lets the texts carry on from
            // there.
            if (!OpenRows(report, Report::ROWS)) break;
            StopAtCenter(report);
            report.step = Report::STEP_FIRST_PERFECT;
            // Overrides the step just set when there is no new perfect clear to celebrate.
            if (perfectFirstGet_ == NO) BeginCaskets(report);
            break;
        case Report::STEP_FIRST_PERFECT:
            CelebratePerfect(report);
            break;
        case Report::STEP_CASKET_CHECK:
            OpenCaskets(report);
            break;
        case Report::STEP_AREA_CHECK:  // a pause, which is the shorter the more caskets there were
            // Without caskets the rows start at 0 and this takes ROWS + 1 waits. The increment
            // needs STEP_ACHIEVE to follow directly in the enum.
            if (HasWaited(report, Report::ROW_FRAMES + 1) && ++report.rows > Report::ROWS) report.step++;
            break;
        case Report::STEP_ACHIEVE:
            if (!CountUpAchievement(report)) break;
            report.step = Report::STEP_END;
            view_->ForgetTouches();  // letting go of a button that has hurried is no click
            break;
        default:
            WaitForKey(report);
    }
    return true;
}

}  // namespace sorel::game
