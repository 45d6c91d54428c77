#pragma once

#include "codec/ByteArrayInputStream.h"

namespace sorel::game {

// The layout of the blocks of a saved game; 1 added the player's medal history. Who adds a value raises it, and reads
// that value only where the stream's Version() has reached it: older blocks go on without it.
inline constexpr int FORMAT_REVISION = 1;

// Reads a block that was saved with that layout.
class SavedBlock : public ByteArrayInputStream {
public:
    explicit SavedBlock(const Bytes& block, int revision = FORMAT_REVISION) : ByteArrayInputStream(block) {
        PushVersion(revision);
    }
};

}  // namespace sorel::game
