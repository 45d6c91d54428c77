/*
 * Draws the games to recommend, by weight and with their pictures. Start refreshes the cached
 * list, parses it or else the packaged one into lineupList_, draws from that, and publishes the
 * result in showLineups_ only when the full number was found. The show counts link one start with
 * the next: they travel in the system record and end a game's precedence once it was shown. The
 * mutex guards these counts and not the two lists. Failures in refreshing, parsing or loading a
 * picture are caught where they arise, so the start goes on with what is stored.
 */
#include "online/managers/LineupManager.h"

#include <algorithm>
#include <array>
#include <climits>
#include <numeric>

#include "app/IApplication.h"
#include "base/java/JInteger.h"
#include "base/java/JRandom.h"
#include "base/java/JString.h"
#include "base/java/JSystem.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/Compressor.h"
#include "codec/StreamUtil.h"
#include "core/Swallow.h"
#include "graphics/image/Image.h"
#include "online/client/VarnuBase.h"
#include "storage/JarInflater.h"
#include "text/language/Language.h"

namespace sorel::varnu::system::lineup::ui {
namespace {

using java::lang::JString;

constexpr const char* LIST_FILE = "list.bin";
constexpr const char* MARK_FILE = "update.txt";  // the server's own note of the list's age
// Precedence by sheer weight, not by a rule: against ordinary weights of 100 in all, an entry with
// this bonus loses about one draw in 100,000.
constexpr int FIRST_SHOW_WEIGHT = 10'000'000;
// The highest id, 32766, makes showCount_ 32767 long, which is the largest length a signed 16-bit
// number holds.
constexpr int LAST_GAME_ID = SHRT_MAX - 1;  // the record has a byte for each id, and counts them in 16 bits
constexpr int LANGUAGES = 2;

// A failed read looks like a missing file, so that the callers fall back to the archive.
std::optional<Bytes> ReadCached(const std::string& file) {
    try {
        return LineupManager::CACHE.GetPreferences(file);
    } catch (const std::exception& error) {
        Swallow(error, "The lineup's cache");
        return std::nullopt;
    }
}

void RefreshList(const JarInflater& archive) {
    enum { LIST, MARK };
    try {
        // The packaged mark stands in as long as none is cached; with neither, an empty one is
        // sent.
        Bytes mark = ReadCached(MARK_FILE).value_or(Bytes());
        if (mark.empty()) mark = archive.GetData(MARK_FILE).value_or(Bytes());
        const std::optional<Chunks> reply = VarnuBase::GetInstance().ConnectLineupList(JString::New(mark));
        if (!reply) return;
        // The list goes before its mark. If storing it throws, the old mark stays and the next
        // start asks with that again, whereas a new mark beside an old list would hide that the
        // list is out of date.
        LineupManager::CACHE.PutPreferences(LIST_FILE, (*reply)[LIST]);
        LineupManager::CACHE.PutPreferences(MARK_FILE, (*reply)[MARK]);
    } catch (const std::exception& error) {
        Log::Info("The lineup's list isn't refreshed", error);
    }
}

}  // namespace

Own<JarInflater> LineupManager::OpenArchive() {
    std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, "lineup.dat");
    return data ? MakeOwn<JarInflater>(*std::move(data)) : nullptr;
}

// For package "a.b.puzzle" and place "title" the content is "puzzle_title"; a name without a dot
// is taken whole, since npos + 1 is 0. The inner "=" and "&" are written as %3D and %26 so that
// they stay within the one referrer value.
std::string LineupManager::MakeStoreLink(const std::string& place) {
    const std::string package = IApplication::GetCurrentApp()->GetPackageName();
    return "market://details?id=<0>&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_content%3D" +
           package.substr(package.rfind('.') + 1) + "_" + place + "%26utm_campaign%3Dbanner";
}

void LineupManager::Load(const std::optional<Bytes>& data) {
    if (!data) return;
    ByteArrayInputStream stream(*data);
    // Read into a local array first, so the lock covers just the move and an exception on the way
    // leaves the old counts.
    Array<int> counts(StreamUtil::ReadShort(stream));
    for (int& count : counts) count = StreamUtil::ReadByte(stream);
    const std::lock_guard hold(mutex_);
    showCount_ = std::move(counts);
}

Bytes LineupManager::Write() const {
    ByteArrayOutputStream os;
    const std::lock_guard hold(mutex_);
    StreamUtil::WriteShort(os, showCount_.Length());
    // A count of 200 is stored as 127; its plain byte would come back as -56.
    for (const int count : showCount_) StreamUtil::WriteByte(os, std::min(count, SCHAR_MAX));  // read as signed
    return os.ToByteArray();
}

void LineupManager::Start(int num) {
    try {
        const Own<JarInflater> archive = OpenArchive();
        if (!archive) return;
        RefreshList(*archive);
        LoadStoredList(*archive);
        Entries picked = Draw(num, *archive);
        // All or nothing: with three asked for and two found, the pictures are released,
        // showLineups_ stays as it was and no count goes up.
        if (std::ssize(picked) < num) return UnloadImage();
        showLineups_ = std::move(picked);
        const std::lock_guard hold(mutex_);
        // The index relies on MakeWeights, which ran within Draw and stretched showCount_ over the
        // listed ids.
        for (const Ref<LineupData>& entry : showLineups_) showCount_[entry->gameId_]++;
    } catch (const std::exception& error) {
        Swallow(error, "The lineup");
    }
}

const LineupManager::Entries& LineupManager::GetLineups() {
    try {
        // While the list is empty, each call opens the archive and tries again.
        if (!lineupList_.empty()) return lineupList_;
        if (const Own<JarInflater> archive = OpenArchive()) LoadStoredList(*archive);
    } catch (const std::exception& error) {
        Swallow(error, "The lineup");
    }
    return lineupList_;
}

void LineupManager::LoadStoredList(const JarInflater& archive) {
    std::optional<Bytes> list = ReadCached(LIST_FILE);
    if (!list) list = archive.GetData(LIST_FILE);
    if (list) LoadLineupList(*list);
}

// A line is a game's id, then its entry in Japanese and in the other languages, separated by tabs.
void LineupManager::LoadLineupList(const Bytes& data) {
    try {
        const std::string storeLink = MakeStoreLink("title");
        std::array<Entries, LANGUAGES> byLanguage;
        for (const std::string& line : StringUtil::Split(JString::New(Compressor::Expand(data)), "\n")) {
            const Array<std::string> fields = StringUtil::Split(line, "\t");
            const int gameId = JInteger::ParseInt(fields[0]);
            // The id becomes an index into showCount_, so one out of range has to go before an
            // entry is made.
            if (gameId < 0 || gameId > LAST_GAME_ID) continue;
            // A line with an id and a single entry has two fields, so the loop runs once and fills
            // the first language alone; entries past the second are ignored.
            for (int language = 0; language < std::min(fields.Length() - 1, LANGUAGES); language++) {
                const auto entry = MakeRef<LineupData>();
                entry->Load(gameId, fields[language + 1]);
                // Entries of weight 0 are dropped here, so the list holds what this player can
                // get. The file name contains text from the list and has to pass IsSafeKey before
                // it serves as a cache key.
                if (entry->GetRatio() < 1 || !ServerCache::IsSafeKey(entry->GetFileName())) continue;
                std::string& url = entry->url_;
                // A link without a scheme is taken as a store id and put in place of "<0>"; a full
                // address stays as it is.
                if (url.find("://") == std::string::npos) url = StringUtil::Replace(storeLink, "<0>", url);
                byLanguage[language].push_back(entry);
            }
        }
        const Entries& own = byLanguage.at(Language::Get());
        // The fallback to Japanese is for the list as a whole; single entries missing in the
        // player's language aren't filled in.
        lineupList_ = own.empty() ? byLanguage[Language::JAPANESE] : own;
    } catch (const std::exception& error) {
        Swallow(error, "The lineup's list");
    }
}

// The result runs parallel to lineupList_, index for index, and Draw relies on that.
std::vector<int64_t> LineupManager::MakeWeights() {
    std::vector<int64_t> weights;
    for (const Ref<LineupData>& entry : lineupList_) {
        const int64_t ratio = entry->GetRatio();
        const std::lock_guard hold(mutex_);
        // Grows to reach this id but never shrinks, so counts of games no longer listed are kept.
        showCount_.Resize(std::max(showCount_.Length(), entry->gameId_ + 1));
        const bool comesFirst = showCount_[entry->gameId_] == 0 && entry->priority_ >= 1;
        weights.push_back(ratio + (comesFirst ? FIRST_SHOW_WEIGHT : 0));
    }
    return weights;
}

// By weight, each entry once; one without a picture doesn't count.
LineupManager::Entries LineupManager::Draw(int num, const JarInflater& archive) {
    std::vector<int64_t> weights = MakeWeights();
    JRandom random(JSystem::CurrentTimeMillis());
    Entries picked;
    while (std::ssize(picked) < num) {
        const int64_t sum = std::accumulate(weights.begin(), weights.end(), int64_t{0});
        if (sum < 1) break;
        // With weights 5, 3, 2 and a draw of 6, the first entry takes 5 off, the remaining 1 is
        // below 3, and the second is picked. As the draw is less than the sum, the walk ends
        // inside the list. The sum is capped because NextInt takes an int.
        int64_t rest = random.NextInt(static_cast<int>(std::min<int64_t>(sum, INT_MAX)));
        size_t drawn = 0;
        while (rest >= weights.at(drawn)) rest -= weights[drawn++];
        // A weight of 0 is always walked past, so the entry can't come twice. It is cleared even
        // if the picture then fails, which is what brings the sum to 0 and ends the loop when too
        // few have one.
        weights[drawn] = 0;
        LoadImage(*lineupList_[drawn], archive);
        if (lineupList_[drawn]->image_) picked.push_back(lineupList_[drawn]);
    }
    return picked;
}

// A file is cached only once it has proved to be a picture, since a cached one is never asked for again.
void LineupManager::LoadImage(LineupData& entry, const JarInflater& archive) {
    try {
        if (entry.LoadStoredImage(archive)) return;
        const Chunks reply = VarnuBase::GetInstance().ConnectLineupImage(entry.GetFileName());
        if (reply.empty()) return;
        entry.image_ = ServerCache::LoadPicture(reply[0]);
        CACHE.PutPreferences(entry.GetFileName(), reply[0]);
    } catch (const std::exception& error) {
        Log::Info("The lineup has no picture " + entry.GetFileName(), error);
    }
}

void LineupManager::UnloadImage() {
    // Goes through the whole list, since a draw that fell short has loaded pictures of entries
    // that were not published.
    for (const Ref<LineupData>& entry : lineupList_) entry->UnloadImage();
}

}  // namespace sorel::varnu::system::lineup::ui
