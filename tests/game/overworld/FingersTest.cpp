/*
 * Feeds raw SDL finger events to the touch controls and checks the stick, the action button and
 * the dialogue box together. Report queues an event and a following Run lets the game handle it,
 * so events queued without a Run between them arrive in the same frame. The hero starts in front
 * of somebody, which gives the action button someone to talk to.
 */
#include <SDL2/SDL.h>

#include "engine/interface/Pointer.h"
#include "tests/game/overworld/OnTheMap.h"

// Two thumbs on a phone's map, as the system reports them.
class FingersTest : public OnTheMap {
  protected:
    enum Finger { Left, Right };
    static constexpr Vec2 Up{0, 200};

    void SetUp() override {
        // SDL's event queue has to exist before a test pushes anything, and it is closed last.
        ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_EVENTS), 0);
        OnTheMap::SetUp();
        somebody_ = PutBeforeSomebody();
        ASSERT_NE(somebody_, nullptr);
        Run(0.1);
    }
    void TearDown() override {
        OnTheMap::TearDown();
        SDL_QuitSubSystem(SDL_INIT_EVENTS);
    }

    static UITouchInterfaceMobile& Stick() { return *Map()._mobileInterface; }
    static const Dialogue& Box() { return *Map().dialogueManager; }
    static bool IsAllShown() { return Box().contentLabel->VisibleLetters() >= Box().contentLabel->LetterCount(); }

    static Vec2 MiddleOf(const Object& object) {
        return Pointer::ToScreen(object, object.Rect().LocalBounds().Center());
    }
    static void Report(SDL_EventType type, Finger finger, Vec2 point) {
        const Vec2 size = Screen::Size();
        // SDL counts finger positions from 0 to 1 with y going down, while points here are pixels
        // with y going up. A quarter of the way up the screen is therefore reported as 0.75.
        SDL_Event event{
            .tfinger = {.type = type, .fingerId = finger, .x = point.x / size.x, .y = 1 - point.y / size.y}};
        SDL_PushEvent(&event);
    }
    static void Tap(Finger finger, Vec2 point) {
        Report(SDL_FINGERDOWN, finger, point);
        Run(0.1);
        Report(SDL_FINGERUP, finger, point);
        Run(Frame);
    }

    const Entity* somebody_ = nullptr;
};

TEST_F(FingersTest, OneWalksWhileTheOtherTalksAndReads) {
    const Vec2 stick = MiddleOf(*Stick().touchMovementAreaRT);
    Report(SDL_FINGERDOWN, Left, stick);
    Report(SDL_FINGERMOTION, Left, stick + Up);
    Run(0.1);
    EXPECT_EQ(Stick().currentDirection, UITouchInterfaceMobile::Direction::NORTH) << "pushed within the first frame";

    Tap(Right, MiddleOf(*Stick()._buttonAction));
    ASSERT_TRUE(Box().IsWaitingForInput());
    // The right thumb lands on the stick's spot while the left still holds it. Letting go with the
    // left must not complete the text; letting go with the right does.
    Report(SDL_FINGERDOWN, Right, stick);
    Run(Frame);
    Report(SDL_FINGERUP, Left, stick + Up);
    Run(Frame);
    EXPECT_FALSE(IsAllShown()) << "the thumb that leaves the stick reads nothing";
    Report(SDL_FINGERUP, Right, stick);
    Run(Frame);
    EXPECT_TRUE(IsAllShown());
}

TEST_F(FingersTest, AfterTheLastWordTheHeroWaitsForANewPush) {
    const Vec2 stick = MiddleOf(*Stick().touchMovementAreaRT);
    Report(SDL_FINGERDOWN, Left, stick);
    Run(Frame);
    Report(SDL_FINGERMOTION, Left, stick + Up);
    Run(0.1);
    Tap(Right, MiddleOf(*Stick()._buttonAction));
    // The limit of 50 taps lets a dialogue that does not end fail at the next check instead of
    // running on.
    for (int page = 0; page < 50 && !Map().IsQuiet(); ++page) Tap(Right, stick + Up);
    ASSERT_TRUE(Map().IsQuiet());
    Run(0.1);
    EXPECT_EQ(Stick().currentDirection, UITouchInterfaceMobile::Direction::NONE);
    // The left thumb has rested above the stick's middle since before the talk. Going back to the
    // middle counts as a push down, so the new push is measured from where it rested.
    Report(SDL_FINGERMOTION, Left, stick);
    Run(0.1);
    EXPECT_EQ(Stick().currentDirection, UITouchInterfaceMobile::Direction::SOUTH);

    // The window loses the focus, and nobody hears of the thumb again.
    SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}};
    SDL_PushEvent(&event);
    Run(0.5);
    EXPECT_FALSE(Stick().joystickRT->IsActive());
    EXPECT_FALSE(Hero().movement->IsRunning());
}

TEST_F(FingersTest, TheButtonKnowsWhoComesAndGoes) {
    // The fixture keeps a const pointer, so the entity is looked up again by its id to be moved.
    Entity& puppy = *Map().GetEntityByID(somebody_->id);
    EXPECT_EQ(Stick().actionIcon->GetSprite(), Stick()._actionButtonSprite);
    puppy.ChangePosition(puppy.x, puppy.y + 1);
    Run(0.1);
    EXPECT_EQ(Stick().actionIcon->GetSprite(), Stick()._sprintButtonSprite);
    // One step down undoes the move above and brings the puppy back before the hero.
    puppy.movement->AddAction({MovementAction::Steps{"down", 1, MovementAction::Pace::Walk}});
    Run(0.5);
    EXPECT_EQ(Stick().actionIcon->GetSprite(), Stick()._actionButtonSprite);
}
