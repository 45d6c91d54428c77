#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "codec/InputStream.h"
#include "codec/OutputStream.h"

namespace sorel::game {

// The cursor of a running FixEvent. It waits in Player::delayEventStock_ and is saved with the player, so that a half
// shown event goes on after a load.
class DelayEvent {
public:
    static constexpr int NO_SPEAKER = -99;  // each talk has its own

    explicit DelayEvent(int eventID = 0, int charType = NO_SPEAKER, int charIndex = 0, const std::string& repPara = {})
        : eventID_(eventID), charType_(charType), charIndex_(charIndex), repParam_(repPara) {}

    bool IsEnd() const { return active_ == 1; }
    void End() { active_ = 1; }
    std::string GetRep() const { return repParam_.value_or(""); }

    void Save(OutputStream& os) const;
    void Load(InputStream& stream);

    int eventID_;
    int exeLine_ = 0;     // the next line of the move script
    int8_t active_ = 0;   // 1 once the script has ended
    int delayFrame_ = 0;  // island steps still to wait
    int charType_;        // who speaks in every talk of the event
    int charIndex_;
    std::optional<std::string> repParam_;  // fills "<0>", "<1>" …
};

}  // namespace sorel::game
