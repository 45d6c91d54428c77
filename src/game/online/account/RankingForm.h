#pragma once

#include <functional>
#include <string>

#include "game/screens/shell/MyFormBase.h"

namespace sorel::game {

// The rankings on the account server: a button that registers a value and opens their pages in the browser. The form
// itself shows nothing, and the game doesn't draw the button. For the UI thread.
class RankingForm : public MyFormBase {
public:
    static constexpr int FORMID_RANKING = 912;
    static constexpr int BUTTON_VALUE = 20180209;
    enum : int {
        PROC_TYPE_OPEN = 10,
        PROC_TYPE_OPEN_ALL = 11,  // does nothing
        PROC_TYPE_SET = 20,
        PROC_TYPE_SET_VIEW = 21,
        PROC_TYPE_SET_OPEN = 22,
        PROC_TYPE_SET_OPEN_ALL = 23,  // does nothing
    };

    // Shown behind the message of a server error.
    static constexpr const char *ENC_PID_ERR_01 = "E201", *ENC_PID_ERR_02 = "E202", *ENC_USRID_ERR_01 = "E211",
                                *ENC_USRID_ERR_02 = "E212", *ENC_USRID_ERR_03 = "E213", *ENC_RET_ERR_01 = "E221",
                                *ENC_RET_ERR_02 = "E222";

    RankingForm() : MyFormBase(FORMID_RANKING) {}
    std::string ToString() override { return "RankingForm"; }

    // The form that draws it hands its touches to OnButtonTouch, whose false uses one up. The value may have commas.
    static void DrawButton(varnu::ui::Graphics& g, int x, int y, int type, const std::string& value, int proc);
    static bool OnButtonTouch(varnu::surface::TouchEvent& event);

    // They return at once, and go on as the server answers. Registering needs a linked account.
    using Then = std::function<void(const std::string& reply)>;
    static void DoProcRanking(int proc, const std::string& type, const std::string& value);
    static void OpenRankPage(const std::string& type, const std::string& pid);
    static void OpenAllRankPage();
    static void SetRankData(const std::string& value, const std::string& type, const std::string& pid,
                            const Then& registered = {});
    static void SetAndViewRankData(const std::string& value, const std::string& type, const std::string& pid);
    static void SetAndOpenRankData(const std::string& value, const std::string& type, const std::string& pid);

    inline static std::string msg_;  // the last error shown

private:
    inline static std::string value_, type_;  // of the button as it was last drawn
    inline static int proc_ = 0;
};

}  // namespace sorel::game
