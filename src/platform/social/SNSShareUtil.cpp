/*
 * Opens the device's share sheet with a text, an address and, if asked, a picture of the current
 * surface. A screenshot goes from the form manager's capture to a callback, which passes the path
 * of the first file to Share; that waits on the host loop until the file is there and then calls
 * the plugin. Texts are translated on entry to the public methods, except in Share, which takes
 * them as they are.
 */
#include "platform/social/SNSShareUtil.h"

#include <fmt/format.h>

#include "app/canvas/Canvas.h"
#include "app/form/FormManagerBase.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "base/java/JThread.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "host/Files.h"
#include "host/Loop.h"
#include "host/services/SharedStorage.h"
#include "host/threads/UiThread.h"
#include "platform/bridge/VarnuPlugin.h"
#include "text/language/Language.h"

namespace sorel::varnu::util {
namespace {

constexpr int RETIRED_MILLIS = 2000;

std::string ToShareText(const std::string& text) { return StringUtil::Replace(Language::LT(text), "<br>", "\n"); }

// Outside a draw no surface is the current one.
Ref<SurfaceBase> CurrentView() {
    // The list must hold at least one surface, as the first is the fallback.
    Vector<Ref<SurfaceBase>>& surfaces = Canvas::GetInstance().GetSurfaceManager()->GetSurfaceList();
    for (const Ref<SurfaceBase>& surface : surfaces) {
        if (SurfaceManagerBase::CurrentSurface() == surface.Get()) return surface;
    }
    return surfaces.ElementAt(0);
}

}  // namespace

void SNSShareUtil::ShareText(const std::string& text, const std::string& url) {
    Share(ToShareText(text), url, std::nullopt);
}

void SNSShareUtil::Share(const std::string& text, const std::string& url, const std::optional<std::string>& imagePath) {
    if (!imagePath) return VarnuPlugin::ShowShareChooser(text, url, {});
    // The routine outlives this call, so it copies its arguments. True asks for another step: the
    // step that finds the file only notes it, and the sheet opens on the following one.
    host::Loop::GetInstance().StartRoutine([=, found = false]() mutable {
        if (!found) {
            found = host::Files::Exists(*imagePath);
            return true;
        }
        VarnuPlugin::ShowShareChooser(text, url, *imagePath);
        return false;
    });
}

void SNSShareUtil::ShareScreenshot2(const std::string& text, const std::string& url, const OnCaptureCompleted& method) {
    // The text is translated before the capture starts, so a language change meanwhile has no
    // effect on it. The callback runs even when the capture gave no file; only the sharing is
    // skipped then.
    const auto share = [text = ToShareText(text), url, method](const std::vector<std::string>& files) {
        if (method) method();
        if (files.empty()) return;
        const std::string path = host::SharedStorage::PathOf(files[0]);
        Log::Println("[SNSShareUtil.ShareScreenshot] textureUrl = " + path);
        Share(text, url, path);
    };
    VarnuPlugin::DeleteTmpCaptureDirectory();
    FormManagerBase::GetInstance()->Capture(CurrentView(), GetCaptureTables(), share, false, true);
}

void SNSShareUtil::ShareScreenshot(const std::string&, const std::string&, const OnCaptureCompleted& method) {
    Log::Info("ストレージにアクセス出来ないのでこの機能は廃止中");
    // The wait has its own thread so that the caller isn't held up for 2000 ms; the callback goes
    // back to the UI thread.
    JThread([method] {
        JThread::Sleep(RETIRED_MILLIS);
        if (method) UiThread::Run(method, true);
    }).Start();
}

std::vector<std::string> SNSShareUtil::GetCaptureTables() {
    Canvas& canvas = Canvas::GetInstance();
    // One entry, so one capture: a canvas of 1080 by 1920 gives "1080:1920,_share_screenshot".
    return {fmt::format("{}:{},_share_screenshot", canvas.GetWidth(), canvas.GetHeight())};
}

}  // namespace sorel::varnu::util
