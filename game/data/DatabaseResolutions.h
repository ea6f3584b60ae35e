#pragma once

#include <string>
#include <vector>

#include "engine/core/Json.h"
#include "game/core/Table.h"

// What the interface changes on screens of another shape.
class DatabaseResolutions {
  public:
    struct Profile {
        Profile() = default;
        explicit Profile(const Json& json);
        std::string name;
        float ratio = 0;  // width by height
        Table<std::string, Json> elements;
        Table<std::string, Json> specialValues;
        Table<std::string, std::string> viewports;  // which version of each is shown
    };
    static const std::vector<Profile>& data;

    static void Initialize();
    // The first that fits the screen, as it was when this was first asked; without a window it is one of 1920 by 1080.
    static const Profile& GetCurrentProfile();
};
