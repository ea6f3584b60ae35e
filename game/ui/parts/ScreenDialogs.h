#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/ui/UIConfirmation.h"
#include "game/ui/UIContextMenuMobile.h"
#include "game/ui/UITextInput.h"

// The dialogs that a screen opens above itself, one at a time: a notice, a question, the prompt for something typed,
// the context menu of phones. It makes them, hands them the input, closes them when they are answered and calls back. A
// screen has it as a member, `ScreenDialogs dialogs_{*this}`, and begins its frame with it:
//
//     if (dialogs_.UpdateControl()) return;
//     ...
//     dialogs_.Ask(question, {.then = [this] { Release(); }}, {.then = [this] { Browse(); }});
class ScreenDialogs {
  public:
    explicit ScreenDialogs(Component& screen) : screen_(screen) {}
    using Action = std::function<void()>;
    using Choice = UIConfirmation::Choice;

    // One button of a dialog, or what a typed text leads to. Everything may be left out.
    struct Reply {
        std::string text;  // else the usual OK, yes or no
        Action atOnce;     // when it is chosen
        Action then;       // when the dialog is gone, and the screen light again
        Action leadsTo;    // instead, where the next dialog follows or a curtain falls: the screen stays dark
    };
    void Tell(std::string_view message, Reply ok = {});
    void Ask(std::string_view message, Reply yes, Reply no = {}, Choice first = Choice::Yes);
    // Asks before something is given up for good, so that haste keeps it.
    void Warn(std::string_view message, Reply yes, Reply no = {}, Choice first = Choice::No);

    // `answered` is called at once, also when the player gave up, and says what follows when the prompt is gone.
    using Answered = std::function<Reply(bool isGiven, const std::string& typed)>;
    void AskText(const UITextInput::Question& question, Answered answered, float secondsToShow = 0.3f,
                 float secondsToHide = 0.3f);
    // Names are trimmed and have 1 to 14 characters. `refused` gets what was typed, also when the player gave up.
    struct NameQuestion {
        std::string title;
        std::string defaultText;
        std::function<void(const std::string& name)> accepted;
        std::function<void(const std::string& typed)> refused;
        Action then;  // in both cases, when the prompt is gone
        float secondsToShow = 0.3f, secondsToHide = 0.4f;
    };
    void AskName(NameQuestion question);
    static std::optional<std::string> AcceptName(std::string_view typed);

    // The menu leaves when an option's action runs. The back button of phones fades meanwhile.
    void OfferOptions(std::vector<ContextMenuOption> options, UIContextMenuMobile::Placement placement);

    // Takes a notice or a question away without an answer.
    void Dismiss(float seconds);

    // From its opening until it is gone.
    bool IsOpen() const;
    // For a curtain to which a dialog leads: how dark it has left the screen.
    float TakeShade() { return std::exchange(shade_, 0); }
    // Gives the open dialog this frame's input. False when there is none, and the input is the screen's.
    bool UpdateControl();

    const char* prefab = "ui-confirmation";  // of notices and questions
    float secondsToClose = 0.3f;             // likewise
    std::optional<int> sortingOrder;         // of all but the menu, in place of their template's
    // For a screen whose middle has to stay in sight.
    std::function<void(Object& box, Image& shade)> stepAside;

  private:
    bool SpawnConfirmation();
    UIConfirmation::Answer AnswerOf(Reply reply, std::string usualText);
    void Follow(const Reply& reply, float shade);

    Component& screen_;
    Ref<UIConfirmation> confirmation_;
    float shade_ = 0;  // what the last one leaves to the next, so that the screen doesn't light up in between
    Ref<UITextInput> prompt_;
    Ref<UIContextMenuMobile> contextMenu_;
};
