#pragma once

#include <cstdint>

namespace sorel::host {

// A picture on the graphics card that can be drawn: a Texture2D, whose pixels can be read and written, or a
// RenderTarget. It is shared by Ref and goes with the last one, on whatever thread. Row 0 is the bottom row.
// Everything else belongs to the UI thread.
class Texture {
public:
    // The codes of the system's image formats and filters. Formats without alpha read it as 1.
    enum class Format { ARGB4444 = 2, RGB24 = 3, ARGB32 = 5, RGB565 = 7 };
    enum class Filter { POINT = 0, BILINEAR = 1, TRILINEAR = 2 };

    virtual ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int Width() const { return width_; }
    int Height() const { return height_; }
    Format GetFormat() const { return format_; }
    bool HasAlpha() const { return format_ != Format::RGB24 && format_ != Format::RGB565; }

    Filter GetFilter() const { return filter_; }
    void SetFilter(Filter filter);
    void SetRepeat(bool repeat);  // else the edge pixels go on outside

protected:
    Texture(int width, int height, Format format, Filter filter);  // ArgumentOutOfRangeException for a bad size

    // Makes the graphics card's copy, or makes it anew, from pixels of four bytes, or three for a target without alpha.
    void Create(const void* pixels, int channels = 4);
    void SetSize(int width, int height) { width_ = width, height_ = height; }  // before Create

    // To be called before the content changes, so that what was drawn with it so far still shows the old one.
    void BeforeChange();

private:
    friend class Painter;
    virtual void Upload() {}  // called before each use
    void UpdateParameters();

    int width_;
    int height_;
    Format format_;
    Filter filter_;
    bool repeat_ = false;

protected:
    uint32_t name_ = 0;       // the graphics library's
    uint32_t lastBatch_ = 0;  // that used it
};

}  // namespace sorel::host
