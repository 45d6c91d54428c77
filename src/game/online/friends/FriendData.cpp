/*
 * Keeps the player's nickname, counts the play time and chooses which friend form comes next.
 * UpdatePlayTime turns the clock into seconds and full minutes in the record, then pushes a bonus
 * form if one is due. The friends' minutes it compares are added elsewhere, by RefreshFriendList.
 */
#include "game/online/friends/FriendData.h"

#include "base/java/JSystem.h"
#include "base/java/URLEncoder.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "game/AppPlugin.h"
#include "game/online/VarnuText.h"
#include "game/online/friends/FriendForm.h"
#include "game/screens/shell/FormManager.h"
#include "host/Settings.h"
#include "online/client/VarnuBase.h"

namespace sorel::game {

FriendData::FriendData() {
    // Gives the record its slots; reading the nickname before that would find no string to read.
    ResetBlock();
    SetMailTexts("フレンド申請 ソレル", "ソレルfor Androidで\nフレンド申請したよ!\n承認してね。",
                 "ソレルfor Androidをインストールして\nフレンドで\nID：「<0>」\nを探してね。\n\nDLはこっちだよ\n");
}

void FriendData::SetMailTexts(const std::string& subject, const std::string& application,
                              const std::string& invitation) {
    INTRODUCTION_SUBJECT = INTRODUCTION_APPLY_SUBJECT = VarnuText::LT(subject);
    INTRODUCTION_APPLY_TEXT = VarnuText::LT(application);
    // The "<0>" in the invitation stays as it is and is replaced by the player's id when the mail
    // is sent.
    INTRODUCTION_TEXT = fmt::format("{}{}friend/?gm={}&dl=store", VarnuText::LT(invitation),
                                    host::Settings::Get("community-site"), Config::PID);
}

std::string FriendData::GetFriendName() const {
    // A worker may ask while the record belongs to the UI thread, so the text is read there and
    // handed back.
    return UiThread::Run([&] { return friSave_.strs[FRISAVES_FRIEND_NAME].Get(); }, true);
}

std::string FriendData::GetFriendID() { return VarnuBase::GetInstance().GetFriendId(); }

bool FriendData::IsEffectiveRegistName(const std::string& name, int max) {
    if (text::Trim(name).empty() || (max != NOT_GIVEN && text::Length(name) > max)) return false;
    try {
        // A name that the encoder rejects couldn't go into a query, so its exception counts as a
        // refusal.
        return !text::Trim(URLEncoder::Encode(name)).empty();
    } catch (const std::exception&) {
        return false;
    }
}

Ref<FriendForm> FriendData::GetCurrentForm(const Ref<Friend>& other) const {
    // The nickname comes first, and the other player is handed on to that form.
    if (!CheckRegistFriend()) return MakeRef<FriendForm>(FriendForm::TYPE_INPUT_NAME, other);
    return MakeRef<FriendForm>(other ? FriendForm::TYPE_APPLY : FriendForm::TYPE_FRIEND_LIST, other);
}

// A mail knows no markup.
void FriendData::ActionSendMail(const std::string& subject, const std::string& text) {
    AppPlugin::LaunchMailer(subject, StringUtil::Replace(text, "<br>", "\n"));
}

// A call counts one second at most, so time in the background is no play time.
void FriendData::UpdatePlayTime() {
    const int64_t now = JSystem::CurrentTimeMillis();
    if (playTimeBegin_ == NOT_GIVEN) playTimeBegin_ = now;
    if (now - playTimeBegin_ > 1000) {
        playTimeBegin_ = now;
        playTimeSec_++;
    }
    // The seconds are not in the record, so a minute that was begun is lost when the application
    // ends.
    if (playTimeSec_ > 59) {
        ++friSave_.ints[FRISAVEI_MINUTE_MY];
        playTimeSec_ = 0;
    }

    // One call pushes one form at most, and a new friend's bonus goes before the play time's.
    if (!alreadyCheckNewFriendBonus_ && !newFriendList_.IsEmpty() && PLAY_NEW_FRIEND_BONUS >= 1) {
        FormManager::GetInstance().Push(MakeRef<FriendForm>(FriendForm::TYPE_NEW_FRIEND_BONUS1));
    } else if (!alreadyCheckPlayTimeBonus_ && PLAY_BONUS_INTERVAL_MINUTE >= 1 &&
               friSave_.ints[FRISAVEI_MINUTE_DIFF] >= PLAY_BONUS_INTERVAL_MINUTE) {
        FormManager::GetInstance().Push(MakeRef<FriendForm>(FriendForm::TYPE_PLAY_BONUS1));
    }
}

int FriendData::GetPlayBonus() const {
    // Either setting at 0 means no bonus, and the test also prevents a division by zero. With 40
    // minutes and a maximum of 20, 130 minutes give 3, and 900 give 20 instead of 22.
    if (PLAY_BONUS_MAX == 0 || PLAY_BONUS_INTERVAL_MINUTE == 0) return 0;
    return std::min(friSave_.ints[FRISAVEI_MINUTE_DIFF] / PLAY_BONUS_INTERVAL_MINUTE, PLAY_BONUS_MAX);
}

}  // namespace sorel::game
