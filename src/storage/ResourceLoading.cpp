// The items of a package, made out of the lines of its lists.
#include <algorithm>
#include <map>
#include <numeric>

#include "base/java/JInteger.h"
#include "base/java/StringEx.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "codec/InputStream.h"
#include "core/Swallow.h"
#include "graphics/atlas/ImageAtlasManager.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "host/draw/Texture2D.h"
#include "host/threads/UiThread.h"
#include "storage/JarInflater.h"
#include "storage/ResourceList.h"
#include "storage/ResourceManager.h"
#include "storage/SoundOGG.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {

namespace {

// The position of an ending is the format number that LoadSound compares with SOUND_OGG, so the
// order must not change.
constexpr std::array<const char*, 7> SOUND_EXT = {"mld", "mmf", "spf", "mid", "wav", "jet", "ogg"};

// Makes one item; a failure leaves it out and is logged.
template <class Make>
void Guarded(const std::string& what, Make make) {
    try {
        make();
    } catch (const std::exception& e) {
        SwallowAsError(e, what);
    }
}

Bytes ReadEntry(const util::JarInflater& jar, const std::string& file) {
    std::optional<Bytes> data = jar.GetData(file);
    // A missing file throws here, so that Guarded logs it and the item is left out.
    if (!data) throw IOException("The archive has no \"" + file + "\".");
    return std::move(*data);
}

// The line of an image: its file, then options between commas.
struct ImageOptions {
    std::string file;
    std::string palette;
    bool bin = false;  // keeps its encoded bytes
    bool res = false;  // is a file of its own
    Image::Format format = Image::Format::Default;
    Image::Filter filter = Image::Filter::Default;
    int renderQueue = 0;
    int atlasId = -1;
    int width = 0;  // of its standard resolution
    int height = 0;

    // An item such as "a.png,bin,565,q-3,@2,480x320" keeps its bytes, has the format RGB565,
    // render queue -3, atlas 2 and a standard resolution of 480 by 320.
    explicit ImageOptions(const std::string& item) {
        const Array<std::string> pieces = StringUtil::Split(item, ",");
        file = ResourceManager::GetFileName(pieces[0]);
        bool known = true;
        // The &= calls Read for every piece, so options after an unknown one still take effect.
        for (int i = 1; i < pieces.Length(); i++) known &= Read(pieces[i]);
        if (!known && Config::PRINT) {
            Log::Info(
                "ｲﾒｰｼﾞのｵﾌﾟｼｮﾝが[bin][res][pt][bi][tri][24][32][565][4444][*.pal][q][@]のどれにも当てはまりません:" +
                item);
        }
    }

private:
    bool Read(const std::string& piece) {
        const std::string option = StringEx::ToLowerCase(piece);
        static const std::map<std::string, Image::Filter> FILTERS = {
            {"pt", Image::Filter::Point}, {"bi", Image::Filter::Bilinear}, {"tri", Image::Filter::Trilinear}};
        static const std::map<std::string, Image::Format> FORMATS = {{"24", Image::Format::RGB24},
                                                                     {"565", Image::Format::RGB565},
                                                                     {"32", Image::Format::ARGB32},
                                                                     {"4444", Image::Format::ARGB4444}};
        // The order of the tests matters: the one for an "x" is the loosest and comes last, or a
        // palette named "box.pal" would be taken for a resolution.
        if (option == "bin") {
            bin = true;
        } else if (option == "res") {
            res = true;
        } else if (FILTERS.contains(option)) {
            filter = FILTERS.at(option);
        } else if (FORMATS.contains(option)) {
            format = FORMATS.at(option);
        } else if (option.ends_with(".pal")) {
            // Options are compared in lower case, but the palette is a file name and keeps its
            // spelling.
            palette = piece;
        } else if (option.starts_with("q+") || option.starts_with("q-")) {
            // The sign is cut off with the "q" and applied afterwards: "q+5" gives 5, "q-5" gives
            // -5.
            renderQueue = JInteger::ParseInt(option.substr(2)) * (option[1] == '-' ? -1 : 1);
        } else if (option.starts_with('@')) {
            // A bare "@" means atlas 0. Without the option the id stays -1, which PackAtlases
            // passes over.
            atlasId = option == "@" ? 0 : JInteger::ParseInt(option.substr(1));
        } else if (option.find('x') != std::string::npos) {
            ReadResolution(option);
        } else {
            return false;
        }
        return true;
    }

    void ReadResolution(std::string option) {
        if (option.starts_with('e')) {
            // A resolution with an "e" is for English only and otherwise leaves the earlier values
            // alone. So "480x320,e640x480" gives 640 by 480 in English and 480 by 320 in other
            // languages, provided the English one stands last.
            if (!Language::English()) return;
            option.erase(0, 1);
        }
        const size_t x = option.find('x');
        width = JInteger::ParseInt(option.substr(0, x));
        height = JInteger::ParseInt(option.substr(x + 1));
    }
};

}  // namespace

// The working state of one load. PrepareTasks turns the lists into tasks, LoadItem fills one slot
// of the package for each, and the two last steps work on the finished images. It only refers to
// the package and the archive, so both must outlive it.
class ResourceManager::Loader {
public:
    Loader(ResourceManager& package, util::JarInflater& jar) : package_(package), jar_(jar) {}

    void Run() {
        PrepareTasks();
        StartAsyncTask(YieldTime(), [&](int i) {
            if (i >= static_cast<int>(tasks_.size())) return false;
            LoadItem(tasks_[static_cast<size_t>(i)]);
            // Counts items that were skipped or failed too, so the count reaches the number of
            // tasks in any case.
            package_.loadCnt_++;
            return true;
        });
        // Has to wait for all items, since LoadOptimize is given the whole image array.
        ReadOptimized();
        PackAtlases();
        // Set last, as PrepareTasks tells a first load from a later one by it.
        package_.loaded_ = true;
    }

private:
    struct Task {
        int type;
        int id;  // -1 when a later line has taken the number
    };

    // A first load takes the lines in their order. A later one looks through all numbers for what is still missing.
    void PrepareTasks() {
        // Lists of types after RES_SOUND are put in order of their numbers as well, but make no
        // tasks.
        for (int type = 0; type < RES_MAX; type++) {
            Array<std::string>& lines = package_.list_[type];
            std::vector<int> ids(lines.size());
            std::iota(ids.begin(), ids.end(), 0);
            // After a first load the list holds items by number instead of lines, so each index is
            // already the number and the plain sequence in ids will do.
            if (!package_.loaded_) {
                ResourceList list(lines);
                lines = std::move(list.items);
                ids = std::move(list.numbers);
            }
            for (const int id : ids) {
                if (type <= RES_SOUND) tasks_.push_back({type, id});
            }
        }
        // Comes after the lists have been replaced, because LoadItem uses the numbers as indexes:
        // "a" and a line with number 10 need 11 slots, not 2.
        package_.img.Resize(package_.list_[RES_IMAGE].Length());
        package_.seb.Resize(package_.list_[RES_SEB].Length());
        package_.sound.Resize(package_.list_[RES_SOUND].Length());
    }

    void LoadItem(const Task& task) {
        // A line whose number went to a later one makes nothing.
        if (task.id < 0) return;
        const std::string& item = package_.list_[task.type][task.id];
        if (!package_.CheckFileEffective(item)) return;
        if (task.type == RES_IMAGE) LoadImage(item, package_.img[task.id]);
        if (task.type == RES_SEB) LoadSeb(item, package_.seb[task.id]);
        if (task.type == RES_SOUND) LoadSound(item, package_.sound[task.id]);
    }

    void LoadImage(const std::string& item, Ref<Image>& slot) {
        const ImageOptions options(item);
        Guarded("loadImageに失敗:" + options.file, [&] {
            const Ref<Image> image = CreateImage(options);
            image->Resource = &package_;
            image->SetStandardResolution(options.width, options.height);
            if (options.bin) image->useBin_ = true;
            image->renderQueue_ = options.renderQueue;
            image->imageAtlasId_ = options.atlasId;
            if ((package_.recordNameBits_ & NAME_IMAGES) != 0) image->SetName(options.file);
            // Assigned last, so a failure on the way leaves the slot as it was.
            slot = image;
        });
    }

    Ref<Image> CreateImage(const ImageOptions& options) {
        // An image of a record gets the record's numbers and its file names, and this method reads
        // no bytes for it.
        if (package_.rsId_ != -1) {
            return MakeRef<Image>(package_.rsId_, package_.rcId_, options.file, options.palette);
        }
        // A file of its own is named by its path in the archive's directory. With "bin" as well it
        // goes the usual way below, since its bytes are wanted.
        if (options.res && !options.bin) return MakeRef<Image>(jar_.GetDirectory() + options.file, options.palette);

        Bytes data = ReadEntry(jar_, options.file);
        if (!options.bin) {
            // The atlas is asked with the bytes as the archive has them, before a palette changes
            // them. Images that keep their bytes are never cut from one.
            if (Ref<Image> image = CutFromAtlas(options.file, data)) return image;
        }
        // The palette must be in the data before anything decodes it.
        if (!options.palette.empty()) Image::OverwritePaletteData(data, ReadEntry(jar_, options.palette));
        if (options.bin) return MakeRef<Image>(std::move(data));
        if (Image::GetFileFormat(data) != "png") return Image::Load(data, options.format, options.filter);
        // Pictures in PNG go to DecodeLater, which gets a definite filter here; the default must
        // be resolved first. Other kinds are loaded at once, with format and filter as given.
        const Image::Filter filter = options.filter == Image::Filter::Default ? Image::DEFAULT_FILTER : options.filter;
        return MakeRef<Image>(Ref<host::Texture>(
            host::Texture2D::DecodeLater(std::move(data), static_cast<host::Texture::Filter>(filter))));
    }

    Ref<Image> CutFromAtlas(const std::string& file, const Bytes& data) {
        ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
        if (!atlases.IsLoadAtlas()) return nullptr;
        Ref<Image> image;
        // The name with the package's folder is tried before the bare one, so a picture of the
        // same name from another folder doesn't come first. A null result sends CreateImage on to
        // decode the data itself.
        if (!package_.folderName_.empty()) image = atlases.LoadImageFromAtlas(package_.folderName_ + "/" + file, data);
        return image ? image : atlases.LoadImageFromAtlas(file, data);
    }

    void LoadSeb(const std::string& item, Ref<Seb>& slot) {
        const Array<std::string> pieces = StringUtil::Split(item, ",");
        const std::string file = GetFileName(pieces[0]);
        const auto has = [&](char option) {
            // Options of an animation go by their first letter alone, and the file name in front
            // is left out of the search.
            return std::any_of(pieces.begin() + 1, pieces.end(),
                               [&](const std::string& piece) { return piece.starts_with(option); });
        };
        Guarded("loadSebに失敗:" + file, [&] {
            // The first line with a file parses it, and later ones copy that animation, so each
            // number has a Seb of its own. When parsing throws, the entry stays null and the next
            // line with the file tries again.
            Ref<Seb>& parsed = parsed_[file];
            const Ref<Seb> animation = parsed ? MakeRef<Seb>(*parsed) : MakeRef<Seb>(ReadEntry(jar_, file));
            if (!parsed) parsed = animation;
            if ((package_.recordNameBits_ & NAME_SEBS) != 0) animation->SetName(file);
            animation->Resource = &package_;
            animation->Reverse(has('u'), has('v'));
            for (const std::string& piece : std::span(pieces).subspan(1)) {
                // "c8" sets a cache size of 8; of several such options the last one holds.
                if (piece.starts_with('c')) animation->SetCacheSize(JInteger::ParseInt(piece.substr(1)));
            }
            slot = animation;
        });
    }

    void LoadSound(const std::string& item, Ref<SoundBase>& slot) {
        const std::string name = Config::ConvertExtension(StringEx::ToLowerCase(item));
        const auto format = std::find_if(SOUND_EXT.begin(), SOUND_EXT.end(),
                                         [&](const char* ending) { return name.ends_with(ending); });
        // An item with an unknown ending is left out without a log entry.
        if (format == SOUND_EXT.end()) return;
        Guarded("loadSoundに失敗:" + name, [&] {
            slot = ResourceManager::LoadSound(package_.directory_ + name, static_cast<int>(format - SOUND_EXT.begin()));
            if ((package_.recordNameBits_ & NAME_SOUNDS) != 0) slot->SetName(name);
        });
    }

    void ReadOptimized() {
        for (int i = 0; i < package_.img.Length(); i++) {
            if (!package_.img[i]) continue;
            // The list is in order of numbers by now, so the image and its line share the index i.
            const std::string file = Image::GetOptionFile(GetFileName(package_.list_[RES_IMAGE][i]));
            // In a plain folder, whose file list has no endings, the options seem to exist whenever the picture does.
            const std::optional<Bytes> options = jar_.Exist(file) ? jar_.GetData(file) : std::nullopt;
            if (options) package_.img[i]->LoadOptimize(*options, &package_.img);
        }
    }

    void PackAtlases() {
        if (!ImageAtlasManager::GetInstance().IsEnable()) return;
        std::map<int, std::vector<Ref<Image>>> groups;
        for (const Ref<Image>& image : package_.img) {
            // Images that were cut from an atlas already have their region and aren't packed
            // again.
            if (image && image->imageAtlasId_ >= 0 && !image->atlasRegion_)
                groups[image->imageAtlasId_].push_back(image);
        }
        for (const auto& [id, group] : groups) {
            Array<Ref<Image>> images(group.begin(), group.end());
            // The function refers to images, which lives only for this round of the loop, so the
            // call has to wait until the UI thread has run it.
            UiThread::Run([&, id = id] { ImageAtlasManager::GetInstance().ImageToAtlas(id, -1, images, ""); }, true);
        }
    }

    ResourceManager& package_;
    util::JarInflater& jar_;
    std::vector<Task> tasks_;
    std::map<std::string, Ref<Seb>> parsed_;
};

void ResourceManager::LoadStart(util::JarInflater& jar, int) {
    Register();
    // A later load goes on from the old count. The second parameter isn't used.
    if (!loaded_) loadCnt_ = 0;
    Loader(*this, jar).Run();
}

Ref<Image> ResourceManager::LoadImage(const Bytes& data, int format, int filter) {
    // Both numbers are cast unchecked, so they must be values of the Image enums.
    return Image::Load(data, static_cast<Image::Format>(format), static_cast<Image::Filter>(filter));
}
Ref<Image> ResourceManager::LoadImage(InputStream& stream, int format, int filter) {
    return Image::Load(stream, static_cast<Image::Format>(format), static_cast<Image::Filter>(filter));
}
// Unlike the Loader, this sets neither a name nor the package on the result.
Ref<Seb> ResourceManager::LoadSeb(const Bytes& data) { return MakeRef<Seb>(data); }
Ref<Seb> ResourceManager::LoadSeb(InputStream& stream) { return MakeRef<Seb>(stream); }

Ref<SoundBase> ResourceManager::LoadSound(const std::string& file, int format) {
    // Every other format gives null instead of an exception. The ending is converted here too, for
    // callers that pass a file name directly.
    return format == SOUND_OGG ? SoundOGG::Load(Config::ConvertExtension(file)) : nullptr;
}
Ref<SoundBase> ResourceManager::LoadSound(const Bytes&, int) {
    // Sounds come from files only. The overloads for bytes and streams always throw.
    throw NotSupportedException("loadSound:バイナリからのロードは対応していません。");
}
Ref<SoundBase> ResourceManager::LoadSound(InputStream&, int) {
    throw NotSupportedException("loadSound:ストリームからのロードは対応していません。");
}

}  // namespace sorel::varnu::ui
