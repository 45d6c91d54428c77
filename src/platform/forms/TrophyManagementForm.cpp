/*
 * Lists the platform's achievements in columns with three command rows below, and locks, unlocks
 * or resets them on the select key. Init collects the ids, Update moves one selection index
 * through achievements and commands alike and acts on it, and Draw lays the rows out anew from the
 * list. Toggle and Execute leave a message through Log, which Draw prints near the bottom until
 * Update has counted it out. Lock states aren't kept here: Draw asks Trophy about each row.
 */
#include "platform/forms/TrophyManagementForm.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/canvas/Canvas.h"
#include "app/joystick/SteamInputManager.h"
#include "app/touch/TouchOption.h"
#include "core/Guard.h"
#include "graphics/Graphics.h"
#include "platform/forms/LibraryWindow.h"
#include "platform/social/Trophy.h"
#include "storage/PlayerPrefs.h"
#include "text/language/FilledText.h"

namespace sorel::varnu::form {
namespace {

using util::Trophy;

constexpr int LOG_FRAMES = 20;
constexpr int LEFT = 25;
constexpr int TOP = 10;
constexpr int COLUMN_WIDTH = 150;
constexpr int COLUMN_ROWS = 14;  // the first column has one more

bool IsUnlocked(const std::string& id) { return Trophy::IsUnlock(Trophy::GetAchievementIndex(id)); }

void DrawRule(Graphics& g, int y) { g.FillRect(10, y, LibraryWindow::AppWidth() - 20, 1); }

}  // namespace

bool TrophyManagementForm::Init() {
    LibraryFormBase::Init();
    SetSoftLabel("", BACK);
    // Emptied first, so that a second Init doesn't list the ids twice. Slots without an id are
    // skipped, so a row isn't a slot number: if slot 0 has none, slot 1 may stand in row 0. Toggle
    // and Execute therefore look the slot up by its id.
    trophyList_.clear();
    for (int slot = 0; slot < Trophy::SLOTS; slot++) {
        if (const std::optional<std::string> id = Trophy::GetAchievementId(slot)) trophyList_.push_back(*id);
    }
    return true;
}

void TrophyManagementForm::Log(const std::string& text) {
    log_ = text;
    logTime_ = 0;
}

bool TrophyManagementForm::Update() {
    LibraryFormBase::Update();
    const int rows = CountTrophies() + COMMAND_MAX;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) {
        Turn(select_, -1, rows);
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
        Turn(select_, 1, rows);
    }
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        // Rows run on from the achievements into the commands: with 20 achievements, row 21
        // becomes command 1, ALL_RESET. With an empty list, row 0 is already ALL_UNLOCK.
        select_ < CountTrophies() ? Toggle(trophyList_.at(select_)) : Execute(select_ - CountTrophies());
    } else if (IsPushSoftLabel(BACK, 0)) {
        return Pop();
    }
    // A message logged above is counted from 0 in this same update, so it stays for 19 draws and
    // goes at the 20th count.
    if (++logTime_ >= LOG_FRAMES) log_.clear();
    return true;
}

void TrophyManagementForm::Toggle(const std::string& id) {
    const int slot = Trophy::GetAchievementIndex(id);
    if (Trophy::IsUnlock(slot)) {
        Trophy::Lock(slot);
        Log(LT("[<0>] をリセットしました", id));
    } else {
        Trophy::Unlock(slot, true);
        Log(LT("[<0>] をアンロックしました", id));
    }
}

void TrophyManagementForm::Execute(int command) {
    if (command == ALL_UNLOCK) {
        for (const std::string& id : trophyList_) Trophy::Unlock(Trophy::GetAchievementIndex(id), false);
        Log(LT("全ての実績をアンロックしました"));
    } else if (command == ALL_RESET) {
        Trophy::Clear();
        Log(LT("全ての実績をリセットしました"));
    } else {
        PlayerPrefs::DeleteKey("@STEAM_THANKS");
        PlayerPrefs::Save();
        SteamInputManager::ForgetReview();
        Log(LT("フラグをリセットしました"));
    }
}

void TrophyManagementForm::DrawRow(Graphics& g, int row, const std::string& text, int x, int y) {
    const int reach = row < CountTrophies() ? 2 : 1;
    if (row == select_) g.DrawString("○", x - 15, y);
    g.DrawString(text, x, y);
    AddTouch(ID_DLGCMD, x, y - reach, LibraryWindow::AppWidth(), 12 + 2 * reach, VALUE_SELECT | row,
             TouchOption::Create(TouchOption::FLAG_MARKER));
}

void TrophyManagementForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    const LibraryWindow window(g);
    window.Darken(192);
    g.PushFont(8);
    // Keeps the font stack balanced on the early return below too, when there is no message.
    const Guard pop([&] { g.PopFont(); });
    g.SetColor(Graphics::WHITE);

    int nameWidth = 80;
    for (const std::string& id : trophyList_) nameWidth = std::max(nameWidth, g.StringWidth(id));
    int x = LEFT, y = TOP, bottom = TOP;
    for (int row = 0; row < CountTrophies(); row++) {
        const std::string& id = trophyList_.at(row);
        DrawRow(g, row, *Filled("No.<0> <1>", fmt::format("{:<2}", row), id), x, y);
        g.DrawString(IsUnlocked(id) ? "[UNLOCK]" : "[------]", x + nameWidth + 20, y);
        y += STEP;
        bottom = std::max(bottom, y);
        // The break comes after rows 14, 28 and so on, so the first column holds rows 0 to 14 and
        // the second 15 to 28. Since y starts over at the top, bottom remembers the lowest edge
        // for the commands.
        if (row > 0 && row % COLUMN_ROWS == 0) x += COLUMN_WIDTH, y = TOP;
    }

    DrawRule(g, bottom + 11);
    DrawRow(g, CountTrophies() + ALL_UNLOCK, "All Unlock", x, bottom + 16);
    DrawRow(g, CountTrophies() + ALL_RESET, "All Reset", x, bottom + 27);
    DrawRule(g, bottom + 38);
    DrawRow(g, CountTrophies() + THANKS_RESET, "Thanks Reset", x, bottom + 43);
    if (log_.empty()) return;
    g.DrawString(log_, LibraryWindow::AppWidth() / 2, LibraryWindow::AppHeight() - 10,
                 Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM, Graphics::YELLOW);
}

}  // namespace sorel::varnu::form
