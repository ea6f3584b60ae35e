/*
 * Builds a figure from lines of text and cuts a picture tightly around it. Plain pieces are
 * gathered until a ready-made part or the end of the list comes, and then built together. After
 * that the lines get their width, the studio takes its shot, and the box around the shot decides
 * the size of the picture.
 */
#include "tools/places/ThingModel.h"

#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "tools/art/Figure.h"
#include "tools/art/MapScale.h"
#include "tools/art/PieceText.h"
#include "tools/art/Props.h"
#include "tools/art/Studio.h"

namespace {

constexpr float LineWidth = 1.1f;

constexpr std::string_view PartWord = "part ";

// "window:8fd3f0*1.2 at=.7,.9,.05": a ready-made part of content/places/parts.json in a colour and size of its own.
void PutPart(Figure& figure, std::string_view line, float size) {
    const std::string name(line.substr(0, line.find(' ')));
    const PieceText text(line);
    const size_t colon = name.find(':'), times = name.find('*');
    Recipe::Trait part{name.substr(0, std::min(colon, times)), "", 1};
    // In "window:8fd3f0*1.2" the colon is at 6 and the star at 13, which leaves the six characters
    // between them. Without a star the length is huge, and substr stops at the end of the name.
    if (colon != name.npos) part.kind = name.substr(colon + 1, times - colon - 1);
    const float own = times == name.npos ? 1 : Numbers::FloatOr(name.substr(times + 1), 1);
    const Vec3 at = text.Triple("at", {}), turn = text.Triple("turn", {});
    const float scale = size * own;
    // The place follows the size of the thing alone; the part's own factor changes only the part.
    // A flip turns the first axis over.
    figure.anchors["thing"] = {{Frame::At(at * size) * Frame::Yaw(turn.x) * Frame::Pitch(turn.y) * Frame::Roll(turn.z) *
                                    Frame::Scaled({text.Has("flip") ? -scale : scale, scale, scale}),
                                figure.ground}};
    if (!Props::Put(figure, part)) Log::Error("[Art] {}: there is no part \"{}\"", figure.recipe.species, name);
}

}  // namespace

ThingModel::Picture ThingModel::Take(const std::string& name, const Json& text, const Json& pieces, const View& view) {
    const Recipe recipe(text, name, "", 1, 1);
    Figure figure(recipe, false);
    const float size = MapScale::Tile * text["size"].Float(1);
    const Frame grown = Frame::Scaled({view.build.x, view.build.y, view.build.x});
    std::vector<std::string> own;  // pieces that follow each other may melt together
    const auto build = [&] {
        if (!own.empty()) Props::Build(figure, {grown, figure.ground}, own, size);
        own.clear();
    };
    for (const Json& piece : pieces) {
        const std::string line = piece.String();
        if (line.starts_with(PartWord)) {
            // What was gathered is built first, so pieces on either side of a part are not built
            // together.
            build();
            PutPart(figure, std::string_view(line).substr(PartWord.size()), size);
        } else {
            own.push_back(line);
        }
    }
    build();
    for (auto& clay : figure.sculpture.clays) clay.line *= text["line"].Float(LineWidth);
    const auto shot = Studio::Take(figure.sculpture,
                                   {text["turn"].Float() + view.turn, text["pitch"].Float(view.pitch), view.density});
    const Bounds box = Studio::Around(shot);
    Picture picture;
    picture.width = static_cast<int>(std::ceil(box.Size().x)) + 2;
    picture.height = static_cast<int>(std::ceil(box.Size().y)) + 2;
    // Leaves room around the shot: a box from 3.4 to 10.2 gets the corner 2 and the width 7 + 2 =
    // 9, and so covers 2 to 11.
    const Vec2 corner{std::floor(box.min.x) - 1, std::floor(box.min.y) - 1};
    picture.pixels = Studio::Flatten(shot, picture.width, picture.height, -corner);
    picture.corner = corner / view.density;
    return picture;
}
