#pragma once

#include <atomic>
#include <string>

#include "base/java/JThread.h"
#include "game/screens/shell/MyFormBase.h"

namespace sorel::game {

// The loading screen. Its worker, the loader, reads the packages and tables and greets the server; then the title takes
// over. A change of language comes back here.
class BootForm : public MyFormBase {
public:
    enum : int { STATE_BOOT = 0, STATE_LOAD = 2, STATE_REGIST = 3, STATE_ERROR = 4, STATE_FINISH = 5 };

    BootForm();

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    std::string ToString() override;

    // The loader writes these, and the form shows them.
    std::atomic<int> state_ = STATE_BOOT;
    std::atomic<int> loadCnt_ = 0;
    std::atomic<int> loadMax_ = 0;

private:
    static constexpr int WAIT = 4;  // frames for each dot of the status text
    static constexpr int BOW_STEPS = 5;

    void ChangeState(int state);
    void ShowError();

    // BootFormLoader.cpp, BootFormTables.cpp: on the loader's thread.
    void Run();
    bool LoadData();
    bool StartServices();
    void Bow();
    void Fail(const std::string& message, const std::exception& error);
    void Load();

    // BootFormDraw.cpp
    std::string StatusText(const std::string& text) const;
    void LoadBox(Graphics& g, const std::string& text, int cnt, int num, int fontOff);

    std::atomic<int> frame_ = 0;    // since the state changed
    std::atomic<int> bowWait_ = 0;  // counts down while the mascot bows
    std::string error_;             // written before the state becomes STATE_ERROR
    int waveFrame_ = 0;
    Ref<varnu::ui::ResourceManager> resLoad_;
};

}  // namespace sorel::game
