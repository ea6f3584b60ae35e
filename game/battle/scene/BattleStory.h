#pragma once

#include <string_view>

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "game/battle/rules/BattleEvent.h"
#include "game/battle/rules/StoryStep.h"
#include "game/battle/scene/BattlePart.h"
#include "game/battle/scene/TwitchingArrow.h"
#include "game/battle/scene/UIZurovElementIndicator.h"
#include "game/ui/parts/Panel.h"

// What a scripted battle shows beyond an ordinary one: who speaks, where the lesson points, how the place and the
// boss's element change.
class BattleStory : public Registered<BattleStory, BattlePart> {
  public:
    static void Declare(Fields<BattleStory>& fields);

    // Answers how many seconds pass until the story goes on.
    double ShowStep(const BattleEvent& event);
    void ShowElement(const DatabaseElements::Entry& element);
    void HideElement();

    void ShowDialogue(std::string_view text, const StoryStep::Line& line);
    void CloseDialogue();
    void ShowArrow(StoryStep::Arrow arrow);
    bool IsDialogueShown() const { return Panel::IsShown(*dialogueContainer); }
    bool IsLineWaiting() const;
    // True when the player has confirmed a line in this frame.
    bool UpdateDialogue();

    Ref<Object> dialogueContainer, window, moreMark;
    Ref<Label> label;
    Ref<Image> miniPortraitDisplay;
    Ref<TwitchingArrow> skillArrow, captureArrow, trapArrow;
    Ref<Object> safeArea;

  private:
    void Say(const StoryStep& step);
    void ChangePhase(const BattleEvent& event);
    void ShowPortrait(std::string_view name);

    float dialogueSafeTimer_ = 0;
    Tween dialogueSequence_;
    Ref<UIZurovElementIndicator> zurovElementIndicator_;
};
