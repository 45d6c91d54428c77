#pragma once

#include <cstdint>

#include "app/form/FormManagerBase.h"

namespace sorel::game {

// The game's stack of forms, at 20 frames a second. It plays the frame's sound effects after the update, and lets a
// talk pause when the speaker changes.
class FormManager : public FormManagerBase {
public:
    static constexpr int FRAME_RATE = 20;

    static FormManager& GetInstance();

    // How long the last passes took, for the performance overlay.
    int64_t updateMSec_ = 0;
    int64_t drawMSec_ = 0;

protected:
    void PreUpdate() override;
    void Updated() override;
    void PreDraw() override;
    void Drawn() override;

private:
    FormManager();

    int lastTopFormId_ = -1;
    int lastTopFormType_ = -1;
    int lastTopFormChara_ = 0;
    int64_t beginUpdateTime_ = 0;
    int64_t beginDrawTime_ = 0;
};

}  // namespace sorel::game
