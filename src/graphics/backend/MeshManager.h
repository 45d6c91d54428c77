#pragma once

#include <unordered_map>
#include <vector>

#include "core/Ref.h"
#include "graphics/backend/MeshBuilder.h"

namespace sorel::host {
struct Matrix4;
}
namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::varnu::graphics {

class Material;
class MeshRecord;
class Offscreen;

// Collects what a drawing context draws between BeginMesh and EndMesh, one MeshBuilder for each material, and draws it
// in one go. Opaque pieces are sorted by their materials and cover each other by depth; translucent ones come after
// them, in the order in which they were added.
class MeshManager {
public:
    static constexpr int DEPTH_MAX = 1500000;      // the farthest that the host draws
    static constexpr float DEPTH_START = 1498976;  // where every frame starts

    // What is drawn with one call of the host: some triangles of a group.
    struct LayerMesh {
        const MeshBuilder* Builder;
        MeshBuilder::Group* Group;
        int First;
        int Count;
        int Layer;
        int Queue;  // the place in the order: the material's, and 100,000 more for each depth layer
        int Order;  // among equal ones
    };

    MeshManager(ui::Graphics& graphics, Ptr<Offscreen> offscreen, bool dynamic);  // no offscreen: the screen
    MeshManager(const MeshManager&) = delete;
    MeshManager& operator=(const MeshManager&) = delete;
    ~MeshManager();

    Own<MeshManager> MakeSlot() const;  // another one for the same target

    MeshBuilder& GetMeshBuilder(const Ref<Material>& material);  // stays valid until the next BeginMesh

    void BeginMesh();
    void EndMesh();
    void EndAlterRender();  // in place of EndMesh where there was no BeginMesh: what was there before stays
    void RenderMesh(const host::Matrix4& matrix);  // the matrix has no effect on the screen
    void Flush(const host::Matrix4& matrix);       // draws what is there already; the frame goes on
    void Clear();

    const std::vector<LayerMesh>& LayerMeshes() const { return layerMeshes_; }  // in drawing order, since the last end
    static void DrawLayerMesh(const LayerMesh& mesh, const LayerMesh* last, const host::Matrix4& matrix);
    const std::vector<Own<MeshBuilder>>& Builders() const { return sortedMeshList_; }
    bool CheckBrokenMesh() const;  // a material or its image has gone since

    // Where the next pieces lie: a larger depth is nearer. Pieces of one depth lie nearer the later they are added.
    // With back set they lie behind all others.
    void SetDepth(int depth, bool back = false);
    int GetDepthBack() const;
    static int GetDepthMin() { return -749999; }
    static int GetDepthMax() { return 750000; }
    void SetDepthFront();  // to the nearest depth of this frame
    // Depth only counts within a layer; a higher one covers all lower ones.
    void SetDepthLayer(int layer) { CurrentDepthLayer = layer; }
    int GetDepthLayer() const { return CurrentDepthLayer; }

    // What is added in between can be taken out again (MeshRecord).
    Ref<MeshRecord> BeginRecord();
    Ref<MeshRecord> EndRecord();

    bool IsDynamic() const { return dynamic_; }
    bool IsLowDepth() const { return isLowDepth_; }  // fewer than 17 bits
    ui::Graphics& GetGraphics() const { return graphics_; }
    Ptr<Offscreen> GetOffscreen() const { return offscreen_; }

    // --- What builders and records change ---

    float CurrentDepth = DEPTH_START;  // of the next primitive; larger is farther
    int CurrentDepthLayer = 0;
    bool AlterStaticMesh = false;  // recorded pieces wait for their removal

    void NoteIndicies(const MeshBuilder& builder, int layer, MeshBuilder::Group& group, int first, int count);

private:
    void RemoveEmptyMeshes();
    void ApplyRemovals(MeshBuilder::Group& group);
    void UpdateLayerMeshes();

    ui::Graphics& graphics_;
    const Ptr<Offscreen> offscreen_;
    const bool dynamic_;
    const bool isLowDepth_;
    float frontDepth_ = DEPTH_START;

    std::unordered_map<const Material*, MeshBuilder*> meshList_;
    std::vector<Own<MeshBuilder>> sortedMeshList_;  // by the place of their materials
    std::vector<LayerMesh> layerMeshes_;
    std::vector<LayerMesh> translucent_;  // as added
    Ref<MeshRecord> meshRecord_;
    std::vector<Ref<MeshRecord>> meshRecordList_;
};

}  // namespace sorel::varnu::graphics

namespace sorel {
using varnu::graphics::MeshManager;
}
