/*
 * Measures and draws characters of one font family with SDL_ttf and packs their pictures into
 * texture pages. Draw finds the measured glyph and, at first need, has Rasterize draw it and Place
 * find room. A page has one open shelf at a time, which the sets of all sizes fill together. When
 * the pages are full, the one unused for longest is emptied, and Forget makes its glyphs be drawn
 * again when they next appear.
 */
#include "host/gl/Glyphs.h"

#include <SDL_ttf.h>
#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <tuple>
#include <vector>

#include "base/Exception.h"
#include "host/HostFont.h"
#include "host/gl/Batch.h"

namespace sorel::host::gl {
namespace {

using Weight = TextStyle::Weight;

constexpr int MAX_SIZE = 256;
constexpr size_t MAX_PAGES = 12;
constexpr int GAP = 1;

std::string FindFile(const std::string& name) {
    namespace fs = std::filesystem;
    const fs::path usual = "/usr/share/fonts/opentype/noto/" + name;
    std::error_code error;
    // The usual place spares a walk through the whole font folder. If that folder is missing, the
    // error code keeps the walk from throwing and the exception at the end tells what to install.
    if (fs::exists(usual, error)) return usual;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator("/usr/share/fonts", error)) {
        if (entry.path().filename() == name) return entry.path();
    }
    throw IOException(fmt::format("The font {} is missing. The package fonts-noto-cjk brings it.", name));
}

// The font file in a size and weight, ready to give one glyph.
TTF_Font* Open(int face, int size, Weight weight) {
    // One open font serves all sizes of a face, and the regular one serves italics too. Both are
    // set on every call, so a font must be used before the next Open changes it.
    static std::map<std::pair<int, bool>, TTF_Font*>& fonts = *new std::map<std::pair<int, bool>, TTF_Font*>;
    const bool bold = weight == Weight::BOLD;
    TTF_Font*& font = fonts[{face, bold}];
    if (font == nullptr) {
        if (!TTF_WasInit()) TTF_Init();
        const std::string file = FindFile(bold ? "NotoSansCJK-Bold.ttc" : "NotoSansCJK-Regular.ttc");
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

// Finds room on the open shelf or starts a new one above it. The page is left as it was if neither
// works. On success the place is at shelfX and shelfY, and the caller must move shelfX on by the
// width.
bool PlaceOn(GlyphPage& page, int width, int height) {
    const bool fitsShelf = page.shelfX + width <= GlyphPage::SIZE && height <= page.shelfHeight;
    if (fitsShelf) return true;
    // A shelf at 40 with height 30 is followed by one at 70. The new one is only as high as the
    // picture that opens it, so a higher picture later needs yet another, and the rest of the old
    // shelf stays empty.
    const int next = page.shelfY + page.shelfHeight;
    if (next + height > GlyphPage::SIZE) return false;
    page.shelfY = next;
    page.shelfHeight = height;
    page.shelfX = 0;
    return true;
}

}  // namespace

Glyphs& Glyphs::Get(const TextStyle& style) {
    static Glyphs* last = nullptr;
    const int face = (style.font ? *style.font : HostFont::BuiltIn()).Face();
    const int size = std::clamp(style.size, 1, MAX_SIZE);
    if (last == nullptr || last->face_ != face || last->size_ != size || last->weight_ != style.weight) {
        // The size is part of the key after clamping, so all sizes above 256 lead to one set.
        // Entries of a std::map stay where they are, which lets the last one be remembered by
        // address.
        last = &All().try_emplace({face, size, style.weight}, face, size, style.weight).first->second;
    }
    return *last;
}

Glyph& Glyphs::Find(char32_t character) {
    auto [entry, isNew] = glyphs_.try_emplace(character);
    Glyph& glyph = entry->second;
    // Control characters get an entry too, but with no font call.
    if (isNew && character >= U' ') {
        TTF_GlyphMetrics32(Open(face_, size_, weight_), character, nullptr, nullptr, nullptr, nullptr, &glyph.advance);
    }
    return glyph;
}

const Glyph& Glyphs::Draw(char32_t character) {
    Glyph& glyph = Find(character);
    if (!glyph.drawn) {
        // Comes before the drawing so that a character without a visible shape is tried just once.
        glyph.drawn = true;
        if (character > U' ') Rasterize(character, glyph);
    }
    // Keeps pages in use from being chosen in Place, which takes the lowest batch number.
    if (glyph.page) glyph.page->lastUse = Batch::number;
    return glyph;
}

void Glyphs::Rasterize(char32_t character, Glyph& glyph) {
    TTF_Font* font = Open(face_, size_, weight_);
    SDL_Surface* surface = TTF_RenderGlyph32_Blended(font, character, {255, 255, 255, 255});
    if (surface == nullptr) return;  // it has no shape
    // Reads the top byte of a 32-bit pixel, where blended surfaces keep alpha. The pitch is in
    // bytes, hence the step through a byte pointer first.
    auto alpha = [surface](int x, int y) {
        const auto* row = static_cast<const uint8_t*>(surface->pixels) + static_cast<ptrdiff_t>(y) * surface->pitch;
        return static_cast<uint8_t>(reinterpret_cast<const uint32_t*>(row)[x] >> 24);
    };
    // Starts as an impossible box that the first visible pixel sets right. If there is none, left
    // < right fails below and no room is used up.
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
        // With a pen offset of -3 and the first visible column at 1, left is -2. A positive offset
        // is already part of the column and must not be added again.
        glyph.left = left + std::min(pen, 0);
        // Turns a row counted down from the surface's top into a height above the baseline: ascent
        // 30 and row 8 give 22.
        glyph.top = TTF_FontAscent(font) - top;
        glyph.width = right - left;
        glyph.height = bottom - top;
        // The gap is part of the room asked for, so it has to be part of the step by which shelfX
        // moves on below.
        GlyphPage& page = Place(glyph.width + GAP, glyph.height + GAP);
        glyph.page = &page;
        glyph.x = page.shelfX;
        glyph.y = page.shelfY;
        page.shelfX += glyph.width + GAP;
        const std::span<Texture2D::Pixel> pixels = page.texture->Pixels();
        for (int y = 0; y < glyph.height; y++) {
            // The page counts rows from the bottom, so the surface's first row goes to the top of
            // the place: y = 50 and height 12 put it in row 61.
            Texture2D::Pixel* to = &pixels[(glyph.y + glyph.height - 1 - y) * GlyphPage::SIZE + glyph.x];
            for (int x = 0; x < glyph.width; x++) to[x] = {255, 255, 255, alpha(left + x, top + y)};
        }
        page.texture->ApplyNew(glyph.x, glyph.y, glyph.width, glyph.height);
    }
    SDL_FreeSurface(surface);
}

GlyphPage& Glyphs::Place(int width, int height) {
    auto& pages = Pages();
    // The newest pages come first, as they are the likeliest to have room.
    for (auto page = pages.rbegin(); page != pages.rend(); ++page) {
        if (PlaceOn(**page, width, height)) return **page;
    }
    if (pages.size() < MAX_PAGES) {
        pages.push_back(std::make_unique<GlyphPage>());
    } else {
        auto oldest = std::min_element(pages.begin(), pages.end(),
                                       [](const auto& a, const auto& b) { return a->lastUse < b->lastUse; });
        // The page keeps its address when it is renewed, so glyphs left pointing to it would show
        // whatever is drawn there next.
        for (auto& [key, glyphs] : All()) glyphs.Forget(**oldest);
        // Moves the emptied page to the end, where the search above begins: A B C D with B the
        // oldest becomes A C D B. Only the owning pointers move, so the glyphs' pointers to other
        // pages stay right.
        std::rotate(oldest, oldest + 1, pages.end());
        *pages.back() = GlyphPage();  // what is still to be drawn from the old texture keeps it
    }
    PlaceOn(*pages.back(), width, height);
    return *pages.back();
}

void Glyphs::Forget(const GlyphPage& page) {
    for (auto& [character, glyph] : glyphs_) {
        if (!(glyph.page == &page)) continue;
        glyph.page = nullptr;
        // The advance stays, since measuring doesn't depend on the page.
        glyph.drawn = false;
    }
}

}  // namespace sorel::host::gl
