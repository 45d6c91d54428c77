/*
 * Sorts incoming primitives into layers and groups, and writes their vertices and indices there.
 * ReadyAddition chooses the group by the manager's current depth layer, fixes the base for the
 * indices and moves the manager's shared depth nearer. Vertices then take that depth, and
 * AddIndicies reports each run of indices to the manager for recording and for the order of
 * translucent drawing.
 */
#include "graphics/backend/MeshBuilder.h"

#include <algorithm>

#include "graphics/backend/Material.h"
#include "graphics/backend/MeshManager.h"

namespace sorel::varnu::graphics {

namespace {

// A group that has grown past one of these gets no further primitive.
constexpr size_t MAX_VERTICIES = 59999;
// Tested before a primitive, not after it. A group with 54996 indices still takes a quad and
// reaches 55002, and the next primitive opens another group.
constexpr size_t MAX_INDICIES = 54999;

// A queue of exactly 2500 still counts as opaque.
constexpr int FIRST_TRANSLUCENT_QUEUE = 2500;

// Offscreen pictures have enough depth bits for steps so small that primitives stay between two whole depths.
constexpr float COARSE_SCALE = 1024;
constexpr float FINE_SCALE = 1.5F;
// Makes a step of 107.52 at the coarse scale and of 0.1575 at the fine one, where about six
// primitives fit between two whole depths.
constexpr float STEP_RATIO = 0.105F;

}  // namespace

MeshBuilder::Layer::Layer(int number) : layer(number) { groups.push_back(MakeOwn<Group>()); }

int MeshBuilder::Layer::GetIndexCount() const {
    int count = 0;
    for (const Own<Group>& group : groups) count += group->IndexCount();
    return count;
}

// The step is worked out from the scale, so depthScale_ has to stay declared before depthStep_.
MeshBuilder::MeshBuilder(MeshManager& manager, const Ref<Material>& material)
    : manager_(manager),
      material_(material),
      vertexColor_(!material->UntiColor),
      isTranslucent_(material->GetShader()->Queue() > FIRST_TRANSLUCENT_QUEUE),
      depthScale_(manager.GetOffscreen() && !manager.IsLowDepth() ? FINE_SCALE : COARSE_SCALE),
      depthStep_(depthScale_ * STEP_RATIO) {
    // There is a layer from the start, because GetLayer looks at currentLayer_ without asking for
    // null.
    layers_.push_back(MakeOwn<Layer>(0));
    currentLayer_ = layers_.front().Get();
    currentGroup_ = &currentLayer_->Current();
}

MeshBuilder::~MeshBuilder() = default;

// Empties the lists but keeps layers, groups and their capacity. The pointers to the current layer
// and group stay valid, though they may name a later group until the next ReadyAddition.
void MeshBuilder::Reset() {
    for (const Own<Layer>& layer : layers_) {
        for (const Own<Group>& group : layer->groups) {
            group->verticies.clear();
            group->texcoords.clear();
            group->colors.clear();
            group->indicies.clear();
            group->removeIndicies.clear();
        }
        layer->currentGroup = 0;
    }
}

MeshBuilder::Layer& MeshBuilder::GetLayer() {
    const int number = manager_.CurrentDepthLayer;
    // Saves the search as long as the layer stays the same.
    if (currentLayer_->layer == number) return *currentLayer_;
    for (const Own<Layer>& layer : layers_) {
        if (layer->layer == number) return *layer;
    }
    // Layers are owned one by one, so pointers to the others hold when this list grows.
    layers_.push_back(MakeOwn<Layer>(number));
    return *layers_.back();
}

void MeshBuilder::ReadyAddition() {
    currentLayer_ = &GetLayer();
    currentGroup_ = &currentLayer_->Current();
    if (currentGroup_->verticies.size() > MAX_VERTICIES || currentGroup_->indicies.size() > MAX_INDICIES) {
        auto& groups = currentLayer_->groups;
        // A group left from an earlier frame is used again; a new one is made only behind the
        // last. With one group, currentGroup goes from 0 to 1, which equals the size, so a second
        // is added.
        if (static_cast<size_t>(++currentLayer_->currentGroup) == groups.size()) groups.push_back(MakeOwn<Group>());
        currentGroup_ = &currentLayer_->Current();
    }
    currentGroup_->change = true;
    // Indices of the primitive count from here. Taken after the change of group, or they would
    // point into the wrong vertices.
    currentGroup_->head = static_cast<int>(currentGroup_->verticies.size());
    // Smaller is nearer, and 0 is the limit: primitives beyond it share that depth. The value
    // belongs to the manager, so the order holds across builders.
    if (depthStepEnable_) manager_.CurrentDepth = std::max(0.0F, manager_.CurrentDepth - depthStep_);
}

void MeshBuilder::Append(const host::Vec3& position, const host::Vec2& texcoord, const host::Color& color) {
    // At the coarse scale a z of 0.5 adds 512, so with a current depth of 3000 the vertex lies at
    // 3512.
    const float depth = std::max(0.0F, depthScale_ * position.z + manager_.CurrentDepth);
    currentGroup_->verticies.push_back({position.x, position.y, depth});
    currentGroup_->texcoords.push_back(texcoord);
    // The colours are either empty or as many as the vertices, which the closing of gaps in the
    // manager relies on.
    if (vertexColor_) currentGroup_->colors.push_back(color);
}

void MeshBuilder::AddVertex(const host::Vec3& position, float u, float v, const host::Color& color) {
    Append(position, {u, v}, color);
}

void MeshBuilder::AddIndicies(std::span<const int> tris) {
    Group& group = *currentGroup_;
    // Read before the indices are added, as the manager needs the place where the run starts. With
    // head 8, a quad's 0, 1, 2, 0, 2, 3 become 8, 9, 10, 8, 10, 11.
    const int first = group.IndexCount();
    for (const int index : tris) group.indicies.push_back(group.head + index);
    manager_.NoteIndicies(*this, currentLayer_->layer, group, first, static_cast<int>(tris.size()));
}

void MeshBuilder::AddTriangleIndicies() {
    static constexpr int TRIANGLE[] = {0, 1, 2};
    AddIndicies(TRIANGLE);
}

void MeshBuilder::AddQuadIndicies() {
    static constexpr int QUAD[] = {0, 1, 2, 0, 2, 3};
    AddIndicies(QUAD);
}

void MeshBuilder::AddQuad(std::span<const host::Vec3, 4> corners, float tu, float tv, float tw, float th,
                          const host::Color& color) {
    ReadyAddition();
    Append(corners[0], {tu, tv + th}, color);
    Append(corners[1], {tu + tw, tv + th}, color);
    Append(corners[2], {tu + tw, tv}, color);
    Append(corners[3], {tu, tv}, color);
    AddQuadIndicies();
}

void MeshBuilder::AddQuad(const RectangleF& rect, float tu, float tv, float tw, float th, const host::Color& color) {
    // The top edge gets tv + th and the bottom edge tv. With tv 0 and th 1, the top reads the
    // texture at 1.
    const std::array<host::Vec3, 4> corners = {host::Vec3{rect.left, rect.top, 0}, host::Vec3{rect.right, rect.top, 0},
                                               host::Vec3{rect.right, rect.bottom, 0},
                                               host::Vec3{rect.left, rect.bottom, 0}};
    AddQuad(corners, tu, tv, tw, th, color);
}

int MeshBuilder::GetTriangleCount() const {
    int count = 0;
    for (const Own<Layer>& layer : layers_) count += layer->GetIndexCount();
    // Divided once at the end, over the indices of every layer and group.
    return count / 3;
}

int MeshBuilder::GetVertexCount() const {
    size_t count = 0;
    for (const Own<Layer>& layer : layers_) {
        for (const Own<Group>& group : layer->groups) count += group->verticies.size();
    }
    return static_cast<int>(count);
}

}  // namespace sorel::varnu::graphics
