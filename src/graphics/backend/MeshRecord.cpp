/*
 * Keeps the list of triangle ranges drawn while recording, and on Delete queues their indices for
 * removal in their groups. The manager pointer decides whether a record is void: Dispose clears
 * it, after which Delete changes nothing.
 */
#include "graphics/backend/MeshRecord.h"

#include "graphics/backend/MeshManager.h"

namespace sorel::varnu::graphics {

// A range that starts where the last one ends only lengthens it: index 6, length 3, followed by 9,
// length 6, becomes 6, length 9.
void MeshRecord::Add(MeshBuilder::Group& group, int index, int length) {
    if (!pieces_.empty()) {
        Piece& last = *pieces_.back();
        if (last.group == &group && last.index + last.length == index) {
            last.length += length;
            return;
        }
    }
    pieces_.push_back(std::make_shared<Piece>(Piece{&group, index, length}));
}

bool MeshRecord::Delete() {
    if (!manager_) return false;
    for (const std::shared_ptr<Piece>& piece : pieces_) {
        for (int i = 0; i < piece->length; i++) piece->group->removeIndicies.push_back(piece->index + i);
        piece->group->change = true;
        manager_->AlterStaticMesh = true;
    }
    return true;
}

void MeshRecord::Combine(const MeshRecord& record) {
    if (!manager_) manager_ = record.manager_;
    // Copied first, because inserting a vector's own elements into itself would break if a record
    // were combined with itself.
    const std::vector<std::shared_ptr<Piece>> others = record.pieces_;
    pieces_.insert(pieces_.end(), others.begin(), others.end());
}

Ref<MeshRecord> MeshRecord::Combine(const Ref<MeshRecord>& record1, const Ref<MeshRecord>& record2) {
    if (!record1) return record2;
    if (record2) record1->Combine(*record2);
    return record1;
}

void MeshRecord::Dispose() {
    manager_ = nullptr;
    pieces_.clear();
}

}  // namespace sorel::varnu::graphics
