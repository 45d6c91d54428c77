#pragma once

#include <span>

#include "game/screens/shell/MyFormBase.h"
#include "online/managers/LineupManager.h"

namespace sorel::game {

// Recommends another game on the way to the title: the first that the lineup has drawn.
class LineupForm : public MyFormBase {
public:
    static constexpr int FORMID_LINEUP = 903;
    enum : int { TYPE_MAIN = 0 };

    explicit LineupForm(int type = TYPE_MAIN) : MyFormBase(FORMID_LINEUP), type_(type) {}

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    bool CheckMainWindow() override { return false; }
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;
    std::string ToString() override { return "LineupForm:" + std::to_string(type_); }

private:
    int Button() const { return static_cast<int>(linups_.size()); }  // its selection follows the entries'
    void DrawPicture(Graphics& g, int left, int top);
    void DrawExplanation(Graphics& g, int left, int top);
    void DrawButton(Graphics& g, int left, int top);
    void LayOutExplanation();

    int type_;
    int select_ = 0;
    int frame_ = 0;
    bool push_ = false;  // the explanation is out, and the form takes input
    LineupManager::Entries linups_;
    Own<TextLayout> lay_;
    std::span<const int> clip_;  // the heights by which the explanation opens
    Ref<ResourceManager> resLineupLayout_;
};

}  // namespace sorel::game
