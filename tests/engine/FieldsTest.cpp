/*
 * Checks how components declare their fields and what the registry does with them. Widget and Card
 * name their members in Declare, and the fixture registers both classes, so that ComponentClass
 * can list fields by name, fill them through untyped pointers and run actions. Clone relies on the
 * same declarations: what is declared is copied, and references into the copied tree are turned to
 * the copy. The World is cleared after each fixture test, but registrations are not undone here.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/core/Log.h"
#include "engine/scene/Fields.h"
#include "engine/scene/World.h"

namespace {

class Widget : public Registered<Widget> {
  public:
    static void Declare(Fields<Widget>& fields) {
        fields("frame", &Widget::frame);
        fields("speed", &Widget::speed);
    }
    Ref<Object> frame;
    float speed = 2;
};

class Card : public Registered<Card, Widget> {
  public:
    static void Declare(Fields<Card>& fields) {
        // The list must hold two to four entries; the lower number shows up as the field's
        // minCount.
        fields("slots", &Card::slots).Count(2, 4);
        fields("friends", &Card::friends).Optional();
        fields("texts", &Card::texts);
        // State is carried over to clones but isn't listed among the named fields, so NamesOf
        // doesn't show it.
        fields.State(&Card::opened);
        fields.Action("Open", &Card::Open);
    }
    void Open() { opened++; }

    std::vector<Ref<Object>> slots;
    std::vector<Ref<Widget>> friends;
    std::vector<std::string> texts;
    int opened = 0;
    // Left out of Declare on purpose of the clone test, which expects it to start at 0 in the
    // copy.
    int ownBusiness = 0;
};

// Not registered, so a clone has no way to make one.
class Unknown : public Component {};

std::string NamesOf(const ComponentClass& known) {
    std::string names;
    for (const Field& field : known.fields) names += field.name + " ";
    return names;
}

}  // namespace

class FieldsTest : public testing::Test {
  protected:
    void SetUp() override {
        ComponentClass::Register<Widget>("Widget");
        ComponentClass::Register<Card>("Card");
    }
    void TearDown() override { World::Clear(); }
};

TEST_F(FieldsTest, ListsTheFieldsOfBaseClassesFirst) {
    const ComponentClass* card = ComponentClass::Find("Card");
    ASSERT_NE(card, nullptr);
    EXPECT_EQ(NamesOf(*card), "frame speed slots friends texts ");
    EXPECT_EQ(NamesOf(*ComponentClass::Find("Widget")), "frame speed ");
    EXPECT_EQ(ComponentClass::Find(typeid(Card)), card);
    EXPECT_EQ(ComponentClass::Find("Cart"), nullptr);

    // What must be filled: references and lists of them, unless they are marked.
    EXPECT_FALSE(card->FindField("frame")->isOptional);
    EXPECT_TRUE(card->FindField("speed")->isOptional);
    EXPECT_TRUE(card->FindField("friends")->isOptional);
    EXPECT_EQ(card->FindField("slots")->minCount, 2);
    EXPECT_EQ(card->FindField("texts")->minCount, 0);
}

TEST_F(FieldsTest, FillsAndCallsThroughTheRegistry) {
    Object& object = Object::Create("object");
    const ComponentClass& known = *ComponentClass::Find("Card");
    // The cast holds because the class found as "Card" adds a Card.
    auto& card = static_cast<Card&>(known.add(object));
    EXPECT_EQ(card.GetClass(), &known);

    const float speed = 5;
    // The value is passed as an untyped pointer, so it must point to the field's own type, here a
    // float.
    known.FindField("speed")->set(card, &speed);
    EXPECT_EQ(card.speed, 5);
    EXPECT_TRUE(known.FindField("frame")->bind(card, &object));
    EXPECT_EQ(card.frame, &object);
    EXPECT_FALSE(known.FindField("friends")->bind(card, &object)) << "an object is no widget";
    // Binding to a list appends to it. The refused object above added nothing, which is why the
    // size is 1 afterwards.
    EXPECT_TRUE(known.FindField("friends")->bind(card, &card));
    EXPECT_EQ(card.friends.size(), 1u);
    (*known.FindAction("Open"))(card);
    EXPECT_EQ(card.opened, 1);
}

TEST_F(FieldsTest, RefusesASecondClassOfTheSameName) {
    class Impostor : public Registered<Impostor> {};
    LogCapture log;
    ComponentClass::Register<Impostor>("Card");
    EXPECT_EQ(log.Count(Log::Level::Error), 1);
    // The first class keeps the name, and the refused one is left without a registered class.
    EXPECT_EQ(ComponentClass::Find("Card")->type, &typeid(Card));
    EXPECT_EQ(Impostor::registeredClass, nullptr);
}

TEST_F(FieldsTest, ClonesPointIntoThemselves) {
    Object& stranger = Object::Create("stranger");
    Object& root = Object::Create("root");
    Object& slot = Object::Create("slot", &root);
    Object& hidden = Object::CreateInactive("hidden", &root);
    Widget& widget = slot.Add<Widget>();
    // The stranger lies outside the cloned tree, so the copy must go on pointing to it, while
    // references to root and its children must change.
    widget.frame = &stranger;
    widget.SetEnabled(false);
    Card& card = root.Add<Card>();
    card.frame = &root;
    // The empty entry has to survive as an empty one, so that the later places in the list don't
    // shift.
    card.slots = {&slot, &hidden, nullptr};
    card.friends = {&widget};
    card.texts = {"a", "b"};
    card.opened = 3;
    card.ownBusiness = 7;
    slot.Rect().SetPosition({10, 20});
    slot.Rect().SetScale({-1, 2});
    // A destroyed child must not be copied, so the clone has two children: slot and hidden.
    Object::Create("gone", &root).Destroy();

    Object& copy = root.Clone(nullptr);
    const Card* copied = copy.Get<Card>();
    ASSERT_NE(copied, nullptr);
    ASSERT_EQ(copy.ChildCount(), 2);
    EXPECT_EQ(copied->frame, &copy);
    EXPECT_EQ(copied->slots[0], copy.Child(0));
    EXPECT_EQ(copied->slots[1], copy.Child(1));
    EXPECT_FALSE(copied->slots[2]);
    EXPECT_EQ(copied->friends[0], copy.Child(0)->Get<Widget>());
    EXPECT_EQ(copied->texts, card.texts);
    EXPECT_EQ(copied->opened, 3);
    EXPECT_EQ(copied->ownBusiness, 0) << "what isn't declared starts as new";

    EXPECT_EQ(copy.Child(0)->Get<Widget>()->frame, &stranger);
    EXPECT_FALSE(copy.Child(0)->Get<Widget>()->IsEnabled());
    EXPECT_FALSE(copy.Child(1)->IsActive());
    EXPECT_EQ(copy.Child(0)->Rect().Position(), (Vec2{10, 20}));
    EXPECT_EQ(copy.Child(0)->Rect().Scale(), (Vec2{-1, 2}));
}

TEST_F(FieldsTest, ClonesBeginOnlyWhenTheyAreComplete) {
    // Static, because a local class can't use the function's ordinary variables.
    static std::vector<int> seen;
    class Eager : public Registered<Eager> {
      public:
        static void Declare(Fields<Eager>& fields) { fields("number", &Eager::number); }
        // Notes the number at the moment the component begins. If Created ran before the fields
        // were copied, it would note 0 and not 4.
        void Created() override { seen.push_back(number); }
        int32_t number = 0;
    };
    ComponentClass::Register<Eager>("Eager");
    Object& original = Object::CreateInactive("original");
    original.Add<Eager>().number = 4;
    Object& copy = original.Clone(nullptr);
    EXPECT_TRUE(seen.empty()) << "the copy of an inactive object is inactive";
    // The first 4 comes from waking this copy, the second from the clone below, which is active
    // from the start. The original stays inactive and adds none.
    copy.SetActive(true);
    copy.Clone(nullptr);
    EXPECT_EQ(seen, (std::vector<int>{4, 4}));
}

TEST_F(FieldsTest, TellsOfWhatCannotBeCloned) {
    Object& object = Object::Create("object");
    object.Add<Unknown>();
    LogCapture log;
    // The component is left out of the copy, and the log names the object it was on.
    EXPECT_TRUE(object.Clone(nullptr).Components().empty());
    EXPECT_TRUE(log.Contains("object"));
}
