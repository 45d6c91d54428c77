// Every text of the tables in the box that shows it, in both languages.
#include <gtest/gtest.h>

#include <set>

#include "base/util/StringUtil.h"
#include "game/RunningGame.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/start/BootForm.h"
#include "game/screens/start/TitleForm.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Island.h"
#include "game/state/data/News.h"
#include "game/state/data/Research.h"
#include "game/state/data/Skill.h"
#include "game/state/data/Survival.h"
#include "game/state/data/Talk.h"
#include "game/state/data/Trophy.h"
#include "game/subscreens/SubForm.h"
#include "text/language/Language.h"
#include "text/layout/TextLayout.h"

namespace sorel::game {
namespace {

// English may shrink by a size to fit; smaller than that it is hard to read.
void ExpectFits(std::string text, int width, int height = 12, int lineSpace = 4) {
    const bool japanese = Language::Japanese();
    // The blanks are filled before measuring, as the width depends on what the player will see in
    // them.
    for (const char* blank : {"<0>", "<name>", "<island>"})
        text = StringUtil::Replace(text, blank, japanese ? "とこなつ島島" : "Eversummer");
    text = StringUtil::Replace(StringUtil::Replace(text, "<1>", "10"), "<money>", "10,000");
    TextLayout layout;
    layout.SetSize(width, height);
    layout.SetLineSpace(lineSpace);
    layout.SetText(text);
    // A box of height 12 accepts a layout up to 13 high. If the text asks for size 12, 11 still
    // passes and 10 fails.
    EXPECT_TRUE(layout.GetHeight() <= height + 1 &&
                layout.GetRenderingFontSize() >= layout.GetRenderingRequestFontSize() - 1)
        << width << "x" << height << " at size " << layout.GetRenderingFontSize() << ": " << text;
}

void ExpectAllFit(AppData& apdat) {
    // Widths that several screens share; the numbers below belong to one kind of box each.
    constexpr int LINE = 204, NAME = 120;
    for (const Talk& talk : apdat.talkList_) {
        // A talk holds its pages in one string, parted by tabs, and each page has to fit the box
        // by itself.
        for (const std::string& page : StringUtil::Split(talk.txt_, "\t")) {
            if (!page.empty()) ExpectFits(page, 172, 60);
        }
    }
    // Only the third line of an event message is measured, so a message needs at least three.
    for (const std::string& message : apdat.eventMsgs_) ExpectFits(StringUtil::Split(message, "\n")[2], 182, 53);
    for (const std::string& page : apdat.helpText_) ExpectFits(page, 146, 124, 6);
    for (const News& news : apdat.newsList_) {
        ExpectFits(news.headLine_, 164);
        // The body of the news is laid out by its own screen, so the number of pages is checked
        // instead of a box.
        EXPECT_EQ(SubForm::MakeNews(news.id_, "")->pagesNum_, 1)
            << "A few words are left for another page: " << news.text_;
    }
    for (const Area& area : apdat.areaList_) {
        ExpectFits(area.name_, NAME);
        ExpectFits(area.beforeTxt_, 168, 69, 6);
        ExpectFits(area.afterTxt_, 168, 69, 6);
    }
    for (const Island& island : apdat.islandList_) ExpectFits(island.name_, 88);
    for (const ChipModel& model : apdat.chipModel_) ExpectFits(model.explain_, 168);
    for (const Enemy& monster : apdat.enemyList_) ExpectFits(monster.explain_, LINE);
    for (const Consumables& item : apdat.consList_) ExpectFits(item.explain_, LINE);
    for (const Survival& tool : apdat.survivalList_) ExpectFits(tool.explain_, LINE);
    for (Equip& equipment : apdat.equipList_) ExpectFits(*equipment.GetExplain(), LINE);
    for (Skill& skill : apdat.skillList_) ExpectFits(skill.GetExplain(), LINE);
    for (Trophy& trophy : apdat.trophyList_) ExpectFits(trophy.GetExplainText(), LINE);
    for (const Research& project : apdat.researchList_) {
        for (const auto& step : project.info_) ExpectFits(step.explain_, 168, 68, 5);
    }
}

// Switches the language of a running game: the pack is set first, then a new boot loads the tables
// in it, and an island is played on them. The name checked at the end shows that the tables really
// changed.
void PlayIn(RunningGame& game, const char* language) {
    AppData& apdat = game.State();
    ASSERT_TRUE(Language::SetLanguagePack(language, {}, false));
    FormManager::GetInstance().ChangeCurrentForm(apdat.frmBoot_);
    // On the first call the title is still on top. Without this wait the next one could be
    // satisfied by the old title, before the boot has begun.
    game.StepUntil([&] { return game.Top() == apdat.frmBoot_; });
    game.StepUntil([&] { return game.Top() == apdat.frmTitle_; });
    game.Play({});
    EXPECT_EQ(apdat.islandList_[1].name_, language == Language::VARNU_ENGLISH ? "Cockle Key" : "ハマグリ島");
}

TEST(WorldTexts, FitTheirBoxes) {
    RunningGame game;
    // Both languages are tested in one program start, each with a boot of its own.
    for (const char* language : {Language::VARNU_ENGLISH, Language::VARNU_JAPANESE}) {
        PlayIn(game, language);
        ExpectAllFit(game.State());
    }
}

// Help first, then the talks, in table order. HintsNameMenusAsTheMenusDo pairs the two languages
// by index, so this order must be the same for both.
std::vector<std::string> TalksAndHelp(const AppData& apdat) {
    std::vector<std::string> texts(apdat.helpText_.begin(), apdat.helpText_.end());
    for (const Talk& talk : apdat.talkList_) texts.push_back(talk.txt_);
    return texts;
}

// Gives the pieces of text between an opening and a closing mark, in order and without the marks.
std::vector<std::string> Quoted(const std::string& text, const std::string& opening, const std::string& closing) {
    std::vector<std::string> words;
    // The search goes on behind the closing mark, so the same sign can serve as both. In a "B" c
    // the opening is at 2, the word runs from 3 to 4, and the next search starts at 5. If the
    // closing mark is missing, the rest of the text counts as the word and the loop ends.
    for (size_t end = 0, begin; (begin = text.find(opening, end)) != std::string::npos; end += closing.size()) {
        begin += opening.size();
        end = std::min(text.find(closing, begin), text.size());
        words.push_back(text.substr(begin, end - begin));
    }
    return words;
}

// The game translates a menu by its Japanese word, so a hint that quotes another word in either language fails here.
TEST(WorldTexts, HintsNameMenusAsTheMenusDo) {
    RunningGame game;
    PlayIn(game, Language::VARNU_JAPANESE);
    // Holds copies of the texts, which are still needed after the next boot has replaced the
    // tables.
    const std::vector<std::string> japanese = TalksAndHelp(game.State());
    // English has to come second: the translations in the loop below use the language that is set
    // at that moment.
    PlayIn(game, Language::VARNU_ENGLISH);
    const std::vector<std::string> english = TalksAndHelp(game.State());
    int quotations = 0;
    for (size_t i = 0; i < english.size(); i++) {
        std::set<std::string> labels;
        for (const std::string& word : Quoted(japanese[i], "「", "」")) {
            // A word may name a menu entry or the label of a soft key, and the two may be
            // translated differently, so either is accepted.
            labels.insert({Language::LT(word), Language::TranslateSoftLabel(word)});
        }
        for (const std::string& word : Quoted(english[i], "\"", "\"")) {
            // An English quotation whose Japanese text quotes nothing fails as well, since there
            // are no labels then.
            EXPECT_TRUE(labels.contains(word)) << word << " in " << english[i];
            quotations++;
        }
    }
    // Guards against passing because no quotation was found at all.
    EXPECT_GT(quotations, 0);
}

}  // namespace
}  // namespace sorel::game
