/*
 * Fills a mesh manager with single quads and compares the list it would draw. A test adds quads
 * for materials of different queues between BeginMesh and EndMesh and then reads List(), where
 * each quad counts for 6 indices. Recording, full meshes and disposed materials go through the
 * same manager, so the tests also cover what remains from one BeginMesh to the next. One test
 * stands apart and asks MaterialManager for materials by their values.
 */
#include "graphics/backend/MeshManager.h"

#include <gtest/gtest.h>

#include "graphics/Painting.h"
#include "graphics/backend/Material.h"
#include "graphics/backend/MaterialManager.h"
#include "graphics/backend/MeshRecord.h"

namespace sorel {
namespace {

using varnu::graphics::Material;
using varnu::graphics::MaterialManager;

enum { OPAQUE = 2000, CUT_OUT = 2450, TRANSLUCENT = 3000 };

// Makes a new material at each call, so two with the same queue, like glass and water below, still
// count as different ones.
Ref<Material> MaterialOf(int queue) {
    host::Shader::Rules rules;
    rules.queue = queue;
    return MakeRef<Material>(MakeRef<const host::Shader>("Test", rules), nullptr);
}

class Meshes : public testing::Test {
protected:
    Meshes() { manager_.BeginMesh(); }

    void AddQuad(const Ref<Material>& material) {
        manager_.GetMeshBuilder(material).AddQuad(RectangleF(1, 2, 3, 4), 0, 0, 1, 1);
    }
    // The drawing list as "queue:number of indices".
    std::string List() {
        std::string list;
        for (const MeshManager::LayerMesh& mesh : manager_.LayerMeshes()) {
            list += std::to_string(mesh.Queue) + ":" + std::to_string(mesh.Count) + " ";
        }
        return list;
    }

    Painting painting_;
    // Has to stay below painting_: members are built in the order of their declaration, and this
    // one takes painting_.G().
    MeshManager manager_{painting_.G(), nullptr, true};
};

TEST_F(Meshes, SortsOpaquePiecesAndKeepsTheOrderOfTranslucentOnes) {
    const Ref<Material> glass = MaterialOf(TRANSLUCENT), water = MaterialOf(TRANSLUCENT);
    const Ref<Material> stone = MaterialOf(OPAQUE), leaf = MaterialOf(CUT_OUT);
    // The two leaves join although others come between, which gives 2450:12. Water parts the first
    // two pieces of glass from the third, so they stay separate as 3000:12 and 3000:6.
    for (const Ref<Material>& material : {glass, glass, leaf, water, stone, glass, leaf}) AddQuad(material);
    manager_.EndMesh();
    EXPECT_EQ(List(), "2000:6 2450:12 3000:12 3000:6 3000:6 ");
    EXPECT_EQ(manager_.LayerMeshes()[3].Builder->GetMaterial(), water);

    // A layer lies above all materials of the one below it.
    manager_.BeginMesh();
    manager_.SetDepthLayer(1);
    AddQuad(stone);
    manager_.SetDepthLayer(0);
    AddQuad(glass);
    manager_.EndMesh();
    // Layer 1 adds 100,000 to the queue, so stone becomes 102000 and follows the glass of layer 0
    // although it was added first.
    EXPECT_EQ(List(), "3000:6 102000:6 ");
}

TEST_F(Meshes, LaterPiecesLieNearerAndNeverBeforeTheFront) {
    const Ref<Material> stone = MaterialOf(OPAQUE);
    manager_.SetDepth(MeshManager::GetDepthMax() - 200);
    AddQuad(stone);
    AddQuad(stone);
    AddQuad(stone);
    // Each quad has four corners, so 0, 4 and 8 begin the three quads. The third one stops at
    // exactly 0.
    const auto& corners = manager_.GetMeshBuilder(stone).Layers()[0]->Current().verticies;
    EXPECT_LT(corners[0].z, 200);
    EXPECT_LT(corners[4].z, corners[0].z);
    EXPECT_EQ(corners[8].z, 0);
}

TEST_F(Meshes, StartsANewMeshWhenOneIsFullAndReusesItInTheNextFrame) {
    const Ref<Material> stone = MaterialOf(OPAQUE);
    const MeshBuilder::Layer& layer = *manager_.GetMeshBuilder(stone).Layers()[0];
    for (int frame = 0; frame < 3; frame++) {
        manager_.BeginMesh();
        // 9166 quads make 54,996 indices and the 9167th still goes in, which makes 55,002. The
        // next quad opens group 1 with 6, and in later frames no third group may appear.
        for (int i = 0; i < 9167; i++) AddQuad(stone);  // the last one meets 54,996 indices
        EXPECT_EQ(layer.currentGroup, 0);
        AddQuad(stone);
        EXPECT_EQ(layer.currentGroup, 1);
        EXPECT_EQ(layer.groups.size(), 2U);
        manager_.EndMesh();
        EXPECT_EQ(List(), "2000:55002 2000:6 ");
    }
}

TEST_F(Meshes, TakesRecordedPiecesOut) {
    const Ref<Material> glass = MaterialOf(TRANSLUCENT), stone = MaterialOf(OPAQUE);
    const auto record = [&](const Ref<Material>& material) {
        manager_.BeginRecord();
        AddQuad(material);
        return manager_.EndRecord();
    };
    const Ref<MeshRecord> first = record(glass);
    AddQuad(stone);
    const Ref<MeshRecord> second = record(glass);
    const Ref<MeshRecord> third = record(glass);
    // Combine accepts null as an empty start. The result covers the first and the third quad of
    // glass.
    const Ref<MeshRecord> both = MeshRecord::Combine(MeshRecord::Combine(nullptr, first), third);
    manager_.EndMesh();

    EXPECT_TRUE(second->Delete());
    EXPECT_TRUE(manager_.AlterStaticMesh);
    manager_.EndAlterRender();
    EXPECT_EQ(List(), "2000:6 3000:12 ");
    const MeshBuilder::Group& group = manager_.GetMeshBuilder(glass).Layers()[0]->Current();
    EXPECT_EQ(group.verticies.size(), 8U);
    // The corners of the third quad moved from 8 to 11 down to 4 to 7, so its indices had to be
    // renumbered with them.
    EXPECT_EQ(group.indicies, (std::vector<int>{0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7}));

    EXPECT_TRUE(both->Delete());
    manager_.EndAlterRender();
    EXPECT_EQ(List(), "2000:6 ");
    EXPECT_TRUE(group.verticies.empty());

    manager_.BeginMesh();
    // Its quad has already gone with the combined record and a new mesh has begun, so nothing is
    // left to delete.
    EXPECT_FALSE(third->Delete());
}

TEST(Materials, OfAGivenShaderAreKnownByItsValues) {
    MaterialManager& manager = MaterialManager::GetInstance();
    const Ref<const host::Shader> shader =
        MakeRef<const host::Shader>("Mist", host::Shader::Rules{.texture = true, .blendColor = true});
    const auto mist = [&](float alpha) {
        const MaterialManager::Arg args[] = {{"_BlendColor", host::Color(0, 0, 1, 1)}, {"_BlendAlpha", alpha}};
        return manager.GetMaterial(shader, nullptr, args);
    };
    const Ref<Material> thin = mist(0.25F);
    EXPECT_EQ(thin->GetMaterial().blendColor, host::Color(0, 0, 1, 1));
    EXPECT_EQ(thin->GetMaterial().blendAlpha, 0.25F);
    // Equal values give back the same object. Another alpha needs a material of its own, as
    // blendAlpha is kept in the material.
    EXPECT_EQ(mist(0.25F), thin);
    EXPECT_EQ(mist(0.75F)->GetMaterial().blendAlpha, 0.75F);
}

TEST_F(Meshes, DropsWhatBelongsToADisposedMaterial) {
    const Ref<Material> stone = MaterialOf(OPAQUE);
    AddQuad(stone);
    manager_.EndMesh();
    EXPECT_FALSE(manager_.CheckBrokenMesh());
    stone->Dispose();
    EXPECT_TRUE(manager_.CheckBrokenMesh());
    // BeginMesh drops the builder of the disposed material, and with it the reason to report a
    // broken mesh.
    manager_.BeginMesh();
    EXPECT_FALSE(manager_.CheckBrokenMesh());
    EXPECT_TRUE(manager_.Builders().empty());
}

}  // namespace
}  // namespace sorel
