#pragma once

#include <algorithm>
#include <bitset>
#include <utility>
#include <vector>

namespace sorel::host {

// Keys or buttons between two frames. Each changes at most once a frame; what it did besides waits for the next ones.
template <size_t N>
class Switches {
public:
    void Change(int index, bool down) {
        if (index < 0 || index >= static_cast<int>(N)) return;
        const auto same = [&](const auto& change) { return change.first == index; };
        if (std::count_if(waiting_.begin(), waiting_.end(), same) < MAX_WAITING) {
            waiting_.emplace_back(index, down);
            return;
        }
        // Faster than frames can show: the last change is taken back instead.
        const auto last = std::find_if(waiting_.rbegin(), waiting_.rend(), same);
        if (last->second != down) waiting_.erase(std::next(last).base());
    }

    void ReleaseAll() {
        waiting_.clear();
        for (size_t i = 0; i < N; i++) {
            if (held_[i]) waiting_.emplace_back(static_cast<int>(i), false);
        }
    }

    void Latch(std::bitset<N>& held, std::bitset<N>& down, std::bitset<N>& up) {
        std::bitset<N> changed;
        std::erase_if(waiting_, [&](const auto& change) {
            const auto index = static_cast<size_t>(change.first);
            if (changed[index]) return false;
            changed[index] = held_[index] != change.second;
            held_[index] = change.second;
            return true;
        });
        held = held_;
        down = changed & held_;
        up = changed & ~held_;
    }

private:
    static constexpr int MAX_WAITING = 4;

    std::bitset<N> held_;
    std::vector<std::pair<int, bool>> waiting_;
};

}  // namespace sorel::host
