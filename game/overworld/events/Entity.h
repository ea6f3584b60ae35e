#pragma once

#include <cstdint>
#include <cstdlib>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/Look.h"
#include "engine/interface/AnimatedImage.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/tween/Ease.h"
#include "game/map/script/EventScript.h"
#include "game/map/script/ScriptRun.h"

class EntityHost;

// Whoever or whatever stands on a map's tiles: the hero (number 0), the pet that follows him (-1), and the events of
// the map's script. An event shows and does what its present page says: the first one whose story switches hold.
class Entity : public Component {
  public:
    class Movement;
    class Walker;
    static constexpr int32_t Player = 0;
    static constexpr int32_t Pet = -1;

    Entity();
    ~Entity() override;

    // Called once, by whoever has made its object.
    void Initialize(EntityHost& map, int32_t number, int32_t tileX, int32_t tileY);
    // The script stays with the map that it belongs to.
    void LoadEventData(const EventScript& script);
    // Chooses the present page anew. True when that is another one than before, or none any more.
    bool RefreshEventPage();
    bool IsActiveEvent() const { return eventData != nullptr && currentEventPage != nullptr; }
    // Large creatures fill several tiles and can be met on each of them.
    bool Covers(int32_t tileX, int32_t tileY) const { return tileY == y && std::abs(tileX - x) <= reach; }
    // How the present page begins. In visions most never do.
    EventPage::Trigger GetTrigger() const {
        return isSilenced || currentEventPage == nullptr ? EventPage::Trigger::None : currentEventPage->trigger;
    }
    bool IsPlayerDirectionAcceptable(std::string_view direction) const;

    // Puts it there at once.
    void ChangePosition(int32_t tileX, int32_t tileY);
    void RefreshPosition();
    Vec2 ComputeAnchoredPosition(int32_t tileX, int32_t tileY) const;
    int32_t GetDepth() const;  // lower ones stand before higher ones

    // Scripts that go on when it has come to rest. Nobody waits for one that rests already.
    void AddMovementCompletionWatcher(ScriptRunPtr script);
    void NotifyMovementCompletionWatchers();

    // How it looks. Call the first one after changing any of the fields that it follows from.
    void RefreshAnimation();
    void LoadBody(std::string_view body);
    bool HasBodyAnimation() const { return !bodyName.empty(); }
    void SetBodyVisible(bool visible);
    void Fade(float alpha, double seconds, Ease ease = Ease::Standard);
    float WorldHeight() const;  // of the highest point that its body has at rest, in the world
    void Face(std::string_view direction) { directionName = direction; }
    Image* GetBodyDisplay() const { return bodyDisplay.Get(); }
    // Ice or lightning, laid over its own look and taken off again.
    void Cover(Look::Kind kind);
    void Uncover(Look::Kind kind);
    // While it is held, its body still turns but shows one picture.
    void HoldAnimation() { animatedImage->SetEnabled(false); }
    void ResumeAnimation() { animatedImage->SetEnabled(true); }
    void EnableGrassGhost();
    void DisableGrassGhost();
    void RefreshGrassGhost();  // by where it stands
    void RefreshOre();
    void SetSpineBody(std::string_view body);
    void LightSpineBody();  // as the evening has coloured its picture
    void PerformSpineAnimation(std::string_view name, bool loops);
    void PerformSpineAnimationSequence(std::string_view first, std::string_view second, bool secondLoops);
    void SetSpineFlipX(bool flip);
    void ShowSpineShadow(bool isOnGround, double seconds);
    void ClearSpineSkeletonIfPossible();

    int32_t id = 0;
    int32_t x = 0;
    int32_t y = 0;
    int32_t reach = 0;  // so many tiles to either side belong to it as well
    int32_t pixelOffsetX = 0;
    int32_t pixelOffsetY = 0;
    Ref<Image> bodyDisplay;
    Ref<AnimatedImage> animatedImage;
    bool headIconAllowed = true;
    bool isPet = false;
    bool isOre = false;
    bool actionsDisabled = false;
    bool isSilenced = false;  // until its next page
    std::string bodyName;
    std::string directionName = "down";
    std::string animationName = "idle";
    float animationSpeed = UsualIdleSpeed;  // seconds a picture
    bool animationReversible = true;
    bool animationStopOnEnd = false;
    EntityHost* host = nullptr;
    const EventScript* eventData = nullptr;
    const EventPage* currentEventPage = nullptr;
    ScriptRunPtr script;
    bool eventCollision = false;
    std::unique_ptr<Movement> movement;
    std::unique_ptr<Walker> walker;
    bool bodyVisible = true;
    bool directionLocked = false;
    bool cyclicIdle = false;
    static constexpr int32_t NoDepthOverride = -100;
    int32_t overrideDepthY = NoDepthOverride;
    int32_t overrideDepthY_UP = NoDepthOverride;
    int32_t autoPriority = 0;
    bool usesSpine = false;
    Ref<SkeletonGraphic> spineBody;
    float overrideIdleSpeed = 0;
    std::string savedTamerID;
    std::string savedTradeID;
    std::string lastKnownDefaultDirection;  // empty: none
    bool canOnlyWalk = false;
    std::vector<std::string> requiredPlayerDirections;
    bool visionActivation = false;
    int32_t visionDistance = 1;
    int32_t visionWidth = 1;

    static constexpr float UsualIdleSpeed = 0.07f;

    void Update() override;
    void Destroyed() override;
    static constexpr int UpdateOrder = -10;  // after the map, before the dialogue box

  private:
    void ApplyPage(const EventPage& page);
    void ClearPage();
    void ApplyProperty(const VerbLine& property);
    void ApplyFlag(const VerbLine& flag);
    bool DoConditionsHold(const EventPage& page) const;
    std::string ResolveBody(const std::string& body) const;
    void AddGlow(const VerbLine& property);
    void ApplyLook(std::string_view name);

    // What the animator was last told.
    struct Shown {
        std::string body, animation, direction;
        float speed = 0;
        bool reversible = false, stopOnEnd = false;
        bool operator==(const Shown&) const = default;
    };
    Shown shown_;
    std::vector<std::shared_ptr<Look>> covers_;  // the last one is seen
    std::shared_ptr<Look> coveredLook_;
    bool hasFrames_ = false;
    std::vector<ScriptRunPtr> eventsWaitingForMovementCompletion_;
};
