#pragma once

#include <filesystem>

#include "BackdropPainter.h"
#include "Cast.h"
#include "ContentSource.h"
#include "ThingBook.h"

// All that can stand in painted scenes, shared by the jobs that paint them. It has to be there before the jobs run,
// since ready-made parts are kept in one place for all.
class Company {
  public:
    explicit Company(const std::filesystem::path& content) : cast_(content), things_(ReadThings(content)) {}

    BackdropPainter Painter(ContentSource& source) const {
        const auto detail = [&source](const std::string& name) {
            return source.ReadText("places/details/" + name + ".svg");
        };
        return BackdropPainter(things_, detail, &cast_);
    }

  private:
    static ThingBook ReadThings(const std::filesystem::path& content) {
        JobOutput output;
        ContentSource source(content, output);
        ThingBook::LoadParts(source);
        return ThingBook(source.ReadJson("places/things.json"), 1);
    }

    Cast cast_;
    ThingBook things_;
};
