/*
 * Loads a surface's image files and cuts pieces from them. Only the source rectangle follows the
 * image's resolution; the target keeps the size that the caller gives.
 */
#include "game/screens/shell/SurfacePictures.h"

#include "core/Numbers.h"
#include "storage/JarInflater.h"

namespace sorel::game {

void SurfacePictures::Load(const JarInflater& jar) {
    for (File& file : files) {
        // A file that the archive lacks keeps the image it had.
        if (const std::optional<Bytes> data = jar.GetData(file.name)) file.image = MakeRef<Image>(*data);
    }
}

RectF SurfacePictures::GetSource(const Piece& piece) const {
    const File& file = files.at(piece.file);
    // An image 1024 wide with a design width of 512 gives 2, so a piece at 75 is read from 150. An
    // empty image has no width to ask for.
    const float scale = file.image ? static_cast<float>(file.image->GetWidth()) / file.designWidth : 1;
    return Rect(piece.u, piece.v, piece.w, piece.h) * scale;
}

void SurfacePictures::Draw(Graphics& g, const Piece& piece, float left, float top, float width, float height) const {
    DrawImagePart(g, files.at(piece.file).image, {left, top, width, height}, GetSource(piece));
}

TouchEffect::Button SurfacePictures::GetEcho(const Piece& piece, float size) const {
    return {files.at(piece.file).image, piece.w * size, piece.h * size, GetSource(piece)};
}

void DrawImagePart(Graphics& g, const Ref<Image>& image, const RectF& to, const RectF& from) {
    if (!image) return;
    g.DrawScaledImage(image, to.X, to.Y, to.Width, to.Height, ToInt(from.X + 0.5F), ToInt(from.Y + 0.5F),
                      ToInt(from.Width + 0.5F), ToInt(from.Height + 0.5F));
}

}  // namespace sorel::game
