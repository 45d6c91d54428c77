#pragma once

#include "core/Ref.h"

// What the menus need of the shops.
namespace sorel::game {

class MyFormBase;

bool HasNewGoods();  // the item shop offers something that is still marked as new
Ref<MyFormBase> CreateGoldShop();
Ref<MyFormBase> CreateMedalHistory();

}  // namespace sorel::game
