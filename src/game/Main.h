#pragma once

#include <exception>
#include <functional>

#include "app/IApplication.h"

namespace sorel::varnu::ui {
class SoundBase;
}

namespace sorel::game {

// The game as the host drives it: its start, its frames, and the last net under a frame that fails.
class Main : public IApplication {
public:
    Main() { Init(*this); }
    static Main& GetInstance() { return static_cast<Main&>(*GetCurrentApp()); }

    void OnConfig() override;
    void OnCreate() override;
    void OnUpdate() override;
    void OnDraw() override;
    void OnStop() override;
    bool OnSaveBeforeClose() override;
    void OnDestroy() override;
    Ptr<varnu::form::FormManagerBase> GetFormManager() override;

    // The music is silent while a jingle is set, and for that many frames after its end. Null brings it back.
    static void SetJingle(const Ref<varnu::ui::SoundBase>& jingle, int wait);
    static const Ref<varnu::ui::SoundBase>& GetJingle();
    static constexpr int JINGLE_WAIT = 20;

    // Makes the form that sends an error to the makers. Without it the player isn't asked to.
    inline static std::function<Ref<varnu::form::FormBase>(const std::exception_ptr&)> CreateReportForm;

private:
    void OnFrameError(const std::exception& error);
};

}  // namespace sorel::game
