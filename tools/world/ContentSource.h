#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"
#include "tools/builder/Job.h"

// The readable sources below content/, as one job reads them. Names are relative to that folder ("items/items.json");
// whatever is wrong in a file is reported with its name and line.
class ContentSource {
  public:
    ContentSource(std::filesystem::path folder, JobOutput& output) : folder_(std::move(folder)), output_(&output) {}

    // The same sources for a job that only looks something up in them: what is wrong there is reported by the job that
    // they belong to.
    ContentSource Unheard() const;

    // Null, with a finding, when the file is missing or malformed.
    Json ReadJson(std::string_view name);
    // Empty, with a finding, when the file is missing.
    std::string ReadText(std::string_view name);

    // Files of a folder and the folders in it that end with `ending`, in alphabetical order.
    std::vector<std::string> List(std::string_view folder, std::string_view ending) const;

    void Fail(std::string_view name, int line, std::string text);
    // What others then miss isn't worth telling.
    void FailToRead(std::string_view name, int line, std::string text);
    JobOutput& Output() { return *output_; }

  private:
    std::filesystem::path folder_;
    JobOutput* output_;
    std::shared_ptr<JobOutput> unheard_;
};
