#pragma once

#include "game/state/data/BaseData.h"
#include "game/state/lib/ExNumber.h"

namespace sorel::varnu::ui {
class Image;
}
namespace sorel::varnu::util {
class JarInflater;
}

namespace sorel::game {

class StringArrayStream;

// Another application, whose installation is rewarded with medals.
class Install : public BaseData {
public:
    static Ref<Install> UnPack(const std::string& line);
    void DataLoad(StringArrayStream& cells);

    void NewGame() override;
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    bool IsCurrentLanguageApp() const { return !GetAppName().empty() && !GetAppID().empty(); }
    const std::string& GetAppName() const;
    const std::string& GetAppID() const;
    void LoadIcon(const varnu::util::JarInflater& archive);
    bool IsGet() const { return getTime_.Get() > 0; }
    bool IsAddBonus() const;  // pays twice today: one that costs money does so on its day of the month

    ExInt getNum_;
    int gid_ = 0;
    Flag free_ = YES;
    Array<std::string> appName_;  // in Japanese, in other languages
    Array<std::string> appID_;

    ExLong getTime_;
    Flag new_ = YES;

    Flag newDelete_ = NO;
    Flag isInstall_ = NO;
    Ref<varnu::ui::Image> icon_;
};

}  // namespace sorel::game
