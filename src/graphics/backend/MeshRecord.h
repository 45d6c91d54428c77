#pragma once

#include <memory>
#include <vector>

#include "core/Ref.h"
#include "graphics/backend/MeshBuilder.h"

namespace sorel::varnu::graphics {

class MeshManager;

// Remembers what was drawn between Graphics::BeginMeshRecord and EndMeshRecord, so that it can be taken out of a static
// layer again without drawing the rest anew. It is void from the next full render of that layer on.
class MeshRecord {
public:
    // Triangles of a group. Combined records share their pieces, so all see where they have moved to.
    struct Piece {
        MeshBuilder::Group* group;
        int index;
        int length;
    };

    explicit MeshRecord(MeshManager& manager) : manager_(&manager) {}

    void Add(MeshBuilder::Group& group, int index, int length);

    // Takes the pieces out at the layer's next pass; false when the record is void.
    bool Delete();

    void Combine(const MeshRecord& record);
    static Ref<MeshRecord> Combine(const Ref<MeshRecord>& record1, const Ref<MeshRecord>& record2);  // into the first
    void Dispose();

    const std::vector<std::shared_ptr<Piece>>& Pieces() const { return pieces_; }

private:
    Ptr<MeshManager> manager_;  // null when void
    std::vector<std::shared_ptr<Piece>> pieces_;
};

}  // namespace sorel::varnu::graphics

namespace sorel {
using varnu::graphics::MeshRecord;
}
