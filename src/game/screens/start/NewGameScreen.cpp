// Before a new game: the island's name, the first companion and its name. With result_ 1 the title reads them from
// textAry_ and targetEnemy_, and the hard mode from value2_.
#include "codec/ByteArrayInputStream.h"
#include "game/MainPanel.h"
#include "game/ids/Balloons.h"
#include "game/ids/RecordSlots.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResEvent.h"
#include "game/ids/ResGame.h"
#include "game/ids/SoftKeys.h"
#include "game/island/player/Player.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/start/TitleForm.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "game/state/data/Enemy.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"
#include "text/language/FilledText.h"

namespace sorel::game {

namespace {

// In the order of the cursor, from top to bottom. ROW_END is the count for wrapping, so a new row
// goes before it.
enum { ROW_ISLAND_NAME, ROW_COMPANION, ROW_COMPANION_NAME, ROW_START, ROW_END };
// START_HARD must stay 1: the title compares value2_ with that number, and DrawStart uses these as
// factors for the x position.
enum { START_NORMAL, START_HARD, START_END };
enum { ISLAND_NAME, COMPANION_NAME };  // places in textAry_
// The title starts the game at a result of 1 or more, so leaving by the back key must not give
// one.
constexpr int RESULT_START = 1;
constexpr int CARRIED_CANDIDATES = 3;
constexpr int SHOWN = 3;  // candidates side by side
constexpr int PITCH = 57;

// Names for the general fields that this screen borrows. They return references, so callers can
// write through them.
int& Row(SubForm& form) { return form.value1_; }
int& Start(SubForm& form) { return form.value2_; }
Vector<Ref<Enemy>>& Candidates(SubForm& form) { return form.ary1_.As<Ref<Enemy>>(); }

// The kinds that fought in front at the last ending. None when the record is empty, cut or names unknown kinds.
Array<int> ReadCarriedParty(AppData& apdat) {
    constexpr int INT_SIZE = 4;
    const Bytes& record = apdat.SystemBlock(SYSSAVEB_MAIN_MEMBAR);
    if (record.Length() < INT_SIZE) return {};
    ByteArrayInputStream in(record);
    const int count = StreamUtil::ReadInt(in);
    // The record is a count followed by that many ints, so the count itself takes one place. A
    // record of 16 bytes holds four ints and thus at most three kinds; a count of 4 is refused
    // here, before anything is read past the end.
    if (count < 1 || count >= record.Length() / INT_SIZE) return {};
    Array<int> kinds(count);
    for (int& kind : kinds) {
        kind = StreamUtil::ReadInt(in);
        // One unknown kind drops the whole party, so the callers needn't check the kinds again.
        if (!apdat.enemyList_.Has(kind)) return {};
    }
    return kinds;
}

void AskName(SubForm& form, int name, const std::string& label, int maxLength) {
    form.SetSoftLabel(SOFT_NONE, SOFT_NONE);
    // The answer comes through a callback and the screen may be gone by then. A weak reference
    // lets the callback find that out instead of keeping the screen alive.
    const Weak<SubForm> asker = SubForm::Of(form.Self());
    MakeRef<MainPanel>(MainPanel::WithLimit(label, maxLength), form.textAry_[name], maxLength)
        ->Show(*form.canvas_, [asker, name](const std::optional<std::string>& text) {
            // Without a text, both the old name and the cursor stay as they are.
            if (const Ref<SubForm> screen = asker.Lock(); screen && text) {
                screen->textAry_[name] = *text;
                Row(*screen)++;  // or select alone would ask for the same name for ever
            }
            FormManager::GetInstance().DrawAllForms();
        });
    form.SetSoftlabel();
}

bool Decide(SubForm& form) {
    switch (Row(form)) {
        case ROW_ISLAND_NAME:
            AskName(form, ISLAND_NAME, "島の名前", 12);
            return true;
        case ROW_COMPANION_NAME:
            AskName(form, COMPANION_NAME, "仲間の名前", 10);
            return true;
        case ROW_START:
            // The title reads the friend from targetEnemy_, so it must be set, with its name,
            // before Pop hands over the result.
            form.targetEnemy_ = Candidates(form)[form.select_];
            form.targetEnemy_->name_ = form.textAry_[COMPANION_NAME];
            return form.Pop(RESULT_START);
        default:  // the friend has been marked
            Row(form)++;
            return true;
    }
}

// A command of the screen; the hand points at the one with the cursor.
void DrawRow(SubForm& form, Graphics& g, int row, const std::string& text, int x, int y, int anchor) {
    const bool active = Row(form) == row;
    g.SetColor(AppData::COLOR_FONT_BLACK);
    // The touch area carries the same number that Row holds, so a finger and the cursor choose the
    // same command.
    form.DrawCommand(g, text, x, y, anchor, active, active, SubForm::Drug(SubForm::Tv(GameView::VALUE_1, row)));
}

void DrawLabel(Graphics& g, const std::string& text, int x, int y) {
    g.SetColor(AppData::COLOR_FONT_BLUE);
    g.DrawString(text, x, y);
}

// The hero and the guide look over the box, with a hint between them.
void DrawHint(SubForm& form, Graphics& g) {
    constexpr int HINT_WIDTH = 166;  // a longer one shrinks
    // The clip ends at y 40 and the box begins at 41, so the lower part of both figures is cut off
    // and they seem to stand behind it.
    g.SetClip(9, 20, 204, 20);
    form.apdat_->charList_[0].Draw(g, 17, 43, RESBODY_SEB_WALK_RIGHT, 0);
    form.apdat_->resGame_->DrawSeb(g, 204, 46, RESGAME_SEB_OPERATOR);
    g.ClearClip();

    static const std::string RENAME = "タッチで名前の変更", SET_OUT = "タッチで冒険スタート!";
    // The text about a friend is taken from its kind in the table, found by id. Both rows with a
    // name share the hint about renaming.
    const Enemy& kind = form.apdat_->enemyList_[Candidates(form)[form.select_]->id_];
    // All the choices are strings that outlive the call, so the reference needs no copy.
    const std::string& hint = Row(form) == ROW_COMPANION ? kind.explain_ : Row(form) == ROW_START ? SET_OUT : RENAME;
    g.SetColor(AppData::COLOR_FONT_GRAY);
    g.DrawText(hint, 111 - HINT_WIDTH / 2, 25, HINT_WIDTH, Graphics::ANCHOR_CENTER);
}

void DrawCandidateBox(SubForm& form, Graphics& g, int candidate, int x) {
    constexpr int TOP = 70, WIDTH = 55, HEIGHT = 54;
    // Just the chosen box is drawn in full. The alpha has to be cleared afterwards, or it would
    // fade whatever is drawn next.
    if (candidate != form.select_) Lib::SetAlpha(g, 128);
    SubForm::DrawExBox(g, x, TOP, WIDTH, HEIGHT);
    Lib::ClearAlpha(g);
    // One touch sets two values: which candidate is chosen, and that the cursor is on the
    // companion's row.
    GameView::AddTouch(g, GameView::ID_DLGSEL, x, TOP, WIDTH, HEIGHT, SubForm::Tv(GameView::VALUE_SELECT, candidate),
                       TouchOption::Create()->ExtendValues(SubForm::Tv(GameView::VALUE_1, ROW_COMPANION)));
}

void DrawChoiceCursor(SubForm& form, Graphics& g) {
    // With a carried party there are more candidates than fit, so the arrows go to the sides of
    // the whole strip instead of standing round one box.
    if (form.takeData_) return form.AddTouchLRPress(g, 19, 83, 193);
    ResourceManager& res = *form.apdat_->resCom_;
    // Counted from the first visible candidate. With select_ 1 and scrollValue_ 0 it is 150, and
    // the fill runs from 86 to 137, two pixels inside the box that goes from 84 to 139.
    const int right = 93 + PITCH * (form.select_ - form.scrollValue_);
    SubForm::FillRect(g, right - 64, 72, 51, 50, AppData::COLOR_COMMAND_BG);
    res.DrawSeb(g, right - 8, 98, RESCOM_SEB_FINGER_L);
    res.DrawSeb(g, right - 72, 109, RESCOM_SEB_SCROLL_ARROW, FRAME_ARROW_LEFT);
    res.DrawSeb(g, right, 109, RESCOM_SEB_SCROLL_ARROW, FRAME_ARROW_RIGHT);
}

void DrawCandidate(SubForm& form, Graphics& g, int candidate, int x) {
    const bool chosen = candidate == form.select_;
    int frame = 0;
    if (chosen && Row(form) == ROW_COMPANION) {
        Seb& walk = *form.apdat_->resEnemy_->seb[RESENEMY_SEB_WALK_RIGHT];
        // The animation belongs to the shared pictures, so it is moved on here once for each
        // drawing, and just for the chosen friend while the cursor is on this row. The others
        // stand in frame 0.
        walk.Frame();
        frame = walk.GetCurFrame();
    }
    Candidates(form)[candidate]->Draw(g, x, 115, 0, RESENEMY_SEB_WALK_RIGHT, frame);
    if (chosen) AppData::DrawBalloon(g, BALLOON_SAISYONO_NAKAMA, x, 89);
}

void DrawCandidates(SubForm& form, Graphics& g) {
    const int first = form.scrollValue_;
    // Fewer than three candidates leave places empty instead of reading past the end.
    const int shown = std::min(SHOWN, form.ary1_.Size() - first);
    form.resEvent_->DrawSeb(g, 22, 66, RESEVENT_SEB_BACKDROP, FRAME_MEADOW_BACK);
    for (int i = 0; i < shown; i++) DrawCandidateBox(form, g, first + i, 27 + PITCH * i);
    // Between the boxes and the friends: the cursor fills the chosen box with a colour, which
    // would hide a friend drawn before it.
    if (Row(form) == ROW_COMPANION) DrawChoiceCursor(form, g);
    for (int i = 0; i < shown; i++) DrawCandidate(form, g, first + i, 53 + PITCH * i);
}

void DrawStart(SubForm& form, Graphics& g) {
    constexpr int Y = 155;
    // The hard mode is offered just with a carried party. Otherwise there is one command, in the
    // middle.
    if (!form.takeData_) return DrawRow(form, g, ROW_START, *Filled("冒険スタート"), 111, Y, Graphics::ANCHOR_CENTER);
    for (const int start : {START_NORMAL, START_HARD}) {
        const bool active = Row(form) == ROW_START && Start(form) == start;
        g.SetColor(AppData::COLOR_FONT_BLACK);
        // START_NORMAL is 0 and START_HARD is 1, which puts the two commands at x 61 and 161.
        form.DrawCommand(g, *Filled(start == START_HARD ? "ハードモード" : "冒険スタート"), 61 + 100 * start, Y,
                         Graphics::ANCHOR_CENTER, active, active,
                         SubForm::Drug_sel(SubForm::Tv(GameView::VALUE_HARD_SELECT, start), 0));
    }
}

// Ties the type that the title creates to the three methods below.
const SubScreen NEW_GAME({SubForm::TYPE_NEWGAME}, &SubForm::InitNewGame, &SubForm::ProNewGame, &SubForm::DrawNewGame,
                         {.spends = [](const SubForm& form) { return form.value1_ == ROW_START; }});

}  // namespace

void SubForm::InitNewGame() {
    auto& candidates = ary1_.New<Ref<Enemy>>();
    const Array<int> party = takeData_ ? ReadCarriedParty(*apdat_) : Array<int>();
    // The title sets takeData_ as a wish. If the record can't be used it turns false here, and
    // from then on the drawing, the keys and the title's start of the game all go by that.
    takeData_ = !party.empty();
    for (int i = 0; takeData_ && i < CARRIED_CANDIDATES; i++) {
        // A short party repeats its last kind, so that there are three in any case: kinds 5 and 8
        // give 5, 8, 8. Each is a new friend made from the kind, not the table's own entry.
        candidates.Add(apdat_->enemyList_[party[std::min(i, party.Length() - 1)]].GetInitEnemy(1));
    }
    // The usual first friends follow the carried ones, so the list isn't empty just because there
    // is no party.
    for (const Enemy& kind : apdat_->enemyList_) {
        if (kind.firstFriend_ == YES) candidates.Add(kind.GetInitEnemy(1));
    }
    // The second one, which is the middle of the three shown; 0 if there is no second.
    select_ = candidates.Size() > 1 ? 1 : 0;
    ScrollUpdate(candidates.Size(), SHOWN);
    // With names already filled in, the player can start without typing.
    textAry_ = {Language::LT(Player::defIslandName), Language::LT(Player::firstFriendName_)};
    InitBackdrop();
}

bool SubForm::ProNewGame() {
    apdat_->frmTitle_->PlayBGM();
    SetSoftlabel();
    // Up from the first row leads to the last, and down from the last to the first.
    Row(*this) = Wrap(Row(*this) + RepeatY(), ROW_END);
    if (Row(*this) == ROW_COMPANION) {
        select_ = Wrap(select_ + RepeatX(), ary1_.Size());
        ScrollUpdate(ary1_.Size(), SHOWN);
    } else if (Row(*this) == ROW_START && takeData_) {
        Start(*this) = Wrap(Start(*this) + RepeatX(), START_END);
    }
    // Comes after the moves, so select acts on the row that the cursor has just reached.
    if (IsDecide()) return Decide(*this);
    // Pop without a result closes the screen, and the title starts nothing.
    return IsBack() ? Pop() : true;
}

void SubForm::DrawNewGame(Graphics& g) {
    apdat_->DrawWindow(g, 223, 174, WINDOW_OFFSET_Y, "設定", true);
    DrawHint(*this, g);
    apdat_->DrawBox(g, 9, 41, 204, 109);
    DrawLabel(g, "島の名前", 33, 49);
    DrawRow(*this, g, ROW_ISLAND_NAME, textAry_[ISLAND_NAME], 105, 49, 0);
    DrawCandidates(*this, g);
    // Drawn over the meadow and the friends' boxes, to keep the name on it readable.
    Lib::FillAlpha(g, true, Graphics::WHITE, 22, 126, 180, 20);
    DrawLabel(g, "最初の仲間", 27, 129);
    DrawRow(*this, g, ROW_COMPANION_NAME, textAry_[COMPANION_NAME], 147, 129, Graphics::ANCHOR_CENTER);
    DrawStart(*this, g);
}

}  // namespace sorel::game
