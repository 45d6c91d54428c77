#pragma once

#include "graphics/Graphics.h"
#include "graphics/sprite/Sprite.h"
#include "storage/ResourceManager.h"

// Drawing that cuts pieces out of a package's pictures by itself, instead of playing an animation.
namespace sorel::game {

constexpr int MARK_FOOD = -99;  // picture numbers of marks
constexpr int MARK_FIRELIGHT = -100;

// The part's rectangle of another picture, at the part's place.
void DrawPiece(Graphics& g, const Ref<varnu::ui::Image>& image, const Sprite& part, int x, int y);

// What is left of a meal: the mark's rectangle of the purse icons.
void DrawFood(Graphics& g, const Sprite& mark, int x, int y);

// A count of frames as a frame of that animation.
int WrapFrame(const ResourceManager& package, int seb, int frame);

// A picture of equal cells. The first piece of an animation tells which picture, and how large a cell is.
class IconSheet {
public:
    IconSheet(const Ref<ResourceManager>& package, int seb);

    const Sprite& Cell() const { return cell_; }
    void Draw(Graphics& g, int u, int v, int x, int y) const { DrawLeftPart(g, u, v, x, y, cell_.W(), 1); }
    void DrawLeftPart(Graphics& g, int u, int v, int x, int y, int width, int scale) const;

private:
    const ResourceManager& package_;
    Sprite cell_;
};

}  // namespace sorel::game
