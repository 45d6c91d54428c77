/*
 * Pages through the Japanese texts of the built-in translation table on the screen, one page per
 * frame, in two columns side by side.
 */
#include "base/runtime/Log.h"
#include "graphics/Graphics.h"
#include "text/language/BuiltInTexts.h"
#include "text/language/Language.h"

namespace sorel::varnu::util {

void Language::DrawDisplay_BUILTIN_TRANSLATE_TABLE(ui::Graphics& g, int viewW, int viewH, int frame) {
    constexpr int LINE_HEIGHT = 12;
    if (!Japanese()) {
        Log::Info("DrawDisplay_BUILTIN_TRANSLATE_TABLE    [not japanese]");
        return;
    }
    g.SetColor(ui::Graphics::WHITE);
    const int lines = viewH / LINE_HEIGHT;
    const int count = static_cast<int>(BUILTIN_TRANSLATE_TABLE.size());
    for (int i = 0; i < lines * 2; i++) {
        // A page takes lines * 2 rows: 20 lines give 40, so frame 3 starts at row 120, wrapped by
        // the table's size.
        const int row = Mod(frame * lines * 2 + i, count);
        g.DrawString(BUILTIN_TRANSLATE_TABLE[static_cast<size_t>(row)][0], i % 2 * (viewW / 2), i / 2 * LINE_HEIGHT);
    }
}

}  // namespace sorel::varnu::util
