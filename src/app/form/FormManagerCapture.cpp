#include <fmt/format.h>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/FormManagerBase.h"
#include "app/touch/SurfaceBase.h"
#include "base/java/JInteger.h"
#include "base/java/JThread.h"
#include "base/runtime/Config.h"
#include "base/runtime/EngineUtil.h"
#include "base/util/StringUtil.h"
#include "base/value/Size.h"
#include "core/Guard.h"
#include "core/Swallow.h"
#include "graphics/Graphics.h"
#include "graphics/image/Image.h"
#include "host/Files.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::form {
namespace {

using host::Files;

constexpr int SETTLE_FRAMES = 10;  // between two steps, for the picture to take its new shape
constexpr int POLL_MILLIS = 10;
constexpr int FILE_MILLIS = 10000;
constexpr int SMALLEST_SHOT = 100;  // a smaller one is of a screen that wasn't ready
constexpr int TRIES = 3;

struct Entry {
    Size size;  // a width of 0: the view's own
    std::string suffix;
};

Entry ReadEntry(const std::string& text) {
    const Array<std::string> parts = StringUtil::Split(text, ",");
    Entry entry;
    if (parts.Length() > 1) entry.suffix = parts[1];
    if (!parts.empty() && !parts[0].empty()) {
        const Array<std::string> sides = StringUtil::Split(parts[0], ":");
        entry.size = {JInteger::ParseInt(sides[0]), JInteger::ParseInt(sides[1])};
    }
    return entry;
}

// The sizes that the stores ask for.
std::vector<std::string> DefaultTable() {
    const host::Screen& screen = host::Screen::GetInstance();
    if (screen.Width() == 1280 && screen.Height() == 720) return {"1280:720,_1280_720_switch"};
    if (screen.Width() == 1920 && screen.Height() == 1080) return {"1920:1080,_1920_1080_androidLand"};
    if (Config::LANDSCAPE_GAME) return {"2796:1290,_i67", "2732:2048,_iPro"};
    return {"1290:2796,_i67", "2048:2732,_iPro"};
}

// Cut at the bottom, or filled up with black there.
void FitToSize(Ref<Image>& image, const Size& size) {
    const int width = image->Width();
    const int height = ToInt(static_cast<float>(width) * size.Height / size.Width + 0.1F);
    if (height > image->Height()) {
        const Ref<Image> shot =
            std::exchange(image, Image::CreateImage(width, height, Image::Format::ARGB32, Image::Filter::Trilinear));
        image->Clear(Graphics::BLACK);
        image->SetARGBPixels(0, 0, width, shot->Height(), shot->GetARGBPixels(0, 0, width, shot->Height()));
        shot->Dispose();
    }
    image->Resize(size.Width, size.Height, 0, 0, width, height);
}

void FitToView(Image& image, const SurfaceBase& view) {
    const float scale = IApplication::GetCurrentApp()->GetScaleRatio(false);
    image.Resize(ToInt(static_cast<float>(view.GetWidth() * 100) / scale + 0.1F),
                 ToInt(static_cast<float>(view.GetHeight() * 100) / scale - 1 + 0.1F), view.GetX(), view.GetY(),
                 view.GetWidth(), view.GetHeight() - 1);
}

void WaitForFile(const std::string& file) {
    for (int waited = 0; !Files::Exists(file); waited += POLL_MILLIS) {
        if (waited >= FILE_MILLIS) throw IOException("The screenshot " + file + " wasn't written.");
        JThread::Sleep(POLL_MILLIS);
    }
}

}  // namespace

// One capture: begun and ended on the UI thread, with a worker in between that does the waiting.
class FormManagerBase::CaptureRun {
public:
    CaptureRun(FormManagerBase& manager, Ref<SurfaceBase> view, bool saveToTmpDirectory, bool fullscreen)
        : manager_(manager), view_(std::move(view)), saveToTmpDirectory_(saveToTmpDirectory) {
        if (!wasPaused_) manager_.SetPause(true);
        if (fullscreen) Canvas::GetInstance().Fullscreen(true);
        manager_.capturing_ = true;
    }

    void Run(const std::vector<std::string>& table, const OnCaptureCompleted& completed) {
        try {
            for (const std::string& entry : table) Take(ReadEntry(entry));
            if (completed) UiThread::Run([&] { completed(files_); }, true);
        } catch (const std::exception& e) {
            Swallow(e, "Screenshots");
            UiThread::Run([text = Describe(e)] { VarnuPlugin::ShowToast(text, 0); }, false);
        }
        UiThread::Run([this] { End(); }, true);
    }

private:
    void Take(const Entry& entry) {
        for (int attempt = 0; attempt < TRIES; attempt++) {
            Step([&] {
                if (entry.size.Width != 0) Canvas::GetInstance().SetAspectRatio(entry.size.Width, entry.size.Height);
            });
            std::string file;
            Step([&] {
                file = fmt::format("{}/temporary_screenshot{}.png", Files::DataPath(), manager_.captureCount_++);
                if (Files::Exists(file)) Files::Delete(file);  // left by a run that was cut short
                EngineUtil::CaptureScreenshot(file);
            });
            WaitForFile(file);
            const bool stored = UiThread::Run([&] { return Store(file, entry); }, true);
            stopFrame_ = IApplication::TotalFrames();
            if (stored) return;
        }
        throw IOException("The screen is too small for a screenshot.");
    }

    void Step(const std::function<void()>& step) {
        while (IApplication::TotalFrames() - stopFrame_ < SETTLE_FRAMES) JThread::Sleep(POLL_MILLIS);
        UiThread::Run(step, true);
        stopFrame_ = IApplication::TotalFrames();
    }

    // False asks for another shot.
    bool Store(const std::string& file, const Entry& entry) {
        const Bytes shot = Files::Read(file).value_or(Bytes());
        Files::Delete(file);
        Ref<Image> image = Image::Load(shot, Image::Format::ARGB32, Image::Filter::Trilinear);
        const Guard release([&] { image->Dispose(); });
        if (image->Width() < SMALLEST_SHOT && image->Height() < SMALLEST_SHOT) return false;
        try {
            entry.size.Width != 0 ? FitToSize(image, entry.size) : FitToView(*image, *view_);
            Save(fmt::format("{{date}}_rq{:03}{}.png", Config::PID, entry.suffix),
                 EngineUtil::EncodeToPNG(*image->GetTexture2D()));
        } catch (const std::exception& e) {
            Swallow(e, "A screenshot is given up");
        }
        return true;
    }

    void Save(const std::string& name, const Bytes& png) {
        std::optional<std::string> saved;
        saveToTmpDirectory_ ? VarnuPlugin::SaveToTmpCaptureDirectory(name, png, saved)
                            : VarnuPlugin::SaveToSd(name, png, saved);
        if (saved) files_.push_back(*saved);
    }

    void End() {
        manager_.capturing_ = false;
        manager_.SetPause(wasPaused_);
        Canvas::GetInstance().Fullscreen(wasFullscreen_);
        Config::ADMOB_ENABLE = hadAdverts_;
    }

    FormManagerBase& manager_;
    const Ref<SurfaceBase> view_;
    const bool saveToTmpDirectory_;
    const bool wasPaused_ = manager_.IsPause();
    const bool wasFullscreen_ = Canvas::GetInstance().IsFullscreen();
    const bool hadAdverts_ = Config::ADMOB_ENABLE;
    int stopFrame_ = IApplication::TotalFrames();
    std::vector<std::string> files_;
};

void FormManagerBase::Capture(const Ref<SurfaceBase>& view, const CaptureTable& table,
                              const OnCaptureCompleted& completed, bool saveToTmpDirectory, bool fullscreen) {
    const auto answered = [=, this](bool permitted) {
        if (permitted) Capture2(view, table, completed, saveToTmpDirectory, fullscreen);
        return true;
    };
    IApplication::GetCurrentApp()->RequestPermission(IApplication::Permissions::WRITE_EXTERNAL_STORAGE, std::nullopt,
                                                     false, answered);
}

void FormManagerBase::Capture2(const Ref<SurfaceBase>& view, const CaptureTable& table,
                               const OnCaptureCompleted& completed, bool saveToTmpDirectory, bool fullscreen) {
    // A second capture would remember the pause of the first, and leave the game standing.
    if (capturing_) return;
    const std::vector<std::string> entries = table ? *table : DefaultTable();
    const auto run = MakeRef<CaptureRun>(*this, view, saveToTmpDirectory, fullscreen);
    JThread([=] { run->Run(entries, completed); }).Start();
}

}  // namespace sorel::varnu::form
