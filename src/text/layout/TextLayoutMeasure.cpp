/*
 * Answers questions about the size of a laid-out text from its blocks and from the values LayOut
 * has left behind. The results hold for the latest layout; StringWidth also depends on how much
 * has been revealed. AdjustSize is the one function here that changes the layout, by trimming the
 * box to whole lines.
 */
#include <algorithm>

#include "core/Numbers.h"
#include "text/layout/CharacterWidths.h"
#include "text/layout/TextBlock.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::ui {

// Pictographs and buttons don't count. LayOut relies on this to decide whether a text is too high,
// so a change here alters line breaks and shrinking.
int TextLayout::GetHeight() const {
    float bottom = 0;
    for (const TextBlock& block : textBlocks_) {
        if (block.kind != TextBlock::Kind::Text) continue;
        bottom = std::max(bottom, block.y + static_cast<float>(block.font.GetHeight()));
    }
    return ToInt(bottom + 0.9F);
}

int TextLayout::GetTextWidth() const { return ToInt(textWidth_ + 0.9F); }

int TextLayout::StringWidth() const {
    int left = pos_ / 1000;
    float end = 0;
    for (const TextBlock& block : textBlocks_) {
        if (left <= 0) break;
        const bool isWhole = left >= block.length;
        // With 5 characters revealed, a first block of 3 and a second of 4 that starts at 30 with
        // characters 10 wide, the end is 30 + 20 = 50.
        end = block.x + (isWhole ? block.width : CharacterWidths(block.font).Of(block.First(left)));
        left -= block.length;
    }
    return textBlocks_.empty() || pos_ < 1000 ? 0 : ToInt(end - textBlocks_.front().x + 0.01F);
}

int TextLayout::GetLineHeight() const {
    return (textBlocks_.empty() ? GetUsedFont() : textBlocks_.front().font).GetHeight();
}

void TextLayout::AdjustSize() {
    const int step = GetLineStep();
    const auto space = static_cast<float>(lineSpace_);
    if (step <= 0) return;
    // The last line needs no space after it, hence the added spacing. Height 100, spacing 4 and
    // step 24 give 104 / 24, so 4 lines and a new height of 92.
    const int lines = ToInt((height_ + space) / static_cast<float>(step));
    SetSize(width_, static_cast<float>(step * lines - lineSpace_));
}

// Here -1 means that there are no blocks; OutlineBox tests for it.
int TextLayout::GetRenderingFontSize() const { return textBlocks_.empty() ? -1 : textBlocks_.front().font.GetHeight(); }
int TextLayout::GetRenderingRequestFontSize() const { return textBlocks_.empty() ? -1 : requestFontSize_; }
int TextLayout::GetRenderingWidth() const { return ToInt(width_); }
int TextLayout::GetRenderingHeight() const { return ToInt(textHeight_); }

}  // namespace sorel::varnu::ui
