/*
 * Draws the animations of a package, by the number they have in seb. The Draw methods end in
 * DrawFrame with one frame and layer, while most Render methods go through RenderLayers, which
 * sets the depth for each run of layers and then draws them one by one. Methods without a frame
 * take the animation's current one, and those with a frame wrap it first. The anchored ones shift
 * the animation for the length of a single draw. A number must belong to a loaded animation, as
 * the slot is used unchecked.
 */
#include <climits>

#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"

namespace sorel::varnu::ui {

// Lets callers count on past the end: with 8 frames, frame 10 is drawn as frame 2.
int ResourceManager::WrapFrame(int id, int frame) const { return Mod(frame, seb[id]->GetMaxFrame()); }

void ResourceManager::DrawFrame(Graphics& g, float x, float y, int id, int frame, int layer) {
    // Both image tables are handed on, the package's own and the replacements that GetImage also
    // looks at.
    seb[id]->DrawFrame(g, x, y, img, customImages_, frame, layer);
}

void ResourceManager::DrawFrameAnchor(Graphics& g, float x, float y, int id, int frame, int layer, int anchor) {
    // Taken at 0, 0, the anchor position is a pure offset, and x and y are added by the draw
    // itself.
    const std::array<float, 2> offset = GetSebAnchorPosition(0, 0, id, frame, anchor);
    Seb& animation = *seb[id];
    animation.SetOffset(offset[0], offset[1]);
    // The offset is kept in the animation, which all draws of this number share. The guard clears
    // it even when drawing throws; otherwise the next draw would be shifted too.
    const Guard clear([&] { animation.ClearOffset(); });
    DrawFrame(g, x, y, id, frame, layer);
}

void ResourceManager::DrawSeb(Graphics& g, float x, float y, int id) {
    seb[id]->PushThisFrameRender();
    DrawFrame(g, x, y, id, seb[id]->GetCurFrame(), -1);
}
void ResourceManager::DrawSeb(Graphics& g, float x, float y, int id, int frame, int layer) {
    DrawFrame(g, x, y, id, WrapFrame(id, frame), layer);
}
void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int id, int anchor) {
    seb[id]->PushThisFrameRender();
    DrawFrameAnchor(g, x, y, id, seb[id]->GetCurFrame(), -1, anchor);
}
void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int id, int frame, int anchor) {
    DrawSebAnchor(g, x, y, id, frame, -1, anchor);
}
void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int id, int frame, int layer, int anchor) {
    DrawFrameAnchor(g, x, y, id, WrapFrame(id, frame), layer, anchor);
}

template <class Draw>
void ResourceManager::RenderLayers(Graphics& g, int depth, int id, int frame, Draw draw) {
    // Without depth information nothing is drawn.
    const Ptr<const std::vector<DepthInfo>> runs = seb[id]->GetDepthInfo(frame, 1, 0, INT_MAX);
    if (!runs) return;
    for (const DepthInfo& run : *runs) {
        // The depth of a run counts from the caller's: a run of depth 2 drawn at 10 lies at 12.
        // With start 3 and last 5 it covers layers 3, 4 and 5. The last depth stays set on g
        // afterwards.
        g.SetDepth(static_cast<float>(run.depth + depth));
        for (int layer = run.start; layer <= run.GetLast(); layer++) draw(layer);
    }
}

void ResourceManager::RenderSeb(Graphics& g, float x, float y, int depth, int id) {
    const int frame = seb[id]->GetCurFrame();
    RenderLayers(g, depth, id, frame, [&](int layer) { DrawFrame(g, x, y, id, frame, layer); });
}
void ResourceManager::RenderSeb(Graphics& g, float x, float y, int depth, int id, int frame) {
    // Wrapped once up front, because the depth lookup and DrawFrame both take the frame as it is.
    const int wrapped = WrapFrame(id, frame);
    RenderLayers(g, depth, id, wrapped, [&](int layer) { DrawFrame(g, x, y, id, wrapped, layer); });
}
void ResourceManager::RenderSeb(Graphics& g, float x, float y, int depth, int id, int frame, int layer) {
    // A single layer lies at exactly the given depth; the animation's own depths aren't added.
    g.SetDepth(static_cast<float>(depth));
    DrawSeb(g, x, y, id, frame, layer);
}
void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, int depth, int id, int anchor) {
    const int frame = seb[id]->GetCurFrame();
    RenderLayers(g, depth, id, frame, [&](int layer) { DrawFrameAnchor(g, x, y, id, frame, layer, anchor); });
}
void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, int depth, int id, int frame, int anchor) {
    const int wrapped = WrapFrame(id, frame);
    RenderLayers(g, depth, id, wrapped, [&](int layer) { DrawFrameAnchor(g, x, y, id, wrapped, layer, anchor); });
}
void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, int depth, int id, int frame, int layer,
                                      int anchor) {
    g.SetDepth(static_cast<float>(depth));
    DrawSebAnchor(g, x, y, id, frame, layer, anchor);
}

std::array<float, 2> ResourceManager::GetSebAnchorPosition(float x, float y, int id, int frame, int anchor) const {
    const Rect bounds = seb[id]->GetBoundingRect(frame);
    // The corner of the frame's bounding rectangle is taken off, so the anchor refers to the
    // picture and not to the animation's origin: with X at -10 and x at 0, the calculation starts
    // from 10. The frame isn't wrapped here.
    return Graphics::GetAnchorPositionF(x - static_cast<float>(bounds.X), y - static_cast<float>(bounds.Y),
                                        static_cast<float>(bounds.Width), static_cast<float>(bounds.Height), anchor);
}
std::array<float, 2> ResourceManager::GetSebAnchorPositionF(float x, float y, int id, int frame, int anchor) const {
    return GetSebAnchorPosition(x, y, id, frame, anchor);
}

const Ref<Image>& ResourceManager::GetImage(int texId) const {
    const auto custom = customImages_.find(texId);
    // A replacement counts only while it is there and not disposed; after that the package's own
    // image shows again. The result refers to the slot itself, so it holds only as long as the
    // slot does.
    return custom != customImages_.end() && custom->second && !custom->second->IsDisposed() ? custom->second
                                                                                            : img[texId];
}

}  // namespace sorel::varnu::ui
