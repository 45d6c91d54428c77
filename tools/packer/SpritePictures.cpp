/*
 * Finds the number and the size of a picture by its file name, from one list at a time. The
 * constructor picks a list and UseList puts another in its place, which ends the references that
 * Find has returned. The source is only referred to, so it has to outlive the object.
 */
#include "packer/SpritePictures.h"

#include <cstdio>

#include "base/util/StringUtil.h"
#include "graphics/image/Image.h"
#include "packer/ListFile.h"

namespace sorel::packer {

namespace {

// The size in which the program counts the pixels of a finer picture, from the list ("320x240").
std::optional<SpritePictures::Size> StandardSize(const ListItem& item) {
    // Takes the first option behind the file name that is a size and nothing else.
    for (const std::string& option : StringUtil::Split(item.text.substr(item.File().size()), ",")) {
        SpritePictures::Size size{};
        char rest = 0;
        if (std::sscanf(option.c_str(), "%dx%d%c", &size.width, &size.height, &rest) == 2) return size;
    }
    return std::nullopt;
}

}  // namespace

SpritePictures::SpritePictures(const Source& source) : source_(source) {
    UseList(source.beside->contains("img.txt") ? "img.txt" : "img.inf");
}

void SpritePictures::UseList(const std::string& list) {
    list_ = list;
    pictures_.clear();
    // No failure yet: an animation may need no pictures, or name another list.
    if (!source_.beside->contains(list)) return;
    for (const auto& [number, item] : ReadList(source_.path.parent_path() / list, source_.beside->at(list))) {
        Listed picture{number, std::nullopt};
        const auto file = source_.beside->find(item.File());
        if (file != source_.beside->end()) {
            const std::array<int, 2> size = Image::GetAreaSize(file->second);
            picture.size = StandardSize(item).value_or(Size{size[0], size[1]});
        } else if (!item.File().starts_with("../")) {
            // A file that is neither beside the source nor in another folder is left out, so that
            // Find reports it once a line asks for it.
            continue;
        }
        // The folder is dropped, so "../shared/a.png" is found as "a.png". If two files share a
        // name, the first one read stays.
        pictures_.try_emplace(item.File().substr(item.File().rfind('/') + 1), picture);
    }
}

const SpritePictures::Listed& SpritePictures::Find(const LineReader& line, const std::string& name) const {
    const auto picture = pictures_.find(name);
    if (picture != pictures_.end()) return picture->second;
    const std::string packed = WithEnding(name, ".png");
    if (pictures_.contains(packed))
        line.Fail(list_ + " doesn't list a picture \"" + name + "\", but \"" + packed + "\"");
    line.Fail(source_.beside->contains(name) ? list_ + " doesn't list a picture \"" + name + "\""
                                             : "no source beside it makes a picture \"" + name + "\"");
}

}  // namespace sorel::packer
