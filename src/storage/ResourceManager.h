#pragma once

#include <array>
#include <atomic>
#include <functional>
#include <optional>
#include <string>
#include <unordered_map>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::java::io {
class InputStream;
}
namespace sorel::varnu::util {
class JarInflater;
}

namespace sorel::varnu::ui {

class Graphics;
class Image;
class Seb;
class SoundBase;

// A resource package: the images, sprite animations and sounds of one archive, each known by a small number. Lists in
// the archive give the numbers. A package may be loaded by a worker; the UI thread then does its share in short slices
// between frames. Items point back to their package, so it never moves.
class ResourceManager {
public:
    enum : int {
        RES_IMAGE = 0,
        RES_SEB = 1,
        RES_SOUND = 2,
        RES_FIGURE = 3,
        RES_ACT_TABLE = 4,
        RES_TEXTURE = 5,
        RES_GROUP = 6,
        RES_MAX = 7,
    };
    enum : int {
        SOUND_MLD = 0,
        SOUND_MMF = 1,
        SOUND_SPF = 2,
        SOUND_MIDI = 3,
        SOUND_WAVE = 4,
        SOUND_JET = 5,
        SOUND_OGG = 6,
    };
    enum : int { NAME_IMAGES = 1, NAME_SEBS = 2, NAME_SOUNDS = 4 };

    // Answers false when there is no item of that number.
    using AsyncProcessMethod = std::function<bool(int)>;
    using ImageMap = std::unordered_map<int, Ref<Image>>;

    // By number; what a list skips is null.
    Array<Ref<Image>> img;
    Array<Ref<Seb>> seb;
    Array<Ref<SoundBase>> sound;

    // The names of the lists in the archive. An empty name switches its list off.
    explicit ResourceManager(const std::optional<std::string>& imgList = {},
                             const std::optional<std::string>& sebList = {},
                             const std::optional<std::string>& sndList = {},
                             const std::optional<std::string>& figList = {},
                             const std::optional<std::string>& actList = {},
                             const std::optional<std::string>& texList = {},
                             const std::optional<std::string>& grpList = {});
    ResourceManager(const ResourceManager&) = delete;
    ResourceManager& operator=(const ResourceManager&) = delete;
    ~ResourceManager();

    // Each reads the lists and creates the items. An item that fails is logged and stays null; an archive that can't be
    // read, or a malformed number in a list, throws. A second load of a loaded package supplies the items that its
    // lists leave to another archive ("../").
    void Load(const Bytes& data, int m3dVer = 3);
    void Load(util::JarInflater& jar, int m3dVer = 3);
    void Load(const std::string& directory, int m3dVer = 3);
    void Load(int rsId, int rcId, int m3dVer = 3);
    void Load(const std::string& assembly, const std::string& name);

    // The two halves of a load; between them SetLoadFileList may give a list in code.
    void LoadReady(const Bytes& data);
    void LoadReady(util::JarInflater& jar);
    void SetLoadFileList(int type, const Array<std::string>& list);
    void LoadStart(const Bytes& data, int m3dVer = 3);
    void LoadStart(util::JarInflater& jar, int m3dVer = 3);

    // Releases every item; the package can then be loaded again.
    void Dispose(bool keepFileList = false);

    // Draws an animation by its number, a layer of -1 meaning all. Without a frame it is the current one, which moves
    // on once a frame while it is drawn. The anchor places the frame's bounding rectangle.
    void DrawSeb(Graphics& g, float x, float y, int seb);
    void DrawSeb(Graphics& g, float x, float y, int seb, int frame, int layer = -1);
    void DrawSebAnchor(Graphics& g, float x, float y, int seb, int anchor);
    void DrawSebAnchor(Graphics& g, float x, float y, int seb, int frame, int anchor);
    void DrawSebAnchor(Graphics& g, float x, float y, int seb, int frame, int layer, int anchor);

    // The same at a depth. Without a layer, the layers of each depth record of the frame are drawn at theirs.
    void RenderSeb(Graphics& g, float x, float y, int depth, int seb);
    void RenderSeb(Graphics& g, float x, float y, int depth, int seb, int frame);
    void RenderSeb(Graphics& g, float x, float y, int depth, int seb, int frame, int layer);
    void RenderSebAnchor(Graphics& g, float x, float y, int depth, int seb, int anchor);
    void RenderSebAnchor(Graphics& g, float x, float y, int depth, int seb, int frame, int anchor);
    void RenderSebAnchor(Graphics& g, float x, float y, int depth, int seb, int frame, int layer, int anchor);

    // The top left corner at which the anchor puts the frame's bounding rectangle.
    std::array<float, 2> GetSebAnchorPosition(float x, float y, int seb, int frame, int anchor) const;
    std::array<float, 2> GetSebAnchorPositionF(float x, float y, int seb, int frame, int anchor) const;

    // The image that sprites with that number show: the replacement from CustomImages, else the package's own.
    const Ref<Image>& GetImage(int texId) const;
    ImageMap& CustomImages() { return customImages_; }
    const ImageMap& CustomImages() const { return customImages_; }
    void SetCustomImages(ImageMap images) { customImages_ = std::move(images); }

    // Loads or releases the textures of all images.
    void UseAllImages();
    void UnuseAllImages();
    // Fetches or drops the encoded bytes of all images; afterwards these images don't expire.
    void LoadJarImages();
    void DisposeJarImages();

    // Runs the method for 0, 1, 2 … on the UI thread, in slices of that many milliseconds, until it answers false.
    static void StartAsyncTask(int yieldTime, const AsyncProcessMethod& method);

    // The archive of a record, kept open while it is in use. UI thread only. CloseJarCache ends a frame.
    static Ref<util::JarInflater> OpenJarCache(int rsId, int rcId);
    static void CloseJarCache();

    bool CheckFileEffective(const std::string& file) const;
    static std::string GetFileName(const std::string& file);
    void SetFolderName(const std::string& name);
    const std::string& GetFolderName() const { return folderName_; }
    bool IsLoaded() const { return loaded_; }
    const Array<std::string>& GetFileList(int type) const { return list_[type]; }

    int GetProgTotal() const { return loadNum_; }
    int GetProgNow() const { return loadCnt_; }
    int GetProgLevel() const;  // in percent

    // Which items get their file name as their name (NAME_). Set before loading.
    ResourceManager& SetRecordNameBits(int bits);
    int GetRecordNameBits() const { return recordNameBits_; }

    // The length in milliseconds of a slice on the UI thread.
    static int YieldTime();
    static void SetYieldTime(int milliseconds);

    // Every package whose loading was started and that wasn't disposed.
    static Array<Ptr<ResourceManager>> All();

    static Ref<Image> LoadImage(const Bytes& data, int format, int filter);
    static Ref<Image> LoadImage(java::io::InputStream& stream, int format, int filter);
    static Ref<Seb> LoadSeb(const Bytes& data);
    static Ref<Seb> LoadSeb(java::io::InputStream& stream);
    static Ref<SoundBase> LoadSound(const std::string& file, int format);  // null for all formats but SOUND_OGG
    [[noreturn]] static Ref<SoundBase> LoadSound(const Bytes& data, int format);
    [[noreturn]] static Ref<SoundBase> LoadSound(java::io::InputStream& stream, int format);

private:
    class Loader;

    void Register();
    int WrapFrame(int seb, int frame) const;
    void DrawFrame(Graphics& g, float x, float y, int seb, int frame, int layer);
    void DrawFrameAnchor(Graphics& g, float x, float y, int seb, int frame, int layer, int anchor);
    template <class Draw>
    void RenderLayers(Graphics& g, int depth, int seb, int frame, Draw draw);

    Array<Array<std::string>> list_;  // lines until the first start, then items by number
    Array<std::string> listFile_;
    std::string directory_;
    std::string folderName_;
    int rsId_ = -1;
    int rcId_ = -1;
    std::atomic<int> loadNum_ = 0;  // read by whoever shows the progress
    std::atomic<int> loadCnt_ = 0;
    std::atomic<bool> loaded_ = false;
    int recordNameBits_ = 255;
    ImageMap customImages_;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::ResourceManager;
}
