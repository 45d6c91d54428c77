/*
 * Enters host functions into the registry under fixed names while static objects are initialised,
 * and tells lookups which module holds them. Both sides share the same constants, so a class is
 * sought where it was registered.
 */
#include "base/reflect/HostClasses.h"

#include "base/reflect/Register.h"
#include "base/runtime/EngineUtil.h"
#include "host/Application.h"
#include "host/draw/Texture2D.h"

namespace sorel::varnu::util {
namespace {

using Texture = Ref<host::Texture2D>;

constexpr const char* CORE = "Host.Core";
constexpr const char* IMAGES = "Host.Images";
constexpr const char* IMAGE_CONVERSION = "Host.ImageConversion";

// Adapters for the registry: it passes a texture as a Ref, EngineUtil wants the object itself, so
// the Ref must not be null.
struct ImageConversion {
    static Bytes EncodeToPNG(const Texture& texture) { return EngineUtil::EncodeToPNG(*texture); }
    static bool LoadImage(const Texture& texture, const Bytes& data) { return EngineUtil::LoadImage(*texture, data); }
    static bool Resize(const Texture& texture, int w, int h) { return EngineUtil::Resize(*texture, w, h); }
};

const auto APPLICATION =
    Register<host::Application>("Host.Application", CORE).Method("CaptureScreenshot", &EngineUtil::CaptureScreenshot);

const auto CONVERSION = Register<ImageConversion>(IMAGE_CONVERSION, IMAGES)
                            .Method("EncodeToPNG", &ImageConversion::EncodeToPNG)
                            .Method("LoadImage", &ImageConversion::LoadImage)
                            .Method("Resize", &ImageConversion::Resize);

}  // namespace

std::string HostModuleOf(const std::string& assembly, const std::string& className) {
    // Tested first, because this class also arrives with the assembly "Host" and would otherwise
    // be sought in CORE.
    if (className == IMAGE_CONVERSION) return IMAGES;
    return assembly == "Host" ? CORE : assembly;
}

}  // namespace sorel::varnu::util
