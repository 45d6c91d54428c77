#include "base/NotYet.h"
#include "graphics/sprite/Balloon.h"
#include "graphics/sprite/Seb.h"

namespace sorel::varnu::ui {

NOT_YET void Seb::ThisFrameRenderAnimation() {}
NOT_YET void Seb::ResetThisFrameRender() {}
NOT_YET bool Balloon::HasTemplate() { return true; }

}  // namespace sorel::varnu::ui
