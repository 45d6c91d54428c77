/*
 * Turns a line of the news table into a row, reading its cells in order: id, headline, text.
 */
#include "game/state/data/News.h"

#include "game/state/lib/StringArrayStream.h"

namespace sorel::game {

Ref<News> News::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<News> row = MakeRef<News>();
    row->id_ = cells.GetInt();
    row->headLine_ = cells.GetString();
    row->text_ = cells.GetString();
    return row;
}

}  // namespace sorel::game
