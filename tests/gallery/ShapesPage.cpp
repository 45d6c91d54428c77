/*
 * Draws a still picture of the drawing context's plain shapes in five bands, one below the other.
 * Draw gives each band the y it starts at, and the band's method counts its heights from there, so
 * a band can be moved by changing one number. The bands share the one Graphics, so whatever a band
 * pushes or clips it also takes back before the next one draws. The registration at the end makes
 * the page known by its name, with two frames to run.
 */
#include "gallery/DrawingPage.h"
#include "graphics/Matrix.h"

namespace sorel::gallery {
namespace {

class ShapesPage : public DrawingPage {
    void Draw(Graphics& g) override {
        Rectangles(g, 40);
        Lines(g, 190);
        Arcs(g, 340);
        Matrices(g, 490);
        Clips(g, 660);
    }

    static void Title(Graphics& g, float y, const char* text) { g.DrawString(text, 12, y - 24, 17, Graphics::SILVER); }

    static void Rectangles(Graphics& g, float y) {
        Title(g, y, "Rectangles: fill, outline, round, half transparent");
        g.FillRect(20, y, 80, 80, Graphics::TEAL);
        g.DrawRect2(20, y, 80, 80, Graphics::WHITE);
        g.DrawRect(120, y, 79, 79, Graphics::YELLOW);
        // Lies 4 further in and is 8 smaller than the outline before it (79 - 8 = 71), so the gap
        // is the same on all four sides.
        g.DrawRect(124, y + 4, 71, 71, Graphics::YELLOW);
        g.FillRoundRect(220, y, 100, 80, 20, Graphics::OLIVE);
        g.FillRect(340, y, 80, 50, Graphics::RED);
        // Alpha 128 lets the red rectangle show through where the two overlap, from x 360 to 420
        // and from y + 20 to y + 50.
        g.FillRoundRect(360, y + 20, 80, 60, 16, Graphics::GetColorOfRGB(255, 255, 255, 128));
    }

    static void Lines(Graphics& g, float y) {
        Title(g, y, "Lines: 1 to 5 wide, a line graph, triangles");
        for (int i = 1; i <= 5; i++) {
            // Line i is i wide and climbs 16, starting 16 lower than the one before: the fifth
            // goes from y + 80 up to y + 64.
            const float offset = static_cast<float>(i) * 16;
            g.DrawLine(20, y + offset, 90, y + offset - 16, static_cast<float>(i), Graphics::AQUA);
        }
        // Heights are counted downwards from y, so 5 is the highest point and 60 the lowest. Six
        // values give five segments, which is why the loop stops at 5 and may read values[i + 1].
        const float values[] = {60, 20, 70, 30, 35, 5};
        g.SetColor(Graphics::LIME);
        g.BeginLineGraph();
        for (int i = 0; i < 5; i++) {
            const float x = 120 + static_cast<float>(i) * 36;
            // Each segment starts where the last one ended; the graph runs from x 120 to 300.
            g.DrawLine(x, y + values[i], x + 36, y + values[i + 1], 8);
        }
        g.EndLineGraph();
        g.FillTriangle(330, y + 80, 380, y, 430, y + 80, Graphics::FUCHSIA);
        g.FillTriangle(355, y + 72, 380, y + 32, 405, y + 72, Graphics::MAROON);
    }

    static void Arcs(Graphics& g, float y) {
        Title(g, y, "Arcs: from 0, from 90, backwards, rings");
        g.FillArc(20, y, 80, 80, 0, 90, Graphics::RED);
        g.FillArc(20, y, 80, 80, 90, 120, Graphics::GREEN);
        // The red piece covers 0 to 90, the green one 90 to 210, and this one goes back from 0 to
        // -60, which is 300. A quarter from 210 to 300 stays open.
        g.FillArc(20, y, 80, 80, 0, -60, Graphics::BLUE);
        g.SetColor(Graphics::WHITE);
        g.DrawArc2(120, y, 80, 80, 0, 360);
        g.DrawArc(220, y, 120, 80, 0, 360, 10);
        g.SetColor(Graphics::YELLOW);
        g.DrawArc(360, y, 80, 80, 45, 270, 20);
    }

    static void Matrices(Graphics& g, float y) {
        Title(g, y, "Matrices: turned about their own corners");
        for (int i = 0; i < 12; i++) {
            g.PushMatrix(Matrix::Rotate(static_cast<float>(i) * 30, 0, 0));
            // The same bar under turns of 0 to 330 degrees. Green grows from 0 to 220, so the
            // colour tells which turn is which. Each matrix is popped before the next is pushed,
            // so the turns don't add up.
            g.FillRect(90, y + 60, 50, 8, Graphics::GetColorOfRGB(255, i * 20, 0));
            g.PopMatrix();
        }
        g.PushMatrix(Matrix::Rotate(20, 0, 0));
        // From here to the end call the coordinates count from (260, y), so the frame and the two
        // boxes in it turn as one picture.
        g.BeginLocalCoordination(260, y);
        g.DrawRect(0, 0, 100, 60, Graphics::WHITE);
        g.FillRect(10, 10, 30, 40, Graphics::TEAL);
        g.FillRect(50, 10, 40, 40, Graphics::NAVY);
        g.EndLocalCoordination();
        g.PopMatrix();
    }

    static void Clips(Graphics& g, float y) {
        Title(g, y, "Clips: a rectangle, a figure, a rectangle with holes");
        g.PushClip(20, y, 100, 100);
        // The circle reaches from -20 to 100 across and from y - 40 to y + 80, so the clip cuts it
        // on the left and at the top only.
        g.FillArc(-20, y - 40, 120, 120, 0, 360, Graphics::AQUA);
        g.PopClip();
        g.DrawRect2(20, y, 100, 100, Graphics::GRAY);

        // What is drawn between the begin and end calls becomes the shape of the clip and not a
        // part of the picture. The stripes after it fill a whole square, but show only inside the
        // triangle.
        g.SetFigureClipBegin(true);
        g.FillTriangle(200, y, 150, y + 100, 250, y + 100);
        g.SetFigureClipEnd();
        for (int i = 0; i < 10; i++) {
            g.FillRect(150, y + static_cast<float>(i) * 10, 100, 5, Graphics::YELLOW);
        }
        g.ClearFigureClip();

        g.PushClip(290, y, 150, 100);
        g.SetFigureClipBegin(false);
        g.SetFigureClipMode(false);
        g.FillArc(300, y + 20, 60, 60, 0, 360);
        g.FillArc(370, y + 20, 60, 60, 0, 360);
        g.SetFigureClipEnd();
        // Much larger than the clip on purpose: the pushed rectangle alone bounds the colour, and
        // the two circles stay open in it.
        g.FillRect(0, y - 10, 480, 200, Graphics::PURPLE);
        g.ClearFigureClip();
        g.PopClip();
    }
};

const Register PAGE({"shapes", 2, [] { return MakeOwn<ShapesPage>(); }});

}  // namespace
}  // namespace sorel::gallery
