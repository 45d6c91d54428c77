/*
 * Lets the player answer a guest's request in a dialog drawn over a darkened screen. Init lays out
 * the text, Update moves it on by a frame, and Draw paints it and registers both answers, each of
 * which closes the form.
 */
#include "gallery/inn/QuestionForm.h"

#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"
#include "graphics/sprite/Seb.h"

namespace sorel::gallery {
namespace {

// Centred across the screen: (240 - 208) / 2 is 16.
constexpr int X = 16, Y = 130, WIDTH = 208, HEIGHT = 134;

}  // namespace

bool QuestionForm::Init() {
    request_.SetSize(WIDTH - 60, 44);
    request_.SetLineSpace(4);
    request_.SetColor(Inn::INK);
    request_.SetText(guest_.request);
    return true;
}

bool QuestionForm::Update() {
    request_.Frame();
    return true;
}

void QuestionForm::Draw(Graphics& g) {
    g.PushRenderMode(Graphics::OP_ADD, 110, 145);
    g.FillRect(0, 0, Inn::WIDTH, Inn::HEIGHT, Graphics::BLACK);
    g.PopRenderMode();
    Inn::DrawWindow(g, X, Y, WIDTH, HEIGHT, guest_.name);
    g.PushMatrix(Matrix::Scale(2, 2, 0, 0));
    Varnulib::Emoji().Draw(g, X + 14, Y + 44, guest_.mood);
    g.PopMatrix();
    request_.Draw(g, X + 48, Y + 42);
    // The guest is held by reference, so the welcome outlives the dialog. Pop comes last, when the
    // form is no longer needed.
    inn_.DrawButton(g, 20, X + 12, Y + HEIGHT - 28, 90, "ようこそ！", [this] {
        guest_.isWelcome = true;
        inn_.Play(Inn::WELCOME);
        Pop();
    });
    inn_.DrawButton(g, 21, X + 106, Y + HEIGHT - 28, 90, "また今度", [this] { Pop(); });
}

}  // namespace sorel::gallery
