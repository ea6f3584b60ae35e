#pragma once

#include <filesystem>
#include <string>

#include "BackdropPainter.h"
#include "Cast.h"
#include "ContentSource.h"
#include "Job.h"
#include "Scenery.h"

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
