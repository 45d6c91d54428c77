#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>

#include "platform/panel/FepPanel.h"

namespace sorel::varnu::ui {
class Canvas;
}

namespace sorel::zrt::panel {

// Asks the player for a text: with OK and back, with checks of what was typed and a warning for each. The text goes to
// the delegate: with a U+0008 at its end when it was changed, which keeps it from being translated, and null after
// back.
class MainPanel : public varnu::panel::FepPanel {
public:
    using OnFinishMethod = std::function<void(const std::optional<std::string>& result)>;

    // How a check ended.
    static constexpr int TB_OK = 0;
    static constexpr int TB_NG_OVER = 1;
    static constexpr int TB_NG_SYMBOL = 2;
    static constexpr int TB_NG_EMPTY = 3;
    static constexpr int TB_NG_SYMBOL2 = 4;
    static constexpr int TB_NG_WORD = 5;

    MainPanel();
    // Up to a maximum length of 3 characters count; above, half-width ones in Japanese and the text's width elsewhere.
    MainPanel(const std::string& label, const std::string& defaultText, int maxLength, int inputMode,
              const std::optional<std::string>& itemName);
    ~MainPanel() override;

    virtual void Show(varnu::ui::Canvas& canvas, OnFinishMethod onFinish);  // returns at once
    virtual std::optional<std::string> Show(varnu::ui::Canvas& canvas);     // blocks; not for the UI thread
    void ReStart() { Start(); }

    void SetProhibition(std::u32string characters) { prohibition_ = std::move(characters); }
    void SetItemName(const std::string& name) { itemName_ = name; }
    void SetEndMark(bool enable) { endMark_ = enable; }
    void SetTrim(bool enable) { trim_ = enable; }
    static int GetStringWidth(const std::string& text);
    static bool IsSupportsLanguage();  // the keyboard of one console has no Thai

    void ComponentAction(varnu::panel::Component& component, int type, int parameter) override;

protected:
    void Init(const std::string& label, const std::string& defaultText, int maxLength, int inputMode,
              const std::optional<std::string>& itemName);

private:
    void KeepCanvas(varnu::ui::Canvas& canvas);
    int Check(const std::string& entry) const;  // TB_OK or what is wrong
    bool IsTooLong(const std::string& entry) const;
    void Warn(int outcome);
    void End(const std::optional<std::string>& result);

    Ptr<varnu::ui::Canvas> bkCanvas_;
    std::array<std::optional<std::string>, 4> bkSoftLabels_;
    OnFinishMethod onFinishMethod_;
    int maxLength_ = 0;
    int maxWidth_ = 0;
    int inputMode_ = 2;
    std::u32string prohibition_ = U"/|<>";
    std::string itemName_ = "名前";
    bool endMark_ = true;
    bool trim_ = false;
    std::string defaultText_;   // as it stood in the box
    std::string originalText_;  // as the caller gave it
    bool end_ = false;
    bool isBlocking_ = false;
    std::optional<std::string> result_;
};

}  // namespace sorel::zrt::panel
