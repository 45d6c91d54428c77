#pragma once

#include "core/Argb.h"
#include "graphics/Graphics.h"

// What a menu tells of its entries before they are opened. An id is one of SubForm's MENU_ ids.
namespace sorel::game {

enum : int { MENU_STYLE_MAIN, MENU_STYLE_SUB };  // for SubForm::DrawMenu
constexpr int COLOR_MENU_TEXT = Rgb(0x272C2C), COLOR_MENU_OUTLINE = Rgb(0xEACD84);

bool LeadsToNews(int id);                              // something behind the entry is marked as new
void DrawMenuNote(Graphics& g, int id, int x, int y);  // beside a row of the main menu; most have none

}  // namespace sorel::game
