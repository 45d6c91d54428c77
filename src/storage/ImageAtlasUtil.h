#pragma once

#include <string>
#include <utility>
#include <vector>

#include "base/Array.h"
#include "base/Ref.h"

namespace sorel::varnu::ui {
class Image;
}

namespace sorel::varnu::util {

// An archive of record store 1 and the side of the atlases that its images go into; below 0 for none.
struct AtlasArchive {
    int rsId;
    int atlasSize;

    bool operator==(const AtlasArchive&) const = default;
};

// Keeps the layouts of the image atlases from one start to the next, so that the images needn't be packed again.
class ImageAtlasUtil {
public:
    // The recorded layout of one atlas.
    struct Hint {
        struct ImageInfo {
            std::string name_;
            int x_, y_, w_, h_;

            explicit ImageInfo(const std::string& text);
            // Whether it is the image of this place. A matching name is noted, a matching name of another size logged.
            bool Check(const ui::Image& img, std::vector<std::string>& imgCount) const;
        };

        int atlasIndex_;
        std::string text_;
        std::vector<std::pair<int, int>> heightPointList_;
        std::vector<ImageInfo> imgInfoList_;

        // Throws when the text is no layout.
        Hint(int index, const std::string& text);
        int imgSize() const { return static_cast<int>(heightPointList_.size()); }
    };

    // Reads what Save wrote. False when it can't be read or was made for other archives or sizes.
    static bool Load(const Bytes& dat, const std::vector<AtlasArchive>& list);

    // Whether a layout of that size, or this layout, finds all its images among the given ones.
    static bool Check(int size, const Array<Ref<ui::Image>>& imgs);
    static bool Check(const Hint& hint, const Array<Ref<ui::Image>>& imgs);

    // Creates the atlases of the layouts. False when there are none.
    static bool SetHint();

    // Each image with the atlas it belongs to, -1 for none.
    static std::vector<std::pair<Ref<ui::Image>, int>> GetImgList(const Array<Ref<ui::Image>>& imgs);
    static int GetAtlasIndex(const std::string& name);

    // The layouts of the atlases that now exist.
    static Bytes Save();
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::AtlasArchive;
using varnu::util::ImageAtlasUtil;
}  // namespace sorel
