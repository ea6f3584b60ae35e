#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Image.h"
#include "game/frontend/custom/CustomRules.h"
#include "game/ui/lists/CustomRulesScreen.h"
#include "game/ui/lists/OSAUICustomConfiguration.h"
#include "game/ui/parts/FaderLayer.h"
#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/UIVisor.h"

// The screen on which a player picks the rules of a game of the custom mode, before it begins or while it is played.
// Every choice is written into the current game at once. Its owner holds it, hands it the input once a frame, and
// destroys it when it reports that it has closed.
class UICustomConfiguration : public Registered<UICustomConfiguration, CustomRulesScreen> {
  public:
    static void Declare(Fields<UICustomConfiguration>& fields);
    using SettingSlot = CustomSettingSlot;

    // Without a visor it brings its own. `opened` runs once it takes input, `closed` when the player went back; a
    // finished setup goes on to the map by itself.
    void Show(UIVisor* parentVisor, std::function<void()> opened, bool initialSetup,
              std::function<void()> closed) override;
    void UpdateControl() override;

    // None when the icon doesn't exist.
    SpritePtr GetIconSprite(std::string_view iconName) const override;
    bool IsSettingSlotToggable(const SettingSlot& slot) const override;
    bool CanModifySettings() const;
    const SettingSlot* GetCurrentSettingSlot() const;

    enum class State {
        NONE,
        INITIALIZING,
        TRANSITIONING,
        MOVING_CURSOR,
        BROWSING,
        INPUT_SEED,
        ERROR_PROMPT,
        CONFIRMING_SETUP,
        WARNING_LOCK,
        WARNING_SEED_SKILLS,
    };
    State currentState = State::NONE;
    bool isInitialSetup = false;
    int32_t currentIndex = 0;  // of the rule under the cursor

    Ref<UIVisor> visor;
    Ref<Image> backgroundDisplay;
    Ref<FaderLayer> fader;
    Ref<Object> listContainer;
    Ref<OSAUICustomConfiguration> ui_osa_list;
    std::vector<SpritePtr> settingIcons;  // by their names

  private:
    using Action = std::function<void()>;

    // Opening
    Routine Initialize(Action opened);
    void PrepareToOpen();
    void FillList();
    void GreetPlayer(Action opened);

    // The list
    void UpdateBrowsing();
    void MoveCursor(int32_t step);
    void RefreshCursor(Action done);
    void SetupVisorBottomBlocks();
    void ActOnCurrentSlot();
    void ChangeOption(void (SettingSlot::*change)(Custom& rules) const);
    void Browse();

    // Dialogs
    void Tell(const std::string& text, State state, Action then);
    void Ask(const std::string& question, State state, ScreenDialogs::Reply yes);
    void AskToBegin();
    void AskToLeave();
    void AskForSeed();
    ScreenDialogs::Reply TakeSeed(bool isGiven, const std::string& typed);
    void RefuseSeed(int32_t line);

    // Leaving
    void AskAboutLock();
    void CompleteSetup();
    void Leave();
    void FadeOut(float seconds, Action done);

    ScreenDialogs dialogs_{*this};
    bool hasTypedSeed_ = false;
    CustomRules::Slots slots_;
    Action onCancelCallback_;
};
