/*
 * Holds a picture's pixels in main memory, bottom row first and four bytes each, fills them from
 * image files and sends them to the graphics card at the next use. Reads and writes go through
 * Pixels(), which decodes a kept PNG or makes blank pixels when there are none yet. The writable
 * Pixels() also drops the kept file, which would no longer match. Apply only marks the texture as
 * changed; Upload then makes the card's copy and frees pixels that the file can bring back.
 * ApplyNew sends a single rectangle at once instead.
 */
#include "host/draw/Texture2D.h"

#include <SDL_image.h>
#include <png.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include <new>
#include <string_view>
#include <utility>

#include "core/Exception.h"
#include "host/draw/Gif.h"
#include "host/draw/gl/Gl.h"

namespace sorel::host {
namespace {

using Pixel = Texture2D::Pixel;
using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Color ToColor(const Pixel& pixel, bool hasAlpha) {
    return {pixel.r / 255.0f, pixel.g / 255.0f, pixel.b / 255.0f, hasAlpha ? pixel.a / 255.0f : 1.0f};
}

Pixel ToPixel(const Color& color) {
    // Adding 0.5 before the cast rounds to the nearest step: 0.5 becomes 127.5 + 0.5 = 128.
    auto convert = [](float channel) { return static_cast<uint8_t>(std::clamp(channel, 0.0f, 1.0f) * 255 + 0.5f); };
    return {convert(color.r), convert(color.g), convert(color.b), convert(color.a)};
}

// Lets Write take colours and ready pixels through the same code.
Pixel ToPixel(const Pixel& pixel) { return pixel; }

Color Mix(const Color& a, const Color& b, float t) {
    auto mix = [t](float from, float to) { return from + (to - from) * t; };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

std::string_view Head(std::span<const uint8_t> file) {
    // A file shorter than four bytes gives a shorter head, which then equals none of the four-byte
    // signatures.
    return {reinterpret_cast<const char*>(file.data()), std::min<size_t>(file.size(), 4)};
}

// Takes ownership of the surface and turns null into an exception. SDL tells of a lack of memory
// only by its text, which is compared so that it isn't reported as a damaged picture.
Surface Check(SDL_Surface* surface) {
    if (surface == nullptr) {
        if (std::strcmp(SDL_GetError(), "Out of memory") == 0) throw std::bad_alloc();
        throw FormatException(std::string("A picture can't be read: ") + SDL_GetError());
    }
    return {surface, SDL_FreeSurface};
}

// A PNG goes from the file straight into the texture's own pixels.
class PngReader {
public:
    explicit PngReader(std::span<const uint8_t> file) {
        Check(png_image_begin_read_from_memory(&png_, file.data(), file.size()));
    }
    PngReader(const PngReader&) = delete;
    ~PngReader() { png_image_free(&png_); }

    int Width() const { return static_cast<int>(png_.width); }
    int Height() const { return static_cast<int>(png_.height); }
    std::vector<Pixel> Read() {
        png_.format = PNG_FORMAT_RGBA;
        std::vector<Pixel> pixels(static_cast<size_t>(png_.width) * png_.height);
        // A negative stride makes libpng put the file's top row last in the buffer, so that row 0
        // is the bottom one. A width of 10 gives -40.
        const int upwards = -static_cast<int>(sizeof(Pixel)) * Width();
        Check(png_image_finish_read(&png_, nullptr, pixels.data(), upwards, nullptr));
        return pixels;
    }

private:
    void Check(int done) const {
        if (!done) throw FormatException(std::string("A picture can't be read: ") + png_.message);
    }

    png_image png_ = {.version = PNG_IMAGE_VERSION};
};

// From its signature and header to its end mark.
bool IsWholePng(std::span<const uint8_t> file) {
    using namespace std::string_view_literals;
    // The sv suffix keeps the zero bytes, at which a plain C string would end. BEGIN has 16 bytes
    // and END 12, and they can't overlap, so a match is at least 28 bytes long and DecodeLater can
    // read bytes 16 to 23.
    constexpr std::string_view BEGIN = "\x89PNG\r\n\x1A\n\0\0\0\rIHDR"sv, END = "\0\0\0\0IEND\xAE\x42\x60\x82"sv;
    const std::string_view text(reinterpret_cast<const char*>(file.data()), file.size());
    return text.starts_with(BEGIN) && text.ends_with(END);
}

// Where SDL_image writes a file to. It only appends.
size_t AppendBytes(SDL_RWops* stream, const void* data, size_t size, size_t count) {
    auto& bytes = *static_cast<std::vector<uint8_t>*>(stream->hidden.unknown.data1);
    const auto* first = static_cast<const uint8_t*>(data);
    bytes.insert(bytes.end(), first, first + size * count);
    return count;
}

}  // namespace

Texture2D::Texture2D(int width, int height, Format format, Filter filter) : Texture(width, height, format, filter) {}

Ref<Texture2D> Texture2D::Decode(std::span<const uint8_t> file, Format format, Filter filter) {
    const std::string_view head = Head(file);
    if (head == "GIF8") return DecodeGif(file, format, filter);
    if (head == "\x89PNG") {
        PngReader png(file);
        // The file is kept beside the pixels, so that Upload can free them and a later read can
        // decode them again.
        const std::shared_ptr<Texture2D> texture(new Texture2D(Bytes(file), png.Width(), png.Height(), format, filter));
        texture->pixels_ = png.Read();
        return texture;
    }
    if (!head.starts_with("\xFF\xD8")) throw FormatException("A picture is no PNG, JPEG or GIF file.");
    // The final 1 makes SDL_image close the stream, also when loading fails.
    const Surface surface = Check(IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1));
    // No file is kept here, so these pixels stay in memory after the upload.
    Ref<Texture2D> texture = MakeRef<Texture2D>(surface->w, surface->h, format, filter);
    texture->Read(surface.get());
    return texture;
}

Texture2D::Texture2D(Bytes png, int width, int height, Format format, Filter filter)
    : Texture(width, height, format, filter), png_(std::move(png)) {}

Ref<Texture2D> Texture2D::DecodeLater(Bytes file, Filter filter) {
    if (!IsWholePng(file)) return Decode(file, Format::ARGB32, filter);
    constexpr int WIDTH_AT = 16, HEIGHT_AT = 20;
    const auto numberAt = [&](int at) {
        // PNG puts the highest byte first: 0, 0, 1, 44 gives 256 + 44 = 300.
        return file[at] << 24 | file[at + 1] << 16 | file[at + 2] << 8 | file[at + 3];
    };
    const int width = numberAt(WIDTH_AT), height = numberAt(HEIGHT_AT);
    return std::shared_ptr<Texture2D>(new Texture2D(std::move(file), width, height, Format::ARGB32, filter));
}

std::span<const Pixel> Texture2D::Pixels() const {
    // Each side is at least 1, so an empty vector means that the pixels aren't in memory, not that
    // the picture has none.
    if (!pixels_.empty()) return pixels_;
    if (png_.empty()) {
        pixels_.resize(static_cast<size_t>(Width()) * Height());
    } else {
        pixels_ = PngReader(png_).Read();
    }
    return pixels_;
}

std::span<Pixel> Texture2D::Pixels() {
    // as_const picks the other overload, which fills pixels_; without it this method would call
    // itself without end.
    std::as_const(*this).Pixels();
    // With the file still there, Upload would free the changed pixels and the next read would
    // bring back the old ones.
    png_ = {};
    return pixels_;
}

Ref<Texture2D> Texture2D::DecodeSvg(std::string_view file, int width, int height) {
    SDL_RWops* stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    const Surface surface = Check(IMG_LoadSizedSVG_RW(stream, width, height));
    SDL_RWclose(stream);
    Ref<Texture2D> texture = MakeRef<Texture2D>(surface->w, surface->h);
    texture->Read(surface.get());
    return texture;
}

void Texture2D::Read(SDL_Surface* from) const {
    if (from->format->format != SDL_PIXELFORMAT_RGBA32) {
        // The converted copy lives until the end of this statement, so the nested call can read
        // from it. That call finds the right format and goes no deeper.
        return Read(Check(SDL_ConvertSurfaceFormat(from, SDL_PIXELFORMAT_RGBA32, 0)).get());
    }
    pixels_.clear();
    pixels_.reserve(static_cast<size_t>(Width()) * Height());
    for (int y = Height() - 1; y >= 0; y--) {
        // Rows are found by the pitch, since a surface may pad them beyond four bytes a pixel.
        // Going from the last row to the first puts the bottom row at the front.
        const auto* row = reinterpret_cast<const Pixel*>(static_cast<const uint8_t*>(from->pixels) + y * from->pitch);
        pixels_.insert(pixels_.end(), row, row + Width());
    }
}

Bytes Texture2D::EncodePng() const {
    Surface surface = Check(SDL_CreateRGBSurfaceWithFormat(0, Width(), Height(), 32, SDL_PIXELFORMAT_RGBA32));
    auto* row = static_cast<uint8_t*>(surface->pixels);
    for (int y = Height() - 1; y >= 0; y--, row += surface->pitch) {
        // The surface starts with the top row, so the rows are turned over again.
        std::memcpy(row, &Pixels()[static_cast<size_t>(y) * Width()], Width() * sizeof(Pixel));
    }
    // Drops the alpha bytes, which have no meaning in these formats, so the file has only three
    // channels.
    if (!HasAlpha()) surface = Check(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGB24, 0));

    std::vector<uint8_t> bytes;
    SDL_RWops* stream = SDL_AllocRW();
    if (stream == nullptr) throw std::bad_alloc();
    stream->type = SDL_RWOPS_UNKNOWN;
    stream->hidden.unknown.data1 = &bytes;
    stream->write = AppendBytes;
    // The 0 leaves the stream open: it has been given no close function here and is freed by hand
    // below.
    const int result = IMG_SavePNG_RW(surface.get(), stream, 0);
    SDL_FreeRW(stream);
    if (result != 0) throw Exception(std::string("A picture can't be written as PNG: ") + SDL_GetError());
    return Bytes(std::span<const uint8_t>(bytes));
}

Color Texture2D::GetPixel(int x, int y) const {
    x = std::clamp(x, 0, Width() - 1);
    y = std::clamp(y, 0, Height() - 1);
    return ToColor(Pixels()[static_cast<size_t>(y) * Width() + x], HasAlpha());
}

void Texture2D::SetPixel(int x, int y, const Color& color) { SetPixels(x, y, 1, 1, std::span(&color, 1)); }

Color Texture2D::GetPixelBilinear(float u, float v) const {
    // Far outside is as good as just outside; NaN counts as 0.
    auto place = [](float position, int size) {
        // The upper bound keeps the later cast to int in range: with a width of 4, a position of
        // 1000 stops at 5, where both neighbours are clamped to column 3.
        return position > -1 ? std::min(position * static_cast<float>(size), size + 1.0f) : 0.0f;
    };
    const float x = place(u, Width());
    const float y = place(v, Height());
    // With a width of 4, u = 0.375 gives x = 1.5, an even mix of columns 1 and 2. It has to be
    // floor, as a plain cast would turn -0.5 into 0 and make the part negative.
    const int left = static_cast<int>(std::floor(x));
    const int bottom = static_cast<int>(std::floor(y));
    const float part = x - static_cast<float>(left);
    return Mix(Mix(GetPixel(left, bottom), GetPixel(left + 1, bottom), part),
               Mix(GetPixel(left, bottom + 1), GetPixel(left + 1, bottom + 1), part), y - static_cast<float>(bottom));
}

void Texture2D::GetPixels(int x, int y, int width, int height, std::span<Color> colors) const {
    if (width < 1 || height < 1) return;
    const size_t count = static_cast<size_t>(width) * height;
    // The index reported is the last one needed: a block of 3 by 2 asks for index 5.
    if (colors.size() < count) ThrowIndexOutOfRange(static_cast<long long>(count) - 1, colors.size());
    Color* to = colors.data();
    for (int row = y; row < y + height; row++) {
        for (int column = x; column < x + width; column++) *to++ = GetPixel(column, row);
    }
}

// Copies just the part of the block that lies inside the texture, while the source is still
// counted by the block's full width. A block 4 wide at x = -2 ends at right = 2, so columns 0 and
// 1 take entries 2 and 3 of each source row.
template <class T>
void Texture2D::Write(int x, int y, int width, int height, std::span<const T> from) {
    if (width < 1 || height < 1) return;
    const size_t count = static_cast<size_t>(width) * height;
    if (from.size() < count) ThrowIndexOutOfRange(static_cast<long long>(count) - 1, from.size());
    const int left = std::max(x, 0);
    // Adding as long long keeps x + width from overflowing when x is near the limit of int.
    const int right = std::min<long long>(static_cast<long long>(x) + width, Width());
    const int top = std::min<long long>(static_cast<long long>(y) + height, Height());
    for (int row = std::max(y, 0); row < top; row++) {
        const T* source = &from[static_cast<size_t>(row - y) * width];
        // This is the writable Pixels(), so the kept file goes with the first row reached; a block
        // wholly above or below the texture leaves it in place.
        Pixel* to = &Pixels()[static_cast<size_t>(row) * Width()];
        for (int column = left; column < right; column++) to[column] = ToPixel(source[column - x]);
    }
}

void Texture2D::SetPixels(int x, int y, int width, int height, std::span<const Color> colors) {
    Write(x, y, width, height, colors);
}
void Texture2D::SetPixels(int x, int y, int width, int height, std::span<const Pixel> pixels) {
    Write(x, y, width, height, pixels);
}

void Texture2D::Apply() {
    BeforeChange();
    // Several changes in a row thus cost one upload, at the next use.
    changed_ = true;
}

void Texture2D::ApplyNew(int x, int y, int width, int height) {
    if (changed_) return;  // all of it will go at the next use
    gl::UploadScope scope;
    // changed_ starts as true and only Upload clears it, after Create, so the name exists by now.
    glBindTexture(GL_TEXTURE_2D, name_);
    // The source rows are as long as the whole texture's, not the rectangle's. The value is set
    // back to 0 below, or later uploads would step through their rows with this width.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, Width());
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE,
                    &Pixels()[static_cast<size_t>(y) * Width() + x]);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}

void Texture2D::Resize(int width, int height) {
    // Made before anything is touched, so that a bad size throws and leaves this texture as it
    // was.
    Texture2D other(width, height);  // checks the size
    Apply();
    png_ = {};
    // The other texture's pixels were never asked for and are empty, so the next read makes blank
    // ones in the new size. The old ones go with it.
    pixels_.swap(other.pixels_);
    SetSize(width, height);
}

void Texture2D::Upload() {
    if (!changed_) return;
    // The const Pixels() keeps png_; the writable one would drop it, and nothing could be freed
    // below.
    Create(std::as_const(*this).Pixels().data());
    changed_ = false;
    // Assigning a new vector gives the memory back, where clear() would hold on to it. Without a
    // file the pixels stay, as they couldn't be decoded again.
    if (!png_.empty()) pixels_ = std::vector<Pixel>();
}

}  // namespace sorel::host
