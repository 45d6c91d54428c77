// The scene in which a tool rises in level, items are made, and equipment is composed or strengthened. The opener has
// checked the purses; they pay when the player confirms the result.
#include "game/ids/Events.h"
#include "game/ids/ResEffect.h"
#include "game/ids/SoftKeys.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/Survival.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/items/Recipes.h"
#include "game/subscreens/items/Workshop.h"

namespace sorel::game {

using namespace workshop;

namespace {

// Each token starts 12 above the one before, across purses too, so the list runs from the lowest
// to the highest; DrawTokens relies on that order.
void AddPurseTokens(Vector<Token>& tokens, const Vector<Amount>& cost, int times) {
    for (const auto [purse, amount] : cost) {
        const int total = amount * times;
        // The amount for one piece, not the total, picks the rule. An amount of 3 made 4 times
        // gives 12 tokens, one per point. An amount of 20 made 12 times is 240, shown by 2 + 4 + 5
        // = 11 tokens.
        const int count = amount < 5 ? total : total / 100 + total % 100 / 10 + 5;
        for (int i = 0; i < count; i++) tokens.Add({purse, -12 * tokens.Size()});
    }
}

// Wider gaps than for purses: the first token starts at -24, the second at -48. A set equip is
// drawn in place of the purse's icon, so purse matters only when equip is null.
void AddSingleTokens(Vector<Token>& tokens, int purse, Ptr<Equip> equip, int count) {
    for (int i = 0; i < count; i++) tokens.Add({purse, -24 * (tokens.Size() + 1), equip});
}

// The texts and the cost are taken while the tool still has its old level, since LevelUp runs only
// once the result is confirmed.
Texts PrepareLevelUp(SubForm& form) {
    const Survival& tool = *form.lvupSurvival_;
    AddPurseTokens(TokensOf(form), tool.GetLvupPoint(), 1);
    form.text_ = tool.GetAddLvName();  // on the plate
    Texts texts{Language::LT("<0>の改良中", tool.name_)};
    texts.result.Add(Language::LT("<0>のﾚﾍﾞﾙｱｯﾌﾟ", tool.name_));
    for (const std::string& line : tool.AddLvText()) texts.result.Add(line);
    return texts;
}

Texts PrepareMaking(SubForm& form) {
    const Consumables& item = *form.createCons_;
    AddPurseTokens(TokensOf(form), item.GetCreatePoint(), form.createNum_);
    Texts texts{Language::LT("<0>を作成中", item.name_)};
    texts.result.Add(Language::LT("<0>を", item.name_));
    texts.result.Add(Language::LT("<0>個作成しました", form.createNum_));
    return texts;
}

// WOOD is passed for each line, but it shows only where the material's equip is null, which is how
// Material marks wood.
Texts PrepareComposing(SubForm& form) {
    const Equip& piece = *form.compEquip_;
    for (const Array<int>& line : piece.compItem_) {
        const Material material(piece, line);
        AddSingleTokens(TokensOf(form), Player::WOOD, material.equip, material.count);
    }
    Texts texts{Language::LT("<0>を合成中", piece.name_)};
    texts.result.Add(Language::LT("<0>を合成して", piece.name_));
    texts.result.Add(Language::LT("<0>を手に入れた!", form.apdat_->equipList_[piece.compResult_].name_));
    return texts;
}

// One token falls for each unit of the gold cost, without the shortening that AddPurseTokens
// applies to large amounts.
Texts PrepareSmith(SubForm& form) {
    const Equip& piece = *form.compEquip_;
    AddSingleTokens(TokensOf(form), Player::GOLD, nullptr, piece.GetStrengthenCost());
    Texts texts{Language::LT("<0>の強化中", piece.name_)};
    texts.result.Add(Language::LT("<0>を強化しました!", piece.name_));
    return texts;
}

// Payment comes first because GetLvupPoint is the price of the next level; after LvUp it would be
// asked of a tool that has already risen. The events need the opposite order, as they report the
// effect value of the new level.
void LevelUp(AppData& apdat, Survival& tool) {
    PayFromPurses(tool.GetLvupPoint());
    tool.LvUp();
    const auto tell = [&](int event) {
        apdat.eventList_[event].ExeEvent(fmt::format("{}\t", tool.GetSearchEffectValue()));
    };
    if (tool.searchPlace_ == Survival::TYPE_LV_LIMIT) tell(EV_CREATE_END_LV_LIMIT_BREAK_EVENT);
    if (tool.searchPlace_ == Survival::TYPE_HIGH_SPEED_MEETING) tell(EV_CREATE_END_MEETING_SKILL_EVENT);
    if (tool.searchPlace_ == Survival::TYPE_CARRY) tell(EV_CARRY_LVUP);
}

// The piece being composed is used up as well: one is taken from its stock on top of the recipe's
// lines, and one of the result is added.
void Compose(AppData& apdat, Equip& piece) {
    for (const Array<int>& line : piece.compItem_) Material(piece, line).Pay();
    piece.Add(-1);
    piece.compOk_ = YES;
    apdat.equipList_[piece.compResult_].Add(1);
}

void Strengthen(Player& player, Equip& piece) {
    // The cost must be read before strengthen_ goes up, so that the sum paid is the one that
    // PrepareSmith showed as tokens. The minus sign turns the adding call into a payment.
    player.AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::GOLD, -piece.GetStrengthenCost());
    piece.strengthen_++;
}

// Tokens fall until the list is empty, and then the working motion is allowed to reach the end of
// its loop before the step changes. A skip empties the list and doesn't wait for the motion.
void ProTokens(SubForm& form, bool skip) {
    constexpr int WORKPLACE_Y = 62, FINISH_FRAME = 33, EFFECT_DELAY = 6;
    Vector<Token>& tokens = TokensOf(form);
    if (skip) tokens.Clear();
    const auto [next, goesOn] = Player::GetNextLoopFrame(WorkMotion(form), form.frame_ + 1);
    if (tokens.Size() == 0 && (skip || goesOn == 0)) {
        form.frame_ = FINISH_FRAME;
        // This overwrites TokenTotal, which lives in the same value2_, so it must not happen while
        // tokens are still being drawn. ProWork counts up before it looks, so it sees -5 first and
        // 0 at its sixth call.
        StepFrame(form) = -EFFECT_DELAY;
        Rise(form) = 0;
        form.processStep_ = WORK;
        return;
    }
    form.frame_ = Player::GetNextLoopFrame(WorkMotion(form), form.frame_)[0];
    // Going backwards keeps the remaining indices valid when an element is removed.
    for (int i = tokens.Size() - 1; i >= 0; i--) {
        tokens[i].y += TokenSpeed(form);
        if (tokens[i].y > WORKPLACE_Y) tokens.RemoveElementAt(i);
    }
}

// The finished thing starts to rise when the effect reports its hit, and from then on rise keeps
// itself going because it is no longer 0. The step ends when both the motion and the 30 frames of
// rising are complete, or at once on a skip, which sets the same end values.
void ProWork(SubForm& form, bool skip) {
    int& rise = Rise(form);
    StepFrame(form)++;
    if (rise != 0 || form.apdat_->CheckEffectHit(RESEFFECT_SEB_HEAL, StepFrame(form))) {
        rise = std::min(rise + 1, RISE_FRAMES);
    }
    const int lastFrame = form.apdat_->resBody_->seb[WorkMotion(form)]->GetMaxFrame() - 1;
    const bool done = form.frame_ >= lastFrame && rise == RISE_FRAMES;
    form.frame_ = std::min(form.frame_ + 1, lastFrame);
    if (!skip && !done) return;
    form.frame_ = lastFrame;
    StepFrame(form) = 0;
    rise = RISE_FRAMES;
    form.processStep_ = PLATE;
}

void ProPlate(SubForm& form, bool skip) {
    if (++StepFrame(form) < PLATE_FRAMES && !skip) return;
    form.frame_ = 0;
    // The counter is held at its end value, so the plate and the result text stay in place
    // throughout RESULT.
    StepFrame(form) = PLATE_FRAMES;
    form.processStep_ = RESULT;
}

// Deciding and going back both confirm, so the payment can't be avoided here. The smith's work is
// applied before SMITH_RESULT because that window compares the piece with its state one
// strengthening earlier; the other kinds apply their change and close.
bool ProResult(SubForm& form, bool decide) {
    AppData& apdat = *form.apdat_;
    form.frame_ = WrapFrame(*apdat.resBody_, RESBODY_SEB_JOY_JUMP_RIGHT, form.frame_ + 1);
    if (!decide && !form.IsBack()) return true;
    if (IsSmith(form)) {
        Strengthen(*apdat.player_, *form.compEquip_);
        form.frame_ = 0;
        form.processStep_ = SMITH_RESULT;
        return true;
    }
    if (form.type_ == SubForm::TYPE_SURVIVAL_LV_UP) {
        LevelUp(apdat, *form.lvupSurvival_);
    } else if (form.type_ == SubForm::TYPE_ITEM_CREATE) {
        form.createCons_->Add(form.createNum_);
        PayFromPurses(form.createCons_->GetCreatePoint(), form.createNum_);
    } else {
        Compose(apdat, *form.compEquip_);
    }
    return form.Pop();
}

// A press up to frame 14 only jumps to frame 20, where the window is open and the numbers have
// arrived. The next press runs the event and closes; the back key does nothing here.
bool ProSmithResult(SubForm& form, bool decide) {
    constexpr int SKIPPABLE_FRAMES = 14, SETTLED_FRAME = 20;
    SubForm::Count(form.frame_);
    if (!decide) return true;
    if (form.frame_ <= SKIPPABLE_FRAMES) {
        form.frame_ = SETTLED_FRAME;
        return true;
    }
    form.apdat_->eventList_[EV_FIRST_SMITH_END].ExeEvent();
    return form.Pop();
}

const SubScreen WORKSHOP({SubForm::TYPE_SURVIVAL_LV_UP, SubForm::TYPE_ITEM_CREATE, SubForm::TYPE_COMP_EQUIP,
                          SubForm::TYPE_SMITH_EQUIP},
                         &SubForm::InitSurvivalLvUp, &SubForm::ProSurvivalLvUp, &SubForm::DrawSurvivalLvUp);

}  // namespace

void SubForm::InitSurvivalLvUp() {
    InitBackdrop();
    // The token list must exist before the Prepare functions run, since they fill it through
    // TokensOf.
    ary1_.New<Token>();
    Kept<Texts>() = type_ == TYPE_SURVIVAL_LV_UP ? PrepareLevelUp(*this)
                    : type_ == TYPE_ITEM_CREATE  ? PrepareMaking(*this)
                    : type_ == TYPE_COMP_EQUIP   ? PrepareComposing(*this)
                                                 : PrepareSmith(*this);
    const int tokens = ary1_.Size();
    // More tokens fall faster, so that a large cost doesn't drag on: 40 tokens move 5 pixels a
    // frame. At 199 the formula gives 9 + 3 = 12, which meets the fixed speed from 200 on.
    TokenSpeed(*this) = tokens < 200 ? tokens / 20 + 3 : 12;
    TokenTotal(*this) = tokens;
}

bool SubForm::ProSurvivalLvUp() {
    Count(DotsFrame(*this));
    const bool decide = IsDecide();
    SetSoftLabel(SOFT_NONE, processStep_ == RESULT ? SOFT_MODORU : SOFT_NONE);
    switch (processStep_) {
        case TOKENS:
            ProTokens(*this, decide);
            return true;
        case WORK:
            ProWork(*this, decide);
            return true;
        case PLATE:
            ProPlate(*this, decide);
            return true;
        case RESULT:
            return ProResult(*this, decide);
        // SMITH_RESULT is the step that arrives here.
        default:
            return ProSmithResult(*this, decide);
    }
}

}  // namespace sorel::game
