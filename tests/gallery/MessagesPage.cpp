/*
 * Shows how tagged messages are laid out, in Japanese and in English. MessageForm prepares three
 * layouts in Init, moves two of them on in Update, and draws them with a grid of short names in
 * Draw. The Japanese texts are both the content and the keys of the English table, which OnStart
 * installs for the English page only. MessageForm's constructor sets no text; that waits for Init.
 */
#include <array>

#include "app/TestApplication.h"
#include "core/Argb.h"
#include "gallery/Gallery.h"
#include "gallery/SampleSprites.h"
#include "graphics/sprite/Seb.h"
#include "text/language/Language.h"
#include "text/layout/Pictograph.h"
#include "text/layout/TextBlock.h"
#include "text/layout/TextLayout.h"

namespace sorel::gallery {
namespace {

constexpr int INK = Argb(0xFF25231E), PAPER = Argb(0xFFF4ECD8);

const char* const MESSAGE =
    "<co=C03000>火山の島</co>で<ruby=たから/ばこ>宝箱</ruby>を見つけた！<br><pic=slime>が<em>じっと</em>見ている。"
    "どうやら<bl=10>カギ</bl>をかくしているようだ。";
const char* const PAGES =
    "一ページ目です。<br>船は朝に出ます。<ff>二ページ目です。<br><co=0050C0>切符</co>を忘れずに。";
const char* const NAMES[] = {"木の家", "港の<co=C03000>大きな</co>倉庫", "島でいちばん古い灯台"};

// Refers to the constants instead of repeating their texts, so an edit to a Japanese message can't
// part it from its translation. The tags belong to the text, and a translation has to carry its
// own.
const Language::TextRows ENGLISH_TEXTS = {
    {MESSAGE,
     "We found a treasure chest on the <co=C03000>volcano island</co>! A <pic=slime> is staring at us. It seems to "
     "be hiding the <bl=10>key</bl> somewhere in this cave."},
    {PAGES,
     "This is the first page.<br>Ships leave at dawn.<ff>The second page.<br>Bring your <co=0050C0>ticket</co>."},
    {NAMES[0], "Wooden house"},
    {NAMES[1], "<co=C03000>Large</co> harbour warehouse"},
    {NAMES[2], "The oldest lighthouse on the island"},
};

class MessageForm : public FormBase {
public:
    MessageForm() : FormBase(1) {}

    bool Init() override {
        // The name has to match the <pic=slime> tag in MESSAGE in both languages, and it is
        // registered before a layout receives that text.
        TextLayout::AddPictograph("slime", sprites_.package.seb[SampleSprites::SLIME], 0, 1, 7, 13, 1, 60, false);
        // Both layouts get the same size, spacing and text, so the Flush below is the only
        // difference between them: it completes the second at once, while the first goes on
        // typing.
        for (TextLayout* layout : {&typing_, &typed_}) {
            layout->SetSize(168, 48);
            layout->SetLineSpace(6);
            layout->SetColor(INK);
            layout->SetText(MESSAGE);
        }
        typed_.Flush();
        pages_.SetSize(108, 28);
        pages_.SetLineSpace(4);
        pages_.SetColor(INK);
        pages_.AdjustSize();
        pages_.SetText(PAGES);
        pages_.Flush();
        return true;
    }
    bool Update() override {
        typing_.Frame();
        typed_.Frame();
        return true;
    }

    void Draw(Graphics& g) override {
        g.Scale(200);
        g.FillRect(0, 0, 240, 427, Graphics::GetColorOfRGB(70, 110, 120));
        Box(g, 36, 14, 168, 48);
        typing_.Draw(g, 36, 14);
        Box(g, 36, 90, 168, 48);
        typed_.Draw(g, 36, 90);
        for (int page = 0; page < 2; page++) {
            // The pages stand at 8 and 124, each 108 wide, which leaves a margin of 8 at both
            // sides of the 240 units.
            const float x = 8 + static_cast<float>(page) * 116;
            Box(g, x, 168, 108, 28);
            // One layout holds both pages, and the last argument is how far into it the drawing
            // starts. Page 0 starts at 0, page 1 after one page height and one line gap; a height
            // of 28 would give 28 + 4 = 32.
            pages_.Draw(g, x, 168, page * (pages_.GetRenderingHeight() + pages_.GetLineSpace()));
        }
        // Each column pairs its x with a horizontal anchor bit, which is joined below with the
        // vertical anchor of the row. Together they try nine placements.
        const std::array<std::pair<float, int>, 3> columns = {{{8, 1}, {84, 2}, {160, 4}}};
        float y = 212;
        for (const int anchor : {Graphics::ANCHOR_TOP, Graphics::ANCHOR_MIDDLE, Graphics::ANCHOR_BOTTOM}) {
            for (size_t i = 0; i < 3; i++) {
                Box(g, columns[i].first, y, 72, 30);
                TextLayout::Draw(g, NAMES[i], columns[i].first, y, 72, 30, INK, 4, columns[i].second | anchor, false);
            }
            // A box with its margins is 40 high, so a step of 42 keeps 2 units between the rows.
            y += 42;
        }
    }

private:
    static void Box(Graphics& g, float x, float y, float width, float height) {
        g.FillRect(x - 4, y - 6, width + 8, height + 10, PAPER);
        // The frame runs one unit outside the text area, so a text that leaves its area crosses a
        // visible line.
        g.DrawRect2(x - 1, y - 1, width + 2, height + 2, Graphics::GetColorOfRGB(220, 200, 160));
    }

    SampleSprites sprites_;
    TextLayout typing_, typed_, pages_{false};
};

// Messages of the game: one types itself, one is complete, a text of two pages, and names in their boxes.
class MessagesPage : public TestApplication {
public:
    explicit MessagesPage(int language) { Config::LANGUAGE = language; }

    void OnCreate() override {
        surfaces_ = MakeOwn<TestSurfaces>();
        forms.Push(MakeRef<MessageForm>());
    }
    void OnStart() override {
        if (Language::English()) Language::SetTextTable(ENGLISH_TEXTS);
    }

private:
    Own<TestSurfaces> surfaces_;
};

const Register JAPANESE({"messages-ja", 24, [] { return MakeOwn<MessagesPage>(Language::JAPANESE); }});
const Register ENGLISH({"messages-en", 24, [] { return MakeOwn<MessagesPage>(Language::ENGLISH); }});

}  // namespace
}  // namespace sorel::gallery
