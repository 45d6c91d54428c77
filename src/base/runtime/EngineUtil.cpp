/*
 * Compares the host's version with a requested one and wraps the host's screenshot and texture
 * calls. Version answers are kept in a map shared by all threads, while the texture methods keep
 * nothing.
 */
#include "base/runtime/EngineUtil.h"

#include <map>
#include <mutex>

#include "base/java/JInteger.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "host/Device.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"

namespace sorel::varnu::util {
namespace {

// The components of "2021.3.45f1" are 2021, 3 and 45.
std::vector<int> Components(std::string_view version) {
    std::vector<int> components;
    const size_t end = std::min(version.find_first_not_of("0123456789."), version.size());
    // With "<=" the body also runs for an empty last component, so "" and "2021." hand ParseInt an
    // empty text instead of passing as shorter versions.
    for (size_t begin = 0; begin <= end;) {
        const size_t dot = std::min(version.substr(0, end).find('.', begin), end);
        components.push_back(JInteger::ParseInt(std::string(version.substr(begin, dot - begin))));
        begin = dot + 1;
    }
    return components;
}

bool IsAtLeast(const std::string& version) {
    const size_t begin = std::min(version.find_first_not_of(" \t\r\n"), version.size());
    const std::vector<int> own = Components(host::device::ENGINE_VERSION);
    const std::vector<int> asked = Components(std::string_view(version).substr(begin));
    // Against a host of 2021.3.45, "2021.4" fails because 3 < 4, while "2021" passes because no
    // shared component differs.
    for (size_t i = 0; i < std::min(own.size(), asked.size()); i++) {
        if (own[i] != asked[i]) return own[i] > asked[i];
    }
    return true;
}

}  // namespace

bool EngineUtil::CheckEngineVersion(const std::string& version) {
    static std::mutex mutex;
    static std::map<std::string, bool> answers;
    {
        const std::lock_guard lock(mutex);
        const auto answer = answers.find(version);
        if (answer != answers.end()) return answer->second;
    }
    // Computed outside the lock: two threads may both do it, but they store the same answer. A
    // malformed version throws here and leaves no entry.
    const bool answer = IsAtLeast(version);
    const std::lock_guard lock(mutex);
    return answers[version] = answer;
}

void EngineUtil::CaptureScreenshot(const std::string& file) {
    Log::Info("CaptureScreenshot:" + file);
    host::Screen::GetInstance().SaveScreenshot(file);
}

Bytes EngineUtil::EncodeToPNG(const host::Texture2D& texture) { return texture.EncodePng(); }

bool EngineUtil::LoadImage(host::Texture2D& texture, const Bytes& data) {
    try {
        const Ref<host::Texture2D> picture = host::Texture2D::Decode(data, texture.GetFormat());
        // Decoding comes first, so a FormatException leaves the texture as it was. The resize must
        // precede the copy, which writes as many pixels as the picture has.
        texture.Resize(picture->Width(), picture->Height());
        std::copy(picture->Pixels().begin(), picture->Pixels().end(), texture.Pixels().begin());
        texture.Apply();
        return true;
    } catch (const FormatException&) {
        return false;
    }
}

bool EngineUtil::Resize(host::Texture2D& texture, int width, int height) {
    texture.Resize(width, height);
    return true;
}

}  // namespace sorel::varnu::util
