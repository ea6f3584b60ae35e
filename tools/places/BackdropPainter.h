#pragma once

#include <functional>
#include <string>

#include "Backdrop.h"
#include "ThingBook.h"

// Builds one layer of a backdrop from the parts that content/backgrounds/*.json lists. The page
// content/backgrounds/README.md explains them.
class BackdropPainter {
  public:
    // `details` gives the text of a small picture by its name.
    using DetailText = std::function<std::string(const std::string& name)>;

    BackdropPainter(const ThingBook& things, DetailText details) : things_(things), details_(std::move(details)) {}

    // Unknown parts give an error line that names `source`.
    Backdrop Paint(const Json& parts, const std::string& source);

  private:
    struct PartKind {
        std::string_view name;
        void (BackdropPainter::*add)(const Json& part);
    };
    static const PartKind kinds[];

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

    const ThingBook& things_;
    DetailText details_;
    Backdrop* backdrop_ = nullptr;
    int seed_ = 0;
};
