#pragma once

#include <array>
#include <span>
#include <string>

#include "base/java/JThread.h"
#include "game/screens/shell/MyFormBase.h"

namespace sorel::game {

// The menu that sends this device's save or receives another one's by its data code. Made for one job, it shows
// nothing but that it is busy, and closes itself. It belongs above the title, not above an island: a received save is
// tried out in place of the game that is loaded, which is gone afterwards.
class MigrationForm : public MyFormBase {
public:
    static constexpr int FORMID_MIGRATION = 915;
    static constexpr int DLGID_MIG_START = 901;
    static constexpr int KEY_VALUE_MIGRATION_SELECT = 0x7D0000;
    enum : int { STATE_MIGRATION = 0 };
    enum : int { ROW_SEND = 0, ROW_RECEIVE = 1 };
    enum : int { THSTATE_NONE = -1, THSTATE_RUN = 0, THSTATE_SUCCEED = 1, THSTATE_FAILURE = 2 };
    enum : int {
        THMODE_NONE = -1,
        THMODE_START = 1,  // does nothing, as the last one
        THMODE_MIG_START = 2,
        THMODE_MIG_READ = 3,
        THMODE_MIG_CANCEL = 4,
        THMODE_MIG_STATE = 5,
        THMODE_MIG_ACCOUNTT = 6,
    };

    static Ref<MigrationForm> CreateMigration() { return MakeRef<MigrationForm>(); }
    static Ref<MigrationForm> CreateMigrationThread(int job, const std::string& code);
    MigrationForm() : MyFormBase(FORMID_MIGRATION) {}

    bool Init() override;
    bool Update() override;
    void Draw(varnu::ui::Graphics& g) override;
    std::string ToString() override { return "MigrationForm:" + std::to_string(state_); }
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;

    void ChangeState(int state);
    void ThreadStart(int job, const std::string& code);
    void ThreadInterrupt();
    int GetThreadState() const;
    static bool IsMigrationStart();
    static bool GetMigrationReboot() { return migrationReboot_; }  // a save has come, and the game has started anew

    // Outlines from the outside in; the last colour fills the rest, unless it is transparent.
    static void FillBox(varnu::ui::Graphics& g, int x, int y, int w, int h, std::span<const int> colors);

    int state_ = STATE_MIGRATION;
    int migrationSelect_ = ROW_SEND;

private:
    struct Job;

    void UpdateMenu();
    void AskForCode();
    void Apply(const Job& job);
    void Restart(const Job& job);
    void ShowFailure(const Job& job);

    // MigrationFormDraw.cpp
    void DrawLoading(varnu::ui::Graphics& g);
    void DrawMenu(varnu::ui::Graphics& g);
    void DrawRow(varnu::ui::Graphics& g, int row);

    inline static bool migrationReboot_ = false;

    int frame_ = 0;
    JThread thread_;
    Ref<Job> job_;  // until its outcome has been applied
    int thExeOrderMode_ = THMODE_NONE;
    std::string thExeOrderArg_;
    std::string instructions_;
};

}  // namespace sorel::game
