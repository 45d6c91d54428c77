#pragma once

#include <optional>
#include <string>

#include "codec/SecureProperty.h"
#include "core/Ref.h"
#include "game/ids/SoftKeys.h"

namespace sorel::varnu::surface {
class TouchEvent;
}
namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::game {

class MyFormBase;
class SubForm;

// The move of a save to another device, as the old device knows it: its state in the system record, the notice that
// shows the data code meanwhile, and the button that opens MigrationForm. For the UI thread.
class Migration {
public:
    enum : int { MIGSAVEI_MIGRATION_VER, MIGSAVEI_MIGRATION_STATE, MIGSAVEI_FORCE_MIGRATION, MIGSAVEI_END };
    enum : int { MIGSAVES_MIGRATION_CODE, MIGSAVES_END };
    enum : int { STATE_NONE = -1, STATE_STARTED = 0, STATE_COMPLETED = 1 };
    static constexpr int DLGID_MIG_CANCEL = 900;
    static constexpr int BUTTON_VALUE = 20180622;

    static Migration& GetInstance();
    virtual ~Migration() = default;

    virtual void Init() {}
    virtual Bytes Write();
    virtual void Load(const std::optional<Bytes>& data);

    static bool IsMigrationStarted();
    static bool migrationReboot_();
    int GetState() const { return migSave_.ints[MIGSAVEI_MIGRATION_STATE]; }
    const std::string& GetCode() const { return migSave_.strs[MIGSAVES_MIGRATION_CODE].Get(); }

    // The notice. Both answer false while a migration is started: the form that calls them then holds its own work.
    bool Update(MyFormBase& host);
    bool Draw(varnu::ui::Graphics& g);

    static void DrawButton(varnu::ui::Graphics& g, int x, int y);
    static bool OnTouchEvent(varnu::surface::TouchEvent& event);  // false: it was the button's

    SecureProperty migSave_;

protected:
    Migration();

    inline static Ptr<Migration> instance_;
    int CANCEL_SOFT_KEY = SOFT_MODORU;

private:
    void AskToCancel();
    void PushJob(int job) const;

    Ref<SubForm> dialog_;
    int64_t migrationCheckTime_ = 0;
};

}  // namespace sorel::game
