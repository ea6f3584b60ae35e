/*
 * Reads the people from their JSON file into a list that no longer changes, after handing the
 * outlines and parts to Props.
 */
#include "tools/people/PeopleBook.h"

#include "engine/core/Files.h"
#include "tools/art/Props.h"

PeopleBook::PeopleBook(const std::filesystem::path& content) {
    // A file that can't be read counts as empty text.
    const auto read = [&](const char* name) { return Files::Read(content / name).value_or(""); };
    Props::LoadOutlines(read("art/creatures/outlines.json"), "content/art/creatures/outlines.json");
    Props::LoadParts(read("art/creatures/parts.json"), "content/art/creatures/parts.json");
    Props::LoadParts(read("people/parts.json"), "content/people/parts.json");
    const std::string source = "content/people/people.json";
    for (const auto& [body, line] : Json::Parse(read("people/people.json"), source).Members()) {
        people_.push_back({std::string(body), line});
    }
}

// Compares the whole name, prefix included. The pointer is null for an unknown body and otherwise
// lives as long as the book.
const PeopleBook::Person* PeopleBook::Find(std::string_view body) const {
    for (const Person& person : people_) {
        if (person.body == body) return &person;
    }
    return nullptr;
}
