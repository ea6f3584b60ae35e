/*
 * Changes a scene of random boxes at random for 400 frames and compares what DrawFrame leaves on
 * the screen with a capture of the same scene. SetUp builds a world canvas with a view, and a menu
 * canvas that holds a masked and grouped folder and an inner canvas. ChangeSomething then alters
 * one thing per call, and the loop draws, reads back and compares. The generator has a fixed seed,
 * so the same build repeats the same changes up to a failing frame.
 */
#include <random>

#include "engine/app/FrameLoop.h"
#include "engine/graphics/Detail.h"
#include "engine/graphics/Target.h"
#include "engine/scene/View.h"
#include "tests/engine/Drawing.h"

namespace {

// Frames draw only what has changed. Whatever happened before, the screen has to be the one that is drawn as a whole.
class PartialDrawingTest : public Drawing {
  protected:
    void SetUp() override {
        Drawing::SetUp();
        while (coarse_.Share() == 1) coarse_.FrameTook(0.04, 0.016);
        view_ = &Object::Create("view").Add<View>();
        view_->halfHeight = Height / 2.0f;
        Canvas& world = AddCanvas("world", 0);
        world.SetView(view_);
        Canvas& menu = AddCanvas("menu", 5);
        Object& folder = AddBox(menu.Owner(), 90, 10, 50, 50, 0x303030).Owner();
        folder.Add<Group>();
        folder.Add<Mask>();
        inner_ = &AddCanvas("inner", 5, &menu.Owner());
        parents_ = {&world.Owner(), &menu.Owner(), &folder, &inner_->Owner()};
        // Needs parents_ to be filled, as each box picks one of its four entries.
        for (int i = 0; i < 24; i++) AddAnother();
    }

    // Gives 0 to end - 1. It divides by end, which must therefore be above 0.
    int Any(int end) { return static_cast<int>(random_() % static_cast<unsigned>(end)); }
    Object& AnyBox() { return *boxes_[static_cast<size_t>(Any(static_cast<int>(boxes_.size())))]; }

    void AddAnother() {
        Object& parent = *parents_[static_cast<size_t>(Any(4))];
        const auto colour = static_cast<uint32_t>(Any(0xffffff));
        const auto place = [this](int end) { return static_cast<float>(Any(end)); };
        boxes_.push_back(&AddBox(parent, place(140), place(80), 3 + place(20), 3 + place(20), colour).Owner());
    }

    void ChangeSomething() {
        Object& box = AnyBox();
        // Three of the twelve numbers move a box; 11 goes to the default, so each other change
        // comes up once in twelve.
        switch (Any(12)) {
            case 0:
            case 1:
            case 2:
                return box.Rect().SetPosition({static_cast<float>(Any(150)), static_cast<float>(Any(80))});
            case 3:
                return box.Get<Image>()->SetAlpha(static_cast<float>(Any(3)) / 2);
            case 4:
                return box.SetActive(!box.IsActive());
            case 5:
                return box.MoveTo(0);
            case 6:
                return parents_[2]->Get<Group>()->SetAlpha(static_cast<float>(Any(3)) / 2);
            case 7:
                // The pointer has to leave boxes_ before the object goes, or AnyBox could hand out
                // a destroyed box. AddAnother brings the count back to 24.
                std::erase(boxes_, &box);
                box.Destroy();
                return AddAnother();
            case 8:
                // Gives 4, 5 or 6: below, equal to and above the 5 of the menu around it.
                return inner_->SetOrder(4 + Any(3));
            case 9:
                view_->grading.saturation = static_cast<float>(Any(2) * 40);
                return;
            case 10:
                Detail::OfWorld() = Any(2) == 0 ? Detail() : coarse_;
                return;
            default:
                view_->grading.filter.b = Any(2) == 0 ? 1 : 0.5f;
        }
    }

    void TearDown() override {
        // The detail of the world is shared by the whole process and would otherwise stay coarse
        // for later tests.
        Detail::OfWorld() = {};
        Drawing::TearDown();
    }

    // SetUp reports slow frames to it until its share is no longer 1. Case 10 switches the world
    // between this and a default Detail.
    Detail coarse_;
    View* view_ = nullptr;
    Canvas* inner_ = nullptr;
    std::vector<Object*> parents_, boxes_;
    std::minstd_rand random_{7};
};

TEST_F(PartialDrawingTest, TheScreenIsAlwaysTheWholeOne) {
    for (int frame = 0; frame < 400; frame++) {
        // Makes up to two changes. With none, the frame shows that an unchanged scene stays right
        // as well.
        for (int i = Any(3); i > 0; i--) ChangeSomething();
        FrameLoop::RunFrame(0.02);
        Renderer::DrawFrame();
        Target::BindScreen();
        // Read before Capture is called, so that it holds the work of DrawFrame alone.
        const Bitmap shown = Target::Read(Width, Height);
        ASSERT_LE(Difference(shown, Renderer::Capture()), Step) << "frame " << frame;
    }
}

}  // namespace
