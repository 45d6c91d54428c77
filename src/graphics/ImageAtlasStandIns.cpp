/*
 * Hands out the one atlas manager, made on first use and switched off at each call.
 */
#include "base/NotYet.h"
#include "graphics/ImageAtlasManager.h"

namespace sorel::varnu::ui {

NOT_YET ImageAtlasManager& ImageAtlasManager::GetInstance() {
    static ImageAtlasManager& manager = *new ImageAtlasManager;
    manager.SetEnable(false);
    return manager;
}

}  // namespace sorel::varnu::ui
