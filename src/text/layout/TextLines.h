#pragma once

#include <cstddef>
#include <vector>

#include "text/layout/TextBlock.h"

namespace sorel::varnu::ui {

// The lines of a text that is being laid out. Runs are added at the pen; a finished line gets its place across the box,
// and in the end all of them theirs down the box.
class TextLines {
public:
    static constexpr float ROUNDING = 0.01F;

    struct Box {
        float width, height;  // -1: open
        int lineSpace;
    };

    TextLines(std::vector<TextBlock>& runs, const Box& box, int anchor, int lineHeight);

    void SetAnchor(int anchor);  // from this line on, which lies at the top again; a direction without one stays
    void Raise(int height);      // the line is at least that high
    void TurnPage() { turnsPage_ = true; }  // the next line is the first of a page

    bool IsAtStart() const { return x_ <= 0; }
    bool Overflows(float width) const { return box_.width >= 0 && (isFull_ || !FitsOnLine(x_ + width)); }
    bool FitsOnLine(float width) const { return width <= box_.width + ROUNDING; }

    void Advance(float width, bool isBlank = false);  // the last run has grown
    void Fill() { isFull_ = true; }                   // nothing more goes onto this line
    void DropBlanks() { x_ -= blanks_; }              // those at the pen don't count for the line's place
    void Break(int nextHeight);
    void Finish();
    float Width() const { return width_; }  // of the longest line

private:
    void AlignLine();
    void SkipToPage();

    std::vector<TextBlock>& runs_;
    const Box box_;
    int across_, down_;  // the anchor's two halves
    float x_ = 0, y_ = 0;
    float width_ = 0;
    float blanks_ = 0;  // width of those at the pen
    int lineHeight_;
    size_t firstRun_ = 0;  // of the line
    bool isFull_ = false;
    bool turnsPage_ = false;
};

}  // namespace sorel::varnu::ui
