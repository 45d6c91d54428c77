#pragma once

#include "game/screens/shell/SurfacePictures.h"

// What the pad looks like: its pictures, and for each button which of them it shows and how far a finger may miss it.
namespace sorel::game::pad {

enum : int {
    TEX_NONE = -1,
    TEX_BG_SHOW,  // with the idle direction keys and select
    TEX_BG_HIDE1,
    TEX_BG_HIDE2_TOP,
    TEX_BG_HIDE2_BOTTOM,
    TEX_BUTTON,
    TEX_BUTTON_L,  // pressed
    TEX_BUTTON_H,  // disabled
    TEX_SBUTTON,
    TEX_SBUTTON_L,
    TEX_SBUTTON_H,
    TEX_UP_L,
    TEX_DOWN_L,
    TEX_LEFT_L,
    TEX_RIGHT_L,
    TEX_SELECT_L,
    TEX_VARNU1,
    TEX_VARNU2,
    TEX_COPYLIGHT,
    TEX_COPYLIGHT_EN,
    TEX_PAD_ON,
    TEX_PAD_OFF,
    TEX_SOFT1_FRAME,
    TEX_SOFT2_FRAME,
    TEX_AM,
    TEX_PM,
    TEX_0,
    TEX_COLON = TEX_0 + 10,
    TEX_BATTERY0,
    TEX_BATTERY13 = TEX_BATTERY0 + 13,
    TEX_BATTERY_CHARGE,
};

struct Component {
    int left, right, top, bottom;  // around the pressed picture
    int tex, texOn, texHide;
};

SurfacePictures& Pictures();
SurfacePictures::Piece GetTexture(int tex);
Component GetComponent(int id);  // GamePad::ID_…

void DrawImage(Graphics& g, float x, float y, int tex);
void DrawScaledImage(Graphics& g, float x, float y, float w, float h, int tex);

// A button with its label, and its touch area, whose value is the key that it stands for.
void AddButton(Graphics& g, int x, int y, int id, int value = 0, bool enable = true);
bool HasSoftLabel(int softKey);  // Canvas::SOFT_KEY_…

}  // namespace sorel::game::pad
