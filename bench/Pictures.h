#pragma once

#include <benchmark/benchmark.h>

#include "host/draw/Painter.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/Texture2D.h"

// Measures whole pictures of the screen: each round waits until all is drawn.
template <class Draw>
void MeasurePictures(benchmark::State& state, Draw draw) {
    sorel::host::Painter& painter = sorel::host::Painter::GetInstance();
    sorel::host::Texture2D pixel(1, 1);
    for (auto _ : state) {
        painter.BeginPicture({0, 0, 0, 1});
        draw(painter);
        painter.Target().ReadPixels(0, 0, 1, 1, pixel);
    }
}
