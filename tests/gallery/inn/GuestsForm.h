#pragma once

#include "gallery/inn/Inn.h"

namespace sorel::gallery {

// The guests at the door, in a list that scrolls under the finger.
class GuestsForm : public FormBase {
public:
    explicit GuestsForm(Inn& inn) : FormBase(2), inn_(inn) {}

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    bool ProcessBackKey() override { return Pop(); }
    int GetTouchValue(int, int) override { return top_; }
    void SetTouchValue(int type, int value) override;

private:
    void DrawGuest(Graphics& g, int number, float y) const;
    bool OnTouchEvent(TouchEvent& event);

    Inn& inn_;
    int top_ = 0;  // the first visible guest
    int frame_ = 0;
};

}  // namespace sorel::gallery
