/*
 * Turns the keyframes of a sprite animation into the bytes of its file, in one of two layouts.
 * WriteSprite looks through the keyframes first: a single mark with a corner puts the whole file
 * into the first layout. Then it writes the head and, layer by layer, a count and the keyframes in
 * the order of their frames.
 */
#include "packer/SpriteFile.h"

#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"
#include "graphics/sprite/Seb.h"

namespace sorel::packer {

namespace {

// The length of a record depends on its kind and its blend: a picture has a colour only if it is
// blended, and shapes have no byte for flips. A reader has to make the same choices in the same
// order.
void WriteKeyframe(ByteArrayOutputStream& file, int frame, const Keyframe& keyframe) {
    const auto shorts = [&](std::initializer_list<int> values) {
        for (const int value : values) StreamUtil::WriteShort(file, value);
    };
    const bool isPicture = keyframe.kind >= 0;
    const bool isLines = keyframe.kind == Seb::TEXID_HIDELINE;
    const bool isColored = isPicture ? keyframe.blend != 0 : keyframe.kind != Seb::TEXID_NONE && keyframe.kind >= -6;

    shorts({frame, keyframe.kind, keyframe.x, keyframe.y});
    StreamUtil::WriteByte(file, keyframe.blend);
    if (isColored) StreamUtil::WriteInt(file, static_cast<int>(keyframe.color));
    if (isPicture || isLines) shorts({keyframe.u, keyframe.v});
    shorts({keyframe.w, keyframe.h});
    if (isPicture) StreamUtil::WriteByte(file, keyframe.flipX | keyframe.flipY << 1);
}

void WriteInFirstLayout(ByteArrayOutputStream& file, int frame, const Keyframe& k) {
    for (const int value : {frame, k.kind, k.u, k.v, k.w, k.h, k.x, k.y, int{k.flipX}, int{k.flipY}}) {
        StreamUtil::WriteShort(file, value);
    }
}

}  // namespace

bool NeedsFirstLayout(const Keyframe& keyframe) {
    return keyframe.kind <= MARK && (keyframe.u != 0 || keyframe.v != 0);
}

bool FitsFirstLayout(const Keyframe& keyframe) {
    return keyframe.blend == 0 && (keyframe.kind >= Seb::TEXID_NONE || keyframe.kind <= MARK);
}

// Doesn't ask FitsFirstLayout: the first layout would drop a blend or a colour silently, so
// Animation::Add refuses such a mix beforehand.
Bytes WriteSprite(const Layers& layers, int frames) {
    constexpr int VERSION = 1;
    bool isFirstLayout = false;
    for (const auto& [layer, keyframes] : layers) {
        for (const auto& [frame, keyframe] : keyframes) isFirstLayout |= NeedsFirstLayout(keyframe);
    }
    const int count = layers.empty() ? 0 : layers.rbegin()->first + 1;
    ByteArrayOutputStream file;
    if (!isFirstLayout) StreamUtil::WriteByte(file, -VERSION);
    StreamUtil::WriteShort(file, count);
    StreamUtil::WriteShort(file, frames);
    // A layer's number is its position in the file, so gaps are written too: layers 0 and 2 give a
    // count of 3, and layer 1 has 0 keyframes.
    for (int layer = 0; layer < count; layer++) {
        const auto keyframes = layers.find(layer);
        StreamUtil::WriteShort(file, keyframes == layers.end() ? 0 : static_cast<int>(keyframes->second.size()));
        if (isFirstLayout) StreamUtil::WriteShort(file, 0);
        if (keyframes == layers.end()) continue;
        for (const auto& [frame, keyframe] : keyframes->second) {
            (isFirstLayout ? WriteInFirstLayout : WriteKeyframe)(file, frame, keyframe);
        }
    }
    return file.ToByteArray();
}

}  // namespace sorel::packer
