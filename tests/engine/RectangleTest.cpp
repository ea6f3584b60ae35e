/*
 * Checks how a Rectangle gets its size and place from its anchors, pivot, offsets, scale and
 * rotation and from those of its parents. The fixture provides a parent and a child; the tests set
 * values on either and read the child's without running a frame. Y grows upwards, and a pivot
 * starts in the middle.
 */
#include <gtest/gtest.h>

#include "engine/scene/Object.h"
#include "engine/scene/Rectangle.h"
#include "engine/scene/World.h"

class RectangleTest : public testing::Test {
  protected:
    void TearDown() override { World::Clear(); }

    static void ExpectAt(Vec2 actual, Vec2 expected, const char* what) {
        EXPECT_NEAR(actual.x, expected.x, 0.001f) << what;
        EXPECT_NEAR(actual.y, expected.y, 0.001f) << what;
    }

    // Members are set up in this order: the child needs the parent, and both rectangles need their
    // objects.
    Object& parent = Object::Create("parent");
    Object& child = Object::Create("child", &parent);
    Rectangle& outer = parent.Rect();
    Rectangle& inner = child.Rect();
};

TEST_F(RectangleTest, FollowsAnchorsAndPivot) {
    outer.SetSize({400, 200});
    inner.SetAnchors({0.25f, 0}, {0.75f, 1});
    inner.SetPivot({0, 1});
    // Added to what the anchors span: half of 400 plus 10 is 210, all of 200 minus 20 is 180.
    inner.SetSizeOffset({10, -20});
    inner.SetPosition({3, 4});
    ExpectAt(inner.Size(), {210, 180}, "size");
    // From the parent's pivot in its middle: a quarter of its width to the left, its upper edge, and the position.
    ExpectAt(inner.WorldPosition(), {-100 + 3, 100 + 4}, "pivot");
    // Measured from the pivot, which is the upper left corner, so the rectangle extends to the
    // right and below zero.
    EXPECT_EQ(inner.LocalBounds(), (Bounds{{0, -180}, {210, 0}}));

    // What is read counts changes of any ancestor at once.
    outer.SetWidth(800);
    outer.SetPosition({1000, 0});
    ExpectAt(inner.Size(), {410, 180}, "size in a wider parent");
    ExpectAt(inner.WorldPosition(), {1000 - 200 + 3, 104}, "pivot in a wider parent");
    inner.SetSize({50, 60});
    ExpectAt(inner.Size(), {50, 60}, "set size");
}

TEST_F(RectangleTest, OffsetsMoveOneCorner) {
    outer.SetSize({400, 200});
    inner.SetPivot({0.25f, 1});
    inner.SetPosition({10, 20});
    inner.SetSizeOffset({80, 40});
    // The lower left is the position minus the pivot's share of the size: 10 - 0.25 * 80 = -10 and
    // 20 - 40 = -20. Adding the size gives the upper right.
    ExpectAt(inner.OffsetMin(), {-10, -20}, "lower left");
    ExpectAt(inner.OffsetMax(), {70, 20}, "upper right");
    inner.SetOffsetMin({0, 0});
    ExpectAt(inner.OffsetMax(), {70, 20}, "upper right stays");
    ExpectAt(inner.Size(), {70, 20}, "size");
    inner.SetOffsetMax({100, 100});
    ExpectAt(inner.OffsetMin(), {0, 0}, "lower left stays");
    // The rectangle now runs from 0 to 100 both ways; its pivot is at 0.25 of that across and at
    // the top.
    ExpectAt(inner.Position(), {25, 100}, "pivot between them");

    // Anchors and pivot keep both values: the picture moves.
    inner.SetAnchors({0, 0}, {1, 1});
    inner.SetPivot({0, 0});
    ExpectAt(inner.Position(), {25, 100}, "position");
    ExpectAt(inner.SizeOffset(), {100, 100}, "size offset");
    inner.Fill();
    ExpectAt(inner.Size(), outer.Size(), "filled");
    // The pivot is the lower left corner by now, which is half of 400 and of 200 away from the
    // parent's middle.
    ExpectAt(inner.WorldPosition(), {-200, -100}, "filled");
}

TEST_F(RectangleTest, ScaleAndRotationActAboutThePivot) {
    outer.SetPosition({100, 50});
    outer.SetRotation(90);
    outer.SetScale({2, 3});
    inner.SetPosition({10, 0});
    inner.SetScale({-1, 1});
    // Exact, since quarter turns are.
    EXPECT_EQ(inner.WorldPosition(), (Vec2{100, 70}));
    // The child mirrors {5, 1} to {-5, 1} and moves it to {5, 1}. The parent scales that to {10,
    // 3}, turns it to {-3, 10} and adds {100, 50}.
    EXPECT_EQ(inner.ToWorld().Apply({5, 1}), (Vec2{97, 60}));

    inner.SetRotation(30);
    const Vec2 point{12, -7};
    ExpectAt(inner.ToWorld().Inverse().Apply(inner.ToWorld().Apply(point)), point, "there and back");
    inner.SetWorldPosition({-300, 20});
    ExpectAt(inner.WorldPosition(), {-300, 20}, "world position");
    outer.SetScale(0);
    inner.SetWorldPosition({5, 5});  // can't be reached; nothing breaks
    ExpectAt(inner.WorldPosition(), {100, 50}, "in a parent of no size");
}

TEST_F(RectangleTest, FollowsItsObjectToAnotherParent) {
    Object& other = Object::Create("other");
    other.Rect().SetPosition({500, 0});
    Object& leaf = Object::Create("leaf", &child);
    EXPECT_EQ(leaf.Rect().WorldPosition(), (Vec2{0, 0}));
    // The child keeps its position relative to the parent, not its place in the world, so the leaf
    // two levels down moves by 500.
    child.SetParent(&other);
    EXPECT_EQ(leaf.Rect().WorldPosition(), (Vec2{500, 0}));
    child.Detach();
    EXPECT_EQ(leaf.Rect().WorldPosition(), (Vec2{0, 0}));
}
