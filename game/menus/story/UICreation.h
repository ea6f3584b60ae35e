#pragma once

#include "game/overworld/scenes/HeroFigure.h"
#include "game/overworld/scenes/StoryScene.h"
#include "game/ui/lists/OSAUIMenuProfileBodies.h"
#include "game/ui/parts/ScreenDialogs.h"

// The dream in which a new player finds out who he is: an airship goes by, the view turns to a sleeper on a cloud, and
// he chooses a look and a name. The map's script leads it, and stands still while the player is asked.
class UICreation : public Registered<UICreation, StoryScene> {
  public:
    static void Declare(Fields<UICreation>& fields);

    void Perform(const VerbLine& line) override;
    void Initialize();
    void EnterAirship();
    void FadeIn(float duration) { Uncover(White, duration); }
    void FadeOut(float duration) { Cover(White, duration); }
    // Stages 1 to 3 lead to the sleeper, 4 asks for his look, 5 shows everything again.
    void Zoom(int32_t stage, float duration);
    void GetNickname() { AskForName(""); }
    void Kill() override;

    void Update() override;
    void Destroyed() override;

    enum class Mode { NONE, TRANSITIONING, CHOOSING_AVATAR, CONFIRMATION, NICKNAME };
    Mode CURRENT_MODE = Mode::NONE;

    Ref<Object> airshipTranslation, airshipShake, background, windowAvatars;
    Ref<HeroFigure> defeatBody;
    Ref<OSAUIMenuProfileBodies> ui_osa_bodies;

  private:
    void OpenAvatarWindow(float duration);
    void FillAvatars();
    void UpdateAvatarChoice();
    void SelectAvatar(int32_t index);
    void ConfirmAvatar();
    void CloseAvatarWindow();
    void AskForName(const std::string& suggestion);
    void MakeRoomForLetters(bool isTyping);
    void InsistOnName();

    int32_t avatarIndex_ = 0;
    float desiredScaleForEverything_ = 1;
    ScreenDialogs dialogs_{*this};
};
