// Sprite animations are written line by line: what a layer shows in which frames. The layers of a frame lie on top of
// each other, layer 0 at the bottom. data/PICTURES.md tells all that a line can say.
//
//     0  0      window.png at -8,-8             # layer 0, frame 0: a whole picture of img.inf
//     0  1-3    window.png 24,0 8x8             # frames 1 to 3: a piece of it
//     1  0-43   buttons.png cells 48x48         # a frame each: its cells, row by row
//
// NAME.sprite is one animation. Between two lines of a layer its picture moves evenly from one place to the other;
// before its first frame and after its last a layer is empty.
// A ".sprites" file holds many, each behind a line "sprite NAME". There a layer shows "nothing" in every frame that no
// line covers, because the game's code reads layers without asking whether they are empty.
#include "packer/SpriteLine.h"

namespace sorel::packer {

namespace {

class Animation {
public:
    void Add(LineReader& text, const SpritePictures& pictures) {
        const SpriteLine line(text, pictures);
        std::vector<std::pair<int, int>>& covered = covered_[line.layer];
        const int end = covered.empty() ? 0 : covered.back().second;
        if (line.first < end) {
            text.Fail("layer " + std::to_string(line.layer) + " has come to frame " + std::to_string(end));
        }
        covered.emplace_back(line.first, line.last + 1);
        frames_ = std::max(frames_, line.last + 1);

        std::map<int, Keyframe> keyframes = line.Keyframes();
        needsFirstLayout_ |= NeedsFirstLayout(keyframes.at(line.first));
        fitsFirstLayout_ &= FitsFirstLayout(keyframes.at(line.first));
        if (needsFirstLayout_ && !fitsFirstLayout_) text.Fail("loop, food and light don't go with blends and shapes");
        layers_[line.layer].merge(keyframes);
    }

    bool IsEmpty() const { return layers_.empty(); }

    // A mark ends with its line in any case.
    Bytes Write(bool isPadded) {
        for (int layer = 0; layer <= layers_.rbegin()->first; layer++) {
            std::vector<std::pair<int, int>>& covered = covered_[layer];
            covered.emplace_back(frames_, frames_);
            int free = 0;
            for (const auto& [first, end] : covered) {
                if (free < first && (isPadded || (free > 0 && layers_[layer].at(free - 1).kind <= MARK))) {
                    layers_[layer][free] = layers_[layer][first - 1] = Keyframe();
                }
                free = end;
            }
        }
        return WriteSprite(layers_, frames_);
    }

private:
    Layers layers_;
    std::map<int, std::vector<std::pair<int, int>>> covered_;  // by layer: each line's first frame and the one behind
    int frames_ = 0;
    bool needsFirstLayout_ = false;
    bool fitsFirstLayout_ = true;
};

// "pictures img05.inf": the list that the lines below take their pictures from.
bool ReadListLine(LineReader& line, const Source& source, SpritePictures& pictures) {
    if (!line.Accept("pictures")) return false;
    const std::string list = line.Word("a list");
    if (!source.beside->contains(list)) line.Fail("there is no list " + list + " beside it");
    pictures.UseList(list);
    line.End();
    return true;
}

void ConvertSprite(const Source& source, FileMap& files) {
    SpritePictures pictures(source);
    Animation animation;
    ForEachLine(source, [&](LineReader& line) {
        if (!ReadListLine(line, source, pictures)) animation.Add(line, pictures);
    });
    if (animation.IsEmpty()) throw SourceError(source.path, 0, "shows nothing");
    files[WithEnding(source.name, ".seb")] = animation.Write(false);
}

void ConvertSprites(const Source& source, FileMap& files) {
    SpritePictures pictures(source);
    std::map<std::string, Animation> animations;
    Animation* current = nullptr;
    ForEachLine(source, [&](LineReader& line) {
        if (ReadListLine(line, source, pictures)) return;
        if (line.Accept("sprite")) {
            const auto [named, isNew] = animations.try_emplace(line.Word("a name"));
            if (!isNew) line.Fail("there is a sprite " + named->first + " already");
            current = &named->second;
            if (line.AtEnd()) return;
        }
        if (current == nullptr) line.Fail("expected \"sprite NAME\" first");
        current->Add(line, pictures);
    });
    for (auto& [name, animation] : animations) {
        if (animation.IsEmpty()) throw SourceError(source.path, 0, "the sprite " + name + " shows nothing");
        files[name + ".seb"] = animation.Write(true);
    }
}

const Converter SPRITE(".sprite", ConvertSprite, Converter::LAST);
const Converter SPRITES(".sprites", ConvertSprites, Converter::LAST);

}  // namespace

}  // namespace sorel::packer
