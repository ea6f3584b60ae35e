#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/View.h"
#include "game/data/DatabaseWarpstones.h"
#include "game/overworld/battles/BattleHandOff.h"
#include "game/overworld/dialogue/Dialogue.h"
#include "game/overworld/dialogue/UITouchInterfaceMobile.h"
#include "game/overworld/events/MapEvents.h"
#include "game/overworld/HeadIconsController.h"
#include "game/overworld/ManagerVFX.h"
#include "game/overworld/map/MapData.h"
#include "game/overworld/MapAutomata.h"
#include "game/overworld/MapCamera.h"
#include "game/overworld/MapEncounters.h"
#include "game/overworld/MapEntities.h"
#include "game/overworld/MapFader.h"
#include "game/overworld/MapLoader.h"
#include "game/overworld/MapPet.h"
#include "game/overworld/MapPlayer.h"
#include "game/overworld/MapPowers.h"
#include "game/overworld/MapRewards.h"
#include "game/overworld/MapScreens.h"
#include "game/overworld/MapSpecials.h"
#include "game/overworld/MapWorldEffects.h"
#include "game/overworld/scenes/JoystickLayer.h"
#include "game/overworld/scenes/MapScenes.h"
#include "game/save/Party.h"
#include "game/ui/UIConfirmation.h"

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
    Entity* GetEntityByID(int32_t id) const { return entities.GetEntityByID(id); }
    void PlayGFX(std::string_view name, int32_t x, int32_t y, Vec2 scale, Vec2 offset, float delay = 0);
    // What the map and the story want to be heard. On arrival, a map without music of its own asks no rules either.
    enum class MusicCause { Arrival, Script };
    void PlayOwnMusic(MusicCause cause = MusicCause::Arrival);
    void HideIndicators();
    // The id of tweens and timers that belong to the present map, but to nothing that goes with it. The next map ends
    // them.
    static constexpr const char* OfThisMap = "OF_THIS_MAP";
    // In a battle, or on his way through a warpstone.
    bool IsHeroAway() const { return battles.IsInProgress() || warp_.IsRunning(); }
    // Whether the map stands still because something else has the player's attention.
    bool IsHeld() const;
    // Whether nothing has it: neither that, nor somebody who speaks or acts. The hero may then act, unless he slides or
    // flies: see MapPlayer::CanAct.
    bool IsQuiet() const;
    // Does what a button asked for that was pressed while the hero was between two tiles.
    void FulfilWish() { Fulfil(std::exchange(wish_, Wish::Nothing)); }
    void ForgetWish() { wish_ = Wish::Nothing; }
    ManagerVFX* GetVFXManager() const { return zoomContainer->Get<ManagerVFX>(); }

    MapEntities entities{*this};
    MapEvents events{*this};
    MapPlayer player{*this};
    MapPet pet{*this};
    MapCamera camera{*this};
    MapFader fader{*this};
    MapEncounters encounters{*this};
    BattleHandOff battles{*this};
    MapRewards rewards{*this};
    MapPowers powers{*this};
    MapScreens screens{*this};
    MapScenes scenes;
    MapWorldEffects worldEffects{*this};
    MapSpecials specials{*this};
    MapAutomata automata{*this};
    HeadIconsController headIcons{*this};

    // The present map; there is always one while the game runs.
    std::shared_ptr<const MapData> data;
    bool needEntityDepthUpdate = true;
    bool isCaptureTutorialSceneActive = false;

    Ref<Dialogue> dialogueManager;
    Ref<UITouchInterfaceMobile> _mobileInterface;  // phones only

    Ref<JoystickLayer> joystickLayer;

    Ref<Canvas> mapCanvas;
    Ref<View> mainVirtualCamera;
    Ref<Object> cameraFocusExternalRT, cameraFocusInternalRT;
    Ref<Object> panZoomContainer, deviceContainer, shakeContainer, zoomContainer;
    Ref<Image> surroundings, parallaxLayer, bottomLayer, topLayer, rtLayer;
    Ref<Object> grassLayer, particlesBottomRT, bottomEntities, topEntities, superTopEntities;
    Ref<Object> liquidLayer, gfxLayer, weatherLayer, darknessLayer, emotesLayer, specialLayer;
    Ref<Object> actionButton;
    Ref<Object> menuHint;  // none on phones
    Ref<Image> pictureDisplay, faderLayer;
    Ref<Object> flashContainer;
    Ref<Object> containerUICanvas;  // what lies over the map and goes away with it during a battle
    Ref<Object> indicatorPermadeath, indicatorBeta, indicatorCaptureAvailableCM;
    Ref<Object> _loadingCanvas;
    std::vector<SpritePtr> sprites_dustParticles;

    void Created() override;
    void Started() override;
    void Update() override;
    static constexpr int updateOrder = -20;  // before everybody on it

  private:
    friend class MapLoader;
    enum class Wish { Nothing, Act, Menu, Shop, Boxes, Rewards };
    Wish ReadButtons() const;
    void Fulfil(Wish wish);
    void GoTo(MapLoader::Request request);
    bool UpdateWhatHolds();
    void UpdateTouchLesson();
    void ShowTouchInterface();
    Routine FollowMovements();
    void UpdateLoadingSign();
    void UpdateIndicators();
    void UpdatePermadeathIndicator();
    void UpdateCaptureAvailableIndicator();
    void UpdateBetaIndicator();
    bool IsShowingRules() const;
    void UpdatePlaytimeSeconds();
    void UpdatePlayerInput();
    void UpdateActionButtonVisibility();

    MapLoader loader_{*this};
    Ref<UIConfirmation> endOfStory_;
    float loadingTimer_ = 0;
    float indicatorTimer_ = 1;
    float playtimeTimer_ = 0;
    int32_t secondsSinceRemembered_ = 0;
    Wish wish_ = Wish::Nothing;
    Tween warp_;  // until the next map is loaded
};
