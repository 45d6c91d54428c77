#include "base/math/Graph.h"
#include "base/math/PassFinder.h"
#include "base/math/VarnuMath.h"
#include "gallery/DrawingPage.h"

namespace sorel::gallery {
namespace {

class CurvesPage : public DrawingPage {
    void Draw(Graphics& g) override {
        Easings(g, 50);
        Beziers(g, 240);
        Triangle(g, 440);
        Cells(g, 660);
    }

    static void Title(Graphics& g, int y, const char* text) {
        g.DrawString(text, 12, static_cast<float>(y - 30), 17, Graphics::SILVER);
    }
    static void Dot(Graphics& g, float x, float y, int color) { g.FillRect(x - 2, y - 2, 5, 5, color); }

    static void Easings(Graphics& g, int y) {
        Title(g, y, "Easing by 0, 80 and -80, and Lerp in half the time: a dot a frame");
        const int colors[] = {Graphics::WHITE, Graphics::LIME, Graphics::YELLOW, Graphics::AQUA};
        g.DrawRect(20, static_cast<float>(y), 440, 130, Graphics::GRAY);
        for (int curve = 0; curve < 4; curve++) {
            for (int frame = 0; frame <= 40; frame++) {
                const int edging = curve == 1 ? 80 : curve == 2 ? -80 : 0;
                const int height =
                    curve == 3 ? Graph::Lerp(0, 130, 20, frame) : Graph::Easing(0, 130, 40, frame, edging);
                Dot(g, static_cast<float>(20 + frame * 11), static_cast<float>(y + 130 - height), colors[curve]);
            }
        }
    }

    static void Beziers(Graphics& g, int y) {
        Title(g, y, "Curves between their three points");
        const Point points[][3] = {
            {{20, 130}, {100, 0}, {180, 130}}, {{200, 20}, {200, 130}, {320, 130}}, {{340, 130}, {460, 65}, {340, 0}}};
        for (const auto& [a, b, c] : points) {
            const auto line = [&](const Point& from, const Point& to) {
                g.DrawLine(static_cast<float>(from.X), static_cast<float>(y + from.Y), static_cast<float>(to.X),
                           static_cast<float>(y + to.Y), 1, Graphics::GRAY);
            };
            line(a, b);
            line(b, c);
            for (int t = 0; t <= 4096; t += 256) {
                const auto [px, py] = Graph::Bezier(a.X, a.Y, b.X, b.Y, c.X, c.Y, t);
                Dot(g, static_cast<float>(px), static_cast<float>(y + py), Graphics::FUCHSIA);
            }
        }
    }

    static void Triangle(Graphics& g, int top) {
        Title(g, top, "A triangle's circles; where lines cross; the nearest point of a line");
        const float y = static_cast<float>(top);
        const float ax = 60, ay = y + 80, bx = 190, by = y + 50, cx = 180, cy = y + 120;
        g.FillTriangle(ax, ay, bx, by, cx, cy, Graphics::NAVY);
        Circle(g, VarnuMath::GetInscribedCircle(ax, ay, bx, by, cx, cy), Graphics::AQUA);
        Circle(g, VarnuMath::GetCircumscribedCircle(ax, ay, bx, by, cx, cy), Graphics::YELLOW);
        Circle(g, VarnuMath::GetEscribedCircle(ax, ay, bx, by, cx, cy, 1), Graphics::LIME);

        const PointF a(300, y + 20), b(450, y + 130), c(320, y + 110), d(440, y + 10), p(340, y + 150);
        g.DrawLine(a.X, a.Y, b.X, b.Y, 1, Graphics::WHITE);
        g.DrawLine(c.X, c.Y, d.X, d.Y, 1, Graphics::WHITE);
        const PointF cross = VarnuMath::CheckHitLine(a, b, c, d).CrossPoint;
        Dot(g, cross.X, cross.Y, Graphics::RED);
        const PointF foot = VarnuMath::GetCrossPlane(a, b, p).CrossPoint;
        g.DrawLine(p.X, p.Y, foot.X, foot.Y, 1, Graphics::TEAL);
        Dot(g, p.X, p.Y, Graphics::TEAL);
        Dot(g, foot.X, foot.Y, Graphics::RED);
    }
    static void Circle(Graphics& g, const std::array<float, 3>& circle, int color) {
        const auto [x, y, radius] = circle;
        g.SetColor(color);
        g.DrawArc2(x - radius, y - radius, 2 * radius, 2 * radius, 0, 360);
    }

    static void Cells(Graphics& g, int y) {
        Title(g, y, "The cells of a line; the cheapest way around water");
        const auto cell = [&](int x, const Location& at, int color) {
            g.FillRect(static_cast<float>(x + at.Xi * 14), static_cast<float>(y + at.Yi * 14), 13, 13, color);
        };
        for (const Point& p : VarnuMath::GetLine(0, 8, 13, 1)) cell(20, p, Graphics::OLIVE);

        Array<Array<int>> costs(10, Array<int>(16, 1));
        for (int i = 0; i < 8; i++) costs[i][5] = costs[i + 2][10] = -1;
        varnu::graph::PassFinder finder;
        finder.Init(costs);
        for (int yi = 0; yi < 10; yi++) {
            for (int xi = 0; xi < 16; xi++) cell(240, {xi, yi}, costs[yi][xi] < 0 ? Graphics::BLUE : Graphics::GREEN);
        }
        for (const Location& step : finder.Search(Location(1, 2), Location(14, 7))) cell(240, step, Graphics::YELLOW);
    }
};

const Register PAGE({"curves", 2, [] { return MakeOwn<CurvesPage>(); }});

}  // namespace
}  // namespace sorel::gallery
