// Choosing how to explore an area: its questions, and the departure with its price.
#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/Events.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Island.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/exploration/AreaSelect.h"

namespace sorel::game {

namespace {

enum { QUESTION_OTHER, QUESTION_SUSPEND, QUESTION_RESUME };  // mode_ of the dialog
// These are the places of the answers in the button text that AskToLeave builds, so the order
// there has to match.
enum { ANSWER_RESUME, ANSWER_BEGIN_AGAIN };

// The question is kept in the dialog's mode_, by which TakeAnswer later tells what a result
// belongs to.
void Ask(AreaSelect& screen, int question, const std::string& text, const char* buttons, int preselected) {
    const Ref<SubForm> dialog = SubForm::MakeDialog(text, buttons, preselected);
    dialog->mode_ = question;
    screen.form.PushDialog(dialog);
}

// A single course needs no choice and goes straight to STEP_GO. Setting the course to 0 also
// replaces a RESUME left from before.
void ChooseCourse(AreaSelect& screen) {
    screen.course = 0;
    screen.step = AreaSelect::STEP_GO;
    if (screen.courses.Size() > 1) screen.step = AreaSelect::STEP_COURSE;
}

// True when the answer has led on.
bool TakeAnswer(AreaSelect& screen, const SubForm& dialog) {
    // Another kind of window is no answer, and StepMain then goes on to the keys in the same
    // update.
    if (dialog.type_ != SubForm::TYPE_DIALOG) return false;
    if (dialog.mode_ == QUESTION_RESUME && dialog.result_ == ANSWER_BEGIN_AGAIN) {
        ChooseCourse(screen);
    } else if (dialog.mode_ == QUESTION_RESUME && dialog.result_ == ANSWER_RESUME) {
        // RESUME is no place in courses, so the course has to be read through GetChosenCourse from
        // here on.
        screen.course = AreaSelect::RESUME;
        screen.step = AreaSelect::STEP_GO;
    } else if (dialog.mode_ == QUESTION_SUSPEND && dialog.result_ != SubForm::RESULT_NONE) {
        // After a "no" the party explores on, or whoever only presses select would be asked for ever.
        if (dialog.result_ == SubForm::RESULT_YES) screen.player.searchCourse_->AddCommandSuspend();
        screen.form.Pop();
    } else {
        return false;
    }
    return true;
}

void AskToSuspend(AreaSelect& screen) {
    const Player& player = screen.player;
    if (player.state_ == Player::STATE_GOING) {  // there is only something to read
        screen.form.Pop();
        return;
    }
    const std::string text = player.IsCharSearchMap()
                                 ? Language::LT("探検を中断し\n<0>に戻りますか", player.GetHomeIsland()->GetName())
                                 : "探検を中断しますか";
    // "No" is preselected, so pressing on without reading doesn't break off the exploration.
    Ask(screen, QUESTION_SUSPEND, text, SubForm::BUTTONSTR_HAI_IIE, SubForm::RESULT_NO);
}

void GoHomeOrEditParty(AreaSelect& screen) {
    if (screen.player.IsCharSearchMap()) {
        screen.form.Push(SubForm::CreateReturnHome(true));
        screen.form.Pop();
    } else {
        screen.form.PushDialog(SubForm::CreateBattleEdit(SubForm::BATTLE_EDIT_MODE_ALL));
    }
}

// The order decides what the player hears first: nobody able to lead, then too little food, and
// only then the questions about the way. With a cost of 30 and 18 food, 12 are missing and an
// exchange for those 12 is prepared; with exactly 30 nothing is missing and the check passes.
void AskToLeave(AreaSelect& screen) {
    const int missing = screen.area.GetDepartureCost() - screen.player.GetResearchPoint(Player::FOOD);
    if (!screen.player.HasLivingFrontLine()) {
        screen.apdat.eventList_[EV_AREA_SELECT_MAIN_ALL_DEAD].ExeEvent();
    } else if (missing > 0) {
        screen.apdat.eventList_[EV_AREA_SELECT_UNDER_COST].ExeEvent(Language::LT(Player::GetPointName(Player::FOOD)));
        screen.form.dialogExchangeMoney_ = screen.form.GetDialogExchangeMoney(missing, Player::FOOD);
        // There may be no exchange to offer, and then the event is all that happens.
        if (screen.form.dialogExchangeMoney_) screen.form.Push(screen.form.dialogExchangeMoney_);
    } else if (screen.IsSuspended()) {
        const std::string where = Language::LT("現在<0>%地点にいます", screen.player.searchCourse_->GetSearchRatio());
        screen.course = 0;
        // Translated, はじめから is the title's "New game".
        const char* const answers = SubForm::Jp() ? "つづきから\tはじめから" : "つづきから\t最初から";
        Ask(screen, QUESTION_RESUME, std::string(text::Trim(where)), answers, ANSWER_RESUME);
    } else {
        ChooseCourse(screen);
    }
}

bool StepMain(AreaSelect& screen) {
    SubForm& form = screen.form;
    if (const Ref<SubForm> dialog = form.TakeDialog(); dialog && TakeAnswer(screen, *dialog)) {
        // True after the question about suspending, which leaves the step at STEP_MAIN; false when
        // the answer has moved on to the courses or the departure.
        return screen.step == AreaSelect::STEP_MAIN;
    }
    if (form.IsBack()) return form.Pop();
    SubForm::Count(form.frame_);
    // The pages can be turned during an exploration as well, while the buttons below are then left
    // alone, as a decide has only one meaning.
    screen.page = SubForm::Wrap(screen.page + form.RepeatY(), AreaSelect::PAGE_END);
    // Left and right do the same with two buttons: 1 - 0 gives 1, and 1 - 1 gives 0.
    if (!screen.IsExploring() && form.RepeatX()) screen.button = AreaSelect::BUTTON_RIGHT - screen.button;
    if (!form.IsDecide()) return true;

    if (screen.IsExploring()) {
        AskToSuspend(screen);
    } else if (screen.button == AreaSelect::BUTTON_LEFT) {
        GoHomeOrEditParty(screen);
    } else {
        AskToLeave(screen);
    }
    return true;
}

bool StepCourse(AreaSelect& screen) {
    screen.course = SubForm::Wrap(screen.course + screen.form.RepeatY(), screen.courses.Size());
    if (screen.form.IsDecide()) screen.step = AreaSelect::STEP_GO;
    if (screen.form.IsBack()) screen.step = AreaSelect::STEP_MAIN;
    return true;
}

// The one place that understands RESUME, which as an index would lie outside courses. It stands
// for the course of the run that is kept in the player.
Ref<Course> GetChosenCourse(const AreaSelect& screen) {
    return screen.course == AreaSelect::RESUME ? screen.player.searchCourse_->course_ : screen.courses[screen.course];
}

// A suspended run that doesn't go on has to begin anew, and its caskets are lost.
void WarnOfLoss(AreaSelect& screen) {
    // This runs at least twice when there is something to lose. The first update asks and leaves
    // the step at STEP_GO; a later one finds the dialog here. Anything but a "yes" leads back to
    // STEP_MAIN.
    if (const Ref<SubForm> warning = screen.form.TakeDialog()) {
        screen.step = warning->result_ == SubForm::RESULT_YES ? AreaSelect::STEP_GO_FINAL : AreaSelect::STEP_MAIN;
        return;
    }
    const Ref<SearchCourse>& run = screen.player.searchCourse_;
    const int caskets = screen.player.reserveCasket_.Size();
    const bool isHere = screen.IsRunHere();  // there it was asked whether the way begins anew
    const bool losesCaskets = run && caskets > 0 && screen.course != AreaSelect::RESUME;
    // Say a run in another area stands at 40% and has events. Without caskets the question is
    // about the lost way; with 3 caskets it is about those instead. Beginning again in the same
    // area with 3 caskets asks only about them, and resuming there asks nothing.
    const bool losesWay = run && !isHere && run->HasEvents() && run->GetSearchRatio() > 0;
    if (!losesCaskets && !losesWay) {
        screen.step = AreaSelect::STEP_GO_FINAL;
        return;
    }
    if (!losesCaskets) {
        return Ask(screen, QUESTION_OTHER,
                   Language::LT("<0>は最初からになります\n出発しますか", run->course_->GetArea()->name_),
                   SubForm::BUTTONSTR_HAI_IIE, SubForm::RESULT_NO);
    }
    // The event names the other course and the number of caskets, two arguments parted by a tab.
    // In this same area the question alone is enough.
    if (!isHere) {
        screen.apdat.eventList_[EV_AREA_SELECT_SUSPEND_THROW_CASKET].ExeEvent(
            fmt::format("{}\t{}", Language::LT(run->course_->name_), caskets));
    }
    Ask(screen, QUESTION_OTHER, "宝箱を失いますが\n出発しますか", SubForm::BUTTONSTR_HAI_IIE, SubForm::RESULT_NO);
}

// Only a trip that has really begun is paid for.
bool Leave(AreaSelect& screen) {
    const Ref<Course> course = GetChosenCourse(screen);
    // The old run is reset before GoSearchArea starts the new one. A resumed run must skip this,
    // or there would be nothing left to go on with.
    if (screen.course != AreaSelect::RESUME) screen.player.ResetSearch();
    screen.player.GoSearchArea(*course);
    // The state after the call tells whether the party has set out. If not, no food is taken, the
    // area keeps its new_ mark and the window just closes.
    if (screen.player.state_ == Player::STATE_GOING) {
        // The price doesn't depend on the course, so resuming a run costs as much as beginning
        // one.
        screen.player.AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::FOOD, -screen.area.GetDepartureCost());
        screen.area.new_ = NO;
        // The course is named only in an area whose searchEnd_ is YES; otherwise the event gets an
        // empty name.
        screen.form.Push(SubForm::CreateDepartureEvent(screen.area.searchEnd_ == YES ? course->name_ : ""));
    }
    return screen.form.Pop();
}

const SubScreen AREA_SELECT({SubForm::TYPE_AREA_SELECT}, &SubForm::InitAreaSelect, &SubForm::ProAreaSelect,
                            &SubForm::DrawAreaSelect, {.spends = [](const SubForm& form) {
                                const bool setsOut = AppData::GetInstance().player_->state_ == Player::STATE_NORMAL;
                                // With fewer than two courses there is no STEP_COURSE in between,
                                // so a decide in the main step can already lead to the departure.
                                return setsOut && (form.processStep_ != AreaSelect::STEP_MAIN || form.ary1_.Size() < 2);
                            }});

}  // namespace

// The list is created even without an area, since ary1_ is read elsewhere. With no open course
// resEvent_ isn't loaded here, and ProAreaSelect closes a window that has none.
void SubForm::InitAreaSelect() {
    value2_ = AreaSelect::BUTTON_RIGHT;
    Vector<Ref<Course>>& courses = ary1_.New<Ref<Course>>();
    if (const Ptr<Area> area = chip_->GetArea()) courses = area->GetOpenCourse();
    if (courses.IsEmpty()) return;
    // Built only after the check for courses, because AreaSelect dereferences the area at once.
    const AreaSelect screen{*this};
    screen.title = fmt::format("{} Lv{}", LT(screen.area.name_), screen.area.lv_);
    try {
        resEvent_ = courses[0]->LoadResource();
    } catch (const std::exception& error) {
        // A strip that can't be loaded leaves resEvent_ as it was. If that is unset, CanShow fails
        // and the window closes instead of raising an error.
        Swallow(error, "The strip of " + courses[0]->name_);
    }
}

bool SubForm::ProAreaSelect() {
    // Has to come before the AreaSelect below, which needs an area to refer to.
    if (!AreaSelect::CanShow(*this)) return Pop();
    if (apdat_->eventList_[EV_FIRST_SELECT_AREA].ExeEvent()) return true;
    // Made anew at each update, yet nothing is lost: step, course, button and page are references
    // to fields of the form.
    AreaSelect screen{*this};
    // While the party is exploring another area, nothing can be chosen here. A merely suspended
    // run passes, and WarnOfLoss deals with it later.
    if (const Ref<SearchCourse>& run = screen.player.searchCourse_;
        run && !screen.IsRunHere() && screen.player.state_ != Player::STATE_NORMAL) {
        Push(LT("<0>を\n探検中です", run->course_->GetArea()->name_));
        return Pop();
    }
    SetSoftlabel();
    switch (screen.step) {
        case AreaSelect::STEP_MAIN:
            return StepMain(screen);
        case AreaSelect::STEP_COURSE:
            return StepCourse(screen);
        case AreaSelect::STEP_GO:
            // When nothing is at stake this only sets STEP_GO_FINAL, so Leave runs in the next
            // update at the earliest.
            WarnOfLoss(screen);
            return true;
        default:
            return Leave(screen);
    }
}

}  // namespace sorel::game
