#pragma once

#include <array>
#include <memory>
#include <unordered_map>

#include "core/Ref.h"
#include "host/draw/TextStyle.h"
#include "host/draw/Texture2D.h"

namespace sorel::host::gl {

// A page of glyph pictures: white, with the shape in alpha.
struct GlyphPage {
    static constexpr int SIZE = 1024;
    static constexpr int FIRST_SIZE = 256;  // the program's first pictures have few words

    explicit GlyphPage(int size = SIZE) : texture(MakeRef<Texture2D>(size, size)) {}
    int Size() const { return texture->Width(); }
    bool HasRoom(int shelf) const;

    Ref<Texture2D> texture;
    int height = 0;        // in use
    uint32_t lastUse = 0;  // batch
};

struct Glyph {
    int advance = 0;
    int left = 0, top = 0;  // of the picture, from the pen and up from the baseline
    int width = 0, height = 0;
    int x = 0, y = 0;  // on the page, from the bottom
    Ptr<GlyphPage> page;
    uint8_t family = 0;  // of fonts: the first one that has the character
    bool drawn = false;
};

// The characters of one font in one size and weight. Each is drawn once, when it first appears.
class Glyphs {
public:
    static Glyphs& Get(const TextStyle& style);

    int Advance(char32_t character) { return Find(character).advance; }
    const Glyph& Draw(char32_t character);

    int Size() const { return size_; }
    int Baseline() const { return static_cast<int>(0.88f * static_cast<float>(size_) + 0.5f); }  // below a line's top

    Glyphs(int face, int size, TextStyle::Weight weight) : face_(face), size_(size), weight_(weight) {}

private:
    Glyph& Find(char32_t character);
    void Forget(const GlyphPage& page);
    void Rasterize(char32_t character, Glyph& glyph);
    void Place(Glyph& glyph);

    // A strip of a page that this size fills from left to right.
    struct Shelf {
        Ptr<GlyphPage> page;
        int x = 0, y = 0, height = 0;
    };
    static Shelf MakeShelf(int height);

    int face_;
    int size_;
    TextStyle::Weight weight_;
    std::unordered_map<char32_t, Glyph> glyphs_;
    Shelf shelf_;
};

}  // namespace sorel::host::gl
