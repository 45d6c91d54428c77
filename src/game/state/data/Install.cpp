#include "game/state/data/Install.h"

#include "game/state/data/RowTools.h"
#include "storage/JarInflater.h"

namespace sorel::game {
namespace {

const std::string& InCurrentLanguage(const Array<std::string>& texts) {
    static const std::string NONE;
    const int language = Language::Get();
    return language < texts.Length() ? texts[language] : NONE;
}

}  // namespace

Ref<Install> Install::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Install> row = MakeRef<Install>();
    row->DataLoad(cells);
    return row;
}

void Install::DataLoad(StringArrayStream& cells) {
    id_ = cells.GetInt();
    getNum_.Set(cells.GetInt());
    gid_ = cells.GetInt();
    free_ = cells.GetFlag();
    appName_ = cells.GetStringArray();
    appID_ = cells.GetStringArray();
}

void Install::NewGame() {
    getTime_.Set(0);
    new_ = YES;
}

void Install::Save(OutputStream& os) const {
    StreamUtil::WriteLong(os, getTime_.Get());
    WriteFlag(os, new_);
}

void Install::Load(InputStream& in) {
    getTime_.Set(StreamUtil::ReadLong(in));
    new_ = ReadFlag(in);
    if (IsGet()) new_ = NO;
}

const std::string& Install::GetAppName() const { return InCurrentLanguage(appName_); }
const std::string& Install::GetAppID() const { return InCurrentLanguage(appID_); }

void Install::LoadIcon(const JarInflater& archive) {
    if (icon_) icon_->Dispose();
    icon_ = nullptr;
    std::string file = fmt::format("gm{}_en.png", gid_);
    if (!Language::English() || !archive.Exist(file)) file = fmt::format("gm{}.png", gid_);
    const std::optional<Bytes> data = archive.GetData(file);
    if (!data) throw IOException("The icon " + file + " is missing.");
    icon_ = Image::Load(*data);
}

bool Install::IsAddBonus() const { return free_ == NO && id_ + 1 == apdat_->GetRealDate(); }

}  // namespace sorel::game
