#pragma once

#include "game/ids/Common.h"
#include "game/screens/shell/MyFormBase.h"

namespace sorel::game {

// A developer's overlay of the frame rate and the last draw and update times. FormManager::SetPrintForm shows it.
class PrintForm : public MyFormBase {
public:
    PrintForm() : MyFormBase(FORMID_PRINT) {}

    bool Update() override { return true; }
    void Draw(varnu::ui::Graphics& g) override;
    bool Finish() override { return true; }
    bool CheckMainWindow() override { return false; }

private:
    int loop_ = 0;  // draws, as long as the labels show
};

}  // namespace sorel::game
