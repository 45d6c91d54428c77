/*
 * Draws numbers as rows of sprite frames, with optional text around them, a sign, commas or a jump
 * animation. The digit rows share one pattern: a short-lived pen is made for one digit set, Place
 * turns the anchor into a left edge, and then frames are stamped and the pen moves on cell by
 * cell. Place has to come first, since the pen starts at 0, 0 and Stamp draws relative to its
 * position. The cell size comes from frame 0, so all frames of a set are spaced alike.
 */
#include "game/ids/ResCom.h"
#include "game/ids/ResWindow.h"
#include "game/state/AppData.h"
#include "game/state/data/Research.h"
#include "game/state/lib/Digits.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {

namespace {

// Writes the frames of a digit set from left to right.
class DigitPen {
public:
    DigitPen(Graphics& g, ResourceManager& res, int seb, int padding)
        : g_(g), res_(res), set_(*res.seb[seb]), padding_(padding), cell_(set_.GetSprite(0, 0)) {}

    int Pitch() const { return cell_.W() + padding_; }
    bool HasFrame(int frame) const { return frame < set_.GetMaxFrame(); }

    // Goes to the start of so many cells at the anchor, and gives their width.
    int Place(size_t cells, int x, int y, int anchor) {
        // The last cell has no padding behind it: 3 cells of 8 pixels with a padding of 1 give 3 *
        // 9 - 1 = 26.
        const int width = static_cast<int>(cells) * Pitch() - padding_;
        const auto [left, top] = Lib::GetAnchorPos(x, y, width, cell_.H(), anchor);
        x_ = left;
        y_ = top;
        return width;
    }

    void Stamp(int frame, int dx = 0, int dy = 0) { set_.DrawFrame(g_, x_ + dx, y_ + dy, res_.img, frame); }
    void Move(int cells) { x_ += cells * Pitch(); }
    int X() const { return x_; }

    void Write(std::string_view text) {
        for (const char character : text) {
            // The distance from '0' is the frame, so '7' is frame 7 and ':', which follows '9', is
            // frame 10. A space draws nothing but still takes its cell.
            if (character != ' ') Stamp(character - '0');
            Move(1);
        }
    }

private:
    Graphics& g_;
    ResourceManager& res_;
    Seb& set_;
    int padding_;
    Sprite cell_;
    int x_ = 0, y_ = 0;
};

}  // namespace

void AppData::DrawNumImage(Graphics& g, int seb, int64_t value, int x, int y, int padding, int anchor) {
    DrawNumImage(g, seb, {}, value, {}, x, y, padding, anchor);
}

// A set without a minus still keeps the room for it: its callers draw the sign themselves.
void AppData::DrawNumImage(Graphics& g, int seb, std::string_view header, int64_t value, std::string_view footer, int x,
                           int y, int padding, int anchor) {
    const Digits digits(value);
    DigitPen pen(g, *resCom_, seb, padding);
    pen.Place(header.size() + (value < 0 ? 1 : 0) + digits.Count() + footer.size(), x, y, anchor);
    pen.Write(header);
    if (value < 0 && pen.HasFrame(FRAME_MINI_MINUS)) {
        pen.Stamp(FRAME_MINI_MINUS);
        pen.Move(1);
    }
    pen.Write(digits.Text());
    pen.Write(footer);
}

int AppData::DrawNumImage(Graphics& g, int seb, std::string_view value, int x, int y, int padding, int anchor) {
    DigitPen pen(g, *resCom_, seb, padding);
    const int width = pen.Place(value.size(), x, y, anchor);
    pen.Write(value);
    return width;
}

// The commas have no room of their own and lie over the digits.
int AppData::DrawCommaNum(Graphics& g, int seb, int64_t value, int x, int y, int anchor) {
    const Digits digits(value);
    DigitPen pen(g, *resCom_, seb, 0);
    pen.Place(digits.Count(), x, y, anchor & (Graphics::ANCHOR_CENTER | Graphics::ANCHOR_RIGHT));
    const int left = pen.X();
    pen.Write(digits.Text());
    // The pen now stands behind the last digit, so the commas are placed backwards from there.
    // With 7 digits they go 3 and 6 cells back; with 6 digits only 3, as no comma may stand before
    // the first digit.
    for (int behind = 3; behind < digits.Count(); behind += 3) pen.Stamp(FRAME_NUM_COMMA, -behind * pen.Pitch() - 1, 5);
    return left;
}

// The result is a count of digits, not of pixels.
int AppData::GetNumWidth(int64_t num) { return Digits(num).Count(); }

// The digits jump one after another. In reverse they also appear that way, from the last.
void AppData::DrawNumAnime(Graphics& g, std::string_view value, int seb, int x, int y, int padding, int anchor,
                           std::span<const int> table, int frame, bool reverse, int interval) {
    const int count = static_cast<int>(value.size());
    DigitPen pen(g, *GetInstance().resCom_, seb, padding);
    pen.Place(count, x, y, anchor);
    if (reverse) pen.Move(count - 1);
    for (int i = 0; i < count; i++, frame -= interval) {
        if (reverse && frame < 0) return;
        const char character = value[reverse ? count - 1 - i : i];
        if (character == ' ') continue;
        // Digit i sees the frame less i * interval: at frame 7 with an interval of 3 the digits
        // see 7, 4, 1 and -2. Outside the table a digit rests at its place, and a positive entry
        // lifts it.
        pen.Stamp(character - '0', 0, frame >= 0 && frame < std::ssize(table) ? -table[frame] : 0);
        pen.Move(reverse ? -1 : 1);
    }
}

void AppData::DrawNumStar(Graphics& g, int val, int x, int y) {
    resCom_->DrawSeb(g, x, y, RESCOM_SEB_STAR, FRAME_STAR_LIT);
    // The number shows from 2 on; a lone star stands for itself.
    if (val >= 2) DrawNumImage(g, RESCOM_SEB_NUM_MINI, val, x + 3, y - 1);
}

void AppData::DrawNumResearchIcon(Graphics& g, Research& res, int x, int y, int num) {
    resWindowItem_->DrawSeb(g, x, y, RESWINDOW_RESEARCH_BASE, FRAME_STEP_OPEN);
    res.DrawIcon(g, x + 1, y - 1);
    DrawNumImage(g, RESCOM_SEB_NUM_MINI, num, x + 11, y + 7);
}

}  // namespace sorel::game
