#pragma once

#include <string>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::ui {
class Image;
}
namespace sorel::varnu::util {
class JarInflater;
}

namespace sorel::varnu::system::lineup::ui {

// One of the makers' other games, as it is recommended in one language.
class LineupData {
public:
    // From "explanation@link@picture suffix@priority@0,weight&product,weight…".
    void Load(int gameId, const std::string& src);

    int GetGameId() const { return gameId_; }
    const std::string& GetExplain() const { return explain_; }
    const std::string& GetURL() const { return url_; }
    int GetPriority() const { return priority_; }  // from 1 on it comes first, until it was shown once
    int GetRatio() const;                          // its weight in the draw; 0 when this player can't get it
    std::string GetFileName() const { return "gm" + std::to_string(gameId_) + file_ + ".png"; }

    const Ref<varnu::ui::Image>& GetImage() const { return image_; }
    bool LoadImage();  // without a request; false when there is no picture
    void UnloadImage();

private:
    friend class LineupManager;

    bool LoadStoredImage(const util::JarInflater& archive);

    int gameId_ = 0;
    std::string explain_, url_, file_;
    int priority_ = 0;
    Array<Array<int>> ratio_;  // product and weight; the first pair stands for all products
    Ref<varnu::ui::Image> image_;
};

}  // namespace sorel::varnu::system::lineup::ui

namespace sorel {
using varnu::system::lineup::ui::LineupData;
}
