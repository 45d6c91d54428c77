#pragma once

#include <atomic>
#include <string>

#include "game/screens/shell/MyFormBase.h"

namespace sorel::game {

// The window that says "Connecting". A form that waits for a request of its own draws it with DrawConnect.
class ConnectForm : public MyFormBase {
public:
    static constexpr int FORMID_CONNECT = 902;

    ConnectForm() : MyFormBase(FORMID_CONNECT) {}

    bool Init() override;
    bool Update() override;
    void Draw(varnu::ui::Graphics& g) override;
    std::string ToString() override { return "ConnectForm"; }

    static void DrawConnect(varnu::ui::Graphics& g);  // also moves its dots on, and pauses for the worker

    inline static std::atomic<bool> close_ = false;  // the next update closes the form

private:
    inline static int frame_ = 0;
};

}  // namespace sorel::game
