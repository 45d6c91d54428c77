#include "host/java/JavaClassTable.h"

namespace sorel::host {

// Asked only for the depth buffer, which always has 24 bits.
void AddGles20() {
    JavaClassTable("android.opengl.GLES20").Add("GL_EXTENSIONS", [] { return 7939; }).Add("glGetString", [](int) {
        return std::string("GL_OES_depth24");
    });
}

}  // namespace sorel::host
