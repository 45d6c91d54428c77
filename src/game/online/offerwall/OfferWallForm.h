#pragma once

#include "game/screens/shell/MyFormBase.h"

namespace sorel::game {

// Waits while the offer wall is open, or turns the wall's balance into medals. The balance is kept until the player has
// confirmed the report.
class OfferWallForm : public MyFormBase {
public:
    static constexpr int FORMID_OFFERWALL = 907;
    enum : int { TYPE_GET_OFFER_WALL = 0, TYPE_OFFERWALL = 1 };

    static void ShowOfferwall();   // unless it is open
    static bool AcquireBalance();  // true when it opened the report

    explicit OfferWallForm(int type) : MyFormBase(FORMID_OFFERWALL), type_(type) {}

    bool Init() override;
    bool Update() override;
    void Draw(varnu::ui::Graphics& g) override;
    bool Finish() override;
    bool CheckMainWindow() override { return false; }
    std::string ToString() override { return "OfferWallForm"; }

private:
    static bool IsOpen(int type);
    void UpdateWall();
    void UpdateReport();
    void DrawReport(varnu::ui::Graphics& g);
    void DrawStage(varnu::ui::Graphics& g, int left, int top);
    void DrawCount(varnu::ui::Graphics& g, int top);
    void DrawDelivery(varnu::ui::Graphics& g, int left, int top);

    int type_;
    int balance_ = 0;  // what this report delivers; more may arrive meanwhile
    int frame_ = 0;
    std::string countText_;
    Ref<varnu::ui::ResourceManager> resBilling_;
};

}  // namespace sorel::game
