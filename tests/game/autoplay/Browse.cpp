// The screens that only tell: the player leafs through each of them once a year.
#include "game/autoplay/Belongings.h"
#include "game/autoplay/Errands.h"
#include "game/autoplay/Screens.h"

namespace sorel::game::play {
namespace {

// The three arguments that OpenScreen needs to reach one screen: the main menu's entry, the entry
// below it and the type of screen that then has to be on top.
struct Page {
    int mainEntry, entry, type;
};

constexpr Page PAGES[] = {
    {SubForm::MAIN_MENU_INFO, SubForm::MENU_ISLAND_INFO, SubForm::TYPE_MY_ISLAND_INFO},
    {SubForm::MAIN_MENU_INFO, SubForm::MENU_INCOME_INFO, SubForm::TYPE_MONEY_TABLE},
    {SubForm::MAIN_MENU_INFO, SubForm::MENU_ENEMY_PICTURE_BOOK, SubForm::TYPE_PICTURE_BOOK},
    {SubForm::MAIN_MENU_INFO, SubForm::MENU_REBUILD_PICTURE_BOOK, SubForm::TYPE_REBUILD_PICTURE_BOOK},
    {SubForm::MAIN_MENU_INFO, SubForm::MENU_TROPHY, SubForm::TYPE_TROPHY},
    {SubForm::MENU_SYSTEM, SubForm::MENU_TUTORIAL, SubForm::TYPE_MANUAL},
};

constexpr int TURNS = 6;

}  // namespace

bool Browse(Hands& hands) {
    float& next = hands.diary.game.nextBrowsing;
    // With next at 0 the first round comes at month 11, the following ones at 23 and 35. The step
    // is added to next and not to the present month, so a late round doesn't put off those after
    // it.
    if (Months() < next + 11) return false;
    next += 12;
    for (const Page& page : PAGES) {
        OpenScreen(hands, page.mainEntry, page.entry, page.type);
        for (int turn = 0; turn < TURNS; turn++) {
            hands.Press(Keys::Down);
            hands.Press(Keys::Right);
        }
    }
    OpenMainMenu(hands, SubForm::MENU_SYSTEM);
    ChooseEntry(hands, SubForm::TYPE_SYSTEM_MENU, SubForm::MENU_MARKET_HISTORY);
    // Takes the first of the party, so the party must not be empty here.
    OpenStatus(hands, *Me().GetForce()[0], SubForm::ENEMY_STATE_PAGE_SKILL);
    hands.Press(Keys::Soft1);
    return true;
}

}  // namespace sorel::game::play
