/*
 * Checks where a layout group puts its children and how large it makes them, for rows, columns,
 * grids, nested groups and labels. The fixture builds one group of 400 x 300 in the world, and
 * each test adds children, sets fields and runs a frame, after which the results must be in place.
 * Expected corners are counted from the group's lower left corner with y upwards, so the top edge
 * lies at 300.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/text/Label.h"

class LayoutGroupTest : public testing::Test {
  protected:
    void SetUp() override {
        object_ = &Object::Create("group");
        object_->Rect().SetSize({400, 300});
        group_ = &object_->Add<LayoutGroup>();
    }
    void TearDown() override { World::Clear(); }

    Object& AddChild(Vec2 size, Object* parent = nullptr) {
        Object& child = Object::Create("child", parent != nullptr ? parent : object_);
        child.Rect().SetSize(size);
        return child;
    }
    // Its lower left corner, counted from the group's.
    static Vec2 CornerOf(const Object& child) {
        // A position is where the pivot sits, so the pivot's share of the size is taken off. This
        // keeps the expected corners the same for b, whose pivot is moved.
        return child.Rect().Position() - child.Rect().Size() * child.Rect().Pivot();
    }

    Object* object_ = nullptr;
    LayoutGroup* group_ = nullptr;
};

TEST_F(LayoutGroupTest, LinesUpActiveChildrenInTheirOrder) {
    Object& a = AddChild({50, 40});
    Object& b = AddChild({70, 20});
    Object& off = AddChild({1000, 1000});
    off.SetActive(false);
    Object& ignored = AddChild({9, 9});
    ignored.Add<LayoutElement>().ignored = true;
    const Vec2 own = ignored.Rect().Position();
    b.Rect().SetPivot({1, 0});
    group_->spacing = {10, 5};
    group_->left = 20;
    group_->top = 8;
    FrameLoop::RunFrame(0.02);
    // Down from the top: 300 - 8 - 40 = 252. The next child starts at 20 + 50 + 10 = 80.
    EXPECT_EQ(CornerOf(a), (Vec2{20, 252}));
    EXPECT_EQ(CornerOf(b), (Vec2{80, 272}));
    EXPECT_EQ(ignored.Rect().Position(), own);

    b.MoveFirst();
    group_->align = {0.5f, 0};
    FrameLoop::RunFrame(0.02);
    // The contents are 70 + 10 + 50 = 130 wide in the 380 right of the padding; half of the
    // remaining 250, plus 20, gives 145.
    EXPECT_EQ(CornerOf(b), (Vec2{145, 0}));
    EXPECT_EQ(CornerOf(a), (Vec2{225, 0}));

    group_->kind = LayoutGroup::Kind::Column;
    group_->align = {0, 1};
    group_->Rebuild();
    EXPECT_EQ(CornerOf(b), (Vec2{20, 272}));
    EXPECT_EQ(CornerOf(a), (Vec2{20, 227}));
}

TEST_F(LayoutGroupTest, SharesWhatIsLeftOver) {
    Object& a = AddChild({50, 40});
    Object& b = AddChild({70, 20});
    Object& c = AddChild({30, 20});
    b.Add<LayoutElement>().flexible = {1, 0};
    LayoutElement& wish = c.Add<LayoutElement>();
    wish.flexible = {3, 0};
    wish.preferred = {70, -1};
    group_->stretchesAcross = true;
    // Several frames show that sizes already handed out don't feed back into the next pass.
    // Without a preferred width b counts as 0, so 400 - 50 - 70 = 280 is shared 1 to 3: b gets 70
    // and c gets 70 + 210.
    for (int frame = 0; frame < 3; ++frame) {
        FrameLoop::RunFrame(0.02);
        EXPECT_EQ(b.Rect().Size(), (Vec2{70, 300}));
        EXPECT_EQ(c.Rect().Size(), (Vec2{280, 300}));
        EXPECT_EQ(CornerOf(c).x, 120);
    }
    a.SetActive(false);
    FrameLoop::RunFrame(0.02);
    EXPECT_EQ(b.Rect().Size().x, 82.5f);
}

TEST_F(LayoutGroupTest, GridsFillLinesFromTheTop) {
    group_->kind = LayoutGroup::Kind::Grid;
    group_->cellSize = {100, 50};
    group_->spacing = {20, 10};
    Object& first = AddChild({1, 1});
    for (int i = 0; i < 3; ++i) AddChild({1, 1});
    const Object& last = *object_->Child(3);
    FrameLoop::RunFrame(0.02);
    EXPECT_EQ(CornerOf(first), (Vec2{0, 250})) << "three fit beside each other";
    // The fourth child opens the second line: 250 - 10 - 50 = 190.
    EXPECT_EQ(CornerOf(last), (Vec2{0, 190}));
    group_->perLine = 2;
    group_->fitsToContent = true;
    FrameLoop::RunFrame(0.02);
    // Two lines of two cells: 100 + 20 + 100 wide and 50 + 10 + 50 high.
    EXPECT_EQ(object_->Rect().Size(), (Vec2{220, 110}));
    EXPECT_EQ(CornerOf(last), (Vec2{120, 0}));
}

TEST_F(LayoutGroupTest, GroupsWithinGroupsSettleInOneFrame) {
    group_->fitsToContent = true;
    Object& inner = AddChild({0, 0});
    LayoutGroup& column = inner.Add<LayoutGroup>();
    column.kind = LayoutGroup::Kind::Column;
    column.fitsToContent = true;
    AddChild({30, 40}, &inner);
    Object& tall = AddChild({50, 60}, &inner);
    FrameLoop::RunFrame(0.02);
    // The inner column must be measured before the outer row: the widest child gives 50, and the
    // heights add up to 40 + 60.
    EXPECT_EQ(object_->Rect().Size(), (Vec2{50, 100}));
    tall.Rect().SetHeight(100);
    FrameLoop::RunFrame(0.02);
    EXPECT_EQ(object_->Rect().Size(), (Vec2{50, 140}));
}

TEST_F(LayoutGroupTest, LabelsAreAsLargeAsTheirTexts) {
    const auto add = [&](bool wraps) -> Label& {
        Object& object = AddChild({100, 10});
        object.Add<LayoutElement>().fitsText = true;
        Label& label = object.Add<Label>();
        label.SetWrapping(wraps);
        label.SetText("some");
        return label;
    };
    Label& line = add(false);
    Label& paragraph = add(true);
    FrameLoop::RunFrame(0.02);
    const Vec2 small = line.Rect().Size();
    EXPECT_EQ(small, line.TextSize());
    EXPECT_EQ(paragraph.Rect().Size(), (Vec2{100, small.y}));
    line.SetText("some more more");
    paragraph.SetText("some more more");
    FrameLoop::RunFrame(0.02);
    EXPECT_GT(line.Rect().Size().x, small.x * 2);
    EXPECT_EQ(line.Rect().Size().y, small.y);
    // A wrapping label keeps its width and grows in height, here to three lines.
    EXPECT_EQ(paragraph.Rect().Size(), (Vec2{100, small.y * 3}));
}
