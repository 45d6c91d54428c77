#pragma once

#include <string>

#include "storage/ResourceManager.h"
#include "storage/Storage.h"

namespace sorel::game {

// The pictures of a form that loads its own. An IOException when the archive is missing.
inline Ref<ResourceManager> LoadPackage(const std::string& file) {
    const std::optional<Bytes> archive = Storage::Read(Storage::MEDIA_RESOURCE, false, file);
    if (!archive) throw IOException("The packaged archive \"" + file + "\" is missing.");
    const auto package = MakeRef<ResourceManager>();
    package->SetRecordNameBits(0).Load(*archive);
    return package;
}

}  // namespace sorel::game
