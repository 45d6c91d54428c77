/*
 * Runs a research project through its steps. Each hour OneHourProcess adds the invested points to
 * the progress, and once the cost is reached it opens the result screen. ResearchEnd then hands
 * out the rewards, starts the step's event and prepares the next step. The cost and ratio methods
 * read the step at end_, so they need end_ to be below the number of steps.
 */
#include "game/state/data/Research.h"

#include "game/ids/Events.h"
#include "game/ids/ResCom.h"
#include "game/island/player/Player.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/Survival.h"
#include "game/state/data/Talk.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

using Info = Research::ResearchInfo;

// In 64 bits, because points times 100 would overflow an int from about 21.5 million points.
int PercentOf(int points, int cost) { return static_cast<int>(Div(int64_t{points} * 100, cost)); }

// Gives what the step's talk may want to say of the tool, with a tab behind it.
std::string GiveTool(AppData& game, Survival& tool) {
    tool.Find();
    if (tool.searchPlace_ == Survival::TYPE_LV_LIMIT) return std::to_string(tool.GetSearchEffectValue()) + "\t";
    if (tool.searchPlace_ == Survival::TYPE_MOVE_SEA) {
        game.player_->EventFlagOn(Player::FLAG_WORLD_MAP_OK);
        game.eventList_[EV_COMPLETE_SHIP].ExeEvent();
    }
    return {};
}

// A missing count, or one below 1, still gives one building: {GET_BUILD, 7} and {GET_BUILD, 7, 0}
// both add 1, and {GET_BUILD, 7, 3} adds 3.
void GiveBuilding(ChipModel& model, const Array<int>& reward) {
    if (model.find_ == NO) AppData::Push(SubForm::CreateFindChip(model.findEvMsg_, model.id_));
    model.Add(reward.Length() > Info::REWARD_COUNT ? std::max(reward[Info::REWARD_COUNT], 1) : 1);
}

}  // namespace

Ref<Research> Research::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Research> row = MakeRef<Research>();
    row->id_ = cells.GetInt();
    row->name_ = cells.GetString();
    row->iconU_ = cells.GetByte();
    row->iconV_ = cells.GetByte();
    row->endBreak_ = cells.GetFlag();
    row->notLvup_ = cells.GetFlag();
    row->addCost_ = cells.GetInt();
    // The number of steps comes first, then four cells for each step.
    row->info_.Resize(cells.GetCount());
    for (ResearchInfo& step : row->info_) {
        step.cost_ = cells.GetInt();
        step.findScript_ = cells.GetDoubleArray();
        step.event_ = cells.GetInt();
        step.explain_ = cells.GetString();
    }
    return row;
}

void Research::NewGame() {
    find_ = NO;
    end_ = 0;
    investPoint_ = 0;
    progressPoint_ = 0;
    totalAddCost_ = 0;
    new_ = YES;
}

void Research::Save(OutputStream& os) const {
    WriteFlag(os, find_);
    StreamUtil::WriteInt(os, end_);
    StreamUtil::WriteInt(os, investPoint_);
    StreamUtil::WriteInt(os, progressPoint_);
    StreamUtil::WriteInt(os, totalAddCost_);
    WriteFlag(os, new_);
}

void Research::Load(InputStream& in) {
    find_ = ReadFlag(in);
    // The number of steps is itself a valid value: it means that all are done.
    end_ = ReadIndex(in, info_.Length(), "step of a research project");
    investPoint_ = StreamUtil::ReadInt(in);
    progressPoint_ = StreamUtil::ReadInt(in);
    totalAddCost_ = StreamUtil::ReadInt(in);
    new_ = ReadFlag(in);
}

int Research::CheckStart() const {
    if (!IsFind()) return CHECK_STATE_NOTFIND;
    return end_ < info_.Length() ? CHECK_STATE_OK : CHECK_STATE_ALL_END;
}

int Research::GetProgressRatio() const { return PercentOf(progressPoint_, GetCost()); }

int Research::GetOneHourRatio(int point) const {
    const int percent = PercentOf(point, GetCost());
    // A small investment shows as 1 percent instead of none: 2 points against a cost of 500 come
    // to 0 when rounded down.
    return percent == 0 && point != 0 ? 1 : percent;
}

// Does nothing without an investment or after the last step; the second test also keeps GetCost
// within info_.
bool Research::OneHourProcess() {
    if (!IsExeNow() || end_ >= info_.Length()) return false;
    progressPoint_ += investPoint_;
    // Progress and end_ stay as they are until ResearchEnd. If the screen isn't opened, the next
    // hour adds its points and tries again.
    return progressPoint_ >= GetCost() && AppData::Push(SubForm::CreateResearchEnd(this));
}

// Needs a step that is still open. The step is a reference into info_ at end_, so end_ may move on
// only after its rewards and event are dealt with.
void Research::ResearchEnd() {
    const ResearchInfo& step = GetNowInfo();
    std::string told;
    for (const Array<int>& reward : step.findScript_) {
        const int id = reward[Info::REWARD_ID];
        switch (reward[Info::REWARD_KIND]) {
            case Info::GET_SURVIVAL:
                told += GiveTool(*apdat_, apdat_->survivalList_[id]);
                break;
            case Info::GET_BUILD:
                GiveBuilding(apdat_->chipModel_[id], reward);
                break;
            case Info::GET_ITEM:
                // Unlike a building, an item needs its count in the row; equipment ignores it and
                // gives one.
                apdat_->consList_[id].Add(reward[Info::REWARD_COUNT]);
                break;
            case Info::GET_EQUIP:
                apdat_->equipList_[id].Add(1);
                break;
            default:
                break;
        }
    }
    // Two tools with effect values 5 and 6 make "5\t6\t" of told. An event id that has no row
    // starts nothing.
    if (const Ptr<FixEvent> event = apdat_->eventList_.Find(step.event_))
        event->StartEvent(Talk::TALK_DEFAULT, 0, told);
    // Points beyond the cost are lost, and the project rests until points are invested again.
    investPoint_ = 0;
    progressPoint_ = 0;
    if (notLvup_ == NO) end_++;
    // Applies to repeated steps and to new ones: with a step cost of 100 and an addCost_ of 20, a
    // repeated step costs 100, then 120, then 140.
    totalAddCost_ += addCost_;
}

void Research::DrawIcon(Graphics& g, int x, int y) const {
    IconSheet(apdat_->resCom_, RESCOM_SEB_ICONS_RESEARCH).Draw(g, iconU_, iconV_, x, y);
}

}  // namespace sorel::game
