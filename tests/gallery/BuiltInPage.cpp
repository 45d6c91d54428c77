#include <algorithm>

#include "app/TestApplication.h"
#include "core/Argb.h"
#include "gallery/DrawingPage.h"
#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "storage/JarInflater.h"
#include "storage/ResourceManager.h"

namespace sorel::gallery {
namespace {

constexpr int PAPER = Argb(0xFF96BEAA);
constexpr int GREEN = Argb(0xFF78B46E);
constexpr int INK = Argb(0xFF2C150A);
constexpr int CREAM = Argb(0xFFFAFAE1);
constexpr int BLUE = Argb(0xFF30B5EC);

// A page with the framework's own pictures.
class BuiltInPage : public DrawingPage {
protected:
    void Draw(Graphics& g) final {
        if (!Varnulib::resource) {
            Varnulib::resource = MakeRef<ResourceManager>();
            Varnulib::resource->Load(JarInflater::FRAMEWORK, "varnulib");
        }
        g.FillRect(0, 0, 480, 854, PAPER);
        DrawPictures(g);
    }
    virtual void DrawPictures(Graphics& g) = 0;

    // Things of any size, line by line, each with its number and made to fit its place.
    void Begin() { x_ = 4, y_ = 4; }
    template <class Draw>
    void Place(Graphics& g, const std::string& label, int width, int height, int place, const Draw& draw) {
        const float scale =
            std::min(1.0F, static_cast<float>(place) / static_cast<float>(std::max({width, height, 1})));
        const float shown = std::max(static_cast<float>(width) * scale, 12.0F);
        const float labelWidth = label.empty() ? 0.0F : 14.0F;
        if (x_ + labelWidth + shown > 476) NextLine();
        g.PushFont(9);
        g.DrawString(label, x_, y_, 17, INK);
        g.PopFont();
        x_ += labelWidth;
        g.PushMatrix(Matrix::Scale(scale, scale, 0, 0));
        draw(x_, y_, scale);
        g.PopMatrix();
        x_ += shown + 3;
        lineHeight_ = std::max(lineHeight_, static_cast<float>(height) * scale);
    }
    void NextLine() {
        x_ = 4;
        y_ += lineHeight_ + 5;
        lineHeight_ = 0;
    }

private:
    float x_ = 0;
    float y_ = 0;
    float lineHeight_ = 0;
};

class SetsPage : public BuiltInPage {
    void DrawPictures(Graphics& g) override {
        Begin();
        for (int number = 0; number < Varnulib::seb().Length(); number++) {
            Seb& set = *Varnulib::seb()[number];
            // The layers of these are pictures of their own.
            const bool isSplit = number == Varnulib::SCREEN_CURSOR || number == Varnulib::REVIEW;
            std::string label = std::to_string(number);
            for (int layer = isSplit ? 0 : -1; layer < (isSplit ? set.GetLayersNum() : 0); layer++) {
                for (int frame = 0; frame < set.GetMaxFrame(); frame++) {
                    const Rect rect = isSplit ? set.GetBRect(frame, layer) : set.GetBRect(frame);
                    if (rect.Width == 0 || (frame > 0 && IsSame(set, frame))) continue;
                    Place(g, label, rect.Width, rect.Height, set.GetMaxFrame() == 44 ? 26 : 60,
                          [&](float x, float y, float scale) {
                              set.Draw(g, x - static_cast<float>(rect.X) * scale,
                                       y - static_cast<float>(rect.Y) * scale, frame, layer);
                          });
                    label.clear();
                }
            }
        }
    }

    // Whether a frame looks like the one before it.
    static bool IsSame(const Seb& set, int frame) {
        for (int layer = 0; layer < set.GetLayersNum(); layer++) {
            Sprite before = set.GetSprite(frame - 1, layer);
            const Sprite now = set.GetSprite(frame, layer);
            if (before.IsEmpty() != now.IsEmpty()) return false;
            for (int field = Sprite::SP_TEX_ID; !now.IsEmpty() && field < Sprite::SP_END; field++) {
                if (before[field] != now[field]) return false;
            }
        }
        return true;
    }
};

class ImagesPage : public BuiltInPage {
    void DrawPictures(Graphics& g) override {
        Begin();
        for (int number = 0; number < Varnulib::img().Length(); number++) {
            const Ref<Image>& image = Varnulib::img()[number];
            const int width = image->standardWidth_ > 0 ? image->standardWidth_ : image->GetWidth();
            const int height = image->standardHeight_ > 0 ? image->standardHeight_ : image->GetHeight();
            Place(g, std::to_string(number), width, height, 100,
                  [&](float x, float y, float) { g.DrawImage(image, x, y); });
        }
    }
};

// How the pictures meet in the game.
class SceneForm : public FormBase {
public:
    SceneForm() : FormBase(1) {}

    bool Update() override { return true; }
    void Draw(Graphics& g) override {
        g.Scale(200);
        g.FillRect(0, 0, 240, 427, GREEN);
        DrawDialog(g, 20, 20);

        Varnulib::SetAutoSavePosition(130, 160);
        Varnulib::DrawAutoSaveAnim(g, true, false);
        g.PushMatrix(Matrix::Scale(0.5F, 0.5F, 0, 0));
        Varnulib::DrawConnectingAnim(g, 50, 200, true);
        Varnulib::ButtonLanguage().Draw(g, 196, 176, 0);
        Varnulib::Linked().Draw(g, 186, 212, 0);
        Varnulib::Unlinked().Draw(g, 220, 212, 0);
        g.PopMatrix();
        Varnulib::DrawNewText(g, 196, 192, 6, 0.75F);

        Varnulib::DrawPrivacyPolicy(g, 6, 245, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_TOP);
        for (int i = 0; i < 2; i++) Varnulib::DataTransfer().Draw(g, 60 + static_cast<float>(i) * 46, 244, i);
        for (int i = 0; i < 4; i++) Varnulib::Emoji().Draw(g, 160 + static_cast<float>(i) * 16, 245, i);

        DrawReview(g, 120, 340);

        g.Scale(100);  // these count in pixels of the screen
        Varnulib::ScreenCursor().Draw(g, 360, 700, 0, 1);
        Varnulib::DrawTouchEffect(g, 360, 700, 1, 8);
    }

private:
    static void DrawCentered(Graphics& g, const char* text, float x, float y, int color) {
        g.DrawString(text, x, y, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP, color);
    }

    static void DrawDialog(Graphics& g, float x, float y) {
        Seb& window = Varnulib::Window();
        window.DrawRectLayer(g, x - 8, y - 8, 216, 126, 0, 0);
        window.DrawHorizontalLayer(g, x, y, 200, 0, 9);
        DrawCentered(g, "A visitor has come", x + 100, y + 5, CREAM);
        g.DrawString("Three guests ask for a room.", x + 8, y + 31, 17, INK);
        window.DrawHorizontalLayer(g, x + 50, y + 54, 100, 3, 0);
        DrawCentered(g, "In use", x + 100, y + 58, INK);
        for (int i = 0; i < 2; i++) {
            const float left = x + 4 + static_cast<float>(i) * 99;
            window.DrawHorizontalLayer(g, left, y + 90, 93, 2 - i, 0);
            DrawCentered(g, i == 0 ? "Welcome" : "Not now", left + 46, y + 92, i == 0 ? BLUE : INK);
        }
    }

    static void DrawReview(Graphics& g, float x, float y) {
        const Ref<Image>& window = Varnulib::img()[34];
        const float columns[] = {x - 100, x - 84, x + 84, x + 100};
        const float rows[] = {y - 65, y - 49, y + 49, y + 65};
        for (int i = 0; i < 12; i++) {
            const int column = i % 3;
            const int row = i / 3 % 3;
            const float height = i < 9 ? rows[row + 1] - rows[row] : 20;
            g.DrawScaledImage(window, columns[column], rows[row], columns[column + 1] - columns[column], height,
                              column * 16, i / 3 * 16, 16, i < 9 ? 16 : 20);
        }
        DrawCentered(g, "A question", x, y - 61, CREAM);
        Seb& review = Varnulib::Review();
        review.Draw(g, x - 90, y - 43, 0, 12);
        review.Draw(g, x - 90, y - 34, 0, 14);
        DrawCentered(g, "How do you like the island?", x, y - 31, INK);
        g.FillRect(x - 60, y + 43, 120, 16, Argb(0xFFFFD24A));
        DrawCentered(g, "Write a review", x, y + 44, INK);
        review.Draw(g, x - 74, y + 46, 0, 15);
    }
};

// The buttons of each controller within texts, and the window that explains the hand.
class HelpForm : public FormBase {
public:
    HelpForm() : FormBase(1) {}

    bool Update() override { return true; }
    void Draw(Graphics& g) override {
        g.FillRect(0, 0, 480, 854, GREEN);
        Canvas& canvas = Canvas::GetInstance();
        float y = 20;
        for (int type = Canvas::JOYSTICK_BUTTON_SWITCH; type < Canvas::JOYSTICK_BUTTON_MAX; type++) {
            canvas.joystickButtonType_ = type;
            for (const int size : {12, 16, 24}) {
                g.PushFont(size);
                g.DrawString2("<btn=0> Yes <btn=1> No <btn=6><btn=9> Page", 10, y, 17, INK);
                g.PopFont();
                y += static_cast<float>(size) * 1.6F;
            }
        }
        canvas.joystickButtonType_ = Canvas::JOYSTICK_BUTTON_SWITCH;

        g.Scale(150);
        Seb& cursor = Varnulib::ScreenCursor();
        cursor.Draw(g, 5, 200, 0, 0);
        g.DrawString2(
            "Press <btn=10> and a hand appears.<br>Move it with <btn=16,1> or <btn=29>.<br>"
            "<btn=3> and <btn=0> touch what it points at.",
            29, 216, 17, INK);
        g.PushMatrix(Matrix::Scale(0.5F, 0.5F, 0, 0));
        cursor.Draw(g, 105, 320, 1, 1);
        g.PopMatrix();
        cursor.Draw(g, 176, 302, 0, 3);

        g.Scale(100);
        Varnulib::SteamBg().DrawRect(g, 0, 580, 480, 274, 0, Seb::Repeat, Seb::Repeat);
    }
};

template <class Form>
class FormPage : public TestApplication {
    void OnCreate() override {
        surfaces_ = MakeOwn<TestSurfaces>();
        forms.Push(MakeRef<Form>());
    }

    Own<TestSurfaces> surfaces_;
};

const Register SETS({"built-in-sets", 2, [] { return MakeOwn<SetsPage>(); }});
const Register IMAGES({"built-in-images", 2, [] { return MakeOwn<ImagesPage>(); }});
const Register SCENE({"built-in-scene", 4, [] { return MakeOwn<FormPage<SceneForm>>(); }});
const Register HELP({"built-in-help", 4, [] { return MakeOwn<FormPage<HelpForm>>(); }});

}  // namespace
}  // namespace sorel::gallery
