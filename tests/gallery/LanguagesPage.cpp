/*
 * Shows one form with windows, messages, buttons and soft labels under three language settings.
 * The page's constructor sets the edition, OnStart loads the language pack and pushes the form
 * only after that, so the form's constructor, which reads the place names, runs with the pack in
 * place. Draw then works downwards: Window returns where its content begins, and each text moves a
 * shared y on to the next.
 */
#include <vector>

#include "app/TestApplication.h"
#include "base/util/StringUtil.h"
#include "core/Argb.h"
#include "gallery/Gallery.h"
#include "storage/JarInflater.h"
#include "storage/Storage.h"
#include "text/ChinesePack.h"
#include "text/language/Language.h"
#include "text/layout/TextLayout.h"

namespace sorel::gallery {
namespace {

constexpr int WIDTH = 240, HEIGHT = 427;
constexpr int LEFT = 12, INNER = WIDTH - 2 * LEFT;
constexpr int CENTER = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
constexpr int INK = Argb(0xFF2A2622), PAPER = Argb(0xFFF6EFDD);
constexpr int WOOD = Argb(0xFF8A5A34), SEA = Argb(0xFF4B8FA6);

constexpr const char* CHINESE_PACK = "zh-cn.csv";

// Takes the second tab-separated column of the first four lines. The table must have at least four
// lines with a tab in each, since nothing here checks for less.
std::vector<std::string> ReadPlaces() {
    JarInflater archive(Storage::Read(Storage::MEDIA_RESOURCE, false, "xls.dat").value());
    const Array<std::string> lines = StringUtil::LoadStringArray(archive, "islands.txt", true).value();
    std::vector<std::string> places;
    for (int i = 0; i < 4; i++) places.push_back(StringUtil::Split(lines[i], "\t")[1]);
    return places;
}

// The same screen in each language: the code draws Japanese texts with their arguments, and reads a table of the game.
class LanguageForm : public FormBase {
public:
    LanguageForm() : FormBase(1), places_(ReadPlaces()) {}

    void Draw(Graphics& g) override {
        g.Scale(200);
        g.FillRect(0, 0, WIDTH, HEIGHT, SEA);
        const auto count = static_cast<float>(places_.size());
        // With four places the content height is 100: the names stand at 34, 54, 74 and 94, y ends
        // at 114, and the panel reaches down to 118. The next window starts at 130, which leaves
        // 12 between the two.
        float y = Window(g, 10, 20 + count * 20, "冒険スタート");
        for (const std::string& place : places_) {
            g.DrawString(place, LEFT, y, Graphics::ANCHOR_DEFAULT, WOOD);
            y += 20;
        }
        y = Window(g, y + 16, 164, "メッセージ");
        // Captures y by reference, so the calls below stack up, and their order is the order on
        // the screen.
        const auto text = [&](const std::string& line, float height) {
            TextLayout::Draw(g, line, LEFT, y, INNER, height, INK, 3, Graphics::ANCHOR_DEFAULT, false);
            y += height + 4;
        };
        text(Language::LT("<0>に到着しました", places_[1]), 16);
        // A tab separates the arguments: 3 goes to <0> and 45 to <1>.
        text(Language::LT("ﾌﾟﾚｲ <0>時間<1>分", "3\t45"), 16);
        text("『<co=255,0,0>ｾｰﾌﾞ</co>』するから気をつけて", 16);
        // The <br> makes two lines, so this text gets twice the height of the others.
        text("エラーが発生しました<br>リトライしますか？", 32);
        Button(g, LEFT + 6, y + 6, Language::TranslateText("はい"));
        Button(g, LEFT + 114, y + 6, Language::TranslateText("いいえ"));
        const float bottom = HEIGHT - 8;
        g.DrawString(Language::TranslateSoftLabel("決定"), 6, bottom, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_BOTTOM,
                     Graphics::WHITE);
        g.DrawString(Language::TranslateSoftLabel("戻る"), WIDTH - 6, bottom,
                     Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM, Graphics::WHITE);
    }

private:
    // Gives the height at which its content begins.
    static float Window(Graphics& g, float y, float height, const std::string& title) {
        // The panel is 8 taller than the height passed in and content starts 24 below its top, so
        // a caller can fill height - 16 from the returned y.
        g.FillRect(6, y, WIDTH - 12, height + 8, PAPER);
        g.FillRect(6, y, WIDTH - 12, 18, WOOD);
        g.DrawString(title, WIDTH / 2, y + 9, CENTER, Graphics::WHITE);
        return y + 24;
    }
    static void Button(Graphics& g, float x, float y, const std::string& label) {
        g.FillRect(x, y, 96, 22, WOOD);
        g.DrawString(label, x + 48, y + 11, CENTER, Graphics::WHITE);
    }

    std::vector<std::string> places_;
};

class LanguagesPage : public TestApplication {
public:
    // The edition is a static setting that outlives the page, so each page has to set its own.
    LanguagesPage(int edition, std::string pack) : pack_(std::move(pack)) { Config::LANGUAGE = edition; }

    void OnCreate() override { surfaces_ = MakeOwn<TestSurfaces>(); }
    void OnStart() override {
        // The Chinese pack is built in memory and handed over; the other two are asked for by name
        // alone. A refused pack throws, so the page can't go on and show texts in the wrong
        // language.
        const auto data = pack_ == CHINESE_PACK ? std::optional(MakeChinesePack()) : std::nullopt;
        if (!Language::SetLanguagePack(pack_, data, false))
            throw Exception("The language " + pack_ + " can't be loaded.");
        forms.Push(MakeRef<LanguageForm>());
    }

private:
    std::string pack_;
    Own<TestSurfaces> surfaces_;
};

Own<host::Application> Create(int edition, const std::string& pack) { return MakeOwn<LanguagesPage>(edition, pack); }

const Register JAPANESE({"languages-ja", 4, [] { return Create(0, Language::VARNU_JAPANESE); }});
const Register ENGLISH({"languages-en", 4, [] { return Create(1, Language::VARNU_ENGLISH); }});
// Uses the same edition number as English; the two pages differ only in their pack.
const Register CHINESE({"languages-zh", 4, [] { return Create(1, CHINESE_PACK); }});

}  // namespace
}  // namespace sorel::gallery
