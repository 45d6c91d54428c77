/*
 * Turns the text of one recommended game into its fields, weighs it for the draw and gets its
 * picture without a request. An entry that was never loaded has no explanation and so weighs 0. A
 * picture is looked for in the packaged archive, then in the server cache, and stays in image_
 * until it is disposed on the UI thread.
 */
#include "online/managers/LineupData.h"

#include <algorithm>
#include <utility>

#include "base/java/JInteger.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "core/Swallow.h"
#include "graphics/image/Image.h"
#include "host/threads/UiThread.h"
#include "online/client/VarnuBase.h"
#include "online/managers/LineupManager.h"
#include "storage/JarInflater.h"

namespace sorel::varnu::system::lineup::ui {
namespace {

enum { PRODUCT, WEIGHT };
constexpr int DEFAULT_WEIGHT = -1;

bool IsOnOffer(int gameId) {
    return std::ranges::any_of(VarnuBase::GetInstance().GetAppList(true, true),
                               [&](const GameAppli& appli) { return appli.Pid == gameId; });
}

}  // namespace

void LineupData::Load(int gameId, const std::string& src) {
    enum { EXPLAIN, URL, SUFFIX, PRIORITY, WEIGHTS };
    const Array<std::string> fields = StringUtil::Split(src, "@");
    gameId_ = gameId;
    explain_ = fields[EXPLAIN];
    url_ = fields[URL];
    file_ = fields[SUFFIX];
    priority_ = JInteger::ParseInt(fields[PRIORITY]);
    const Array<std::string> pairs = StringUtil::Split(fields[WEIGHTS], "&");
    ratio_.Resize(pairs.Length());
    for (int i = 0; i < pairs.Length(); i++) ratio_[i] = StringUtil::SplitIntegers(pairs[i], ",");
}

// With "0,5&12,-1&13,0" product 12 gets 5, as -1 refers it to the first pair, product 13 gets 0
// and any other product 5. A first pair of -1 counts as 0.
int LineupData::GetRatio() const {
    if (explain_.empty() || url_.empty() || gameId_ == Config::PID || !IsOnOffer(gameId_)) return 0;
    for (int i = 1; i < ratio_.Length(); i++) {
        if (ratio_[i][PRODUCT] == Config::PID && ratio_[i][WEIGHT] != DEFAULT_WEIGHT) return ratio_[i][WEIGHT];
    }
    return std::max(ratio_[0][WEIGHT], 0);
}

bool LineupData::LoadImage() {
    if (image_) return true;
    try {
        // Without the archive the cache isn't asked either.
        if (const Own<JarInflater> archive = LineupManager::OpenArchive()) LoadStoredImage(*archive);
    } catch (const std::exception& error) {
        Swallow(error, "The lineup's picture");
    }
    return image_ != nullptr;
}

// False when neither the archive nor the cache has the file.
bool LineupData::LoadStoredImage(const JarInflater& archive) {
    const std::optional<Bytes> picture = archive.GetData(GetFileName());
    image_ = picture ? ServerCache::LoadPicture(*picture) : LineupManager::CACHE.LoadCachedPicture(GetFileName());
    return image_ != nullptr;
}

void LineupData::UnloadImage() {
    // Emptied in the same step that disposes the picture, image_ keeps no disposed one, and a
    // later LoadImage loads it anew.
    if (image_) UiThread::Run([this] { std::exchange(image_, nullptr)->Dispose(); }, true);
}

}  // namespace sorel::varnu::system::lineup::ui
