// The lab: a project is chosen, and wood is paid into it. What is paid is its progress in each hour from then on.
#include "game/ids/SoftKeys.h"
#include "game/ids/Sounds.h"
#include "game/island/player/Player.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/research/ResearchParts.h"

namespace sorel::game {

namespace {

// Leads from the project list to a project's contents, on to the amount of wood, then through a
// short scene and back to the list. InitResearch collects the projects into ary1_, and
// processStep_ selects the handler that ProResearch calls. The handlers share select_ for the
// chosen project and value1_ for the wood to pay. Nothing is spent until Invest, which moves that
// amount from the player into the project's investPoint_.
constexpr int LEAST_WOOD = 1;

int WoodHeld(const SubForm& form) { return form.apdat_->player_->GetResearchPoint(Player::WOOD); }

void ProList(SubForm& form) {
    form.ScrollControl(Projects(form).Size(), RESEARCH_SHOW_MAX);
    if (form.IsDecide()) {
        // The list must be tested for emptiness first, because ChosenProject indexes it. A project
        // that cannot be started does not open.
        if (!Projects(form).IsEmpty() && CanStart(ChosenProject(form))) form.processStep_ = RESEARCH_STEP_CONTENTS;
    } else if (form.IsBack()) {
        // Goes over all projects, not just the listed ones, and clears new_ where newDelete_ was
        // set since InitResearch reset it.
        for (Research& research : form.apdat_->researchList_) {
            if (research.newDelete_ == YES) research.new_ = NO;
        }
        form.Pop();
    }
}

void ProContents(SubForm& form) {
    if (const int turn = form.RepeatX()) {
        // A finished project has no step to show.
        form.select_ = SubForm::FindNext(form.select_, turn, Projects(form).Size(),
                                         [&](int project) { return CanStart(*Projects(form)[project]); });
        // select_ was changed without ScrollControl, so the scroll position has to be brought into
        // line before the list is shown again.
        form.ScrollUpdate(Projects(form).Size(), RESEARCH_SHOW_MAX);
    }
    if (!form.IsDecide()) {
        if (form.IsBack()) form.processStep_ = RESEARCH_STEP_MAIN_SELECT;
    } else if (WoodHeld(form) < LEAST_WOOD) {
        // Turning the player away here also guarantees that ChangeAmount has a proper range, with
        // the wood held no smaller than LEAST_WOOD.
        form.Push(Language::LT("<0>がありません", Player::GetPointName(Player::WOOD)));
    } else {
        form.focus_ = RESEARCH_FOCUS_AMOUNT;
        WoodToInvest(form) = LEAST_WOOD;
        form.processStep_ = RESEARCH_STEP_NUM_INPUT;
    }
}

// The longer an arrow is held, the larger the steps.
void ChangeAmount(SubForm& form) {
    constexpr int ARROWS = Canvas::KEY_LEFT | Canvas::KEY_UP | Canvas::KEY_RIGHT | Canvas::KEY_DOWN;
    const int sideways = form.RepeatX();
    // Sideways wins when both axes report a move. The vertical value is negated, so a negative
    // RepeatY raises the amount.
    const int direction = sideways != 0 ? sideways : -form.RepeatY();
    if (direction != 0) {
        // pressTime_ counts repeats, not frames: up to 20 the step is 1, from 21 to 40 it is 5,
        // and beyond that 10.
        const int step = form.pressTime_ > 40 ? 10 : form.pressTime_ > 20 ? 5 : 1;
        // A large step stops at the limit instead of being refused: from 48 with 50 held, a step
        // of 5 gives 50.
        WoodToInvest(form) = AppData::Clamp(WoodToInvest(form) + direction * step, LEAST_WOOD, WoodHeld(form));
        form.pressTime_++;
    } else if (!form.canvas_->CheckKeyState(ARROWS)) {
        // Reset only when no arrow is down. Between two repeats the direction is 0 although the
        // key is still held, and resetting then would keep the step at 1.
        form.pressTime_ = 0;
    }
}

void Invest(SubForm& form) {
    // Adds to what was invested before; the line below takes the same amount from the player.
    ChosenProject(form).investPoint_ += WoodToInvest(form);
    form.apdat_->player_->AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::WOOD, -WoodToInvest(form));
    // Starts the scene from WAIT again, as the kept state still holds the end of the previous one.
    form.Kept<ResearchStart>() = {};
    form.processStep_ = RESEARCH_STEP_START;
}

void ProAmount(SubForm& form) {
    // Whoever goes back once more means it.
    if (const Ref<SubForm> question = form.TakeDialog(); question && question->result_ != SubForm::RESULT_NO) {
        // Any answer but no abandons the amount, and no wood has been paid at this point.
        form.processStep_ = RESEARCH_STEP_CONTENTS;
        return;
    }
    if (form.focus_ == RESEARCH_FOCUS_AMOUNT) {
        ChangeAmount(form);
    } else if (form.canvas_->CheckKeyPulse(Canvas::KEY_UP) || form.canvas_->CheckKeyPulse(Canvas::KEY_DOWN)) {
        // Up or down only moves the focus back; the return keeps the same press from doing
        // anything more.
        form.focus_ = RESEARCH_FOCUS_AMOUNT;
        return;
    }
    if (form.IsDecide()) {
        // Paying takes two presses: the first moves the focus to the invest button, and only a
        // press made there invests.
        if (std::exchange(form.focus_, RESEARCH_FOCUS_INVEST) == RESEARCH_FOCUS_INVEST) return Invest(form);
    } else if (!form.IsBack()) {
        return;
    } else if (WoodToInvest(form) == LEAST_WOOD) {  // nothing was changed
        form.processStep_ = RESEARCH_STEP_CONTENTS;
    } else {
        form.Push("反映せずに戻りますか", SubForm::BUTTONSTR_HAI_IIE);
    }
}

void ProStart(SubForm& form) {
    using Start = ResearchStart;
    Start& start = form.Kept<Start>();
    if (start.phase != Start::PROMISE && form.IsDecide()) start = {Start::PROMISE, 0, Start::FRAMES};
    switch (start.phase) {
        case Start::WAIT:
            if (++start.frame >= 9) start = {Start::RISE};
            break;
        case Start::RISE:
            // Rises from 1 to 20, and the next call moves on. The braces name the rise again
            // because leaving it out would drop it back to 0.
            if (++start.rise > Start::FRAMES) start = {Start::BLINK, 0, Start::FRAMES};
            break;
        case Start::BLINK:
            if (++start.frame <= Start::FRAMES) break;
            form.apdat_->PlaySe(RESSND_SE_KIRAN);
            start = {Start::PROMISE, 0, Start::FRAMES};
            break;
        case Start::PROMISE:
            // Capped, so the counter does not keep growing while the promise waits for a press.
            start.frame = std::min(start.frame + 1, Start::FRAMES + 2);
            if (!form.IsDecide() && !form.IsBack()) break;
            form.formMan_->DrawAllForms();
            form.processStep_ = RESEARCH_STEP_MAIN_SELECT;
    }
}

// Reports spending only while the focus is on the invest button, the one state in which the next
// decide pays.
const SubScreen RESEARCH({SubForm::TYPE_DEVELOP}, &SubForm::InitResearch, &SubForm::ProResearch, &SubForm::DrawResearch,
                         {.spends = [](const SubForm& form) {
                             return form.processStep_ == RESEARCH_STEP_NUM_INPUT &&
                                    form.focus_ == RESEARCH_FOCUS_INVEST;
                         }});

}  // namespace

void SubForm::InitResearch() {
    InitBackdrop();
    auto& projects = ary1_.New<Ptr<Research>>();
    for (Research& research : apdat_->researchList_) {
        research.newDelete_ = NO;
        // Holds pointers into researchList_, so changes made through the list reach the projects
        // themselves.
        if (IsListed(research)) projects.Add(&research);
    }
}

bool SubForm::ProResearch() {
    // The step is tested first because Invest sets up the scene's state on entering it. The back
    // label stays hidden until the promise, since ProStart does not respond to back before then.
    const bool playing = processStep_ == RESEARCH_STEP_START && Kept<ResearchStart>().phase != ResearchStart::PROMISE;
    SetSoftLabel(SOFT_NONE, playing ? SOFT_NONE : SOFT_MODORU);
    switch (processStep_) {
        case RESEARCH_STEP_MAIN_SELECT:
            ProList(*this);
            break;
        case RESEARCH_STEP_CONTENTS:
            ProContents(*this);
            break;
        case RESEARCH_STEP_NUM_INPUT:
            ProAmount(*this);
            break;
        default:
            ProStart(*this);
    }
    return true;
}

}  // namespace sorel::game
