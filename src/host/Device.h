#pragma once

#include <string>
#include <string_view>

// What the host tells about itself. It stands for a phone with a current engine, since that is the road of touches,
// labels and meshes that the system was made for.
namespace sorel::host::device {

inline constexpr std::string_view MODEL = "Linux";
inline constexpr std::string_view PRODUCT_NAME = "Sorel";
inline constexpr std::string_view ENGINE_VERSION = "2021.3.45";
inline constexpr int SDK = 30;
inline constexpr std::string_view RELEASE = "11";

// Shows a page in the browser. An ArgumentException for anything but a web address.
void OpenUrl(const std::string& url);
void OpenFolder(const std::string& path);  // in the desktop's file manager
void SetClipboard(const std::string& text);

}  // namespace sorel::host::device
