#pragma once

#include "app/form/LibraryFormBase.h"

namespace sorel::varnu::form {

// Explains the controller's on-screen cursor. It closes as soon as that mode is off.
class ControllerForm : public LibraryFormBase {
public:
    static constexpr int FRAME_MAX = 24;

    ControllerForm() : LibraryFormBase(FORMID_CONTROLLER) {}
    static void Start();  // once in a run

    bool Init() override;
    bool Update() override;
    void Draw(ui::Graphics& g) override;

private:
    inline static bool disp = false;

    int frame_ = 0;
};

}  // namespace sorel::varnu::form

namespace sorel {
using varnu::form::ControllerForm;
}
