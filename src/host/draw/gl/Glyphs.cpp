/*
 * Measures and draws characters with SDL_ttf and packs their pictures into texture pages. Get
 * picks the set for a face, size and weight, Find measures a character once and settles its font
 * family, and Draw adds the picture at first need through Rasterize and Place. The sets share the
 * pages, but each fills a shelf of its own on them. When no page has room and no more may be made,
 * the one unused for longest is emptied and the sets forget what they had there, so a glyph's
 * place may change with a later Draw.
 */
#include "host/draw/gl/Glyphs.h"

#include <SDL_ttf.h>
#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <tuple>
#include <vector>

#include "core/Exception.h"
#include "host/draw/HostFont.h"
#include "host/draw/gl/Batch.h"

namespace sorel::host::gl {
namespace {

using Weight = TextStyle::Weight;

constexpr int MAX_SIZE = 256;
constexpr size_t MAX_PAGES = 12;
constexpr int GAP = 1;

struct Family {
    const char *regular, *bold, *folder, *package;
    int percent;  // of the size, so that its letters are as high as the first one's
};

// What the first one lacks (Turkish, Polish, Ukrainian or Arabic letters, say) comes from the second.
constexpr Family FAMILIES[] = {
    {"NotoSansCJK-Regular.ttc", "NotoSansCJK-Bold.ttc", "opentype/noto/", "fonts-noto-cjk", 100},
    {"DejaVuSans.ttf", "DejaVuSans-Bold.ttf", "truetype/dejavu/", "fonts-dejavu-core", 89},
};

std::string FindFile(const Family& family, bool bold) {
    namespace fs = std::filesystem;
    const fs::path fonts = "/usr/share/fonts", name = bold ? family.bold : family.regular;
    const fs::path usual = fonts / family.folder / name;
    std::error_code error;
    // With an error code a missing folder doesn't throw: the walk below is then empty and the call
    // ends in the exception that names the package.
    if (fs::exists(usual, error)) return usual;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(fonts, error)) {
        if (entry.path().filename() == name) return entry.path();
    }
    throw IOException(fmt::format("The font {} is missing. The package {} brings it.", name.string(), family.package));
}

// A font file in a size and weight, ready to give one glyph. Only the first family has a face for each language.
TTF_Font* Open(int family, int face, int size, Weight weight) {
    // Size and italics are not in the key, since they are set anew on each call. A font that was
    // returned therefore keeps them only until the next call with the same family, face and
    // boldness.
    static auto& fonts = *new std::map<std::tuple<int, int, bool>, TTF_Font*>;
    const bool bold = weight == Weight::BOLD;
    if (family > 0) face = 0;
    // Size 20 becomes 20 * 89 / 100 = 17 in the second family. Size 1 would become 0 and is raised
    // to 1.
    size = std::max(size * FAMILIES[family].percent / 100, 1);
    // If the file can't be found or opened, the entry stays null and the next call tries again.
    TTF_Font*& font = fonts[{family, face, bold}];
    if (font == nullptr) {
        if (!TTF_WasInit()) TTF_Init();
        const std::string file = FindFile(FAMILIES[family], bold);
        font = TTF_OpenFontIndex(file.c_str(), size, face);
        if (font == nullptr) throw IOException(fmt::format("{} can't be opened: {}", file, TTF_GetError()));
        TTF_SetFontHinting(font, TTF_HINTING_LIGHT);
    }
    TTF_SetFontSize(font, size);
    TTF_SetFontStyle(font, weight == Weight::ITALIC ? TTF_STYLE_ITALIC : TTF_STYLE_NORMAL);
    return font;
}

using Key = std::tuple<int, int, Weight>;
std::map<Key, Glyphs>& All() {
    static std::map<Key, Glyphs>& all = *new std::map<Key, Glyphs>;
    return all;
}

std::vector<std::unique_ptr<GlyphPage>>& Pages() {
    static auto& pages = *new std::vector<std::unique_ptr<GlyphPage>>;
    return pages;
}

}  // namespace

// The longest dashes are three times as wide as a line is high.
bool GlyphPage::HasRoom(int shelf) const { return height + shelf <= Size() && 3 * shelf <= Size(); }

Glyphs& Glyphs::Get(const TextStyle& style) {
    static Glyphs* last = nullptr;
    const int face = (style.font ? *style.font : HostFont::BuiltIn()).Face();
    // Clamped before the lookup, so that sizes 256 and 300 share one set.
    const int size = std::clamp(style.size, 1, MAX_SIZE);
    // Text asks for the same style many times in a row, which this answers without the map. The
    // pointer stays good because a std::map doesn't move its entries and none is erased.
    if (last == nullptr || last->face_ != face || last->size_ != size || last->weight_ != style.weight) {
        last = &All().try_emplace({face, size, style.weight}, face, size, style.weight).first->second;
    }
    return *last;
}

Glyph& Glyphs::Find(char32_t character) {
    auto [entry, isNew] = glyphs_.try_emplace(character);
    Glyph& glyph = entry->second;
    // Control characters keep an entry with advance 0 and never get a picture.
    if (isNew && character >= U' ') {
        const char32_t measured = character == U' ' ? U'.' : character;  // a blank is as wide as a full stop
        TTF_Font* font = Open(0, face_, size_, weight_);
        if (!TTF_GlyphIsProvided32(font, measured)) {
            try {
                TTF_Font* other = Open(1, face_, size_, weight_);
                if (TTF_GlyphIsProvided32(other, measured)) font = other, glyph.family = 1;
            } catch (const IOException&) {  // without that font it is a box
            }
        }
        // The half-width marks below get two thirds of this advance, rounded up: 10 becomes (20 +
        // 2) / 3 = 7.
        TTF_GlyphMetrics32(font, measured, nullptr, nullptr, nullptr, nullptr, &glyph.advance);
        // The voiced marks of half-width kana fill only the left of their cell, and would tear the word apart.
        if (character == U'\uFF9E' || character == U'\uFF9F') glyph.advance = (glyph.advance * 2 + 2) / 3;
    }
    return glyph;
}

const Glyph& Glyphs::Draw(char32_t character) {
    Glyph& glyph = Find(character);
    if (!glyph.drawn) {
        // Set even if no picture comes of it, so that a character without a shape isn't tried
        // again each time.
        glyph.drawn = true;
        if (character > U' ') Rasterize(character, glyph);
    }
    // Marked at every use and not just at the first drawing, since MakeShelf empties the page with
    // the lowest number.
    if (glyph.page) glyph.page->lastUse = Batch::number;
    return glyph;
}

void Glyphs::Rasterize(char32_t character, Glyph& glyph) {
    TTF_Font* font = Open(glyph.family, face_, size_, weight_);
    SDL_Surface* surface = TTF_RenderGlyph32_Blended(font, character, {255, 255, 255, 255});
    if (surface == nullptr) return;  // it has no shape
    // Blended surfaces have 32-bit pixels with alpha in the top byte. Rows are found by the pitch
    // in bytes, because they may be longer than their pixels.
    auto alpha = [surface](int x, int y) {
        const auto* row = static_cast<const uint8_t*>(surface->pixels) + static_cast<ptrdiff_t>(y) * surface->pitch;
        return static_cast<uint8_t>(reinterpret_cast<const uint32_t*>(row)[x] >> 24);
    };
    // The box of visible pixels starts inside out, with right and bottom one past the last pixel.
    // If nothing is visible, left stays at or above right and the glyph takes no place on a page.
    int left = surface->w, right = 0, top = surface->h, bottom = 0;
    for (int y = 0; y < surface->h; y++) {
        for (int x = 0; x < surface->w; x++) {
            if (alpha(x, y) == 0) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = std::max(bottom, y + 1);
        }
    }
    if (left < right) {
        int pen = 0;  // the surface starts further left when the glyph reaches behind the pen
        TTF_GlyphMetrics32(font, character, &pen, nullptr, nullptr, nullptr, nullptr);
        // If the glyph begins 2 pixels behind the pen, so does the surface, and a first visible
        // column of 0 gives left = -2. Otherwise the surface begins at the pen and the column
        // counts as it is.
        glyph.left = left + std::min(pen, 0);
        // The baseline lies the font's ascent below the surface's top: with ascent 20 and first
        // visible row 5, the picture reaches 15 above it.
        glyph.top = TTF_FontAscent(font) - top;
        glyph.width = right - left;
        glyph.height = bottom - top;
        // Needs the width and height from above, and sets the page, x and y that the copying below
        // uses.
        Place(glyph);
        GlyphPage& page = *glyph.page;
        const std::span<Texture2D::Pixel> pixels = page.texture->Pixels();
        for (int y = 0; y < glyph.height; y++) {
            // Surface rows run down and texture rows run up, so the picture is turned over. With y
            // = 30 and height 10, row 0 goes to row 39 of the page and row 9 to row 30.
            Texture2D::Pixel* to = &pixels[(glyph.y + glyph.height - 1 - y) * page.Size() + glyph.x];
            for (int x = 0; x < glyph.width; x++) to[x] = {255, 255, 255, alpha(left + x, top + y)};
        }
        page.texture->ApplyNew(glyph.x, glyph.y, glyph.width, glyph.height);
    }
    SDL_FreeSurface(surface);
}

void Glyphs::Place(Glyph& glyph) {
    // The gap stays empty to the right of and above the picture, so that sampling at its edge
    // doesn't pick up a neighbour.
    const int width = glyph.width + GAP, height = glyph.height + GAP;
    if (!shelf_.page || shelf_.x + width > shelf_.page->Size() || height > shelf_.height) {
        // For size 32 a shelf is 32 + 4 + 1 = 37 high. A taller glyph gets a shelf of its own
        // height, and what was left of the old shelf stays empty.
        shelf_ = MakeShelf(std::max(height, size_ + size_ / 8 + GAP));  // nearly all characters are lower
    }
    glyph.page = shelf_.page;
    glyph.x = shelf_.x;
    glyph.y = shelf_.y;
    shelf_.x += width;
}

Glyphs::Shelf Glyphs::MakeShelf(int height) {
    auto& pages = Pages();
    auto page = std::ranges::find_if(pages, [height](const auto& each) { return each->HasRoom(height); });
    if (page == pages.end() && pages.size() < MAX_PAGES) {
        pages.push_back(std::make_unique<GlyphPage>(pages.empty() ? GlyphPage::FIRST_SIZE : GlyphPage::SIZE));
        // HasRoom wants a page three times as wide as the shelf is high. The first page of 256
        // thus takes shelves up to 85 (3 * 85 = 255); for 86 it is replaced at once by one of full
        // size.
        if (!pages.back()->HasRoom(height)) *pages.back() = GlyphPage();
        page = pages.end() - 1;
    } else if (page == pages.end()) {
        page = std::min_element(pages.begin(), pages.end(),
                                [](const auto& a, const auto& b) { return a->lastUse < b->lastUse; });
        // This must come before the page is renewed. The new page lives at the same address, so
        // glyphs and shelves that still pointed there would show other characters' pictures or
        // write over them.
        for (auto& [key, glyphs] : All()) glyphs.Forget(**page);
        **page = GlyphPage();  // what waits to be drawn from the old texture still finds it
    }
    // The shelf begins where the used part of the page ends, so that height is read before it
    // grows.
    const Shelf shelf = {page->get(), 0, (*page)->height, height};
    (*page)->height += height;
    return shelf;
}

void Glyphs::Forget(const GlyphPage& page) {
    // Without this the set would go on filling a strip of the renewed page that may be given to
    // another.
    if (shelf_.page == &page) shelf_ = {};
    for (auto& [character, glyph] : glyphs_) {
        if (!(glyph.page == &page)) continue;
        // Advance and family still hold, as only the picture is lost. Draw makes it again when the
        // character is next needed.
        glyph.page = nullptr;
        glyph.drawn = false;
    }
}

}  // namespace sorel::host::gl
