#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/java/Vector.h"
#include "base/value/Rect.h"
#include "codec/Property.h"
#include "core/Argb.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "game/ids/Common.h"
#include "game/ids/RecordSlots.h"
#include "game/island/map/RouteNode.h"
#include "game/state/drawing/DepthList.h"
#include "game/state/drawing/MapEffect.h"
#include "game/state/lib/Flag.h"
#include "game/state/lib/Geometry.h"
#include "game/state/lib/Table.h"
#include "game/state/lib/Values.h"
#include "host/threads/Lock.h"

namespace sorel::java::util {
class JCalendar;
class JTimeZone;
}  // namespace sorel::java::util
namespace sorel::varnu::form {
class FormBase;
}
namespace sorel::varnu::surface {
class TouchEvent;
}
namespace sorel::varnu::ui {
class Canvas;
class Graphics;
class Image;
class ResourceManager;
class Seb;
class Sprite;
}  // namespace sorel::varnu::ui

namespace sorel::game {

using varnu::ui::Graphics;
using varnu::ui::Image;
using varnu::ui::ResourceManager;
using varnu::ui::Seb;
using varnu::ui::Sprite;

class Area;
class BattleForm;
class BootForm;
class Character;
class ChipModel;
class Client;
class Consumables;
class Course;
class Enemy;
class Equip;
class FixEvent;
class GameForm;
class Group;
class Harvest;
class Human;
class Install;
class Island;
class Lineup;
class Map;
class MapChip;
class Motion;
class News;
class Player;
class Rebuild;
class Research;
class SearchEvent;
class Skill;
class SkillEffect;
class SkillGroup;
class Stage;
class SubForm;
class Survival;
class Talk;
class TitleForm;
class Trophy;
class VehicleModel;
class WorldChipModel;
class WorldMap;

// The game's one state object: whatever outlives a screen, and the helpers that all screens share. It belongs to the UI
// thread; only while the boot form is shown does its loader fill the tables and packages and write the system record.
class AppData : public Geometry, public Values {
public:
    static AppData& GetInstance();  // the first call starts it up
    static bool CheckInstance() { return apdat_ != nullptr; }
    AppData(const AppData&) = delete;
    AppData& operator=(const AppData&) = delete;

    inline static Ptr<varnu::ui::Canvas> canvas_;
    std::string platform_;

    Ref<BootForm> frmBoot_;
    Ref<TitleForm> frmTitle_;
    Ref<GameForm> frmGame_;  // a new one for every game
    Ref<BattleForm> frmBattle_;

    // Packages: the boot form loads them, the title form its own.
    Ref<ResourceManager> resCom_, resTitle_, resChip_, resVehicle_, resBody_, resHead_, resGame_, resEffect_, resEnemy_,
        resWindowItem_, resInstallBonus_, resWorldChip_, resVorlett_, resSound_;

    Table<ChipModel> chipModel_;
    Table<VehicleModel> vehicleList_;
    Table<Character> charList_;
    Table<Survival> survivalList_;
    Table<Enemy> enemyList_;
    Table<Stage> stageList_;
    Table<Group> groupList_;
    Table<Course> courseList_;
    Table<Motion> motionList_;
    Table<Island> islandList_;
    Table<WorldChipModel> worldChipModelList_;
    Table<FixEvent> eventList_;
    Table<SearchEvent> searchEventList_;
    Table<Skill> skillList_;
    Table<Research> researchList_;
    Table<Consumables> consList_;
    Table<Area> areaList_;
    Table<Client> clientList_;
    Table<Equip> equipList_;
    Table<News> newsList_;
    Table<SkillGroup> skillGroup_;
    Table<Rebuild> rebuildList_;
    Table<Talk> talkList_;
    Table<Harvest> harvestList_;
    Table<Trophy> trophyList_;
    Table<Lineup> lineupList_;
    Table<Install> installList_;
    Table<SkillEffect> skillEffectList_;
    Array<std::string> helpText_, occupationList_, notesList_;
    inline static Array<std::string> eventMsgs_;

    Own<Property> sysSave_;  // the system record; null until the boot form has read it

    // The game in play; all of it is new for every game.
    Own<Property> save_;  // null: no game is loaded. Its byte blocks are empty between saves.
    inline static int currentSaveSlot_ = 0;
    Ref<Player> player_;
    Ref<WorldMap> worldMap_;
    Array<Vector<Ref<Human>>> humans_;  // by HUMAN_…

    // --- Constants (AppDataConstants.cpp) ---

    static constexpr int COLOR_COMMAND_BG = Rgb(0xF5B569);
    static constexpr int COLOR_COMMAND_TEXT = Rgb(0x000000);
    static constexpr int COLOR_SELECT_BG = Rgb(0xF5B569);
    static constexpr int COLOR_FONT_BLACK = Rgb(0x1E1E1E);
    static constexpr int COLOR_FONT_LIGHTBLUE = Rgb(0x3C64C8);
    static constexpr int COLOR_FONT_GRAY = Rgb(0x808080);
    static constexpr int COLOR_FONT_BLUE = Rgb(0x0084FF);
    static constexpr int DEF_COLOR_BLACK = Rgb(0x1E1E1E);
    static constexpr int DEF_COLOR_WHITE = Rgb(0xFFFFFF);

    static constexpr int WINDOW1_WIDTH = 194;
    static constexpr int WINDOW1_HEIGHT = 148;
    static constexpr int BUTTON_ACCOUNTDELETE_VALUE = 20220808;
    static constexpr const char* NEWS_NAME = "南国トロピカル新聞";

    static const Array<Array<std::string>> RSFILENAMESS;  // by store and record
    static const Array<int> BGM;                          // the sounds that are music
    static const Array<std::string> softLabels_;          // by SOFT_…
    static const Array<std::string> BalloonTexts;         // by BALLOON_…
    static const Array<bool> isBalloonTextRed;
    static const Array<XY> DIRECT1;       // up, right, down, left
    static const Array<XY> DIRECT3;       // down, up, right, left: the order of the route search
    static const Array<int> DIRECT3_DIR;  // the same as places in DIRECT1
    static const Array<XY> VISIT_QUEUE_OFFSET;
    static const Array<int> jumpTable_;  // the height of a jump, frame by frame

    // --- The system record (AppDataSystemRecord.cpp) ---

    static Property MakeSystemRecord();  // with its defaults
    void InitSystemSaveData();
    bool LoadSystem();  // false when there is none yet; a damaged one throws
    void SaveSystem();
    // Reads it, or begins a new one. A damaged one is set aside; the new one lists the games that can still be read, by
    // their dates at once and by their names with RepairSlotSummaries, which needs the tables.
    void OpenSystem();
    void RepairSlotSummaries();
    const Bytes& SystemBlock(int slot) const;  // SYSSAVEB_…; a null one is empty
    void AddErrorLog(const std::string& log);  // saves the record, and never fails

    // The best scores and the most money, on this device and as the server last heard of them. Setting one neither
    // compares nor saves.
    int64_t GetHighScore() const { return sysSave_->lngs[SYSSAVEL_HIGHSCORE]; }
    void SetHighScore(int64_t score) { sysSave_->lngs[SYSSAVEL_HIGHSCORE] = score; }
    int64_t GetNetHighScore() const { return sysSave_->lngs[SYSSAVEL_NET_HIGHSCORE]; }
    void SetNetHighScore(int64_t score) { sysSave_->lngs[SYSSAVEL_NET_HIGHSCORE] = score; }
    int64_t GetMoneyHighScore() const { return sysSave_->lngs[SYSSAVEL_MONEY_HIGHSCORE]; }
    void SetMoneyHighScore(int64_t score) { sysSave_->lngs[SYSSAVEL_MONEY_HIGHSCORE] = score; }
    int64_t GettMoneyNetHighScore() const { return sysSave_->lngs[SYSSAVEL_MONEY_NET_HIGHSCORE]; }
    void SettMoneyNetHighScore(int64_t score) { sysSave_->lngs[SYSSAVEL_MONEY_NET_HIGHSCORE] = score; }

    // --- Games (AppDataNewGame.cpp, AppDataSave.cpp, AppDataLoad.cpp, AppDataCarryOver.cpp) ---

    void NewGame(int slot, Ref<Enemy> firstFriend, const std::string& islandName, bool takeData, bool hard);
    void LoadGame(int slot, bool automatic);  // after a failure no game is loaded
    void DropGame();                          // afterwards nothing points into the tables
    static Property MakeGameRecord();         // with its defaults
    static Property ReadGameRecord(int slot, bool automatic);

    // What the title lists of a saved game.
    struct SlotSummary {
        int date = EMPTY_SLOT;
        std::string name, money;
    };
    SlotSummary Summarise() const;         // of the game in play
    SlotSummary TryGame(Property record);  // throws unless it loads whole; afterwards no game is loaded

    // Converts the saves of the game's previous generation, once (AppDataOldSaves.cpp). It has to run before the server
    // client is set up, whose own record would replace the converted one.
    using OldSaveSource = std::function<std::optional<Bytes>(const std::string& name)>;
    void RestorationData(bool forcingRestore = false);
    void RestorationData(bool forcingRestore, const OldSaveSource& source);

    // From any thread. Callers save twice: the automatic record first, then the manual one.
    void SaveGame(bool automatic);
    void Lock() { stateLock_.lock(); }  // keeps saves away from a worker that reads the game
    void Unlock();
    int saveLine_ = 0;  // the step at which the last save failed

    // A slot's date code: year 1, month 4, 7:25 is 1040720, and splits into 1, 4 and 720.
    int GetSaveTime() const;
    static int GetSaveTime(int year, int month, int second);
    static std::array<int, 3> SplitSaveTime(int code);

    void SaveNextGame();  // keeps what a new game may take over

    // --- Sound (AppDataSound.cpp) ---

    void PlayBgm(int bgm);  // -1 stops the music
    void ResumeBgm();
    void PlaySe(int se);  // at the end of the frame, if it is one of the last two asked for
    void PlaySeFinal();
    void PlayJingle(int jingle);  // silences the music meanwhile
    static int GetMainBGM() { return 0; }
    int oldBgmId_ = -1;

    // --- Chance (AppDataRandom.cpp). UI thread only; no result is ever negative. ---

    static int GetRand(int range);                        // 0 to |range| - 1; for 0 the raw number
    static int GetRand(int range1, int range2);           // both ends included, but nothing below 0
    static int GetRandInt(int range);                     // as GetRand, but 0 for 0
    static int Random(int n);                             // as GetRand, and n below 1 goes to the error log
    static int RandomChoice(std::span<const int> ratio);  // an index by weight, or -1
    static int RandomChoice(std::span<const int> ratio, int ratioTotal);
    static void Randomize(int64_t seed);

    // --- The real date, medals (AppDataDate.cpp) ---

    static int64_t GetTimeSec();
    java::util::JTimeZone GetCalendarTimeZone();  // kept since it was first asked for, if this device knows it
    java::util::JCalendar GetCalendar(int64_t ms);
    int GetRealDate();                                    // the day of the month
    java::util::JCalendar GetNextDay4Hour(int64_t time);  // a bonus day begins at 4:00
    int64_t GetNextDay4HourSec(int64_t sec);              // from now until then
    int GetTicketNum() const;
    int GetNumGameMedals() const { return GetTicketNum(); }
    int GetMedalsNum() const { return GetTicketNum(); }
    int AddTicket(int add, int addType, int coinType);  // gives the new count

    // --- Game time (AppDataDate.cpp) ---

    static int GetSeason(int month);                // from 0
    static int GetSeasonTime(int month, int time);  // month from 1; seconds since the season began
    static int GetSeasonHour(int month, int time) { return GetSeasonTime(month, time) / TIME_HOUR; }
    static int DateToTime(int year, int month, int day, int time);
    static int DateToDays(int year, int month, int week) { return year * 336 + month * 28 + week * 7; }
    static bool CheckTimeZone(int time, int start, int end);  // the span may run past midnight
    static int FrameToMilliSecond(int frame) { return frame * 1000 / 20; }
    bool IsTimeEffectEnable() const { return save_->ints[SAVEI_QUALITY] == 1; }

    // --- Forms and commands (AppDataForms.cpp) ---

    static bool Push(const Ref<varnu::form::FormBase>& form);  // above the form whose hook runs
    static bool RemoveAllMenuForms();
    static bool RemoveAllSubForms();
    static bool IsTopForm(Ptr<const varnu::form::FormBase> form);
    static bool IsPushSoftLabel(int softlabel, int key = 0);  // the soft key that shows this label, or the key
    bool IsSelectModeNormal() const { return sysSave_->ints[SYSSAVEI_CUR_SELECT_TYPE] == 0; }

    // A menu entry in the current colour, on a bar when it is active. Gives its area: x, y, width, height.
    std::array<int, 4> DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                                   int margin, bool cursor, Ptr<const varnu::form::FormBase> form, int frame,
                                   int selectTextColor = COLOR_COMMAND_TEXT);
    // The same in a box of that width. It has a name of its own, as numbers and switches convert into each other.
    static std::array<int, 4> DrawCommandInBox(Graphics& g, const std::string& str, int x, int y, int w, int anchor,
                                               bool active);

    // --- Texts (AppDataTexts.cpp) ---

    static std::string CommaSeparate(int64_t value);
    static std::string Format(int v, int len, char pad);
    static std::string MakeQuery(const std::string& query, const std::optional<std::string>& param);
    // Fills "<0>", "<1>" … from the tab-separated arguments, then "<name>" and "<island>".
    std::string Replace(const std::string& text, const std::optional<std::string>& args = {}) const;
    static Array<int> GetIntArray(const std::string& src);                 // "1,2"
    static Array<Array<int>> GetInt2Array(const std::string& src);         // "1,2&3"
    static Array<Array<Array<int>>> GetInt3Array(const std::string& src);  // "1,2&3@4"
    static std::string GetHttpErrorText();
    static bool IsJapaneseStyle();  // also Chinese and Korean
    static bool IsKO();

    // --- Codes that players pass on, and the share sheet (AppDataSharing.cpp) ---

    static std::string PasswordEncode(const Bytes& src);
    static Bytes PassworDecode(const std::string& src);  // a FormatException for a mistyped code
    static bool CallTwitter(const std::string& title, const std::string& text);  // below an invitation to the game
    static bool CallIntroduction() { return CallTwitter("お友達にこのアプリを紹介", ""); }
    static bool SendMail(const std::string& /*address*/, const std::string& /*subject*/, const std::string& /*body*/) {
        return true;
    }

    // --- Windows and boxes (drawing/AppDataWindows.cpp) ---

    // With origin, what follows is drawn from the window's corner.
    void DrawWindow(Graphics& g, int width, int height, int top, const std::string& title, bool origin);
    void DrawMiniWindow(Graphics& g, int x, int y, int width, int height);
    // A blue panel that opens from its corner. It pushes a clip, which the caller pops.
    static void DrawMiniWindow(Graphics& g, int w, int h, int wipeRatio, bool center = true, int addOffsetY = 0);
    inline static std::array<int, 2> miniWindowPos{};
    void DrawBox(Graphics& g, int x, int y, int w, int h) { DrawBoxOrignal(g, x, y, x + w, y + h); }
    void DrawBoxOrignal(Graphics& g, int x1, int y1, int x2, int y2, int head = 0);
    enum : int {
        INFO_BAR_COLOR_BLUE,
        INFO_BAR_COLOR_YELLOW,
        INFO_BAR_COLOR_ORANGE,
        INFO_BAR_COLOR_GREEN,
        INFO_BAR_COLOR_BLUE2,
        INFO_BAR_COLOR_ORANGE2,
        INFO_BAR_COLOR_ORANGE3,
        INFO_BAR_COLOR_GREEN2,
        INFO_BAR_COLOR_BLUE3,
        INFO_BAR_COLOR_YELLOW2,
        INFO_BAR_COLOR_ORANGE4,
        INFO_BAR_COLOR_BLUE4,
        INFO_BAR_COLOR_ORANGE5,
        INFO_BAR_COLOR_PURPLE,
        INFO_BAR_COLOR_END,
    };
    static const std::array<int, INFO_BAR_COLOR_END> DEF_GRADATION_START_COLORS, DEF_GRADATION_END_COLORS,
        DEF_INFO_BAR_BORDER_COLORS;
    static void DrawGradationBox(Graphics& g, int x, int y, int w, int h, int colorType, int topColor, int bottomColor);
    static void DrawGradationBox(Graphics& g, int x, int y, int w, int h, int topColor, int bottomColor);
    static void DrawArcRect(Graphics& g, int x, int y, int w, int h, int r);
    static void FillArcRect(Graphics& g, int x, int y, int w, int h, int r);
    static void DrawFillArcRect(Graphics& g, int x, int y, int w, int h, int r, int fillColor, int lineColor);
    static void DrawFillArcRect(Graphics& g, int x, int y, int w, int h, int r, int r0, int g0, int b0, int r1, int g1,
                                int b1);
    // The colours are those of outline, face, lit edge and shaded edge.
    static void Draw3DBox(Graphics& g, int x, int y, int width, int height, const std::array<int, 4>& colors);

    // --- Numbers in a digit set of resCom_ (drawing/AppDataNumbers.cpp) ---

    // A character is the frame of its distance from '0'.
    void DrawNumImage(Graphics& g, int seb, int64_t value, int x, int y, int padding = 0, int anchor = 0);
    void DrawNumImage(Graphics& g, int seb, std::string_view header, int64_t value, std::string_view footer, int x,
                      int y, int padding = 0, int anchor = 0);
    // Gives the width.
    int DrawNumImage(Graphics& g, int seb, std::string_view value, int x, int y, int padding = 0, int anchor = 0);
    int DrawCommaNum(Graphics& g, int seb, int64_t value, int x, int y, int anchor);  // gives its left edge
    static int GetNumWidth(int64_t num);                                              // in digits
    static void DrawNumAnime(Graphics& g, std::string_view value, int seb, int x, int y, int padding, int anchor,
                             std::span<const int> table, int frame, bool reverse, int interval);
    void DrawNumStar(Graphics& g, int val, int x, int y);
    void DrawNumResearchIcon(Graphics& g, Research& res, int x, int y, int num);

    // --- Gauges and scroll bars (drawing/AppDataGauges.cpp). A ratio is in percent. ---

    void DrawMater(Graphics& g, int sebID, int x, int y, int ratio);
    static void DrawMater(Graphics& g, ResourceManager& res, int sebID, int x, int y, int ratio);
    void DrawScaleMater(Graphics& g, int sebID, int x, int y, int ratio, int width);
    static void DrawScaleMater(Graphics& g, ResourceManager& res, int sebID, int x, int y, int ratio, int width);
    static void DrawGauge(Graphics& g, int x, int y, int w, int value, int max, Seb& seb, int fillFrame = 3);
    static void DrawGauge(Graphics& g, int x, int y, int w, int value, int max, Seb& seb, int bgLeftFrame,
                          int bgRightFrame, int bgMiddleFrame, int fillFrame);
    static void DrawMeter(Graphics& g, int x, int y, int value, int max, int scaleNum, bool reverse, int anchor,
                          int height = 12);
    void DrawVerticalScroll(Graphics& g, int x, int y, int w, int h, int value, int maximum, int largeChange,
                            bool touch = false);
    static void DrawHorizontallScroll(Graphics& g, int x, int y, int w, int h, int value, int maximum, int largeChange);

    // --- Sprites cut, stretched and tiled (drawing/AppDataSprites.cpp) ---

    // Sizes named 1000 are per mille; without g, DrawSeb only measures.
    using Images = Array<Ref<Image>>;
    static Rect DrawSeb(Ptr<Graphics> g, int x, int y, Seb& seb, const Images& imgs, int frame, int w1000, int h1000,
                        int maxWidth = -1, int maxHeight = -1);
    static void DrawSeb(Graphics& g, int x, int y, Seb& seb, const Ref<Image>& img, int frame);
    static void DrawSebU(Graphics& g, int x, int y, Seb& seb, const Images& imgs, int frame, int ucnt);
    static void DrawSebU(Graphics& g, int x, int y, Seb& seb, const Images& imgs, int frame, int layer, int ucnt);
    static void DrawSebV(Graphics& g, int x, int y, Seb& seb, const Images& imgs, int frame, int vcnt);
    static void DrawSebReverse(Graphics& g, int x, int y, Seb& seb, int frame, const Images& imgs);
    static void DrawSebScale(Graphics& g, int x, int y, Seb& seb, int frame, int width, int height);
    static Rect GetBRectSeb(Seb& seb, int x, int y, int frame);
    static void DrawLong(Graphics& g, ResourceManager& res, int seb, int frame, int layer, int x, int y, int w);
    static void DrawRepeat(Graphics& g, ResourceManager& res, int seb, int frame, int x, int y, int layer = -1,
                           int width = 240);
    static Rect GetContainRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2);
    static Rect CompositeRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2);
    static Rect CompositeRect(const Rect& a, const Rect& b);  // Rect::Null leaves the other as it is

    // --- Depth lists, which put a picture's things in order (drawing/AppDataDepthLists.cpp) ---

    // Clear, insert, sort, draw.
    std::array<DepthList, ZLIST_END> gameObjects_;
    void ClearZSortObjects();
    void ClearZSortObjects(int zlist) { gameObjects_.at(zlist).Clear(); }
    void InsertGameObject(int zlist, int type, int id, int depth, int seb, int frame, int x, int y, int flag = 0,
                          int layer = -1, int alpha = 255);
    void InsertVehicleObject(int type, int id, int depth, int x, int y, int height, int frame, int dir,
                             int rideChar = -1);
    void Zsort(int zlist, bool quick = true) { gameObjects_.at(zlist).Sort(quick); }
    void DrawZSortObjects(Graphics& g, int zlist, int typeBits = GOBJTYPEBITS_ALL);
    bool CheckQuality() const;
    void DrawLight(Graphics& g, int x, int y, int strength, int sizeOff = 0) const;  // a fire's; strength up to 255
    static void DrawSebImage(Graphics& g, int x, int y, const Sprite& sp, const Ref<Image>& img, int scale = 1);

    // --- The animations of resEffect_ (drawing/AppDataEffectSprites.cpp). Nothing is drawn past the last frame. ---

    static bool IsMark(const Sprite& sprite);  // no picture, but a sound, a hit or a light
    int GetEffectMaxFrame(int seb) const;
    void DrawEffect(Graphics& g, int x, int y, int seb, int frame, bool se = true);
    void DrawEffect(Graphics& g, int x, int y, int seb, bool se = true);  // at its current frame
    void PlayEffectSe(int seb);
    bool CheckEffectHit(int seb, int frame) const;

    // --- What shows over the home island for a moment, at map pixels (drawing/AppDataEffects.cpp) ---

    Vector<MapEffect> effect_;
    void AddEffect(int type, int x, int y);
    void AddSetChipEffect(int paramType, int param, int x, int y, int wait);
    void AddEffectAddPoint(int type, int value, int x, int y);
    void AddEffAddMoney(int money, int x, int y, int anc);
    void AddEffAddHarvestMoney(int modelID, int money, int x, int y, int anc);
    void RemoveSetChipEffect();
    bool SearchEffect(int type) const;
    void UpdataEffect();
    void RegistZSortEffect(int ofx, int ofy);
    void DrawMainAreaEffect(Graphics& g, int ofx, int ofy);
    // Digits and commas after a backslash; gives the width. withSigns adds the commas and the money sign.
    static int DrawMoneyNumImage(Graphics& g, std::string_view value, int seb, int x, int y, int padding, int anchor,
                                 Flag withSigns);

    // --- The map (AppDataMapQueries.cpp) ---

    // For a goal that a route search didn't reach: its cheapest reached neighbour by one of MapChip's NROUTE_ layers
    // (-1: either), and the cell itself when it has such a neighbour.
    static Ptr<RouteNode> GetNearNeighborNode(const Map& map, RouteMap& nodeMap, int x, int y, int routeType);
    static Ref<MapChip> GetLowestMapChip(const Map& map, RouteMap& nodeMap, int xi, int yi);
    int GetTimeZone() const;  // TIME_ZONE_

    // --- Events (events/AppDataEvents.cpp) ---

    // The pump: with the id of the island screen, events start by their conditions and waits run down. True when it
    // pushed a window.
    bool ExeEvent(int state);
    bool StartEvent(int index);
    bool StartEvent(int index, int charType, int charIndex, const std::string& rep);
    bool CheckEvent(int index);
    static Ptr<const Array<int>> SearchScript(const Array<Array<int>>& script, int scrId);  // the first such line
    bool OpenAreaEvent();                      // after a load: queues again what should have opened an area and didn't
    bool PlayBonusCount();                     // true once for each minute of play
    std::optional<int64_t> playBonusTmpTime_;  // steady clock
    int playBonusTmpSec_ = 0;

    // Scripts with a message to pop up, which wait for whoever takes them.
    struct PopupScript {
        Array<int> script;
        int popId;
        std::string popMsg;
    };
    Vector<PopupScript> popupScriptBuffer_;
    void AddPopupScriptBuffer(Array<int> script, int popId, std::string popMsg) {
        popupScriptBuffer_.Add({std::move(script), popId, std::move(popMsg)});
    }

    // --- Messages that slide in over the island (events/AppDataPopups.cpp) ---

    struct Popup;
    Vector<Ref<Popup>> popupBuff_;
    void AddPopup(const std::string& txt, int charID = -1);  // with the face of that row of charList_
    void RemoveAllPopup() { popupBuff_.Clear(); }
    void UpdataPopup();
    void DrawPopup(Graphics& g, int ofx, int ofy);

    // --- Balloons (events/AppDataBalloons.cpp) ---

    static void DrawBalloon(Graphics& g, int type, int x, int y, int leftAdd = 0, int rightAdd = 0);
    // With a room of that width on its right, which gets its edges in the balloon's coordinates: the tail is at 0, 0.
    static void DrawBalloonWith(Graphics& g, int type, int x, int y, int width,
                                const std::function<void(Graphics& g, int left, int right)>& drawRoom);
    void DrawBalloonOld(Graphics& g, int type, int x, int y);

    // --- The title's button that deletes the account (AppDataAccount.cpp) ---

    static bool IsAccountDeleteEnable();
    void AccountDeleteButton(Graphics& g, int x, int y, int anchor);  // nothing where the platform offers none
    bool AccountDeleteEvent(varnu::surface::TouchEvent& event);       // true when the touch was the button's

    // --- The queues of guests (AppDataVisitQueues.cpp) ---

    int GetVisitLastLineQueueIndex(int humanType, int xi, int yi) const;  // the last place at a cell; -1 for none
    int GetGoVisitNum(int humanType, int xi, int yi) const;               // also those who are still on their way
    static XY GetVisitOrderPosition(int ax, int ay, int index, int dir);

private:
    struct SoundEffect {
        int request = 0;                  // its turn in this frame; 0: not asked for
        std::optional<int64_t> playedAt;  // in milliseconds of the steady clock
    };

    AppData();
    void Init();
    void ChooseSlot(int slot);
    void InitGameData(Property record, bool newGame);
    void ReadGame(Property record);
    void OnSaveGame(bool automatic);
    void LoadNextGame();

    inline static Ptr<AppData> apdat_;

    host::Lock stateLock_;
    Array<SoundEffect> soundEffects_;
    int playSeCount_ = 0;
};

}  // namespace sorel::game
