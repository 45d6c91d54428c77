// What people see who look into an atlas.
#include <algorithm>
#include <map>

#include <fmt/format.h>

#include "base/runtime/Log.h"
#include "graphics/atlas/ImageAtlas.h"
#include "host/draw/Texture2D.h"
#include "storage/Storage.h"

namespace sorel::varnu::ui {

// Without trim, or when no image has a place, the whole picture is encoded. Otherwise the result
// reaches from the top left corner to the farthest right and bottom edges of the valid regions,
// gaps included.
Bytes ImageAtlas::GetPng(bool trim) const {
    const host::Texture2D& picture = Picture();
    int width = 0;
    int height = 0;
    for (const Ref<AtlasRegion>& region : regions_) {
        if (!region->Valid) continue;
        width = std::max(width, region->Right());
        height = std::max(height, region->Bottom());
    }
    if (!trim || width == 0) return picture.EncodePng();
    host::Texture2D used(width, height);
    for (int y = 0; y < height; y++) {
        // Both textures count rows from the bottom, but the part to keep is at the top. With a
        // picture 256 high and 100 rows in use, row 255 goes to row 99.
        const auto row = static_cast<size_t>(picture.Height() - 1 - y) * static_cast<size_t>(picture.Width());
        used.SetPixels(0, height - 1 - y, width, 1, picture.Pixels().subspan(row));
    }
    return used.EncodePng();
}

void ImageAtlas::SavePng() const {
    std::string outside;
    std::string repeated;
    std::map<std::string, int> counts;
    for (const Ref<AtlasRegion>& region : regions_) {
        const Ref<Image> image = region->Image.Lock();
        if (!image) continue;
        const std::string name = image->GetFullName();
        if (!region->Valid) outside += (outside.empty() ? "" : "\n") + name;
        const std::string size = fmt::format("{}x{}", region->Width, region->Height);
        // Comparing with exactly 2 lists a name once, however many copies follow. The size is part
        // of the key because hints tell images apart by name and size; images without a name
        // aren't counted.
        if (!name.empty() && ++counts[name + "," + size] == 2) repeated += fmt::format("{} ({})\n", name, size);
    }

    const std::string base = "atlas/" + imgAtlas_->GetName();
    const auto write = [&](const char* ending, const Bytes& data) {
        Storage::Write(Storage::MEDIA_DATAFOLDER, false, base + ending, data);
    };
    const auto writeText = [&](const char* ending, const std::string& text) {
        write(ending, Bytes(text.begin(), text.end()));
    };
    write(".png", GetPng(true));
    write("_check.png", GetPng());
    writeText(".txt", GetHint());
    // Empty lists write no file.
    if (!outside.empty()) writeText("_over.txt", outside);
    if (!repeated.empty()) writeText("_重複.txt", repeated);
}

}  // namespace sorel::varnu::ui
