/*
 * Gives tests a running village to act on. SetUp calls PrepareGame before the scene loads, so a
 * derived fixture can bring its own save, and TearDown clears the world before the base class
 * takes down its share. Do queues script lines and then runs frames, Put places the hero, and the
 * two searching helpers look over the loaded map for a spot that suits them.
 */
#pragma once

#include "engine/core/Text.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/foundation/audio/ServiceFootsteps.h"
#include "game/overworld/events/EntityMovement.h"
#include "game/overworld/ManagerMap.h"
#include "tests/game/FullPacks.h"

// The village, with its people.
class OnTheMap : public FullPacks {
  protected:
    static constexpr double Frame = 0.025;
    static constexpr int32_t Village = 1;

    void SetUp() override {
        FullPacks::SetUp();
        World::SetSceneBuilder(GameLayouts::BuildScene);
        PrepareGame();
        SaveData::current->autoSaveEnabled = false;
        World::Load("SceneMap");
        Wait();
    }
    virtual void PrepareGame() {
        SaveData::current = std::make_shared<SaveData>(0);
        SaveData::current->SetSwitch(1, true);  // the story's beginning is over
    }
    void TearDown() override {
        World::Clear();
        // His steps are counted for the whole run.
        ServiceFootsteps::stepIndex = 1;
        ServiceFootsteps::skipOne = false;
        FullPacks::TearDown();
    }

    static ManagerMap& Map() { return *ManagerMap::instance; }
    static Entity& Hero() { return *Map().player.Hero(); }
    static void Wait() {
        // The first frame runs whatever the flag says, as a load just asked for need not have
        // raised it yet. The loop gives up after 100 frames, which is 2.5 seconds of game time.
        for (int i = 0; i < 100 && (i == 0 || ManagerMap::IsBusyLoadingMap); ++i) FrameLoop::RunFrame(Frame);
        ASSERT_FALSE(ManagerMap::IsBusyLoadingMap);
    }
    // Runs verb lines, parted by blanks, as an event would.
    static void Do(std::string_view lines, double seconds = 0.1) {
        std::vector<EventCommand> commands;
        for (const std::string& line : Text::Split(lines, ' '))
            commands.push_back({EventCommand::NativeCall{{VerbLine(line)}}});
        Map().events.Perform(std::move(commands));
        Run(seconds);
    }
    static void Put(int32_t x, int32_t y, std::string_view direction) {
        Hero().ChangePosition(x, y);
        Hero().movement->AddAction({MovementAction::Idle{std::string(direction)}});
    }
    static bool IsFree(int32_t x, int32_t y) {
        return Map().stage->data->collisions.At(x, y) == MapData::Free &&
               Map().entities.GetActiveEventsAt(x, y).empty();
    }
    // Where one can walk so far to the right.
    static void PutBeforeFreeWay(int tiles) {
        for (int32_t y = 0; y < Map().stage->data->height; ++y) {
            int free = 0;
            for (int32_t x = 0; x < Map().stage->data->width; ++x) {
                // A blocked or occupied tile starts the count anew. For four tiles the fifth free
                // one in a row decides, say x = 7, and the hero goes to x = 3.
                free = IsFree(x, y) ? free + 1 : 0;
                if (free > tiles) return Put(x - tiles, y, "right");
            }
        }
        FAIL() << "there is no such way";
    }
    static Entity* PutBeforeSomebody() {
        for (const Ref<Entity>& entity : Map().entities.All()) {
            if (entity->id <= Entity::Player || !entity->IsActiveEvent() || !entity->bodyVisible) continue;
            if (entity->currentEventPage->trigger != EventPage::Trigger::Action) continue;
            // Rows count upward, so the hero goes right below this person and looks up at them.
            if (!IsFree(entity->x, entity->y - 1)) continue;
            Put(entity->x, entity->y - 1, "up");
            return entity.Get();
        }
        return nullptr;
    }
};
