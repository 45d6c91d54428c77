#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "core/Ref.h"
#include "game/state/PackedGame.h"

namespace sorel::game {

// Saves the game in play when the player doesn't: by the island's clock, when the window loses the focus, and when the
// program is told to end. A moment is whole while no window above the island has anything left to give: a tamed
// monster, a trip's pay and the words of a talk are in no record while they are shown. The last whole moment is kept in
// memory, and saved in place of one that isn't.
class Safekeeping {
public:
    static Safekeeping& GetInstance();

    void Watch();  // before each update of the top form
    bool IsWhole() const;
    void NoteSave() { kept_.reset(), playedSinceSave_ = 0; }  // what is kept has become older than the save

    void Save();           // this moment, or else the last whole one. Never an older one than that of the last save
    void SaveByClock();    // this moment. The first failure is told, and the next hour tries again
    void SaveCarryOver();  // in the same way
    void SaveUnfocused();  // unless that was done just before
    bool HasFailed() const { return hasFailed_; }

private:
    template <class Write>
    void Try(Write write);

    std::optional<PackedGame> kept_;
    // When it was packed:
    Weak<varnu::form::FormBase> top_;
    std::array<int, 4> marks_{};
    int64_t packedAt_ = 0;     // milliseconds of the steady clock
    bool isActing_ = false;    // the select key was pressed for this update
    int playedSinceSave_ = 0;  // updates
    bool hasFailed_ = false;
    bool carryOverIsDue_ = false;
};

}  // namespace sorel::game
