/*
 * Shows the same inn on five gallery pages that differ in language and in the number of frames
 * they run. Without a screen a scripted hand plays: its position is worked out from the frame
 * number and goes into the host's input as touches, so the forms react as they do to a visitor.
 * The frame count of a page therefore decides how far the story has come. A change to the layout
 * of the forms or to the script has to keep the two in step.
 */
#include <algorithm>
#include <iterator>

#include "gallery/Gallery.h"
#include "gallery/inn/HarbourForm.h"
#include "graphics/Varnulib.h"
#include "graphics/sprite/Seb.h"
#include "host/draw/Screen.h"
#include "host/input/Input.h"
#include "text/language/Language.h"

namespace sorel::gallery {
namespace {

// Left is the text as the forms write it, right what is shown instead. Tags are part of the left
// text, and <0> keeps the place of a number.
const Language::TextRows ENGLISH = {
    {"海風亭", "Sea Breeze Inn"},
    {"お客さん", "Guests"},
    {"お客さんの一覧", "Guests at the door"},
    {"音楽を止める", "Music off"},
    {"音楽を流す", "Music on"},
    {"もどる", "Back"},
    {"ようこそ！", "Welcome!"},
    {"また今度", "Not today"},
    {"宿泊中", "Staying"},
    {"お客さんが待っていますよ！", "There are guests at the door!"},
    {"今夜のお客さんは<0>組です。", "Guests tonight: <0>"},
    {"漁師のナギ", "Nagi the fisher"},
    {"朝が早いので、<co=1060A0>海の見える部屋</co>をお願いします。",
     "I get up early. Could I have a <co=1060A0>room with a view of the sea</co>?"},
    {"画家のミドリ", "Midori the painter"},
    {"夕日を描きに来ました。窓の大きな部屋はありますか？",
     "I came to paint the sunset. Do you have a room with a large window?"},
    {"旅の楽団", "Travelling band"},
    {"三人です。<em>にぎやか</em>でもいいですか？お礼に一曲演奏します！",
     "There are three of us. Do you mind some noise? We will play a tune for you!"},
    {"迷子の船長", "Lost captain"},
    {"船が<co=C03000>霧</co>で動けません。一晩だけ泊めて下さい。",
     "My ship is stuck in the <co=C03000>fog</co>. Please let me stay for one night."},
    {"パン屋のコムギ", "Komugi the baker"},
    {"かまどを貸してくれたら、毎朝パンを焼きますよ。", "If I may use your oven, I will bake bread every morning."},
    {"星の学者", "Star scholar"},
    {"屋根の上で星を見てもいいでしょうか？", "May I watch the stars from your roof?"},
    {"郵便屋さん", "Postman"},
    {"手紙を届けに来ました。少し休ませて下さい。", "I have a letter for you. May I rest here for a while?"},
    {"ヤシの木の精", "Palm tree spirit"},
    {"ここは、むかし私の庭でした。", "Long ago, this was my garden."},
    {"となりの島の王様", "King of the next island"},
    {"おしのびじゃ。だれにも言うでないぞ。", "Nobody knows that I am here. Don't tell anyone!"},
};

// A hand that plays by itself, drawn above everything. In a window the visitor plays.
class Hand : public FormBase {
public:
    Hand() : FormBase(9) {}

    // Turns a frame into a position and at most one touch event. Going down is sent once, then
    // moves while the finger stays down, then a single up; isDown_ remembers which of them is due.
    void Move(int frame) {
        // The first moment after this frame, so the one before it is in force. Frame 26 finds the
        // moment at 29 and takes the one at 26.
        const auto next = std::ranges::upper_bound(SCRIPT, frame, {}, &Moment::frame);
        // Before the first moment and from the last one on, the hand rests and sends nothing. The
        // script therefore has to lift the finger before its end.
        if (next == std::begin(SCRIPT) || next == std::end(SCRIPT)) return;
        const Moment& last = *std::prev(next);
        // Frame 53 lies between 48 and 58, so way is 0.5 and y goes from 250 to 202.5 on its way
        // to 155. Two moments with the same frame would divide by zero.
        const float way = static_cast<float>(frame - last.frame) / static_cast<float>(next->frame - last.frame);
        x_ = static_cast<float>(last.x) + way * static_cast<float>(next->x - last.x);
        y_ = static_cast<float>(last.y) + way * static_cast<float>(next->y - last.y);
        host::Input& input = host::Input::GetInstance();
        if (last.isDown) {
            if (isDown_) {
                // Input counts in pixels, two for each game unit.
                input.TouchMove(0, x_ * 2, y_ * 2);
            } else {
                input.TouchDown(0, x_ * 2, y_ * 2);
            }
        } else if (isDown_) {
            input.TouchUp(0);
        }
        isDown_ = last.isDown;
    }
    void Draw(Graphics& g) override {
        // The cursor is drawn in pixels too, so it lands where the touch does.
        g.Scale(100);
        Varnulib::ScreenCursor().Draw(g, x_ * 2, y_ * 2, isDown_ ? 2 : 0, 1);
    }

private:
    // Where it is from a frame on, in game units; it moves evenly to the next place.
    struct Moment {
        int frame, x, y;
        bool isDown;
    };
    // Frames must rise strictly, as the search and the division rely on it. The flag holds until
    // the next moment: down at 26 and up at 29 is a tap of three frames.
    static constexpr Moment SCRIPT[] = {
        {0, 200, 320, false},   {20, 80, 392, false},                           // the guests
        {26, 80, 392, true},    {29, 80, 392, false},                           //
        {45, 110, 250, false},  {48, 110, 250, true},                           // the list scrolls
        {58, 110, 155, true},   {61, 110, 155, false},                          //
        {75, 110, 60, false},   {78, 110, 60, true},    {81, 110, 60, false},   // one of them
        {100, 190, 290, false}, {180, 80, 244, false},  {183, 80, 244, true},   // is welcome
        {186, 80, 244, false},  {205, 120, 388, false}, {208, 120, 388, true},  // and back
        {211, 120, 388, false}, {230, 200, 320, false}, {1000, 200, 320, false}};

    float x_ = 0, y_ = 0;
    bool isDown_ = false;
};

class InnPage : public TestApplication {
public:
    // The language is global and is set when the page is made, before OnStart chooses the texts.
    explicit InnPage(int language) { Config::LANGUAGE = language; }

    void OnStart() override {
        if (Language::English()) Language::SetTextTable(ENGLISH);
        inn_ = MakeOwn<Inn>();
        forms.Push(MakeRef<HarbourForm>(*inn_));
        if (host::Screen::headless) forms.SetPrintForm(hand_);
    }
    void OnUpdate() override {
        // The hand moves first, so the update that follows already finds its touch.
        if (host::Screen::headless) hand_->Move(TotalFrames());
        TestApplication::OnUpdate();
    }

private:
    // Made in OnStart and owned here, because the forms keep only a reference to it.
    Own<Inn> inn_;
    Ref<Hand> hand_ = MakeRef<Hand>();
};

// The application is made when the page is asked for, not at registration, so no page changes the
// global language merely by being listed.
Page At(const std::string& name, int frames, int language) {
    return {name, frames, [=] { return MakeOwn<InnPage>(language); }};
}

// At 24 frames the hand hasn't tapped yet, at 60 it is dragging the list, at 170 the question is
// open and the hand is near its answer, and at 235 the guest is welcomed and the list closed.
const Register HARBOUR(At("inn", 24, Language::ENGLISH));
const Register LIST(At("inn-guests", 60, Language::ENGLISH));
const Register QUESTION(At("inn-question", 170, Language::ENGLISH));
const Register JAPANESE(At("inn-ja", 170, Language::JAPANESE));
const Register EVENING(At("inn-evening", 235, Language::ENGLISH));

}  // namespace
}  // namespace sorel::gallery
