// The island's music follows the clock: at dawn and at nightfall one tune fades out and the other in.
#include "base/math/Graph.h"
#include "game/MyConfig.h"
#include "game/ids/Events.h"
#include "game/ids/Sounds.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/events/FixEvent.h"
#include "storage/SoundBase.h"
#include "storage/SoundPlayer.h"

namespace sorel::game {

namespace {

// The steps go round in this order and are kept in bgmStep_.
enum { STEADY, FADING_OUT, FADING_IN };

constexpr int FADE_OUT_FRAMES = 50, FADE_IN_FRAMES = 100;

int GetFullVolume(const AppData& apdat, int setting) { return apdat.sysSave_->ints[setting] * VOLUME_PER_LEVEL; }

// An opening tune that is missing, or was stopped by a scene, doesn't keep the music away.
bool IsIntroPlaying(const AppData& apdat) {
    const Ref<SoundBase>& intro = apdat.resSound_->sound[RESSND_BGM_MAIN_INTORO];
    return intro && intro->GetState() == SoundBase::PLAYING;
}

void BeginStep(GameForm& form, int step) {
    // No volume is -1, so the first one that Fade works out counts as new.
    form.bgmStep_ = step;
    form.bgmFadeFrame_ = 0;
    form.fadeVolume_ = -1;
}

// In whole levels of the settings.
void Fade(GameForm& form, int length) {
    const int full = GetFullVolume(*form.apdat_, SYSSAVEI_BGM_LEVEL);
    const bool out = form.bgmStep_ == FADING_OUT;
    const int eased = Graph::Easing(out ? full : 0, out ? 0 : full, length, form.bgmFadeFrame_, 100);
    // Rounded down to a full level: with 10 per level, 37 becomes 30. The player is then called
    // once per level instead of in each frame.
    const int volume = eased - eased % VOLUME_PER_LEVEL;
    // Full volume is skipped, since the fading out starts from it and FadeIn sets it itself at the
    // end.
    if (volume == full || volume == form.fadeVolume_) return;
    SoundPlayer::GetInstance().SetVolume(SoundPlayer::TYPE_BGM, volume);
    form.fadeVolume_ = volume;
}

void WatchTimeOfDay(GameForm& form, int zone) {
    const bool night = zone == TIME_ZONE_NIGHT;
    // The other times of day change nothing. The old zone is replaced when the fading in ends, and
    // until then this isn't called, so one nightfall starts one change.
    if (zone == form.bgmOldTimeZone_ || !(night || zone == TIME_ZONE_EARLY_MORNING)) return;
    form.apdat_->PlaySe(night ? RESSND_SE_NIGHT : RESSND_SE_MORNING);
    form.apdat_->eventList_[night ? EV_FITST_NIGHT : EV_FIRST_MONING].ExeEvent();
    BeginStep(form, FADING_OUT);
}

void FadeOut(GameForm& form, int zone) {
    if (++form.bgmFadeFrame_ < FADE_OUT_FRAMES) return Fade(form, FADE_OUT_FRAMES);
    // The tune is chosen when silence is reached, by the time of day at that moment.
    form.bgmIndex_ = zone == TIME_ZONE_NIGHT ? RESSND_BGM_MAIN_NIGHT : RESSND_BGM_MAIN;
    BeginStep(form, FADING_IN);
}

void FadeIn(GameForm& form, int zone) {
    // Frames 1 to 99 fade, and the hundredth ends the change.
    if (++form.bgmFadeFrame_ < FADE_IN_FRAMES) return Fade(form, FADE_IN_FRAMES);
    form.bgmOldTimeZone_ = zone;
    BeginStep(form, STEADY);
    SoundPlayer& ports = SoundPlayer::GetInstance();
    ports.SetVolume(SoundPlayer::TYPE_BGM, GetFullVolume(*form.apdat_, SYSSAVEI_BGM_LEVEL));
    ports.SetVolume(SoundPlayer::TYPE_SE, GetFullVolume(*form.apdat_, SYSSAVEI_SE_LEVEL));
}

}  // namespace

void GameForm::PlayBGM() {
    // Once the opening tune is over, bgmIntro_ stays set and the tune isn't asked about again.
    if (!MyConfig::SOUND_LOAD_OK || (!bgmIntro_ && IsIntroPlaying(*apdat_))) return;
    bgmIntro_ = true;
    const int zone = apdat_->GetTimeZone();
    if (bgmStep_ == STEADY) {
        WatchTimeOfDay(*this, zone);
    } else if (bgmStep_ == FADING_OUT) {
        FadeOut(*this, zone);
    } else {
        FadeIn(*this, zone);
    }
    // The sailing tune takes precedence, while the steps above go on underneath and keep bgmIndex_
    // up to date.
    apdat_->PlayBgm(resSailingBack_ ? RESSND_BGM_UKIUKI : bgmIndex_);
}

}  // namespace sorel::game
