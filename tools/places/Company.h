#pragma once

#include <filesystem>
#include <memory>
#include <mutex>

#include "BackdropPainter.h"
#include "Cast.h"
#include "ContentSource.h"
#include "ThingBook.h"

// All that can stand in painted scenes, shared by the jobs that paint them and read when the first of them runs.
class Company {
  public:
    explicit Company(std::filesystem::path content) : content_(std::move(content)) {}

    BackdropPainter Painter(ContentSource& source) {
        std::call_once(once_, [&] {
            cast_ = std::make_unique<const Cast>(content_);
            things_ = std::make_unique<const ThingBook>(source.ReadJson("places/things.json"), 1.0f);
        });
        return BackdropPainter(
            *things_, [&source](const std::string& name) { return source.ReadText("places/details/" + name + ".svg"); },
            cast_.get());
    }

  private:
    std::filesystem::path content_;
    std::once_flag once_;
    std::unique_ptr<const ThingBook> things_;
    std::unique_ptr<const Cast> cast_;
};
