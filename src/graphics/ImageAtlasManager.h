#pragma once

#include <string>

#include "graphics/ImageAtlas.h"

namespace sorel::varnu::ui {

// The atlases by number. Everything that moves pixels runs on the UI thread, whoever calls.
class ImageAtlasManager {
public:
    static ImageAtlasManager& GetInstance();

    void CreateImageAtlas(int id, int width, int height, Image::Format format = Image::Format::Default,
                          Image::Filter filter = Image::Filter::Default);
    void CheckAtlas(int id, int size);  // keeps one of that size; 0: of any
    int GetAtlasCount() const;
    Ptr<ImageAtlas> GetAtlas(int id) const;  // null for an empty slot

    Image::Result ImageToAtlas(int id, const Ref<Image>& image);
    // A whole batch into the atlases from id on, at most max; what finds no room stays outside.
    void ImageToAtlas(int id, int max, int size, Array<Ref<Image>>& images, const std::string& hint);
    void ImageToAtlas(int id, int size, Array<Ref<Image>>& images, const std::string& hint);
    void AtlasToImage(const Ref<Image>& image);
    void RemoveAtlas(Image& image);
    void Compaction(int id);  // -1: all

    // Ready-made atlases, out of which images are cut by file name and size.
    void LoadImageAtlas(int id, const Ref<Image>& image, const std::string& hint,
                        const Array<std::string>& excludeFiles = {});
    Ref<Image> LoadImageFromAtlas(const std::string& file, const Bytes& data);  // null when none has it

    bool IsEnable() const { return enable_; }
    void SetEnable(bool enable) { enable_ = enable; }
    bool IsLoadAtlas() const { return loadAtlas_; }
    bool IsAtlasLoading() const { return isAtlasLoading_; }
    bool LockApply() const { return lockApply_; }
    void SetLockApply(bool lock) { lockApply_ = lock; }  // atlases upload when the batch is over

    void SavePng();
    void SavePng(int id);
    void Dispose();
    void Dispose(int id);

private:
    std::vector<Own<ImageAtlas>> imageAtlas_;
    bool enable_ = true;
    bool loadAtlas_ = false;
    bool isAtlasLoading_ = false;
    bool lockApply_ = false;
};

}  // namespace sorel::varnu::ui
