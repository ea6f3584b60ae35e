/*
 * Checks that the pictures of buttons change with the device in use, on a confirmation's sign and
 * within a text. The platform is set and ManagerInput initialized before the dialog is spawned.
 * After that, one frame per device has to be enough for the new picture.
 */
#include "engine/input/Input.h"
#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/ui/UIConfirmation.h"
#include "tests/game/FullPacks.h"

class ButtonSignTest : public FullPacks {
  protected:
    // A frame after the player has pressed something on that device.
    static void Use(Input::Device device) {
        Input::ScriptDevice(device);
        if (device != Input::Device::None) Input::ScriptButton("RPAD-Y", true);
        Run(0.02);
        if (device != Input::Device::None) Input::ScriptButton("RPAD-Y", false);
    }
};

TEST_F(ButtonSignTest, FollowsThePlayersHandsAtOnce) {
    using enum Input::Device;
    Configuration::PLATFORM = "standalone-win";
    ManagerInput::Initialize();
    Run(0.05);
    const Object& question = Spawn<UIConfirmation>("ui-confirmation").Owner();
    const Image& sign = *question.FindDeep("sign")->Get<Image>();
    Label& text = Stage().Add<Label>();
    text.SetText("Press <sprite=button-action>!");
    // None comes last, after a controller, so that going back to the key is a real change of
    // picture.
    constexpr std::pair<Input::Device, const char*> Devices[] = {{Keyboard, "key-k"},
                                                                 {Xbox, "pad-xbox-a"},
                                                                 {PlayStation, "pad-cross"},
                                                                 {Switch, "pad-switch-b"},
                                                                 {None, "key-k"}};
    for (const auto& [device, picture] : Devices) {
        Use(device);
        EXPECT_TRUE(sign.GetSprite()->name.ends_with(picture)) << sign.GetSprite()->name << ", not " << picture;
        // The picture counts as one letter: five for the word, one for the space, one for the
        // picture and one for the mark make 8.
        EXPECT_EQ(text.LetterCount(), 8);
    }
    Configuration::PLATFORM = "mobile-android";
    EXPECT_FALSE(Spawn<UIConfirmation>("ui-confirmation").Owner().FindDeep("sign")->IsActive());
}
