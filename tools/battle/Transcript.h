#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "game/battle/rules/BattleEvent.h"

// Tells a battle in words, with the texts of the game and the numbers of the status boxes.
class Transcript {
  public:
    using Tell = std::function<void(std::string_view line)>;

    explicit Transcript(Tell tell) : tell_(std::move(tell)) {}

    void Write(const BattleEvents& events);

  private:
    void Write(const BattleEvent& event);
    void WriteSkill(const BattleEvent& event);
    void WriteStory(const BattleEvent& event);
    void WriteHP(const BattleEvent& event, BattleSide side, int32_t change);
    void WriteFainted(BattleSide side, const std::string& name);
    void Say(std::string_view text);

    Tell tell_;
    int turn_ = 0;
    bool isSeenFainting_[2] = {};
};
