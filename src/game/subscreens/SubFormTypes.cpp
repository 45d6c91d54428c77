/*
 * Holds what differs between form types as plain data: the labels of the two soft keys, a number
 * and whether the type is a menu. The table is built at compile time and indexed by type; IsMenu
 * and SetSoftlabel read it through ConfigOf, which also copes with types outside the table.
 * IsMenu2 has a list of its own, and SpendsAtOnce asks the buttons and the screen's hook instead
 * of the table.
 */
#include "game/ids/SoftKeys.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {

namespace {

using S = SubForm;

// A type that no call of set names keeps a value-initialized entry, so a new type compiles without
// a line here but gets no settings of its own. If two calls name the same type, the later one
// wins. As the table is computed at compile time, an index outside it stops the build.
constexpr std::array<S::TypeConfig, S::TYPE_END> MakeConfigData() {
    constexpr int ABOVE_STATUS_LINE = 13;
    std::array<S::TypeConfig, S::TYPE_END> table{};
    const auto set = [&](const S::TypeConfig& config, std::initializer_list<int> types) {
        for (const int type : types) table[type] = config;
    };
    set({SOFT_NONE, SOFT_MODORU, 0, false}, {S::TYPE_DIALOG,
                                             S::TYPE_NEWGAME,
                                             S::TYPE_DEVELOP,
                                             S::TYPE_BATTLE_EDIT,
                                             S::TYPE_ENEMY_LIST,
                                             S::TYPE_AREA_SELECT,
                                             S::TYPE_ITEM_LIST,
                                             S::TYPE_COMP_EQUIP,
                                             S::TYPE_ENEMY_STATE,
                                             S::TYPE_EQUIP_LIST,
                                             S::TYPE_ENEMY_GOOD_BAY,
                                             S::TYPE_SKILL_LIST,
                                             S::TYPE_PICTURE_BOOK,
                                             S::TYPE_GACHA,
                                             S::TYPE_ISLAND_INFO,
                                             S::TYPE_ITEM_SHOP,
                                             S::TYPE_GOLD_SHOP,
                                             S::TYPE_CHIP_INFO,
                                             S::TYPE_TROPHY,
                                             S::TYPE_MONEY_TABLE,
                                             S::TYPE_MY_ISLAND_INFO,
                                             S::TYPE_REBUILD_PICTURE_BOOK,
                                             S::TYPE_MASTER_LIST,
                                             S::TYPE_MASTER_HOUSE,
                                             S::TYPE_SHOW_RESERVE_CASKET,
                                             S::TYPE_SMITH_EQUIP,
                                             S::TYPE_OPERATIONS,
                                             S::TYPE_LINEUP,
                                             S::TYPE_USER_SEND,
                                             S::TYPE_PASS_DECODE,
                                             S::TYPE_RECOVERY_RECEIVE,
                                             S::TYPE_HTTP_CONNECT_ERR,
                                             S::TYPE_REVIEW,
                                             S::TYPE_TOTAL_RANK,
                                             S::TYPE_INSTALL_BONUS,
                                             S::TYPE_HIGH_SCORE});
    set({SOFT_NONE, SOFT_MODORU, 0, true},
        {S::TYPE_SAVE_MENU, S::TYPE_ENEMY_MENU, S::TYPE_ITEM_LIST_USE_ITEM, S::TYPE_BATTLE_EDIT_CHANGE_MENU,
         S::TYPE_ITEM_LIST_EQUIP_MENU, S::TYPE_MASTER_MENU});
    set({SOFT_SAVE, SOFT_MODORU, 0, true},
        {S::TYPE_MAIN_MENU, S::TYPE_INFO_MENU, S::TYPE_ACTION_MENU, S::TYPE_ITEM_MENU});
    set({SOFT_SITE, SOFT_MODORU, 0, true}, {S::TYPE_SYSTEM_MENU});
    set({SOFT_NONE, SOFT_MODORU, ABOVE_STATUS_LINE, false}, {S::TYPE_CONFIG, S::TYPE_NEWS});
    set({SOFT_NONE, SOFT_NONE, ABOVE_STATUS_LINE, false}, {S::TYPE_SAVE});
    set({SOFT_KIYAKU, SOFT_MODORU, 0, false}, {S::TYPE_MANUAL});
    set({SOFT_SYOUSAI, SOFT_MODORU, 0, false}, {S::TYPE_BUILD});
    return table;
}

// A type below 0 or from TYPE_END on gets a default TypeConfig, so callers need no range check of
// their own. The entry is returned as a copy.
S::TypeConfig ConfigOf(int type) { return type >= 0 && type < S::TYPE_END ? S::configData_[type] : S::TypeConfig{}; }

}  // namespace

// With constinit the table is ready before any constructor of a global object runs, whatever the
// order in which the files are initialized.
constinit const std::array<S::TypeConfig, S::TYPE_END> SubForm::configData_ = MakeConfigData();

bool SubForm::IsMenu() const { return ConfigOf(type_).menu; }

// A narrower group than IsMenu: these six types have the menu flag in the table, but so do others,
// such as TYPE_SAVE_MENU and TYPE_MASTER_MENU, which give false here. A new menu therefore has to
// be considered in both places.
bool SubForm::IsMenu2() const {
    return type_ == TYPE_MAIN_MENU || type_ == TYPE_SYSTEM_MENU || type_ == TYPE_ENEMY_MENU ||
           type_ == TYPE_INFO_MENU || type_ == TYPE_ACTION_MENU || type_ == TYPE_ITEM_MENU;
}

bool SubForm::SpendsAtOnce() const {
    const auto& spends = SubScreen::Of(type_).hooks.spends;
    // Two or more select buttons are enough, and the hook is then not asked. With one button or
    // none the hook decides, and a screen without that hook gives false.
    return selectButtons_.Length() > 1 || (spends && spends(*this));
}

// Differs by the case of one letter from SetSoftLabel, which it calls. The table gives only the
// starting labels: TYPE_BUILD has SOFT_SYOUSAI there, but ProBuild sets the left label again by
// the entry under the cursor.
void SubForm::SetSoftlabel() {
    const TypeConfig config = ConfigOf(type_);
    SetSoftLabel(config.leftLabel, config.rightLabel);
}

}  // namespace sorel::game
