/*
 * Draws labels in one language per registered page: the nine anchors at three scales, titles and
 * shrunken texts, the same once more by way of an offscreen picture, and texts under matrices.
 * Draw works its way down, and Anchors returns where it ended so that the next group can follow.
 * Looks is used both directly and by the offscreen callback, so the two results can be compared by
 * eye. The language is a global setting and is chosen before the page is created any further.
 */
#include "gallery/DrawingPage.h"
#include "graphics/Matrix.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "text/font/Font.h"
#include "text/font/TextContents.h"
#include "text/language/Language.h"

namespace sorel::gallery {
namespace {

constexpr int WIDTH = 456, HEIGHT = 124;

// Labels of the drawing context: where their anchors put them, how wide they are, and their looks.
class TextsPage : public DrawingPage {
public:
    explicit TextsPage(int language) { Config::LANGUAGE = language; }
    ~TextsPage() override { Offscreen::DisposeAll(); }

private:
    void HostCreate() override {
        DrawingPage::HostCreate();
        // The first callback draws the picture's content from its own corner, and the last one
        // tells its size. Both use WIDTH and HEIGHT, as DrawImage below does, so nothing is cut
        // off.
        offscreen_ = Offscreen::CreateOffscreen(
            [](Graphics& g, Offscreen&) {
                Looks(g, 0, 0);
                return true;
            },
            {},
            [] {
                return Offscreen::Layout{WIDTH, HEIGHT};
            });
    }

    void Draw(Graphics& g) override {
        float y = 24;
        // Each group is three rows of 12 * scale + 12, with 16 after it. The tops are 24, 112 and
        // 236, and the text after the loop starts at 396.
        for (int scale = 1; scale <= 3; scale++) y = Anchors(g, y, scale) + 16;
        Title(g, y, "Titles, and texts that shrink into their frames");
        Looks(g, 12, y + 20);
        Title(g, y + 150, "The same in an offscreen picture");
        g.DrawImage(offscreen_->Image(), 12, y + 170, 0, 0, WIDTH, HEIGHT);
        Title(g, y + 300, "Under matrices: turned, squeezed, three times as large");
        Squeezed(g, y + 324);
    }

    // The nine anchors touch their cross-hairs; the frame is what the text measures.
    static float Anchors(Graphics& g, float top, int scale) {
        const std::string sample = "設定変更";
        const auto ratio = static_cast<float>(scale);
        g.Scale(ratio * 100);
        const float height = 12;
        for (int row = 0; row < 3; row++) {
            for (int column = 0; column < 3; column++) {
                // The low bits choose the column (1, 2, 4) and the higher ones the row (16, 32,
                // 64): the last column of the middle row is 4 | 32 = 36.
                const int anchor = (1 << column) | (16 << row);
                // Divided by the ratio because the scale multiplies it again: the columns stand at
                // 20, 240 and 460 whatever the scale.
                const float x = (20 + static_cast<float>(column) * 220) / ratio;
                // The last term moves the point to the top, middle or bottom of the row's text (0,
                // 6 or 12), so the text itself keeps to its row whichever anchor is used.
                const float y = (top + static_cast<float>(row) * (height * ratio + 12)) / ratio + height * row / 2;
                const auto [left, upper] = Graphics::GetAnchorPositionF(x, y, g.StringWidthF(sample), height, anchor);
                g.FillRect(left, upper, g.StringWidthF(sample), height, Graphics::GetColorOfRGB(60, 80, 100));
                // Also divided, so the cross stays one wide with arms of 10 at each scale.
                g.DrawLine(x - 10 / ratio, y, x + 10 / ratio, y, 1 / ratio, Graphics::RED);
                g.DrawLine(x, y - 10 / ratio, x, y + 10 / ratio, 1 / ratio, Graphics::RED);
                g.DrawString(sample, x, y, anchor, Graphics::WHITE);
            }
        }
        g.Scale(100);
        return top + 3 * (height * ratio + 12);
    }

    static void Looks(Graphics& g, float x, float y) {
        g.FillRect(x, y, WIDTH, HEIGHT, Graphics::GetColorOfRGB(96, 150, 120));
        const int frame = Graphics::GetColorOfRGB(60, 110, 80);
        const int navy = Graphics::GetColorOfRGB(30, 40, 110);
        g.PushFont(Font::SIZE_LARGE);
        g.SetColor(Graphics::WHITE);
        g.DrawStringBold("遊び方", x + 4, y + 2, navy);
        g.SetColor(Graphics::YELLOW);
        g.DrawStringShadow("ボーナス", x + 150, y + 2, Graphics::BLACK);
        // Width and quality belong to the class and not to g, so PopFont doesn't take them back.
        // They are set to 1 and 0 right after the label, or the wide outline would carry over to
        // later texts.
        Graphics::SetOutlineWidth(3);
        Graphics::SetOutlineQuality(2);
        g.SetColor(Graphics::WHITE);
        g.DrawStringBold("スタート", x + 300, y + 2, Graphics::GetColorOfRGB(200, 60, 60));
        Graphics::SetOutlineWidth(1);
        Graphics::SetOutlineQuality(0);
        g.PopFont();

        TextContents text("ゲームの動作速度を変更します", Graphics::WHITE, TextContents::Styles::Bold, navy, 24);
        // One object is measured anew for each width. The frames of 140 and 200 share a line, and
        // the one of 300 goes below; each shows the limit its text has to keep.
        for (const int width : {140, 200, 300}) {
            text.SetWidthMax(width);
            const float left = x + (width == 140 ? 4 : width == 200 ? 154 : 4);
            const float top = y + (width == 300 ? 66 : 38);
            g.DrawRect2(left, top, static_cast<float>(width), 24, frame);
            text.Draw(g, left, top, Graphics::ANCHOR_DEFAULT);
        }

        const int middle = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE;
        g.PushFont(20);
        g.SetColor(Graphics::WHITE);
        for (const float left : {x + 4, x + 154, x + 304}) g.DrawRect2(left, y + 96, 120, 24, frame);
        g.DrawText("アイテムの一覧", x + 4, y + 108, 120, middle);
        g.DrawTextBold("アイテムの一覧", x + 154, y + 108, 120, navy, middle);
        // Given by its right edge: the third frame starts at x + 304 and is 120 wide, so the text
        // is placed at x + 424 with a width of -120.
        g.DrawTextShadow("アイテムの一覧", x + 424, y + 108, -120, Graphics::BLACK, middle);
        g.PopFont();
    }

    static void Squeezed(Graphics& g, float y) {
        g.PushFont(24);
        g.SetColor(Graphics::WHITE);
        g.PushMatrix(Matrix::Rotate(20, 0, 0));
        g.DrawString("回転", 30, y);
        g.PopMatrix();
        g.PushMatrix(Matrix::Scale(1, 0.5F, 0, 0));
        // The frame is under the same matrix as the text, so both are halved in height and the
        // text should still fill it.
        g.DrawRect2(120, y, 120, 24);
        g.DrawString("縦に縮む", 120, y);
        g.PopMatrix();
        g.PushMatrix(Matrix::Scale(3, 3, 0, 0));
        g.DrawString("大", 280, y);
        g.PopMatrix();
        g.PopFont();
    }

    static void Title(Graphics& g, float y, const char* text) { g.DrawString(text, 12, y, 17, Graphics::SILVER); }

    Ref<Offscreen> offscreen_;
};

const Register JAPANESE({"texts-ja", 4, [] { return MakeOwn<TextsPage>(Language::JAPANESE); }});
const Register ENGLISH({"texts-en", 4, [] { return MakeOwn<TextsPage>(Language::ENGLISH); }});

}  // namespace
}  // namespace sorel::gallery
