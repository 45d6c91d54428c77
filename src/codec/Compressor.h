#pragma once

#include "core/Array.h"

namespace sorel::varnu::util {

// Huffman coding with the tree inside the result. Equal input gives equal bytes on every device. Every thread may use
// it.
class Compressor {
public:
    static Bytes Compress(const Bytes& data);  // nothing stays nothing
    // Damaged data is a FormatException, never a partial result.
    static Bytes Expand(const Bytes& data);
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::Compressor;
}
