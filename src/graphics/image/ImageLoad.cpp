/*
 * Turns bytes, files and packages into images with textures, with the decoding done on the UI
 * thread. Load makes an image at once, whereas Use fills one that knows its source but has no
 * texture: LoadSource reads the picture and its option file, sets the texture, and enters the
 * cache and perhaps an atlas. CheckUse wraps Use so that a source that failed isn't tried again
 * and again. CreateAsyncImage hands out an empty image right away, which a thread later fills by
 * TakeOver.
 */
#include <mutex>
#include <new>

#include "base/java/JThread.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "codec/StreamUtil.h"
#include "core/Swallow.h"
#include "graphics/atlas/ImageAtlasManager.h"
#include "graphics/image/Image.h"
#include "host/draw/Texture2D.h"
#include "host/threads/Clock.h"
#include "host/threads/Lock.h"
#include "host/threads/UiThread.h"
#include "storage/JarInflater.h"
#include "storage/ResourceManager.h"
#include "storage/Storage.h"

namespace sorel::varnu::ui {
namespace {

constexpr int DECODE_TRIES = 3;

// Images that are made later share some milliseconds of each frame.
constexpr int ASYNC_DELAY = 50;
// How long a thread sleeps before it looks again whether there is time left.
constexpr int ASYNC_INTERVAL = 10;
constexpr int ASYNC_FRAME_MILLIS = 9;

// An image's files lie in its archive or among the packaged ones.
std::optional<Bytes> Read(const Image& image, const std::string& file) {
    // An rsId_ of -1 stands for the packaged files.
    if (image.rsId_ == -1) return Storage::Read(Storage::MEDIA_RESOURCE, false, file);
    return ResourceManager::OpenJarCache(image.rsId_, image.rcId_)->GetData(file);
}
bool Exists(const Image& image, const std::string& file) {
    if (image.rsId_ == -1) return Storage::Exists(Storage::MEDIA_RESOURCE, file);
    return ResourceManager::OpenJarCache(image.rsId_, image.rcId_)->Exist(file);
}

std::optional<Bytes> ReadSource(const Image& image) {
    // Bytes in memory go before the file, and the palette file isn't looked at for them.
    if (!image.src_.empty()) return image.src_;
    std::optional<Bytes> data = Read(image, image.file_);
    if (data && !image.paletteFile_.empty()) {
        // A palette that can't be found leaves the picture with its own colours.
        if (const std::optional<Bytes> palette = Read(image, image.paletteFile_)) {
            Image::OverwritePaletteData(*data, *palette);
        }
    }
    return data;
}

// What a package has read for the image stays, as it may refer to other images of the package.
std::optional<Bytes> ReadOption(const Image& image) {
    if (image.HasOptimize()) return {};
    // Bytes given for the image go before the file beside the picture. An option file is optional,
    // so its absence is no failure.
    if (!image.optSrc_.empty()) return image.optSrc_;
    if (image.file_.empty()) return {};
    const std::string file = Image::GetOptionFile(image.file_);
    return Exists(image, file) ? Read(image, file) : std::nullopt;
}

// Memory that is short now may be there a moment later.
Ref<host::Texture2D> Decode(const Bytes& data, Image::Format format, Image::Filter filter) {
    for (int tries = 1;; tries++) {
        // Only short memory is tried again; a broken picture fails at the first try.
        try {
            return Image::DecodeByteArray(data, format, filter);
        } catch (const std::bad_alloc&) {
            if (tries == DECODE_TRIES) throw;
        }
    }
}

}  // namespace

Ref<Image> Image::Load(const Bytes& data, Format format, Filter filter) {
    return UiThread::Run(
        [&] {
            const Ref<Image> image = MakeRef<Image>(Ref<host::Texture>(Decode(data, format, filter)));
            image->SetAlphaType(GetAlphaType(data));
            return image;
        },
        true);
}
Ref<Image> Image::Load(java::io::InputStream& stream, Format format, Filter filter) {
    // The stream is read on the caller's thread; just the decoding moves to the UI thread.
    return Load(StreamUtil::Read(stream), format, filter);
}
Ref<Image> Image::Load(const std::string& path, Format format, Filter filter) {
    const std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, path);
    // A missing file throws here, whereas LoadSource logs it and leaves the image without a
    // texture.
    if (!data) throw IOException("There is no picture \"" + path + "\".");
    return Load(*data, format, filter);
}

void Image::Use() {
    // A first look without changing threads; the one on the UI thread decides.
    if (image_ || (src_.empty() && file_.empty())) return;
    UiThread::Run(
        [&] {
            if (!image_) LoadSource();  // a draw may have been faster
        },
        true);
}

void Image::LoadSource() {
    const std::optional<Bytes> data = ReadSource(*this);
    const std::optional<Bytes> option = ReadOption(*this);
    if (!data) {
        if (Config::PRINT) {
            Log::Info("Image.use() 失敗 [" + name_ + "]" + (file_.empty() ? std::string() : " file=" + file_));
        }
        return;
    }
    // Decoding and LoadOptimize come before SetTexture, so if either throws, image_ is still null
    // and Use can be called again.
    const Ref<host::Texture2D> texture = Decode(*data, Format::Default, Filter::Default);
    if (option) LoadOptimize(*option, nullptr);
    if (alphaType_ == ALPHATYPE_UNKNOWN) alphaType_ = GetAlphaType(*data);
    SetTexture(texture);
    width_ = texture->Width();
    height_ = texture->Height();
    // Age and size must be set before EnterCache, since Evict ranks and counts the images by them.
    // The atlas comes last, when the image is complete.
    checkCount_ = Config::checkCount_;
    EnterCache();
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    if (imageAtlasId_ != -1 && atlases.IsEnable()) atlases.ImageToAtlas(imageAtlasId_, shared_from_this());
}

size_t Image::SourceKey() const {
    const std::hash<std::string> hash;
    size_t key = 1;
    // Takes the address and length of the bytes, not their contents, which keeps it cheap for
    // large pictures. The same picture in another buffer therefore counts as a new source.
    for (const size_t part : {reinterpret_cast<size_t>(src_.data()), src_.size(), hash(file_), hash(paletteFile_),
                              static_cast<size_t>(rsId_), static_cast<size_t>(rcId_)}) {
        key = key * 31 + part;
    }
    return key;
}

void Image::CheckUse() {
    if (image_ || (src_.empty() && file_.empty()) || PackedRegion()) return;
    const size_t source = SourceKey();
    if (source == failedSource_) return;
    // Noted before the try, so it stays when Use throws and also when it returns without a
    // picture. Another file or palette gives another key and is tried again.
    failedSource_ = source;
    try {
        Use();
        // An image that went into an atlas may have no texture of its own and has still succeeded.
        if (image_ || PackedRegion()) failedSource_ = 0;
    } catch (const std::exception& error) {
        Swallow(error, "imageCheckUse");
    }
}

Ref<Image> Image::CreateAsyncImage(const CreateAsyncMethod& method) {
    const Ref<Image> image = MakeRef<Image>();
    // The image is captured by value, so it lives until the thread is done, even if the caller
    // drops it.
    JThread([image, method] {
        static host::Lock& oneAtATime = *new host::Lock;
        JThread::Sleep(ASYNC_DELAY);
        while (asyncImageTime_ > ASYNC_FRAME_MILLIS) JThread::Sleep(ASYNC_INTERVAL);
        // One image is made at a time, so that the time measured below isn't mixed with another
        // thread's work.
        const std::lock_guard lock(oneAtATime);
        const int64_t begin = host::Clock::Micros();
        UiThread::Run(
            [&] {
                // For an image disposed in the meantime the method isn't even called. Otherwise it
                // has to return an image, as the result is dereferenced.
                if (!image->IsDisposed()) image->TakeOver(*method());
            },
            true);
        // Whole milliseconds, with the wait for the UI thread included: 2500 microseconds add 2,
        // and less than 1000 add nothing.
        asyncImageTime_ += (host::Clock::Micros() - begin) / 1000;
    }).Start();
    return image;
}

void Image::TakeOver(const ImageData& made) {
    static_cast<ImageData&>(*this) = made;
    // The assignment copied the texture without counting it. With image_ empty, SetTexture adds
    // all its pixels, 4096 for 64x64, which balances what each of the two images takes off when it
    // is destroyed.
    image_ = nullptr;
    SetTexture(made.image_);
    // The made one goes when nobody else keeps it, so this one takes its place.
    if (image_ && (isCreateImage_ || !src_.empty() || !file_.empty())) EnterCache();
}

}  // namespace sorel::varnu::ui
