#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/app/FrameLoop.h"
#include "engine/core/Log.h"
#include "engine/interface/AnimatedImage.h"
#include "engine/interface/Button.h"
#include "engine/interface/EngineClasses.h"
#include "engine/interface/LayoutFile.h"
#include "engine/interface/LayoutFolder.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/interface/ListView.h"
#include "engine/interface/Pointer.h"
#include "engine/interface/Slider.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/World.h"
#include "engine/text/Label.h"

namespace {

// Recorded places, as a screen's component keeps them.
class Poses : public Registered<Poses> {
  public:
    // Gives the names under which a layout can fill the members. The lists run in parallel: entry
    // i of each one belongs to the same target.
    static void Declare(Fields<Poses>& fields) {
        fields("targets", &Poses::targets).Optional();
        fields("positions", &Poses::positions);
        fields("scales", &Poses::scales);
        fields("rotations", &Poses::rotations);
    }
    std::vector<Ref<Object>> targets;
    std::vector<Vec2> positions, scales;
    std::vector<float> rotations;
};

class Dialog : public Registered<Dialog> {
  public:
    // Ties layout names to members and states what a layout has to supply. A check reports a
    // missing box or a wrong number of answers, but a plain value such as speed may be left out
    // and keeps its default.
    static void Declare(Fields<Dialog>& fields) {
        fields("box", &Dialog::box);
        fields("title", &Dialog::title);
        // At least 2 and at most 3 buttons; another number is a finding.
        fields("answers", &Dialog::answers).Count(2, 3);
        fields("shown", &Dialog::shown).Optional();
        fields("cursor", &Dialog::cursor).Optional();
        fields("sprites", &Dialog::sprites);
        fields("step", &Dialog::step);
        fields("speed", &Dialog::speed);
        // This node must exist below the dialog, whether or not a field points to it.
        fields.Child("box/title");
        // Lets a layout name this method as the target of a click, as in "Dialog.Close".
        fields.Action("Close", &Dialog::Close);
    }
    void Close() { closed++; }
    // Records what the title says when the hook runs, so a test can tell whether the fields were
    // filled by then.
    void Created() override { createdWith = title ? title->GetText() : "-"; }

    Ref<Object> box;
    Ref<Label> title;
    std::vector<Ref<Button>> answers;
    Ref<Poses> shown;
    Ref<Object> cursor;
    std::vector<SpritePtr> sprites;
    Vec2 step;
    float speed = 3;
    // Not declared as a field, so a layout can't set it, and a clone starts again from 0.
    int closed = 0;
    std::string createdWith;
};

// The shared theme, with names for colours, sizes, styles and parts. The style wide builds on
// panel and changes only its size. A parameter in braces can stand for a whole value, so "{x}"
// becomes a number in pos, or for a piece of text, as in "{label}!". The parts loop and doll
// contain themselves, one directly and the other through a child, for the test of faulty layouts.
constexpr const char* ThemeLayout = R"({
    "colors": { "ink": "#102030", "cream": "#FFFCF2" },
    "textSizes": { "title": 64 },
    "styles": {
        "text": { "fontSize": 30, "color": "ink" },
        "panel": { "image": "panel", "size": [300, 200] },
        "wide": { "style": "panel", "size": [900, 200] }
    },
    "parts": {
        "loop": { "part": "loop" },
        "doll": { "children": [ { "part": "doll" } ] },
        "answer": {
            "parameters": { "id": null, "label": "?", "x": 0 },
            "id": "{id}", "pos": ["{x}", -50], "size": [100, 40], "image": "btn", "tap": true,
            "children": [ { "name": "label", "anchor": "fill", "text": "{label}!" } ]
        }
    }
})";

// A complete layout that must pass the check without findings, though it has a comment and
// trailing commas. An id names the field that its node fills, and brackets after it append to a
// list, so the two answers land in the order in which they stand here.
constexpr const char* DialogLayout = R"({
    // A dialog of the usual kind.
    "is": "Dialog", "anchor": "fill",
    "set": { "sprites": ["btn", "btn-on"], "step": [4, 5], "shown": { "poses": "shown" } },
    "children": [
        { "id": "box", "style": "panel", "pos": [0, 90], "poses": { "shown": { "pos": [1, 2] }, "away": {} },
          "children": [
            { "id": "title", "text": { "file": "ui", "line": 2 }, "fontSize": "title", "inset": 10, "anchor": "fill" },
        ] },
        { "part": "answer", "with": { "id": "answers[]", "label": "Yes", "x": -60 }, "click": "Dialog.Close" },
        { "part": "answer", "with": { "id": "answers[]", "x": 60 }, "color": "cream" },
    ]
})";

Json Parsed(std::string_view text) {
    return Json::Parse(text, "test");
}

// Joins the findings with a line break after each, so no findings give an empty string.
std::string AllOf(const std::vector<std::string>& findings) {
    std::string text;
    for (const std::string& finding : findings) text += finding + "\n";
    return text;
}

}  // namespace

class LayoutFileTest : public testing::Test {
  protected:
    void SetUp() override {
        // The classes must be known before the first Build, which looks up the names after "is"
        // among them.
        RegisterEngineClasses();
        ComponentClass::Register<Poses>("Poses");
        ComponentClass::Register<Dialog>("Dialog");
        LayoutAssets assets;
        assets.sprite = [](std::string_view name) -> SpritePtr {
            // Names that begin with "missing" stand for pictures that can't be found. Any other
            // name gets a sprite of 64 by 32.
            if (name.starts_with("missing")) return nullptr;
            auto sprite = std::make_shared<Sprite>();
            sprite->name = name;
            sprite->pixels = {{0, 0}, {64, 32}};
            // Only the panel has a border, which is why an image that shows it comes out sliced.
            if (name == "panel") sprite->left = 8;
            return sprite;
        };
        assets.text = [](std::string_view file, int line) -> std::optional<std::string> {
            // Only the file ui has texts, and each says its own line number; other files have
            // none.
            return file == "ui" ? std::optional("line " + std::to_string(line)) : std::nullopt;
        };
        assets.layout = [](std::string_view name) {
            // An empty Json stands for a layout that doesn't exist.
            return name == "theme" ? Parsed(ThemeLayout) : name == "ui-dialog" ? Parsed(DialogLayout) : Json();
        };
        assets.isPlatform = [](std::string_view platform) { return platform == "desktop"; };
        LayoutFile::SetAssets(assets);
    }
    void TearDown() override {
        World::Clear();
        // Emptied only after the world is cleared, so the objects go while their sources are still
        // in place.
        LayoutFile::SetAssets({});
    }

    // Builds a tree without a parent, under the name layout. The result is dereferenced even after
    // a failed expectation, so it suits only texts that do give a root.
    static Object& Build(std::string_view text) {
        Object* root = LayoutFile::Build(Parsed(text), "layout", nullptr);
        EXPECT_NE(root, nullptr);
        return *root;
    }
    static std::string Check(std::string_view text) { return AllOf(LayoutFile::Check(Parsed(text), "layout")); }
};

TEST_F(LayoutFileTest, FillsTheFieldsOfItsClass) {
    LogCapture log;
    Object& root = Build(DialogLayout);
    EXPECT_EQ(log.Lines().size(), 0u) << log.Lines()[0].text;
    EXPECT_EQ(root.Name(), "layout");
    Dialog* found = root.Get<Dialog>();
    ASSERT_NE(found, nullptr);
    EXPECT_EQ(found->createdWith, "line 2") << "everything is in place when hooks run";
    EXPECT_EQ(found->box->Rect().Size(), (Vec2{300, 200}));
    EXPECT_EQ(found->box->Rect().Position(), (Vec2{0, 90}));
    EXPECT_TRUE(found->box->Get<Image>()->IsSliced());
    EXPECT_EQ(found->title->GetFontSize(), 64);
    EXPECT_EQ(found->title->GetColor(), Color::FromHex("#102030"));
    // The box is 300 by 200 and the inset takes 10 on each side, which leaves 280 by 180.
    EXPECT_EQ(found->title->Rect().Size(), (Vec2{280, 180}));

    ASSERT_EQ(found->answers.size(), 2u);
    Object& yes = found->answers[0]->Owner();
    EXPECT_EQ(yes.Rect().Position(), (Vec2{-60, -50}));
    EXPECT_EQ(yes.Find("label")->Get<Label>()->GetText(), "Yes!");
    // The second answer gives no label, so the parameter's default "?" is used, and the part adds
    // its "!".
    EXPECT_EQ(found->answers[1]->Owner().Find("label")->Get<Label>()->GetText(), "?!");
    EXPECT_EQ(found->answers[1]->Owner().Get<Image>()->GetColor(), Color::FromHex("#FFFCF2"));
    ASSERT_EQ(found->sprites.size(), 2u);
    EXPECT_EQ(found->sprites[1]->name, "btn-on");
    EXPECT_EQ(found->step, (Vec2{4, 5}));
    // The layout doesn't mention speed, so the member's own default stays.
    EXPECT_EQ(found->speed, 3);

    ASSERT_TRUE(found->shown);
    ASSERT_EQ(found->shown->targets.size(), 1u);
    // Only the box has a pose named shown, so it is the one target. Its pose gives a position but
    // no scale, which is then recorded as 1.
    EXPECT_EQ(found->shown->targets[0], found->box);
    EXPECT_EQ(found->shown->positions[0], (Vec2{1, 2}));
    EXPECT_EQ(found->shown->scales[0], (Vec2{1, 1}));

    FrameLoop::RunFrame(0.02);
    found->answers[0]->Click();
    EXPECT_EQ(found->closed, 1);
    Object& copy = root.Clone(nullptr);
    // The click in the copy has to reach the copy's own dialog, so a clone must not keep pointing
    // into the tree it was made from.
    copy.Get<Dialog>()->answers[0]->Click();
    EXPECT_EQ(found->closed, 1) << "a copy's button belongs to the copy";
    EXPECT_EQ(copy.Get<Dialog>()->closed, 1);
}

TEST_F(LayoutFileTest, PlacesNodesByNameAndNumber) {
    struct Case {
        const char* node;
        Vec2 corner, size;
    };
    // Corners are measured from the lower left of a parent of 1000 by 800. With "top-left" the
    // pivot moves along with the anchor: y is 800 - 6 - 10 = 784. An inset lists left, bottom,
    // right and top, so [1, 2, 3, 4] leaves 996 by 794. With "fill-x-top" the inset counts at the
    // top too: 800 - 10 - 20 - 50 = 720.
    const Case cases[] = {
        {R"("size": [20, 10], "pos": [5, 6])", {495, 401}, {20, 10}},
        {R"("anchor": "top-left", "size": [20, 10], "pos": [5, -6])", {5, 784}, {20, 10}},
        {R"("anchor": "bottom-right", "size": [20, 10])", {980, 0}, {20, 10}},
        {R"("anchor": "fill", "inset": [1, 2, 3, 4])", {1, 2}, {996, 794}},
        {R"("anchor": "fill-x-top", "size": [0, 50], "inset": 10, "pos": [0, -20])", {10, 720}, {980, 50}},
        {R"("anchor": [0.1, 0.5], "size": 100)", {50, 350}, {100, 100}},
        {R"("anchor": [0, 0, 0.5, 1], "pivot": [0, 0])", {0, 0}, {500, 800}},
        {R"("image": "btn")", {468, 384}, {64, 32}},
    };
    for (const Case& one : cases) {
        // fmt reads doubled braces as single ones, and the lone pair takes the node's text.
        Object& root = Build(fmt::format(R"({{"size": [1000, 800], "children": [{{ {} }}]}})", one.node));
        const Rectangle& rect = root.Child(0)->Rect();
        // Goes from the pivot to the lower left corner, then from the root's middle to the root's
        // own lower left corner, half of 1000 by 800 away.
        const Vec2 corner =
            rect.WorldPosition() - rect.Size() * rect.Pivot() + Vec2{500, 400} - root.Rect().WorldPosition();
        EXPECT_EQ(corner, one.corner) << one.node;
        EXPECT_EQ(rect.Size(), one.size) << one.node;
    }
}

TEST_F(LayoutFileTest, RepeatsNodesAndKeepsToThePlatform) {
    Object& root = Build(R"({ "children": [
        { "name": "slot{i}", "size": 10, "pos": [1, 2], "repeat": { "count": 5, "perLine": 2, "step": [100, -50], "from": 1 },
          "children": [ { "text": "{i} of {0}" } ] },
        { "name": "key-{it}", "repeat": { "over": ["A", "B"] } },
        { "name": "phone", "platforms": "mobile" },
        { "name": "both", "platforms": ["mobile", "desktop"], "on": false },
    ] })");
    // Five slots, two keys and the node named both make 8. The phone node is left out altogether,
    // as the platform is desktop.
    ASSERT_EQ(root.ChildCount(), 8);
    EXPECT_EQ(root.Child(3)->Name(), "slot4");
    // With two per line, index 3 is the second in the second line: one step across and one down
    // from [1, 2] gives (101, -48).
    EXPECT_EQ(root.Child(3)->Rect().Position(), (Vec2{101, -48}));
    // Only the repeat's own name i is replaced; {0} stays in the text for later use.
    EXPECT_EQ(root.Child(3)->Child(0)->Get<Label>()->GetText(), "4 of {0}");
    EXPECT_EQ(root.Child(6)->Name(), "key-B");
    // One matching platform in the list is enough. "on": false still builds the node, but
    // inactive.
    EXPECT_EQ(root.Child(7)->Name(), "both");
    EXPECT_FALSE(root.Child(7)->IsActive());
}

TEST_F(LayoutFileTest, InsertsOtherLayoutsAndChangesThem) {
    Object& root = Build(R"({ "children": [
        { "part": "ui-dialog", "name": "question", "set": { "speed": 9 },
          "change": { "box": { "size": [700, 100], "style": "wide" }, "label": { "on": false } },
          "children": [ { "id": "cursor" } ] }
    ] })");
    const Dialog* found = root.Find("question")->Get<Dialog>();
    ASSERT_NE(found, nullptr);
    EXPECT_EQ(found->speed, 9);
    // The inserting node's set adds to the one in the part instead of replacing it.
    EXPECT_EQ(found->step, (Vec2{4, 5})) << "what the part sets stays";
    // The change gives both a style of 900 by 200 and a size, and the size written out wins.
    EXPECT_EQ(found->box->Rect().Size(), (Vec2{700, 100}));
    // The cursor is a child added from outside, yet it fills a field of the dialog within the
    // part.
    EXPECT_TRUE(found->cursor);
    EXPECT_FALSE(found->answers[0]->Owner().Find("label")->IsActive());
}

TEST_F(LayoutFileTest, MakesEveryElement) {
    LogCapture log;
    Object& root = Build(R"({ "canvas": 300, "children": [
        { "name": "list", "size": [300, 400], "list": { "perLine": 2, "spacing": [5, 6], "item": { "size": 50, "tap": true } } },
        { "name": "slider", "size": [200, 20], "slider": { "max": 10, "wholeNumbers": true, "value": 4 }, "children": [
            { "id": "handle", "size": 20, "image": {} } ] },
        { "name": "row", "group": { "alpha": 0.5 }, "row": { "spacing": 4, "padding": [1, 2, 3, 4], "fit": true }, "children": [
            { "size": 30, "element": { "flexible": [1, 0] } } ] },
        { "name": "spark", "frames": { "sprites": "spark-#", "count": 3, "stopOnEnd": true } },
        { "name": "left", "tap": { "nav": { "right": "right" } }, "image": { "hitAlpha": 0.5 } },
        { "name": "right", "tap": { "nav": { "left": "left" }, "reflect": ["left"] } },
        { "name": "input", "input": { "maxLength": 14 }, "mask": true, "children": [ { "id": "label", "text": "" } ] },
    ] })");
    EXPECT_EQ(log.Lines().size(), 0u) << log.Lines()[0].text;
    EXPECT_EQ(root.Get<Canvas>()->GetOrder(), 300);
    ListView* list = root.Find("list")->Get<ListView>();
    list->SetCount(100);
    FrameLoop::RunFrame(0.02);
    // A row takes 50 and a spacing of 6. Seven rows end at 392, so an eighth begins within the
    // height of 400, and 8 rows of 2 are 16 of the 100 items.
    EXPECT_EQ(list->VisibleCount(), 16);
    EXPECT_EQ(root.Find("slider")->Get<Slider>()->Value(), 4);
    // The value 4 of 10 puts the handle's anchor at 0.4 of the width.
    EXPECT_EQ(root.Find("slider/handle")->Rect().AnchorMin().x, 0.4f);
    // The height is the child's 30 with padding of 2 and 4. The width is only the padding of 1 and
    // 3, as the flexible child asks for none of its own.
    EXPECT_EQ(root.Find("row")->Rect().Size(), (Vec2{4, 36}));
    EXPECT_EQ(root.Find("row")->Get<Group>()->GetAlpha(), 0.5f);
    // The # is replaced by the frame's number, which starts at 1.
    EXPECT_EQ(root.Find("spark")->Get<Image>()->GetSprite()->name, "spark-1");
    // The left button names a neighbour that comes later in the layout, so such names can be
    // resolved only once the nodes exist.
    EXPECT_EQ(root.Find("left")->Get<Button>()->right, root.Find("right")->Get<Button>());
    EXPECT_EQ(root.Find("right")->Get<Button>()->reflections.size(), 1u);
}

TEST_F(LayoutFileTest, CanvasesAndImagesShowViews) {
    const Object& root = Build(R"({ "children": [
        { "name": "map", "canvas": { "view": "camera" } },
        { "name": "camera", "view": { "halfHeight": 200 } },
        { "name": "mirror", "image": { "view": "camera" } },
    ] })");
    const View* camera = root.Find("camera")->Get<View>();
    EXPECT_EQ(camera->halfHeight, 200);
    // The map stands before the camera it names, so the order of the nodes doesn't matter here
    // either.
    EXPECT_EQ(root.Find("map")->Get<Canvas>()->GetView(), camera);
    EXPECT_NE(root.Find("mirror")->Get<Image>()->GetSprite(), nullptr);
    // "." is the node itself, which has a canvas but no view.
    EXPECT_NE(Check(R"({ "canvas": { "view": "." } })").find("is no view"), std::string::npos);
}

TEST_F(LayoutFileTest, FindsWhatIsWrong) {
    // Each pair is a layout and a piece of text that must occur among its findings. Several pairs
    // share the same bare Dialog, because a check goes on after its first finding and reports the
    // others too.
    const std::pair<const char*, const char*> cases[] = {
        {R"({ "colour": "ink" })", "layout:1 layout: unknown key colour"},
        {R"({ "image": { "sprit": "btn" } })", "unknown key sprit"},
        {R"({ "is": "Dialogue" })", "there is no class Dialogue"},
        {R"({ "children": [ { "id": "box" } ] })", "layout/box: no class above has a field box"},
        {R"({ "image": "missing" })", "there is no picture missing"},
        {R"({ "text": { "file": "xx", "line": 3 } })", "there is no text xx line 3"},
        {R"({ "text": "a", "font": "Comic" })", "there is no font Comic"},
        {R"({ "audio": "boom" })", "there is no sound boom"},
        {R"({ "color": "pinkish", "image": {} })", "pinkish is no colour"},
        {R"({ "style": "shiny" })", "there is no style shiny"},
        {R"({ "part": "knob" })", "there is no part knob"},
        {R"({ "part": "answer", "with": { "lable": "a" } })", "part answer has no parameter lable"},
        {R"({ "change": { "boxx": {} } })", "there is no node boxx to change"},
        {R"({ "anchor": "middle" })", "there is no anchor middle"},
        {R"({ "text": "a", "align": "justify" })", "justify is none of top-left, top"},
        {R"({ "click": "Dialog.Close" })", "no Dialog here or above"},
        {R"({ "tap": { "nav": { "up": "attic" } } })", "there is no node attic"},
        {R"({ "children": [ { "repeat": 1000000000 } ] })", "too often"},
        {R"({ "part": "loop" })", "contains itself"},
        {R"({ "part": "doll" })", "lies too deep"},
        {R"({ "children": [ 7 ] })", "a node is an object in braces"},
        {R"({ "is": "Dialog", "set": { "size": 3 } })", "no class here has a field size"},
        {R"({ "is": "Dialog", "set": { "speed": "fast" } })", "speed wants a number"},
        {R"({ "is": "Dialog", "set": { "shown": { "poses": "upright" } } })", "no node has a pose upright"},
        {R"({ "is": "Dialog", "click": "Dialog.Shut" })", "Dialog offers no operation Shut"},
        {R"({ "is": "Dialog" })", "Dialog has nothing for box"},
        {R"({ "is": "Dialog" })", "Dialog has 0 for answers, which wants 2 to 3"},
        {R"({ "is": "Dialog" })", "Dialog finds no child box/title"},
        {R"({ "is": "Dialog", "children": [ { "id": "title" } ] })", "title wants a Label"},
        {R"({ "is": "Dialog", "children": [ { "id": "answers" } ] })", "answers is a list: write answers[]"},
        {R"({ "is": "Dialog", "children": [ { "id": "box" }, { "id": "box" } ] })", "Dialog has 2 nodes for box"},
    };
    // Searches for a part of the text only, so further findings don't matter. On a failure the
    // whole list is printed.
    for (const auto& [text, finding] : cases) EXPECT_NE(Check(text).find(finding), std::string::npos) << Check(text);
    // The opposite case: a sound layout must give no findings at all.
    EXPECT_EQ(Check(DialogLayout), "");
    FrameLoop::RunFrame(0.02);
    EXPECT_TRUE(World::Roots().empty()) << "a check leaves nothing behind";
}

TEST_F(LayoutFileTest, BuildsWhatItCanAndTellsTheRest) {
    LogCapture log;
    // Without a layout there is nothing to build, so the result is null and the log names what was
    // asked for.
    EXPECT_EQ(LayoutFile::Build({}, "ui-nothing", nullptr), nullptr);
    EXPECT_TRUE(log.Contains("ui-nothing"));
    const Object& root = Build(R"({ "children": [ { "name": "picture", "image": "missing" } ] })");
    // An image without a sprite is drawn as a filled box, so a missing picture is replaced by an
    // empty sprite.
    EXPECT_NE(root.Find("picture")->Get<Image>()->GetSprite(), nullptr) << "shows nothing instead of a plain box";
    EXPECT_TRUE(log.Contains("missing"));
}

TEST(LayoutFolderTest, ReadsSavedFilesAgain) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "layout-folder-test";
    std::filesystem::create_directories(folder);
    const auto save = [&](std::string_view text, int seconds) {
        // The stream is a temporary, so the file is written and closed at the end of this
        // statement. Were it still open, the later write would overwrite the time set below.
        std::ofstream(folder / "ui-a.ui.json") << text;
        // Each version gets its own time, two seconds apart, since files saved this quickly could
        // otherwise carry the same one.
        const auto time = std::filesystem::file_time_type::clock::now() + std::chrono::seconds(seconds);
        std::filesystem::last_write_time(folder / "ui-a.ui.json", time);
    };
    LayoutFolder layouts(folder);
    // No file is there yet, so an empty Json comes back, which counts as false.
    EXPECT_FALSE(layouts.Find("ui-a"));
    save(R"({"name": "first"})", 0);
    EXPECT_EQ(layouts.Find("ui-a")["name"].Text(), "first");
    save(R"({"name": "second"})", 2);
    EXPECT_EQ(layouts.Find("ui-a")["name"].Text(), "second");
    LogCapture log;
    save(R"({"name": )", 4);
    // The text breaks off and can't be parsed, so the last good version is returned.
    EXPECT_EQ(layouts.Find("ui-a")["name"].Text(), "second") << "half a file takes nothing away";
    EXPECT_EQ(layouts.Find("ui-a")["name"].Text(), "second");
    // Two lookups met the broken file, but it is reported only once, so asking for it in each
    // frame wouldn't flood the log.
    EXPECT_EQ(log.Count(Log::Level::Error), 1);
    EXPECT_FALSE(layouts.Find("../layout-folder-test/ui-a"));
    std::filesystem::remove_all(folder);
}
