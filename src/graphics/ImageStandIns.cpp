#include "base/NotYet.h"
#include "graphics/Image.h"

namespace sorel::varnu::ui {

NOT_YET void Image::SetExpiration(bool, int) {}
NOT_YET void Image::UnuseExpirationImages() {}

}  // namespace sorel::varnu::ui
