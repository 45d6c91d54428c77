#pragma once

#include <atomic>
#include <map>
#include <string>

#include "core/Array.h"
#include "core/Ref.h"
#include "graphics/image/Image.h"

namespace sorel::varnu::ui {

class ImageAtlas;

// The atlases by number. Whoever calls, everything runs on the UI thread; what hands out an atlas belongs to it.
class ImageAtlasManager {
public:
    static ImageAtlasManager& GetInstance();

    // An atlas that was there gives its images back. One of the same size and format keeps its layout.
    void CreateImageAtlas(int id, int width, int height, Image::Format format = Image::Format::Default,
                          Image::Filter filter = Image::Filter::Default);
    void CheckAtlas(int id, int size);       // keeps one of that size; 0: of any
    Ptr<ImageAtlas> GetAtlas(int id) const;  // null when there is none
    const std::map<int, Own<ImageAtlas>>& Atlases() const { return imageAtlas_; }

    // Over when the atlas has no room for the image.
    Image::Result ImageToAtlas(int id, const Ref<Image>& image);
    // A whole batch into the atlases from id on, at most max; what finds no room stays outside. The hint, if there is
    // one, is the layout of the first.
    void ImageToAtlas(int id, int max, int size, Array<Ref<Image>>& images, const std::string& hint);
    void ImageToAtlas(int id, int size, Array<Ref<Image>>& images, const std::string& hint);
    void AtlasToImage(const Ref<Image>& image);  // out of its atlas, with its pixels
    void RemoveAtlas(Image& image);              // without
    void Compaction(int id);                     // -1: all

    // Ready-made atlases, out of which images are cut by file name and size.
    void LoadImageAtlas(int id, const Ref<Image>& image, const std::string& hint,
                        const Array<std::string>& excludeFiles = {});
    Ref<Image> LoadImageFromAtlas(const std::string& file, const Bytes& data);  // null when none has it

    bool IsEnable() const { return enable_; }
    void SetEnable(bool enable) { enable_ = enable; }  // false: later images stay outside
    bool IsLoadAtlas() const { return loadAtlas_; }    // a ready-made one has been loaded

    void SavePng();  // all, in place of what was saved before
    void SavePng(int id);
    void Dispose();
    void Dispose(int id);

private:
    ImageAtlasManager() = default;

    std::map<int, Own<ImageAtlas>> imageAtlas_;
    std::atomic<bool> enable_ = true;
    std::atomic<bool> loadAtlas_ = false;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::ImageAtlasManager;
}
