#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/battle/results/InfoLevelUp.h"
#include "game/battle/results/SlotTeam.h"
#include "game/battle/rules/PostBattle.h"
#include "game/foundation/assets/ReadAhead.h"
#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/widgets/WidgetContainerSkills.h"

// The screen after a victory ("ui-post-battle"): it pays the ledger out, shows what everybody has gained, and goes
// through level-ups and new skills. It ends on black; whoever spawned it destroys it.
class UIPostBattle : public Registered<UIPostBattle> {
  public:
    static void Declare(Fields<UIPostBattle>& fields);
    using Action = std::function<void()>;
    using Prompt = PostBattle::Prompt;

    // The ledger holds the coins already, and has to live until `completion` has run.
    void Show(BattleRewards& rewards, Action completion);
    // Who gets an evolution scene afterwards, in the order of the party.
    std::vector<UnitPtr> GetEvolving() const;
    // The one that is shown; none before the first and after the last.
    const std::optional<Prompt>& GetPrompt() const { return prompt_; }

    enum Mode { Animating = 1, Summary, LevelUp, LearnSkill, ReplaceSkill, Confirmation, Finished };
    int32_t CURRENT_MODE = Animating;
    int32_t replaceCursorIndex = 0;

    Ref<Object> sidebarRT, exitRT, coinsBar;
    std::vector<Ref<SlotTeam>> slots;
    Ref<Label> coinsLabel;
    Ref<Image> contextFader;
    Ref<InfoLevelUp> infoLevelUp;
    Ref<Object> promptLevelUp, promptNewSkill, newSkillGoesOn;
    Ref<Label> promptLevelUpLabel, promptNewSkillLabel;
    Ref<WidgetInfoSkill> infoNewSkill;
    Ref<WidgetContainerSkills> replaceSkillsWindow;
    Ref<Object> replaceSkillCursor;
    std::vector<Ref<Object>> replaceSkillSlots;  // two rows of two
    SpritePtr sprite_skillSlotRegular, sprite_skillSlotHighlighted;

    void Update() override;

  private:
    void FitPhone();
    void ShowSummary(const BattleRewards& rewards);
    void UpdateGainSound();
    void GoOn();
    void ShowNext();
    void ExecuteAction();
    void ShowLevelUp();
    void ShowNewSkill();
    void Finish();

    void OpenReplaceSkill();
    void UpdateReplaceSkill();
    std::string NameSkills(const std::string& question) const;
    void AskToClose(const std::string& question, Action agreed);
    void RefreshReplaceCursor();
    void CloseReplaceSkill(Action closed);

    std::optional<PostBattle> results_;
    std::optional<Prompt> prompt_;
    ReadAhead evolutions_;
    ScreenDialogs dialogs_{*this};
    Action finishCallback;
    float gainSoundTimer = 0;
};
