/*
 * Turns the bytes of a sprite animation into layers of keyframes and works out what a layer shows
 * at a frame. Read takes the header, then each layer, measures the frames and ends with the
 * trailing chunks. That order matters: measuring calls GetSprite, which needs the finished layers,
 * and a rectangle chunk starts from a copy of the measured result. spriteFrames_ and spriteBuffer_
 * run in parallel over all layers, and layerHeads_ cuts them into one range per layer. Append
 * packs a keyframe and Unpack reverses it.
 */
#include "graphics/sprite/SebData.h"

#include <algorithm>
#include <bit>

#include "codec/ByteArrayInputStream.h"
#include "codec/DataInputStream.h"
#include "codec/StreamUtil.h"

namespace sorel::varnu::ui {

namespace {

constexpr int8_t EXTENDED = -128;  // in place of a texture number

// The layout of Compact::flag in memory: blend mode 2 with a horizontal flip is 0x42. The file
// keeps its flips in bits 0 and 1 of a byte of their own.
enum { FLAG_BLEND = 0x0F, FLAG_FLIP_V = 0x20, FLAG_FLIP_H = 0x40 };

// The parts are not masked, so each must be 0 to 255. Shifting as unsigned keeps an alpha of 0x80
// or more from running into the sign of an int.
int Pack(int a, int r, int g, int b) {
    return static_cast<int>(static_cast<uint32_t>(a) << 24 | static_cast<uint32_t>(r) << 16 |
                            static_cast<uint32_t>(g) << 8 | static_cast<uint32_t>(b));
}

int ReadCount(DataInputStream& stream, const char* what) {
    const int count = stream.ReadShort();
    if (count < 0) throw FormatException(std::string("A sprite animation has a negative number of ") + what + ".");
    return count;
}

// The first eight shorts go straight into consecutive fields, so the order of the Sprite fields is
// also the order in the file. The last two are flips for an image, but mode and colour for a
// negative texture number.
Sprite ReadKeyframe0(DataInputStream& stream) {
    std::array<int, Sprite::SP_END> sp{};
    for (int field = Sprite::SP_FRAME_NO; field <= Sprite::SP_TRANS_Y; field++) sp[field] = stream.ReadShort();
    const int a = stream.ReadShort();
    const int b = stream.ReadShort();
    if (sp[Sprite::SP_TEX_ID] >= 0) {
        sp[Sprite::SP_REVERS_U] = a;
        sp[Sprite::SP_REVERS_V] = b;
        sp[Sprite::SP_COLOR] = -1;
        return Sprite(sp);
    }
    // With a = 0x20FF and b = 0x8000 the mode is 0x20, which gives blend 1 and the colour
    // 0x80FF8000. Any other mode means no blending and full alpha.
    const int mode = a >> 8 & 0xFF;
    sp[Sprite::SP_BLEND] = mode == 0x20 ? 1 : mode == 0x40 ? 2 : mode == 0x80 ? 3 : 0;
    sp[Sprite::SP_COLOR] = Pack(sp[Sprite::SP_BLEND] != 0 ? 0x80 : 0xFF, a & 0xFF, b >> 8 & 0xFF, b & 0xFF);
    return Sprite(sp);
}

// A record varies in length: the texture number and the blend mode decide which fields follow.
// Each condition here must match the file, or every later keyframe is read from the wrong place.
Sprite ReadKeyframe1(DataInputStream& stream) {
    std::array<int, Sprite::SP_END> sp{};
    sp[Sprite::SP_FRAME_NO] = stream.ReadShort();
    const int tex = sp[Sprite::SP_TEX_ID] = stream.ReadShort();
    sp[Sprite::SP_TRANS_X] = stream.ReadShort();
    sp[Sprite::SP_TRANS_Y] = stream.ReadShort();
    sp[Sprite::SP_BLEND] = stream.ReadUnsignedByte() & FLAG_BLEND;
    // An image carries a colour only when it blends. Without one the colour is -1, which is opaque
    // white.
    const bool hasColor = tex >= 0 ? sp[Sprite::SP_BLEND] != 0 : tex >= -6 && tex <= Sprite::TEXID_FRECT;
    sp[Sprite::SP_COLOR] = hasColor ? stream.ReadInt() : -1;
    if (tex >= 0 || tex == Sprite::TEXID_HIDELINE) {
        sp[Sprite::SP_U] = stream.ReadShort();
        sp[Sprite::SP_V] = stream.ReadShort();
    }
    sp[Sprite::SP_W] = stream.ReadShort();
    sp[Sprite::SP_H] = stream.ReadShort();
    if (tex >= 0) {
        const int flip = stream.ReadUnsignedByte();
        sp[Sprite::SP_REVERS_U] = flip & 1;
        sp[Sprite::SP_REVERS_V] = flip >> 1 & 1;
    }
    return Sprite(sp);
}

bool KeepsExtents(int tex) {
    return tex == Sprite::TEXID_FRECT || tex == Sprite::TEXID_RECT || tex == Sprite::TEXID_LINE ||
           tex == Sprite::TEXID_HIDELINE;
}

bool FitsSigned(int value) { return value >= -128 && value <= 127; }
bool FitsUnsigned(int value) { return value >= 0 && value <= 255; }

Rect Union(const Rect& a, const Rect& b) {
    const int x = std::min(a.X, b.X);
    const int y = std::min(a.Y, b.Y);
    return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Bottom(), b.Bottom()) - y};
}

// Starting from the first rectangle keeps a default one from joining in.
Rect Union(const std::vector<Rect>& rects) {
    if (rects.empty()) return {};
    Rect all = rects.front();
    for (const Rect& rect : rects) all = Union(all, rect);
    return all;
}

}  // namespace

Ref<const SebData> SebData::Read(const Bytes& data) {
    ByteArrayInputStream bytes(data);
    DataInputStream stream(bytes);
    Ref<SebData> result = MakeRef<SebData>();

    // Files of the first layout start with the number of layers, later ones with their version, negated.
    const int8_t head = stream.ReadByte();
    // The old layer count is a signed short with its high byte first, so a valid one never starts
    // with a negative byte. A head of -1 is version 1; the bytes 1 and 2 are 258 layers of the
    // first layout.
    const int version = head < 0 ? -head : 0;
    // ReadLayer treats everything except 0 as version 1, so a higher version has to stop here.
    if (version > 1)
        throw FormatException("A sprite animation is of the unknown version " + std::to_string(version) + ".");
    const int layers = version == 0 ? head * 256 + stream.ReadUnsignedByte() : ReadCount(stream, "layers");
    result->maxFrame_ = ReadCount(stream, "frames");
    for (int layer = 0; layer < layers; layer++) result->ReadLayer(stream, version);
    result->MeasureFrames();

    while (stream.Available() > 0) {
        const std::optional<Bytes> chunk = StreamUtil::Read(stream, true);
        if (!chunk) continue;
        ByteArrayInputStream content(*chunk);
        DataInputStream values(content);
        // The length is tested first, so a chunk too short for a tag is skipped instead of ending
        // the stream early. Other tags are skipped too.
        if (chunk->Length() >= 4 && values.ReadInt() == 0x52454354) result->ReadPixelRects(values);  // "RECT"
    }
    return result;
}

void SebData::ReadLayer(DataInputStream& stream, int version) {
    const int count = ReadCount(stream, "keyframes");
    // The value is not used, but it has to be consumed for the keyframes to line up.
    if (version == 0) stream.ReadShort();
    for (int i = 0; i < count; i++) {
        Sprite keyframe = version == 0 ? ReadKeyframe0(stream) : ReadKeyframe1(stream);
        // GetSprite searches a layer by bisection and needs ascending frames; equal ones pass. The
        // test on i keeps the first keyframe from being compared with the previous layer's last.
        if (i > 0 && keyframe.FrameNo() < spriteFrames_.back()) {
            throw FormatException("The keyframes of a sprite animation are out of order.");
        }
        // At full strength this mode keeps nothing of what lies beneath, which is plain drawing.
        // Without the blend an image can also take the small record.
        if (keyframe.Blend() == 1 && (keyframe.Color() >> 24 & 0xFF) == 0xFF) keyframe[Sprite::SP_BLEND] = 0;
        Append(keyframe);
    }
    // Each entry is the end of one layer and the start of the next: layers of 3 and 2 keyframes
    // give 0, 3, 5.
    layerHeads_.push_back(static_cast<uint32_t>(spriteFrames_.size()));
}

void SebData::Append(const Sprite& sp) {
    spriteFrames_.push_back(static_cast<int16_t>(sp.FrameNo()));
    const auto flag = static_cast<uint8_t>(sp.Blend() | (sp.ReverseU() != 0 ? FLAG_FLIP_H : 0) |
                                           (sp.ReverseV() != 0 ? FLAG_FLIP_V : 0));
    // The small record has no room for a colour, and Unpack gives it blend 0 and colour -1. So
    // blended pieces and the listed shapes take the large one, as does an image with an X of 200,
    // which is past int8_t.
    const bool fits = sp.Blend() == 0 && !KeepsExtents(sp.TexId()) && sp.TexId() != EXTENDED &&
                      FitsSigned(sp.TexId()) && FitsSigned(sp.X()) && FitsSigned(sp.Y()) && FitsUnsigned(sp.U()) &&
                      FitsUnsigned(sp.V()) && FitsUnsigned(sp.W()) && FitsUnsigned(sp.H());
    if (fits) {
        spriteBuffer_.push_back({static_cast<int8_t>(sp.TexId()), static_cast<int8_t>(sp.X()),
                                 static_cast<int8_t>(sp.Y()), static_cast<uint8_t>(sp.U()),
                                 static_cast<uint8_t>(sp.V()), static_cast<uint8_t>(sp.W()),
                                 static_cast<uint8_t>(sp.H()), flag});
        return;
    }
    // The index of the large record, taken before it is added, is spread over the four bytes of u,
    // v, w and h. Unpack joins them in the same byte order.
    const auto place = std::bit_cast<std::array<uint8_t, 4>>(static_cast<uint32_t>(spritesBufferEx_.size()));
    spriteBuffer_.push_back({EXTENDED, 0, 0, place[0], place[1], place[2], place[3], flag});
    spritesBufferEx_.push_back({static_cast<int16_t>(sp.TexId()), static_cast<int16_t>(sp.X()),
                                static_cast<int16_t>(sp.Y()), static_cast<int16_t>(sp.U()),
                                static_cast<int16_t>(sp.V()), static_cast<int16_t>(sp.W()),
                                static_cast<int16_t>(sp.H()), sp.Color()});
}

void SebData::MeasureFrames() {
    boundingRects_.reserve(static_cast<size_t>(maxFrame_));
    for (int frame = 0; frame < maxFrame_; frame++) {
        std::optional<Rect> all;
        for (int layer = 0; layer < LayersNum(); layer++) {
            // Going through GetSprite makes the interpolated places between keyframes count too.
            const Sprite sp = GetSprite(frame, layer, false, false);
            if (!sp || sp.TexId() == Sprite::TEXID_NONE || sp.TexId() == Sprite::TEXID_HIDELINE ||
                sp.TexId() == Sprite::TEXID_HIDERECT) {
                continue;
            }
            const Rect rect(sp.X(), sp.Y(), sp.W(), sp.H());
            all = all ? Union(*all, rect) : rect;
        }
        boundingRects_.push_back(all.value_or(Rect()));
    }
    boundingRect_ = pixelBoundingRect_ = Union(boundingRects_);
}

void SebData::ReadPixelRects(DataInputStream& stream) {
    const int count = ReadCount(stream, "rectangles");
    // Frames for which the chunk has no rectangle keep the measured one. Surplus rectangles are
    // read and dropped.
    pixelBoundingRects_ = boundingRects_;
    for (int frame = 0; frame < count; frame++) {
        std::array<int, 4> rect{};
        for (int& value : rect) value = stream.ReadShort();
        if (frame < maxFrame_) pixelBoundingRects_[static_cast<size_t>(frame)] = {rect[0], rect[1], rect[2], rect[3]};
    }
    pixelBoundingRect_ = Union(pixelBoundingRects_);
}

Rect SebData::At(const std::vector<Rect>& rects, int frame) {
    if (rects.empty()) return {};
    // The frame is raised to 0 before the cast, since -1 as size_t would be huge and pick the last
    // rectangle instead of the first.
    return rects[std::min(static_cast<size_t>(std::max(frame, 0)), rects.size() - 1)];
}

Sprite SebData::GetSprite(int frame, int layer, bool mirrorX, bool mirrorY) const {
    if (layer < 0 || layer >= LayersNum()) return {};
    const auto first = spriteFrames_.begin() + layerHeads_[static_cast<size_t>(layer)];
    const auto end = spriteFrames_.begin() + layerHeads_[static_cast<size_t>(layer) + 1];
    // Finds the first keyframe at or after the frame. Of several with the same number, the first
    // one counts.
    const auto next = std::lower_bound(first, end, frame);
    if (next == end || (*next != frame && next == first)) return {};

    const auto index = static_cast<size_t>(next - spriteFrames_.begin());
    if (*next == frame) return Unpack(index, mirrorX, mirrorY);

    // Shapes change their size on the way to the next keyframe, pictures only their place.
    Sprite sp = Unpack(index - 1, mirrorX, mirrorY);
    const Sprite to = Unpack(index, mirrorX, mirrorY);
    const int distance = to.FrameNo() - sp.FrameNo();
    const int done = frame - sp.FrameNo();
    const int lastField = Sprite::SP_TRANS_Y;
    // Relies on the field order U, V, W, H, X, Y. Texture, flips, blend and colour stay those of
    // the earlier keyframe.
    for (int field = sp.TexId() < 0 ? Sprite::SP_U : Sprite::SP_TRANS_X; field <= lastField; field++) {
        // Fixed point with 12 bits of fraction: from 0 to 10 over 4 frames, frame 1 gives 10 *
        // 4096 / 4 * 1 / 4096 = 2. The distance cannot be 0, because the frame lies strictly
        // between the two keyframes.
        sp[field] += (to[field] - sp[field]) * 4096 / distance * done / 4096;
    }
    sp[Sprite::SP_FRAME_NO] = frame;
    return sp;
}

Sprite SebData::Unpack(size_t keyframe, bool mirrorX, bool mirrorY) const {
    const Compact& c = spriteBuffer_[keyframe];
    const int frame = spriteFrames_[keyframe];
    int reverseU = (c.flag & FLAG_FLIP_H) != 0;
    int reverseV = (c.flag & FLAG_FLIP_V) != 0;
    std::array<int, Sprite::SP_END> sp;
    if (c.tex != EXTENDED) {
        sp = {frame, c.tex, c.u, c.v, c.w, c.h, c.x, c.y, reverseU, reverseV, 0, -1};
    } else {
        const Extended& e = spritesBufferEx_[std::bit_cast<uint32_t>(std::array{c.u, c.v, c.w, c.h})];
        sp = {frame, e.tex, e.u, e.v, e.w, e.h, e.x, e.y, reverseU, reverseV, c.flag & FLAG_BLEND, e.color};
    }

    const bool isLine = sp[Sprite::SP_TEX_ID] == Sprite::TEXID_HIDELINE;
    // A piece at 10 with width 6 moves to -16 and so covers the same span on the other side; an
    // odd width is first rounded down to even. A line marker has its coordinates negated instead.
    // Toggling the flip turns an already flipped picture back.
    if (mirrorX) {
        sp[Sprite::SP_REVERS_U] ^= 1;
        sp[Sprite::SP_TRANS_X] = isLine ? -sp[Sprite::SP_TRANS_X] : Mirror(sp[Sprite::SP_TRANS_X], sp[Sprite::SP_W]);
        if (isLine) sp[Sprite::SP_U] = -sp[Sprite::SP_U], sp[Sprite::SP_W] = -sp[Sprite::SP_W];
    }
    if (mirrorY) {
        sp[Sprite::SP_REVERS_V] ^= 1;
        sp[Sprite::SP_TRANS_Y] = isLine ? -sp[Sprite::SP_TRANS_Y] : Mirror(sp[Sprite::SP_TRANS_Y], sp[Sprite::SP_H]);
        if (isLine) sp[Sprite::SP_V] = -sp[Sprite::SP_V], sp[Sprite::SP_H] = -sp[Sprite::SP_H];
    }
    return Sprite(sp);
}

}  // namespace sorel::varnu::ui
