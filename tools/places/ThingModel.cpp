#include "ThingModel.h"

#include <cmath>

#include "Figure.h"
#include "Props.h"
#include "Studio.h"

namespace {

constexpr float Tile = 64;
constexpr float LineWidth = 1.1f;

}  // namespace

ThingModel::Picture ThingModel::Take(const std::string& name, const Json& text, const Json& pieces, float density,
                                     float pitch) {
    const Recipe recipe(text, name, "", 1, 1);
    Figure figure(recipe, false);
    std::vector<std::string> lines;
    for (const Json& line : pieces) lines.push_back(line.String());
    Props::Build(figure, {Frame(), figure.ground}, lines, Tile * text["size"].Float(1));
    for (auto& clay : figure.sculpture.clays) clay.line *= text["line"].Float(LineWidth);
    const auto shot = Studio::Take(figure.sculpture, {text["turn"].Float(), text["pitch"].Float(pitch), density});
    const Bounds box = Studio::Around(shot);
    Picture picture;
    picture.width = static_cast<int>(std::ceil(box.Size().x)) + 2;
    picture.height = static_cast<int>(std::ceil(box.Size().y)) + 2;
    const Vec2 corner{std::floor(box.min.x) - 1, std::floor(box.min.y) - 1};
    picture.pixels = Studio::Flatten(shot, picture.width, picture.height, -corner);
    picture.corner = corner / density;
    return picture;
}
