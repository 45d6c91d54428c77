#pragma once

#include <string>

#include "core/Ref.h"

namespace sorel::host {

// A typeface of the host. Fonts live as long as the program and are compared by address.
class HostFont {
public:
    // A packaged font by its path: "Fonts/default" and its variants by language, such as "Fonts/default-ko".
    // Null when there is none.
    static Ptr<HostFont> Load(const std::string& path);

    // What is used where a style has no font. Throws an IOException when the system has no Japanese font.
    static HostFont& BuiltIn();

    const std::string& Name() const { return name_; }

    // For the glyphs: the number of the face in its file, which has one for each language.
    int Face() const { return face_; }

private:
    HostFont(std::string name, int face) : name_(std::move(name)), face_(face) {}

    std::string name_;
    int face_;
};

}  // namespace sorel::host
