#include "game/ids/ResEffect.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Island.h"
#include "game/state/data/Talk.h"
#include "game/state/events/FixEvent.h"

namespace sorel::game {
namespace {

int CountCleared(const Island& island) {
    const auto cleared = [](int area) { return AppData::GetInstance().areaList_[area].IsClearCourse(); };
    return static_cast<int>(std::ranges::count_if(island.area_, cleared));
}

void StartReachedGoals(const Array<Array<int>>& goals, Array<Flag>& started, int percent, bool all) {
    for (int i = 0; i < goals.Length(); i++) {
        if (started[i] == YES || percent < goals[i][Island::GOAL_PERCENT]) continue;
        started[i] = YES;
        AppData::GetInstance().StartEvent(goals[i][Island::GOAL_EVENT]);
        if (!all) return;
    }
}

}  // namespace

const Array<std::string> Island::investNames_ = {"人口", "貿易", "財産", "交通"};
const Array<std::string> Island::investExplain_ = {"観光客が増えるかも", "道具屋の仕入れが変化", "観光滞在時間が伸びる",
                                                   "観光しやすくなるかも"};

int Island::GetClearAreaRatio() const { return AppData::GetRatio(CountCleared(*this), area_.Length()); }

std::string Island::GetClearInfoStr() const {
    const int cleared = CountCleared(*this);
    if (cleared == area_.Length()) return "ｴﾘｱ完全制覇";
    return Language::LT("<0>/<1>ｴﾘｱ制覇", fmt::format("{}\t{}", cleared, area_.Length()));
}

void Island::DrawClearAreaRatio(Graphics& g, int x, int y) const {
    enum { FRAME_WHOLE, FRAME_HALF, FRAME_NONE };
    constexpr int WHOLE = 20;  // percent
    g.SetColor(Graphics::WHITE);
    g.DrawRect(x, y, 52, 11);
    g.SetColor(254, 191, 83);
    g.FillRect(x + 1, y + 1, 51, 10);
    x += 2;
    for (int i = 0, left = GetClearAreaRatio(); i < 100 / WHOLE; i++, left -= WHOLE) {
        const int frame = left >= WHOLE ? FRAME_WHOLE : left >= WHOLE / 2 ? FRAME_HALF : FRAME_NONE;
        apdat_->DrawEffect(g, x + 10 * i, y + 2, RESEFFECT_SEB_RATING, frame);
    }
}

int Island::GetAchievePoint(const Vector<int>& collected) const {
    int points = 0;
    for (const int kind : collected) {
        for (const Array<int>& worth : achieveCol_) {
            if (worth[ACHIEVE_KIND] == kind) points += worth[ACHIEVE_POINT];
        }
    }
    return points;
}

int Island::GetAchieveRatio() const { return AppData::GetRatio(achieveNow_, achieveMax_); }

void Island::StartAchieveEvent() { StartReachedGoals(achieveEvent_, exeAchieveEvent_, GetAchieveRatio(), false); }

void Island::StartFrontierEvent(bool skip) {
    StartReachedGoals(frontierEvent_, exeFrontierEvent_, GetClearAreaRatio(), skip);
}

bool Island::CheckInvest() const { return std::ranges::find(investOk_, YES) != investOk_.end(); }

Vector<int> Island::GetOpenInvest() const {
    Vector<int> kinds;
    for (int kind = 0; kind < investOk_.Length(); kind++) {
        if (investOk_[kind] == YES) kinds.Add(kind);
    }
    return kinds;
}

bool Island::IsInvestMax(int kind) const {
    return AppData::CheckLength(investEnvent_, kind) && investEnventStep_[kind] >= investEnvent_[kind].Length();
}

void Island::AddLvInvest(int kind) {
    if (!AppData::CheckLength(investEnvent_, kind) || IsInvestMax(kind)) return;
    const Array<int>& step = investEnvent_[kind][investEnventStep_[kind]];
    apdat_->eventList_[step[INVEST_EVENT]].StartEvent(Talk::TALK_DEFAULT, 0, "");
    investEnventStep_[kind]++;
}

int Island::GetTotalInvestMoney() const {
    int money = 0;
    for (int kind = 0; kind < investEnvent_.Length(); kind++) {
        const Array<Array<int>>& steps = investEnvent_[kind];
        for (int i = 0; i < std::min(investEnventStep_[kind], steps.Length()); i++) money += steps[i][INVEST_MONEY];
    }
    return money;
}

int Island::GetTotalInvestRatio() const {
    int steps = 0;
    for (const Array<Array<int>>& ofKind : investEnvent_) steps += ofKind.Length();
    return AppData::GetRatio(AppData::Sum(investEnventStep_), steps);
}

}  // namespace sorel::game
