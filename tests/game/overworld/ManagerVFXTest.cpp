/*
 * Checks that effect trees survive the way from JSON to objects and back, and that the map scene
 * hangs them into its layers. Reading and writing are tested against each other: what is written
 * must build the same tree again. The second case needs the scene builder and a save in place
 * before the scene is loaded.
 */
#include "engine/scene/Image.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/overworld/ManagerMap.h"
#include "tests/game/FullPacks.h"

using ManagerVFXTest = FullPacks;

TEST_F(ManagerVFXTest, TreesAreBuiltWholeOrNotAtAll) {
    const std::string place = R"("rtdata":[10,"20.5",0,0,0,0,2,2,0,0,10,20.5,40,50.5,30,30,90])";
    const auto build = [&](const std::string& node) {
        return ManagerVFX::DeserializeVFXRectTransform(Json::Parse(node, "node"), Stage());
    };
    const Object* box = build(R"({"name":"box",)" + place + R"(,"image":{"color":[1,0,0,0.5]}})");
    ASSERT_NE(box, nullptr);
    EXPECT_EQ(box->Rect().Position(), (Vec2{10, 20.5f}));
    EXPECT_EQ(box->Rect().Size(), (Vec2{30, 30}));
    EXPECT_EQ(box->Rect().Rotation(), 90);
    EXPECT_EQ(box->Get<Image>()->GetColor(), (Color{1, 0, 0, 0.5f}));

    const std::string written = ManagerVFX::SerializeRectTransform(*box);
    const Object* again = build(written);
    ASSERT_NE(again, nullptr);
    EXPECT_EQ(again->Get<Image>()->GetColor(), (Color{1, 0, 0, 0.5f}));
    EXPECT_EQ(ManagerVFX::SerializeRectTransform(*again), written);

    // A turn is the node's own, whatever it hangs on.
    const Object* nested = build(R"({"name":"outer",)" + place + R"(,"children":[{"name":"inner",)" + place + "}]}");
    // The inner node also asks for 90 degrees but hangs on one already turned by 90, so its own
    // rotation comes out as 90 - 90 = 0.
    ASSERT_NE(nested, nullptr);
    EXPECT_EQ(nested->Children().front()->Rect().Rotation(), 0);
    const std::string turns = ManagerVFX::SerializeRectTransform(*nested);
    // Both nodes have to be written with their full turn. If the text occurred once or not at all,
    // the two searches would give the same position and the check would fail.
    EXPECT_NE(turns.find(R"("90"])"), turns.rfind(R"("90"])"));

    const int before = Stage().ChildCount();
    const std::string failures[][2] = {
        {R"({"name":"short","rtdata":[1,2,3]})", "rtdata count is 3"},
        {R"({"name":"body",)" + place + R"(,"skeleton":{"data-patch":"patch-1","data-index":99999,"data-name":"x"}})",
         "not enough skeletons"},
        {R"({"name":"parent",)" + place + R"(,"children":[{"name":"child","rtdata":[]}]})", "VFX child"},
    };
    for (const auto& [node, message] : failures) {
        LogCapture log;
        EXPECT_EQ(build(node), nullptr);
        EXPECT_TRUE(log.Contains(message)) << node;
    }
    // A failed child discards the whole tree, its parent included. A frame passes before the
    // count, so that objects given up have left the stage.
    Run(0.025);
    EXPECT_EQ(Stage().ChildCount(), before);
}

TEST_F(ManagerVFXTest, EveryMapHasItsFourLayers) {
    World::SetSceneBuilder(GameLayouts::BuildScene);
    SaveData::current = std::make_shared<SaveData>(0);
    SaveData::current->autoSaveEnabled = false;
    SaveData::current->SetSwitch(1, true);  // the story's beginning is over
    World::Load("SceneMap");
    // The first frame is run regardless, since the loading flag may not be up yet. A hundred
    // rounds of 0.025 s limit the wait to 2.5 s of game time.
    for (int i = 0; i < 100 && (i == 0 || ManagerMap::IsBusyLoadingMap); ++i) Run(0.025);
    const ManagerVFX& effects = *ManagerMap::instance->stage->GetVFXManager();
    EXPECT_EQ(effects.GetBottomContainer()->Name(), "vfx-map-1-bottom");
    EXPECT_GT(effects.GetBottomContainer()->ChildCount(), 0);  // water
    EXPECT_EQ(effects.GetBottomContainer()->Child(0)->Get<SkeletonGraphic>()->Playing(), "idle");
    const std::string written = ManagerVFX::SerializeRectTransform(*effects.GetBottomContainer()->Child(0), "map-1");
    const Object* again = ManagerVFX::DeserializeVFXRectTransform(Json::Parse(written, "node"), *effects.RT_BOTTOM);
    ASSERT_NE(again, nullptr);
    EXPECT_EQ(again->Get<SkeletonGraphic>()->Playing(), "idle");
    ManagerMap::instance->LoadMap(2, 5, 2, "up");
    for (int i = 0; i < 100 && (i == 0 || ManagerMap::IsBusyLoadingMap); ++i) Run(0.025);
    EXPECT_EQ(effects.GetTopContainer()->Name(), "vfx-map-2-top");
    EXPECT_EQ(effects.RT_PRE_BOTTOM->ChildCount(), 1);
    World::Clear();
}
