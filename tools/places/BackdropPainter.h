#pragma once

#include <functional>
#include <string>
#include <utility>

#include "tools/places/Backdrop.h"
#include "tools/places/SvgPicture.h"
#include "tools/places/ThingBook.h"

class Cast;

// Builds one layer of a backdrop from the parts that content/backgrounds/*.json lists. The page
// content/backgrounds/README.md explains them.
class BackdropPainter {
  public:
    // `details` gives the text of a small picture by its name.
    using DetailText = std::function<std::string(const std::string& name)>;

    // Without a cast nobody can stand in the scene.
    BackdropPainter(const ThingBook& things, DetailText details, const Cast* cast = nullptr)
        : things_(things), details_(std::move(details)), cast_(cast) {}

    // Unknown parts give an error line that names `source`. See Backdrop for the floor.
    Backdrop Paint(const Json& parts, const std::string& source, float floor = -Backdrop::HalfHeight);

  private:
    struct PartKind {
        std::string_view name;
        void (BackdropPainter::*add)(const Json& part);
    };
    static const PartKind Kinds[];

    void AddAir(const Json& part);
    void AddDisc(const Json& part);
    void AddClouds(const Json& part);
    void AddStars(const Json& part);
    void AddHills(const Json& part);
    void AddPlain(const Json& part);
    void AddRow(const Json& part);
    void AddStage(const Json& part);
    void AddScatter(const Json& part);
    void AddPicture(const Json& part);
    void AddDrawing(const Json& part);
    void AddFigure(const Json& part);
    void AddThing(const Json& part);
    void AddRoad(const Json& part);
    void AddPond(const Json& part);
    void TracePatch(Vec2 place, Vec2 size, float wobble) const;
    SvgPicture Drawing(const std::string& name) const;

    const ThingBook& things_;
    DetailText details_;
    const Cast* cast_;
    Backdrop* backdrop_ = nullptr;
    int seed_ = 0;
};
