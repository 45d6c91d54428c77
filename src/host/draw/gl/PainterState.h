#pragma once

#include <vector>

#include "host/draw/Painter.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/gl/Batch.h"

namespace sorel::host {

struct Painter::State {
    // All that belongs to one target and comes back when the ones above it are gone.
    struct Context {
        Ptr<RenderTarget> target;
        gl::Pass pass;  // of the material, with the clip
        Ref<Texture> texture;
        bool depthTest = false;
        bool depthWritten = false;  // else the test can't fail and is left out

        int groupX = 0, groupY = 0;
        bool grouped = false;
        std::array<int, 4> groupClip = {};
    };

    gl::Batch batch;
    std::vector<Context> contexts = std::vector<Context>(1);
    bool drops = false;
    bool hasPicture = false;
    Ref<Texture> white;

    Context& Now() { return contexts.back(); }
    bool Drops() const { return drops && (contexts.size() == 1 || contexts.back().target->fleeting); }

    void Bind();

    // Room for vertices drawn with the material of the context.
    gl::Vertex* Add(gl::Batch::Shape shape, int count) {
        Context& now = Now();
        if (now.texture) now.pass.texture = Use(*now.texture);
        return batch.Add(now.pass, shape, count);
    }

    // The library's name of a texture that is about to be drawn.
    GLuint Use(Texture& texture) {
        if (texture.lastBatch_ != gl::Batch::number) {
            texture.Upload();
            texture.lastBatch_ = gl::Batch::number;
        }
        return texture.name_;
    }
};

}  // namespace sorel::host
