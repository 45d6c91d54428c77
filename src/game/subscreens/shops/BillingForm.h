#pragma once

#include <cstdint>
#include <string>

#include "game/island/player/Player.h"
#include "game/screens/shell/MyFormBase.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

class Consumables;

// The form of the gold shop and of the medal history.
class BillingForm : public MyFormBase {
public:
    static constexpr int FORMID_BILLING = 900;
    enum : int { TYPE_GOLD_SHOP = 3, TYPE_MEDAL_HISTORY = 5 };
    enum : int { GOLD_SHOP_GET_LIST, GOLD_SHOP_GREETING, GOLD_SHOP_BUY };

    // A row of the gold shop. Sets cost medals, everything else money.
    struct Offer {
        enum Kind { ITEM_SET = 1, HIGH_SPEED, TAKE_DATA, CAPTURE_PERMIT, AUTO_BATTLE, ITEM };

        bool IsAffordable(const Player& player) const {
            return (kind == ITEM_SET ? player.GetGoldPoint() : player.GetMoney()) >= price;
        }

        Kind kind;
        std::string name;
        int64_t price;
        Ptr<Consumables> item;
        int quantity = 1;
    };
    static constexpr int OFFER_ROWS = 5;  // visible at once

    explicit BillingForm(int type = 0, bool bUpdateLabel = false);

    // --- The form (BillingForm.cpp) ---

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool CheckMainWindow() override { return false; }
    std::string ToString() override;
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;
    bool OnTouchEvent(TouchEvent& e) override;

    bool IsShopType() const { return type_ == TYPE_GOLD_SHOP; }
    void SetSoftlabel();
    void ScrollControl(int num, int showMax);
    void ScrollUpdate(int num, int showMax) { ScrollUpdate(num, showMax, select_); }
    void ScrollUpdate(int num, int showMax, int value);

    // --- The gold shop (BillingFormGoldShop.cpp, BillingFormGoldShopDraw.cpp) ---

    bool ProGoldShop();
    void RefreshMarketList(bool force);
    void RefreshShopBalloon(bool reflect);
    void SetShopBalloon(const std::string& text);  // an empty one hides it
    void GotoExchangeMoney(int64_t price);
    void DrawGoldShop(Graphics& g);

    // --- The medal history (BillingFormHistory.cpp) ---

    void InitMedalHistory();
    bool ProMedalHistory();
    void DrawMedalHistory(Graphics& g);

    // --- Widgets (BillingFormWidgets.cpp). Scroll bars, gradients and plain rectangles are those of SubForm. ---

    static constexpr int MiniBoxX = 8, MiniBoxY = 178, MiniBoxWidth = 214;

    // Colours go from the outline inwards.
    static void DrawLine(Graphics& g, int x1, int y1, int x2, int y2, int c);
    static void DrawDotLine(Graphics& g, int x1, int y1, int x2, int y2, int c);
    static void DrawRect2(Graphics& g, int x, int y, int w, int h, int c1, int c2);
    static void DrawRect3(Graphics& g, int x, int y, int w, int h, int c1, int c2, int c3);
    static void FillRect3(Graphics& g, int x, int y, int w, int h, int c1, int c2, int c3);
    static void FillRect4(Graphics& g, int x, int y, int w, int h, int c1, int c2, int c3, int c4);
    static void FillRectShadow(Graphics& g, int x, int y, int w, int h, int line, int shadow, int fill);
    static void DrawObi(Graphics& g, int x, int y, int w, int h, int edge, int fill);  // a band
    static void DrawMiniBox(Graphics& g, int x, int y, int w);
    static void DrawCoinBox(Graphics& g, int x, int y, int w, int h, int c1, int c2);
    void DrawButton(Graphics& g, const std::string& text, int x, int y, int index, int anchor);
    // The commands of SubForm. Without a margin they have 1 pixel on each side, and 4 when they can be touched.
    Rect DrawCommand(Graphics& g, const std::string& text, int x, int y, bool active, bool cursor);
    Rect DrawCommand(Graphics& g, const std::string& text, int x, int y, int anchor, bool active, bool cursor);
    Rect DrawCommand(Graphics& g, const std::string& text, int x, int y, int anchor, bool active, bool cursor,
                     const TouchCommand& touch);
    Rect DrawCommand(Graphics& g, const std::string& text, int x, int y, int anchor, bool active, int margin,
                     bool cursor, const TouchCommand& touch = {});
    Rect DrawCommand(Graphics& g, const std::string& text, int x, int y, int anchor, bool active, int margin,
                     bool cursor, int color, const TouchCommand& touch);
    Rect DrawCommand(Graphics& g, const std::string& text, int x, int y, int w, int anchor, bool active, bool cursor,
                     const TouchCommand& touch);

    const int type_;
    int processStep_ = GOLD_SHOP_GET_LIST;
    int select_ = 0, scrollValue_ = 0;
    int loopCounter_ = 0;  // counts the updates
    int frame_ = 0;
    int value1_ = 0;             // updates until the merchant asks again
    Ref<SubForm> question_;      // whether to pay the price
    bool hasCompanion_ = false;  // the application that pays the install bonus is there
    std::string text_;
    Vector<Offer> ary1_;
    Vector<Player::CoinHistory> aryIncrease_;

private:
    bool untilActiveHide_ = true;
    bool bUpdateLabel_;
};

}  // namespace sorel::game
