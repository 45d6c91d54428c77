// The book of the skills that the player has come across, one on each page.
#include "game/ids/ResCom.h"
#include "game/state/data/Skill.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/companions/CompanionParts.h"

namespace sorel::game {
namespace {

using namespace companions;

// The texts are made once when the book opens, so drawing neither counts companions nor builds
// explanations. The skill itself stays in the game's list and is only pointed to.
struct SkillPage {
    Ptr<Skill> skill;
    std::string explanation, whoKnows;
};

std::string TellWhoKnows(Skill& skill) {
    int count = 0;
    // The whole box is searched, not just the party.
    for (const Ref<Enemy>& companion : ThePlayer().enemyBox_) {
        if (companion->CheckSkill(&skill)) count++;
    }
    return count > 0 ? SubForm::LT("<0>体が覚えています", count) : "誰も覚えていません";
}

const SubScreen SKILLS({SubForm::TYPE_SKILL_LIST}, &SubForm::InitSkillList, &SubForm::ProSkillList,
                       &SubForm::DrawSkillList);

}  // namespace

void SubForm::InitSkillList() {
    auto& pages = ary1_.New<SkillPage>();
    for (Skill& skill : apdat_->skillList_) {
        if (skill.find_ == YES) pages.Add({&skill, skill.GetExplain(), TellWhoKnows(skill)});
    }
}

bool SubForm::ProSkillList() {
    // An empty book closes itself and leaves only the message. This test has to come before the
    // wrapping, which needs at least one page.
    if (ary1_.Size() == 0) {
        Push("発見された特技はありません");
        return Pop();
    }
    SetSoftlabel();
    // Paging wraps at both ends: left from page 0 of 10 gives -1, which becomes 9.
    select_ = Wrap(select_ + RepeatX(), ary1_.Size());
    return IsDecide() || IsBack() ? Pop() : true;
}

void SubForm::DrawSkillList(Graphics& g) {
    // A drawing may come before the step that closes an empty book, and there would be no page to
    // read.
    if (ary1_.Size() == 0) return;
    const SkillPage& page = ary1_.As<SkillPage>()[select_];
    static const std::string TITLE = "発見した特技図鑑";
    DrawWindow(g, WINDOW_WIDTH, 126, WINDOW_OFFSET_Y, TITLE, select_, ary1_.Size(), true);
    DrawTextIn(g, page.skill->name_, 69, 25, 86, AppData::COLOR_FONT_BLUE);
    DrawTextIn(g, "消費", 157, 25, 24, AppData::COLOR_FONT_GRAY);
    apdat_->DrawNumImage(g, RESCOM_SEB_NUM_BLUE, page.skill->useMP_, 199, 26, 0, Graphics::ANCHOR_RIGHT);
    apdat_->DrawBox(g, 9, 41, 204, 61);
    TextLayout::Draw(g, page.explanation, 15, 45, 192, 53, AppData::COLOR_FONT_BLACK, 4,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, false);
    DrawAcross(g, page.whoKnows, 106, AppData::COLOR_FONT_GRAY);
}

}  // namespace sorel::game
