#pragma once

#include <string>
#include <vector>

#include "game/save/Custom.h"

// One rule of the custom game mode as the player sees it: a title, an icon, and the options to choose from. It reads
// and writes a game's rules directly. Known to the screen of the rules as its `SettingSlot`.
struct CustomSettingSlot {
    struct Option {
        Custom::SETTING_ID setting;
        int32_t line = 0;   // of "ui-patch-112/custom"
        int32_t value = 0;  // of rules that are numbers
    };
    // When it can be changed.
    struct Toggable {
        bool atSetup = true;
        bool inGame = true;
    };

    int32_t titleLineNumber = 0;
    int32_t disabledLineNumber = 0;  // while no option is in effect
    std::vector<Option> options;
    std::string iconName;
    bool isNumber = false;  // options are values of one number, not switches of their own
    bool isSeed = false;
    bool isCopyReport = false;
    Toggable isToggable;

    std::string GetTitle() const;
    // -1: none is in effect.
    int32_t ComputeOptionIndex(const Custom& rules) const;
    void SetOptionIndex(Custom& rules, int32_t index) const;
    // One further or back, without going round.
    void ChangeOptionNext(Custom& rules) const;
    void ChangeOptionPrevious(Custom& rules) const;
    // Whether it differs from the story as everybody knows it.
    bool IsChosen(const Custom& rules) const { return ComputeOptionIndex(rules) >= 0; }
    std::string GetCurrentLocalizedDescription(const Custom& rules) const;
    // "Experience: 50% more", for a list of what was chosen.
    std::string Summarize(const Custom& rules) const;
};
