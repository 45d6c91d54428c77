// Lists the makers' other games, and pays medals for one that is installed, once a day. No menu leads here.
#include "game/subscreens/records/InstallBonusScreen.h"

#include "base/util/StringUtil.h"
#include "game/ids/ResInstall.h"
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubScreen.h"
#include "online/managers/LineupManager.h"
#include "platform/bridge/VarnuPlugin.h"
#include "storage/JarInflater.h"
#include "storage/RecordStore.h"

namespace sorel::game {

using namespace install_bonus;

namespace {

struct Talk {
    const char* japanese;
    const char* english;
};

constexpr Talk INTRODUCTION[] = {
    {"ここでは…<br>大量にメダルがゲットできるチャンスがありそうです！",
     "Hmm...<br>I think I've stumbled on a way to hit the medal jackpot!"},
    {"どうやら、指定のゲームをインストールして、また<co=ff0000><0></co>を起動し、この画面に戻ることで…",
     "Install certain other fine games from Pemberlow, launch  <co=ff0000><0></co> once done, then return to this "
     "spot."},
    {"メダルゲット！<br>となるようですね。", "Do that and we hit the mother lode!"},
    {"まずは<co=ff0000>無料のゲーム</co>で受け取れるかを確認してみるのをおすすめいたします。",
     "Why not try this out with a <co=ff0000>free game</co> first? There's nothing to lose!"},
};

// Each window goes directly above the screen, so below those before it.
void Introduce(SubForm& form) {
    for (const Talk& talk : INTRODUCTION) {
        form.Push(SubForm::MakeTalkForm(0, MyFormBase::En() ? talk.english : talk.japanese, Lib::GetApplicationName()));
    }
}

// The field is emptied before the icon is disposed of, so a second call finds nothing to do. Both
// listing and leaving rely on that.
void DropIcon(Install& game) {
    if (game.icon_) std::exchange(game.icon_, nullptr)->Dispose();
}

// Those whose bonus waits come first, those that have paid last.
void ListGames(SubForm& form) {
    Vector<Ptr<Install>>& games = form.ary1_.New<Ptr<Install>>();
    std::vector<Ptr<Install>> listed;
    for (Install& game : form.apdat_->installList_) {
        // The marks of an earlier visit go first, for unlisted games too, because
        // FinishInstallBonus looks through the whole installList_.
        game.newDelete_ = NO;
        DropIcon(game);
        if (game.IsCurrentLanguageApp()) listed.push_back(&game);
    }
    // The new list in ary1_ exists already, so Games stays usable and ProInstallBonus can find it
    // empty.
    if (listed.empty()) return;
    const JarInflater icons(RecordStore::ReadRecord(RS_RESOURCE, RSRES_LINEUP));
    for (const Ptr<Install> game : listed) {
        // This must be up to date before the sort, since IsDue reads it.
        game->isInstall_ = VarnuPlugin::IsInstalledApplication(game->GetAppID()) ? YES : NO;
        game->LoadIcon(icons);
    }
    // The keys are 0 for a waiting bonus, 1 for a game not installed and 2 for one paid. The
    // stable sort keeps the given order inside each group: paid A, waiting B, not installed C,
    // waiting D become B, D, C, A.
    std::ranges::stable_sort(listed, {}, [](Ptr<Install> game) { return game->IsGet() ? 2 : IsDue(*game) ? 0 : 1; });
    for (const Ptr<Install> game : listed) games.Add(game);
}

bool CloseWith(SubForm& form, const std::string& message) {
    form.Push(SubForm::MakeDialog(message));
    return form.Pop();
}

// RECEIVE does nothing unless the bonus is due. The time is noted before the windows are pushed,
// and IsPassOneDay later reads it to close the screen for the day. A game worth 50 pays 100 with
// the added bonus. The save is pushed second and so lies below the medal window.
void Decide(SubForm& form) {
    Install& game = Shown(form);
    if (form.select_ == STORE_PAGE) {
        Canvas::OpenBrowser(StringUtil::Replace(LineupManager::MakeStoreLink("bonus"), "<0>", game.GetAppID()));
    } else if (IsDue(game)) {
        game.getTime_.Set(AppData::GetTimeSec());
        const int medals = game.getNum_.Get() * (game.IsAddBonus() ? 2 : 1);
        form.Push(SubForm::CreateGoldGetDialog(medals, SubForm::GOLD_GET_MODE_INSTALL_BONUS, true));
        form.Push(MakeRef<SubForm>(SubForm::TYPE_SAVE));
    }
}

const SubScreen INSTALL_BONUS({SubForm::TYPE_INSTALL_BONUS}, &SubForm::InitInstallBonus, &SubForm::ProInstallBonus,
                              &SubForm::DrawInstallBonus, {.finish = &SubForm::FinishInstallBonus});

}  // namespace

// The latest payment counts for all games together, so one bonus holds back the others as well.
// With none paid, latest stays 0 and the answer is true; otherwise no time may remain by
// GetNextDay4HourSec. Games of another language are left out.
bool SubForm::IsPassOneDay() {
    AppData& apdat = AppData::GetInstance();
    int64_t latest = 0;
    for (const Install& game : apdat.installList_) {
        if (game.IsGet() && game.IsCurrentLanguageApp()) latest = std::max(latest, game.getTime_.Get());
    }
    return latest == 0 || apdat.GetNextDay4HourSec(latest) < 1;
}

void SubForm::InitInstallBonus() {
    ListGames(*this);
    focus_ = 0;
    select_ = RECEIVE;
    // A reference into the system save, so the 0 written below lasts beyond this form. An empty
    // list leaves the talk due for a later visit.
    int& talkIsDue = apdat_->sysSave_->ints[SYSSAVEI_INSTALL_BONUS_TALK];
    if (talkIsDue != 1 || Games(*this).IsEmpty()) return;
    talkIsDue = 0;
    Introduce(*this);
}

// The order of the tests matters. The day can't be judged without a clock, and the list must hold
// a game before focus_ is wrapped by its size or Decide asks for the shown one.
bool SubForm::ProInstallBonus() {
    if (AppData::GetTimeSec() == 0) {
        return CloseWith(*this, "時刻の取得に失敗しています<br>電波のよいとこで再起動してください。");
    }
    if (Games(*this).IsEmpty()) return CloseWith(*this, "ご紹介できるゲームはありません");
    for (const int presenter : {RESINSTALL_SEB_PRESENTER_LEFT, RESINSTALL_SEB_PRESENTER_RIGHT}) {
        apdat_->resInstallBonus_->seb[presenter]->Frame();
    }
    // Once the day's bonus is paid, decide and back both just close the screen, and the selection
    // can't move.
    if (!IsPassOneDay()) return IsDecide() || IsBack() ? Pop() : true;
    select_ = Wrap(select_ + RepeatY(), RECEIVE + 1);
    focus_ = Wrap(focus_ + RepeatX(), Games(*this).Size());
    if (IsDecide()) {
        Decide(*this);
        return true;
    }
    return IsBack() ? Pop() : true;
}

void SubForm::FinishInstallBonus() {
    for (Install& game : apdat_->installList_) {
        // The new mark goes only from games whose icon was on show. Waiting until the screen
        // closes keeps the badge visible for the whole visit.
        if (game.newDelete_ == YES) game.new_ = NO;
        DropIcon(game);
    }
}

}  // namespace sorel::game
