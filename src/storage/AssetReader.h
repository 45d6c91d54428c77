#pragma once

#include <array>
#include <optional>
#include <string>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::java::io {
class InputStream;
}

namespace sorel::varnu::io {

// The data files that come with the program: read-only, below the folder "Data" and the running application's root
// folder. Beside a file may lie variants of it, in folders named after a screen density and a display language; the
// one that fits best answers. Usable from every thread.
class AssetReader {
public:
    enum : int { DPI_LDPI = 0, DPI_MDPI = 1, DPI_HDPI = 2, DPI_XHDPI = 3 };
    static constexpr std::array<const char*, 4> DPI_FOLDERS = {"drawable-ldpi", "drawable-mdpi", "drawable-hdpi",
                                                               "drawable-xhdpi"};

    // The best variant of the file, deciphered when it is a top-level ".dat" or ".bytes"; none when there is no
    // variant.
    static std::optional<Bytes> GetData(const std::string& file);

    // Whether the file itself, not a variant of it, was packaged.
    static bool Exist(const std::string& file);

    // A stream over GetData, or null when Exist says no.
    static Ref<java::io::InputStream> GetInputStream(const std::string& file);

    // The best variant of the file below a folder of its own, never deciphered.
    static std::optional<Bytes> GetCustomResource(const std::string& customFolder, const std::string& file);

    // The names under which variants of the file are looked for, best first, the plain name last. Leave the screen
    // densities out where there are surely none.
    static Array<std::string> GetAccessFilesList(const std::string& file, bool densities = true);

    // Whether top-level ".dat" and ".bytes" files are enciphered. The table has no reader.
    static void SetSecurity(const Array<long long>& crcTable, bool encrypt);

    // Forgets which files were packaged. Needed when Config::ROOT_FOLDER changes.
    static void ForgetFileList();
};

}  // namespace sorel::varnu::io

namespace sorel {
using varnu::io::AssetReader;
}
