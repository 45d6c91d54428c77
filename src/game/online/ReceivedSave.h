#pragma once

#include <optional>
#include <vector>

#include "game/state/AppData.h"

namespace sorel::game {

// The first bytes of what the support form sends: this mark, a version, the application type and one of the kinds.
struct SaveContainer {
    static constexpr std::string_view MARK = "save";
    static constexpr char VERSION = '0';
    static constexpr int HEADER_SIZE = 7;

    // A slot's kind is its number, and for the automatic save 10 more.
    enum : int { KIND_SCRATCH_PADS = -2, KIND_ALL = -1, KIND_SAVE = 0, KIND_AUTO = 10 };
    static constexpr int SlotOf(int kind) { return kind % KIND_AUTO; }
    static constexpr bool IsAutomatic(int kind) { return kind >= KIND_AUTO; }
};

// Records that have come from a server. There only is one of these when all of them load, so that a wrong download
// can't replace a good save. Making one drops the game that is loaded; any thread may do it.
class ReceivedSave {
public:
    static ReceivedSave FromSupport(const Bytes& file);  // a container, or a game record as it is
    static ReceivedSave FromMigration(const Bytes& blocks);

    void Write() const;  // with the slots' summaries; on the UI thread

private:
    struct Game {
        int slot;
        bool automatic;
        Bytes record;  // empty: so is the slot
        AppData::SlotSummary summary;
    };

    void ReadAllRecords(InputStream& stream);
    void AddSystem(const Bytes& record);
    void AddGame(int slot, bool automatic, Bytes record);

    std::optional<Property> system_;
    std::vector<Game> games_;
    std::vector<std::optional<Bytes>> scratchPads_;
};

}  // namespace sorel::game
