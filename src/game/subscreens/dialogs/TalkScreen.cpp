// Somebody speaks: page after page is typed into a box, with the speaker and the name below it.
#include "base/util/StringUtil.h"
#include "game/ids/Common.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResGame.h"
#include "game/ids/ResVorlett.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "game/state/data/Client.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Talk.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {

namespace {

constexpr int TEXT_COLOR = Rgb(0x070707);
// One point for whoever speaks, so a new kind of speaker has to be drawn from its feet as well.
constexpr int FEET_X = 182, FEET_Y = 182;
constexpr int CLIENT_DORVO = 13;  // the gold merchant

void DrawName(Graphics& g, const std::string& name) {
    g.SetColor(TEXT_COLOR);
    g.DrawString(name, 104, 166, Graphics::ANCHOR_CENTER);
}

void DrawPerson(Graphics& g, const Character& person) {
    person.Draw(g, FEET_X, FEET_Y, RESBODY_SEB_TALK_WAIT);
    DrawName(g, person.name_);
}

void DrawClient(Graphics& g, const Client& client) {
    client.Draw(g, FEET_X, FEET_Y);
    DrawName(g, client.name_);
}

// The walk is advanced here, by drawing and not by ProTalk, and on the Seb that resEnemy_ holds.
// Its current frame is then handed to the monster. An empty name falls back to the monster's own.
void DrawMonster(AppData& apdat, Graphics& g, Enemy& monster, const std::string& name) {
    Seb& walk = *apdat.resEnemy_->seb[RESENEMY_SEB_WALK_DOWN];
    walk.Frame();
    monster.Draw(g, FEET_X, FEET_Y, 0, RESENEMY_SEB_WALK_DOWN, walk.GetCurFrame());
    DrawName(g, name.empty() ? monster.name_ : name);
}

// What humanCharaIndex_ counts depends on talkType_: a place in clientList_, in enemyList_, among
// the monsters now on the island, or in charList_. The operator, the hero, Vorlett and Dorvo are
// drawn without it.
void DrawSpeaker(SubForm& form, Graphics& g) {
    AppData& apdat = *form.apdat_;
    const int index = form.humanCharaIndex_;
    switch (form.talkType_) {
        case Talk::TYPE_OPERATOR:
            SubForm::PlaySeb(g, *apdat.resGame_, FEET_X, FEET_Y + 2, RESGAME_SEB_OPERATOR);
            return DrawName(g, Talk::operatorName);
        case Talk::TYPE_HERO:
            return DrawPerson(g, *apdat.player_->GetCharacter());
        case Talk::TYPE_VORLETT:
            apdat.resVorlett_->DrawSeb(g, FEET_X, FEET_Y, RESVORLETT_STAND, FRAME_VORLETT_CALM);
            static const std::string NAME = Talk::vorlettName;
            return DrawName(g, NAME);
        case Talk::TYPE_CLIENT:
            return DrawClient(g, apdat.clientList_[index]);
        case Talk::TYPE_DORVO:
            return DrawClient(g, apdat.clientList_[CLIENT_DORVO]);
        case Talk::TYPE_ENEMY:
            return DrawMonster(apdat, g, apdat.enemyList_[index], form.text_);
        case Talk::TYPE_RESIDENT_ENEMY:
            // A queued talk can outlast the monster's stay.
            if (const auto& monsters = apdat.humans_[HUMAN_ENEMY]; index >= 0 && index < monsters.Size()) {
                // The index finds the monster on the island, whose model id then finds the entry
                // in enemyList_. With an index out of range neither figure nor name is drawn, but
                // the text can still be read.
                DrawMonster(apdat, g, apdat.enemyList_[monsters[index]->enemyModel_->id_], {});
            }
            return;
        default:
            // Takes every type not named above, and the index isn't checked, so such a talk needs
            // a valid place in charList_.
            return DrawPerson(g, apdat.charList_[index]);
    }
}

const SubScreen TALK({SubForm::TYPE_TALK}, nullptr, &SubForm::ProTalk, &SubForm::DrawTalk);

}  // namespace

// Without a text the layout comes back with only its measures set, and the caller has to give it
// one.
Ref<TextLayout> SubForm::CreateTextLayout(int width, int height, int speed, int color, int lineSpace,
                                          const std::optional<std::string>& text) {
    const Ref<TextLayout> layout = MakeRef<TextLayout>();
    layout->SetSize(width, height);
    layout->SetSpeed(speed);
    layout->SetColor(color);
    layout->SetLineSpace(lineSpace);
    if (text) layout->SetText(*text);
    return layout;
}

// The speaker stored with the message counts only under TALK_DEFAULT. Any other charType wins over
// it, together with the talkChar that was passed.
Ref<SubForm> SubForm::MakeTalkForm(int msgID, int charType, int talkChar, const std::string& rep,
                                   const std::string& name) {
    const Talk& talk = AppData::GetInstance().talkList_[msgID];
    if (const Array<int>& speaker = talk.charIndex_; charType == Talk::TALK_DEFAULT && !speaker.empty()) {
        charType = speaker[Talk::SPEAKER_TYPE];
        // A stored speaker may consist of the type alone. Its index is then 0, and the talkChar
        // passed in is dropped.
        talkChar = speaker.Length() > Talk::SPEAKER_INDEX ? speaker[Talk::SPEAKER_INDEX] : 0;
    }
    return MakeTalkForm(talk.txt_, rep, charType, talkChar, name);
}

// Leaves the index at -1, so it suits only types that are drawn without one.
Ref<SubForm> SubForm::MakeTalkForm(int talkType, const std::string& txt, const std::string& rep) {
    return MakeTalkForm(txt, rep, talkType, -1, {});
}

Ref<SubForm> SubForm::MakeTalkForm(const std::string& txt, const std::string& rep, int talkType, int talkChar,
                                   const std::string& name) {
    const Ref<SubForm> form = MakeRef<SubForm>(TYPE_TALK);
    form->talkArg_ = rep;
    form->talkType_ = talkType;
    form->humanCharaIndex_ = talkChar;
    // In a talk this is the name to show for a TYPE_ENEMY speaker. The spoken text goes into
    // textAry_.
    form->text_ = name;
    // The replacement comes before the cut at the tabs, so one call serves all pages: "A\tB\tC"
    // becomes three.
    form->textAry_ = StringUtil::Split(AppData::GetInstance().Replace(txt, rep), "\t", true);
    form->textLay_ = CreateTextLayout(172, 60, 3000, TEXT_COLOR, 4, form->textAry_[0]);
    return form;
}

// A decide does one of three things: it completes a page still being typed, turns a completed one,
// or closes the window after the last. Two pages, each hurried along, thus take four presses.
bool SubForm::ProTalk() {
    textLay_->Frame();
    if (IsDecide()) {
        if (!textLay_->IsEnd()) {
            textLay_->Flush();
        } else if (textIdx_ + 1 < textAry_.Length()) {
            textLay_->SetText(textAry_[++textIdx_]);
        } else {
            return Pop();
        }
    }
    SetSoftlabel();
    return true;
}

void SubForm::DrawTalk(Graphics& g) {
    static const std::string TITLE = "会話ウィンドウ";
    apdat_->DrawWindow(g, 204, 132, 0, TITLE, false);
    // The window is drawn before the origin moves. The box, the text and the speaker are placed
    // from the new one.
    Lib::SetCenterOrigin(g);
    apdat_->DrawBoxOrignal(g, 26, 81, 213, 158);
    apdat_->resCom_->DrawSeb(g, 166, 154, RESCOM_SEB_TALK_NICHE, 0);
    textLay_->Draw(g, 36, 90);
    // Appears under the same condition that lets a decide turn the page, and so on the last page
    // too.
    if (textLay_->IsEnd()) DrawNextMark(g, 201, 151);
    // Comes after the niche, so that the speaker stands in front of it.
    DrawSpeaker(*this, g);
    AddDecideTouch();
}

}  // namespace sorel::game
