/*
 * Drives a list view through frames and simulated touches to check which items have rows, where
 * those rows stand and how scrolling ends. The fill callback names each row and logs its item in a
 * string, which the tests read and empty to see what was filled since the last look. Rows exist
 * for the items in view and are handed on to others as the list moves. Positions are compared as
 * distances below the view's top edge, while touches are given from its middle with y upwards, so
 * y = 200 is the top and -200 the bottom.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/app/FrameLoop.h"
#include "engine/core/Time.h"
#include "engine/interface/Button.h"
#include "engine/interface/EngineClasses.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/interface/ListView.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"
#include "tests/engine/Touches.h"

namespace {

constexpr double Frame = 1 / 60.0;

}  // namespace

// A view of 300 x 400 with rows of 300 x 100.
class ListViewTest : public testing::Test {
  protected:
    // The canvas stays inactive until the template, the list and the fill callback are in place,
    // so nothing below it is activated half set up.
    void SetUp() override {
        RegisterEngineClasses();
        Time::Reset();
        canvas_ = &Object::CreateInactive("canvas");
        canvas_->Add<Canvas>();
        Object& view = Object::Create("list", canvas_);
        view.Rect().SetSize({300, 400});
        template_ = &Object::Create("row", &view);
        template_->Rect().SetSize({300, 100});
        template_->Add<Image>();
        template_->Add<Button>();
        list_ = &view.Add<ListView>();
        list_->rowTemplate = template_;
        list_->OnFill([this](Object& row, int item) {
            row.SetName("item" + std::to_string(item));
            filled_ += std::to_string(item) + " ";
        });
        canvas_->SetActive(true);
    }
    void TearDown() override {
        World::Clear();
        Tween::Reset();
        Pointer::Reset();
    }

    // Runs whole frames until the time is reached, so the last one may go slightly beyond it.
    void Run(double seconds) {
        for (double at = 0; at < seconds; at += Frame) FrameLoop::RunFrame(Frame);
    }
    // Hands out the log and empties it, so each call tells only what was filled since the one
    // before.
    std::string Filled() { return std::exchange(filled_, ""); }
    std::string Visible() const {
        std::string items;
        for (int i = 0; i < list_->VisibleCount(); ++i)
            items += std::to_string(list_->ItemOf(*list_->VisibleRow(i))) + " ";
        return items;
    }
    // The top edge of an item, counted down from the view's own.
    float TopOf(int item) const {
        const Object* row = list_->RowOf(item);
        // Half the view's height is 200, and 50 is the top edge of a row 100 high, so this holds
        // only for rows of that height. An item without a row gives a value far outside, which no
        // comparison here can mistake for a position.
        return row == nullptr ? -1e6f : 200 - Pointer::ToLocal(list_->Owner(), Pointer::ToScreen(*row, {0, 50})).y;
    }

    Object* canvas_ = nullptr;
    Object* template_ = nullptr;
    ListView* list_ = nullptr;
    std::string filled_;
};

TEST_F(ListViewTest, FillsOnlyWhatIsVisible) {
    list_->SetCount(10000);
    // Before the first frame a new count fills nothing. Once the list has been shown, changes fill
    // their rows inside the call, as the checks without a frame in between show.
    EXPECT_EQ(Filled(), "");
    EXPECT_FALSE(list_->IsReady());
    FrameLoop::RunFrame(Frame);
    EXPECT_EQ(Filled(), "0 1 2 3 ");
    FrameLoop::RunFrame(Frame);
    EXPECT_TRUE(list_->IsReady());
    EXPECT_EQ(Filled(), "");
    EXPECT_EQ(TopOf(0), 0);

    list_->Changed();
    EXPECT_EQ(Filled(), "0 1 2 3 ");
    const Object* reused = list_->RowOf(0);
    list_->JumpTo(5000, 0, 0);
    EXPECT_EQ(Filled(), "5000 5001 5002 5003 ");
    EXPECT_EQ(list_->ItemOf(*reused) >= 5000, true) << "rows are used again";
    EXPECT_EQ(TopOf(5000), 0);
    EXPECT_EQ(list_->RowOf(0), nullptr);

    // The list stood at item 5000, so the shorter one must also bring the view back to its start.
    list_->SetCount(2);
    EXPECT_EQ(Visible(), "0 1 ");
    list_->SetCount(0);
    EXPECT_EQ(Visible(), "");
}

// Pictures may be larger than their cells.
TEST_F(ListViewTest, RowsStayAsLongAsTheyReachIntoTheView) {
    list_->SetCount(100);
    FrameLoop::RunFrame(Frame);
    list_->JumpTo(10, 0, 0);
    // Row 9 ends exactly at the view's top edge, which doesn't count as visible. With a reach of
    // 20 the row just above stays, but the one before it ends 100 above the edge and goes.
    EXPECT_EQ(list_->RowOf(9), nullptr);
    list_->reach = 20;
    list_->JumpTo(20, 0, 0);
    EXPECT_NE(list_->RowOf(19), nullptr);
    EXPECT_EQ(list_->RowOf(18), nullptr);
}

TEST_F(ListViewTest, TakesTheTemplateAsItIsAtTheFirstFill) {
    template_->Rect().SetSize({600, 200});
    list_->spacing = {0, 10};
    list_->before = 30;
    list_->SetCount(9);
    FrameLoop::RunFrame(Frame);
    // Rows cover 30 to 230 and 240 to 440; a third would begin at 450, below the view's 400.
    EXPECT_EQ(Visible(), "0 1 ");
    EXPECT_EQ(list_->RowOf(1)->Rect().Size(), (Vec2{600, 200}));
    // Later on the rows are made anew.
    template_->Rect().SetSize({300, 90});
    list_->Changed();
    EXPECT_EQ(list_->RowOf(1)->Rect().Size(), (Vec2{300, 90}));
    // With a height of 90 the fourth row begins at 30 + 3 * 100 = 330, still inside, and the fifth
    // at 430.
    EXPECT_EQ(Visible(), "0 1 2 3 ");
}

TEST_F(ListViewTest, CopiesFillTheirOwnRows) {
    list_->SetCount(9);
    FrameLoop::RunFrame(Frame);
    Object& copy = list_->Owner().Clone(canvas_);
    ListView& copied = *copy.Get<ListView>();
    // The copy gets a callback of its own; the original's captures this fixture and would write
    // into its log.
    copied.OnFill([](Object& row, int item) { row.SetName("copy" + std::to_string(item)); });
    copied.SetCount(2);
    FrameLoop::RunFrame(Frame);
    EXPECT_EQ(copied.VisibleCount(), 2);
    EXPECT_EQ(copied.RowOf(1)->Name(), "copy1");
    EXPECT_EQ(list_->RowOf(1)->Name(), "item1");
    const auto active = std::ranges::count_if(copy.Children(), [](Object* child) { return child->IsActive(); });
    // The clone was taken while the original had rows and a template among its children. Just the
    // two rows filled here may be active in it.
    EXPECT_EQ(active, 2) << "nothing of the original's rows is left over";
}

TEST_F(ListViewTest, GridsFillLineByLine) {
    template_->Rect().SetSize({50, 50});
    template_->Rect().SetScale(1.5f);
    LayoutElement& wish = template_->Add<LayoutElement>();
    wish.preferred = {75, 100};
    list_->perLine = 3;
    list_->spacing = {20, 20};
    list_->SetCount(14);
    FrameLoop::RunFrame(Frame);
    EXPECT_EQ(Visible(), "0 1 2 3 4 5 6 7 8 9 10 11 ");
    // Three cells of 75 with gaps of 20 in the middle of 300; pictures in the middle of their cells.
    EXPECT_EQ(list_->RowOf(4)->Rect().Position(), (Vec2{150, -170}));
    // The line is 3 * 75 + 2 * 20 = 265 wide, which leaves 17.5 on each side; half a cell further
    // is 55. Each next line lies 100 + 20 lower.
    EXPECT_EQ(list_->RowOf(0)->Rect().Position(), (Vec2{55, -50}));
    list_->JumpTo(13);
    // Five lines are 5 * 100 + 4 * 20 = 580 high, so the view can move down by 180 at most. The
    // first line ends at 100 and is gone, the second reaches to 220 and stays.
    EXPECT_EQ(Visible(), "3 4 5 6 7 8 9 10 11 12 13 ");
}

TEST_F(ListViewTest, RowsCanChangeTheListWhileTheyAreFilled) {
    list_->OnFill([this](Object&, int item) {
        filled_ += std::to_string(item) + " ";
        // Asking for the count keeps this to the first pass, as the smaller count fills the rows
        // again from within the callback.
        if (item == 1 && list_->Count() == 3) list_->SetCount(2);
    });
    FrameLoop::RunFrame(Frame);
    list_->SetCount(3);
    // The inner call fills 0 and 1 anew, and the interrupted pass must not go on to item 2, which
    // no longer exists.
    EXPECT_EQ(Filled(), "0 1 0 1 ");
    EXPECT_EQ(Visible(), "0 1 ");
}

TEST_F(ListViewTest, SmoothScrollsAlwaysReportTheirEndOnce) {
    int done = 0;
    const ListView::Scroll scroll{.done = [&] { done++; }};
    list_->SetCount(20);
    // Valid items are 0 to 19. A refused scroll returns false and never calls back, as the count
    // of 0 below shows.
    EXPECT_FALSE(list_->ScrollTo(20, scroll));
    EXPECT_FALSE(list_->ScrollTo(-1, scroll));
    // Before the list was ever shown.
    EXPECT_TRUE(list_->ScrollTo(10, scroll));
    EXPECT_EQ(done, 0);
    Run(0.3);
    EXPECT_EQ(done, 1);
    // By default an item goes to the middle of the view: (400 - 100) / 2 = 150.
    EXPECT_EQ(TopOf(10), 150);

    // Nothing to move, a hidden list, an item that can't get there.
    list_->ScrollTo(10, scroll);
    Run(0.3);
    EXPECT_EQ(done, 2);
    list_->Owner().SetActive(false);
    list_->ScrollTo(19, scroll);
    Run(0.3);
    EXPECT_EQ(done, 3);
    list_->Owner().SetActive(true);
    // The end of the list limits the movement: 20 rows are 2000 high, the view stops at 1600, and
    // item 19 stands at 1900 - 1600 = 300 instead of 150.
    EXPECT_EQ(TopOf(19), 300);

    // Replaced by another, by a jump, and one that waits for the running one.
    list_->ScrollTo(0, scroll);
    Run(0.05);
    list_->ScrollTo(5, scroll);
    EXPECT_EQ(done, 3) << "never inside the call";
    Run(0.3);
    EXPECT_EQ(done, 5);
    list_->ScrollTo(0, scroll);
    list_->JumpTo(8);
    Run(0.3);
    // A jump ends the running scroll, whose callback still comes once, and the jump decides where
    // the list stands.
    EXPECT_EQ(done, 6);
    EXPECT_EQ(TopOf(8), 150);
    list_->ScrollTo(0, scroll);
    list_->ScrollTo(15, {.replacesRunning = false, .done = [&] { done++; }});
    Run(0.3);
    EXPECT_EQ(done, 8);
    // With replacesRunning off, the second call leaves the running scroll its target, yet both
    // callbacks have run.
    EXPECT_EQ(TopOf(0), 0);
}

TEST_F(ListViewTest, DragsAreNoClicks) {
    list_->SetCount(50);
    Run(0.1);
    const auto taps = [this] {
        int count = 0;
        for (int i = 0; i < list_->VisibleCount(); ++i) count += list_->VisibleRow(i)->Get<Button>()->WasTapped();
        return count;
    };
    Touches touches(list_->Owner());
    touches.Press({0, -100});
    touches.Move({3, -90});
    touches.Release();
    EXPECT_EQ(taps(), 1) << "a finger is never quite still";
    Pointer::ClearTaps();

    touches.Press({0, -100});
    // The finger is 300 below the top edge, right on the border of rows 2 and 3, so either may
    // take it.
    EXPECT_TRUE(list_->RowOf(2)->Get<Button>()->IsHeld() || list_->RowOf(3)->Get<Button>()->IsHeld());
    for (int y = -100; y <= 100; y += 20) {
        touches.Move({0, static_cast<float>(y)});
        FrameLoop::RunFrame(Frame);
    }
    // The finger went up by 200, which takes row 2 from 200 to about 0.
    EXPECT_NEAR(TopOf(2), 0, 25) << "rows follow the finger";
    EXPECT_FALSE(list_->RowOf(3)->Get<Button>()->IsHeld());
    touches.Release();
    EXPECT_EQ(taps(), 0);
    EXPECT_TRUE(list_->IsScrolling());

    // It glides on; a finger stops it and touches nothing else.
    const float before = TopOf(4);
    Run(0.1);
    EXPECT_LT(TopOf(4), before - 50);
    touches.Press({0, -100});
    const float stopped = TopOf(5);
    Run(0.2);
    EXPECT_EQ(TopOf(5), stopped);
    touches.Release();
    EXPECT_EQ(taps(), 0);
    EXPECT_FALSE(list_->IsScrolling());
}

// The last units on the way back from beyond an end take long, and nobody sees them.
TEST_F(ListViewTest, RowsCanBeTappedOnceItSeemsToStand) {
    list_->SetCount(10);
    Run(0.1);
    const Ref<Button> row = &list_->RowOf(1)->GetOrAdd<Button>();
    Touches touches(list_->Owner());
    const auto tapsAfter = [&](double seconds) {
        touches.Press({0, 100});
        touches.Move({0, 60});
        touches.Move({0, -100});
        FrameLoop::RunFrame(Frame);
        touches.Release();
        Run(seconds);
        Pointer::ClearTaps();
        touches.Press({0, 50});
        touches.Release();
        const bool wasTapped = row->WasTapped();
        // Lets the list come to rest, so that the next call starts from the same position.
        Run(2);
        return wasTapped;
    };
    EXPECT_FALSE(tapsAfter(0.15));
    EXPECT_TRUE(tapsAfter(0.55));
}

TEST_F(ListViewTest, SpringsBackFromItsEnds) {
    list_->SetCount(10);
    Run(0.1);
    Touches touches(list_->Owner());
    touches.Press({0, 100});
    touches.Move({0, 60});
    touches.Move({0, -100});
    FrameLoop::RunFrame(Frame);
    EXPECT_GT(TopOf(0), 40);
    // The finger moved 200 beyond the start, but the list gives way by much less.
    EXPECT_LT(TopOf(0), 120) << "it follows less and less willingly";
    Run(0.2);
    touches.Release();
    Run(0.8);
    EXPECT_EQ(TopOf(0), 0);
    EXPECT_FALSE(list_->IsScrolling());

    // A short list stays where it is, and its rows can be tapped with an unsteady finger.
    list_->SetCount(3);
    touches.Press({0, 100});
    touches.Move({0, 60});
    touches.Move({0, 100});
    touches.Release();
    EXPECT_EQ(TopOf(0), 0);
    // Three rows are 300 high and fit into 400, so the same movement isn't taken for a drag. The
    // touch at 100 below the top lies on the border of rows 0 and 1.
    EXPECT_TRUE(list_->RowOf(1)->Get<Button>()->WasTapped() || list_->RowOf(0)->Get<Button>()->WasTapped());
}
