#pragma once

#include <functional>
#include <string>

#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"

class UITextInputStandalone;

// Asks the player to type a name, a number or a code: dims the screen and opens the box with the field a moment later.
// Whoever asked hides it when the answer has come.
class UITextInput : public Registered<UITextInput> {
  public:
    static void Declare(Fields<UITextInput>& fields);
    // What was typed also comes when the player gave up.
    using CompletionCallback = std::function<void(bool successful, const std::string& text)>;

    // A text that is too short is the asker's business.
    struct Question {
        std::string title;
        std::string defaultText;
        int32_t maximumLength = 0;  // 0: no limit
        bool isCode = false;        // rather than a name
        std::string refusal;        // on the button that gives up, in place of the usual words
    };
    // What was there before may have left its shade on the screen, and what comes next may take over this one's.
    void Show(const Question& question, CompletionCallback answered, float seconds, float firstShade = 0);
    void Hide(float seconds, std::function<void()> hidden = nullptr, float lastShade = 0);
    static constexpr float ShadeAlpha = 0.5f;
    // The box reads its own keys. Owners call it like any other child's.
    void UpdateControl() {}
    void SetSortingOrder(int order) { mainCanvas->SetOrder(order); }

    Ref<Image> background;
    Ref<Canvas> mainCanvas;
    Ref<UITextInputStandalone> handlerStandalone;

  private:
    void OpenBox(const Question& question);
    CompletionCallback storedCompletionCallback_;
};
