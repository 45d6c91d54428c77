#pragma once

#include <vector>

#include "core/Array.h"

namespace sorel::packer {

struct Recording {
    int channels = 1;
    int rate = 0;                // samples of each channel in a second
    std::vector<float> samples;  // from -1 to 1, the channels by turns

    int Length() const { return static_cast<int>(samples.size()) / channels; }
    float At(int index, int channel) const {
        return samples[static_cast<size_t>(index) * channels + static_cast<size_t>(channel)];
    }
};

// Empty when its rate can't be packed.
Bytes EncodeOgg(const Recording& recording);

}  // namespace sorel::packer
