#pragma once

#include <array>
#include <atomic>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/java/FastVector.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "host/draw/Color.h"
#include "text/font/Font.h"

namespace sorel::host {
class Texture;
class Texture2D;
}  // namespace sorel::host
namespace sorel::java::io {
class InputStream;
}
namespace sorel::varnu::graphics {
class Offscreen;
}
namespace sorel::varnu::surface {
class SurfaceBase;
class TouchComponent;
}  // namespace sorel::varnu::surface

namespace sorel::varnu::ui {

class Balloon;
class Graphics;
class Image;
class ResourceManager;
struct AtlasRegion;

// What packages, atlases and the drawing code read and write of an image, and what another image can take over.
struct ImageData {
    Ref<host::Texture> image_;  // null while unloaded
    Ptr<ResourceManager> Resource;
    std::string name_;
    int width_ = 0;
    int height_ = 0;
    Bytes src_;  // where the pixels come from: an encoded picture …
    Bytes optSrc_;
    std::string file_;  // … or a file, that of an archive or a packaged one
    std::string paletteFile_;
    int rsId_ = -1;
    int rcId_ = -1;
    bool useBin_ = false;
    int standardWidth_ = 0;  // the size in which the whole image is drawn; 0: its own
    int standardHeight_ = 0;
    int checkCount_ = 0;  // the painted frame in which it was last drawn
    int alpha_ = 255;
    int alphaType_ = -1;
    int transparentColor_ = 0;
    int renderQueue_ = 0;
    int imageAtlasId_ = -1;
    bool lockExpiration_ = false;
    bool isCreateImage_ = false;      // its pixels exist only here
    bool isForceExpiration_ = false;  // can't be made again, and ends when it expires

    // The pieces of an optimised image, in the smallest tables that hold them (ImageOptimize.cpp).
    Ptr<const Array<Ref<Image>>> images_;
    Array<int8_t> optimize_;
    Array<int16_t> optimizeEx_;
    Array<int8_t> optimizeAccess_;
    Array<int16_t> optimizeAccessL_;
    Array<int8_t> optimizeSeb_;
    Array<int16_t> optimizeSebEx_;
    int optimizeWidthNum_ = 0;
    int optimizeHeightNum_ = 0;
    int optimizePass_ = 0;
    int optimizeBlockWidth_ = 0;
    int optimizeBlockHeight_ = 0;
};

// A drawable picture. Most images only know where their pixels come from: the first draw decodes them, and when the
// image hasn't been drawn for its expiry age they are given back until the next. Images are compared by identity and
// made with MakeRef. Calls that touch the texture may come from any thread; they run on the UI thread and wait.
class Image : public ImageData, public std::enable_shared_from_this<Image> {
public:
    enum class Format { Default = -1, ARGB4444 = 2, RGB24 = 3, ARGB32 = 5, RGB565 = 7 };
    enum class Filter { Default = -1, Point = 0, Bilinear = 1, Trilinear = 2 };
    enum class Result { Success, Failure, Over };
    enum {
        ALPHATYPE_UNKNOWN = -1,
        ALPHATYPE_OPAQUE = 0,       // no transparent pixel
        ALPHATYPE_ALPHATEST = 1,    // each pixel is seen whole or not at all
        ALPHATYPE_TRANSPARENT = 2,  // translucent pixels, none opaque
        ALPHATYPE_OPATRANS = 3      // translucent and opaque pixels
    };
    static constexpr Format DEFAULT_FORMAT = Format::ARGB32;
    static constexpr Filter DEFAULT_FILTER = Filter::Point;

    Image();                                            // empty
    explicit Image(const Ref<host::Texture>& texture);  // a texture or a render target
    Image(const Array<int>& rgb, int width, int height, Format format = Format::Default,
          Filter filter = Filter::Default);  // rows from the top
    explicit Image(Bytes source);            // an encoded picture; throws when its size can't be read
    explicit Image(const std::string& file, const std::string& paletteFile = {});             // a packaged file
    Image(int rsId, int rcId, const std::string& file, const std::string& paletteFile = {});  // from an archive
    ~Image();
    Image(const Image&) = delete;
    Image& operator=(const Image&) = delete;

    static Ref<Image> CreateImage(int width, int height, Format format = Format::Default,
                                  Filter filter = Filter::Default);  // Default means RGB24
    static Ref<Image> Load(const Bytes& data, Format format = Format::Default, Filter filter = Filter::Default);
    static Ref<Image> Load(java::io::InputStream& stream, Format format = Format::Default,
                           Filter filter = Filter::Default);
    static Ref<Image> Load(const std::string& path, Format format = Format::Default, Filter filter = Filter::Default);
    using CreateAsyncMethod = std::function<Ref<Image>()>;
    static Ref<Image> CreateAsyncImage(const CreateAsyncMethod& method);  // empty until a later frame fills it
    inline static std::atomic<int64_t> asyncImageTime_ = 0;  // what these took of the frame, in milliseconds

    // --- Lifetime (ImageLoad.cpp, ImageCache.cpp) ---

    void Use();                                        // decodes the picture when it isn't loaded
    void CheckUse();                                   // the same for drawing: failures are logged
    void Unuse();                                      // gives the pixels back when they can be made again
    void Release();                                    // gives the texture back
    void Dispose();                                    // the end of the image
    void SetExpiration(bool yes, int validateFrames);  // in painted frames without a draw
    bool IsExpiration() const { return !lockExpiration_; }
    static void UnuseExpirationImages();
    static void SetSourceImageMaxCount(int count);  // 0: no limit
    static void SetSourceImageMaxPixels(int pixels);
    static void SetSourceImageValidateFrames(int frames);
    static std::vector<Ref<Image>> All();  // while no other thread makes images

    int Width() const { return width_; }
    int Height() const { return height_; }
    int GetWidth() const { return width_; }
    int GetHeight() const { return height_; }
    int GetAlpha() const { return alpha_; }
    int GetTransparentColor() const { return transparentColor_; }
    bool IsDisposed() const { return isDisposed_; }
    int ImageAtlasId() const { return imageAtlasId_; }
    int Serial() const { return serial_; }  // never used twice: the key of what is kept for an image
    const std::string& GetName() const { return name_; }
    void SetName(const std::string& name) { name_ = name; }
    std::string GetFullName() const;  // with the folder of its package
    std::string ToString() const;
    const Ref<host::Texture>& GetImage() const { return image_; }
    void SetTexture(const Ref<host::Texture>& texture);  // UI thread only; the size stays
    Ref<host::Texture2D> GetTexture2D() const;           // null without one; throws for a render target
    Ref<Graphics> GetGraphics();                         // draws into this image; null without a texture
    void SetStandardResolution(int width, int height);
    Result SetImageAtlasId(int id);
    // Where its pixels are while they lie in an atlas, else null.
    Ptr<const AtlasRegion> PackedRegion() const;
    int GetAlphaType();
    void SetAlphaType(int type) { alphaType_ = type; }
    static bool IsAlphaFormat(Format format);
    static Format GetRenderTextureFormat(Format format);
    static int GetPowerOf2Value(int value);

    // --- Files (ImageFile.cpp, ImageOptimize.cpp) ---

    static std::string GetFileFormat(const Bytes& data);  // "gif", "png", "jpg" or nothing
    static std::array<int, 2> GetAreaSize(const Bytes& data);
    struct PaletteInfo {
        int offset, colors;
    };
    static std::optional<PaletteInfo> GetPaletteInfo(const Bytes& data);
    static void OverwritePaletteData(Bytes& image, const Bytes& palette);
    static void OverwritePaletteData(Bytes& image, const Bytes& palette, int imageOffset, int paletteOffset,
                                     int colors);
    static Ref<host::Texture2D> DecodeByteArray(const Bytes& data, Format format, Filter filter);
    static int GetAlphaType(const Bytes& data);
    static std::string GetOptionFile(const std::string& file);

    // An optimised image is put together from pieces of source images.
    enum { OPT_REF, OPT_X, OPT_Y, OPT_SRCX, OPT_SRCY, OPT_SRCW, OPT_SRCH, OPT_END };
    enum { OPTSEB_U, OPTSEB_V, OPTSEB_W, OPTSEB_H, OPTSEB_END };
    using Piece = std::array<int, OPT_END>;
    using PieceRect = std::array<int, OPTSEB_END>;
    // The list of the owning package, which has to stay; null: the pieces refer to the image itself.
    void LoadOptimize(const Bytes& data, const Array<Ref<Image>>* images);
    void LoadOptimize(java::io::InputStream& stream, const Array<Ref<Image>>* images);
    bool HasOptimize() const { return optimizePass_ != 0; }
    std::optional<Piece> GetOptimize(int bx, int by, int passIndex) const;
    Piece GetOptimize(int type, int index) const;
    Piece GetOptimize(int8_t access) const;
    Piece GetOptimize(int16_t access) const;
    PieceRect GetOptimizeSeb(int index) const;

    // --- Pixels, y from the top (ImagePixels.cpp, ImageResize.cpp) ---

    host::Color GetPixel(int x, int y) const;
    host::Color GetPixelBilinear(float x, float y) const;
    int GetRGBPixel(int x, int y) const;
    int GetARGBPixel(int x, int y) const;
    int GetRGBPixelBilinear(float x, float y) const;
    int GetARGBPixelBilinear(float x, float y) const;
    void SetPixel(int x, int y, const host::Color& color);
    void SetRGBPixel(int x, int y, int color);
    void SetARGBPixel(int x, int y, int color);
    void Clear(int argb);
    void Clear(int x, int y, int width, int height, int argb);

    // Blocks, from the top row down; an empty array is made long enough, a given one filled from off and given back.
    Array<host::Color> GetPixels(int x, int y, int width, int height, Array<host::Color> pixels = {},
                                 int off = 0) const;
    Array<int> GetARGBPixels(int x, int y, int width, int height, Array<int> pixels = {}, int off = 0) const;
    Array<int> GetRGBPixels(int x, int y, int width, int height, Array<int> pixels = {}, int off = 0) const;
    Array<host::Color> GetNativePixels(int x, int y, int width, int height) const;  // from the bottom row up
    void SetPixels(int x, int y, int width, int height, const Array<host::Color>& pixels, int off = 0);
    void SetARGBPixels(int x, int y, int width, int height, const Array<int>& pixels, int off = 0);
    void SetRGBPixels(int x, int y, int width, int height, const Array<int>& pixels, int off = 0);
    void SetNativePixels(int x, int y, int width, int height, const Array<host::Color>& pixels);  // seen after Apply
    void Apply();
    void EraseColor(int argb);
    void EraseColor(int r, int g, int b, int a);
    void SetFilterMode(Filter filter);
    void SetWrapMode(bool repeat);
    void SetAlpha(int alpha);
    void SetTransparentColor(int rgb) { transparentColor_ = rgb; }
    void SetTransparentEnabled(bool enabled);  // keys the transparent colour out, or makes the image opaque

    void Resize(float scaleRatio);  // percent
    void Resize(int width, int height);
    void Resize(int width, int height, int srcX, int srcY, int srcWidth, int srcHeight);
    static void Resize(host::Texture2D& texture, int newWidth, int newHeight, Filter filter);
    static void ThreadedScale(host::Texture2D& texture, int newWidth, int newHeight, bool useBilinear);
    static host::Color ColorLerpUnclamped(const host::Color& c1, const host::Color& c2, float t);

    // --- What waits on an offscreen's image until the image is drawn (Image.cpp) ---

    struct TextRenderTask {
        std::string Text;  // as it is shown
        float X, Y;
        int Anchor;
        int Color;
        ui::Font Font;
    };
    struct BalloonRenderTask {
        Ref<ui::Balloon> Balloon;
        float X, Y;
        Weak<varnu::graphics::Offscreen> Offscreen;
    };
    struct TouchTask {
        TouchTask() = default;
        TouchTask(surface::SurfaceBase& surface, const Ref<surface::TouchComponent>& component);  // turns it to pixels
        Ptr<surface::SurfaceBase> Surface;
        Ref<surface::TouchComponent> Component;
    };
    TextRenderTask& AddTextRenderTask();  // to be filled in, like the next one
    BalloonRenderTask& AddBalloonRenderTask();
    void AddTouchTask(TouchTask task);
    // The slots stay when the lists are emptied, so that the next frame fills them again.
    FastVector<TextRenderTask> textRenderTasks_;
    FastVector<BalloonRenderTask> balloonRenderTasks_;
    FastVector<TouchTask> touchTasks_;
    bool IsRenderBalloon = true;

    Ref<AtlasRegion> atlasRegion_;

private:
    size_t SourceKey() const;
    void LoadSource();
    void GiveBack();
    bool IsExpired() const;
    void TakeOver(const ImageData& made);
    void EnterCache();
    static void Evict();

    const int serial_;
    int localSourceImageValidateFrames_ = -1;
    bool isDisposed_ = false;
    size_t failedSource_ = 0;  // what couldn't be loaded isn't tried again until the source is another one
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::Image;
}
