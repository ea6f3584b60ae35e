#pragma once

#include <functional>
#include <string>

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"

// The older dialog, which is answered by clicking its buttons and then goes by itself. Screens that take a controller
// use UIConfirmation.
class GenericConfirmation : public Registered<GenericConfirmation> {
  public:
    static void Declare(Fields<GenericConfirmation>& fields);
    using GenericConfirmationAction = std::function<void()>;

    // None, with an error line, when its layout is missing.
    static GenericConfirmation* CreateYesNo(std::string_view message, std::string_view yesText, std::string_view noText,
                                            GenericConfirmationAction yesAction, GenericConfirmationAction noAction);
    static GenericConfirmation* CreateOK(std::string_view message, std::string_view okText,
                                         GenericConfirmationAction okAction);

    void YesButtonPressed() { Answer(YesAction); }
    void NoButtonPressed() { Answer(NoAction); }
    void OkButtonPressed() { Answer(OkAction); }
    void Close();

    Ref<Label> mainLabel, yesLabel, noLabel, okLabel;
    Ref<Image> background;
    Ref<Object> mainWindow, yesButton, noButton, okButton;
    GenericConfirmationAction YesAction, NoAction, OkAction;

  private:
    static GenericConfirmation* Create(std::string_view message);
    struct Entrance {
        Object* button;
        double at;
    };
    void Open(std::initializer_list<Entrance> buttons);
    void Answer(const GenericConfirmationAction& action);

    Tween opening_;
    bool isAnswered_ = false;  // its buttons can still be hit while they shrink
};
