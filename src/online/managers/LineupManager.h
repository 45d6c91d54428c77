#pragma once

#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "online/managers/LineupData.h"
#include "online/managers/ServerCache.h"

namespace sorel::varnu::system::lineup::ui {

// The lineup: the makers' other games, of which a start recommends one. List and pictures come from the server, its
// cache, or the packaged "lineup.dat"; a game without that archive recommends nothing.
class LineupManager {
public:
    using Entries = std::vector<Ref<LineupData>>;
    static constexpr ServerCache CACHE{"lineup/"};

    static Own<util::JarInflater> OpenArchive();  // null when there is none
    // A store link that tells from which game, and from which of its places, the player came. It has "<0>" for the id.
    static std::string MakeStoreLink(const std::string& place);

    // Its block in the system record: how often each game was shown. From any thread.
    void Load(const std::optional<Bytes>& data);
    Bytes Write() const;

    void Start(int num);  // refreshes the list and draws that many entries, or none; it blocks and never fails
    bool CheckShowableLineup() const { return !showLineups_.empty(); }
    const Entries& GetShowableLineups() const { return showLineups_; }
    const Entries& GetLineups();             // without a request
    void LoadLineupList(const Bytes& data);  // a damaged list changes nothing
    void UnloadImage();

private:
    void LoadStoredList(const util::JarInflater& archive);
    std::vector<int64_t> MakeWeights();
    Entries Draw(int num, const util::JarInflater& archive);
    static void LoadImage(LineupData& entry, const util::JarInflater& archive);

    Entries lineupList_, showLineups_;
    mutable std::mutex mutex_;  // of showCount_: the UI thread may save while Start runs
    Array<int> showCount_;      // by game id
};

}  // namespace sorel::varnu::system::lineup::ui

namespace sorel {
using varnu::system::lineup::ui::LineupManager;
}
