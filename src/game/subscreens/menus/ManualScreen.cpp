// How to play, page by page. The last page is about the game itself.
#include "game/ids/ResBody.h"
#include "game/ids/ResGame.h"
#include "game/ids/SoftKeys.h"
#include "game/state/data/Client.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {

namespace {

// Shows the help texts one page at a time, with the last page drawn by code. InitManual sets up
// the text layout and loads the pictures of the sea. ProManual turns page_ and has ShowPage refill
// the layout, and DrawManual draws either that layout or the sea scene of DrawAbout.
constexpr int CENTER = 90, TEXT_WIDTH = 156;
constexpr int SEB_SEA = 0, LAYER_SKY = 0, LAYER_NEAR_WAVES = 2;
constexpr int CLIENT_DRIFTER = 16, CLIENT_SWIMMER = 17;

// The layout holds the text that is drawn, so this must follow any change of page_.
void ShowPage(SubForm& form) {
    form.textLay_->SetText(form.apdat_->helpText_[form.page_]);
    form.textLay_->Flush();
}

// Gives an offset from -2 to 2. A value lasts 4 frames and the round 40: frame 13 gives index 3,
// so -2. The frame must not be negative.
int Wave(int frame) { return std::array{0, -1, -2, -2, -1, 0, 1, 2, 2, 1}[frame / 4 % 10]; }

void DrawSea(SubForm& form, Graphics& g) {
    AppData& apdat = *form.apdat_;
    // The raft runs one step ahead of the water and the swimmer two. At frame 0 the water is at 0,
    // the raft at -1 and the swimmer at -2. The drifter shares the raft's offset and so stays on
    // it.
    const int raft = Wave(form.frame_ + 4);
    g.PushClip(11, 75, 159, 33);
    AppData::DrawRepeat(g, *form.resEvent_, SEB_SEA, 0, 11, 80, LAYER_SKY);
    apdat.resGame_->DrawSeb(g, 25, 104, RESGAME_SEB_BOTTOM_ISLAND, 0);
    apdat.resBody_->DrawSeb(g, 71, 108 + raft, RESBODY_SEB_EMPTY_RAFT, 0);
    apdat.clientList_[CLIENT_DRIFTER].Draw(g, 74, 106 + raft);
    apdat.clientList_[CLIENT_SWIMMER].Draw(g, 110, 116 + Wave(form.frame_ + 8));
    // Drawn last, so these waves pass in front of the island, the raft and the swimmer.
    AppData::DrawRepeat(g, *form.resEvent_, SEB_SEA, 0, 11, 78 + Wave(form.frame_), LAYER_NEAR_WAVES);
    g.PopClip();
}

void DrawAbout(SubForm& form, Graphics& g) {
    DrawCentered(g, "このゲームについて", CENTER, 43, TEXT_WIDTH, AppData::COLOR_FONT_BLACK);
    DrawSea(form, g);
    DrawCentered(g, "ソレル", CENTER, 134, TEXT_WIDTH, AppData::COLOR_FONT_BLACK);
    DrawCentered(g, "制作 ソレル開発チーム", CENTER, 150, TEXT_WIDTH, AppData::COLOR_FONT_BLACK);
}

const SubScreen MANUAL({SubForm::TYPE_MANUAL}, &SubForm::InitManual, &SubForm::ProManual, &SubForm::DrawManual);

}  // namespace

void SubForm::InitManual() {
    textLay_ = MakeRef<TextLayout>();
    textLay_->SetSize(146, 124);
    textLay_->SetLineSpace(6);
    textLay_->SetColor(AppData::COLOR_FONT_BLACK);
    ShowPage(*this);
    resEvent_ = MakeRef<ResourceManager>("img12.inf", "seb01.inf");  // the sea of the voyages
    resEvent_->Load(RS_RESOURCE, RSRES_SEARCH_BACK);
}

bool SubForm::ProManual() {
    Count(frame_);
    if (const int turn = RepeatX()) {
        page_ = Wrap(page_ + turn, apdat_->helpText_.Length());
        ShowPage(*this);
    }
    if (IsDecide() || IsBack()) return Pop();
    if (AppData::IsPushSoftLabel(SOFT_KIYAKU)) Lib::OpenNotesPage(this);
    return true;
}

void SubForm::DrawManual(Graphics& g) {
    const int pages = apdat_->helpText_.Length();
    DrawWindow(g, 180, 180, WINDOW_OFFSET_Y, "遊び方", page_, pages, true);
    apdat_->DrawBox(g, 8, 27, 166, 147);
    // The last entry of helpText_ counts as a page, but its text is not drawn.
    if (page_ == pages - 1) return DrawAbout(*this, g);
    textLay_->Draw(g, 20, 41);
}

}  // namespace sorel::game
