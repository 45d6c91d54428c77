/*
 * Implements a form that behaves badly at random: it draws one kind of content with odd sizes,
 * modes and texts, and now and then refuses a step of its life. Init prepares what its kind needs,
 * Draw sets random modes, draws and lays out touch areas, and Finish gives everything back. Update
 * and clicks lead to Act, which may change the stack that this form is part of. The hooks do their
 * work inside Play::Guarded, so exceptions become recorded failures.
 */
#include "app/PlayForm.h"

#include <fmt/format.h>

#include "app/form/Dialog.h"
#include "app/touch/TouchEvent.h"
#include "app/touch/TouchOption.h"
#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"

namespace sorel {
namespace {

// Covers an empty text, line breaks, a tab, several tags and a tag that is cut off at the end.
const char* const SAYINGS[] = {"島",
                               "",
                               "ようこそ、Sorel の島へ！",
                               "Line 1\nLine 2",
                               "<co=C03000>火山の島</co>で<ruby=たから/ばこ>宝箱</ruby>を見つけた！<br>もう一度？",
                               "<si=20>大</si>きな<bl=5>光</bl><ff>次の<em>ページ</em><co=",
                               "木の家\t港の倉庫"};

}  // namespace

const char* PlayForm::AnyText() const { return SAYINGS[play_.Roll(static_cast<int>(std::size(SAYINGS)))]; }

bool PlayForm::Init() {
    play_.Guarded("Init", [&] {
        if (kind_ == IMAGES) {
            // The elements start as null. If a picture fails to load, the rest stay so, and
            // DrawImages has to skip them.
            images_ = Array<Ref<Image>>(3);
            for (Ref<Image>& image : images_) image = MakeRef<Image>(play_.files[play_.Roll(play_.files.Length())]);
        }
        // A repeated Init keeps the offscreen it already has.
        if (kind_ == OFFSCREEN && !offscreen_) {
            const auto draw = [this](Graphics& g, Offscreen&) {
                play_.Guarded("Drawing offscreen", [&] {
                    DrawShapes(g);
                    DrawSprites(g);
                    DrawTexts(g);
                    balloon_.Draw(g, X(), Y());
                });
                // Drawing reports false once in five times, whatever was drawn.
                return !play_.Chance(5);
            };
            offscreen_ = Offscreen::CreateOffscreen(draw, draw, [this] {
                // Rolled anew at each call, so the width can switch between 200 and, once in 50,
                // 100.
                return Offscreen::Layout{play_.Chance(50) ? 100 : 200, 150};
            });
        }
        if (kind_ == MESSAGE) {
            message_.SetSize(Size() * 2, Size());
            message_.SetLineSpace(play_.Roll(8));
            message_.SetText(AnyText());
            balloon_.SetText(AnyText());
        }
        if (play_.Chance(5)) SetSoftLabel("OK", "戻る");
        if (play_.Chance(8)) SetFrameRate(10 + play_.Roll(50), -1, play_.Chance(2));
        play_.surfaces.view->RegistTouchEventHook(Self(), [this](TouchEvent&) { return play_.Chance(2); });
    });
    // The answer is rolled apart from the work above, so even a complete Init says false once in
    // ten times.
    return !play_.Chance(10);
}

bool PlayForm::Finish() {
    // Refuses before anything is released, so the form stays whole and can go on drawing.
    if (play_.Chance(10)) return false;
    play_.Guarded("Finish", [&] {
        // The hook's function and the offscreen's functions hold a bare pointer to this form, so
        // they have to go before it does.
        play_.surfaces.view->UnregistTouchEventHook(*this);
        // Disposed explicitly and not just let go, since the test expects the list of all
        // offscreens to be empty after each minute.
        if (offscreen_) offscreen_->Dispose();
        offscreen_ = nullptr;
        images_ = {};
    });
    return true;
}

bool PlayForm::Update() {
    play_.Guarded("Update", [&] {
        message_.Frame();
        if (play_.Chance(25)) Act();
    });
    return !play_.Chance(20);
}

// Called from Update and from clicks. Rolls 6 and 7 share the last branch, so one action in four
// changes the stack, and that may pop this very form.
void PlayForm::Act() {
    Canvas& canvas = Canvas::GetInstance();
    switch (play_.Roll(8)) {
        case 0:
            play_.Step("a message");
            varnu::ui::Dialog(play_.Roll(5), "Sorel").Show();
            break;
        case 1:
            // One single bit out of the lowest 25.
            canvas.KeyClick(1 << play_.Roll(25));
            break;
        case 2:
            canvas.ClearKeyBuffer();
            break;
        case 3:
            canvas.SetInputGuard(Self(), play_.Chance(2));
            break;
        case 4:
            play_.surfaces.view->TouchDown(play_.Roll(4));
            break;
        case 5:
            play_.forms.SetWait(play_.Roll(10));
            break;
        default:
            play_.ChangeStack(this);
            break;
    }
}

void PlayForm::Answer(const TouchEvent& event) {
    if (event.type != TouchEvent::TYPE_CLICK) return;
    play_.Step("a click on area " + std::to_string(event.component->id));
    // Guarded here as well, since this runs from the touch callback and not inside one of the
    // form's own hooks.
    play_.Guarded("A click", [&] { Act(); });
}

void PlayForm::Draw(Graphics& g) {
    play_.Guarded("Draw", [&] {
        // The modes come first so that they apply to the content. An exception in either skips the
        // touch areas of this frame.
        DrawModes(g);
        DrawKind(g);
        for (int id = 0; id < 4; id++) {
            // Area 0 stays without an option. Area 3 is the one whose clicks reach Answer.
            Ref<TouchOption> option;
            if (id == 1) option = TouchOption::Drag(8, 8, play_.Roll(64));
            if (id == 2) option = TouchOption::Create({20, 5, 1})->Keys(Canvas::KEY_SELECT);
            if (id == 3) {
                option = TouchOption::Create()->OnTouchEvent([this](TouchEvent& event) { Answer(event); });
            }
            // Areas begin at id * 90 and measure 80, so they don't overlap: area 1 ends at 170 and
            // area 2 begins at 180.
            play_.surfaces.view->AddTouchComponent(id, play_.Roll(200), id * 90, 40 + play_.Roll(200), 80, value_,
                                                   option);
        }
    });
}

void PlayForm::DrawKind(Graphics& g) {
    switch (kind_) {
        case SHAPES:
            return DrawShapes(g);
        case IMAGES:
            return DrawImages(g);
        case SPRITES:
            return DrawSprites(g);
        case TEXTS:
            return DrawTexts(g);
        case MESSAGE:
            return DrawMessage(g);
        default:
            // Null when Init failed to create it or Finish has already released it.
            if (!offscreen_) return;
            g.DrawImage(offscreen_->Image(), X(), Y(), 0, 0, offscreen_->Width(), offscreen_->Height());
            if (play_.Chance(20)) offscreen_->RenderStatics();
            if (play_.Chance(40)) offscreen_->SetBlur(!offscreen_->Blur());
    }
}

// Whatever is left open here ends with the form's own drawing.
void PlayForm::DrawModes(Graphics& g) {
    if (play_.Chance(3)) g.PushMatrix(varnu::ui::Matrix::Rotate(Size(), X(), Y()));
    if (play_.Chance(3)) g.SetClip(X(), Y(), Size() * 3, Size() * 3);
    if (play_.Chance(3)) g.SetRenderMode(play_.Roll(3), play_.Roll(256), play_.Roll(256));
    if (play_.Chance(4)) g.SetBlendMode(play_.Roll(4), Color());
    if (play_.Chance(5)) g.SetFlipMode(play_.Roll(6));
    if (play_.Chance(8)) g.PushOrigin(X(), Y(), true);
}

void PlayForm::DrawShapes(Graphics& g) {
    for (int i = 0; i < 6; i++) {
        g.SetColor(Color());
        switch (play_.Roll(8)) {
            case 0:
                g.FillRect(X(), Y(), Size(), Size());
                break;
            case 1:
                g.DrawRect(X(), Y(), Size(), Size());
                break;
            case 2:
                g.DrawLine(X(), Y(), X(), Y(), static_cast<float>(play_.Roll(5)));
                break;
            case 3:
                g.FillTriangle(X(), Y(), X(), Y(), X(), Y());
                break;
            case 4:
                // Starts run from 0 to 356 degrees and sweeps from -360 to 352, so arcs turn both
                // ways and can be empty or a full circle.
                g.DrawArc(X(), Y(), Size(), Size(), Size() * 4, Size() * 8 - 360, static_cast<float>(play_.Roll(5)));
                break;
            case 5:
                g.FillArc(X(), Y(), Size(), Size(), Size() * 4, Size() * 8 - 360);
                break;
            case 6:
                g.FillRoundRect(X(), Y(), Size(), Size(), Size() / 2);
                break;
            default:
                // What is drawn between begin and end becomes the clip for the rectangle after it.
                // It is cleared at once, or the shapes that follow would be cut as well.
                g.SetFigureClipBegin(play_.Chance(2));
                g.FillArc(X(), Y(), Size(), Size(), 0, 360);
                g.SetFigureClipEnd();
                g.FillRect(X(), Y(), Size(), Size());
                g.ClearFigureClip();
                break;
        }
    }
}

void PlayForm::DrawImages(Graphics& g) {
    for (const Ref<Image>& image : images_) {
        if (!image || play_.Chance(4)) continue;
        // At least 16 for the pictures of Play, so the rolls below never divide by zero.
        const int width = image->Width();
        switch (play_.Roll(5)) {
            case 0:
                g.DrawImage(image, X(), Y());
                break;
            case 1:
                g.DrawScaledImage(image, X(), Y(), Size(), Size(), play_.Roll(width), play_.Roll(20), play_.Roll(width),
                                  play_.Roll(20));
                break;
            case 2:
                g.DrawImageRepeat(image, X(), Y(), 0, 0, play_.Roll(90), play_.Roll(90));
                break;
            case 3:
                g.DrawImageArc(image, X(), Y(), Size(), Size() * 3);
                break;
            default:
                image->SetARGBPixel(play_.Roll(width), play_.Roll(24), Color());
                // The changed pixel has to be applied before the image is drawn. The image belongs
                // to this form, so the change stays for its later frames.
                image->Apply();
                g.DrawImage(image, X(), Y(), play_.Roll(10), play_.Roll(10), play_.Roll(40), play_.Roll(40));
                break;
        }
    }
}

void PlayForm::DrawSprites(Graphics& g) {
    using gallery::SampleSprites;
    Seb& slime = *play_.sprites.package.seb[SampleSprites::SLIME];
    Seb& window = *play_.sprites.package.seb[SampleSprites::WINDOW];
    for (int i = 0; i < 8; i++) slime.Draw(g, X(), Y(), Seb::GetFlipFrame(play_.Roll(12), play_.Chance(2)));
    slime.Draw(g, X(), Y());
    window.DrawRectLayer(g, X(), Y(), Size(), Size(), 0, 0);
}

void PlayForm::DrawTexts(Graphics& g) {
    for (int i = 0; i < 4; i++) {
        // Pushed and popped in each round, so the four texts don't share a font. A size of 0 is
        // possible.
        g.PushFont(play_.Roll(40));
        g.SetColor(Color());
        const char* text = AnyText();
        switch (play_.Roll(6)) {
            case 0:
                g.DrawStringBold(text, X(), Y(), Color(), Anchor());
                break;
            case 1:
                g.DrawTextShadow(text, X(), Y(), Size(), Color(), Anchor());
                break;
            case 2:
                // Draws a number, so the text picked above goes unused in this round.
                g.DrawString(play_.Roll(100000), X(), Y(), Anchor());
                break;
            case 3:
                g.DrawString2(text, X(), Y(), Anchor());
                break;
            default:
                g.DrawString(text, X(), Y(), Anchor());
                break;
        }
        g.PopFont();
    }
}

void PlayForm::DrawMessage(Graphics& g) {
    message_.Draw(g, X(), Y(), play_.Roll(3) * 20);
    balloon_.Draw(g, X(), Y());
    TextLayout::Draw(g, AnyText(), X(), Y(), Size(), Size(), Color(), play_.Roll(8), Anchor(), play_.Chance(2));
    Varnulib::DrawConnectingAnim(g, play_.Chance(2));
    Varnulib::DrawNewText(g, X(), Y(), play_.Roll(16), 1);
    // New texts are set after drawing, so they show from the next frame on.
    if (play_.Chance(50)) message_.SetText(AnyText());
    if (play_.Chance(20)) balloon_.SetText(AnyText());
}

}  // namespace sorel
