#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "core/Array.h"
#include "core/Ref.h"
#include "graphics/image/Image.h"

namespace sorel::game {

// The makers' news, fetched at the boot and cached in case the server has none at the next. NewsBanner shows them.
class NewsForm {
public:
    struct Record {
        std::string imgName, intro, bnrIntro, url;  // bnrIntro: the caption on the picture
        Ref<Image> image;                           // null from the first record on whose picture didn't come
    };

    static NewsForm& GetInstance();

    void GetNewsData();  // on the boot's loader; whatever goes wrong, the boot goes on

    // For the UI thread. The last record is no banner: its picture frames the introductions.
    const std::vector<Record>& GetRecords() const { return records_; }
    Array<Ref<Image>> GetBnrImgList() const { return Column(&Record::image); }
    Array<std::string> GetIntroList() const { return Column(&Record::intro); }
    Array<std::string> GetBnrIntroList() const { return Column(&Record::bnrIntro); }
    Array<std::string> GetUrlList() const { return Column(&Record::url); }
    bool isNewsActive() const { return active_; }  // all of them were loaded

private:
    template <class T>
    Array<T> Column(T Record::*field) const {
        Array<T> column(static_cast<int>(records_.size()));
        std::ranges::transform(records_, column.begin(), field);
        return column;
    }

    std::vector<Record> records_;
    bool active_ = false;
};

}  // namespace sorel::game
