/*
 * Turns the queued texts into picture files, by way of the screen. Draw paints the front task of
 * the shared list in signal colours, Update takes a screenshot and waits for its file, and
 * MakePicture cuts the text out, converts it and writes it with its hash. The task leaves the list
 * after that, so Draw and Update work on the same one throughout. An empty list closes the form.
 */
#include "platform/forms/GraphicsFontForm.h"

#include <filesystem>

#include "app/IApplication.h"
#include "app/form/Dialog.h"
#include "base/java/StringEx.h"
#include "base/runtime/EngineUtil.h"
#include "base/runtime/Log.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/image/Image.h"
#include "host/Files.h"
#include "host/Settings.h"
#include "platform/forms/LibraryWindow.h"
#include "text/language/Language.h"

namespace sorel::varnu::form {
namespace {

using util::EngineUtil;

constexpr int CAPTURE_FRAME = 2;
constexpr int LAST_FRAME = 100;  // to wait for the screenshot
constexpr int TEXT_AT = 20;      // from the corner
constexpr int ROOM = 10;         // around the text

std::string GetTempFile() { return std::filesystem::absolute(GraphicsFontForm::TEMP_FILE); }

// A ring of an outline is one unit wide, and filled in thirds.
void DrawRing(Graphics& g, const std::string& text, float x, int ring, int color) {
    for (int third = 1; third <= 3; third++) {
        // Ring 0 is drawn at distances 1/3, 2/3 and 1, ring 1 at 4/3, 5/3 and 2, so the second
        // begins where the first ends.
        const float distance = static_cast<float>(ring) + static_cast<float>(third) / 3;
        for (const float dy : {-distance, 0.0F, distance}) {
            for (const float dx : {-distance, 0.0F, distance}) {
                // Eight directions around the text; the middle is left to the text itself.
                if (dx != 0 || dy != 0) g.DrawString(text, x + dx, TEXT_AT + dy, Graphics::ANCHOR_DEFAULT, color);
            }
        }
    }
}

}  // namespace

bool GraphicsFontForm::Init() {
    LibraryFormBase::Init();
    SetSoftLabel("", "");
    return true;
}

void GraphicsFontForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    if (GraphicsFont::taskList_.empty()) return;
    const GraphicsFont::Data& data = *GraphicsFont::taskList_.front();
    const LibraryWindow screen(g);
    g.FillRect(0, 0, screen.ScreenWidth(), screen.ScreenHeight(), Graphics::BLUE);
    g.PushFont(data.FontSize);
    const Guard pop([&] { g.PopFont(); });
    const std::string text = Language::LT(data.Text);
    const int rings = std::min(data.OutlineColors.Length(), 2);
    // From the outside in, since each ring covers the inner part of the one before. The outermost
    // is black and one inside it white, so a single outline is black.
    for (int ring = rings - 1; ring >= 0; ring--) {
        const int color = ring == rings - 1 ? Graphics::BLACK : Graphics::WHITE;
        for (int k = 0; k <= data.WideSize; k++) DrawRing(g, text, static_cast<float>(TEXT_AT + k), ring, color);
    }
    // Comes after the rings, to lie on top of them. Each step shifts the text by one unit and so
    // widens its strokes; a WideSize of 0 draws it once.
    for (int k = 0; k <= data.WideSize; k++) {
        g.DrawString(text, TEXT_AT + k, TEXT_AT, Graphics::ANCHOR_DEFAULT, Graphics::RED);
    }
    // Has to cover the shifted copies as well: a text 50 wide with a WideSize of 2 takes 2 + 50 +
    // 20 + 1 = 73. MakePicture cuts this area out.
    captureRect_ = Rect(TEXT_AT - ROOM, TEXT_AT - ROOM, data.WideSize + g.StringWidth(text) + 2 * ROOM + 1,
                        g.GetFont().GetHeight() + 2 * ROOM);
}

bool GraphicsFontForm::Update() {
    LibraryFormBase::Update();
    auto& tasks = GraphicsFont::taskList_;
    if (tasks.empty()) return Pop();
    // The counter starts anew with each task, which leaves time to draw it before the capture.
    if (++frame_ == CAPTURE_FRAME) {
        host::Files::Delete(GetTempFile());  // of a run that broke off
        EngineUtil::CaptureScreenshot(GetTempFile());
    }
    if (frame_ <= CAPTURE_FRAME) return true;

    const std::optional<Bytes> screenshot = host::Files::Read(GetTempFile());
    // The file may appear some frames after the request, so each update looks again, up to frame
    // 100.
    if (!screenshot && frame_ < LAST_FRAME) return true;
    if (!screenshot) throw IOException("The screenshot " + GetTempFile() + " wasn't written.");
    MakePicture(*tasks.front(), *screenshot);
    // Otherwise the next task could find this file and take it for its own.
    host::Files::Delete(GetTempFile());
    tasks.pop_front();
    frame_ = 0;
    if (!tasks.empty()) return true;
    ui::Dialog dialog(ui::Dialog::DIALOG_INFO, "OK");
    dialog.SetText("グラフィックフォントを作成しました");
    dialog.Show();
    return Pop();
}

void GraphicsFontForm::MakePicture(GraphicsFont::Data& data, const Bytes& screenshot) const {
    const Ref<Image> screen = Image::Load(screenshot);
    screen->Use();
    const int width = screen->Width(), height = screen->Height();
    // In whole percent; the 0.1 lifts a ratio such as 199.95 over the full number before the
    // conversion.
    const int scale = ToInt(app_->GetScaleRatio(false) + 0.1F);
    // Multiplies first, so that the division loses less: 10 units at 150 percent are 15 pixels.
    const auto pixels = [&](int units) { return units * scale / 100; };
    const Rect area(pixels(captureRect_.X), pixels(captureRect_.Y), pixels(captureRect_.Width),
                    pixels(captureRect_.Height));
    Picture picture = CutOutText({width, height, screen->GetPixels(0, 0, width, height)}, area, pixels(5));
    screen->Dispose();
    Smooth(picture);
    picture = Convert(data, std::move(picture));
    // Update drops the task in this case too, so an empty text doesn't hold up the list.
    if (picture.pixels.empty()) {
        Log::Info("The graphics font " + data.File + " shows nothing, and isn't written.");
        return;
    }

    data.image_ = Image::CreateImage(picture.width, picture.height, Image::Format::ARGB32);
    data.image_->SetPixels(0, 0, picture.width, picture.height, picture.pixels);
    const std::string path =
        std::filesystem::absolute(host::Settings::Get("data-sources")) / GraphicsFont::GetFolder() / data.File;
    host::Files::Write(path + ".png.bytes", EngineUtil::EncodeToPNG(*data.image_->GetTexture2D()));
    // Written last, so that if writing the picture throws, no new hash stands beside an old
    // picture.
    host::Files::Write(path + "_hash.txt", StringEx::GetBytes(std::to_string(data.GetHashCode())));
}

}  // namespace sorel::varnu::form
