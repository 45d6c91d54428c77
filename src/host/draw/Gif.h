#pragma once

#include <cstdint>
#include <span>

#include "core/Ref.h"
#include "host/draw/Texture2D.h"

namespace sorel::host {

// The first picture of a GIF file, in its place on the file's screen. Its transparent colour is clear, and so is what
// the picture leaves free. FormatException when the file is damaged.
Ref<Texture2D> DecodeGif(std::span<const uint8_t> file, Texture::Format format, Texture::Filter filter);

}  // namespace sorel::host
