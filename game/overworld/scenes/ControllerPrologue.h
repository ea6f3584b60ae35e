#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/audio/AudioSource.h"
#include "engine/text/Label.h"
#include "game/overworld/scenes/StoryScene.h"
#include "game/overworld/scenes/UIShortcutSkip.h"

// The tale with which a new game begins: pictures that fade and drift, a narrator and his subtitles. It plays the list
// of commands in its template, and holds the map until that has ended or the player has skipped it.
class ControllerPrologue : public Registered<ControllerPrologue, StoryScene> {
  public:
    static void Declare(Fields<ControllerPrologue>& fields);

    void Perform(const VerbLine& line) override;
    void Initialize();
    // False, with an error line, for a command that can't be done.
    bool ExecuteCommand(std::string_view command);
    // Lines of the narration. Without a duration the first one stays; without a second one nothing follows it.
    void SetSubtitle(int32_t line, float duration, int32_t followupLine, float followupDuration);
    bool PlayVoiceLine(int32_t line);  // counted from 1
    void PerformSkip();
    void Kill() override;

    void Update() override;
    void Destroyed() override;

    Ref<Image> background, backgroundPaper, backgroundHeroes, backgroundTomb, backgroundSky;
    Ref<Image> morvanth, hero, heroine, orvek, mirelle;
    Ref<Image> backgroundBattle, battleMorvanth, battleHeroes;
    Ref<Image> crown, statueMale, statueFemale, crowd;
    Ref<Image> flash, subtitleBG;
    Ref<Label> subtitleLabel;
    std::vector<std::shared_ptr<Sound>> voiceClips;
    Ref<AudioSource> voiceSource, bgmSource;
    std::vector<std::string> commands;
    Ref<Object> skipButton;  // of desktops
    Ref<UIShortcutSkip> newSkipButton;

  private:
    static const Step<ControllerPrologue> Steps[];

    void UpdateSkipPrompt();
    Object& SkipPrompt() const { return newSkipButton ? newSkipButton->Owner() : *skipButton; }
    void Begin();
    void End(float seconds);
    void Flash(const VerbLine& line);
    void BurnBackground();
    void ShowTomb();
    void ShowHeroes(float seconds);
    void ShowBattle();
    void ShowCrowd();

    size_t commandIndex_ = 0;
    float commandTimer_ = 0;
    float skipTimer_ = 0;
    float listenerVolumeBefore_ = 1;
    Tween subtitleSequence_;
};
