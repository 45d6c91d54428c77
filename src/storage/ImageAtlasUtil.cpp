#include "storage/ImageAtlasUtil.h"

#include <fmt/format.h>

#include <array>
#include <map>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"
#include "core/Swallow.h"
#include "graphics/atlas/AtlasHint.h"
#include "graphics/atlas/ImageAtlas.h"
#include "graphics/atlas/ImageAtlasManager.h"
#include "graphics/image/Image.h"
#include "host/threads/UiThread.h"

namespace sorel::varnu::util {
namespace {

using ui::AtlasHint;

struct Hint {
    int atlasIndex;
    std::string text;
    AtlasHint layout;

    int Size() const { return static_cast<int>(layout.heightMap.size()); }
};

std::vector<Hint> hints;
std::vector<AtlasArchive> archivesToSave;

Hint ReadHint(InputStream& stream) {
    const int index = StreamUtil::ReadInt(stream);
    if (index < 0) throw FormatException(fmt::format("The image layouts name an atlas {}.", index));
    const std::string text = StreamUtil::ReadString(stream).value_or(std::string());
    return {index, text, AtlasHint::Parse(text)};
}

}  // namespace

bool ImageAtlasUtil::Load(const Bytes& dat, const std::vector<AtlasArchive>& list) {
    hints.clear();
    archivesToSave = list;
    if (dat.empty()) return false;
    try {
        ByteArrayInputStream stream(dat);
        for (int left = StreamUtil::ReadInt(stream); left > 0; left--) hints.push_back(ReadHint(stream));
        std::vector<AtlasArchive> archives;
        for (int left = StreamUtil::ReadInt(stream); left > 0; left--) {
            const int rsId = StreamUtil::ReadInt(stream);
            archives.push_back({rsId, StreamUtil::ReadInt(stream)});
        }
        return archives == list;
    } catch (const std::exception& error) {
        Swallow(error, "ImageAtlasのヒントの読込に失敗しました");
        hints.clear();
        return false;
    }
}

bool ImageAtlasUtil::Check(const std::vector<Ref<ui::Image>>& imgs) {
    std::map<std::string, std::array<int, 2>> sizes;
    for (const Ref<ui::Image>& image : imgs) {
        if (image->GetName().empty()) Log::Info("画像読込時に画像名を消さないでください");
        sizes[image->GetFullName()] = {image->Width(), image->Height()};
    }
    for (const Hint& hint : hints) {
        for (const auto& [name, area, _] : hint.layout.places) {
            const auto found = sizes.find(name);
            if (found == sizes.end()) return false;
            const auto [width, height] = found->second;
            if (width == area.Width && height == area.Height) continue;
            Log::Info(fmt::format("org {} : {},{}", name, width, height));
            Log::Info(fmt::format("atl {} : {},{}", name, area.Width, area.Height));
            return false;
        }
    }
    return true;
}

bool ImageAtlasUtil::SetHint() {
    ui::ImageAtlasManager& atlases = ui::ImageAtlasManager::GetInstance();
    if (hints.empty() || !atlases.IsEnable()) return false;
    try {
        UiThread::Run(
            [&] {
                for (const Hint& hint : hints) {
                    atlases.CreateImageAtlas(hint.atlasIndex, hint.Size(), hint.Size());
                    atlases.GetAtlas(hint.atlasIndex)->SetHint(hint.text);
                }
            },
            true);
        return true;
    } catch (const std::exception& error) {
        Swallow(error, "ImageAtlasUtil.SetHint");
        return false;
    }
}

int ImageAtlasUtil::GetAtlasIndex(const std::string& name) {
    for (const Hint& hint : hints) {
        for (const AtlasHint::Place& place : hint.layout.places) {
            if (place.name == name) return hint.atlasIndex;
        }
    }
    return -1;
}

Bytes ImageAtlasUtil::Save() {
    ByteArrayOutputStream stream;
    UiThread::Run(
        [&] {
            const auto& atlases = ui::ImageAtlasManager::GetInstance().Atlases();
            StreamUtil::WriteInt(stream, static_cast<int>(atlases.size()));
            for (const auto& [id, atlas] : atlases) {
                StreamUtil::WriteInt(stream, id);
                StreamUtil::WriteString(stream, atlas->GetHint());
            }
        },
        true);
    StreamUtil::WriteInt(stream, static_cast<int>(archivesToSave.size()));
    for (const AtlasArchive& archive : archivesToSave) {
        StreamUtil::WriteInt(stream, archive.rsId);
        StreamUtil::WriteInt(stream, archive.atlasSize);
    }
    return stream.ToByteArray();
}

}  // namespace sorel::varnu::util
