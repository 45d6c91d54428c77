/*
 * Holds the review window's texts, colours and balloon position as plain values that Draw reads on
 * each call, so a setter takes effect with the next drawing. The result and the fade counter are
 * public: ReviewManager starts the fade through the latter before it pushes the form.
 */
#pragma once

#include <string>

#include "app/form/LibraryFormBase.h"
#include "core/Argb.h"

namespace sorel::varnu::form {

// The mascot asks for a review. The button opens the store's page; after that it closes the form.
class ReviewForm : public LibraryFormBase {
public:
    // Serves both as the length of the fade and as the period of the animation counter.
    static constexpr int FRAME_MAX = 20;
    enum { RESLUT_NONE = -1, RESLUT_CANCEL, RESLUT_REVIEW };

    ReviewForm() : LibraryFormBase(FORMID_REVIEW) {}
    ReviewForm(int viewW, int viewH, int touchDlgCmd);  // the window is centred in that size

    bool Init() override;
    bool Update() override;
    void Draw(ui::Graphics& g) override;
    bool OnTouchEvent(surface::TouchEvent& event) override;

    void SetTitleText(const std::string& text) { titleMessage_ = text; }
    void SetFukidashiText(const std::string& text) { fukidashiMessage_ = text; }  // fukidashi: the balloon
    void SetThankyouText(const std::string& text) { thanksMessage_ = text; }
    void SetWriteText(const std::string& text) { writeMessage_ = text; }
    void SetEndText(const std::string& text) { endMessage_ = text; }
    void SetTitleColor(int argb) { titleColor_ = argb; }
    void SetFukidashiColor(int argb) { fukidashiColor_ = argb; }
    void SetSelectColor(int argb) { selectColor_ = argb; }
    void SetWriteColor(int argb) { writeColor_ = argb; }
    // The versions with four parts pack them into one colour and pass it to the setter above.
    void SetTitleColor(int r, int g, int b, int a);
    void SetFukidashiColor(int r, int g, int b, int a);
    void SetSelectColor(int r, int g, int b, int a);
    void SetWriteColor(int r, int g, int b, int a);
    // Moves the balloon and its text together; the mascot stays in place.
    void SetFukidashiOffset(int offsetX, int offsetY) { fukidashiOffsetX_ = offsetX, fukidashiOffsetY_ = offsetY; }
    void SetFukidashiVisible(bool visible) { fukidashiVisible_ = visible; }

    // At -1 there is no fade and the keys work at once. Init leaves the value alone.
    int fadeFrame_ = -1;  // from 0 on the screen darkens first
    int result_ = RESLUT_NONE;

private:
    bool IsReviewed() const { return result_ == RESLUT_REVIEW; }
    // Stores the result and saves STATE_FINISH, so ReviewManager::Update does not push the form
    // again in a later run.
    void End(int result);

    // Runs from 0 to 19 and stands still during the fade.
    int frame_ = 0;
    int viewW_ = 0;
    int viewH_ = 0;
    // The id under which Draw registers the touch area.
    int touchDlgCmd_ = ID_DLGCMD;
    std::string titleMessage_ = "おねがい";
    std::string fukidashiMessage_ = "よかったらストアでレビューしてね";
    std::string thanksMessage_ = "レビューありがとう!!";
    std::string writeMessage_ = "レビューする";
    std::string endMessage_ = "戻る";
    int titleColor_ = Argb(0xFFFFFFFF);
    int fukidashiColor_ = Argb(0xFF1E1E1E);
    int selectColor_ = Argb(0xFF57F8FB);
    int writeColor_ = Argb(0xFF1E1E1E);
    int fukidashiOffsetX_ = 0;
    int fukidashiOffsetY_ = 0;
    bool fukidashiVisible_ = true;
};

}  // namespace sorel::varnu::form

namespace sorel {
using varnu::form::ReviewForm;
}
