/*
 * Brings UTF-8 text into one of the four Unicode normalisation forms through GLib, keeping
 * embedded zero characters.
 */
#include "base/util/Normalization.h"

#include <glib.h>

#include <memory>

#include "core/Exception.h"

namespace sorel::text {

std::string Normalize(std::string_view text, Normalization form) {
    // Indexed by the number of the form, so the order must stay that of Normalization.
    constexpr GNormalizeMode MODES[] = {G_NORMALIZE_NFC, G_NORMALIZE_NFD, G_NORMALIZE_NFKC, G_NORMALIZE_NFKD};
    std::string normalized;
    // Piece by piece, since the library stops at U+0000.
    while (true) {
        const std::string piece(text.substr(0, text.find('\0')));
        const std::unique_ptr<char, decltype(&g_free)> result(
            g_utf8_normalize(piece.c_str(), -1, MODES[static_cast<int>(form)]), g_free);
        if (!result) throw ArgumentException("A text that is no UTF-8 can't be normalised.");
        normalized += result.get();
        // Without a zero character the piece is the whole rest, which ends the loop.
        if (piece.size() == text.size()) return normalized;
        normalized += '\0';
        text.remove_prefix(piece.size() + 1);
    }
}

}  // namespace sorel::text
