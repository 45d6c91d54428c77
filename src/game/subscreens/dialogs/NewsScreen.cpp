// An article of the island's newspaper, page by page.
#include "game/ids/ResCom.h"
#include "game/state/AppData.h"
#include "game/state/data/News.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {

namespace {

constexpr int NEWS_LINES = 6;  // of a page
constexpr int LINE_PITCH = 18;

// A usual layout would shrink a long English article into one page. Lines keep their pitch in every font, since the
// pages are counted by it.
Ref<TextLayout> LayOutArticle(const std::string& text) {
    const Ref<TextLayout> layout = MakeRef<TextLayout>(false);
    layout->SetSize(146, 106);
    layout->SetColor(Rgb(0x252336));
    layout->SetLineSpace(LINE_PITCH - layout->GetLineHeight());
    layout->SetText(text);
    layout->Flush();
    return layout;
}

const SubScreen NEWS({SubForm::TYPE_NEWS}, nullptr, &SubForm::ProNews, &SubForm::DrawNews);

}  // namespace

Ref<SubForm> SubForm::MakeNews(int id, const std::string& arg) {
    AppData& apdat = AppData::GetInstance();
    const News& news = apdat.newsList_[id];
    const Ref<SubForm> form = MakeRef<SubForm>(TYPE_NEWS);
    form->text_ = apdat.Replace(news.text_, arg);
    form->textLay_ = LayOutArticle(form->text_);
    const int lines = (form->textLay_->GetHeight() + form->textLay_->GetLineSpace()) / LINE_PITCH;
    form->pagesNum_ = (lines + NEWS_LINES - 1) / NEWS_LINES;
    form->newsHeadLine_ = news.headLine_;
    return form;
}

bool SubForm::ProNews() {
    frame_ = (frame_ + 1) % 20;
    if (const int turn = RepeatX()) {
        page_ = Wrap(page_ + turn, pagesNum_);
    } else if (IsDecide()) {
        if (page_ + 1 >= pagesNum_) return Pop();
        page_++;
    } else if (IsBack()) {
        return Pop();
    }
    SetSoftlabel();
    return true;
}

void SubForm::DrawNews(Graphics& g) {
    static const std::string NAME = AppData::NEWS_NAME;
    AddDecideTouch();
    DrawWindow(g, 182, 179, WINDOW_OFFSET_Y, NAME, page_, pagesNum_, true);
    apdat_->resCom_->DrawSeb(g, 9, 23, RESCOM_SEB_NEWS_MASTHEAD, 0);
    g.SetColor(AppData::COLOR_FONT_BLACK);
    g.DrawString(newsHeadLine_, 91, 32, Graphics::ANCHOR_CENTER);
    apdat_->DrawBox(g, 9, 52, 164, 119);
    textLay_->Draw(g, 19, 61, page_ * NEWS_LINES * LINE_PITCH);
}

}  // namespace sorel::game
