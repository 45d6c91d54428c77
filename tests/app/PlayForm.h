/*
 * Declares the random form that Play makes in all its kinds. Play decides on the kind and on
 * whether it is a main window; everything else is rolled from the dice of that Play while the form
 * lives.
 */
#pragma once

#include "app/Play.h"
#include "app/form/FormBase.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Balloon.h"
#include "text/layout/TextLayout.h"

namespace sorel {

class TouchEvent;

// A form that draws one kind of things, each at random places and in random modes, with areas to touch.
class PlayForm : public FormBase {
public:
    // KINDS is the count that Play::MakeForm rolls below, so a new kind goes before it and needs a
    // case in DrawKind, where anything unknown is drawn as OFFSCREEN.
    enum Kind { SHAPES, IMAGES, SPRITES, TEXTS, MESSAGE, OFFSCREEN, KINDS };

    PlayForm(Play& play, int kind, bool main) : FormBase(1), play_(play), kind_(kind), main_(main) {}

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    bool CheckMainWindow() override { return main_; }
    // The arguments are ignored: all four touch areas share one value.
    int GetTouchValue(int, int) override { return value_; }
    void SetTouchValue(int, int value) override { value_ = value; }

private:
    void Act();
    void Answer(const TouchEvent& event);
    void DrawKind(Graphics& g);
    void DrawShapes(Graphics& g);
    void DrawImages(Graphics& g);
    void DrawSprites(Graphics& g);
    void DrawTexts(Graphics& g);
    void DrawMessage(Graphics& g);
    void DrawModes(Graphics& g);
    // Runs from -20 to 259 on a width of 240, so things also lie across the edges or outside.
    float X() const { return static_cast<float>(play_.Roll(Play::WIDTH + 40) - 20); }
    float Y() const { return static_cast<float>(play_.Roll(Play::HEIGHT + 40) - 20); }
    float Size() const { return static_cast<float>(play_.Roll(90)); }
    // Alpha goes into the top byte: 0x80 << 24 | 0x123456 gives 0x80123456.
    int Color() const { return play_.Roll(0x1000000) | play_.Roll(256) << 24; }
    const char* AnyText() const;
    // Combines one of 1, 2, 4 with one of 16, 32, 64, such as 2 | 32 = 34.
    int Anchor() const { return 1 << play_.Roll(3) | 16 << play_.Roll(3); }

    Play& play_;
    const int kind_;
    const bool main_;
    int value_ = 0;
    Array<Ref<Image>> images_;
    Ref<Offscreen> offscreen_;
    TextLayout message_;
    Balloon balloon_{""};
};

}  // namespace sorel
