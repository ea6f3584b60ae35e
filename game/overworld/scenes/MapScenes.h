#pragma once

#include <string_view>
#include <vector>

#include "engine/core/Ref.h"

class Component;
class Object;
class StoryScene;
class VerbLine;

// The set pieces that cover the map: opens one for the first line of its verb, and hands it those that follow. There is
// at most one of each kind, and none outlasts its map.
class MapScenes {
  public:
    static std::vector<std::string_view> Verbs();

    // A piece that the line opens becomes a child of `parent`. Lines for one that is not open do nothing.
    void Perform(const VerbLine& line, Object& parent);
    // A picture in a window, which switches the map off until it is dismissed.
    void ShowPopup(std::string_view popupID, Component& map);
    // None once it has been killed.
    StoryScene* Find(std::string_view verb) const;
    bool IsHoldingMap() const;
    // After a battle, which ends on black.
    void ComeOutOfTheDark(double seconds);
    // Takes all of them away at once, also those that linger.
    void Clear();

  private:
    struct Entry {
        std::string_view verb;
        Ref<StoryScene> scene;
    };
    std::vector<Entry> scenes_;
    Ref<Object> popup_;
};
