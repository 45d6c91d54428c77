/*
 * Holds an animation's decoded state and answers what lies at a frame and layer. The data is
 * shared and constant; mirroring is applied on the way out, in Decode for pieces and in Mirrored
 * for rectangles. Decode can keep the latest pieces of each layer, and whatever changes the data
 * or the mirroring has to empty that cache.
 */
#include "graphics/sprite/Seb.h"

#include <algorithm>

#include "codec/StreamUtil.h"
#include "graphics/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/SebData.h"
#include "storage/ResourceManager.h"

namespace sorel::varnu::ui {

namespace {

// One shared empty animation, which lets data_ be used without a null check after Dispose.
const Ref<const SebData>& NoData() {
    static const Ref<const SebData> data = MakeRef<SebData>();
    return data;
}

}  // namespace

Seb::Seb(const Bytes& data) : data_(SebData::Read(data)) {}

Seb::Seb(InputStream& stream) : Seb(StreamUtil::Read(stream)) {}

// Frame, mirroring, offset, Flip and cache start at their defaults.
Seb::Seb(const Seb& other) : Resource(other.Resource), data_(other.data_), name_(other.name_) {}

Seb::~Seb() {
    // The list holds plain pointers, so an entry left behind would dangle.
    if (isThisFrameRender_) std::erase(thisFrameRenderSebs_, this);
}

void Seb::_load(InputStream& stream) {
    // Emptied first, so that a failed read leaves no old data. This also turns the cache off, and
    // SetCacheSize has to be called again.
    Dispose();
    data_ = SebData::Read(StreamUtil::Read(stream));
}

void Seb::Dispose() {
    currentFrame_ = 0;
    data_ = NoData();
    SetCacheSize(0);
    depthInfoList_.clear();
}

// Needs an owner, unlike GetImage.
const Seb::Images& Seb::img() const { return Resource->img; }

const Ref<Image>& Seb::GetImage(int texId) const {
    static const Ref<Image> none;
    return Resource ? Resource->GetImage(texId) : none;
}

std::string Seb::ToString() const { return "[" + name_ + "] Seb"; }

int Seb::GetLayersNum() const { return data_->LayersNum(); }

int Seb::GetMaxFrame() const { return data_->MaxFrame(); }

Sprite Seb::GetSprite(int frame, int layer) const {
    Sprite sprite = Decode(frame, layer);
    // Changes only the returned copy, so Flip can be switched without emptying the cache.
    if (Flip && sprite) sprite[SP_REVERS_U] ^= 1;
    return sprite;
}

Sprite Seb::Decode(int frame, int layer) const {
    const int index = GetRemoveFlipFrame(frame);
    const bool flip = IsFlipFrame(frame);
    // Two mirrorings cancel out: frame 10003 of an animation that is itself mirrored is decoded as
    // plain frame 3.
    const auto decode = [&] { return data_->GetSprite(index, layer, flip != flipHorizontal_, flipVertical_); };
    if (cacheSize_ == 0 || layer < 0 || layer >= GetLayersNum()) return decode();

    cache_.resize(static_cast<size_t>(GetLayersNum()));
    std::vector<Decoded>& kept = cache_[static_cast<size_t>(layer)];
    // Frames 10003 and 20003 show the same picture and share the key 10003.
    const int key = GetFlipFrame(index, flip);
    auto found = std::find_if(kept.begin(), kept.end(), [&](const Decoded& decoded) { return decoded.frame == key; });
    if (found == kept.end()) {
        // A full list gives up its last entry, the one unused for longest. With room for two,
        // asking for 1, 2 and 3 leaves 3 and 2.
        if (kept.size() < static_cast<size_t>(cacheSize_)) kept.emplace_back();
        found = std::prev(kept.end());
        *found = {key, decode()};
    }
    std::rotate(kept.begin(), found, std::next(found));
    return kept.front().sprite;
}

void Seb::SetCacheSize(int size) {
    cacheSize_ = std::max(size, 0);
    cache_.clear();
}

const Array<Sprite>& Seb::GetSprites(int frame) const {
    sprites_.Resize(GetLayersNum());
    for (int layer = 0; layer < sprites_.Length(); layer++) sprites_[layer] = GetSprite(frame, layer);
    return sprites_;
}

bool Seb::CheckEmpty(int frame) const {
    for (int layer = 0; layer < GetLayersNum(); layer++) {
        const Sprite sprite = GetSprite(frame, layer);
        // One size of 0 still counts as visible, as with a flat line.
        if (sprite.IsDrawn() && (sprite.W() != 0 || sprite.H() != 0)) return false;
    }
    return true;
}

Rect Seb::Mirrored(Rect rect, bool flipFrame) const {
    if (flipFrame != flipHorizontal_) rect.X = SebData::Mirror(rect.X, rect.Width);
    if (flipVertical_) rect.Y = SebData::Mirror(rect.Y, rect.Height);
    return rect;
}

Rect Seb::GetBRect() const { return Mirrored(data_->BoundingRect(), false); }

Rect Seb::GetBRect(int frame) const {
    return Mirrored(data_->BoundingRect(GetRemoveFlipFrame(frame)), IsFlipFrame(frame));
}

Rect Seb::GetBRect(int frame, int layer) const {
    const Sprite sprite = GetSprite(frame, layer);
    // GetSprite has already mirrored the piece, so Mirrored isn't applied again.
    return sprite ? Rect(sprite.X(), sprite.Y(), sprite.W(), sprite.H()) : Rect::Null;
}

Rect Seb::GetPixelRect() const { return Mirrored(data_->PixelRect(), false); }

Rect Seb::GetPixelRect(int frame) const {
    return Mirrored(data_->PixelRect(GetRemoveFlipFrame(frame)), IsFlipFrame(frame));
}

int Seb::GetPixel(int frame, int layer, int x, int y) const {
    const Sprite sprite = GetSprite(frame, layer);
    // Counts from the piece's corner in the texture, regardless of mirroring, and needs an owner
    // that has the image.
    return Resource->GetImage(sprite.TexId())->GetARGBPixel(sprite.U() + x, sprite.V() + y);
}

int Seb::GetTextureColor(int frame, int layer) const {
    return GetSprite(frame, layer).TexId() < 0 ? Graphics::GetColorOfRGB(0, 0, 0) : GetPixel(frame, layer, 0, 0);
}

void Seb::Reverse(bool horizontal, bool vertical) {
    flipHorizontal_ = horizontal;
    flipVertical_ = vertical;
    // The cache keys don't contain this mirroring, so old entries would be found again with the
    // wrong one.
    cache_.clear();
    depthInfoList_.clear();
}

}  // namespace sorel::varnu::ui
