#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

// An older way to suit the interface to a device: three of them are known, and the first one with about the screen's
// shape counts for the whole run.
class ResolutionProfiles {
  public:
    struct Values {
        float scaleX = 0, scaleY = 0;
        float canvasFit = 0;
        float canvasScaleFactor = 0;
    };
    struct Entry {
        std::string name;
        float aspectRatio = 0;
        float mapHorizontalScaler = 1, mapVerticalScaler = 1, mapGeneralScaler = 1;
        float panZoomZoomModifier = 1;
        std::map<std::string, Values, std::less<>> values;  // by the name of an element
        float specialElevatorScrollScale = 1;
    };
    static const std::vector<Entry> entries;
    static const Entry& GetCurrentProfile();
};
