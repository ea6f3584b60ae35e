/*
 * Drives confirmations, text inputs and the mobile back button with scripted keys and fingers, and
 * checks that answers arrive once, at the right time and with the right meaning. A confirmation
 * reads its input in UpdateControl, which the tests call themselves or through a small component.
 * Dialogs take a moment to open and to close, so the tests let time pass before they press and
 * before they look for what is gone. The order of input, frame and release matters, since a press
 * has to be seen by a frame.
 */
#include "engine/interface/Pointer.h"
#include "game/ui/MobileButtonController.h"
#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/UICancellationOverlayMobile.h"
#include "game/ui/UIConfirmation.h"
#include "game/ui/UITextInput.h"
#include "tests/game/FullPacks.h"

class DialogsTest : public FullPacks {
  protected:
    // Asks yes or no, gives the presses, and tells the answers.
    std::string Ask(UIConfirmation::Choice first, const std::vector<std::string>& presses) {
        UIConfirmation& dialog = Spawn<UIConfirmation>("ui-confirmation");
        std::string answers;
        dialog.ShowChoices("?", {"Yes", [&answers] { answers += "yes"; }}, {"No", [&answers] { answers += "no"; }},
                           first);
        // The dialog doesn't answer keys by itself; its owner has to call UpdateControl while the
        // key is down.
        const auto control = [&dialog] { dialog.UpdateControl(); };
        Press("ACTION", control);  // too early
        EXPECT_EQ(answers, "");
        Run(0.6);
        for (const std::string& press : presses) Press(press, control);
        return answers;
    }
    // A finger that goes down on an object and up again.
    static void Touch(const Object& object, bool down) {
        // Aims at the centre of the bounds, so the touch lands inside wherever the object's pivot
        // is.
        Input::ScriptTouch(0, Pointer::ToScreen(object, object.Rect().LocalBounds().Center()), down);
        Run(0.025);
    }
};

TEST_F(DialogsTest, AQuestionHasOneAnswer) {
    using Choice = UIConfirmation::Choice;
    // The second press comes after the answer and must not give another: "yes", not "yesyes".
    EXPECT_EQ(Ask(Choice::Yes, {"ACTION", "ACTION"}), "yes");
    EXPECT_EQ(Ask(Choice::Yes, {"DPAD-LEFT", "ACTION"}), "no");
    EXPECT_EQ(Ask(Choice::No, {"ACTION"}), "no");
    // The choice goes from No to Yes, back to No and to Yes again. To the left of No lies Yes, and
    // the other way round, so the choices go in a circle.
    EXPECT_EQ(Ask(Choice::No, {"DPAD-LEFT", "DPAD-RIGHT", "DPAD-LEFT", "ACTION"}), "yes");
    // BACK gives the answer No at once, so the ACTION after it finds nothing left to answer.
    EXPECT_EQ(Ask(Choice::Yes, {"BACK", "ACTION"}), "no");
}

TEST_F(DialogsTest, AHastySecondTapGivesNothingUp) {
    std::string answers;
    const auto warn = [this, &answers]() -> UIConfirmation& {
        UIConfirmation& dialog = Spawn<UIConfirmation>("ui-confirmation");
        dialog.ShowWarning("?", {"Yes", [&answers] { answers += "yes "; }}, {"No", [&answers] { answers += "no "; }});
        Run(0.6);
        return dialog;
    };
    struct Owner : Component {
        // A tap takes two frames, down and up, and the dialog has to be updated in both.
        void Update() override { dialog->UpdateControl(); }
        Ref<UIConfirmation> dialog;
    };
    const auto tapAt = [](UIConfirmation& dialog, Vec2 spot) {
        dialog.Owner().Add<Owner>().dialog = &dialog;
        for (const bool isDown : {true, false}) {
            Input::ScriptTouch(0, spot, isDown);
            Run(0.025);
        }
        dialog.Close();
        // Gives the closed dialog time to leave before the next one appears in its place.
        Run(0.5);
    };
    UIConfirmation& first = warn();
    const Vec2 spot = Pointer::ToScreen(*first.positiveRT, {});
    tapAt(first, spot);
    // The second tap lands almost where Yes was in the first warning, yet it answers No: after a
    // tap the buttons of the next warning have changed places.
    tapAt(warn(), spot + Vec2{20, -10});
    EXPECT_EQ(answers, "yes no ");

    // Keys answer a question wherever somebody has clicked before.
    Configuration::PLATFORM = "standalone-win";
    const UIConfirmation& last = warn();
    // With a desktop platform the positive button stays on the right, whatever was tapped before.
    EXPECT_GT(last.positiveRT->Rect().Position().x, last.negativeRT->Rect().Position().x);
}

TEST_F(DialogsTest, AfterAFingerTheFirstKeyGivesTheAnswerThatIsShown) {
    // No is the first choice in both rounds, but after a touch Return still answers yes. The
    // preset choice no longer decides.
    for (const auto& [key, expected] : {std::pair{"Return", "yes"}, {"Escape", "no"}}) {
        UIConfirmation& dialog = Spawn<UIConfirmation>("ui-confirmation");
        std::string answer;
        dialog.ShowChoices("?", {"Yes", [&answer] { answer = "yes"; }}, {"No", [&answer] { answer = "no"; }},
                           UIConfirmation::Choice::No);
        // The box itself is touched, not a button, so this tells the dialog that a finger is in
        // use without answering it.
        Touch(*dialog.boxRT, true);
        Touch(*dialog.boxRT, false);
        Run(0.6);
        Input::ScriptKey(key, true);
        Run(0.025);
        dialog.UpdateControl();
        Input::ScriptKey(key, false);
        Run(0.025);
        EXPECT_EQ(answer, expected);
    }
}

TEST_F(DialogsTest, ADialogIsGoneWhenItCallsBack) {
    const Ref<UIConfirmation> dialog = &Spawn<UIConfirmation>("ui-confirmation");
    bool isGone = false;
    // The inner callback runs once closing is complete. The Ref still reaches the object there
    // although it is already destroyed; it is empty in the later frames.
    dialog->ShowOK("!", "OK", [&] { dialog->Close([&] { isGone = dialog->Owner().IsDestroyed(); }); });
    Run(0.6);
    // BACK also confirms a notice that has nothing but an OK.
    Press("BACK", [&] { dialog->UpdateControl(); });
    // Closing takes time, so the dialog must still exist right after the press.
    EXPECT_FALSE(isGone);
    Run(0.4);
    EXPECT_TRUE(isGone);
    EXPECT_FALSE(dialog);
}

TEST_F(DialogsTest, ATypedTextArrivesOnceWithWhetherItWasMeant) {
    for (const char* key : {"Return", "Escape"}) {
        UITextInput& input = Spawn<UITextInput>("ui-text-input");
        std::vector<std::string> answers;
        // The text may have 5 letters. What is typed replaces "Ada" and is cut from "Grace Hopper"
        // to "Grace".
        input.Show(
            {"Name", "Ada", 5}, [&](bool ok, const std::string& text) { answers.push_back((ok ? "+" : "-") + text); },
            0.3f);
        Run(0.7);
        Input::ScriptText("Grace Hopper");
        Run(0.05);
        Input::ScriptKey(key, true);
        Run(0.05);
        Input::ScriptKey(key, false);
        Run(0.05);
        // Escape hands over the text as well, marked as not meant. One entry in the list proves
        // that a key held for several frames answers once.
        EXPECT_EQ(answers, std::vector<std::string>{key[0] == 'R' ? "+Grace" : "-Grace"});
    }
}

TEST_F(DialogsTest, TheScreenStaysDarkBetweenARefusedTextAndWhatIsSaidOfIt) {
    struct Screen : Component {
        ScreenDialogs dialogs{*this};
    };
    Screen& screen = Object::Create("screen").Add<Screen>();
    const auto refuse = [&screen](bool, const std::string&) -> ScreenDialogs::Reply {
        // The notice is given as what follows the reply, so ScreenDialogs controls the change from
        // one dialog to the next.
        return {.leadsTo = [&screen] { screen.dialogs.Tell("!"); }};
    };
    screen.dialogs.AskText({"Code"}, refuse);
    Run(0.7);
    Input::ScriptKey("Return", true);
    const auto shade = [] {
        const auto notices = World::Collect<UIConfirmation>();
        // As soon as a notice exists its background counts, before that the one of the input. One
        // of the two has to be there in each frame, or front() would have nothing to give.
        const Image& layer =
            notices.empty() ? *World::Collect<UITextInput>().front()->background : *notices.front()->background;
        return layer.GetColor().a;
    };
    // Thirty frames make 0.75 seconds, enough for the whole change. The shade is checked in each
    // of them, because a single brighter frame would be seen as a flash.
    for (int frame = 0; frame < 30; ++frame) {
        Run(0.025);
        EXPECT_GE(shade(), UITextInput::ShadeAlpha) << frame;
    }
    EXPECT_FLOAT_EQ(shade(), UIConfirmation::ShadeAlpha);
    Input::ScriptKey("Return", false);
}

TEST_F(DialogsTest, ATapCountsForOneFrame) {
    UIConfirmation& dialog = Spawn<UIConfirmation>("ui-confirmation");
    dialog.ShowOK("!", "OK", nullptr);
    Run(0.6);
    int taps = 0;
    struct Counter : Component {
        // Adds one for each frame in which the tap is reported, so a tap that lasted two frames
        // would give 2.
        void Update() override { *count += MobileButtonController::WasTapped(button); }
        int* count;
        Ref<Object> button;
    };
    Counter& counter = Object::Create("counter").Add<Counter>();
    counter.count = &taps;
    counter.button = dialog.okRT;
    Touch(*dialog.okRT, true);
    EXPECT_TRUE(MobileButtonController::IsBeingHeld(dialog.okRT));
    Touch(*dialog.okRT, false);
    // These further frames would raise the count if the tap were still reported after its own
    // frame.
    Run(0.1);
    EXPECT_EQ(taps, 1);
    EXPECT_FALSE(MobileButtonController::IsBeingHeld(dialog.okRT));
    EXPECT_FALSE(MobileButtonController::WasTapped(dialog.boxRT));
}

TEST_F(DialogsTest, TheBackButtonListensOnceItHasArrived) {
    using Back = UICancellationOverlayMobile;
    Back::Initialize();
    bool isShown = false;
    Back::Show(Back::ButtonPlacement::BOTTOM_LEFT, 0.3f, [&] { isShown = true; });
    Run(0.1);
    // The button needs 0.3 seconds to arrive and has had 0.1, so this key must have no effect.
    Input::ScriptKey("Escape", true);
    Run(0.025);
    EXPECT_FALSE(Back::CheckForTrigger());
    Input::ScriptKey("Escape", false);
    Run(0.4);
    EXPECT_TRUE(isShown);
    EXPECT_EQ(Back::instance->button->Rect().Position(), (Vec2{-35, -35}));
    Input::ScriptKey("Escape", true);
    Run(0.025);
    EXPECT_TRUE(Back::CheckForTrigger());
    // With a time of zero the button is gone at once, without a frame in between.
    Back::Hide(0);
    EXPECT_FALSE(Back::instance->button->IsActive());
}
