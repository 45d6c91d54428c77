#pragma once

#include <deque>
#include <optional>
#include <string>

#include "core/Array.h"
#include "core/Ref.h"
#include "host/draw/Color.h"

namespace sorel::varnu::ui {
class Graphics;
class Image;
}  // namespace sorel::varnu::ui

namespace sorel::varnu::util {

// Texts that were drawn beforehand for each language, with gradients, outlines and a shadow, and are packaged as
// pictures of twice their size. GraphicsFontForm makes them. For the UI thread.
class GraphicsFont {
public:
    using Colors = Array<host::Color>;

    // How one of them looks.
    struct Data {
        std::string File;  // without extension
        std::string Text;  // translated
        int FontSize = 12;
        int WideSize = 0;                    // by how many pixels its strokes are wider
        Colors FontColors = {{0, 0, 0, 1}};  // from the top down, up to three
        Array<int> FontColorEasing;          // from each colour to the next
        Colors OutlineColors;                // the outer one first
        host::Color ShadowColor;
        Ref<ui::Image> image_;
        std::string langCode_;
        int hashCode_ = 0;  // of its packaged picture; 0: not read

        Data();
        Data(const std::string& file, const std::string& text, int fontSize, int wideSize, Colors fontColors,
             Array<int> fontColorEasing, host::Color shadowColor, Colors outlineColors);
        // Colours as ARGB.
        Data(const std::string& file, const std::string& text, int fontSize, int wideSize, const Array<int>& fontColors,
             Array<int> fontColorEasing, int shadowColor, const Array<int>& outlineColors);
        // Colours as GetColor reads them, with "|" between two.
        Data(const std::string& file, const std::string& text, int fontSize, int wideSize,
             const std::string& fontColors, const std::string& fontColorEasing, const std::string& shadowColor,
             const std::string& outlineColors);

        void Dispose();
        int GetHashCode() const;  // changes with its look, so that an old picture is noticed
    };

    static std::string GetFolder();  // of the current language

    // Null without a picture, and when that was made for another hash than this one (0: any).
    static Ref<Data> Search(const std::string& file, int hash);
    static Ref<Data> Search(const std::string& file);
    // Smaller when it is wider than widthMax (-1: no limit). False without a picture.
    static bool Draw(ui::Graphics& g, const std::string& file, float x, float y, int widthMax, int anchor);
    // In a developer's run: has its picture made, unless that is up to date and not enforced.
    static void Create(const Ref<Data>& data, bool enforce);

    static host::Color GetColor(const std::string& text);  // "r,g,b" or "r,g,b,a" from 0 to 255; empty: transparent
    static Array<int> GetInts(const std::string& text);

    inline static std::deque<Ref<Data>> taskList_;  // what waits to be made
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::GraphicsFont;
}
