/*
 * Draws a list of 20 lines, 8 of them visible, beside a scroll bar and above a button that counts
 * its clicks. Init hooks OnTouchEvent into the view, and Finish takes it out. Each Draw registers
 * the touch areas where it has just drawn; their events change top and clicks, which the next Draw
 * shows. The first visible line can also be read and set as a touch value, and dragging goes
 * through that same setter.
 */
#pragma once

#include <fmt/format.h>

#include <algorithm>

#include "app/form/FormBase.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "app/touch/TouchOption.h"
#include "graphics/Graphics.h"

namespace sorel {

// A list that scrolls under the finger, with a scroll bar, and a button that lights while it is held.
class ListForm : public FormBase {
public:
    enum { LIST = 1, BUTTON = 2, BAR = 3, TRACK = 4 };
    static constexpr int KIND_TOP = 0x10000;  // the first visible line as a touch value
    static constexpr int LINES = 20;
    static constexpr int VISIBLE = 8;
    static constexpr int LINE_HEIGHT = 16;
    static constexpr int X = 8, Y = 8, WIDTH = 150, HEIGHT = VISIBLE * LINE_HEIGHT;
    static constexpr int BAR_X = X + WIDTH + 4, BAR_WIDTH = 14;
    static constexpr int BUTTON_Y = Y + HEIGHT + 10, BUTTON_HEIGHT = 26;

    int top = 0;
    int clicks = 0;

    explicit ListForm(const Ref<SurfaceBase>& view) : FormBase(1), view_(view) {}

    bool Init() override {
        view_->SetScrollComponent(TRACK, {BAR});
        // The function holds a bare pointer to the form, so it mustn't be called after the form is
        // gone.
        view_->RegistTouchEventHook(Self(), [this](TouchEvent& event) { return OnTouchEvent(event); });
        return true;
    }
    bool Finish() override {
        view_->UnregistTouchEventHook(*this);
        return true;
    }
    int GetTouchValue(int type, int /*index*/) override { return type == KIND_TOP ? top : 0; }
    void SetTouchValue(int type, int value) override {
        if (type == KIND_TOP) top = std::clamp(value, 0, LINES - VISIBLE);
    }

    void Draw(Graphics& g) override {
        const bool isDragged = view_->CheckFirstTouch(LIST);
        for (int i = 0; i < VISIBLE; i++) {
            const auto y = static_cast<float>(Y + i * LINE_HEIGHT);
            // One pixel less than the line's height leaves a gap to the next.
            g.FillRect(X, y, WIDTH, LINE_HEIGHT - 1, isDragged ? 0xFF406080 : 0xFF304860);
            g.DrawString(fmt::format("Line {}", top + i + 1), X + 4, y + 2, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
        }
        // A step of the drag is as high as a line, so the list keeps up with the finger.
        view_->AddTouchComponent(LIST, X, Y, WIDTH, HEIGHT, 0, TouchOption::Drag(0, LINE_HEIGHT));

        // The bar's share of a line: 128 / 20 = 6.4. The thumb is 8 of these high, 51.2, and at
        // the last place begins at 76.8 and so ends just at 128.
        constexpr float STEP = static_cast<float>(HEIGHT) / LINES;
        g.FillRect(BAR_X, Y, BAR_WIDTH, HEIGHT, 0xFF203040);
        g.FillRect(BAR_X, Y + STEP * static_cast<float>(top), BAR_WIDTH, STEP * VISIBLE,
                   view_->CheckFirstTouch(BAR) ? Graphics::YELLOW : Graphics::SILVER);
        const Ref<TouchOption> bar = TouchOption::Drag(0, STEP);
        view_->AddTouchComponent(BAR, BAR_X, Y, BAR_WIDTH, HEIGHT, KIND_TOP, bar->Arg({LINES, VISIBLE, -1}));
        view_->AddTouchComponent(TRACK, BAR_X, Y, BAR_WIDTH, HEIGHT, 0, nullptr);

        g.FillRoundRect(X, BUTTON_Y, WIDTH, BUTTON_HEIGHT, 6, view_->CheckTouch(BUTTON) ? 0xFFE0A020 : 0xFF806010);
        g.DrawString(fmt::format("Clicked: {}", clicks), X + WIDTH / 2, BUTTON_Y + BUTTON_HEIGHT / 2,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, Graphics::WHITE);
        view_->AddTouchComponent(BUTTON, X, BUTTON_Y, WIDTH, BUTTON_HEIGHT, 0, nullptr);
    }

private:
    // The list follows the finger, so it scrolls the other way; the bar goes with it.
    bool OnTouchEvent(TouchEvent& event) {
        const int id = event.component->id;
        if (id == BUTTON && event.type == TouchEvent::TYPE_CLICK) clicks++;
        // Two steps down take top from 5 to 3 on the list, and from 5 to 7 on the bar.
        if (event.type == TouchEvent::TYPE_GRID_DRAG) SetTouchValue(KIND_TOP, top + (id == BAR ? event.dy : -event.dy));
        return id == TRACK;
    }

    Ref<SurfaceBase> view_;
};

}  // namespace sorel
