#pragma once

#include <string>
#include <vector>

#include "game/screens/shell/TouchEffect.h"

namespace sorel::varnu::util {
class JarInflater;
}

namespace sorel::game {

// The pictures that a surface cuts its buttons from. They may come in any resolution: pieces are given for a design
// width. A picture that is missing draws nothing.
class SurfacePictures {
public:
    struct File {
        std::string name;
        int designWidth;
        Ref<Image> image;
    };
    struct Piece {
        int file;
        int x, y;  // from the point at which it is drawn
        int u, v, w, h;
    };

    void Load(const varnu::util::JarInflater& jar);
    void Draw(Graphics& g, const Piece& piece, float left, float top, float width, float height) const;
    TouchEffect::Button GetEcho(const Piece& piece, float size) const;  // size: 1 as designed

    std::vector<File> files;

private:
    RectF GetSource(const Piece& piece) const;
};

// Draws that part of an image, rounded to whole pixels of it.
void DrawImagePart(Graphics& g, const Ref<Image>& image, const RectF& to, const RectF& from);

}  // namespace sorel::game
