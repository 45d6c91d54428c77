#pragma once

#include <array>
#include <climits>
#include <cstdint>
#include <optional>
#include <string>

#include "base/java/Vector.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "game/screens/shell/MyFormBase.h"
#include "graphics/backend/Offscreen.h"

namespace sorel::varnu::ui {
class ResourceManager;
}

namespace sorel::game {

class ChipModel;
class Human;
class Island;
class MapChip;
class SubForm;
class WorldChip;

// The island screen, on which the game is played. It shows an island or the sea chart, steps everything that lives
// there and the clock, and opens the other screens above itself. Every new or loaded game has its own.
class GameForm : public MyFormBase {
public:
    enum { STATE_MAIN, STATE_BUILD, STATE_DESTRUCT, STATE_MAP_SELECT, STATE_MAP, STATE_BUILD_ROAD, STATE_REPLACE };
    enum { MODE_MAIN, MODE_MAP };  // an island, or the sea chart
    enum { CAMERA_MODE_NORMAL, CAMERA_MODE_PURSUIT };
    enum { FADE_NONE = -1, FADE_IN, FADE_OUT };
    static constexpr int FADE_MAX_FRAME = 5;
    static constexpr int SHOW_NAME_TIME = 60;
    static constexpr int SCALE_SMALLEST = 60;  // percent, on a narrow view
    // The phases of a trophy's announcement.
    enum { TROPHY_SLIDE_IN, TROPHY_DROP, TROPHY_SPARKLE, TROPHY_CHEER, TROPHY_AWARD };

    // The part of the game view under the top bar. While the map's picture is drawn, VIEW_W and VIEW_H are the size of
    // the visible world instead.
    static constexpr int MAIN_VIEW_X = 0, MAIN_VIEW_Y = 25, MAIN_VIEW_W = 240, MAIN_VIEW_H = 215;
    inline static int VIEW_X = MAIN_VIEW_X, VIEW_Y = MAIN_VIEW_Y, VIEW_W = MAIN_VIEW_W, VIEW_H = MAIN_VIEW_H;

    using XY = std::array<int, 2>;  // auto [x, y] = …

    GameForm();
    ~GameForm() override;

    // --- States and the step (GameForm.cpp, GameFormUpdate.cpp, GameFormStep.cpp, GameFormClock.cpp) ---

    bool Init() override;
    bool Update() override;
    bool Finish() override;
    // Lets go of whoever is followed. The press after one that went back is no wish to leave.
    bool ProcessBackKey() override;
    bool SpendsAtOnce() const override;
    std::string ToString() override;
    void ChangeState(int state);
    void SetStateSoftLabel(int state);
    void SetFadeType(int type);
    bool IsBuildState() const;
    bool IsIslandRunning() const { return state_ == STATE_MAIN || state_ == STATE_MAP; }  // else time stands still
    bool IsHomeView() const;  // the player's own island is shown
    bool IsMapView() const;   // the sea chart is shown, or is the entry chosen in STATE_MAP_SELECT
    void _update(int frameCount);
    void ProgressTime(int add);
    void AutoSave();
    bool SaveBeforeClosing();  // false when the game is in no state to be saved

    int state_ = STATE_MAIN;
    int mode_ = MODE_MAIN;
    int frame_ = 0;        // steps since the state changed
    int loopCounter_ = 0;  // updates
    bool init_ = false;
    Ref<SubForm> menu_;
    Array<int> mapSelectList_;  // Player::MAP_TYPE_; empty outside STATE_MAP_SELECT
    int mapChangeSelect_ = 0;
    int mapChangeSelectOld_ = -1;
    int showIslandNameTime_ = 0;
    int fadeType_ = FADE_NONE;
    int fadeFrame_ = 0;
    bool autoSave_ = false;  // is due at the end of this update
    bool irregularSearchCheck_ = false;
    inline static int playBonusCheck_ = 0;  // updates until the bonus is offered, once in a run of the program
    int errFunc_ = 0;                       // how far the screen got, for the error report
    int errLine_ = 0;

    // --- Camera and zoom (GameFormCamera.cpp) ---

    void ViewChange();
    void StartPursuit();  // of the focus; the first time it is explained
    int GetScale() const { return mode_ == MODE_MAP ? 100 : scale_; }
    int GetScaleMin() const;
    static int GetScaleMax() { return 200; }
    void SetScale(int scale);
    int GetGameWidth() const;  // of the visible world
    int GetGameHeight() const;
    int GetViewOffsetX() const { return VIEW_X - camX_; }  // where the world's origin lies in the map's picture
    int GetViewOffsetY() const { return VIEW_Y - camY_; }
    void SetCursor(int x, int y, bool limit = true);  // the camera follows
    void SetCameraPosition(int x, int y);             // the cursor follows

    int scale_ = 100;  // percent
    int camX_ = 0;     // the view's top-left corner in the world
    int camY_ = 0;
    int mapCursorX_ = 0;  // on the sea chart; the player keeps the cursors of the islands
    int mapCursorY_ = 0;

    // --- The map's picture (GameFormMapImage.cpp) ---

    void MakeOffscreen();
    void DisposeOffscreen();  // the next Draw makes them anew
    void InitOffscreen();
    void ResetOffscreen() { qCamX_ = qCamY_ = INT_MAX; }
    static Offscreen::Layout GetLayout();
    static Offscreen::Layout GetLayoutTop();
    bool DynamicRender(Graphics& g);
    bool DynamicRenderTop(Graphics& g);
    void UpdateOffscreen(Graphics& g);  // the background and all that is flat
    bool DrawOffscreen(Graphics& g);
    bool DrawOffscreenMap(Graphics& g);

    Ref<Offscreen> imgGameScreen_;
    Ref<Offscreen> imgGameScreenTop_;
    bool requestUpdateOffscreen_ = false;  // the last frame showed the map
    int qCamX_ = INT_MAX;                  // the camera of the last picture
    int qCamY_ = INT_MAX;

    // --- The frame (GameFormDraw.cpp, GameFormChart.cpp) ---

    void Draw(Graphics& g) override;
    void _draw(Graphics& g);
    void DrawMapImage(Graphics& g);  // and the top bar
    void DrawMainArea(Graphics& g);
    void DrawMapArea(Graphics& g);
    static int GetIslandIcon(Ptr<const Island> island);  // an animation of resGame_

    int oldDrawAreaW_ = -1;
    int oldDrawAreaH_ = -1;

    // --- The time of day (GameFormSky.cpp) ---

    void DrawSky(Graphics& g, int scale);
    void DrawScaleSky(Graphics& g, int scale, int x, int y, int width, int frame);
    static std::array<int, 2> GetSkyAlphas(int minute);  // of the veils of dusk and of night
    static std::array<int, 3> GetBackColor();            // red, green, blue
    static std::array<int, 3> GetBackColor(int minu);

    int skyPosX_ = 0;  // in quarter pixels

    // --- Panels (GameFormPanels.cpp, GameFormInfoBars.cpp, GameFormBuildBar.cpp) ---

    void UpdateOffscreenTopBar(Graphics& g);
    void DrawPointPanel(Graphics& g);
    void DrawIslandName(Graphics& g);  // counts showIslandNameTime_ down
    void DrawBottomChipInfo(Graphics& g, int ofsX, int ofsY, Ptr<MapChip> curChip);
    void DrawChipInfo(Graphics& g, Ptr<MapChip> chip, int ofX, int ofY, bool areaInfo, int barOffset);
    static void DrawDownBar(Graphics& g, int x, int y, int w);  // the ground of a bar; see BottomBar
    static int ANCRX(int value);  // an x of a bar that is 240 wide, kept at its distance from the right end
    void DrawHumanInfo(Graphics& g, Ptr<Human> human);
    void DrawMapSelect(Graphics& g, int x, int y);
    void DrawTrophyEvent(Graphics& g, int ofsX, int ofsY);

    // What the top bar shows; -1 after a reset.
    int offYear_ = -1, offMonth_ = -1, offHour_ = -1;
    int64_t offMoney_ = -1;
    bool refreshTopBar_ = true;
    int oldGameWidth_ = 0, oldGameHeight_ = 0;
    bool drawBottomChipInfoFlag_ = false;  // both are set by the overlays
    bool drawHumanInfoFlag_ = false;
    int drawBottomChipInfoOpenFrame_ = 0;
    int drawBottomChipInfoCloseFrame_ = 0;

    // --- Keys and the cursor (GameFormKeys.cpp, GameFormCursor.cpp, GameFormPicking.cpp) ---

    static constexpr int CURSOR_HIDE_WAIT = 40;

    bool Key();
    static int CheckList(const Array<int>& ary, int key);  // its place, and the first when it isn't there
    bool MoveCursor();                   // by the arrows, an edge of the view or a flick; true when it moved
    void SetPlayerCursor(bool sailing);  // onto the player's figure; with sailing, onto its home while it is at sea
    XY GetCursor() const;                // of the map that is shown
    void PutCursor(int x, int y);        // the camera stays
    void CenterCursor() { SetCursor(camX_ + GetGameWidth() / 2, camY_ + GetGameHeight() / 2); }
    bool IsPointing() const;  // the cursor or a finger shows which cell is meant
    XY GetDrugPos() const;    // the point aimed at: where the finger is or just was, else the cursor
    XY GetCurCellLocation() const;
    Ref<MapChip> GetChipAt(XY point) const;
    Ref<MapChip> GetSeenChip(XY point) const;  // or the building or area whose picture hides that one
    Ref<MapChip> GetCursorChip() const;
    Ref<WorldChip> GetCursorWorldChip() const;
    bool CheckTouchCell(int xi, int yi, int tx, int ty) const;  // with a margin for fingers
    static bool CheckTouchHuman(const Human& human, XY point);
    Ref<Human> GetTouchHuman() const;
    Ref<Human> GetCursorHuman(XY point) const;  // needs a closer aim than a finger

    struct DragEnd {
        int x, y;
        int wait;  // updates for which it stays the drag point
    };
    std::optional<XY> drugPos_;  // the map point under the finger
    std::optional<DragEnd> drugEndPos_;
    Ref<Human> focus_;  // under the cursor, or followed by the camera
    int cameraMode_ = CAMERA_MODE_NORMAL;
    Weak<varnu::form::FormBase> pursuitTalk_;  // explains it, and doesn't end it as other windows do
    int64_t lastKeyTime_ = 0;                  // milliseconds of the steady clock
    int64_t diffKeyTime_ = 0;
    int cursorPressCnt_ = 0;  // moves in a row
    int cursorHideWait_ = 0;

    // --- Touches (GameFormTouch.cpp) ---

    // A dragged building scrolls the map within these distances of the view's edges.
    static constexpr int SCROLL_EDGE = 24, SCROLL_EDGE_BOTTOM = 46;
    struct Arrows {
        bool up = false, right = false, down = false, left = false;
    };

    bool OnTouchEvent(varnu::surface::TouchEvent& e) override;
    void SetTouchValue(int type, int value) override;
    bool IsDraggingBuildCursor() const;
    Arrows GetTouchedEdges() const;

    int pinchScaleValue_ = 120;
    int keyZoomFrame_ = 0;          // of the last step by a zoom key
    bool touchDragCamera_ = false;  // the finger holds the map,
    bool touchBuildDrag_ = false;   // or the building cursor
    XY clickedPlot_ = {-1, -1};     // the last one while building
    int touchBuildDragFrame_ = 0;
    int buildDownX_ = 0, buildDownY_ = 0;  // where it came down
    bool buildLock_ = false;               // and it hasn't really left that place
    bool touchCursorRevision_ = false;     // the cursor lies off the view's centre, and returns before it moves
    std::optional<XY> touchCameraPoint_;   // the last movement of this finger
    std::array<float, 2> touchCameraSpeed_{}, touchCameraDecimal_{};  // of a flick

    // --- Building (GameFormBuilding.cpp, GameFormRoads.cpp) ---

    bool BuildMode(int no);  // each takes a row of the cell models
    bool DestructMode(int destructNo);
    void ReplaceMode(int des);
    void KeyBuilding();
    Vector<XY> GetBuildRoadList() const;  // the cells from the road's start to the cursor, in a straight line
    XY GetBuildRoadLastLocation() const;
    int GetBuildRoadPrice() const;
    int DestructRoadPrice() const;
    bool HasRoadStart() const { return buildRoadStartX_ != -1; }
    void SetRoadStart(Ptr<const MapChip> chip);  // null: none
    void BuildRoad();
    void DestructRoad();
    void RefundWood(const MapChip& chip, const ChipModel& model);

    int buildNo_ = 0;
    int buildRoadStartX_ = -1, buildRoadStartY_ = -1;
    int buildEffectX_ = -1, buildEffectY_ = -1, buildEffectWait_ = 0;  // the last cell worked on
    int replaceX_ = -1, replaceY_ = -1, replaceModel_ = -1;
    int destructID_ = -1;
    bool isPlotChosen_ = true;  // to be removed: by an arrow or the pointer

    // --- Marks over the island (GameFormOverlays.cpp, GameFormPointer.cpp) ---

    void DrawOverlays(Graphics& g, int ofX, int ofY, Ptr<MapChip> cursor);  // into the island's picture
    void DrawPointer(Graphics& g, int ofX, int ofY, Ptr<MapChip> cursor);
    void DrawDragEdges(Graphics& g);  // onto the screen
    static void DrawNoHouseInfo(Graphics& g, const ChipModel& model, int x, int y);

    int constructBlinkWait_ = 0;
    int buildTouchFrame_ = 0;

    // --- Voyages, the strips and the music (GameFormSailing.cpp, GameFormStrips.cpp, GameFormMusic.cpp) ---

    static constexpr std::array<int, 10> waveTable_{0, -1, -2, -2, -1, 0, 1, 2, 2, 1};
    static constexpr std::array<int, 6> cloudPosRatio_{20, 60, 80, 90, 110, 125};  // percent of the voyage

    bool ProSailing();
    void PlayBGM();
    void DrawBottomStrip(Graphics& g);
    void DrawSailing(Graphics& g, int ofx, int ofy, bool isBattle);

    Ref<varnu::ui::ResourceManager> resSailingBack_;
    bool firstInit_ = false;      // drawSailingCam_ has its first value
    float drawSailingCam_ = 0;    // where the vessel is shown, in pixels of the strip
    bool drawExMapFlag_ = false;  // an island rises: the chart is drawn cell by cell, and shakes
    int shakeX_ = 0, shakeY_ = 0;
    int bgmStep_ = 0;
    int bgmFadeFrame_ = -1;
    int fadeVolume_ = -1;  // the last that a fade has set
    int bgmOldTimeZone_ = -1;
    int bgmIndex_ = -1;
    bool firstIntro_ = false;  // the opening tune was started
    bool bgmIntro_ = false;    // and has played out
};

}  // namespace sorel::game
