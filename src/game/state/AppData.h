#pragma once

namespace sorel::game {

// The state of the game: its tables, packages, records and forms, and the helpers that every screen uses.
class AppData {
public:
    // --- Start, records and values (state/) ---

    // --- End of start, records and values ---

    // --- Loading the tables (screens/start/, state/data/) ---

    // --- End of loading the tables ---

    // --- Windows, numbers, gauges and sprites (state/drawing/) ---

    // Windows and boxes (drawing/AppDataWindows.cpp). With origin, what follows is drawn from the window's corner.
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

    // Numbers in a digit set of resCom_ (drawing/AppDataNumbers.cpp). A character is the frame of its distance from
    // '0'.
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

    // Gauges and scroll bars (drawing/AppDataGauges.cpp). A ratio is in percent.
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

    // Sprites cut, stretched and tiled (drawing/AppDataSprites.cpp). Sizes named 1000 are per mille; without g, DrawSeb
    // only measures.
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

    // --- End of windows, numbers, gauges and sprites ---

    // --- Depth lists and map effects (state/drawing/) ---

    // --- End of depth lists and map effects ---

    // --- Events, pop-ups and balloons (state/events/) ---

    // Events (events/AppDataEvents.cpp). ExeEvent is the pump: with the id of the island screen, events start by their
    // conditions and waits run down. It answers true when it pushed a window.
    bool ExeEvent(int state);
    bool StartEvent(int index);
    bool StartEvent(int index, int charType, int charIndex, const std::string& rep);
    bool CheckEvent(int index);
    static Ptr<const Array<int>> SearchScript(const Array<Array<int>>& script, int scrId);  // the first such line
    bool OpenAreaEvent();                      // after a load: queues again what should have opened an area and didn't
    bool PlayBonusCount();                     // true once for each minute of play
    std::optional<int64_t> playBonusTmpTime_;  // steady clock
    int playBonusTmpSec_ = 0;

    // Messages that slide in over the island (events/AppDataPopups.cpp), and balloons (events/AppDataBalloons.cpp).
    struct Popup;
    Vector<Ref<Popup>> popupBuff_;
    void AddPopup(const std::string& txt, int charID = -1);  // with the face of that row of charList_
    void RemoveAllPopup() { popupBuff_.Clear(); }
    void UpdataPopup();
    void DrawPopup(Graphics& g, int ofx, int ofy);
    static void DrawBalloon(Graphics& g, int type, int x, int y, int leftAdd = 0, int rightAdd = 0);
    void DrawBalloonOld(Graphics& g, int type, int x, int y);

    // --- End of events, pop-ups and balloons ---
};

}  // namespace sorel::game
