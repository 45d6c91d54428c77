#include "storage/JarInflater.h"

#include <algorithm>
#include <span>
#include <unordered_map>
#include <vector>

#include "base/java/JString.h"
#include "base/java/StringEx.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/EOFException.h"
#include "codec/EncodeUtil.h"
#include "codec/StreamUtil.h"
#include "core/Swallow.h"
#include "core/Text.h"
#include "host/Files.h"
#include "storage/AssetReader.h"
#include "storage/JarFormatException.h"
#include "text/language/Language.h"

namespace sorel::varnu::util {

namespace {

constexpr uint8_t FLAG_DEFLATE = 1;

struct FileInfo {
    std::string Name;
    int Offset = 0;
    int Size = 0;
    uint8_t Flag = 0;
};

[[noreturn]] void ThrowDamaged() { throw JarFormatException("Jarファイルが破損しています"); }

// Takes the parts of an archive off its front.
class Cursor {
public:
    explicit Cursor(std::span<const uint8_t> data) : rest_(data) {}

    std::span<const uint8_t> Take(int length) {
        if (length < 0) ThrowDamaged();
        if (static_cast<size_t>(length) > rest_.size()) {
            throw EOFException("The archive is cut off: " + std::to_string(length - static_cast<int>(rest_.size())) +
                               " bytes are missing.");
        }
        const std::span<const uint8_t> part = rest_.first(static_cast<size_t>(length));
        rest_ = rest_.subspan(static_cast<size_t>(length));
        return part;
    }
    int TakeInt() { return EncodeUtil::ByteAryToInt(Take(4), true); }

private:
    std::span<const uint8_t> rest_;
};

}  // namespace

struct JarInflater::Contents {
    Bytes archive;
    std::span<const uint8_t> data;                    // the entries, within the archive
    std::unordered_map<std::string, FileInfo> files;  // by name in lower case
    std::vector<std::string> order;
    bool hasDensities = false;  // some entry is a variant for a screen density

    explicit Contents(Bytes bytes) : archive(std::move(bytes)) {
        Cursor cursor(archive);
        cursor.TakeInt();
        const int dataSize = cursor.TakeInt();
        const int count = cursor.TakeInt();
        if (count < 0) ThrowDamaged();

        std::vector<FileInfo> infos;  // grows with what is read: the count may be damaged
        for (int i = 0; i < count; i++) {
            infos.push_back({JString::New(Bytes(cursor.Take(cursor.TakeInt())))});
        }
        for (FileInfo& info : infos) info.Offset = cursor.TakeInt();
        for (FileInfo& info : infos) info.Size = cursor.TakeInt();
        for (FileInfo& info : infos) info.Flag = cursor.Take(1).front();
        data = cursor.Take(dataSize);

        for (FileInfo& info : infos) {
            const std::string key = StringEx::ToLowerCase(info.Name);
            hasDensities |= key.find("drawable-") != std::string::npos;
            if (files.insert_or_assign(key, std::move(info)).second) order.push_back(key);
        }
    }

    const FileInfo* Find(const std::string& name) const {
        for (const std::string& candidate : AssetReader::GetAccessFilesList(name, hasDensities)) {
            const auto file = files.find(StringEx::ToLowerCase(candidate));
            if (file != files.end()) return &file->second;
        }
        return nullptr;
    }

    std::span<const uint8_t> Read(const FileInfo& file) const {
        if (file.Offset < 0 || static_cast<size_t>(file.Offset) > data.size()) ThrowDamaged();
        Cursor cursor(data.subspan(static_cast<size_t>(file.Offset)));
        return cursor.Take(cursor.TakeInt());
    }
};

JarInflater::JarInflater(Bytes data) : contents_(std::make_shared<const Contents>(std::move(data))) {}
JarInflater::JarInflater(InputStream& stream) : JarInflater(StreamUtil::Read(stream)) {}

JarInflater::JarInflater(const std::string& directory) : directory_(directory) {
    if (!directory_.ends_with('/')) directory_ += '/';
    const std::string archive = directory_.substr(0, directory_.size() - 1) + ".dat";
    for (const std::string& name : {archive, directory_ + archive}) {
        if (const Ref<InputStream> stream = GetResourceAsStream(name)) {
            contents_ = std::make_shared<const Contents>(StreamUtil::Read(*stream));
            break;
        }
    }
}

JarInflater::JarInflater(const std::string& module, const std::string& name) {
    const std::string file = module + "/" + name;
    std::optional<Bytes> data = host::Files::ReadPackaged(file + ".bytes");
    if (!data) data = host::Files::ReadPackaged(file);
    if (data) {
        const std::string folder = "lib/" + name.substr(0, name.rfind('.'));
        if (host::Files::IsFolder(host::Files::PackageFolder() + "/" + folder)) customFolder_ = folder;
    } else {
        data = AssetReader::GetData(name);
    }
    if (!data) throw IOException("No resource assmbly. \"" + name + "\"");
    contents_ = std::make_shared<const Contents>(std::move(*data));
}

JarInflater::~JarInflater() = default;

std::optional<Bytes> JarInflater::GetData(const std::string& name) const {
    const std::string file = ConvertExtension(name);
    if (!directory_.empty()) {
        for (const char* twin : {"", ".bytes"}) {
            if (AssetReader::Exist(directory_ + file + twin)) return AssetReader::GetData(directory_ + file + twin);
        }
    }
    const FileInfo* info = contents_ ? contents_->Find(file) : nullptr;
    if (info == nullptr) {
        if (Config::PRINT) Log::Println("JarInflater.getData: [" + name + "]が見つかりません");
        return std::nullopt;
    }
    if (!customFolder_.empty()) {
        if (std::optional<Bytes> data = AssetReader::GetCustomResource(customFolder_, info->Name)) return data;
    }
    if ((info->Flag & FLAG_DEFLATE) != 0 && info->Size > 0) {
        throw NotSupportedException("JarInflater.getInputStream() 圧縮には対応していません");
    }
    Bytes data(contents_->Read(*info));
    return useLanguagePack_ ? Language::ConvertLanguagePack(file, std::move(data)) : data;
}

Ref<InputStream> JarInflater::GetInputStream(const std::string& name) const {
    std::optional<Bytes> data = GetData(name);
    return data ? MakeRef<ByteArrayInputStream>(std::move(*data)) : nullptr;
}

long long JarInflater::GetSize(const std::string& name) const {
    const std::string file = ConvertExtension(name);
    if (!directory_.empty() && AssetReader::Exist(directory_ + file)) {
        return AssetReader::GetData(directory_ + file).value_or(Bytes()).Length();
    }
    const FileInfo* info = contents_ ? contents_->Find(file) : nullptr;
    if (info == nullptr) return -1;
    if (!customFolder_.empty()) {
        if (const std::optional<Bytes> data = AssetReader::GetCustomResource(customFolder_, info->Name)) {
            return data->Length();
        }
    }
    return info->Size;
}

bool JarInflater::Exist(const std::string& name) const {
    const std::string file = ConvertExtension(name);
    if (!directory_.empty()) return CheckResourceAsStream(directory_ + file);
    return contents_ && contents_->Find(file) != nullptr;
}

Array<std::string> JarInflater::GetFiles() const {
    if (!contents_ || !directory_.empty()) return {};
    return Array<std::string>(contents_->order.begin(), contents_->order.end());
}

void JarInflater::Close() {
    contents_ = nullptr;
    directory_.clear();
}

Ref<InputStream> JarInflater::GetResourceAsStream(const std::string& file) {
    try {
        const Ref<InputStream> stream = AssetReader::GetInputStream(file);
        return stream ? stream : AssetReader::GetInputStream(file + ".bytes");
    } catch (const std::exception& e) {
        Swallow(e, file);
        return nullptr;
    }
}

bool JarInflater::CheckResourceAsStream(const std::string& file) {
    return AssetReader::Exist(file) || AssetReader::Exist(file + ".bytes");
}

std::string JarInflater::ConvertExtension(const std::string& name) const {
    std::string file(text::Trim(Config::ConvertExtension(name)));
    const std::string lower = StringEx::ToLowerCase(file);
    if (!directory_.empty() && (lower.ends_with(".inf") || lower.ends_with(".ini"))) {
        file.replace(file.size() - 4, 4, ".txt");
    }
    return file;
}

}  // namespace sorel::varnu::util
