#pragma once

#include "gallery/inn/Inn.h"
#include "graphics/sprite/Balloon.h"

namespace sorel::gallery {

// The island with its inn. Windows are lit where guests live, and the coconut tells what there is to do.
class HarbourForm : public FormBase {
public:
    explicit HarbourForm(Inn& inn) : FormBase(1), inn_(inn) {}

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;

private:
    void DrawSea(Graphics& g) const;
    void DrawHouse(Graphics& g, float x, float y) const;
    static void DrawPalm(Graphics& g, float x, float y, float lean);

    Inn& inn_;
    Balloon balloon_{""};
    int frame_ = 0;
};

}  // namespace sorel::gallery
