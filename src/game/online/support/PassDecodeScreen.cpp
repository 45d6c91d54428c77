// The decoder: shows the text inside a transfer code.
#include "base/java/JString.h"
#include "game/online/support/InquiryParts.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {
namespace {

enum : int { PASS_INPUT = inquiry::FIELD_LINE, PASS_COPY = inquiry::FIELD_TEXT, PASS_END };
constexpr int LENGTH = 2048;

// Both fields' panels end here. Text from the result's panel is dropped, because the focus is then
// on PASS_COPY and the result is for reading and copying only.
void Decode(SubForm& form, const std::string& code) {
    if (form.value1_ != PASS_INPUT) return;
    // Kept before decoding, so that a code that fails is still there to be corrected when the
    // field is opened again.
    form.passWord_ = code;
    try {
        form.passDecode_ = JString::New(AppData::PassworDecode(code));
    } catch (const FormatException&) {
        // The message takes the place of the result, so the drawing needs no case for a failure.
        form.passDecode_ = "解析に失敗しました";
    }
}

void OpenField(SubForm& form) {
    const bool input = form.value1_ == PASS_INPUT;
    const auto panel = MakeRef<MainPanel>(input ? "暗号入力" : "解析結果",
                                          (input ? form.passWord_ : form.passDecode_).value_or(""), LENGTH);
    panel->SetProhibition({});  // codes have slashes
    panel->SetEndMark(false);
    inquiry::OpenPanel(form, *panel, Decode);
}

}  // namespace

bool SubForm::ProPassDecode() {
    // PASS_END is 2, the number of fields, so value1_ stays 0 or 1.
    value1_ = Wrap(value1_ + RepeatY(), PASS_END);
    if (!IsDecide()) return IsBack() ? Pop() : true;
    OpenField(*this);
    return true;
}

void SubForm::DrawPassDecode(Graphics& g) {
    static const std::string NOTHING;
    inquiry::DrawFields(*this, g, "解析所", "暗号", passWord_ ? *passWord_ : NOTHING, "暗号の入力");
    // Null until a first code has been entered; the field stays blank till then.
    if (passDecode_) g.DrawString(*passDecode_, 15, 84, Graphics::ANCHOR_DEFAULT, AppData::COLOR_FONT_BLACK);
}

const SubScreen PASS_DECODE({SubForm::TYPE_PASS_DECODE}, nullptr, &SubForm::ProPassDecode, &SubForm::DrawPassDecode);

}  // namespace sorel::game
