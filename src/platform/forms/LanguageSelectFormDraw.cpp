/*
 * Draws what the language form shows in its current state: the list, the sheets, the wait for the
 * download, or the preview of what came. Each drawing also registers its touch areas, so what can
 * be touched follows what is on the screen. The list is drawn in coordinates of its own, which may
 * be scaled, and ListLayout converts its cells to screen units for touch. The other windows are
 * placed directly in screen units by DrawWindow.
 */
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"
#include "platform/forms/LanguageSelectForm.h"
#include "platform/forms/LibraryWindow.h"
#include "text/language/FilledText.h"
#include "text/language/Language.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::form {
namespace {

constexpr int HEAD = 24;  // of a window, above its rows
constexpr int TITLE_HEIGHT = 21;
constexpr int ROW_HEIGHT = 28;
constexpr int CELL_WIDTH = 150;
constexpr int BAR_INSET = 16;
constexpr int IMG_LANGUAGE_NAMES = 16;

// Where the list lies on the screen. Two columns get narrower on a narrow screen, and smaller on a low one.
struct ListLayout {
    int columns, rowHeight, width, height;
    float scale = 1;
    float left, top;

    // The rows are rounded up: 13 names in two columns need 7 rows, so the height is 24 + 7 * 26 =
    // 206.
    ListLayout(const LibraryWindow& window, int count, bool twoColumns)
        : columns(twoColumns ? 2 : 1),
          rowHeight(twoColumns ? 26 : ROW_HEIGHT),
          width(columns * CELL_WIDTH + 2),
          height(HEAD + rowHeight * ((count + columns - 1) / columns)) {
        const int screenWidth = window.ScreenWidth(), screenHeight = window.ScreenHeight();
        // Only a landscape screen narrower than 400 units shrinks the list. Otherwise two columns
        // give up width, so that the frame's border still fits on both sides.
        if (twoColumns && screenWidth > screenHeight && screenWidth < 400) {
            scale = 0.75F;
        } else if (twoColumns) {
            width = std::min(width, screenWidth - 2 * LibraryWindow::BORDER);
        }
        // Worked out last, from the final width and scale. At scale 1 the second term is zero and
        // the window is simply centred.
        left = static_cast<float>(screenWidth / 2 - width / 2) + static_cast<float>(screenWidth / 2) * (1 - scale);
        top = static_cast<float>(screenHeight / 2 - height / 2) + static_cast<float>(screenHeight / 2) * (1 - scale);
    }

    int CellWidth() const { return (width - 2) / columns; }
    // From a length inside the list to screen units; with from it becomes a position. At scale
    // 0.75 and left 49, x = 151 lands at 162.
    int Scaled(int length, float from = 0) const { return ToInt(from + static_cast<float>(length) * scale); }
};

// The font has no Thai and no Devanagari: these two names are pictures.
void DrawName(Graphics& g, const LibraryWindow& window, const std::string& name, const Rect& cell, bool selected) {
    const bool isThai = name == "ไทย";
    if (isThai || name == LanguageSelectForm::HINDI || name == "हिंदी") {
        constexpr int WIDTH = 152, HEIGHT = 42;
        // The picture is drawn at a third of its size, so half of its drawn width is WIDTH / 6.
        const float x = static_cast<float>(cell.X + cell.Width / 2) - WIDTH / 6.0F;
        g.PushBlendMode(selected ? Graphics::BLEND_COLOR : Graphics::BLEND_NONE, LibraryWindow::SELECTED_COLOR);
        // Pops after the image below is drawn, as the guard ends with this block.
        const Guard pop([&] { g.PopBlendMode(); });
        return g.DrawScaledImage(Varnulib::img()[IMG_LANGUAGE_NAMES], x, cell.Y + 7, WIDTH / 3.0F, HEIGHT / 3.0F, 104,
                                 isThai ? 210 : 252, WIDTH, HEIGHT);
    }
    window.DrawCentered(name, cell.X + 20, cell.Y + 4, cell.Width - 40, cell.Height - 8,
                        selected ? LibraryWindow::SELECTED_COLOR : LibraryWindow::TEXT_COLOR);
}

// In the middle of the screen, with its title.
Rect DrawWindow(const LibraryWindow& window, const std::string& title, int width, int height, int titleHeight) {
    const Rect place(window.ScreenWidth() / 2 - width / 2, window.ScreenHeight() / 2 - height / 2, width, height);
    window.DrawFrame(place.X, place.Y, width, height);
    window.DrawCentered(title, place.X, place.Y, width, titleHeight, LibraryWindow::TITLE_COLOR);
    return place;
}

}  // namespace

void LanguageSelectForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    // Its constructor pushes an origin and its destructor pops it, so it has to live until the
    // last drawing is done.
    const LibraryWindow window(g);
    window.Darken(128);
    if (state_ == STATE_SELECT) return DrawList(g, window);
    if (state_ == STATE_SHEET_SELECT) return DrawSheets(g, window);
    if (!download_->isOver) return DrawConnecting(window);
    // After a failure there is only the darkened screen, over which UpdateDownload puts its
    // dialog.
    if (download_->pack) DrawPreview(g, window);
}

void LanguageSelectForm::DrawList(Graphics& g, const LibraryWindow& window) {
    const ListLayout list(window, langs_.Length(), draw2rows_);
    // Cells fill row by row: in two columns of a list 302 wide, number 5 is in the second column
    // and third row, at x = 151 and y = 24 + 2 * 26 = 76.
    const auto cellOf = [&](int i) {
        return Rect(i % list.columns * (list.width / 2), HEAD + i / list.columns * list.rowHeight, list.CellWidth(),
                    list.rowHeight);
    };
    for (int i = 0; i < langs_.Length(); i++) {
        const Rect cell = cellOf(i);
        // The matrix below isn't in force yet, so the scale and the place of the list are worked
        // in by hand.
        AddTouch(ID_DLGCMD, list.Scaled(cell.X, list.left), list.Scaled(cell.Y, list.top), list.Scaled(cell.Width),
                 list.Scaled(cell.Height), VALUE_SELECT | i, nullptr);
    }

    // The font for Hindi has its own glyphs in the places of other languages' letters.
    const bool cancelled = std::exchange(Font::FONT_CANCEL, Language::GetLanguageCode() == "hi");
    g.PushMatrix(Matrix::Scale(list.scale, list.scale, 0, 0));
    g.BeginLocalCoordination(list.left, list.top);
    // Undoes the three changes in reverse order, also when the drawing throws. FONT_CANCEL is
    // shared by all text, so a value left behind would affect what is drawn after the list.
    const Guard restore([&] {
        g.EndLocalCoordination();
        g.PopMatrix();
        Font::FONT_CANCEL = cancelled;
    });
    window.DrawFrame(0, 0, list.width, list.height);
    // The number is that of real languages, without the row for adding one.
    window.DrawTitle(*Filled("Select Language(<0>)", languages_), list.width / 2, 0);
    for (int i = 0; i < langs_.Length(); i++) {
        const Rect cell = cellOf(i);
        const int x = cell.X + BAR_INSET, y = cell.Y + 6, width = cell.Width - 2 * BAR_INSET;
        // The language in use has a bar 2 units wider on each side. When it is selected as well,
        // the selection's bar goes on top and leaves the wider one as a rim; otherwise the wider
        // one stands alone.
        if (i == index_) window.DrawBar(x - 2, y - 2, width + 4, LibraryWindow::BAR_IN_USE);
        if (i == select_ || i != index_) {
            window.DrawBar(x, y, width, i == select_ ? LibraryWindow::BAR_SELECTED : LibraryWindow::BAR_PLAIN);
        }
        DrawName(g, window, langs_[i], cell, i == select_);
    }
}

void LanguageSelectForm::DrawSheets(Graphics& g, const LibraryWindow& window) {
    const Rect place = DrawWindow(window, accessID_, 222, HEAD + ROW_HEIGHT * sheets_.Length(), TITLE_HEIGHT - 1);
    for (int i = 0; i < sheets_.Length(); i++) {
        const Rect cell(place.X, place.Y + HEAD + ROW_HEIGHT * i, place.Width - 2, ROW_HEIGHT);
        window.DrawBar(cell.X + BAR_INSET, cell.Y + 6, cell.Width - 2 * BAR_INSET,
                       i == sheetSelect_ ? LibraryWindow::BAR_SELECTED : LibraryWindow::BAR_PLAIN);
        DrawName(g, window, sheets_[i], cell, i == sheetSelect_);
        // VALUE_SELMENU sends the touched index to sheetSelect_ and leaves the list's select_
        // alone.
        AddTouch(ID_DLGCMD, cell.X, cell.Y, cell.Width, cell.Height, VALUE_SELMENU | i, nullptr);
    }
}

void LanguageSelectForm::DrawConnecting(const LibraryWindow& window) const {
    const Rect place = DrawWindow(window, LT("メッセージ"), 200, 110, TITLE_HEIGHT);
    // From no dot to three, a new count every 8 updates: frame 20 gives 2. FRAME_MAX is a multiple
    // of the 32 updates of one round, so the wrap doesn't show.
    window.DrawCentered(LT("通信中") + std::string(static_cast<size_t>(frame_ / 8 % 4), '.'), place.X,
                        place.Y + TITLE_HEIGHT, place.Width, place.Height - TITLE_HEIGHT, LibraryWindow::TEXT_COLOR);
}

void LanguageSelectForm::DrawPreview(Graphics& g, const LibraryWindow& window) {
    constexpr int BUTTON_WIDTH = 120;
    const Rect place = DrawWindow(window, LT("メッセージ"), 224, 200, TITLE_HEIGHT);
    TextLayout::Draw(g, download_->preview, place.X, place.Y + 25, place.Width, 147, Graphics::BLACK, 0,
                     Graphics::ANCHOR_DEFAULT, false);
    const int x = place.X + (place.Width - BUTTON_WIDTH) / 2, y = place.Y + 178;
    window.DrawButton("Load Start", x, y, BUTTON_WIDTH, true);
    // The touch area fills what the text leaves: it starts at 172, where the text box ends (25 +
    // 147), and its 28 units reach the window's lower edge at 200.
    AddTouch(ID_DLGCMD, x, y - 6, BUTTON_WIDTH, ROW_HEIGHT, nullptr);
}

}  // namespace sorel::varnu::form
