/*
 * Places runs of text in a box, line by line. As the last run grows, Advance moves the pen x_;
 * Break gives the runs since firstRun_ their x and a y counted from the top, then begins a new
 * line. Finish places the last line and moves all runs down the box by one shared amount, so it
 * has to come last.
 */
#include "text/layout/TextLines.h"

#include <algorithm>

#include "core/Numbers.h"
#include "graphics/Graphics.h"

namespace sorel::varnu::ui {
namespace {

constexpr int ACROSS = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_CENTER | Graphics::ANCHOR_RIGHT;
constexpr int DOWN = Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM;

// How far a length is moved to lie in the middle or at the end of a room. An open room ends at the origin.
float Shift(int anchor, int middle, int end, float room, float length) {
    // A negative, open room counts as 0: a length of 30 then moves by -30 for the end and by -15
    // for the middle.
    const float rest = std::max(room, 0.0F) - length;
    return anchor == middle ? rest / 2 : anchor == end ? rest : 0;
}

}  // namespace

TextLines::TextLines(std::vector<TextBlock>& runs, const Box& box, int anchor, int lineHeight)
    : runs_(runs), box_(box), across_(anchor & ACROSS), down_(anchor & DOWN), lineHeight_(lineHeight) {}

void TextLines::SetAnchor(int anchor) {
    if ((anchor & ACROSS) != 0) across_ = anchor & ACROSS;
    if ((anchor & DOWN) != 0) down_ = anchor & DOWN;
    y_ = 0;
}

void TextLines::Raise(int height) { lineHeight_ = std::max(lineHeight_, height); }

void TextLines::Advance(float width, bool isBlank) {
    runs_.back().width += width;
    x_ += width;
    width_ = std::max(width_, x_);
    // A visible piece sets this back to 0, so DropBlanks takes off only the blanks that trail at
    // the pen.
    blanks_ = isBlank ? blanks_ + width : 0;
}

void TextLines::Break(int nextHeight) {
    AlignLine();
    if (turnsPage_) SkipToPage();
    turnsPage_ = false;
    y_ += static_cast<float>(box_.lineSpace + lineHeight_);
    lineHeight_ = nextHeight;
    firstRun_ = runs_.size();
    isFull_ = false;
    x_ = blanks_ = 0;
}

void TextLines::SkipToPage() {
    const auto space = static_cast<float>(box_.lineSpace);
    const float step = space + static_cast<float>(lineHeight_);
    // The last line of a page needs no space below it, hence the one added to the height.
    const int lines = step > 0 ? ToInt((box_.height + space) / step) : 0;
    if (lines < 1) return;
    const int line = ToInt(y_ / step + 0.1F);
    y_ += step * static_cast<float>((lines - line % lines) % lines - 1);
}

void TextLines::AlignLine() {
    float x = Shift(across_, Graphics::ANCHOR_CENTER, Graphics::ANCHOR_RIGHT, box_.width, x_);
    for (size_t i = firstRun_; i < runs_.size(); i++) {
        TextBlock& run = runs_[i];
        run.x = x;
        run.y = y_ + static_cast<float>((lineHeight_ - run.font.GetHeight()) / 2);
        x += run.width;
    }
}

void TextLines::Finish() {
    if (firstRun_ < runs_.size()) {
        AlignLine();
        y_ += static_cast<float>(lineHeight_);
    }
    float shift = Shift(down_, Graphics::ANCHOR_MIDDLE, Graphics::ANCHOR_BOTTOM, box_.height, y_);
    // Text taller than a closed box begins at its top and runs over below, whatever the anchor.
    if (box_.height >= 0) shift = std::max(shift, 0.0F);
    for (TextBlock& run : runs_) run.y += shift;
}

}  // namespace sorel::varnu::ui
