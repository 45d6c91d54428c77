/*
 * Draws one scene of speaking slimes twice, straight to the screen and by way of an offscreen
 * picture, so that the two can be compared. The page sets the language, makes the surfaces and
 * pushes the form. The form counts frames in Update, and both drawings go through Scene with that
 * count, so they show the same moment.
 */
#include "app/TestApplication.h"
#include "gallery/Gallery.h"
#include "gallery/SampleSprites.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Balloon.h"
#include "graphics/sprite/Seb.h"
#include "text/language/Language.h"

namespace sorel::gallery {
namespace {

constexpr int WIDTH = 240, HEIGHT = 186, TITLE = 20;

// The left column repeats the texts of Scene to the letter, colour tags included; a text changed
// there has to be changed here.
const Language::TextRows ENGLISH_TEXTS = {
    {"完成", "Done"},
    {"修理完了!!", "Repaired!!"},
    {"店が遠い…", "The shop is too far…"},
    {"牧場ない", "No ranch"},
    {"<co=FF3838>宝物</co>を見つけた!", "Found a <co=FF3838>treasure</co>!"},
    {"宿が遠い…", "The inn is too far…"},
};

// Slimes that speak, some of them at the edge of the picture.
void Scene(Graphics& g, SampleSprites& sprites, int frame) {
    g.FillRect(0, 0, WIDTH, HEIGHT, Graphics::GetColorOfRGB(120, 180, 110));
    Seb& slime = *sprites.package.seb[SampleSprites::SLIME];
    // The balloon's point lies 26 above the slime's, to clear its head.
    const auto speak = [&](Balloon balloon, float x, float y) {
        slime.Draw(g, x, y, frame % slime.GetMaxFrame());
        balloon.Draw(g, x, y - 26);
    };
    speak(Balloon("完成"), 120, 60);
    speak(Balloon("修理完了!!", Balloon::Red), 14, 80);
    speak(Balloon("店が遠い…"), 228, 90);
    // The balloon's point is at 24 - 26 = -2, already outside the top edge.
    speak(Balloon("宿が遠い…"), 200, 24);
    speak(Balloon("<co=FF3838>宝物</co>を見つけた!"), 90, 128);

    // Room for a number beside the text, and a larger balloon.
    Balloon balloon("牧場ない", Balloon::Blue);
    // The mark is 10 wide and set in by 2, which the space of 14 covers with 2 to spare.
    balloon.SetSpace(0, 14, 0, 0, [](Graphics& graphics, float top, const RectangleF&, const RectangleF& room) {
        graphics.FillRect(room.left + 2, top + 1, 10, 7, Graphics::GetColorOfRGB(250, 190, 60));
    });
    // speak takes a copy, so space and font size must be set before the call.
    balloon.FontSize = 12;
    speak(balloon, 180, 170);
}

class BalloonForm : public FormBase {
public:
    BalloonForm() : FormBase(1) {
        offscreen_ = Offscreen::CreateOffscreen(
            [this](Graphics& g, Offscreen&) {
                Scene(g, sprites_, frame_);
                return true;
            },
            {},
            [] {
                return Offscreen::Layout{WIDTH, HEIGHT};
            },
            0, 2);
        // The border belongs to the class, not to one balloon. It suits both drawings because each
        // has its scene at 0, 0 of its own picture.
        Balloon::SetBorder(0, WIDTH, 0, HEIGHT);
    }
    // The drawing function holds a pointer to this form, so the offscreen picture is disposed of
    // while the members it uses still exist.
    ~BalloonForm() override { offscreen_->Dispose(); }

    bool Update() override {
        frame_++;
        return true;
    }
    void Draw(Graphics& g) override {
        // Comes first, so that titles, scene and offscreen picture all grow alike.
        g.Scale(200);
        constexpr int BOTTOM = HEIGHT + TITLE;
        g.DrawString("On the screen", 4, HEIGHT + 3, Graphics::ANCHOR_DEFAULT, Graphics::SILVER);
        g.DrawString("Over an offscreen picture", 4, BOTTOM + HEIGHT + 3, Graphics::ANCHOR_DEFAULT, Graphics::SILVER);
        Scene(g, sprites_, frame_);
        g.DrawImage(offscreen_->Image(), 0, BOTTOM, 0, 0, WIDTH, HEIGHT);
    }

private:
    SampleSprites sprites_;
    Ref<Offscreen> offscreen_;
    int frame_ = 0;
};

// Above on the screen, below over an offscreen picture.
class BalloonsPage : public TestApplication {
public:
    // Set at construction, because OnStart already asks for the language.
    explicit BalloonsPage(int language) { Config::LANGUAGE = language; }

    void OnCreate() override {
        // Made before the form, whose constructor creates an offscreen picture.
        surfaces_ = MakeOwn<TestSurfaces>();
        forms.Push(MakeRef<BalloonForm>());
    }
    void OnStart() override {
        if (Language::English()) Language::SetTextTable(ENGLISH_TEXTS);
    }

private:
    Own<TestSurfaces> surfaces_;
};

const Register JAPANESE({"balloons-ja", 8, [] { return MakeOwn<BalloonsPage>(Language::JAPANESE); }});
const Register ENGLISH({"balloons-en", 8, [] { return MakeOwn<BalloonsPage>(Language::ENGLISH); }});

}  // namespace
}  // namespace sorel::gallery
