#pragma once

namespace sorel::game {

// The makers' news.
class NewsForm {
public:
    static void GetNewsData();  // blocks
};

}  // namespace sorel::game
