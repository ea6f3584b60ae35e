#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Vec2.h"
#include "engine/scene/Object.h"

// The screen for those who read it instead of looking: what texts are shown, and where. Places are canvas points: units
// of the 1920 x 1080 area that fits every screen, from its lower left corner, so they are the same on all of them.
class ScreenReader {
  public:
    struct ShownText {
        std::string text;  // without tags, in one line
        Vec2 place;
        Object* object;
    };
    // From top to bottom, then from left to right.
    static std::vector<ShownText> Texts();

    // All of it in lines, for comparison: large pictures, then texts and small ones from top to bottom, those side by
    // side in one line. (dimmed) texts and <pictures>; what is chosen stands in [brackets].
    static std::vector<std::string> Copy();

    // The object whose label says exactly this, else the first that holds it; none when it is not shown.
    static Object* FindText(std::string_view text);
    static Object* FindShown(std::string_view name);
    // Whether there is a scene, a class of components, a template or a shown object of that name.
    static bool IsThere(std::string_view name);

    // Logs an error for each shown label that holds "<?>", the sign of a missing text, a placeholder like "[name]", or
    // a picture that is not there.
    static void ReportUnfinishedTexts();

    // Shown texts that don't fit their boxes, or whose letters are too small for a phone, each with the reason.
    static std::vector<std::string> FindIllegible();

    // What is shown, in a few words.
    static std::string Describe();

    // The middle of what can be seen of an object, in pixels.
    static Vec2 MiddleOf(const Object& object);
    static bool Covers(const Object& object, Vec2 pixel);
    static Vec2 ToPixels(Vec2 canvasPoint);
    static Vec2 FromPixels(Vec2 pixel);
};
