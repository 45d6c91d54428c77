/*
 * Chooses which music and sound effects are heard. Music starts at once, and the last tune asked
 * for is remembered so that it can be resumed. Effects are only noted when they are asked for;
 * PlaySeFinal then plays the latest of them together and clears all requests, so it belongs at the
 * end of a frame.
 */
#include <algorithm>
#include <vector>

#include "game/Main.h"
#include "game/MyConfig.h"
#include "game/ids/Sounds.h"
#include "game/state/AppData.h"
#include "host/threads/Clock.h"
#include "storage/ResourceManager.h"
#include "storage/SoundBase.h"
#include "storage/SoundPlayer.h"

namespace sorel::game {
namespace {

constexpr int SAME_EFFECT_GAP = 150;  // milliseconds
constexpr size_t EFFECTS_PER_FRAME = 2;
constexpr int ISLAND_TUNES[] = {RESSND_BGM_MAIN, RESSND_BGM_MAIN_NIGHT, RESSND_BGM_UKIUKI};

// A sound whose file couldn't be loaded is null, and silent.
Ref<SoundBase> FindSound(const AppData& apdat, int id) {
    return apdat.resSound_ && AppData::CheckLength(apdat.resSound_->sound, id) ? apdat.resSound_->sound[id] : nullptr;
}

bool IsPlaying(const Ref<SoundBase>& sound) { return sound && sound->GetState() == SoundBase::PLAYING; }

// A battle interrupts the island's tunes every few seconds, so they go on where they stopped.
void StopTune(SoundBase& tune, int id) {
    const float time = tune.GetTime();
    tune.Stop();
    if (std::ranges::find(ISLAND_TUNES, id) != std::end(ISLAND_TUNES)) tune.SetTime(time);
}

// The island's welcome leads into their beginning.
void RewindIslandTunes(const AppData& apdat) {
    for (const int id : ISLAND_TUNES) {
        if (const Ref<SoundBase> tune = FindSound(apdat, id)) tune->SetTime(0);
    }
}

}  // namespace

void AppData::PlayBgm(int bgm) {
    if (!MyConfig::SOUND_LOAD_OK) return;
    // Remembered before the tune is looked up, so that ResumeBgm knows it even if it is missing or
    // playing already.
    oldBgmId_ = bgm;
    const Ref<SoundBase> tune = FindSound(*this, bgm);
    if (IsPlaying(tune)) return;
    if (tune) SoundPlayer::GetInstance().DropSilencedMusic(*tune);  // before its place is kept
    for (const int id : BGM) {
        const Ref<SoundBase> other = FindSound(*this, id);
        if (IsPlaying(other)) StopTune(*other, id);
    }
    // Has to follow the loop, in which StopTune sets the island tunes back to where they stopped.
    if (bgm == RESSND_BGM_MAIN_INTORO) RewindIslandTunes(*this);
    if (tune) SoundPlayer::GetInstance().Play(*tune);
}

void AppData::ResumeBgm() {
    const Ref<SoundBase> tune = FindSound(*this, oldBgmId_);
    // A tune that doesn't loop isn't started a second time.
    if (!tune || tune->GetLoop() == SoundPlayer::LOOP_INFINITY) PlayBgm(oldBgmId_);
}

// Stores the turn of the request, where 0 means none. A sound asked for twice in a frame keeps the
// later turn and plays once.
void AppData::PlaySe(int se) { soundEffects_[se].request = ++playSeCount_; }

void AppData::PlaySeFinal() {
    if (!MyConfig::SOUND_LOAD_OK || playSeCount_ == 0) return;
    const int64_t now = host::Clock::SteadyMillis();
    static std::vector<std::pair<int, int>> due;  // turn and sound; keeps its memory
    due.clear();
    for (int id = 0; id < soundEffects_.Length(); id++) {
        SoundEffect& effect = soundEffects_[id];
        const int turn = std::exchange(effect.request, 0);
        // An effect played at 1000 ms is dropped at 1150 and plays again from 1151.
        if (turn != 0 && (!effect.playedAt || now - *effect.playedAt > SAME_EFFECT_GAP)) due.emplace_back(turn, id);
    }
    playSeCount_ = 0;
    std::sort(due.begin(), due.end());
    // Sorted by turn, the end of the list holds the latest requests: of turns 1, 2 and 3, only 2
    // and 3 are heard. The first one's time isn't touched, so it can play in the next frame.
    for (const auto& [turn, id] : std::span(due).last(std::min(due.size(), EFFECTS_PER_FRAME))) {
        soundEffects_[id].playedAt = now;
        if (const Ref<SoundBase> sound = FindSound(*this, id)) SoundPlayer::GetInstance().Play(*sound);
    }
}

void AppData::PlayJingle(int jingle) {
    if (!MyConfig::SOUND_LOAD_OK) return;
    Main::SetJingle(FindSound(*this, jingle), Main::JINGLE_WAIT);
    PlaySe(jingle);
}

}  // namespace sorel::game
