#pragma once

#include <functional>
#include <string>

#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/text/Label.h"

// The one dialog that asks the player: yes or no, or only "OK". Screens open it with their ScreenDialogs. Whoever has
// none hands it the player's input once a frame and closes it from the answer's action; it never closes by itself.
//
//     dialog_ = UIPrefabLoader::Spawn<UIConfirmation>("ui-confirmation", &Owner());
//     dialog_->ShowOK(text, GameStrings::GenericOK(), [this] { dialog_->Close(...); });
class UIConfirmation : public Registered<UIConfirmation> {
  public:
    static void Declare(Fields<UIConfirmation>& fields);
    using Action = std::function<void()>;

    enum class Choice { No, Yes };
    enum class AfterClose { Deactivate, Destroy };
    struct Answer {
        std::string text;
        Action action;
    };
    void ShowChoices(std::string_view message, Answer positive, Answer negative, Choice first = Choice::Yes,
                     AfterClose afterClose = AfterClose::Destroy);
    // Before something is given up for good. For fingers "no" has the colour that is chosen, and stands where a second
    // tap on the same spot would otherwise agree.
    void ShowWarning(std::string_view message, Answer positive, Answer negative, Choice first = Choice::No);
    void ShowOK(std::string_view message, std::string_view buttonText, Action action,
                AfterClose afterClose = AfterClose::Destroy);
    // `done` runs after that time, when the dialog is gone. For another one that it opens the shade stays, and the
    // buttons of phones stay away.
    enum class Shade { Leaves, Stays };
    void Close(Action done = nullptr, float seconds = 0.3f, Shade shade = Shade::Leaves);
    // For the dialog that takes such a shade over, or that of something else.
    static constexpr float ShadeAlpha = 0.8f;
    void BeginShaded(float alpha) { firstShade_ = alpha; }
    void UpdateControl();
    // Takes two orders: what dims the screen lies at this one, the box one above.
    void SetSortingOrder(int order);

    enum Mode { Idle, Choosing, Message, Answered };
    int32_t CURRENT_MODE = Idle;

    Ref<Image> background;
    Ref<Object> boxRT, negativeRT, positiveRT, okRT;
    Ref<Label> boxLabel, negativeLabel, positiveLabel, okLabel;
    std::vector<SpritePtr> buttonSprites;  // plain and chosen
    Ref<Canvas> canvasBackground, canvasContent;
    Ref<Object> cursor;
    Vec2 cursorDisplacement;                  // from the chosen button
    bool useButtonSpriteReplacements = true;  // off: only the cursor shows the choice

  private:
    void OpenChoices(std::string_view message, Answer positive, Answer negative, AfterClose afterClose);
    void Open(std::string_view message, std::initializer_list<Object*> buttons, Mode mode);
    bool IsPositiveMarked() const;
    void UpdateMessage();
    void UpdateChoice();
    void Choose(Choice choice);
    void Give(Action& action, void (*sound)());
    void RefreshCursor();
    void PlaceCursor(const Object& button);
    void SetSprite(Object& button, bool isChosen) const;

    Action positiveAction_, negativeAction_, okAction_;
    bool destroyOnClose_ = true;
    bool cursorOnPositive_ = true;
    bool isWarning_ = false;
    float firstShade_ = 0;
};
