#pragma once

#include <string>

#include "core/Array.h"

namespace sorel::host {
class Texture2D;
}

namespace sorel::varnu::util {

// What depends on the version of the engine host.
class EngineUtil {
public:
    // Whether the host is at least of that version; only the components that both have count. FormatException when one
    // is no number.
    static bool CheckEngineVersion(const std::string& version);

    static void CaptureScreenshot(const std::string& file);  // the file appears some frames later
    static Bytes EncodeToPNG(const host::Texture2D& texture);
    static bool LoadImage(host::Texture2D& texture, const Bytes& data);  // PNG or JPEG; false when it can't be decoded
    static bool Resize(host::Texture2D& texture, int width, int height);

    static int64_t GetManagedHeapSize() { return 0; }
    static int64_t GetManagedUsedSize() { return 0; }
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::EngineUtil;
}
