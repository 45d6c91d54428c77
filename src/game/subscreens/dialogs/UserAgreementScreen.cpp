// Asks the player to read the terms of use and to agree. With a server, the boot waits for it once.
#include "game/ids/ResFriend.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"
#include "storage/Storage.h"
#include "text/language/FilledText.h"

namespace sorel::game {

namespace {

// The values are also the rows from the top. ProUserAgreement takes AGREE + 1 as their number, so
// AGREE has to stay last.
enum Choice { READ_TERMS, AGREE };

void DrawChoice(SubForm& form, Graphics& g, Choice choice, std::string_view text, int y, int color) {
    constexpr int MARGIN = 20, NO_TOUCH_MARGINS = 1, TOUCH_REACH = 5;
    const bool chosen = form.select_ == choice;
    g.SetColor(color);
    form.DrawCommand(g, *Filled(text), 120, y, Graphics::ANCHOR_CENTER, chosen, MARGIN, chosen,
                     SubForm::Drug(SubForm::Tv(GameView::VALUE_SELECT, choice), NO_TOUCH_MARGINS), TOUCH_REACH);
}

void Agree(AppData& apdat) {
    // The 0 is set before saving, so it holds in memory for this run even if the write fails.
    apdat.sysSave_->ints[SYSSAVEI_USER_AGREEMENT] = 0;
    try {
        apdat.SaveSystem();
    } catch (const std::exception& error) {
        // A failed save is not passed on, so ProUserAgreement still closes the window and the boot
        // can go on.
        Swallow(error, "The user agreement");
    }
}

const SubScreen USER_AGREEMENT({SubForm::TYPE_USER_AGREEMENT}, &SubForm::InitUserAgreement, &SubForm::ProUserAgreement,
                               &SubForm::DrawUserAgreement, {.finish = &SubForm::FinishTerms});

}  // namespace

// The boot waits for this screen, so it does without its ornament when that is missing.
void SubForm::InitUserAgreement() {
    select_ = AGREE;
    if (const std::optional<Bytes> archive = Storage::Read(Storage::MEDIA_RESOURCE, false, "friend.dat")) {
        resFriend_ = MakeRef<ResourceManager>();
        resFriend_->Load(*archive);
    }
}

// Back is not asked for here: the step closes the window only by way of AGREE.
bool SubForm::ProUserAgreement() {
    select_ = Wrap(select_ + RepeatY(), AGREE + 1);
    if (!IsDecide()) return true;
    // Opening the terms keeps the window up and stores nothing, so the player still has to agree
    // afterwards.
    if (select_ == READ_TERMS) {
        Canvas::OpenBrowser(Lib::GetNotesUrl());
        return true;
    }
    Agree(*apdat_);
    return Pop();
}

void SubForm::DrawUserAgreement(Graphics& g) {
    Lib::SetCenterOrigin(g);
    FillRect2(g, 12, 88, 216, 88, Rgb(0x9595AB), Rgb(0xCCCEF1));
    DrawGradation(g, 14, 90, 0, 0, 212, 84, 1, 125, 255, 107, 220, 255);
    DrawChoice(*this, g, READ_TERMS, "利用規約を読む(必読)", 105, Rgb(0xCFF5FF));
    DrawChoice(*this, g, AGREE, "規約に同意して進む", 139, AppData::COLOR_FONT_BLACK);
    if (resFriend_) resFriend_->DrawSeb(g, 154, 157, RESFRIEND_SEB_OBJ01, 0);
}

// The member is emptied before the archive is disposed of, so a second call does nothing and
// DrawUserAgreement finds null instead of a disposed resource.
void SubForm::FinishTerms() {
    if (resFriend_) std::exchange(resFriend_, nullptr)->Dispose();
}

}  // namespace sorel::game
