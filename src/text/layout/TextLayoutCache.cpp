/*
 * Draws or measures a text in one call, for callers that keep no TextLayout of their own. Both
 * paths ask Cache::Get for a layout that matches the text, the box and the font; a match is
 * reused, otherwise a new one is laid out and revealed in full at once. Draw then sets the colour
 * and hands over to the layout's own Draw, while the width functions just read textWidth_. The
 * entries form one static list that all these calls share.
 */
#include <algorithm>

#include "app/IApplication.h"
#include "base/runtime/Profiler.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "text/font/GraphicsText.h"
#include "text/font/LocalizedFont.h"
#include "text/font/TextFormat.h"
#include "text/language/Language.h"
#include "text/layout/TextBlock.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::ui {
namespace {

// All that shapes a text but its letters.
struct Box {
    float width = -1;
    float height = -1;
    int lineSpace = 0;
    int anchor = Graphics::ANCHOR_DEFAULT;
    bool ruby = false;
    int fontHeight = 0;
    float scaleRatio = 0;

    // Compares every field, so a field added here becomes part of the cache key by itself.
    bool operator==(const Box&) const = default;
};

}  // namespace

// The texts that nobody keeps. One that is drawn in every frame is laid out once.
struct TextLayout::Cache {
    struct Entry {
        size_t hash = 0;
        std::string text;
        Box box;
        int lastAccess = 0;
        Ref<TextLayout> layout;  // null: free
    };

    static std::vector<Entry>& Entries() {
        static std::vector<Entry> entries(DEFAULT_SIZE);
        return entries;
    }

    static Ref<TextLayout> Get(const Font& font, const std::string& text, Box box);

private:
    static constexpr int DEFAULT_SIZE = 20;

    static Entry& FindFree(int now);
};

// The hash is compared first because it is cheap; box and text then confirm the match. The colour
// is not in the key, so one layout serves a text in several colours and the caller has to set
// textColor_ before drawing.
Ref<TextLayout> TextLayout::Cache::Get(const Font& font, const std::string& text, Box box) {
    const size_t hash = std::hash<std::string>()(text);
    const int now = IApplication::TotalFrames();
    box.fontHeight = font.GetHeight();
    // With the scale in both the key and the new layout, the member Draw needn't lay the text out
    // again as long as the graphics' font has that scale.
    box.scaleRatio = font.GetDrawingScale();
    for (Entry& entry : Entries()) {
        if (entry.hash != hash || !entry.layout || entry.box != box || entry.text != text) continue;
        entry.lastAccess = now;
        return entry.layout;
    }

    const Ref<TextLayout> layout = MakeRef<TextLayout>(true);
    layout->font_.SetSize(font.GetSize(), font.UsePreset());
    layout->SetSize(box.width, box.height);
    layout->lineSpace_ = box.lineSpace;
    layout->multiLine_ = box.lineSpace > 0;
    layout->anchor_ = box.anchor;
    layout->rubyEnable_ = box.ruby;
    layout->scaleRatio_ = box.scaleRatio;
    layout->SetText(text);
    // Turns length_ into the reveal position, so it has to come after SetText.
    layout->Flush();
    FindFree(now) = {hash, text, box, now, layout};
    return layout;
}

// What this frame or the last one has drawn stays.
TextLayout::Cache::Entry& TextLayout::Cache::FindFree(int now) {
    std::vector<Entry>& entries = Entries();
    // A free entry sorts before a used one, and used ones sort by age, so the minimum is a free
    // entry whenever there is one.
    const auto oldest = std::min_element(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) {
        return a.layout && b.layout ? a.lastAccess < b.lastAccess : !a.layout && b.layout;
    });
    // In frame 100 an entry last used in frame 98 is overwritten, while one from frame 99 stays
    // and the list grows instead. The test against end() covers a list of size 0.
    if (oldest != entries.end() && (!oldest->layout || oldest->lastAccess < now - 1)) return *oldest;
    return entries.emplace_back();
}

RectF TextLayout::Draw(const TextFormat& format, Graphics& g, const std::string& text, float x, float y, float w,
                       float h, int color, int lineSpace, int anchor, bool ruby) {
    const auto sample = Profiler::BeginSample("TextLayout");
    // Done before the lookup, so that 0 and the default share one entry.
    if (anchor == 0) anchor = Graphics::ANCHOR_DEFAULT;
    Font font = g.GetFont();
    const LocalizedFont localized(font, format);
    localized.Place(x, y, anchor);
    y += localized.GetDrop(anchor);

    bool& fontScaleOffset = g.Text().fontScaleOffsetEnable_;
    // Holds a copy of the old value and puts it back on each return path, the early one for an
    // empty text included.
    const Guard restore([&, before = fontScaleOffset] { fontScaleOffset = before; });
    if ((anchor & (Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM)) != 0) fontScaleOffset = false;

    const Ref<TextLayout> layout = Cache::Get(font, text, {w, h, lineSpace, anchor, ruby});
    layout->textColor_ = color;
    const std::vector<TextBlock>& blocks = layout->textBlocks_;
    if (blocks.empty()) return {0, y, 0, h};
    // A text that shrank stays near the middle.
    if ((anchor & Graphics::ANCHOR_MIDDLE) != 0) {
        // A quarter of the lost height: with a font of 20 and a first block of 12, the text moves
        // down by 2.
        y += static_cast<float>(font.GetHeight() - blocks.front().font.GetHeight()) * 0.25F;
    }
    layout->Draw(g, x, y);

    // The extent is in the layout's own coordinates: blocks from 10 to 40 and from 40 to 70 give a
    // left edge of 10 and a width of 60.
    float left = blocks.front().x;
    float right = left;
    for (const TextBlock& block : blocks) {
        left = std::min(left, block.x);
        right = std::max(right, block.x + block.width);
    }
    return {left, y, right - left, h};
}

RectF TextLayout::Draw(Graphics& g, const std::string& text, float x, float y, float w, float h, int color,
                       int lineSpace, int anchor, bool ruby) {
    return Draw(NO_FORMAT, g, text, x, y, w, h, color, lineSpace, anchor, ruby);
}
RectF TextLayout::Draw(const TextFormat& format, Graphics& g, const std::string& text, float x, float y, int color,
                       int anchor, bool ruby) {
    return Draw(format, g, text, x, y, -1, -1, color, Graphics::GetLineSpace(), anchor, ruby);
}
RectF TextLayout::Draw(Graphics& g, const std::string& text, float x, float y, int color, int anchor, bool ruby) {
    return Draw(NO_FORMAT, g, text, x, y, color, anchor, ruby);
}

float TextLayout::StringWidthF(const TextFormat& format, const Font& font, const std::string& text) {
    Font used = font;
    const LocalizedFont localized(used, format);
    // The default box has no line spacing, so the text is measured without wrapping.
    return Cache::Get(used, text, {})->textWidth_;
}
float TextLayout::StringWidthF(const Font& font, const std::string& text) {
    return StringWidthF(NO_FORMAT, font, text);
}
int TextLayout::StringWidth(const TextFormat& format, const Font& font, const std::string& text) {
    // The hundredth makes up for float sums that end just below a whole number: 11.995 counts as
    // 12.
    return ToInt(StringWidthF(format, font, text) + 0.01F);
}
int TextLayout::StringWidth(const Font& font, const std::string& text) { return StringWidth(NO_FORMAT, font, text); }

// Replaces the whole list, so the layouts cached so far leave it. The size must not be negative; 0
// works, since FindFree adds entries on demand.
void TextLayout::SetCacheSize(int size) { Cache::Entries() = std::vector<Cache::Entry>(static_cast<size_t>(size)); }

void TextLayout::ClearCache() {
    // Entries are emptied in place, so the list keeps the length it has grown to.
    for (Cache::Entry& entry : Cache::Entries()) entry = {};
    Language::ClearCache();
}

}  // namespace sorel::varnu::ui
