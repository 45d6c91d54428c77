#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace sorel::varnu::util {

// Shares a text, an address and perhaps a screenshot through the device's share sheet. For the UI thread.
class SNSShareUtil {
public:
    using OnCaptureCompleted = std::function<void()>;  // called before the sheet opens

    static void ShareText(const std::string& text, const std::string& url);  // translates the text
    static void ShareScreenshot2(const std::string& text, const std::string& url, const OnCaptureCompleted& method);
    // Retired: shares nothing, and only calls back.
    static void ShareScreenshot(const std::string& text, const std::string& url, const OnCaptureCompleted& method);
    // With an image the sheet opens once its file exists.
    static void Share(const std::string& text, const std::string& url, const std::optional<std::string>& imagePath);

    static std::vector<std::string> GetCaptureTables();
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::SNSShareUtil;
}
