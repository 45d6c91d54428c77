/*
 * Turns what the builders have collected into a sorted list of draws. BeginMesh empties
 * everything, GetMeshBuilder hands out one builder for each material, and NoteIndicies hears of
 * each run of indices while primitives are added. EndMesh, or EndAlterRender after pieces were
 * removed, uploads the groups and rebuilds layerMeshes_, which RenderMesh then draws. The builders
 * share the manager's CurrentDepth and CurrentDepthLayer. The draw lists hold plain pointers to
 * builders and groups, so they must be emptied or rebuilt whenever builders go.
 */
#include "graphics/backend/MeshManager.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "app/IApplication.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "base/runtime/Log.h"
#include "base/runtime/Profiler.h"
#include "core/Numbers.h"
#include "graphics/GraphicsState.h"
#include "graphics/backend/Material.h"
#include "graphics/backend/MeshRecord.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "host/draw/Matrix4.h"
#include "host/draw/Painter.h"

namespace sorel::varnu::graphics {

namespace {

// A depth buffer of 16 bits counts as low, one of 24 doesn't.
constexpr int LOW_DEPTH_BITS = 17;  // fewer than these
// Used in place of the material's own queue, so that translucent runs of different shaders stay in
// the order in which they were added.
constexpr int TRANSLUCENT_QUEUE = 3000;
// Queue 3000 becomes 103000 in layer 1 and 203000 in layer 2. Layers stay apart as long as the
// queues within one span less than this.
constexpr int LAYER_QUEUES = 100000;
constexpr int MAX_EMPTY_FRAMES = 100;
constexpr float SCREEN_DEPTH = -99.9F;  // the farthest on the screen

// A material without an image is judged by its own mark alone.
bool IsBroken(const Material& material) {
    return material.IsDisposed() || (material.GetImage() && material.GetImage()->IsDisposed());
}

// Takes these places out of the group's indices, and the vertices with them.
void CloseGaps(MeshBuilder::Group& group, const std::vector<int>& removed) {
    // First marks the vertices of removed indices with -1, then holds each kept vertex's new
    // number. The places must be sorted and unique, and a removed piece must not share vertices
    // with one that stays. With two quads and places 0 to 5 removed, vertices 4 to 7 move to 0 to
    // 3, and the indices 4, 5, 6, 4, 6, 7 become 0, 1, 2, 0, 2, 3.
    std::vector<int> newVertex(group.verticies.size(), 0);
    for (const int index : removed) newVertex[static_cast<size_t>(group.indicies[static_cast<size_t>(index)])] = -1;
    size_t kept = 0;
    for (size_t i = 0; i < newVertex.size(); i++) {
        if (newVertex[i] == -1) continue;
        newVertex[i] = static_cast<int>(kept);
        // Moves within the same lists. The target never runs ahead of the source, so nothing is
        // overwritten before it was read.
        group.verticies[kept] = group.verticies[i];
        group.texcoords[kept] = group.texcoords[i];
        if (!group.colors.empty()) group.colors[kept] = group.colors[i];
        kept++;
    }
    group.verticies.resize(kept);
    group.texcoords.resize(kept);
    if (!group.colors.empty()) group.colors.resize(kept);

    std::vector<int> indicies;
    indicies.reserve(group.indicies.size() - removed.size());
    auto next = removed.begin();
    for (size_t i = 0; i < group.indicies.size(); i++) {
        // Both sequences rise, so one pass over the indices with a single position in the removed
        // places is enough.
        if (next != removed.end() && static_cast<size_t>(*next) == i) {
            ++next;
        } else {
            indicies.push_back(newVertex[static_cast<size_t>(group.indicies[i])]);
        }
    }
    group.indicies = std::move(indicies);
}

// Without an application, a form manager or a top form the answer is no.
bool IsMainWindow() {
    const Ptr<ui::IApplication> app = ui::IApplication::GetCurrentApp();
    const Ptr<form::FormManagerBase> forms = app ? app->GetFormManager() : nullptr;
    const Ref<form::FormBase> top = forms ? forms->GetTopForm() : nullptr;
    return top && top->CheckMainWindow();
}

// On the screen low depth alone decides; an offscreen picture must also ask for the scaling.
bool ScalesDepth(const MeshManager& meshes) {
    return meshes.IsLowDepth() && (!meshes.GetOffscreen() || meshes.GetOffscreen()->useLowDepthScaling_);
}

}  // namespace

MeshManager::MeshManager(ui::Graphics& graphics, Ptr<Offscreen> offscreen, bool dynamic)
    : graphics_(graphics),
      offscreen_(offscreen),
      dynamic_(dynamic),
      isLowDepth_((offscreen ? Offscreen::DepthBits : ui::Graphics::DepthBits) < LOW_DEPTH_BITS) {}

MeshManager::~MeshManager() { Clear(); }

// The new manager shares the target and the mode, but starts with no builders, records or meshes.
Own<MeshManager> MeshManager::MakeSlot() const { return MakeOwn<MeshManager>(graphics_, offscreen_, dynamic_); }

MeshBuilder& MeshManager::GetMeshBuilder(const Ref<Material>& material) {
    // A reference into the map, so that setting builder below also fills the entry.
    MeshBuilder*& builder = meshList_[material.Get()];
    if (builder == nullptr) {
        Own<MeshBuilder> made = MakeOwn<MeshBuilder>(*this, material);
        builder = made.Get();
        // Goes behind those of the same queue, so equal queues keep the order in which they were
        // first asked for. The place is chosen once: a queue offset changed later doesn't move the
        // builder.
        const auto place = std::upper_bound(
            sortedMeshList_.begin(), sortedMeshList_.end(), material->RenderQueue(),
            [](int queue, const Own<MeshBuilder>& other) { return queue < other->GetMaterial()->RenderQueue(); });
        sortedMeshList_.insert(place, std::move(made));
    }
    return *builder;
}

void MeshManager::BeginMesh() {
    // These lists point to builders and groups, some of which are dropped below.
    layerMeshes_.clear();
    translucent_.clear();
    // Records refer to places in indices that are about to be emptied.
    for (const Ref<MeshRecord>& record : meshRecordList_) record->Dispose();
    meshRecordList_.clear();
    meshRecord_ = nullptr;

    std::erase_if(sortedMeshList_, [&](const Own<MeshBuilder>& builder) {
        // The entry in meshList_ is erased only if the material is broken, by the short circuit,
        // so both lists lose the same builders. The builder still holds its material here, which
        // keeps the key valid.
        return IsBroken(*builder->GetMaterial()) && meshList_.erase(builder->GetMaterial().Get()) != 0;
    });
    for (const Own<MeshBuilder>& builder : sortedMeshList_) builder->Reset();
    graphics_.State().renderCache_.Reset();  // it knows builders

    CurrentDepthLayer = 0;
    CurrentDepth = frontDepth_ = DEPTH_START;
}

void MeshManager::EndMesh() {
    AlterStaticMesh = false;
    // Other forms draw other things; the main window will want its meshes again.
    if (IsMainWindow()) RemoveEmptyMeshes();
    UpdateLayerMeshes();
}

void MeshManager::RemoveEmptyMeshes() {
    std::erase_if(sortedMeshList_, [&](const Own<MeshBuilder>& builder) {
        // Any triangle starts the count again, and the builder goes at the 100th empty end of a
        // frame in a row.
        builder->emptyFrames = builder->GetTriangleCount() > 0 ? 0 : builder->emptyFrames + 1;
        return builder->emptyFrames >= MAX_EMPTY_FRAMES && meshList_.erase(builder->GetMaterial().Get()) != 0;
    });
}

void MeshManager::EndAlterRender() {
    AlterStaticMesh = false;
    for (const Own<MeshBuilder>& builder : sortedMeshList_) {
        for (const Own<MeshBuilder::Layer>& layer : builder->Layers()) {
            // Every group is closed up before the update below, which needs the new places and
            // counts.
            for (const Own<MeshBuilder::Group>& group : layer->groups) ApplyRemovals(*group);
        }
    }
    UpdateLayerMeshes();
}

// Closes the gaps that removed pieces leave, and tells the others where they have moved to.
void MeshManager::ApplyRemovals(MeshBuilder::Group& group) {
    std::vector<int> removed;
    // Takes the list away from the group, so a second call finds nothing to do.
    removed.swap(group.removeIndicies);
    if (removed.empty()) return;
    std::sort(removed.begin(), removed.end());
    // A place noted twice would otherwise shift everything behind it by one too many.
    removed.erase(std::unique(removed.begin(), removed.end()), removed.end());
    const auto moved = [&](int index) {
        // An index moves down by the number of removed places before it. With 3, 4 and 5 removed,
        // 6 becomes 3 and 2 stays.
        return index - static_cast<int>(std::lower_bound(removed.begin(), removed.end(), index) - removed.begin());
    };
    const auto move = [&](int& first, int& count) {
        // The end is worked out while first still has its old value. With 3, 4 and 5 removed, a
        // run from 0 with 9 indices keeps 6, and one from 3 with 3 indices is left with 0.
        const int end = moved(first + count);
        first = moved(first);
        count = end - first;
    };
    for (LayerMesh& run : translucent_) {
        if (run.Group == &group) move(run.First, run.Count);
    }
    // The set makes sure that a shared piece is moved once and not once for each record.
    std::set<MeshRecord::Piece*> pieces;  // combined records share theirs
    for (const Ref<MeshRecord>& record : meshRecordList_) {
        for (const std::shared_ptr<MeshRecord::Piece>& piece : record->Pieces()) {
            if (piece->group == &group) pieces.insert(piece.get());
        }
    }
    for (MeshRecord::Piece* piece : pieces) move(piece->index, piece->length);
    CloseGaps(group, removed);
}

void MeshManager::NoteIndicies(const MeshBuilder& builder, int layer, MeshBuilder::Group& group, int first, int count) {
    // An open record gets every run, opaque or translucent.
    if (meshRecord_) meshRecord_->Add(group, first, count);
    if (!builder.IsTranslucent()) return;
    if (!translucent_.empty()) {
        LayerMesh& last = translucent_.back();
        // Runs are joined only if they touch in the same group and nothing translucent came
        // between. Indices 0 to 5 followed by 6 to 11 become one run of 12; a primitive of another
        // builder in between starts a new one, which keeps the drawing order.
        if (last.Group == &group && last.First + last.Count == first) {
            last.Count += count;
            return;
        }
    }
    const int queue = TRANSLUCENT_QUEUE + builder.GetMaterial()->RenderQueueOffset() + LAYER_QUEUES * layer;
    translucent_.push_back({&builder, &group, first, count, layer, queue, 0});
}

void MeshManager::UpdateLayerMeshes() {
    const bool uploads = !dynamic_ || !host::Painter::GetInstance().Drops();  // static meshes outlast the frame
    layerMeshes_.clear();
    for (const Own<MeshBuilder>& builder : sortedMeshList_) {
        for (const Own<MeshBuilder::Layer>& layer : builder->Layers()) {
            for (const Own<MeshBuilder::Group>& group : layer->groups) {
                if (group->indicies.empty()) continue;
                // The mark is cleared only if the mesh is really uploaded. When uploading is
                // skipped it stays, and a later update catches up.
                if (uploads && std::exchange(group->change, false)) {
                    group->mesh.Set(group->verticies, group->texcoords, group->colors, group->indicies);
                }
                // Translucent groups need the upload too, but are drawn in the runs added below
                // and not as a whole.
                if (builder->IsTranslucent()) continue;
                layerMeshes_.push_back({builder.Get(), group.Get(), 0, group->IndexCount(), layer->layer,
                                        builder->GetMaterial()->RenderQueue() + LAYER_QUEUES * layer->layer, 0});
            }
        }
    }
    for (const LayerMesh& run : translucent_) {
        // Runs whose pieces were all removed have come down to 0.
        if (run.Count > 0) layerMeshes_.push_back(run);
    }

    // The sort isn't stable by itself, so the place in the list decides between equal queues. This
    // is what keeps translucent runs in the order of their primitives.
    for (size_t i = 0; i < layerMeshes_.size(); i++) layerMeshes_[i].Order = static_cast<int>(i);
    std::sort(layerMeshes_.begin(), layerMeshes_.end(), [](const LayerMesh& a, const LayerMesh& b) {
        return std::tie(a.Queue, a.Order) < std::tie(b.Queue, b.Order);
    });
}

void MeshManager::RenderMesh(const host::Matrix4& matrix) {
    const auto sample = Profiler::BeginSample(offscreen_ ? "RenderMesh" : "RenderMeshGL");
    // Maps a depth of 0 to 0 and DEPTH_MAX to SCREEN_DEPTH. The matrix given by the caller is used
    // only for offscreen pictures.
    static const host::Matrix4 SCREEN = host::Matrix4::TranslateScale({0, 0, 0}, {1, 1, SCREEN_DEPTH / DEPTH_MAX});
    const LayerMesh* last = nullptr;
    for (const LayerMesh& mesh : layerMeshes_) {
        // Cleared between layers and not before the first one.
        if (last != nullptr && last->Layer != mesh.Layer) graphics_.GLClear(true, false, false);
        DrawLayerMesh(mesh, last, offscreen_ ? matrix : SCREEN);
        last = &mesh;
    }
}

void MeshManager::DrawLayerMesh(const LayerMesh& mesh, const LayerMesh* last, const host::Matrix4& matrix) {
    Material& material = *mesh.Builder->GetMaterial();
    // Runs of the same builder that follow each other share one pass.
    if (last == nullptr || last->Builder != mesh.Builder) {
        // Static meshes are drawn again without asking the cache, so the use is noted here or the
        // sweep would drop their material.
        material.NotAccessFrame = 0;
        if (material.GetImage()) material.GetImage()->CheckUse();  // it may have expired while nobody looked
        // Comes after CheckUse, since the pass takes the texture that the image has at this
        // moment.
        material.SetPass();
    }
    host::Painter::GetInstance().DrawMesh(mesh.Group->mesh, matrix, mesh.First, mesh.Count);
    if (Log::IsLoggingDrawCall) Log::AddLogDrawCall(&material, 1);
}

void MeshManager::Flush(const host::Matrix4& matrix) {
    EndMesh();
    RenderMesh(matrix);
    // BeginMesh puts depth and layer back to the start. They are restored so that what follows a
    // flush still lies in front of what came before.
    const auto place = std::tuple(CurrentDepth, frontDepth_, CurrentDepthLayer);
    BeginMesh();
    std::tie(CurrentDepth, frontDepth_, CurrentDepthLayer) = place;
}

void MeshManager::Clear() {
    // Records go first, then the lists of pointers, and last the builders that these point to.
    for (const Ref<MeshRecord>& record : meshRecordList_) record->Dispose();
    meshRecordList_.clear();
    meshRecord_ = nullptr;
    layerMeshes_.clear();
    translucent_.clear();
    meshList_.clear();
    sortedMeshList_.clear();
}

// Only looks; the builders concerned are taken out by the next BeginMesh.
bool MeshManager::CheckBrokenMesh() const {
    return std::any_of(sortedMeshList_.begin(), sortedMeshList_.end(),
                       [](const Own<MeshBuilder>& builder) { return IsBroken(*builder->GetMaterial()); });
}

// A larger depth lies nearer, as it is taken from the maximum. If that is 1000 and nothing is
// scaled, depth 200 gives 800, and with back it gives 1800, behind everything from 0 to 1000.
void MeshManager::SetDepth(int depth, bool back) {
    if (back) depth += GetDepthBack();
    if (ScalesDepth(*this)) depth = ToInt(static_cast<float>(depth) * Offscreen::GetLowDepthScaling());
    // Remembers the nearest depth reached before the jump, for SetDepthFront.
    frontDepth_ = std::min(frontDepth_, CurrentDepth);
    CurrentDepth = static_cast<float>(GetDepthMax() - depth);
}

int MeshManager::GetDepthBack() const {
    const auto back = static_cast<float>(-GetDepthMax());
    // Divided here because SetDepth multiplies the sum afterwards, so the shift is a full maximum,
    // up to rounding, with scaling or without.
    return ToInt(ScalesDepth(*this) ? back / Offscreen::GetLowDepthScaling() : back);
}

// Takes the nearer of the two, so it never moves the depth back.
void MeshManager::SetDepthFront() { CurrentDepth = std::min(CurrentDepth, frontDepth_); }

Ref<MeshRecord> MeshManager::BeginRecord() {
    meshRecord_ = MakeRef<MeshRecord>(*this);
    // The list holds the record as well, so that BeginMesh and Clear can dispose of it after
    // recording has ended.
    meshRecordList_.push_back(meshRecord_);
    return meshRecord_;
}

// Gives null if no record is open. From here on new runs are no longer added to it.
Ref<MeshRecord> MeshManager::EndRecord() { return std::exchange(meshRecord_, nullptr); }

}  // namespace sorel::varnu::graphics
