#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <optional>
#include <string>

#include "app/touch/TouchEvent.h"
#include "base/java/JDate.h"
#include "base/java/Vector.h"
#include "base/value/Rect.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "game/screens/shell/MyFormBase.h"
#include "game/state/lib/Flag.h"
#include "game/state/lib/Rows.h"
#include "game/subscreens/SubFormTypes.h"
#include "graphics/Graphics.h"
#include "graphics/backend/Offscreen.h"
#include "storage/ResourceManager.h"
#include "text/layout/TextLayout.h"

namespace sorel::game {

class Area;
class BattleCommand;
class Consumables;
class Enemy;
class Equip;
class Island;
class MapChip;
class NewsBanner;
class Research;
class SearchCourse;
class Survival;
class WorldChip;

// What a tap on a drawn area does; made by SubForm::Click, Drug and Drug_sel. The empty one registers nothing.
struct TouchCommand {
    int kind = 0;  // a touch id of GameView
    int value = 0;
    int flag = 0;
};

// Every menu, dialog, talk and list of the game: one form, whose type_ says which SubScreen it runs. An opener makes
// it, sets what that screen needs and pushes it. The screen answers in result_ (-1 after "back") and pops itself; the
// opener keeps it in dialog_ and reads it in its next update.
class SubForm : public MyFormBase {
public:
    using enum subform::Type;
    using enum subform::MenuEntry;

    // Where medals came from or went to, in the medal history.
    enum GET_COIN_TYPE : int { IN_GAME, COMMUNICATION, PURCHASE, START_UP, EXPIRED, OFFER_WALL, VARNU_CLUB, SUPPORT };

    static constexpr const char* BUTTONSTR_HAI_IIE = "はい\tいいえ";
    enum : int { RESULT_NONE = -1, RESULT_YES = 0, RESULT_NO = 1 };  // of a dialog with these buttons

    explicit SubForm(int type = TYPE_TALK, int x = 0, int y = 0);
    ~SubForm() override;

    // --- The form (SubForm.cpp, SubFormTypes.cpp) ---

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    bool CheckMainWindow() override { return false; }
    bool ProcessBackKey() override;
    std::string ToString() override;

    static Ref<SubForm> Of(const Ref<FormBase>& form) { return form.As<SubForm>(); }  // null for any other form
    bool IsMenu() const;
    bool IsMenu2() const;  // the main menu or one of its sub-menus
    void SetSoftlabel();   // the type's own labels
    bool SpendsAtOnce() const override;

    // Runs the screen's work hook on a thread of its own; th_ is true until that has ended.
    void StartWorker();
    void Run();

    struct TypeConfig {
        int leftLabel, rightLabel, offsetY;
        bool menu;
    };
    static const std::array<TypeConfig, TYPE_END> configData_;

    // Set by Draw. Windows take the offset as their top, which centres them below the island's top bar.
    inline static int WINDOW_OFFSET_Y = 0;
    inline static int SCREEN_WIDTH = 0;
    inline static int SCREEN_HEIGHT = 0;

    // --- Keys and counters of a step (SubFormKeys.cpp) ---

    bool IsDecide();  // takes the press of the select key
    bool IsBack();    // takes the press of the soft key that shows "戻る"
    int RepeatX();    // -1 left, 1 right, else 0; with key repeat
    int RepeatY();    // -1 up, 1 down; more for a quick wheel
    // While the select key is held, or the mouse button where a tap is that key.
    bool IsHurried();
    // In a grid whose pages lie side by side. The arrows beside the title turn a page, the keys go on by a column.
    void MoveInGrid(int columns, int rows, int pages);
    // Into 0 … count - 1: arrows go round, the wheel stops at the ends. 0 when there is nothing to choose.
    static int Wrap(int value, int count);
    // Goes on like that to the next place that fits, or stays.
    template <class Fits>
    static int FindNext(int place, int move, int count, const Fits& fits) {
        for (int steps = 1; move != 0 && steps <= count; steps++) {
            const int next = Wrap(place + steps * move, count);
            if (fits(next)) return next;
        }
        return place;
    }
    static void Count(int& counter);            // one more, and back to 0 before it overflows
    Ref<SubForm> TakeDialog();                  // dialog_, which is cleared; null when none was open
    bool PushDialog(const Ref<SubForm>& form);  // pushes it and keeps it in dialog_

    // Lists, of which showMax rows from scrollValue_ on are visible. Control reads the keys, Update only follows.
    int ScrollControl(int num, int showMax, int value);
    void ScrollControl(int num, int showMax) { select_ = ScrollControl(num, showMax, select_); }
    void ScrollUpdate(int num, int showMax, int value) { scrollValue_ = FollowRow(num, showMax, value, scrollValue_); }
    void ScrollUpdate(int num, int showMax) { ScrollUpdate(num, showMax, select_); }
    static int FollowRow(int num, int showMax, int row, int firstRow);  // the first visible row that shows this one
    void ScrollControlTable(int num, int showMax);                      // in pages: select_ and page_
    void ScrollUpdateTable(int num, int showMax);

    // --- Touches (SubFormTouch.cpp) ---

    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;
    bool OnTouchEvent(TouchEvent& e) override;

    static TouchCommand Click();                          // a tap is the select key
    static TouchCommand Drug(int value, int margin = 0);  // sets the touch value and decides; margin 1: no margins
    static TouchCommand Drug_sel(int value, int mark);    // mark 0: the first tap only marks
    static Rect AddTouch(Graphics& g, int x, int y, int w, int h, const TouchCommand& command);
    static Rect AddTouch(Graphics& g, const Rect& area, const TouchCommand& command);
    static void AddFillTouch(Graphics& g, int x, int y, int w, int h) { AddTouch(g, x, y, w, h, Click()); }
    static void AddDecideTouch();  // a tap anywhere is the select key

    // --- Widgets (SubFormCommands.cpp, SubFormWidgets.cpp) ---

    // A text in the current colour, on the selection bar when active. All give the area of the bar. Without a margin,
    // a command has 4 pixels on each side and a selection 1. Pass active and cursor as bool: that tells the forms
    // apart.
    Rect DrawCommand(Graphics& g, const std::string& str, int x, int y, bool active, bool cursor,
                     const TouchCommand& touch);
    Rect DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active, bool cursor,
                     const TouchCommand& touch);
    Rect DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active, int margin,
                     bool cursor, const TouchCommand& touch, int addTouchRange = 0);
    Rect DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active, int margin,
                     bool cursor, int color, const TouchCommand& touch);
    Rect DrawCommand(Graphics& g, const std::string& str, int x, int y, int w, int anchor, bool active, bool cursor,
                     const TouchCommand& touch);
    Rect DrawSelect(Graphics& g, const std::string& str, int x, int y, bool active, bool cursor,
                    const TouchCommand& touch);
    Rect DrawSelect(Graphics& g, const std::string& str, int x, int y, int anchor, bool active, bool cursor,
                    const TouchCommand& touch);
    Rect DrawSelect(Graphics& g, const std::string& str, int x, int y, int anchor, bool active, int margin, bool cursor,
                    const TouchCommand& touch);
    Rect DrawSelect(Graphics& g, const std::string& str, int x, int y, int anchor, bool active, int margin, bool cursor,
                    int color, const TouchCommand& touch);
    Rect DrawSelect(Graphics& g, const std::string& str, int x, int y, int w, int anchor, bool active, bool cursor,
                    const TouchCommand& touch);

    // A row of a list: its touch area, and with the focus its bar and the pointing hand.
    static void FillCommandArea(Graphics& g, bool focus, int x, int y, int w, int h, bool finger,
                                const TouchCommand& touch);
    static void FillCommandArea(Graphics& g, bool focus, int x, int y, int w, int h, const TouchCommand& touch);
    void DrawLRArrow(Graphics& g, int x, int y, int w, bool addTouch = true);
    static void DrawScroll(Graphics& g, int x, int y, int height, int num, int showMax);  // the view draws this bar
    void DrawScrollTable(Graphics& g, const WindowRect& wnd, int num, int showMax, int expand);
    void DrawHorizontalScroll(Graphics& g, const WindowRect& wnd, int y, int num, int showMax);

    // Moves an animation on by one frame and draws it. ResourceManager::DrawSeb alone never moves one on.
    static void PlaySeb(Graphics& g, ResourceManager& res, int x, int y, int seb);
    static void DrawNextMark(Graphics& g, int x, int y);  // "press to go on"
    void DrawNamebox(Graphics& g, int type, int x, int y);
    static void DrawExBox(Graphics& g, int x, int y, int w, int h);
    static void FillRect(Graphics& g, int x, int y, int w, int h, int startColor, int endColor, int step);
    static void DrawGradation(Graphics& g, int dx, int dy, int sx, int sy, int w, int h, int sr, int sg, int sb, int dr,
                              int dg, int db);
    static void DrawRect(Graphics& g, int x, int y, int width, int height, int color);
    static void FillRect(Graphics& g, int x, int y, int width, int height, int color);
    static void FillRect2(Graphics& g, int x, int y, int width, int height, int lineColor, int fillColor);
    static void SetColor(Graphics& g, bool first, int r1, int g1, int b1, int r2, int g2, int b2);

    // --- Dialogs, talks, events and news (dialogs/), and the new game (screens/start/) ---

    // Buttons, pages and replacements are separated by tabs.
    static Ref<SubForm> MakeDialog(const std::string& text, const std::string& buttons = {}, int defaultSelect = 0);
    static Ref<SubForm> MakeWait(int wait);
    static Ref<SubForm> MakeTalkForm(int msgID, int charType, int talkChar, const std::string& rep = {},
                                     const std::string& name = {});
    static Ref<SubForm> MakeTalkForm(int talkType, const std::string& txt, const std::string& rep);
    static Ref<SubForm> MakeTalkForm(const std::string& txt, const std::string& rep, int talkType, int talkChar,
                                     const std::string& name);
    static Ref<SubForm> MakeEvent(int eventID, const std::string& rep);
    static Ref<SubForm> MakeEvent(int type, const std::string& text, const std::string& arg);
    static Ref<SubForm> MakeNews(int id, const std::string& arg);

    static Ref<TextLayout> CreateTextLayout(int width, int height, int speed, int color, int lineSpace,
                                            const std::optional<std::string>& text = {});
    void SetEvent(int index);  // loads a set of event pictures (RESEVENT_SET_) into resEvent_
    void InitBackdrop();       // the same with the meadow, which most scenes show

    void InitDialog(const std::string& text, const std::string& buttons);
    bool ProDialog();
    void DrawDialog(Graphics& g);
    bool ProTalk();
    void DrawTalk(Graphics& g);
    void InitEvent();
    bool ProEvent();
    void DrawEvent(Graphics& g);
    bool ProNews();
    void DrawNews(Graphics& g);
    bool ProWait();
    void InitNewGame();
    bool ProNewGame();
    void DrawNewGame(Graphics& g);

    // --- Menus, building and research (menus/, building/, research/) ---

    enum : int { SAVE_STATE_START = 0, SAVE_STATE_SAVING = 1, SAVE_STATE_DONE = 2 };     // saveState_
    static constexpr int SAVE_MODE_TAKE_DATA = -99;                                      // also writes the carry-over
    enum : int { SAVE_MENU_CONTINUE = 0, SAVE_MENU_NEWGAME = 1, SAVE_MENU_DELETE = 2 };  // result_ of the slot menu
    enum : int { USE_MENU_USED = 0, USE_MENU_CREATE = 1 };
    enum : int { EQUIP_MENU_COMPOSE = 0, EQUIP_MENU_EQUIP = 1 };
    enum : int { BCATEGORY_ENVIRONMENT, BCATEGORY_WORKSHOP, BCATEGORY_SIGHTSEEING, BCATEGORY_END };
    struct BuildEntry {
        int count;  // owned; below 0 the entry is a tool
        int model;
    };

    static Ref<SubForm> CreateResearchEnd(Ptr<Research> research);
    static Ref<SubForm> CreateChipInfo(const Ref<MapChip>& chip);
    static Ref<SubForm> CreateVehicleSelect(const std::string& text, const Vector<Ptr<Survival>>& items);

    void AddMenu(int menuId) { menus_.Add(menuId); }
    std::optional<int> FrameMenu(int backResult = RESULT_NONE);  // the id of the chosen entry
    void DrawMenu(Graphics& g, int type, bool cursor = true, bool alpha = false);
    void DrawCenterMenu(Graphics& g);  // the draw of the menus that open in the middle of the view
    void InitSubMenuNewsBanner();
    void UpdateSubMenuNewsBanner();
    void DrawSubMenuNewsBanner(Graphics& g);
    void AddTouchSubMenuNewsBanner(Graphics& g);
    void InitMainMenu();
    bool ProMainMenu();
    void DrawMainMenu(Graphics& g);
    void InitSystemMenu();
    bool ProSystemMenu();
    void InitEnemyMenu();
    bool ProEnemyMenu();
    void InitActionMenu();
    bool ProActionMenu();
    void InitItemMenu();
    bool ProItemMenu();
    void InitInfoMenu();
    bool ProInfoMenu();
    void DrawSubMenu(Graphics& g);
    void InitSaveMenu();
    bool ProSaveMenu();
    void InitUseItemMenu();
    bool ProUseItemMenu();
    void InitEquipMenu();
    bool ProEquipMenu();
    bool ProConfig();
    void DrawConfig(Graphics& g);
    void InitManual();
    bool ProManual();
    void DrawManual(Graphics& g);
    void InitSave();
    bool ProSave();
    void InitBuild();
    bool ProBuild();
    void DrawBuild(Graphics& g);
    bool OnTouchBuild(TouchEvent& e);
    void InitResearch();
    bool ProResearch();
    void DrawResearch(Graphics& g);
    bool ProResearchEnd();
    void DrawResearchEnd(Graphics& g);
    void InitChipInfo();
    bool ProChipInfo();
    void DrawChipInfo(Graphics& g);
    void InitRebuildPictureBook();
    bool ProRebuildPictureBook();
    void DrawRebuildPictureBook(Graphics& g);
    bool ProVehicleSelect();
    void DrawVehicleSelect(Graphics& g);

    // Medals for what is missing. A point is a Player::POINT; in the exchange 2 stands for money, not for medals.
    static constexpr int EXCHANGE_MONEY = 2;
    static constexpr int DIALOG_ID_EXCHANGE = 99;
    static Ref<SubForm> CreatePointCheckDialog(int point);
    Ref<SubForm> GetDialogExchangeMoney(int64_t missing, int point);  // null without an offer
    bool UpdateDialogExchangeMoney();
    Ref<SubForm> GetDialogExchangeMoneyFromCoin();
    bool ProGoldShop();

    // --- Voyages and islands (islands/) ---

    enum : int { OPEN_ROAD_TYPE_CAR = 0, OPEN_ROAD_TYPE_TRAIN = 1 };
    enum : int { VIEW_CHANGE_RETURN_HOME = 0, VIEW_CHANGE_SEARCH_ISLAND = 1, VIEW_CHANGE_MOVE_CAMERA = 2 };
    enum : int {
        VIEW_CHANGE_STEP_CHECK_RETURN = -1,
        VIEW_CHANGE_STEP_FADE_IN = 0,
        VIEW_CHANGE_STEP_FADE_OUT = 1,
        VIEW_CHANGE_STEP_MOVE_CAMERA = 2,
    };
    static constexpr int FADE_FRAMES = 10;

    static Ref<SubForm> CreateOpenRoad(int openType, int clientIndex, int islandID);
    static Ref<SubForm> CreateIslnadInfo(const Ref<WorldChip>& wChip);
    static Ref<SubForm> CreateArriveIsland(Ptr<Island> island, bool bySea);  // value4_ is 0 by sea
    static Ref<SubForm> CreateReturnHome(bool checkDialog);
    static Ref<SubForm> CreateArriveSearchIsland();
    static Ref<SubForm> CreateMoveCamera(int posX, int posY);            // home first, with a fade
    static Ref<SubForm> CreateMoveCamera(int posX, int posY, int wait);  // glides at once
    static Ref<SubForm> CreateFindIsland(const Ref<WorldChip>& wChip);
    static Ref<SubForm> CreateIslnadAllClear(Ptr<Island> island);

    static void FadeEffect(Graphics& g, bool in, int frame);
    static void DrawHeli(Graphics& g, int x, int y, int lift, int frame);
    void InitOpenRoad();
    bool ProOpenRoad();
    void DrawOpenRoad(Graphics& g);
    void InitIslandInfo();
    bool ProIslandInfo();
    void DrawIslandInfo(Graphics& g);
    bool ProInvestIsland();
    void DrawInvestIsland(Graphics& g);
    void InitArriveIslnad();
    bool ProArriveIslnad();
    void DrawArriveIslnad(Graphics& g);
    bool ProViewChange();
    void DrawViewChange(Graphics& g);
    void InitFindIsland();
    bool ProFindIsland();
    void DrawFindIsland(Graphics& g);
    void InitIslandAllClaer();
    bool ProMoneyTable();
    void DrawMoneyTable(Graphics& g);
    bool ProMyIslandInfo();
    void DrawMyIslandInfo(Graphics& g);

    // --- Companions (companions/) ---

    enum : int { BATTLE_EDIT_MODE_ALL = 0, BATTLE_EDIT_MODE_BATTLE = 1, BATTLE_EDIT_MODE_SEARCH = 2 };
    enum : int {
        ENEMY_LIST_MODE_STATE = -4,
        ENEMY_LIST_MODE_EQUIP = -3,
        ENEMY_LIST_MODE_BATTLE_EDIT = -2,
        ENEMY_LIST_MODE_USE_ITEM = -1,
    };
    enum : int {
        ENEMY_STATE_PAGE_STATE,
        ENEMY_STATE_PAGE_EQUIP,
        ENEMY_STATE_PAGE_SKILL,
        ENEMY_STATE_PAGE_AREA,
        ENEMY_STATE_PAGE_ALL,
    };
    enum : int { ENEMY_STATE_MODE_NORMAL = 0, ENEMY_STATE_MODE_BATTLE = 1 };
    enum : int { ENEMY_GOOD_BAY_MODE_DIALOG = 0, ENEMY_GOOD_BAY_MODE_DEL = 1 };
    enum : int { MASTER_LIST_MODE_LIST = 0, MASTER_LIST_MODE_SELECT = 1 };

    static Ref<SubForm> CreateBattleEdit(int mode);
    static Ref<SubForm> CreateEnemyState(const Array<int>& list, int focus, bool callBattle);
    static Ref<SubForm> CreateEnemyGoodBay(int mode);
    static Ref<SubForm> CreateMasterList(int mode);
    static Ref<SubForm> CreateBattleWin(const Ref<BattleCommand>& command);

    static void DrawBattleMembar(Graphics& g, int x, int y, int anchor, bool search);
    static void DrawParamLv(Graphics& g, int x, int y, int lv);
    static void DrawEquipSlot(Graphics& g, Enemy& enemy, int x, int y, int leaveOut = -1);
    void InitBattleEdit();
    bool ProBattleEdit();
    void DrawBattleEdit(Graphics& g);
    void InitBattleEditChangeMenu();
    bool ProBattleEditChangeMenu();
    void InitEnemyList();
    bool ProEnemyList();
    void DrawEnemyList(Graphics& g);
    void InitEnemyState();
    bool ProEnemyState();
    void DrawEnemyState(Graphics& g);
    void InitEquipList();
    bool ProEquipList();
    void DrawEquipList(Graphics& g);
    void InitSkillList();
    bool ProSkillList();
    void DrawSkillList(Graphics& g);
    bool ProCaptureEvent();
    void DrawCaptureEvent(Graphics& g);
    bool ProMasterList();
    void DrawMasterList(Graphics& g);
    void InitMasterMenu();
    bool ProMasterMenu();
    bool ProMasterHouse();
    void DrawMasterHouse(Graphics& g);
    void InitOperations();
    bool ProOperations();
    void DrawOperations(Graphics& g);
    void InitBattleWin();
    bool ProBattleWin();
    void DrawBattleWin(Graphics& g);

    // --- Exploration (exploration/) ---

    enum : int {
        GAME_EVENT_MODE_RESUCUE,
        GAME_EVENT_MODE_OPEN_ROAD,
        GAME_EVENT_MODE_OPEN_RAIL_ROAD,
        GAME_EVENT_MODE_OPEN_SKY_ROAD,
        GAME_EVENT_MODE_FIND_GUEST,
        GAME_EVENT_MODE_FIND_CHIP,
        GAME_EVENT_MODE_GET_EVENT,
        GAME_EVENT_MODE_GET_MONEY,
        GAME_EVENT_MODE_VEHICLE_LVUP,
    };

    static Ref<SubForm> CreateDepartureEvent(const std::string& text);
    static Ref<SubForm> CreateSearchEnd(const Ref<SearchCourse>& run);
    static Ref<SubForm> CreateBreakArea(Ptr<Area> area);
    static Ref<SubForm> CreateFindArea(Ptr<Area> area);
    // eventID is a row of AppData::eventMsgs_.
    static Ref<SubForm> CreateRescueEvent(int eventID, int charIndex);
    static Ref<SubForm> CreateOpenRoadEvent(int eventID, int mode, const std::string& rep);
    static Ref<SubForm> CreateFindGuest(int eventID, int charID);
    static Ref<SubForm> CreateFindChip(int eventID, int modelID);
    static Ref<SubForm> CreateGetEvent(int eventID, int scrID, int index, int getNum);
    static Ref<SubForm> CreateMoneyGetEvent(int eventID, int money);
    static Ref<SubForm> CreateVehicleLvup(int eventID, int modelID, const std::string& rep);

    // The blue result window; gives its top left corner in the view.
    static std::array<int, 2> DrawMoveWindow(Graphics& g, const std::string& title, int offsetY, int width, int height,
                                             int frame, int maxFrame, bool alpha);
    static std::array<int, 2> DrawMoveWindow(Graphics& g, const std::string& title, int offsetY, int width, int height,
                                             bool alpha) {
        return DrawMoveWindow(g, title, offsetY, width, height, 1, 1, alpha);
    }
    Offscreen::Layout GetLayout() const;  // of the area scenes' offscreen: the island view at its smallest zoom
    bool DynamicRender(Graphics& g, Offscreen& offscreen);
    void InitAreaSelect();
    bool ProAreaSelect();
    void DrawAreaSelect(Graphics& g);
    void InitDepartureEvent();
    bool ProDepartureEvent();
    void DrawDepartureEvent(Graphics& g);
    void InitSearchEnd();
    bool ProSearchEnd();
    void DrawSearchEnd(Graphics& g);
    void InitGameEvent();
    bool ProGameEvent();
    void DrawGameEvent(Graphics& g);
    void InitBreakArea();
    bool ProBreakArea();
    void DrawBreakArea(Graphics& g);
    void InitFindArea();
    bool ProFindArea();
    void DrawFindArea(Graphics& g);

    // --- Items, shops and records (items/, shops/, records/) ---

    enum : int { ITEM_TAB_ALL, ITEM_TAB_EQUIP, ITEM_TAB_ITEM, ITEM_TAB_SURVIVAL };  // value1_ of the item list
    enum : int { GOLD_GET_MODE_PLAY_BONUS = 0, GOLD_GET_MODE_INSTALL_BONUS = 1 };

    static Ref<SubForm> CreateSmithEquip(Ptr<Equip> equip);
    static Ref<SubForm> CreateGoldGetDialog(int value, int mode, bool add);  // value2_ is 0 when it adds the medals

    static int GetClearPointRank(int64_t total);
    void InitItemList();
    bool ProItemList();
    void DrawItemList(Graphics& g);
    void SetItemTab(int tab);
    void InitSurvivalLvUp();
    bool ProSurvivalLvUp();
    void DrawSurvivalLvUp(Graphics& g);
    void InitGacha();
    bool ProGacha();
    void DrawGacha(Graphics& g);
    void InitItemShop();
    bool ProItemShop();
    void DrawItemShop(Graphics& g);
    void SetShopTab(int tab);
    bool ProShowReserveCasket();
    void DrawShowReserveCasket(Graphics& g);
    bool ProLineup();
    void DrawLineup(Graphics& g);
    void InitHttpConnectErr();
    bool ProHttpConnectErr();
    void DrawHttpConnectErr(Graphics& g);
    void InitUserAgreement();
    bool ProUserAgreement();
    void DrawUserAgreement(Graphics& g);
    void FinishTerms();
    void InitClearPoint();
    bool ProClearPoint();
    void DrawClearPoint(Graphics& g);
    void InitHighScore();
    bool ProHighScore();
    void DrawHighScore(Graphics& g);
    bool ProPictureBook();
    void DrawPictureBook(Graphics& g);
    void InitTrophy();
    bool ProTrophy();
    void DrawTrophy(Graphics& g);
    bool ProPlayBonus();
    void DrawPlayBonus(Graphics& g);
    bool ProGoldGetDialog();
    void DrawGoldGetDialog(Graphics& g);

    // --- With a server (records/, online/) ---

    static Ref<SubForm> CreateNetRanking(bool mode);
    static bool IsPassOneDay();
    bool ProTotalRank();
    void DrawTotalRank(Graphics& g);
    void InitInstallBonus();
    bool ProInstallBonus();
    void DrawInstallBonus(Graphics& g);
    void FinishInstallBonus();
    void InitUserSend();
    bool ProUserSend();
    void DrawUserSend(Graphics& g);
    bool ProPassDecode();
    void DrawPassDecode(Graphics& g);
    bool ProRecoveryReceive();
    void DrawRecoveryReceive(Graphics& g);

    // --- Fields. The general ones mean something else in each screen, whose file gives them its own names. ---

    int type_;
    int x_, y_;                    // the origin of the drawing
    bool untilActiveHide_ = true;  // nothing is drawn before the first update
    int wait_ = 0;                 // updates until the screen runs and shows
    int loopCounter_ = 0;          // counts the updates
    int jingle_ = -1;              // played by the next update
    int dialogId_ = -1;            // the opener's tag of a question

    int mode_ = 0;
    int processStep_ = 0, tmpStep_ = 0;
    int frame_ = 0;
    int value1_ = 0, value2_ = 0, value3_ = 0, value4_ = 0;
    int arg1_ = 0;
    int select_ = 0, select2_ = 0, oldSelect_ = 0, selectX_ = 0, selectY_ = 0, focus_ = 0;
    int scrollValue_ = 0, scrollMaximum_ = 0;
    int page_ = 0, pagesNum_ = 0;
    std::string text_;  // empty: none
    Array<std::string> textAry_;
    Ref<TextLayout> textLay_;
    Rows ary1_, ary2_;
    Array<int> list1_;
    Array<Array<int>> qlist1_;
    Ref<ResourceManager> resEvent_;

    // A struct of the screen's own file, for what no field here holds. Made at the first call, dropped by Init.
    template <class T>
    T& Kept() {
        if (!kept_) kept_.New<T>().SetSize(1);
        return kept_.As<T>()[0];
    }

    // What a screen is about.
    Ref<MapChip> chip_;
    Ref<WorldChip> wChip_;
    Ptr<Consumables> consItem_;
    Ptr<Equip> equipItem_;
    Ref<Enemy> targetEnemy_;
    Ptr<Island> island_;

    // Dialogs, talks, events, news and the new game.
    Array<std::string> selectButtons_;
    int textIdx_ = 0;
    int talkType_ = 0;
    int humanCharaIndex_ = 0;
    std::string talkArg_;
    int eventType_ = 0;
    std::string eventText_;
    Array<int> eventAnim_;
    std::string newsHeadLine_;
    bool takeData_ = false;

    // Menus, building and research.
    inline static int mainMenuSelect_ = 0;
    Vector<int> menus_;  // MENU_ ids
    Ref<NewsBanner> newsBanner_;
    int saveState_ = SAVE_STATE_START;
    int buildCategory_ = 0;
    Array<Vector<BuildEntry>> buildList_;
    Ptr<Research> research_;
    int researchNumInputLR_ = 0;
    int pressTime_ = 0;
    Array<Ptr<Survival>> vehicleCommand_;
    Ptr<Survival> resultVehicle_;
    Ref<SubForm> dialogExchangeMoney_;
    int needPointType_ = 0;
    int64_t needMoney_ = 0;
    int needCoin_ = 0;

    // Voyages and islands.
    int fadeFrame_ = 0;

    // Companions.
    Ref<BattleCommand> command_;

    // Exploration.
    int eventID_ = 0;
    Ref<SearchCourse> endCourse_;
    int charPos_ = 0;
    int achievePoint_ = 0;
    int getGoldNum_ = 0;
    Flag perfectFirstGet_ = NO;
    Ptr<Area> breakArea_;
    Ref<Offscreen> imgGameScreenFindArea_;
    bool bDrawGameOffscreen_ = false;
    int scaleFrame_ = 0;
    int reserveMapType_ = 0;
    int oldCurrentMapIndex_ = -1;
    int orgScale_ = 0;

    // Items, shops and records.
    int createNum_ = 0;
    Ptr<Survival> lvupSurvival_;
    Ptr<Consumables> createCons_;
    Ptr<Equip> compEquip_;
    bool saveAuto_ = false;
    bool intro_ = false;
    Array<int64_t> clearPoint_;
    int64_t totalPoint_ = 0;
    Ref<ResourceManager> resFriend_;
    inline static bool httpConnectErrFirst_ = true;

    // With a server. What the worker writes is read only after th_ has become false.
    std::atomic<bool> th_ = false;
    bool rankMode_ = false;
    std::optional<Array<int64_t>> ranks_;  // none after a failed request
    JDate date_;
    std::string sendName_, sendAsk_;
    bool sendState_ = false;
    int sendStep_ = 0;
    int sendErrCode_ = -1;
    std::optional<std::string> passWord_, passDecode_;
    std::optional<Bytes> receiveData_;

private:
    bool IsVisible() const;

    Rows kept_;
};

}  // namespace sorel::game
