/*
 * Answers HasTemplate with a fixed true, whatever the balloon holds.
 */
#include "base/NotYet.h"
#include "graphics/sprite/Balloon.h"

namespace sorel::varnu::ui {

NOT_YET bool Balloon::HasTemplate() { return true; }

}  // namespace sorel::varnu::ui
