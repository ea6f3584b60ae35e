#pragma once

#include <filesystem>

#include "tools/art/CreatureArt.h"
#include "tools/people/PeopleBook.h"
#include "tools/places/Backdrop.h"

// Everybody who can stand in a painted scene: people and creatures.
class Cast {
  public:
    explicit Cast(const std::filesystem::path& content) : people_(content), creatures_(content) {}

    // `part`: who, and for people the side they show ("down"), mood and movement ("victory"). Creatures may be
    // "behind". Empty, with an error line, for somebody unknown. From any thread.
    Backdrop::Picture Take(const Json& part, float size) const;

  private:
    PeopleBook people_;
    CreatureArt creatures_;
};
