/*
 * Reports no new goods, and answers both requests for a shop screen with a dialog from SubForm, so
 * callers still get a form to show.
 */
#include "game/standins/NotYet.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/shops/ShopDoors.h"

namespace sorel::game {

NOT_YET bool HasNewGoods() { return false; }
NOT_YET Ref<MyFormBase> CreateGoldShop() { return SubForm::MakeDialog("Gold shop"); }
NOT_YET Ref<MyFormBase> CreateMedalHistory() { return SubForm::MakeDialog("Medal history"); }

}  // namespace sorel::game
