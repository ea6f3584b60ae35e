#pragma once

#include <functional>

#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/ui/lists/CustomRulesScreen.h"

// The choice at the beginning of a new game: the story as it is told, or with rules of one's own. The game that is
// current then is the new one.
class UIModeSelection : public Registered<UIModeSelection> {
  public:
    static void Declare(Fields<UIModeSelection>& fields);

    // `cancelled` runs when the player leaves the rules without beginning. Everything else leads to the map by itself.
    void Show(std::function<void()> shown, std::function<void()> cancelled);
    void UpdateControl();

    Ref<Object> background;
    Ref<Group> decorsTop, decorsBottom;
    Ref<Image> buttonStory, buttonCustom;
    Ref<Label> labelTitle;
    Ref<Object> cursor;
    Ref<Group> containerGroup;

    enum State { Transitioning = 1, Story, CustomMode, ChoosingRules };
    int32_t currentState = Transitioning;

  private:
    Routine Open(std::function<void()> shown);
    void RefreshCursor();
    void Choose(State choice);
    void BeginStory();
    void OpenRules();

    Ref<CustomRulesScreen> customConfigurationMenu_;
    std::function<void()> onCancelCallback_;
};
