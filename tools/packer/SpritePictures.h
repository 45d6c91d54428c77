#pragma once

#include <map>
#include <optional>
#include <string>

#include "packer/LineReader.h"

namespace sorel::packer {

// The pictures that a sprite animation may show: those of a list beside it.
class SpritePictures {
public:
    struct Size {
        int width, height;
    };
    struct Listed {
        int number;
        std::optional<Size> size;  // as the program counts it; none when another package brings the picture
    };

    explicit SpritePictures(const Source& source);

    void UseList(const std::string& list);
    const Listed& Find(const LineReader& line, const std::string& name) const;

private:
    const Source& source_;
    std::string list_;
    std::map<std::string, Listed> pictures_;
};

}  // namespace sorel::packer
