#include "game/overworld/events/EntityMovement.h"

#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "game/foundation/core/Configuration.h"
#include "game/overworld/events/EntityWalker.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/map/MapGeometry.h"

namespace {

constexpr float WalkPicture = 0.07f, FastRunPicture = 0.038f, RunPicture = 0.05f;
constexpr float WalkSeconds = 0.3f, RunSeconds = 0.16f, SprintSeconds = 0.155f;
constexpr float DeveloperSeconds = 0.13f;

constexpr std::string_view Resting[] = {"idle", "defeat", "climb", "victory", "frozen", "battle", "mine"};

}  // namespace

// Pictures that somebody simply takes on.
struct Entity::Movement::Pose {
    std::string_view name;
    std::string_view direction;  // empty: stays as it is
    float speed;
    bool reversible;
    bool stopsOnEnd;
};

const std::vector<Entity::Movement::Pose>& Entity::Movement::Poses() {
    static const std::vector<Pose> poses{{"defeat", "down", 1, true, false},      {"frozen", "down", 1, true, false},
                                         {"climb", "up", 0.04f, true, false},     {"battle", "", 0.04f, true, false},
                                         {"victory", "down", 0.04f, false, true}, {"mine", "", 0.05f, false, true}};
    return poses;
}

void Entity::Movement::AddAction(std::string_view action) {
    movementQueue.push_back(Text::LowerAscii(action));
    Update();
}

void Entity::Movement::AddActions(const std::vector<std::string>& actions) {
    for (const std::string& action : actions) movementQueue.push_back(Text::LowerAscii(action));
    Update();
}

void Entity::Movement::Update() {
    if (performingAction) return;
    if (!movementQueue.empty()) {
        const std::string text = std::move(movementQueue.front());
        movementQueue.pop_front();
        return Perform(text);
    }
    if (std::ranges::find(Resting, entity_.animationName) != std::end(Resting)) return;
    // The hero goes on walking from tile to tile as long as he is asked to.
    if (entity_.id == Entity::Player && entity_.mapManager->player.triedToMovePlayerLastFrame) return;
    Idle();
    entity_.RefreshAnimation();
}

void Entity::Movement::Perform(const std::string& text) {
    const VerbLine action(text);
    const std::string& verb = action.Verb();
    if (verb == "move" || verb == "walk" || verb == "run") return TakeSteps(action, text);
    if (verb == "jump") return Jump(action);
    if (verb == "wait") {
        performingAction = true;
        Sequence pause(entity_);
        pause.SetId(TweenGroup).Wait(action.Float(1).value_or(0)).Call([this] { EndTimedAction(); });
        return Begin(pause);
    }
    if (verb == "idle") {
        Idle();
        if (action.Has(1) && !entity_.directionLocked) entity_.Face(action.Text(1));
    } else if (verb == "face") {
        if (action.Has(1) && !entity_.directionLocked) entity_.Face(action.Text(1));
    } else if (verb == "visible") {
        entity_.SetBodyVisible(action.Text(1) == "true");
    } else if (verb == "lock-direction" || verb == "unlock-direction") {
        entity_.directionLocked = verb == "lock-direction";
    } else if (verb == "speed") {
        runningMode = action.Text(1) == "run";
    } else {
        TakePose(action);
    }
    entity_.RefreshAnimation();
    EndAction();
}

bool Entity::Movement::TakePose(const VerbLine& action) {
    const auto pose = std::ranges::find(Poses(), action.Verb(), &Pose::name);
    if (pose == Poses().end()) return false;
    SetAnimation(pose->name, pose->speed, pose->reversible, pose->stopsOnEnd);
    if (!pose->direction.empty()) entity_.Face(pose->direction);
    return true;
}

void Entity::Movement::Idle() {
    SetAnimation("idle", entity_.overrideIdleSpeed > 0 ? entity_.overrideIdleSpeed : UsualIdleSpeed,
                 !entity_.cyclicIdle);
}

void Entity::Movement::SetAnimation(std::string_view name, float speed, bool reversible, bool stopsOnEnd) {
    entity_.animationName = name;
    entity_.animationSpeed = speed;
    entity_.animationReversible = reversible;
    entity_.animationStopOnEnd = stopsOnEnd;
}

void Entity::Movement::TakeSteps(const VerbLine& action, const std::string& text) {
    const Pace pace = ChoosePace(action.Verb());
    const std::string& direction = action.Text(1);
    if (!direction.empty() && !entity_.directionLocked) entity_.Face(direction);
    const int32_t count = action.Int(2).value_or(0);
    const bool isStep = MapGeometry::StepTowards(direction) != MapGeometry::Step{};
    if (isStep && count > 0) {
        if (entity_.id == Entity::Player) entity_.mapManager->pet.PetConsiderMove(text);
        Walk(direction, count, pace);
    } else {
        EndAction();
    }
    entity_.RefreshAnimation();
}

Entity::Movement::Pace Entity::Movement::ChoosePace(std::string_view verb) {
    if (verb == "walk") {
        SetAnimation("walk", WalkPicture, true);
        return {WalkSeconds, false};
    }
    if (verb == "run") {
        SetAnimation("run", RunPicture, false);
        return {RunSeconds, true};
    }
    if (Configuration::DEBUG_POSTPROCESSING_MODE) walkSpeed = runSpeed = DeveloperSeconds;
    if (!runningMode) {
        SetAnimation("walk", WalkPicture, true);
        return {walkSpeed, true};
    }
    SetAnimation("run", FastRunPicture, true);
    if (entity_.isPet && !isPetHurryingUp) return {runSpeedPet, true};
    // A pet that hurries runs as fast as the hero, or it would never catch up.
    const bool followsHero = entity_.id == Entity::Player || entity_.isPet;
    return {followsHero && entity_.mapManager->player.IsPlayerTryingToSprint() ? SprintSeconds : runSpeed, true};
}

void Entity::Movement::Walk(std::string_view direction, int32_t count, const Pace& pace) {
    performingAction = true;
    const MapGeometry::Step step = MapGeometry::StepTowards(direction);
    const Vec2 tile{step.x * MapGeometry::TileSize, step.y * MapGeometry::TileSize};
    const Vec2 start = entity_.Rect().Position();
    Sequence walk(entity_);
    walk.SetId(TweenGroup);
    for (int32_t i = 1; i <= count; ++i) {
        walk.Call([this, step, pace] {
            if (pace.raisesDust) entity_.mapManager->player.EntityExitedTileByRunning(entity_, entity_.x, entity_.y);
            entity_.x += step.x;
            entity_.y += step.y;
            entity_.mapManager->entities.needDepthUpdate = true;
        });
        walk.Append(
            Tween::Move(entity_.Owner(), start + tile * static_cast<float>(i), pace.seconds).SetEase(Ease::Linear));
        walk.Call([this] { entity_.mapManager->player.EntityEnteredTile(entity_, entity_.x, entity_.y); });
    }
    walk.Call([this] { EndTimedAction(); });
    Begin(walk);
}

// Right behind the last action, as if there were no frames.
void Entity::Movement::Begin(Sequence& action) {
    timedAction_ = action;
    action.BeginAt(Time::Frame() - endedInFrame_ <= 1 ? leftOver_ : 0);
}

void Entity::Movement::Jump(const VerbLine& action) {
    const int32_t dx = action.Int(2).value_or(0), dy = action.Int(3).value_or(0);
    performingAction = true;
    entity_.x += dx;
    entity_.y += dy;
    entity_.mapManager->entities.needDepthUpdate = true;
    if (entity_.id == Entity::Player) entity_.mapManager->pet.DisablePetUntilEventsAreCleared();
    const Vec2 by{dx * MapGeometry::TileSize, dy * MapGeometry::TileSize};
    Sequence jump(entity_);
    jump.SetId(TweenGroup)
        .Append(Tween::JumpBy(entity_.Owner(), by, action.Float(4).value_or(0), action.Int(5).value_or(1),
                              action.Float(6).value_or(0)))
        .Call([this] {
            entity_.mapManager->player.EntityEnteredTile(entity_, entity_.x, entity_.y);
            EndTimedAction();
        });
    Begin(jump);
}

void Entity::Movement::Stop() {
    timedAction_.Kill();
    movementQueue.clear();
    EndAction();
}

void Entity::Movement::EndAction() {
    performingAction = false;
    if (movementQueue.empty()) entity_.NotifyMovementCompletionWatchers();
}

void Entity::Movement::EndTimedAction() {
    endedInFrame_ = Time::Frame();
    leftOver_ = Tween::Overshoot();
    EndAction();
    // What comes next begins in this very frame, so that nobody halts between two tiles.
    if (!movementQueue.empty())
        Update();
    else if (entity_.id == Entity::Player)
        entity_.mapManager->player.Arrive();
    else if (entity_.walker)
        entity_.walker->GoOn();
}
