/*
 * Draws the box that announces a research reward, with its picture on the left and a label for its
 * kind on the right. The reward is a plain array read through the indices of Info; its kind
 * decides both which list of AppData the id points into and which label appears.
 * DrawFindResearchBox moves the origin before it calls the helpers, so their coordinates all count
 * from the corner of the box.
 */
#include "game/ids/ResBody.h"
#include "game/island/player/Player.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Survival.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/research/ResearchParts.h"

namespace sorel::game {

namespace {

using Info = Research::ResearchInfo;

// By Info::GET_.
const Array<std::string> LABELS = {"動きｹﾞｯﾄ", "建築可能", "道具GET", "装備GET"};

// The frame of a motion in which its tool is seen best.
int GetPose(int motion) {
    // Motions without an entry are shown at frame 0.
    switch (motion) {
        case RESBODY_SEB_BED_SLEEP:
            return 44;
        case RESBODY_SEB_SICKLE:
            return 21;
        case RESBODY_SEB_HATCHET:
            return 17;
        case RESBODY_SEB_SHOVEL:
            return 19;
        case RESBODY_SEB_PICK:
        case RESBODY_SEB_BASKET:
            return 12;
        default:
            return 0;
    }
}

void DrawName(Graphics& g, const std::string& name, int x, int width) {
    DrawTextIn(g, name, x, 10, width, AppData::COLOR_FONT_BLUE);
}

void DrawCount(Graphics& g, const Array<int>& reward, int timesX, int numberX) {
    // The count is optional: an array too short to hold one, or a count below 2, draws nothing.
    if (reward.Length() <= Info::REWARD_COUNT || reward[Info::REWARD_COUNT] < 2) return;
    DrawCommon(g, timesX, 11, RESCOM_SEB_NUM_YELLOW_2, FRAME_NUM_TIMES);
    DrawNumber(g, RESCOM_SEB_NUM_YELLOW_2, reward[Info::REWARD_COUNT], numberX, 10);
}

void DrawTool(Graphics& g, const Player& player, const Survival& tool) {
    const bool isCooking = tool.mainSeb_ == RESBODY_SEB_CAMP_EAT;  // pot and cook together are too wide
    // A tool with -1 has no motion for the player to act out, so its icon stands in.
    if (tool.mainSeb_ == -1 || isCooking) {
        tool.DrawIcon(g, 8, 9);
    } else {
        player.Draw(g, 19, 25, tool.mainSeb_, GetPose(tool.mainSeb_));
    }
    DrawName(g, tool.name_, 37, 74);
}

void DrawReward(Graphics& g, const Array<int>& reward) {
    const AppData& apdat = AppData::GetInstance();
    const int id = reward[Info::REWARD_ID];
    switch (reward[Info::REWARD_KIND]) {
        case Info::GET_SURVIVAL:
            return DrawTool(g, *apdat.player_, apdat.survivalList_[id]);
        case Info::GET_BUILD:
            // A building gets its picture and count but no name.
            apdat.chipModel_[id].Draw(g, 4, 12);
            return DrawCount(g, reward, 72, 89);
        case Info::GET_ITEM:
            apdat.consList_[id].DrawIcon(g, 8, 8);
            DrawName(g, apdat.consList_[id].name_, 25, 62);
            return DrawCount(g, reward, 88, 101);
        // Whatever isn't named above is taken as equipment, so the id must then be valid in
        // equipList_.
        default:
            apdat.equipList_[id].DrawIcon(g, 4, 8);
            return DrawName(g, apdat.equipList_[id].name_, 37, 74);
    }
}

void DrawLabel(Graphics& g, int kind, bool flash) {
    if (flash) {
        g.FillRect(116, 6, 55, 20, Graphics::WHITE);
    } else {
        SubForm::FillRect2(g, 116, 6, 55, 20, Rgb(0xD1A92B), Rgb(0xF5C431));
    }
    // The kind is used as an index without a check and must be 0 to 3.
    DrawCentered(g, LABELS[kind], 144, 10, 50, Rgb(0xB96800));
}

}  // namespace

void DrawFindResearchBox(Graphics& g, const Array<int>& reward, int x, int y, bool flash, bool arrow) {
    g.PushOrigin(x, y, true);
    SubForm::FillRect2(g, 0, 0, 182, 30, Rgb(0xC3D5E5), Rgb(0xF4F5F1));
    // Keeps the contents off the outermost pixel of the background on each side. Clip and origin
    // are undone in reverse order below.
    g.ClipRect(1, 1, 180, 28, true);
    DrawReward(g, reward);
    DrawLabel(g, reward[Info::REWARD_KIND], flash);
    if (arrow) DrawCommon(g, 172, 23, RESCOM_SEB_MINI_ARW, FRAME_ARROW_DOWN);
    g.PopClip();
    g.PopOrigin();
}

}  // namespace sorel::game
