/*
 * Sets the game's saving beside plain writing of the same bytes. The records are saved once and
 * read back through RecordStore, and their contents then go to plain files under the same root
 * folder, so that both sides write to the same place.
 */
#include <fmt/format.h>

#include "PlainFile.h"
#include "game/BusyIsland.h"
#include "game/GameBench.h"
#include "game/RunningGame.h"
#include "host/Files.h"
#include "storage/RecordStore.h"

namespace sorel::game::bench {
namespace {

constexpr int ROUNDS = 21;

std::string PlainFile(int record) { return fmt::format("{}/plain-{}", host::Files::Root(), record); }

const GameBench SAVE_GAME("SaveGame", 2, [] {
    RunningGame game(YearFive());
    game.StepIsland(100);
    const auto save = [&] {
        for (const bool automatic : {true, false}) game.State().SaveGame(automatic);
    };
    // The records must exist before they can be read back below.
    save();
    std::vector<std::pair<std::string, Bytes>> files;
    // The system record stands after each of the two game records, so one write makes four files'
    // worth of writing, the last over the path of the second.
    for (const int record : {GameRecordId(0, true), +RSSYS_SYSSAVE, GameRecordId(0, false), +RSSYS_SYSSAVE}) {
        files.emplace_back(PlainFile(record), RecordStore::ReadRecord(RS_SYSTEM, record));
    }
    const auto write = [&] {
        for (const auto& [path, content] : files) WritePlainly(path, content);
    };
    // Three runs make a round, and the median is the eleventh of 21.
    Comparison result = Compare({save, 3}, {write, 3}, ROUNDS);
    result.remark = fmt::format("records of {} and {} bytes", files[0].second.size(), files[1].second.size());
    return result;
});

// Where the checksum and the scrambling show.
const GameBench LARGE_RECORD("LargeRecord", 2, [] {
    RunningGame game;
    Bytes content(2 << 20);
    for (int i = 0; i < content.Length(); i++) content[i] = static_cast<uint8_t>(i * i >> 5);
    const int record = GameRecordId(0, false);
    Comparison result = Compare({[&] { RecordStore::WriteRecord(RS_SYSTEM, record, content); }},
                                {[&] { WritePlainly(PlainFile(record), content); }}, ROUNDS);
    result.remark = "2 MB";
    return result;
});

}  // namespace
}  // namespace sorel::game::bench
