/*
 * Works through an entity's queue of actions, one at a time. Adding actions calls Update, which
 * takes the front one and hands it to the matching Perform. Instant actions finish through
 * EndAtOnce and leave the next one to a later Update. Timed ones set performingAction and run as a
 * sequence that ends in EndTimedAction, which starts the next action in the same frame and passes
 * on the time left over.
 */
#include "game/overworld/events/EntityMovement.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "game/core/Configuration.h"
#include "game/map/MapGeometry.h"
#include "game/overworld/events/EntityHost.h"
#include "game/overworld/events/EntityWalker.h"

namespace {

constexpr float WalkPicture = 0.07f, FastRunPicture = 0.038f, RunPicture = 0.05f;
constexpr float WalkSeconds = 0.3f, RunSeconds = 0.16f, SprintSeconds = 0.155f;
constexpr float DeveloperSeconds = 0.13f;

// How the poses look, in their order.
struct Picture {
    std::string_view direction;  // empty: stays as it is
    float speed;
    bool reversible;
    bool stopsOnEnd;
};
// Indexed by Pose, so the rows must keep the order of MovementAction::PoseNames; the size of the
// array is tied to that list.
constexpr std::array<Picture, MovementAction::PoseNames.size()> Pictures{{{"down", 1, true, false},
                                                                          {"down", 1, true, false},
                                                                          {"up", 0.04f, true, false},
                                                                          {"", 0.04f, true, false},
                                                                          {"down", 0.04f, false, true},
                                                                          {"", 0.05f, false, true}}};

// With an empty queue, Update leaves these animations as they are. Any other, such as a walk or a
// run, gives way to the idle unless the host wants the entity to go on.
constexpr std::string_view Resting[] = {"idle", "defeat", "climb", "victory", "frozen", "battle", "mine"};

}  // namespace

void Entity::Movement::AddAction(MovementAction action) {
    movementQueue.push_back(std::move(action));
    Update();
}

void Entity::Movement::AddActions(const std::vector<MovementAction>& actions) {
    // The whole list goes in before Update, so that an instant first action doesn't find the queue
    // empty and tell the watchers too early.
    movementQueue.insert(movementQueue.end(), actions.begin(), actions.end());
    Update();
}

void Entity::Movement::AddScriptedAction(const VerbLine& action) {
    // An unknown command is logged and dropped, and the queue stays as it was.
    if (auto known = MovementAction::Read(action)) return AddAction(std::move(*known));
    Log::Error("[Entity] Nobody can do \"{}\" (event {})", action.AsWritten(), entity_.id);
}

void Entity::Movement::Update() {
    if (performingAction) return;
    if (!movementQueue.empty()) {
        // The action leaves the queue before it is performed, because EndAction tells the watchers
        // only when it finds the queue empty.
        const Action action = std::move(movementQueue.front());
        movementQueue.pop_front();
        return std::visit([this](const auto& what) { Perform(what); }, action.what);
    }
    if (std::ranges::find(Resting, entity_.animationName) != std::end(Resting)) return;
    // The hero goes on walking from tile to tile as long as he is asked to.
    if (entity_.host->WillGoOn(entity_)) return;
    Idle();
    entity_.RefreshAnimation();
}

void Entity::Movement::Perform(const Action::Wait& wait) {
    performingAction = true;
    Sequence pause(entity_);
    pause.SetId(TweenGroup).Wait(wait.seconds).Call([this] { EndTimedAction(); });
    Begin(pause);
}

void Entity::Movement::Perform(const Action::Idle& idle) {
    Idle();
    Turn(idle.direction);
    EndAtOnce();
}

void Entity::Movement::Perform(const Action::Face& face) {
    Turn(face.direction);
    EndAtOnce();
}

void Entity::Movement::Perform(const Action::Show& show) {
    entity_.SetBodyVisible(show.isVisible);
    EndAtOnce();
}

void Entity::Movement::Perform(const Action::LockDirection& lock) {
    entity_.directionLocked = lock.isLocked;
    EndAtOnce();
}

void Entity::Movement::Perform(const Action::ChangePace& change) {
    runningMode = change.runs;
    EndAtOnce();
}

void Entity::Movement::Perform(Action::Pose pose) {
    const Picture& picture = Pictures[static_cast<size_t>(pose)];
    SetAnimation(Action::PoseNames[static_cast<size_t>(pose)], picture.speed, picture.reversible, picture.stopsOnEnd);
    // Goes straight to Face, without asking about directionLocked as Turn does.
    if (!picture.direction.empty()) entity_.Face(picture.direction);
    EndAtOnce();
}

void Entity::Movement::EndAtOnce() {
    // The picture is refreshed first, so that watchers told by EndAction find the entity as the
    // action left it.
    entity_.RefreshAnimation();
    EndAction();
}

void Entity::Movement::Turn(const std::string& direction) {
    if (!direction.empty() && !entity_.directionLocked) entity_.Face(direction);
}

void Entity::Movement::Idle() {
    // An override counts only above 0. A cyclic idle isn't reversible, so RefreshAnimation starts
    // it without the shift by id.
    SetAnimation("idle", entity_.overrideIdleSpeed > 0 ? entity_.overrideIdleSpeed : UsualIdleSpeed,
                 !entity_.cyclicIdle);
}

void Entity::Movement::SetAnimation(std::string_view name, float speed, bool reversible, bool stopsOnEnd) {
    entity_.animationName = name;
    entity_.animationSpeed = speed;
    entity_.animationReversible = reversible;
    entity_.animationStopOnEnd = stopsOnEnd;
}

void Entity::Movement::Perform(const Action::Steps& steps) {
    const Gait gait = ChooseGait(steps.pace);
    Turn(steps.direction);
    // No steps, or a direction that leads nowhere, still turn the entity and change its animation,
    // but the action ends on the spot.
    if (steps.count > 0 && MapGeometry::StepTowards(steps.direction) != MapGeometry::Step{}) {
        // The host hears of it while x and y still name the tile where the walk starts.
        entity_.host->HasSetOut(entity_, steps);
        Walk(steps, gait);
    } else {
        EndAction();
    }
    entity_.RefreshAnimation();
}

// Sets the animation and returns the time for a tile. Walk and Run have fixed times; any other
// pace follows runningMode and the entity's own speeds. Only the explicit Walk raises no dust.
Entity::Movement::Gait Entity::Movement::ChooseGait(Action::Pace pace) {
    if (pace == Action::Pace::Walk) {
        SetAnimation("walk", WalkPicture, true);
        return {WalkSeconds, false};
    }
    if (pace == Action::Pace::Run) {
        SetAnimation("run", RunPicture, false);
        return {RunSeconds, true};
    }
    if (Configuration::DEBUG_POSTPROCESSING_MODE) walkSpeed = runSpeed = DeveloperSeconds;
    if (!runningMode) {
        SetAnimation("walk", WalkPicture, true);
        return {walkSpeed, true};
    }
    SetAnimation("run", FastRunPicture, true);
    // By default a pet takes 0.26 seconds a tile where the hero takes 0.2, so it falls behind
    // until it hurries.
    if (entity_.isPet && !isPetHurryingUp) return {runSpeedPet, true};
    // A pet that hurries runs as fast as the hero, or it would never catch up.
    const bool followsHero = entity_.id == Entity::Player || entity_.isPet;
    return {followsHero && entity_.host->IsPlayerTryingToSprint() ? SprintSeconds : runSpeed, true};
}

void Entity::Movement::Walk(const Action::Steps& steps, const Gait& gait) {
    performingAction = true;
    const MapGeometry::Step step = MapGeometry::StepTowards(steps.direction);
    const Vec2 tile{step.x * MapGeometry::TileSize, step.y * MapGeometry::TileSize};
    // Each target is counted from this one point and not from the tile before, so small errors
    // don't add up: the third step ends exactly three tiles from here.
    const Vec2 start = entity_.Rect().Position();
    Sequence walk(entity_);
    walk.SetId(TweenGroup);
    for (int32_t i = 1; i <= steps.count; ++i) {
        // The tile changes before the body slides, so x and y name the next tile during the whole
        // step. The exit must be told first, as it reports the tile being left. Step and gait are
        // captured by value because the sequence outlives this call.
        walk.Call([this, step, gait] {
            if (gait.raisesDust) entity_.host->EntityExitedTileByRunning(entity_, entity_.x, entity_.y);
            entity_.x += step.x;
            entity_.y += step.y;
            entity_.host->HasChangedDepth();
        });
        // Any ease but a linear one would make the pace uneven at each border between tiles.
        walk.Append(
            Tween::Move(entity_.Owner(), start + tile * static_cast<float>(i), gait.seconds).SetEase(Ease::Linear));
        walk.Call([this] { entity_.host->EntityEnteredTile(entity_, entity_.x, entity_.y); });
    }
    walk.Call([this] { EndTimedAction(); });
    Begin(walk);
}

// Right behind the last action, as if there were no frames.
void Entity::Movement::Begin(Sequence& action) {
    timedAction_ = action;
    // If the last action ended in frame 100 with 0.01 seconds to spare, one that begins in frame
    // 100 or 101 starts 0.01 seconds in, and from frame 102 on it starts at 0. The extra frame
    // covers an action that had to wait for the next Update.
    action.BeginAt(Time::Frame() - endedInFrame_ <= 1 ? leftOver_ : 0);
}

void Entity::Movement::Perform(const Action::Jump& jump) {
    performingAction = true;
    // Unlike a walk, a jump changes the tile once for its whole length and at the start; the host
    // hears of the entered tile only on landing.
    entity_.x += jump.x;
    entity_.y += jump.y;
    entity_.host->HasChangedDepth();
    entity_.host->HasJumped(entity_);
    const Vec2 by{jump.x * MapGeometry::TileSize, jump.y * MapGeometry::TileSize};
    Sequence leap(entity_);
    leap.SetId(TweenGroup)
        .Append(Tween::JumpBy(entity_.Owner(), by, jump.height, jump.hops, jump.seconds))
        .Call([this] {
            entity_.host->EntityEnteredTile(entity_, entity_.x, entity_.y);
            EndTimedAction();
        });
    Begin(leap);
}

void Entity::Movement::Stop() {
    // The sequence dies first, so none of its later steps can run. The queue is empty when
    // EndAction looks, so the watchers are told although the goal wasn't reached. In the middle of
    // a step, x and y already name the next tile.
    timedAction_.Kill();
    movementQueue.clear();
    EndAction();
}

void Entity::Movement::EndAction() {
    performingAction = false;
    // performingAction is already false here, so a watcher who adds an action gets it started at
    // once.
    if (movementQueue.empty()) entity_.NotifyMovementCompletionWatchers();
}

void Entity::Movement::EndTimedAction() {
    // Frame and overshoot are noted before EndAction, since a watcher told there may begin the
    // next action, and Begin reads both.
    endedInFrame_ = Time::Frame();
    leftOver_ = Tween::Overshoot();
    EndAction();
    // What comes next begins in this very frame, so that nobody halts between two tiles.
    if (!movementQueue.empty())
        Update();
    else if (entity_.walker)
        entity_.walker->GoOn();
    else
        entity_.host->HasArrived(entity_);
}
