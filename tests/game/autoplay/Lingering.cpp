/*
 * Turns things that ought to be temporary into lines of text and fails when one line stays the
 * same for more than three months of the game. The text is the identity: a thing that moves or
 * changes its state gets a new line, and its count begins anew. Look() carries the month of first
 * sight from one look to the next.
 */
#include "game/autoplay/Lingering.h"

#include "game/autoplay/Sight.h"
#include "game/autoplay/Watchdog.h"
#include "game/island/people/Human.h"
#include "game/island/people/Vehicle.h"

namespace sorel::game::play {
namespace {

constexpr float MONTHS_BETWEEN_LOOKS = 0.037F;  // in step with nothing that goes round
constexpr float MOST_MONTHS = 3;

// What goes into a text decides what counts as progress, so a value that changes while its owner
// is stuck would hide the standstill.
std::vector<std::string> ListWhatShouldPass() {
    std::vector<std::string> things;
    const auto add = [&]<class... Values>(fmt::format_string<Values...> text, Values&&... values) {
        things.push_back(fmt::format(text, std::forward<Values>(values)...));
    };
    for (const Ref<Human>& guest : World().humans_[HUMAN_GUEST]) {
        add("guest {} at {},{} in state {}", guest->id_, guest->drawX_, guest->drawY_, guest->state_);
    }
    for (const int list : {HUMAN_RESIDENT, HUMAN_ENEMY}) {
        for (const Ref<Human>& worker : World().humans_[list]) {
            // Abroad the party may train in one area for months. The watchdog times each of its trips.
            const bool travels = worker->IsPartyMonster() || (worker == Me().human_ && Me().IsCharSearchMap());
            if (!worker->GetHouseChip() || travels) continue;
            add("worker {} at {},{} in state {} with stamina {}", worker->id_, worker->drawX_, worker->drawY_,
                worker->state_, worker->moveHP_);
        }
    }
    // The address tells apart two vehicles that stand on the same spot in the same state.
    for (int i = 0; i < Me().tourVehicle_.Size(); i++) {
        const Vehicle& vehicle = *Me().tourVehicle_[i];
        add("vehicle {} at {},{} in state {}", static_cast<const void*>(&vehicle), vehicle.mapX_, vehicle.mapY_,
            vehicle.state_);
    }
    for (const Ref<MapChip>& site : Home().buildPos_) {
        add("the site at {},{}, built for {}", site->GetAX(), site->GetAY(), site->building_->buildTime_);
    }

    if (Me().heliState_ != Player::HELI_STATE_NONE) add("the helicopter in state {}", Me().heliState_);
    // These two texts don't say which event it is. A queue that is found filled at each look for
    // three months fails even if its events change.
    if (!Me().delayEventStock_.IsEmpty()) add("a queued event");
    if (!Me().trophyEvent_.IsEmpty()) add("a trophy's announcement");
    return things;
}

}  // namespace

void Lingering::Look() {
    const float now = Months();
    // The distance counts in both directions, because another game may be loaded whose month is
    // earlier.
    if (std::abs(now - lastLook_) < MONTHS_BETWEEN_LOOKS) return;
    lastLook_ = now;
    std::map<std::string, float> since;
    for (const std::string& thing : ListWhatShouldPass()) {
        // A text seen at the last look keeps its month, a new one starts now. A guest unchanged
        // since month 2.0 fails at the first look after 5.0.
        const float month = since[thing] = since_.contains(thing) ? since_[thing] : now;
        if (now - month > MOST_MONTHS) throw Failure(fmt::format("Standstill since month {:.1f}: {}.", month, thing));
    }
    // What wasn't listed this time is forgotten, so if it comes back its count starts afresh.
    since_ = std::move(since);
}

}  // namespace sorel::game::play
