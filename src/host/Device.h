#pragma once

#include <string_view>

// What the host tells about itself. It stands for a phone with a current engine, since that is the road of touches,
// labels and meshes that the system was made for.
namespace sorel::host::device {

inline constexpr std::string_view MODEL = "Linux";
inline constexpr std::string_view PRODUCT_NAME = "Sorel";
inline constexpr std::string_view ENGINE_VERSION = "2021.3.45";

}  // namespace sorel::host::device
