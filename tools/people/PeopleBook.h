#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "tools/art/Recipe.h"

// Everybody who can be met, as content/people/people.json describes them, under the names of their bodies.
class PeopleBook {
  public:
    // Begins the names of the bodies among which the player chooses his own.
    static constexpr std::string_view Avatars = "_avatars/";

    struct Person {
        std::string body;  // "oswin", "_avatars/male-default"
        Json line;
        Recipe Look() const { return Recipe(line, body, "", 1, 1); }
    };

    explicit PeopleBook(const std::filesystem::path& content);

    const std::vector<Person>& All() const { return people_; }
    const Person* Find(std::string_view body) const;

  private:
    std::vector<Person> people_;
};
