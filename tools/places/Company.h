#pragma once

#include <filesystem>
#include <string>

#include "tools/builder/Job.h"
#include "tools/places/BackdropPainter.h"
#include "tools/places/Cast.h"
#include "tools/places/Scenery.h"
#include "tools/world/ContentSource.h"

// All that can stand in painted scenes, shared by the jobs that paint them. It has to be there before the jobs run,
// since ready-made parts are kept in one place for all.
class Company {
  public:
    explicit Company(const std::filesystem::path& content);

    BackdropPainter Painter(BackdropPainter::DetailText details) const {
        return BackdropPainter(scenery_.Things(), std::move(details), &cast_);
    }
    BackdropPainter Painter(ContentSource& source) const {
        return BackdropPainter(scenery_.Things(), scenery_.Details(source), &cast_);
    }
    // Lets a job depend on the file that describes its scene, and on whoever and whatever that names.
    void AddSources(Job& job, const std::string& file) const;

  private:
    std::filesystem::path content_;
    Cast cast_;
    Scenery scenery_;
    Json people_;
};
