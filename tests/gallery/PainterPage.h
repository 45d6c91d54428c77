/*
 * Gives pages a picture that has already been begun and leaves them only Draw to write.
 */
#pragma once

#include "gallery/Gallery.h"
#include "host/Application.h"
#include "host/draw/Painter.h"
#include "host/draw/TextStyle.h"

namespace sorel::gallery {

// A page that only draws, with the host's own painter.
class PainterPage : public host::Application {
public:
    // Ignores every event but REPAINT. It is final so that a page can't skip BeginPicture, which
    // has to come before its drawing.
    void HostGui(host::GuiEvent event) final {
        if (event != host::GuiEvent::REPAINT) return;
        host::Painter& painter = host::Painter::GetInstance();
        painter.BeginPicture({0.12f, 0.16f, 0.2f, 1});
        Draw(painter);
    }

protected:
    virtual void Draw(host::Painter& painter) = 0;

    static void Title(host::Painter& painter, float x, float y, std::string_view text) {
        painter.DrawLabel(text, {.size = 13, .color = {0.75f, 0.75f, 0.75f, 1}}, x, y);
    }
};

}  // namespace sorel::gallery
