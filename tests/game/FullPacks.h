#pragma once

#include "engine/graphics/PixelGrid.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/Canvas.h"
#include "game/core/GameStrings.h"
#include "game/core/Startup.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/save/SaveData.h"
#include "game/showcase/Libraries.h"
#include "game/showcase/SampleGame.h"
#include "game/ui/UIPrefabLoader.h"
#include "tests/game/SmallGame.h"

// A game without a window that has started up with its own packs, in the middle of a story.
class FullPacks : public SmallGame {
  protected:
    void SetUp() override {
        SmallGame::SetUp();
        PixelGrid::startOfUnpacking = Background::Batch::Start::WhenNeeded;
        Libraries::Register();
        ASSERT_TRUE(ServiceResources::MountFolder()) << "the packs are built by lumoran-tool content";
        Startup::RunNow();
        ASSERT_TRUE(GameStrings::LoadNow("english"));
        SampleGame::Begin();
        Object::Create("input").Add<ManagerInput>();
        Stage();
    }
    void TearDown() override {
        Input::Reset();
        SaveData::current = nullptr;
        Screen::RequestSize(1920, 1080);
        SmallGame::TearDown();
        PixelGrid::startOfUnpacking = Background::Batch::Start::AtOnce;
    }

    template <class T>
    T& Spawn(std::string_view prefab) {
        return *UIPrefabLoader::Spawn<T>(prefab, &Stage());
    }
    // Loading a scene takes it away; then there is a new one.
    Object& Stage() {
        if (!stage_) {
            stage_ = &Object::Create("stage");
            stage_->Add<Canvas>();
        }
        return *stage_;
    }

    // One frame in which the button goes down, with whoever takes the input then, and one in which it goes up.
    template <class Control>
    static void Press(std::string_view button, Control control) {
        Input::ScriptButton(button, true);
        Run(0.025);
        control();
        Input::ScriptButton(button, false);
        Run(0.025);
    }
    static void Press(std::string_view button) {
        Press(button, [] {});
    }

  private:
    Ref<Object> stage_;
};
