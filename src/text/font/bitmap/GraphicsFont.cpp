/*
 * Finds ready-made text pictures for the current language, keeps them in a map by file name and
 * draws them at half their size. Both Search methods go through Find, which reads storage only
 * when the map has no fitting entry. Create takes the other way in: it puts a description without
 * a picture into the map and into taskList_, and sees that a GraphicsFontForm is on top.
 */
#include "text/font/bitmap/GraphicsFont.h"

#include <unordered_map>

#include "app/IApplication.h"
#include "app/form/FormManagerBase.h"
#include "base/java/JInteger.h"
#include "base/java/JString.h"
#include "base/java/StringEx.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "core/Guard.h"
#include "core/Text.h"
#include "graphics/Graphics.h"
#include "graphics/Matrix.h"
#include "graphics/image/Image.h"
#include "platform/forms/GraphicsFontForm.h"
#include "storage/Storage.h"
#include "text/language/Language.h"

namespace sorel::varnu::util {
namespace {

using Data = GraphicsFont::Data;

constexpr float SHOWN_SCALE = 0.5F;
constexpr float MAKING_SCALE_RATIO = 200;

// Never destroyed: at the program's end the textures are gone before it.
std::unordered_map<std::string, Ref<Data>>& RenderData() {
    static auto& entries = *new std::unordered_map<std::string, Ref<Data>>;
    return entries;
}

std::optional<Bytes> ReadFile(const std::string& name) {
    return Storage::Read(Storage::MEDIA_RESOURCE, false, GraphicsFont::GetFolder() + "/" + name);
}

void Forget(const std::string& file) {
    // Disposes the picture for all who still hold this Data: they find its image_ null from then
    // on.
    if (const auto entry = RenderData().extract(file)) entry.mapped()->Dispose();
}

// Without a hash its file isn't read either.
Ref<Data> Find(const std::string& file, std::optional<int> hash) {
    const auto differs = [&](int other) { return hash.value_or(0) != 0 && *hash != other; };
    if (const auto known = RenderData().find(file); known != RenderData().end()) {
        const Ref<Data> data = known->second;
        // The map's key doesn't contain the language, so an entry from before a change of language
        // is found here and dropped.
        const bool isCurrent = StringEx::EqualsIgnoreCase(data->langCode_, Language::GetLanguageCode());
        if (isCurrent && (!hash || !differs(data->GetHashCode()))) return data;
        Forget(file);
    }
    std::optional<Bytes> picture = ReadFile(file + ".png");
    if (!picture) picture = ReadFile(file + ".png.bytes");
    if (!picture) return nullptr;
    const auto data = MakeRef<Data>();
    data->File = file;
    if (const std::optional<Bytes> stored = hash ? ReadFile(file + "_hash.txt") : std::nullopt) {
        data->hashCode_ = JInteger::ParseInt(std::string(text::Trim(JString::New(*stored))));
        // Gives up an outdated picture before it is decoded or put into the map. A picture without
        // a hash file passes.
        if (differs(data->hashCode_)) return nullptr;
    }
    data->image_ = Image::Load(*picture);
    return RenderData()[file] = data;
}

}  // namespace

std::string GraphicsFont::GetFolder() { return "graphics_font/" + StringEx::ToLowerCase(Language::GetLanguageCode()); }

Ref<Data> GraphicsFont::Search(const std::string& file, int hash) { return Find(file, hash); }
Ref<Data> GraphicsFont::Search(const std::string& file) { return Find(file, std::nullopt); }

bool GraphicsFont::Draw(Graphics& g, const std::string& file, float x, float y, int widthMax, int anchor) {
    const Ref<Data> data = Search(file);
    // An entry that Create has queued has no picture until it is made.
    if (!data || !data->image_) return false;
    const int width = data->image_->Width(), height = data->image_->Height();
    const bool isTooWide = widthMax != -1 && static_cast<float>(width) * SHOWN_SCALE > static_cast<float>(widthMax);
    // The scale applies to the picture's own pixels: one 300 wide would show at 150, so for a
    // widthMax of 100 it is drawn at 1/3.
    const float scale = isTooWide ? static_cast<float>(widthMax) / static_cast<float>(width) : SHOWN_SCALE;
    if ((anchor & (Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM)) == 0) {
        // Without a vertical anchor, half the lost height is added to keep the middle: a height of
        // 48 at 1/3 instead of 1/2 loses 8, so y grows by 4.
        y += static_cast<float>(height) * (SHOWN_SCALE - scale) / 2;
    }
    g.PushMatrix(Matrix::Scale(scale, scale, 0, 0));
    g.BeginLocalCoordination(x, y);
    const Guard end([&] {
        g.EndLocalCoordination();
        g.PopMatrix();
    });
    // Width and height are unscaled here, as the pushed matrix scales the offset along with the
    // picture.
    const auto [left, top] = Graphics::GetAnchorPosition(0, 0, width, height, anchor);
    g.DrawImage(data->image_, left, top);
    return true;
}

void GraphicsFont::Create(const Ref<Data>& data, bool enforce) {
    if (!Config::HOST_EDITOR) return;
    if (Search(data->File, data->GetHashCode())) {
        if (!enforce) return;
        Forget(data->File);
    }
    if (IApplication::GetCurrentApp()->GetScaleRatio(false) != MAKING_SCALE_RATIO) {
        Log::Info("[GraphicsFont.Create] 画面の横幅を 480 にしてください。");
        return;
    }
    // Registered before it is made, so that a second call with the same look finds it above and
    // doesn't queue it twice.
    RenderData()[data->File] = data;
    taskList_.push_back(data);
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    if (!forms->GetTopForm().As<GraphicsFontForm>()) forms->Push(MakeRef<GraphicsFontForm>());
}

}  // namespace sorel::varnu::util
