/*
 * Builds the panel for entering a text, checks what was typed, and hands back a result or asks
 * again. Init fills the box and derives the limits; either Show then keeps the canvas's soft
 * labels and opens the panel. A button press arrives in ComponentAction, which goes through Check
 * to End or to Warn. After a warning the panel opens again with the typed text still in the box:
 * by Start in the non-blocking case, by the loop in Show in the blocking one, with isBlocking_
 * telling them apart.
 */
#include "platform/panel/MainPanel.h"

#include <algorithm>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/Dialog.h"
#include "base/java/StringEx.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "host/threads/UiThread.h"
#include "platform/bridge/VarnuPlugin.h"
#include "platform/panel/Button.h"
#include "platform/panel/Label.h"
#include "platform/panel/TextBox.h"
#include "text/font/Font.h"
#include "text/language/Language.h"

namespace sorel::zrt::panel {
namespace {

constexpr char AS_IT_STANDS = '\b';  // keeps a text that holds it from being translated
constexpr const char* FORBIDDEN_PAIR = "';";
constexpr int COUNTED_LENGTH = 3;  // up to here characters count, whatever their width
constexpr int BACK_GUARD_MILLIS = 100;

std::string WithoutMarks(std::string text) {
    std::erase(text, AS_IT_STANDS);
    return text;
}

// Also the wide blanks that an input method types.
bool IsWhiteSpace(char32_t c) {
    return (c >= 0x9 && c <= 0xD) || c == ' ' || c == 0x85 || c == 0xA0 || c == 0x1680 ||
           (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
}

std::string Trim(const std::string& text) {
    const std::u32string characters = text::Decode(text);
    const auto begin = std::find_if_not(characters.begin(), characters.end(), IsWhiteSpace);
    // The backward search stops at begin, so a text of blanks alone gives an empty range and not a
    // reversed one.
    const auto end = std::find_if_not(characters.rbegin(), std::make_reverse_iterator(begin), IsWhiteSpace).base();
    return text::Encode(std::u32string(begin, end));
}

// The longest beginning of the text that isn't wider.
std::string CutToWidth(const std::string& text, int width) {
    // Works by whole characters, so a multi-byte one is never split. The text is measured anew
    // with each character added; if the first is already too wide, nothing remains.
    std::string beginning;
    for (const char32_t character : text::Decode(text)) {
        std::string longer = beginning;
        text::Append(longer, character);
        if (MainPanel::GetStringWidth(longer) > width) break;
        beginning = std::move(longer);
    }
    return beginning;
}

bool HasReadableLabel() {
    return Config::Platform() != Config::NSwitch ||
           (!Language::GetLanguageCode().empty() && MainPanel::IsSupportsLanguage());
}

}  // namespace

MainPanel::MainPanel() = default;
MainPanel::~MainPanel() = default;

MainPanel::MainPanel(const std::string& label, const std::string& defaultText, int maxLength, int inputMode,
                     const std::optional<std::string>& itemName) {
    Init(label, defaultText, maxLength, inputMode, itemName);
}

void MainPanel::Init(const std::string& label, const std::string& defaultText, int maxLength, int inputMode,
                     const std::optional<std::string>& itemName) {
    using varnu::panel::Button;
    originalText_ = defaultText;
    maxLength_ = maxLength;
    inputMode_ = inputMode;
    if (itemName) itemName_ = *itemName;
    // Only KANA input keeps the end mark and the outer blanks by default; SetEndMark and SetTrim
    // can change that after Init.
    if (inputMode != varnu::panel::TextBox::KANA) {
        endMark_ = false;
        trim_ = true;
    }
    // The width limit is that of maxLength letters 'w' plus 30 percent: if ten of them measure 60,
    // it is 78. A negative length counts as 0 here, as it would turn into a huge size_t.
    const std::string widest(static_cast<size_t>(std::max(maxLength, 0)), 'w');
    maxWidth_ = ToInt(static_cast<float>(GetStringWidth(widest)) * 1.3F);

    const auto box = MakeRef<varnu::panel::TextBox>(
        Language::Japanese() ? defaultText : CutToWidth(defaultText, maxWidth_), 20, 1, inputMode);
    box->SetInputMode(inputMode);
    box->SetMaxLength(maxLength);
    // Read back from the box, which drops U+0008, and after a possible cut to the width. An
    // untouched entry can so be recognised by comparing it with this.
    defaultText_ = box->GetText();
    Add(MakeRef<varnu::panel::Label>(HasReadableLabel() ? label : "Change Name"));
    Add(box);
    Add(MakeRef<Button>("決定"));
    Add(MakeRef<Button>("戻る"));
}

bool MainPanel::IsSupportsLanguage() {
    return Config::Platform() != Config::NSwitch ||
           !StringEx::ToLowerCase(Language::GetLanguageCode()).starts_with("th");
}

int MainPanel::GetStringWidth(const std::string& text) { return varnu::ui::Font().StringWidth(text); }

void MainPanel::Show(Canvas& canvas, OnFinishMethod onFinish) {
    KeepCanvas(canvas);
    canvas.SetSoftLabel("", "", std::nullopt, std::nullopt);
    canvas.UpdateSoftLabel();
    onFinishMethod_ = std::move(onFinish);
    Start();
}

std::optional<std::string> MainPanel::Show(Canvas& canvas) {
    KeepCanvas(canvas);
    isBlocking_ = true;
    const Guard end([&] { isBlocking_ = false; });
    // A rejected entry leaves end_ false, so the next round shows the panel again; only End stops
    // the loop.
    while (!end_) {
        UiThread::Run([&] { FepPanel::Show(); }, true);
        IApplication::Sleep(1);
    }
    return result_;
}

void MainPanel::KeepCanvas(Canvas& canvas) {
    bkCanvas_ = &canvas;
    for (size_t i = 0; i < bkSoftLabels_.size(); i++) bkSoftLabels_[i] = canvas.GetSoftLabel(static_cast<int>(i));
    end_ = false;
}

void MainPanel::ComponentAction(varnu::panel::Component& component, int type, int) {
    if (type != BUTTON_PRESSED) return;
    if (&component != btn1_.Get()) {
        Canvas::GetInstance().SetInputGuard(BACK_GUARD_MILLIS);
        End(std::nullopt);
        return;
    }
    // Line breaks turn into blanks before trimming, so one at the end goes too when trim_ is set.
    std::string entry = StringUtil::Replace(text_->GetText(), "\n", " ");
    if (trim_) entry = Trim(entry);
    const int outcome = Check(entry);
    if (outcome != TB_OK) {
        Warn(outcome);
        return;
    }
    // An untouched entry gives back the caller's own text, with its mark and any part that was cut
    // off. With endMark_ set, "Slime\b" left alone stays "Slime\b", and typing "Slimer" gives
    // "Slimer\b"; without it the marks at the end go in both cases.
    std::string result = entry == defaultText_ ? originalText_ : entry + AS_IT_STANDS;
    if (!endMark_) result.erase(result.find_last_not_of(AS_IT_STANDS) + 1);
    End(result);
}

void MainPanel::End(const std::optional<std::string>& result) {
    // Both are set before the delegate runs: if it shows this panel again, KeepCanvas clears end_,
    // and setting it later would undo that.
    result_ = result;
    end_ = true;
    const Guard restore(
        [&] { bkCanvas_->SetSoftLabel(bkSoftLabels_[0], bkSoftLabels_[1], bkSoftLabels_[2], bkSoftLabels_[3]); });
    const OnFinishMethod finish = onFinishMethod_;  // it may open the panel again, with another delegate
    if (finish) finish(result_);
}

// The first failed check decides the warning, and length comes last. The caller's own text skips
// the word check, and the text as it stood in the box skips the length check, but both must pass
// the others.
int MainPanel::Check(const std::string& entry) const {
    if (Config::CHECK_NGWORD_PANEL && entry != WithoutMarks(originalText_) && VarnuPlugin::CheckNgWord(entry)) {
        return TB_NG_WORD;
    }
    if (entry.find(FORBIDDEN_PAIR) != std::string::npos) return TB_NG_SYMBOL2;
    if (Trim(WithoutMarks(entry)).empty()) return TB_NG_EMPTY;
    if (text::Decode(entry).find_first_of(prohibition_) != std::u32string::npos) return TB_NG_SYMBOL;
    if (entry == defaultText_ || !IsTooLong(entry)) return TB_OK;  // some monsters have long names from birth
    if (!Config::DEBUG || inputMode_ != varnu::panel::TextBox::NUMBER) return TB_NG_OVER;
    Log::Info("文字数を超えましたが無視します　※デバッグ版");
    return TB_OK;
}

bool MainPanel::IsTooLong(const std::string& entry) const {
    // With a limit of 8 in Japanese, four full-width characters count 8 and fit, while five count
    // 10 and don't. With a limit of 3, any three characters fit.
    if (maxLength_ <= COUNTED_LENGTH) return text::Length(entry) > maxLength_;
    return Language::Japanese() ? GetStringLength(entry) > maxLength_ : GetStringWidth(entry) > maxWidth_;
}

// Says what is wrong, and asks again.
void MainPanel::Warn(int outcome) {
    std::string warning, argument;
    switch (outcome) {
        case TB_NG_WORD:
            warning = "入力された言葉（単語）はご使用になれません。";
            break;
        case TB_NG_SYMBOL2:
            warning = "システムの都合上 <0> は使えません";
            argument = FORBIDDEN_PAIR;
            break;
        case TB_NG_EMPTY:
            warning = "<0>を入力して下さい";
            argument = itemName_;
            break;
        case TB_NG_SYMBOL:
            warning = "システムの都合上 <0> は使えません";
            for (const char32_t character : prohibition_) {
                if (!argument.empty()) argument += ' ';
                text::Append(argument, character);
            }
            break;
        default:
            if (!Language::Japanese()) {
                warning = "内容を短くして下さい";
            } else if (inputMode_ == varnu::panel::TextBox::KANA && maxLength_ > COUNTED_LENGTH) {
                warning = "全角<0>文字以内にして下さい";
                // The limit counts half-width characters, so the message halves it: 10 is told as
                // 5 full-width ones.
                argument = std::to_string(maxLength_ / 2);
            } else {
                warning = "<0>文字以内にして下さい";
                argument = std::to_string(maxLength_);
            }
    }
    varnu::ui::Dialog dialog(varnu::ui::Dialog::DIALOG_WARNING, "ﾒｯｾｰｼﾞ");
    dialog.SetText(StringUtil::Replace(Language::TranslateText(warning), argument));
    // The callback holds a reference to the panel, since Update has already let go of current_ and
    // the panel must outlive the dialog.
    dialog.Show([this, self = shared_from_this()](int) {
        if (!isBlocking_) Start();
    });
}

}  // namespace sorel::zrt::panel
