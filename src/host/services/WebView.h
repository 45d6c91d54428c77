#pragma once

#include <functional>
#include <string>

#include "core/Ref.h"

namespace sorel::host {

// A browser inside the application's own window. This machine has none; a test brings its own.
class WebView {
public:
    using Report = std::function<void(const std::string& text)>;

    inline static std::function<Ref<WebView>()> create;

    virtual ~WebView() = default;

    virtual void Init(Report message, Report error, Report loaded) = 0;
    virtual void LoadUrl(const std::string& url) = 0;
    virtual void SetMargins(int left, int top, int right, int bottom) = 0;  // pixels from the screen's edges
    virtual void SetVisibility(bool visible) = 0;
    virtual bool GetVisibility() = 0;
    virtual bool CanGoBack() = 0;
    virtual void GoBack() = 0;
};

}  // namespace sorel::host
