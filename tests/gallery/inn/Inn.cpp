/*
 * Holds what the inn's forms share: the guests, the sounds, and the look of windows and buttons. A
 * button is no object. Each call of DrawButton paints it and registers its touch area under the
 * same id, so picture and answer can't drift apart. A click plays its sound before it runs the
 * form's own action.
 */
#include "gallery/inn/Inn.h"

#include <algorithm>

#include "app/touch/TouchEvent.h"
#include "app/touch/TouchOption.h"
#include "graphics/Varnulib.h"
#include "graphics/sprite/Seb.h"
#include "storage/SoundBase.h"
#include "storage/SoundPlayer.h"

namespace sorel::gallery {

// These texts are also the left column of the English table in InnPage.cpp, markup included.
// Change both together, or the English pages find no row for the guest.
Inn::Inn()
    : guests({{"漁師のナギ", "朝が早いので、<co=1060A0>海の見える部屋</co>をお願いします。", GLAD, false},
              {"画家のミドリ", "夕日を描きに来ました。窓の大きな部屋はありますか？", LOVING, true},
              {"旅の楽団", "三人です。<em>にぎやか</em>でもいいですか？お礼に一曲演奏します！", LAUGHING, true},
              {"迷子の船長", "船が<co=C03000>霧</co>で動けません。一晩だけ泊めて下さい。", SAD, false},
              {"パン屋のコムギ", "かまどを貸してくれたら、毎朝パンを焼きますよ。", GLAD, false},
              {"星の学者", "屋根の上で星を見てもいいでしょうか？", GLAD, true},
              {"郵便屋さん", "手紙を届けに来ました。少し休ませて下さい。", GLAD, false},
              {"ヤシの木の精", "ここは、むかし私の庭でした。", LOVING, false},
              {"となりの島の王様", "おしのびじゃ。だれにも言うでないぞ。", LAUGHING, false}}) {
    // The forms count in units of two pixels, hence 200 percent.
    surfaces.view->SetScaleRatio(200);
    sounds_.Load("sound/");
    sounds_.sound[MUSIC]->SetSoundType(SoundPlayer::TYPE_BGM);
    sounds_.sound[MUSIC]->SetLoop(SoundPlayer::LOOP_INFINITY);
    // Comes last, since it plays the loaded sound with the type and loop set above.
    SetMusic(true);
}

int Inn::CountGuests() const { return static_cast<int>(std::ranges::count(guests, true, &Guest::isWelcome)); }

void Inn::Play(Sounds sound) { SoundPlayer::GetInstance().Play(*sounds_.sound[sound]); }

void Inn::SetMusic(bool on) {
    hasMusic_ = on;
    if (on) return Play(MUSIC);
    SoundPlayer::GetInstance().Stop(*sounds_.sound[MUSIC]);
}

void Inn::DrawWindow(Graphics& g, float x, float y, float width, float height, const std::string& title) {
    Seb& window = Varnulib::Window();
    window.DrawRectLayer(g, x, y, width, height, 0, 0);
    window.DrawHorizontalLayer(g, x + 8, y + 8, width - 16, 0, 9);
    g.DrawString(title, x + width / 2, y + 13, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP, CREAM);
}

void Inn::DrawButton(Graphics& g, int id, int x, int y, int width, const std::string& text,
                     const std::function<void()>& click) {
    // Asks by id for the touch state, so an id has to stay with its button from frame to frame.
    const bool isHeld = surfaces.view->CheckTouch(id);
    Varnulib::Window().DrawHorizontalLayer(g, static_cast<float>(x), static_cast<float>(y), static_cast<float>(width),
                                           isHeld ? 2 : 1, 0);
    g.SetColor(isHeld ? SUN : INK);
    g.DrawText(text, static_cast<float>(x + 4), static_cast<float>(y + 1), static_cast<float>(width - 8),
               Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP);
    // The action is copied, since the touch comes after this call has returned and the caller's
    // function object may be gone. The inn is only pointed to and must outlive the button.
    const auto answer = [this, click](TouchEvent& event) {
        if (event.type != TouchEvent::TYPE_CLICK) return;
        Play(BUTTON);
        click();
    };
    surfaces.view->AddTouchComponent(id, x, y, width, 16, 0, TouchOption::Create()->OnTouchEvent(answer));
}

}  // namespace sorel::gallery
