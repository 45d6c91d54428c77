/*
 * Turns the pad's picture numbers into cut-outs of three image files, and button ids into pictures
 * and touch margins. DrawImage takes the size from the cut-out and hands over to DrawScaledImage,
 * which adds the piece's own offset and draws from the one shared SurfacePictures. GamePad::Load
 * has to fill that set first; until then its images are empty and nothing appears.
 */
#include "game/screens/shell/PadPictures.h"

#include "base/runtime/Config.h"
#include "game/screens/shell/GamePad.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::game::pad {
namespace {

// Keep this order in step with the list in Pictures(), since a piece names its file by index.
enum { KEYS, GROUNDS, GAUGES };  // the files

// GetTexture uses the picture number as the index, so the rows must follow the enum from
// TEX_BG_SHOW to TEX_PM. A pressed picture may be larger than the idle one: TEX_BUTTON_L starts 5
// to the left and 7 above, and so surrounds the 73 by 37 of TEX_BUTTON.
const Array<SurfacePictures::Piece> TEXTURES = {
    {KEYS, 0, 0, 0, 0, 320, 160},      // TEX_BG_SHOW
    {GROUNDS, 0, 0, 0, 0, 320, 65},    // TEX_BG_HIDE1
    {GROUNDS, 0, 0, 0, 67, 320, 50},   // TEX_BG_HIDE2_TOP
    {GROUNDS, 0, 0, 0, 118, 320, 90},  // TEX_BG_HIDE2_BOTTOM
    {KEYS, 0, 0, 1, 161, 73, 37},      // TEX_BUTTON
    {KEYS, -5, -7, 75, 161, 81, 47},   // TEX_BUTTON_L
    {KEYS, -1, 1, 237, 161, 73, 34},   // TEX_BUTTON_H
    {KEYS, 0, 0, 0, 198, 75, 20},      // TEX_SBUTTON
    {KEYS, -5, -2, 320, 230, 78, 22},  // TEX_SBUTTON_L
    {KEYS, -1, 0, 237, 196, 37, 17},   // TEX_SBUTTON_H
    {KEYS, 0, 0, 322, 1, 109, 57},     // TEX_UP_L
    {KEYS, 0, 0, 322, 59, 109, 57},    // TEX_DOWN_L
    {KEYS, 0, 0, 322, 117, 56, 109},   // TEX_LEFT_L
    {KEYS, 0, 0, 379, 117, 56, 109},   // TEX_RIGHT_L
    {KEYS, 0, 0, 157, 161, 78, 78},    // TEX_SELECT_L
    {KEYS, 0, 0, 432, 13, 21, 19},     // TEX_VARNU1
    {KEYS, 0, 0, 454, 13, 20, 19},     // TEX_VARNU2
    {KEYS, 0, 0, 432, 0, 52, 12},      // TEX_COPYLIGHT
    {KEYS, 0, 0, 432, 53, 52, 12},     // TEX_COPYLIGHT_EN
    {KEYS, 0, 0, 432, 65, 22, 12},     // TEX_PAD_ON
    {KEYS, 0, 0, 453, 65, 22, 12},     // TEX_PAD_OFF
    {GROUNDS, -1, 0, 320, 0, 85, 46},  // TEX_SOFT1_FRAME
    {GROUNDS, 1, 0, 320, 46, 85, 46},  // TEX_SOFT2_FRAME
    {GAUGES, 0, 0, 106, 1, 10, 5},     // TEX_AM
    {GAUGES, 0, 0, 106, 7, 10, 5},     // TEX_PM
};

// Release 3 of the system leaves no room beside the direction keys.
int GetOuterMargin() {
    static const int margin = VarnuPlugin::GetReleaseNumber().starts_with('3') ? 0 : 30;
    return margin;
}

}  // namespace

SurfacePictures& Pictures() {
    // Never deleted, so the images last as long as the process.
    static SurfacePictures* const pictures =
        new SurfacePictures{{{"keypad01.png", 512}, {"keypad02.png", 512}, {"battery.png", 128}}};
    return *pictures;
}

SurfacePictures::Piece GetTexture(int tex) {
    constexpr int DEBUG_CUT = 37;  // seven small keys fit into a row
    // Batteries are tested first because their numbers also lie above TEX_0. They stand five to a
    // row: TEX_BATTERY13 is in column 3 of row 2, at 63, 39.
    if (const int level = tex - TEX_BATTERY0; level >= 0) {
        return {GAUGES, 0, 0, 21 * (level % 5), 15 + 12 * (level / 5), 21, 11};
    }
    // Digits stand 10 apart, and the colon follows the 9 as cell ten, at 102.
    if (tex >= TEX_0) return {GAUGES, 0, 0, 2 + 10 * (tex - TEX_0), 1, tex == TEX_COLON ? 3 : 8, 10};
    SurfacePictures::Piece piece = TEXTURES[tex];
    // Only the copy is narrowed, from 75 to 38 or from 78 to 41; the table keeps its sizes.
    if (Config::DEBUG && (tex == TEX_SBUTTON || tex == TEX_SBUTTON_L)) piece.w -= DEBUG_CUT;
    return piece;
}

// A negative margin pulls the touch area inside the pressed picture: select is 78 wide, but 78 -
// 16 - 15 leaves 47 to touch.
Component GetComponent(int id) {
    switch (id) {
        case GamePad::ID_SOFT1:
        case GamePad::ID_SOFT3:
        case GamePad::ID_WEB:
        case GamePad::ID_SOFT_BONUS:
            return {10, -7, 10, 10, TEX_BUTTON, TEX_BUTTON_L, TEX_BUTTON_H};
        case GamePad::ID_SOFT2:
        case GamePad::ID_SOFT4:
            return {-6, 10, 10, 10, TEX_BUTTON, TEX_BUTTON_L, TEX_BUTTON_H};
        case GamePad::ID_SOFTM:
            return {10, 10, 10, 10, TEX_BUTTON, TEX_BUTTON_L, TEX_BUTTON_H};
        // The direction keys and select have no idle picture of their own, as TEX_BG_SHOW already
        // contains them.
        case GamePad::ID_UP:
            return {25, 29, 0, -9, TEX_NONE, TEX_UP_L, TEX_NONE};
        case GamePad::ID_DOWN:
            return {27, 27, -5, 20, TEX_NONE, TEX_DOWN_L, TEX_NONE};
        case GamePad::ID_LEFT:
            return {GetOuterMargin(), -8, 27, 27, TEX_NONE, TEX_LEFT_L, TEX_NONE};
        case GamePad::ID_RIGHT:
            return {-7, GetOuterMargin(), 25, 26, TEX_NONE, TEX_RIGHT_L, TEX_NONE};
        case GamePad::ID_SELECT:
            return {-16, -15, -16, -15, TEX_NONE, TEX_SELECT_L, TEX_NONE};
        default:
            return {1, 1, 0, 0, TEX_SBUTTON, TEX_SBUTTON_L, TEX_SBUTTON_H};
    }
}

void DrawImage(Graphics& g, float x, float y, int tex) {
    if (tex == TEX_NONE) return;
    const SurfacePictures::Piece piece = GetTexture(tex);
    DrawScaledImage(g, x, y, piece.w, piece.h, tex);
}

// The piece's offset isn't stretched along with w and h. TEX_NONE must not get here, since it is
// no index into the table; DrawImage stops it.
void DrawScaledImage(Graphics& g, float x, float y, float w, float h, int tex) {
    const SurfacePictures::Piece piece = GetTexture(tex);
    Pictures().Draw(g, piece, x + piece.x, y + piece.y, w, h);
}

}  // namespace sorel::game::pad

namespace sorel::game {

// Pictures of other widths are taken to be cut off at the right.
void GamePad::Load(const varnu::util::JarInflater& jar) {
    // The reference outlives the loading, which replaces images within the entries and leaves the
    // list itself alone.
    std::vector<SurfacePictures::File>& files = pad::Pictures().files;
    pad::Pictures().Load(jar);
    if (!files[pad::KEYS].image) return;
    const int width = files[pad::KEYS].image->GetWidth();
    if (width == 384 || width == 512 || width == 576 || width == 768) return;
    // These are the right edges of the outermost pieces, 432 + 52 for the keys and 320 + 85 for
    // the grounds. A keys picture 968 wide is thus read at scale 2.
    files[pad::KEYS].designWidth = 484;
    files[pad::GROUNDS].designWidth = 405;
}

}  // namespace sorel::game
