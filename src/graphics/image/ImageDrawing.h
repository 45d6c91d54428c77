#pragma once

#include "graphics/Graphics.h"

// What belongs to drawing an image besides its pixels.
namespace sorel::varnu::ui {

// Logs a missing image, which draws nothing.
bool CheckImage(const Ref<Image>& image);

// Notes that the image is in use, and counts the pixels taken from it.
void CountImage(Image& image, float area);

// A grey copy of a part of the picture, which lies in the texture of another image when it is in an atlas. It is kept
// for the next draw.
const Ref<Image>& GetGrayscale(Graphics& g, const Ref<Image>& image, Image& texture, float sx, float sy,
                               const RectangleF& source);

// What waits on an offscreen's image. The source is the part of it that is drawn, in pixels.
void AddTouchAreas(const Image& image, float dx, float dy, float left, float top);
void DrawTasks(Graphics& g, const Image& image, const RectangleF& destination, const RectangleF& source);

}  // namespace sorel::varnu::ui
