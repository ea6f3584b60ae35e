#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "tools/places/CommandForm.h"
#include "tools/places/EventWriter.h"
#include "tools/places/ScriptLine.h"
#include "tools/places/ScriptWords.h"

class ContentSource;

// Turns what somebody on a map does and says into the commands that the game reads.
class ScriptCommands {
  public:
    using Lines = std::vector<ScriptLine>;
    // Whose commands they are.
    struct Owner {
        std::string name;
        std::string tamer;  // of the table; empty for all others
        bool isSomebody = false;
        bool isInCorner = false;  // out of the way, as those who only start scenes
    };

    ScriptCommands(ContentSource& source, ScriptWords& words, const CommandForm::Cast& cast, EventWriter& out);

    void Write(const Lines& lines, const Owner& owner);
    // "6 !12": the first one on, the second one off.
    void WriteConditions(const ScriptLine& line, std::string_view switches);

  private:
    using Body = std::function<void()>;
    class Fields;
    // What the hero does after he has been given something: he holds it up, then still looks away from the giver.
    enum class Gift { None, LooksAway, HoldsItUp };
    // What has happened before a line. Ways that part begin with the same, and join again.
    struct Course {
        bool comesFromBattle = false;  // and nobody has spoken since
        Gift gift = Gift::None;
        bool isInCorner = false;
        const ScriptLine* glance = nullptr;  // which took the camera away from the hero
        Course Join(const Course& other) const {
            return {comesFromBattle && other.comesFromBattle, std::max(gift, other.gift),
                    isInCorner || other.isInCorner, glance != nullptr ? glance : other.glance};
        }
    };

    void Fail(const ScriptLine& line, std::string text);
    void WriteLines(const Lines& lines);
    // What only some kinds of devices come to.
    void WriteFor(bool arePhones, const Lines& lines);
    void WriteSimple(const ScriptLine& line);
    // Begins a command, which the caller ends.
    JsonWriter& Begin(std::string_view type);
    void Verbs(std::string_view verbs);
    void Switch(int id, bool isOn);
    void Delay(float seconds);
    void Message(std::string_view name, std::string_view address, std::string_view side, std::string_view style);
    void Branch(const ScriptLine& line, std::string_view switches, const Body& then, const Body& otherwise = {});
    void FadeOut(std::string_view color, float seconds);

    // The address of what stands below a line.
    std::string Keep(const ScriptLine& line);
    void Speech(const ScriptLine& line);
    void Choices(const Lines& lines, size_t& at);
    void Challenge(const Fields& fields);
    void Set(const Fields& fields);
    void Reward(const Fields& fields);
    void TurnBackToGiver();
    void Move(const Fields& fields);
    void Step(const ScriptLine& line, std::string_view step);
    void Place(const Fields& fields);
    void FadeActor(const Fields& fields);
    void Remove(const Fields& fields);
    void Bubble(const Fields& fields);
    void Travel(const Fields& fields);
    void Fade(const Fields& fields);
    void Flash(const Fields& fields);
    void Shake(const Fields& fields);
    void Camera(const Fields& fields);
    void ExpectCameraBack();
    void Portrait(const Fields& fields);
    void Music(const Fields& fields);
    void Sound(const Fields& fields);
    void Wait(const Fields& fields);
    void Refresh(const Fields& fields);
    void Battle(const Fields& fields);
    void Do(const Fields& fields);

    ContentSource& source_;
    ScriptWords& words_;
    const CommandForm::Cast& cast_;
    EventWriter& out_;
    Owner owner_;
    int boxes_ = 0;  // that one person has said in a row
    std::string speaker_;
    bool isQuestion_ = true;  // what has been said last, if anything
    Course course_;
    bool isForPhones_ = true;  // whether they come to these lines as well
};
