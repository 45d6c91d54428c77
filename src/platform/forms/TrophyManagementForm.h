#pragma once

#include <string>
#include <vector>

#include "app/form/LibraryFormBase.h"

namespace sorel::varnu::form {

// A developer's list of the platform's achievements, for unlocking and resetting them.
class TrophyManagementForm : public LibraryFormBase {
public:
    static constexpr int STEP = 11;  // from row to row

    TrophyManagementForm() : LibraryFormBase(FORMID_TROPHY_MANAGER) {}

    bool Init() override;
    bool Update() override;
    void Draw(ui::Graphics& g) override;

    void Log(const std::string& text);  // shown for a second
    const std::string& GetLog() const { return log_; }

private:
    enum Command { ALL_UNLOCK, ALL_RESET, THANKS_RESET, COMMAND_MAX };  // the rows below the achievements

    int CountTrophies() const { return static_cast<int>(trophyList_.size()); }
    void Toggle(const std::string& id);
    void Execute(int command);
    void DrawRow(ui::Graphics& g, int row, const std::string& text, int x, int y);

    std::vector<std::string> trophyList_;
    std::string log_;
    int logTime_ = 0;
};

}  // namespace sorel::varnu::form

namespace sorel {
using varnu::form::TrophyManagementForm;
}
