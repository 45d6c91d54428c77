#pragma once

#include <optional>
#include <vector>

#include "packer/SpriteFile.h"
#include "packer/SpritePictures.h"

namespace sorel::packer {

// A line of a sprite animation: what one layer shows in a range of frames.
class SpriteLine {
public:
    SpriteLine(LineReader& line, const SpritePictures& pictures);

    std::map<int, Keyframe> Keyframes() const;  // by frame

    int layer = 0;
    int first = 0, last = 0;

private:
    bool ReadFrames(LineReader& line);  // true for "all"
    void ReadThing(LineReader& line, const SpritePictures& pictures);
    bool ReadMark(LineReader& line, const std::string& word);
    void ReadPiece(LineReader& line, const std::string& name, const SpritePictures::Listed& picture);
    void ReadCells(LineReader& line, const SpritePictures::Size& picture);
    void ReadOptions(LineReader& line);
    void ReadSize(LineReader& line);
    void ReadColor(LineReader& line);

    Keyframe keyframe_;
    std::optional<std::pair<int, int>> target_;  // where it has moved to in the last frame
    std::vector<std::pair<int, int>> cells_;     // their corners, in the order in which they are shown
    int hold_ = 1;
    bool repeats_ = false;
};

}  // namespace sorel::packer
