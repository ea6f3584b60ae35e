/*
 * Plays the button prompts shown while a hand throws a trap, using scripted input and frames of
 * fixed length, and checks the score, the end and the chosen skins. Throw sets the platform before
 * it spawns the hand and runs on until prompts can be answered; Press then answers one and leaves
 * time for the next. The skin tests ask a hand that has thrown nothing.
 */
#include "game/battle/results/UIHand.h"
#include "game/core/Configuration.h"
#include "game/data/DatabaseAvatars.h"
#include "tests/game/FullPacks.h"

class UIHandTest : public FullPacks {
  protected:
    static constexpr double Frame = 0.025;

    void Throw(const char* platform) {
        Configuration::PLATFORM = platform;
        hand_ = &Spawn<UIHand>("ui-hand");
        hand_->Show();
        hand_->Throw(*DatabaseItems::GetEntry("lumotrap-fire"), "male-0004", nullptr, [this] { isFinished_ = true; });
        Run(2.4);
    }
    static void Run(double seconds) {
        // Whole frames are run, so a time between two frames is rounded up: 0.15 seconds take six
        // frames, or one more if the summed doubles fall just short.
        for (double time = 0; time < seconds; time += Frame) FrameLoop::RunFrame(Frame);
    }
    static void Press(std::string_view button) {
        const std::string name = fmt::format("RPAD-{}", button);
        Input::ScriptButton(name, true);
        Run(Frame);
        Input::ScriptButton(name, false);
        Run(0.15);
    }

    Ref<UIHand> hand_;
    bool isFinished_ = false;
};

TEST_F(UIHandTest, WrongButtonsCostOnlyTime) {
    Throw("standalone-win");
    for (int prompt = 0; prompt < 3; ++prompt) {
        // Picks a button that is surely wrong: X when A is wanted, otherwise A. The score must
        // stay until the wanted one is pressed.
        Press(hand_->GetWantedButton() == "A" ? "X" : "A");
        EXPECT_EQ(hand_->GetScore(), prompt);
        Press(hand_->GetWantedButton());
    }
    // Three right answers don't end the throw early, so it is still going after four seconds and
    // over after six.
    Run(4);
    EXPECT_FALSE(isFinished_);
    Run(2);
    EXPECT_TRUE(isFinished_);
    EXPECT_EQ(hand_->GetScore(), 3);
}

TEST_F(UIHandTest, EightRightOnesEndItEarly) {
    // No button is wanted any more after the eighth right answer, which ends this loop.
    Throw("console-ps4");
    while (!hand_->GetWantedButton().empty()) Press(hand_->GetWantedButton());
    Run(1.1);
    EXPECT_TRUE(isFinished_);
    EXPECT_EQ(hand_->GetScore(), 8);
}

TEST_F(UIHandTest, PhonesHaveNoGameAndTheHandLeavesNothingBehind) {
    const size_t canvases = World::Collect<Canvas>().size();
    Throw("mobile-android");
    for (const char* button : {"A", "B", "X", "Y"}) Press(button);
    Run(1);
    EXPECT_TRUE(isFinished_);
    EXPECT_EQ(hand_->GetScore(), 0);
    hand_->Owner().Destroy();
    // The count was taken before the hand was spawned, and these frames let the destruction take
    // effect before counting again.
    Run(0.1);
    EXPECT_EQ(World::Collect<Canvas>().size(), canvases);
}

TEST_F(UIHandTest, EveryLookHasItsOwnSleeve) {
    const UIHand& hand = Spawn<UIHand>("ui-hand");
    for (const auto& [id, look] : DatabaseAvatars::data) EXPECT_EQ(hand.GetSleeveSkinForBody(id), "sleeves/" + id);
}

TEST_F(UIHandTest, EveryTrapHasItsOwnSkins) {
    const UIHand& hand = Spawn<UIHand>("ui-hand");
    for (const DatabaseItems::Entry* trap : DatabaseItems::GetEntriesForCategory("trap")) {
        const UIHand::LumotrapSkins skins = hand.GetLumotrapSkinsForItem(trap);
        for (const std::string& skin : {skins.body, skins.bandsOff, skins.bandsOn})
            EXPECT_TRUE(skin.ends_with(trap->id));
    }
    // Anything that isn't a trap gets the regular skin, and an unknown body gets the fair arm.
    EXPECT_EQ(hand.GetLumotrapSkinsForItem(DatabaseItems::GetEntry("potion")).body, "lumotraps/lumotrap-regular");
    EXPECT_EQ(hand.GetArmSkinForBody("female-0022"), "arm-tanned");
    EXPECT_EQ(hand.GetArmSkinForBody("somebody"), "arm-fair");
}
