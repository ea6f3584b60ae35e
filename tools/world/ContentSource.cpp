/*
 * Reads files below one root folder and reports what can't be read to the JobOutput it points to.
 * ReadJson goes through ReadText, and both build on names relative to the root; "content/" is put
 * in front only for the findings.
 */
#include "tools/world/ContentSource.h"

#include <algorithm>

#include "engine/core/Files.h"

// The copy shares ownership of the JobOutput that it points to, so the raw pointer stays valid in
// further copies too.
ContentSource ContentSource::Unheard() const {
    auto unheard = std::make_shared<JobOutput>();
    ContentSource source(folder_, *unheard);
    source.unheard_ = unheard;
    return source;
}

Json ContentSource::ReadJson(std::string_view name) {
    std::string text = ReadText(name);
    // ReadText has already reported a missing file, so no second finding follows about its syntax.
    if (text.empty()) return {};
    Json value = Json::Parse(text, "content/" + std::string(name));
    if (!value) FailToRead(name, 0, "is no readable JSON");
    return value;
}

std::string ContentSource::ReadText(std::string_view name) {
    if (std::optional<std::string> text = Files::Read(folder_ / name)) return *text;
    FailToRead(name, 0, "is missing");
    return {};
}

std::vector<std::string> ContentSource::List(std::string_view folder, std::string_view ending) const {
    std::vector<std::string> names;
    std::error_code error;
    // With the error code, a missing folder gives an empty list instead of an exception.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder_ / folder, error)) {
        std::string name = std::filesystem::relative(entry.path(), folder_).generic_string();
        if (entry.is_regular_file() && name.ends_with(ending)) names.push_back(std::move(name));
    }
    // The iterator promises no order; sorting makes every run alike.
    std::sort(names.begin(), names.end());
    return names;
}

void ContentSource::Fail(std::string_view name, int line, std::string text) {
    output_->Fail("content/" + std::string(name), line, std::move(text));
}

void ContentSource::FailToRead(std::string_view name, int line, std::string text) {
    output_->FailToRead("content/" + std::string(name), line, std::move(text));
}
