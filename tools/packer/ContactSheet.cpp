/*
 * Draws one labelled sheet from the files that a source or a folder is packed into.
 * DrawContactSheet gets these files and collects exhibits from them: the distinct frames of the
 * animations if there is a ".seb" file, otherwise the PNG pictures. Arrange then sets the exhibits
 * out in rows at their true size, and Enlarge scales the finished sheet.
 */
#include "packer/ContactSheet.h"

#include <algorithm>

#include "graphics/sprite/SebData.h"
#include "packer/Converter.h"
#include "packer/ListFile.h"
#include "packer/Packer.h"
#include "packer/SourceError.h"
#include "packer/TinyFont.h"

namespace fs = std::filesystem;

namespace sorel::packer {

namespace {

using varnu::ui::SebData;

constexpr int SHEET_WIDTH = 1500;  // enlarged
constexpr int GAP = 2;
constexpr uint32_t PAPER = 0xFFA8D0B8, CELL = 0xFF9CC4B0, INK = 0xFF1A1226, ORIGIN = 0xFFFF0000;

struct Exhibit {
    std::string label;
    Picture picture;
};

bool IsWanted(const std::string& file, const std::vector<std::string>& names) {
    return names.empty() || std::ranges::any_of(names, [&](const std::string& name) { return file.starts_with(name); });
}

// Every frame gets the bounds of the whole animation, so that frames can be compared and the
// origin stays in one place. Layers without a sprite, or whose picture wasn't loaded, are left
// out.
Picture DrawFrame(const SebData& seb, int frame, bool isMirrored, const std::map<int, Picture>& pictures) {
    const Rect bounds = seb.BoundingRect();
    // Mirroring swaps the sides of the origin: bounds from -4 to 10 become -10 to 4, so the left
    // edge is -10.
    const int left = isMirrored ? -bounds.Right() : bounds.X;
    Picture picture(std::max(bounds.Width, 1), std::max(bounds.Height, 1));
    for (int layer = 0; layer < seb.LayersNum(); layer++) {
        const Sprite sprite = seb.GetSprite(frame, layer, isMirrored, false);
        if (!sprite || !pictures.contains(sprite.TexId())) continue;
        Picture piece = pictures.at(sprite.TexId()).Piece(sprite.U(), sprite.V(), sprite.W(), sprite.H());
        // Reversing all pixels flips the piece both upside down and sideways. Mirroring then takes
        // back the sideways flip if only V is reversed, and makes it if only U is. If both are,
        // the reversal has done it all.
        if (sprite.ReverseV() != 0) std::ranges::reverse(piece.pixels);
        if (sprite.ReverseU() != sprite.ReverseV()) piece.Mirror();
        picture.Paste(piece, sprite.X() - left, sprite.Y() - bounds.Y);
    }
    // Drawn last, so that no layer covers it.
    picture.Fill(-left, -bounds.Y, 1, 1, ORIGIN);
    return picture;
}

void AddAnimations(const std::string& list, const FileMap& files, const std::vector<std::string>& names,
                   std::vector<Exhibit>& exhibits) {
    // The two lists differ only in their first three letters: "seb.inf" goes with "img.inf".
    const std::string pictureList = "img" + list.substr(3);
    if (!files.contains(pictureList)) return;
    const auto isThere = [&](const ListItem& item) {
        return files.contains(item.File()) && !files.at(item.File()).empty();
    };
    // Keyed by the number in the picture list, since DrawFrame looks them up by a sprite's TexId.
    std::map<int, Picture> pictures;
    for (const auto& [number, item] : ReadList(pictureList, files.at(pictureList))) {
        if (isThere(item)) pictures.emplace(number, Picture::Decode(files.at(item.File())));
    }
    for (const auto& [number, item] : ReadList(list, files.at(list))) {
        if (!isThere(item) || !IsWanted(item.File(), names)) continue;
        const Ref<const SebData> seb = SebData::Read(files.at(item.File()));
        const size_t first = exhibits.size();
        for (int frame = 0; frame < seb->MaxFrame(); frame++) {
            Picture picture = DrawFrame(*seb, frame, item.text.ends_with(",u"), pictures);
            const auto isSame = [&](const Exhibit& other) { return other.picture.pixels == picture.pixels; };
            // Compares only with the frames of this animation, which start at first. They share
            // one size, so equal pixels mean equal pictures.
            if (std::any_of(exhibits.begin() + first, exhibits.end(), isSame)) continue;
            const std::string name = std::to_string(number) + " " + WithEnding(item.File(), "");
            // The first frame is labelled with number and name, as "7 walk", the later ones with
            // their frame, as ".3". A gap in these numbers is a frame that looked like an earlier
            // one.
            exhibits.push_back({frame == 0 ? name : "." + std::to_string(frame), std::move(picture)});
        }
    }
}

Picture Arrange(const std::vector<Exhibit>& exhibits, int width) {
    // A picture wider than the sheet widens it, with a gap on both sides.
    for (const Exhibit& exhibit : exhibits) width = std::max(width, exhibit.picture.width + 2 * GAP);
    std::vector<std::pair<int, int>> places;
    int x = GAP, y = GAP, right = 0, bottom = 0;
    for (const auto& [label, picture] : exhibits) {
        const int room = std::max(picture.width, static_cast<int>(label.size()) * TinyFont::PITCH) + GAP;
        // bottom is the lowest edge of all exhibits so far, so a new row clears the tallest one
        // above it.
        if (x + room > width) x = GAP, y = bottom;
        places.emplace_back(x, y + TinyFont::HEIGHT + 1);
        x += room;
        right = std::max(right, x);
        bottom = std::max(bottom, places.back().second + picture.height + GAP);
    }
    // The sheet can be made only now that all places are known, hence the second pass. It may be
    // narrower than width.
    Picture sheet(right, bottom);
    sheet.Fill(0, 0, right, bottom, PAPER);
    for (size_t i = 0; i < exhibits.size(); i++) {
        const auto& [label, picture] = exhibits[i];
        const auto [left, top] = places[i];
        TinyFont::Draw(sheet, label, left, top - TinyFont::HEIGHT - 1, INK);
        sheet.Fill(left, top, picture.width, picture.height, CELL);
        sheet.Paste(picture, left, top);
    }
    return sheet;
}

Picture Enlarge(const Picture& small, int zoom) {
    Picture large(small.width * zoom, small.height * zoom);
    for (int y = 0; y < large.height; y++) {
        // Each pixel becomes a square: at zoom 3, columns 0 to 2 all show column 0.
        for (int x = 0; x < large.width; x++) large.At(x, y) = small.At(x / zoom, y / zoom);
    }
    return large;
}

}  // namespace

Picture DrawContactSheet(const fs::path& source, const std::vector<std::string>& names, int zoom, const Cache* cache) {
    const bool isAnimated = fs::is_directory(source) || Converter::GetTurn(source) == Converter::LAST;
    // The empty name adds a slash to a folder, so that parent_path gives the folder itself and not
    // the one above. A bare file name is made absolute because it has no parent otherwise.
    const fs::path folder = (fs::is_directory(source) ? source / "" : fs::absolute(source)).parent_path();
    const FileMap files =
        isAnimated ? PackAlone(folder, cache) : Converter::Run({source, source.filename(), ReadFile(source)}, cache);
    const bool hasAnimations =
        std::ranges::any_of(files, [](const auto& file) { return file.first.ends_with(".seb"); });

    std::vector<Exhibit> exhibits;
    for (const auto& [name, data] : files) {
        if (IsList(name) && name.starts_with("seb")) AddAnimations(name, files, names, exhibits);
        if (!hasAnimations && name.ends_with(".png") && !data.empty() && IsWanted(name, names)) {
            exhibits.push_back({WithEnding(name, ""), Picture::Decode(data)});
        }
    }
    if (exhibits.empty()) throw SourceError(source, 0, "has no such pictures");
    // The width is divided first because it is meant for the enlarged sheet: at zoom 3, rows of
    // 500 pixels come to 1500. The zoom must be at least 1.
    return Enlarge(Arrange(exhibits, SHEET_WIDTH / zoom), zoom);
}

}  // namespace sorel::packer
