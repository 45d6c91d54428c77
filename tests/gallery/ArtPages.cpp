// Contact sheets of the game's packages, in motion. A page turns by itself when its pictures don't fit.
#include <fmt/format.h>

#include <algorithm>

#include "core/Argb.h"
#include "gallery/DrawingPage.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "storage/AssetReader.h"
#include "storage/ResourceManager.h"

namespace sorel::gallery {
namespace {

constexpr int WIDTH = 480, HEIGHT = 854;
constexpr int PAPER = Argb(0xFF96BEAA);
constexpr int FRAMES_A_TURN = 200;
constexpr int STAGES = 14;

// Lays its pictures out once, at the first Draw, by calling fill_; from then on it just replays
// the exhibits of the current turn. The fill function loads packages and hands them to the Add
// methods, which store a drawing function for each picture.
class ArtPage : public DrawingPage {
public:
    using Fill = void (*)(ArtPage&);

    explicit ArtPage(Fill fill) : fill_(fill) { Config::PRINT = false; }  // or each list that a package lacks is told

    // The stages have a package each, by their number.
    ResourceManager& Load(const std::string& archive, const std::string& number = "") {
        packages_.push_back(MakeRef<ResourceManager>("img" + number, "seb" + number));
        packages_.back()->Load(AssetReader::GetData(archive + ".dat").value());
        return *packages_.back();
    }

    void AddAnimations(const ResourceManager& package) {
        for (const Ref<Seb>& seb : package.seb) {
            if (seb->GetName() == "missing.seb") continue;
            // The bounds are relative to the animation's own origin. Taking X and Y off when
            // drawing puts their top left corner on the exhibit's place.
            const Rect bounds = seb->GetBRect();
            // The animation is captured by value to keep it alive, and the page by pointer,
            // because frame_ must be read anew at each drawing.
            Add(bounds.Width, bounds.Height, [this, seb, bounds](Graphics& g, float x, float y) {
                seb->Draw(g, x - static_cast<float>(bounds.X), y - static_cast<float>(bounds.Y),
                          frame_ % seb->GetMaxFrame());
            });
        }
    }

    // Sheets of one layout, each going through the cells of one of its rows. Shown is a piece of the row's first cell.
    void AddFigures(const ResourceManager& package, int first, int last, int pitch, Rect shown) {
        constexpr int HOLD = 8;
        for (int number = first; number <= last; number++) {
            const Ref<Image> sheet = package.img[number];
            Add(shown.Width, shown.Height, [=, this](Graphics& g, float x, float y) {
                const int column = frame_ / HOLD % (sheet->GetWidth() / pitch);
                g.DrawImage(sheet, x, y, shown.X + column * pitch, shown.Y, shown.Width, shown.Height);
            });
        }
    }

    // The tallest are plain above.
    void AddPictures(const ResourceManager& package) {
        constexpr int TALLEST = 120;
        for (const Ref<Image>& image : package.img) {
            if (image->GetName() == "missing.png") continue;
            // An image 300 high is shown by its lowest 120 rows, from row 180 on.
            const int width = image->GetWidth(), height = std::min(image->GetHeight(), TALLEST);
            const int above = image->GetHeight() - height;
            Add(width, height,
                [=](Graphics& g, float x, float y) { g.DrawImage(image, x, y, 0, above, width, height); });
        }
    }

private:
    // The place is that of the top left corner, within the turn the exhibit belongs to.
    struct Exhibit {
        int turn, x, y;
        std::function<void(Graphics&, float, float)> draw;
    };

    // Fills rows from left to right. At x_ = 400 a picture 100 wide would end at 500, beyond 480,
    // so it starts a row below the tallest one so far. This has to come before the check of the
    // height, which needs the new y_; a picture that doesn't fit there opens the next turn.
    void Add(int width, int height, std::function<void(Graphics&, float, float)> draw) {
        if (x_ + width > WIDTH) x_ = 0, y_ = bottom_;
        if (y_ + height > HEIGHT) x_ = y_ = bottom_ = 0, turns_++;
        exhibits_.push_back({turns_ - 1, x_, y_, std::move(draw)});
        x_ += width;
        bottom_ = std::max(bottom_, y_ + height);
    }

    void Draw(Graphics& g) override {
        if (frame_++ == 0) fill_(*this);
        g.FillRect(0, 0, WIDTH, HEIGHT, PAPER);
        for (const auto& [turn, x, y, draw] : exhibits_) {
            // Frames 1 to 199 show turn 0, the next 200 turn 1, and after the last it begins
            // again. turns_ starts at 1, so the remainder is never by zero.
            if (turn == frame_ / FRAMES_A_TURN % turns_) draw(g, static_cast<float>(x), static_cast<float>(y));
        }
    }

    // A plain function pointer, so the lambdas given to Sheet can't capture anything.
    Fill fill_;
    std::vector<Ref<ResourceManager>> packages_;
    std::vector<Exhibit> exhibits_;
    int frame_ = 0, turns_ = 1;
    int x_ = 0, y_ = 0, bottom_ = 0;
};

Page Sheet(const std::string& name, ArtPage::Fill fill) {
    return {"art-" + name, 5, [fill] { return MakeOwn<ArtPage>(fill); }};
}

const Register CELLS(Sheet("cells", [](ArtPage& page) { page.AddAnimations(page.Load("chip")); }));
const Register CHART(Sheet("chart-and-vehicles", [](ArtPage& page) {
    for (const char* archive : {"worldchip", "vehicle", "game"}) page.AddAnimations(page.Load(archive));
}));
const Register PEOPLE(Sheet("people", [](ArtPage& page) {
    const ResourceManager& bodies = page.Load("body");
    page.AddFigures(bodies, 1, 33, 40, {0, 72, 40, 36});
    page.AddAnimations(bodies);
}));
const Register MONSTERS(Sheet("monsters", [](ArtPage& page) {
    const ResourceManager& monsters = page.Load("enemy");
    // 68 of a cell's 80 pixels are shown, leaving out 6 on either side.
    page.AddFigures(monsters, 0, 30, 80, {6, 60, 68, 60});
    page.AddAnimations(monsters);
}));
const Register EFFECTS(Sheet("effects", [](ArtPage& page) {
    for (const char* archive : {"effect", "battle"}) page.AddAnimations(page.Load(archive));
}));
const Register ICONS(Sheet("icons", [](ArtPage& page) {
    for (const char* archive : {"com", "windowitem"}) page.AddPictures(page.Load(archive));
}));
const Register BACKDROPS(Sheet("backdrops", [](ArtPage& page) {
    for (const char* archive : {"battle_far", "battle_ground", "search_back", "battle_near", "battle_left"}) {
        // The stages run from "00" to "13", and the same archive is loaded again for each, under
        // other names.
        for (int stage = 0; stage < STAGES; stage++) page.AddPictures(page.Load(archive, fmt::format("{:02}", stage)));
    }
}));

}  // namespace
}  // namespace sorel::gallery
