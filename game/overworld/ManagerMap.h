#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/PlaytimeClock.h"
#include "game/overworld/battles/BattleHandOff.h"
#include "game/overworld/dialogue/Dialogue.h"
#include "game/overworld/dialogue/UITouchInterfaceMobile.h"
#include "game/overworld/events/MapEvents.h"
#include "game/overworld/HeadIconsController.h"
#include "game/overworld/MapAutomata.h"
#include "game/overworld/MapCamera.h"
#include "game/overworld/MapCompanion.h"
#include "game/overworld/MapEncounters.h"
#include "game/overworld/MapEntities.h"
#include "game/overworld/MapFader.h"
#include "game/overworld/MapLoader.h"
#include "game/overworld/MapPet.h"
#include "game/overworld/MapPicture.h"
#include "game/overworld/MapPlayer.h"
#include "game/overworld/MapPowers.h"
#include "game/overworld/MapRewards.h"
#include "game/overworld/MapScreens.h"
#include "game/overworld/MapSpecials.h"
#include "game/overworld/MapStage.h"
#include "game/overworld/MapWorldEffects.h"
#include "game/overworld/scenes/JoystickLayer.h"
#include "game/overworld/scenes/MapScenes.h"
#include "game/save/Party.h"
#include "game/save/tables/DatabaseWarpstones.h"
#include "game/ui/parts/ScreenDialogs.h"

// The map that the hero walks on, and all that happens there. It runs the frames of the overworld, hands each matter to
// the part that knows it, and stands still while a battle, a menu or a screen has the player's attention.
class ManagerMap : public Registered<ManagerMap> {
  public:
    static void Declare(Fields<ManagerMap>& fields);
    static Ref<ManagerMap> instance;
    static inline bool IsBusyLoadingMap = true;

    // Goes to another map. It is entered only when it is whole; otherwise the hero stays where he is. A place outside
    // the map leads to the checkpoint. Of several requests the last one counts.
    void LoadMap(int32_t mapID, int32_t playerX, int32_t playerY, const std::string& playerDirection);
    // Something has happened that nobody wants to do twice: the auto-save knows of it as soon as the hero may act
    // again. On another map he is remembered anyway.
    void Remember() {
        Start([this] { return loader_.SaveOnceQuiet(); }, "remember");
    }
    // Says why this story can't go on, and leads back to the title.
    void EndStory(const std::string& reason);
    // Through a warpstone.
    void WarpTriggered(const DatabaseWarpstones::Location& destination);
    void ArriveByWarpstone();
    Entity* GetEntityByID(int32_t id) const { return entities.GetEntityByID(id); }
    // What the map and the story want to be heard. On arrival, a map without music of its own asks no rules either.
    enum class MusicCause { Arrival, Script };
    void PlayOwnMusic(MusicCause cause = MusicCause::Arrival);
    void HideIndicators();
    // Shows that a map takes its time, until it is there.
    void UpdateLoadingSign();
    // In a battle, or on his way through a warpstone.
    bool IsHeroAway() const { return battles.IsInProgress() || warp_.IsRunning() || arrival_.IsRunning(); }
    // Whether the map stands still because something else has the player's attention.
    bool IsHeld() const;
    // Whether nothing has it: neither that, nor somebody who speaks or acts. The hero may then act, unless he slides or
    // flies: see MapPlayer::CanAct.
    bool IsQuiet() const;
    // Does what a button asked for that was pressed while the hero was between two tiles.
    void FulfilWish() { Fulfil(std::exchange(wish_, Wish::Nothing)); }
    void ForgetWish() { wish_ = Wish::Nothing; }

    Ref<MapStage> stage;

    // Each part is handed what it uses. Those that get all of it are where the matters of several meet.
    MapPlayer player{*this};
    MapEntities entities{player, stage, events, pet, headIcons};
    MapEvents events{*this};
    MapPet pet{stage, entities, player, events};
    MapCompanion companion{player, pet};
    MapCamera camera{stage, entities};
    MapFader fader{stage, camera};
    MapEncounters encounters{stage, player, entities, battles};
    BattleHandOff battles{*this};
    MapRewards rewards{stage, entities};
    MapPowers powers{stage, entities, player, pet, fader};
    MapScreens screens{*this};
    MapScenes scenes;
    MapPicture picture{stage};
    MapWorldEffects worldEffects{stage, picture, entities};
    MapSpecials specials{stage, picture, entities, encounters, camera};
    MapAutomata automata{[this](const Maps::Place& to) { LoadMap(to.map, to.x, to.y, "down"); }};
    HeadIconsController headIcons{stage, entities};

    Ref<Dialogue> dialogueManager;
    Ref<UITouchInterfaceMobile> _mobileInterface;  // phones only

    Ref<JoystickLayer> joystickLayer;

    Ref<Object> actionButton, actionButtonAside;
    Ref<Object> menuHint;           // none on phones
    Ref<Object> containerUICanvas;  // what lies over the map and goes away with it during a battle
    Ref<Object> indicatorPermadeath, indicatorBeta, indicatorCaptureAvailableCM;
    Ref<Object> _loadingCanvas;

    void Created() override;
    void Started() override;
    void Update() override;
    static constexpr int UpdateOrder = -20;  // before everybody on it

  private:
    enum class Wish { Nothing, Act, Menu, Shop, Boxes, Rewards };
    Wish ReadButtons() const;
    void Fulfil(Wish wish);
    void GoTo(MapLoader::Request request);
    bool UpdateWhatHolds();
    void UpdateTouchLesson();
    void HideTouchInterface();
    Routine FollowMovements();
    void UpdateIndicators();
    void UpdatePermadeathIndicator();
    void UpdateCaptureAvailableIndicator();
    void UpdateBetaIndicator();
    bool IsShowingRules() const;
    void UpdatePlaytimeSeconds();
    void RememberWhenPutAway();
    void UpdatePlayerInput();
    bool HasRoomForSignOver(const Entity& hero) const;
    bool HasRoomForSignBeside(const Entity& hero) const;
    void UpdateActionButtonVisibility();

    MapLoader loader_{*this};
    ScreenDialogs endOfStory_{*this};
    float loadingTimer_ = 0;
    float indicatorTimer_ = 1;
    PlaytimeClock playtimeClock_;
    int32_t secondsSinceRemembered_ = 0;
    bool isPutAway_ = false;
    Wish wish_ = Wish::Nothing;
    Tween warp_;     // until the next map is loaded
    Tween arrival_;  // and then until he is seen there
};
