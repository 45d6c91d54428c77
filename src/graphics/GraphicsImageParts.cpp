/*
 * Draws pictures as textured triangles: one tiled over a rectangle, or the slice of one that an
 * angle sweeps out. Both build corner positions with matching source coordinates and hand them to
 * DrawPolygons with indices. The slice is cut by the picture's rectangular edge, not by a circle,
 * so its fan needs the picture's corners that lie within the sweep.
 */
#include <algorithm>
#include <cmath>
#include <numbers>

#include "graphics/GraphicsState.h"
#include "graphics/image/Image.h"
#include "graphics/image/ImageDrawing.h"
#include "host/draw/Texture.h"

namespace sorel::varnu::ui {

void Graphics::DrawImageRepeat(const Ref<Image>& image, float x, float y, int sx, int sy, int width, int height) {
    if (!CheckImage(image)) return;
    image->CheckUse();
    // The texture is left in repeat mode afterwards.
    if (image->GetImage()) image->GetImage()->SetRepeat(true);
    const auto u = static_cast<float>(sx);
    const auto v = static_cast<float>(sy);
    const auto w = static_cast<float>(width);
    const auto h = static_cast<float>(height);
    const std::array corners = {x, y, 0.0F, x + w, y, 0.0F, x + w, y + h, 0.0F, x, y + h, 0.0F};
    // The source rectangle is as large as the target, so the picture is tiled, not stretched: a
    // width of 160 shows a 64 pixel picture two and a half times.
    const std::array texCoords = {u, v, u + w, v, u + w, v + h, u, v + h};
    DrawPolygons(image, corners, texCoords, {}, std::array{0, 1, 2, 0, 2, 3});
}

void Graphics::DrawImageArc(const Ref<Image>& image, float x, float y, float startAngle, float arcAngle) {
    if (!CheckImage(image)) return;
    DrawImageArc(image, x, y, 0, 0, image->width_, image->height_, startAngle, arcAngle);
}

// A fan from the middle over the point where the first ray leaves the picture, the corners in between, and the point
// where the second one does.
void Graphics::DrawImageArc(const Ref<Image>& image, float x, float y, int sx, int sy, int width, int height,
                            float startAngle, float arcAngle) {
    if (!CheckImage(image)) return;
    image->CheckUse();
    const float sweep = std::min(std::abs(arcAngle), 360.0F);
    if (sweep < 0.1F || width < 1 || height < 1) return;
    // A negative arc is drawn forwards from its other end: start 90 with arc -30 becomes 60 with
    // sweep 30.
    const float start = arcAngle < 0 ? startAngle + arcAngle : startAngle;

    // The middle, two rays and at most four corners.
    constexpr size_t MAX_POINTS = 7;
    std::array<float, MAX_POINTS * 3> vertices{};
    std::array<float, MAX_POINTS * 2> texCoords{};
    size_t count = 0;
    // In halves of the picture, from its middle, y up.
    const auto add = [&](float right, float up) {
        const float halfWidth = static_cast<float>(width) / 2;
        const float halfHeight = static_cast<float>(height) / 2;
        const float expand = GraphicsState::imageExpand_ / 2;
        // The outer edge is pushed out by expand while the texture coordinates stay put; the
        // middle, at 0, isn't moved.
        vertices[count * 3] = x + halfWidth + right * (halfWidth + expand);
        vertices[count * 3 + 1] = y + halfHeight - up * (halfHeight + expand);
        texCoords[count * 2] = static_cast<float>(sx) + halfWidth * (1 + right);
        texCoords[count * 2 + 1] = static_cast<float>(sy) + halfHeight * (1 - up);
        count++;
    };
    const auto addRay = [&](float angle) {
        const float radians = angle * std::numbers::pi_v<float> / 180;
        const float right = std::cos(radians) / static_cast<float>(width);
        const float up = std::sin(radians) / static_cast<float>(height);
        // Dividing by the longer part puts the point on the picture's edge. At 45 degrees on 200
        // by 100 this gives (0.5, 1), the top edge halfway to its corner.
        const float longest = std::max(std::abs(right), std::abs(up));
        add(right / longest, up / longest);
    };

    struct Corner {
        float right, up, angle;  // from the start on
    };
    std::array<Corner, 4> corners = {{{1, 1, 0}, {-1, 1, 0}, {-1, -1, 0}, {1, -1, 0}}};
    for (Corner& corner : corners) {
        const float angle =
            std::atan2(corner.up * static_cast<float>(height), corner.right * static_cast<float>(width));
        // Degrees past the start, brought into one turn. On a square picture with start 30 the
        // corners come to 15, 105, 195 and 285.
        corner.angle = std::fmod(angle * 180 / std::numbers::pi_v<float> - start, 360.0F);
        if (corner.angle < 0) corner.angle += 360;
    }
    // Which corner comes first depends on the start, and the fan needs them in order of angle.
    std::sort(corners.begin(), corners.end(), [](const Corner& a, const Corner& b) { return a.angle < b.angle; });

    add(0, 0);
    addRay(start);
    for (const Corner& corner : corners) {
        // A corner lying exactly on a ray is left out, since addRay adds that point itself.
        if (corner.angle > 0 && corner.angle < sweep) add(corner.right, corner.up);
    }
    addRay(start + sweep);

    std::array<int, (MAX_POINTS - 2) * 3> indicies{};
    const size_t triangles = count - 2;
    for (size_t i = 0; i < triangles; i++) {
        // The first index of each triangle stays 0, the middle. Middle, ray, corner, ray are 4
        // points and make 2 triangles.
        indicies[i * 3 + 1] = static_cast<int>(i) + 1;
        indicies[i * 3 + 2] = static_cast<int>(i) + 2;
    }
    DrawPolygons(image, std::span(vertices).first(count * 3), std::span(texCoords).first(count * 2), {},
                 std::span(indicies).first(triangles * 3), std::array{x, y});
}

}  // namespace sorel::varnu::ui
