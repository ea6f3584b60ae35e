#pragma once

#include <functional>
#include <string>

#include "engine/interface/TextField.h"
#include "engine/text/Label.h"

// The box in which the player types one line. Return and Escape end it, like its two buttons and a controller's confirm
// and back; then it calls back once and goes.
class UITextInputStandalone : public Registered<UITextInputStandalone> {
  public:
    static void Declare(Fields<UITextInputStandalone>& fields);
    using StandaloneCompletionCallback = std::function<void(bool successful, const std::string& text)>;

    void Execute(std::string_view title, std::string_view defaultText, int32_t maximumLength,
                 StandaloneCompletionCallback answered);
    void Submit() { Finish(true); }
    void Cancel() { Finish(false); }

    Ref<Label> promptLabel, cancelLabel;
    Ref<TextField> inputField;

    void Update() override;

  private:
    void Finish(bool submit);
    StandaloneCompletionCallback lastCallback_;
};
