#pragma once

#include "base/runtime/Config.h"
#include "gallery/Gallery.h"
#include "graphics/Graphics.h"
#include "host/Application.h"
#include "host/draw/Painter.h"

namespace sorel::gallery {

// A page that only paints, with the context of the screen.
class DrawingPage : public host::Application {
public:
    void HostCreate() override { Config::HOST_EDITOR = false; }
    void HostGui(host::GuiEvent event) override {
        if (event != host::GuiEvent::REPAINT) return;
        host::Painter::GetInstance().BeginPicture({0.12F, 0.16F, 0.2F, 1});
        if (!g_) g_ = MakeOwn<Graphics>();
        Graphics::InitGUIGroup();
        g_->ResetRender();
        Draw(*g_);
        Graphics::EndGUIGroup();
    }

protected:
    virtual void Draw(Graphics& g) = 0;

private:
    Own<Graphics> g_;
};

}  // namespace sorel::gallery
