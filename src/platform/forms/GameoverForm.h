#pragma once

#include "app/form/LibraryFormBase.h"

namespace sorel::varnu::form {

// Asks the player to restart the game, on consoles, where a game may not end itself. It never closes.
class GameoverForm : public LibraryFormBase {
public:
    GameoverForm() : LibraryFormBase(FORMID_GAMEOVER) {}

    bool Init() override;
    void Draw(ui::Graphics& g) override;
};

}  // namespace sorel::varnu::form

namespace sorel {
using varnu::form::GameoverForm;
}
