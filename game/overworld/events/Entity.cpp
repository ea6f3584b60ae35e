/*
 * Keeps one figure on the map in step with its script data and the story switches. Initialize must
 * come first, as it sets the host, the script run and the movement that the other methods use
 * without checking. LoadEventData then applies the lasting properties, and RefreshEventPage picks
 * the page that decides body, collision, commands and vision. Position and depth follow from the
 * tile, the pixel offset and the overrides. Scripts can wait for the movement to end and are let
 * go on completion or when the entity is destroyed.
 */
#include "game/overworld/events/Entity.h"

#include "engine/core/Text.h"
#include "game/map/MapGeometry.h"
#include "game/overworld/events/EntityHost.h"
#include "game/overworld/events/EntityMovement.h"
#include "game/overworld/events/EntityWalker.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseTamers.h"
#include "game/save/tables/DatabaseTrades.h"

namespace {

// The lambdas capture nothing, so they turn into plain function pointers and the table can be
// constexpr. Several require- properties add up, as each appends its direction.
struct Property {
    std::string_view name;
    void (*apply)(Entity& entity);
};

// Those without fields. The map's loading reads the ones that say where something stands.
constexpr Property Properties[] = {
    {"cyclic-idle",
     [](Entity& entity) {
         entity.cyclicIdle = true;
         entity.animationReversible = false;
     }},
    {"auto0", [](Entity& entity) { entity.autoPriority = 0; }},
    {"auto1", [](Entity& entity) { entity.autoPriority = 1; }},
    {"auto2", [](Entity& entity) { entity.autoPriority = 2; }},
    {"auto3", [](Entity& entity) { entity.autoPriority = 3; }},
    {"spine", [](Entity& entity) { entity.usesSpine = true; }},
    {"ore", [](Entity& entity) { entity.isOre = true; }},
    {"require-up", [](Entity& entity) { entity.requiredPlayerDirections.emplace_back("up"); }},
    {"require-down", [](Entity& entity) { entity.requiredPlayerDirections.emplace_back("down"); }},
    {"require-left", [](Entity& entity) { entity.requiredPlayerDirections.emplace_back("left"); }},
    {"require-right", [](Entity& entity) { entity.requiredPlayerDirections.emplace_back("right"); }},
};

}  // namespace

Entity::Entity() = default;
Entity::~Entity() = default;

void Entity::Initialize(EntityHost& map, int32_t number, int32_t tileX, int32_t tileY) {
    host = &map;
    id = number;
    x = tileX;
    y = tileY;
    script = std::make_shared<ScriptRun>(number);
    movement = std::make_unique<Movement>(*this);
    // Comes after host and the tile are set, because it reads both.
    RefreshPosition();
}

void Entity::LoadEventData(const EventScript& data) {
    // Kept as a pointer, and currentEventPage later points into its pages, so the data must
    // outlive their use here.
    eventData = &data;
    // The properties below append to this list; without clearing, a second load would add to the
    // old directions.
    requiredPlayerDirections.clear();
    for (const VerbLine& property : data.properties) ApplyProperty(property);
    if (!data.walker.empty()) walker = std::make_unique<Walker>(*this, data.walker);
}

void Entity::ApplyProperty(const VerbLine& property) {
    // Whole names from the table go first, then beginnings in the order below. What matches
    // neither is handed to ApplyLook.
    const std::string& name = property.Verb();
    const auto known = std::ranges::find(Properties, name, &Property::name);
    if (known != std::end(Properties)) return known->apply(*this);
    // These are known by how they begin.
    if (name.starts_with("glow")) return AddGlow(property);
    // An ID is taken over only when its table has an entry; otherwise the field keeps its value.
    if (name.starts_with("tamer-")) {
        if (DatabaseTamers::GetEntry(name) != nullptr) savedTamerID = name;
    } else if (name.starts_with("trader-")) {
        if (DatabaseTrades::GetEntry(name) != nullptr) savedTradeID = name;
    } else if (name.starts_with("pivot")) {
        const Vec2 pivot = Rect().Pivot();
        Rect().SetPivot({property.Float(1).value_or(pivot.x), property.Float(2).value_or(pivot.y)});
    } else if (name.starts_with("depth")) {
        (property.Text(2) == "up" ? overrideDepthY_UP : overrideDepthY) = property.Int(1).value_or(NoDepthOverride);
    } else if (name.starts_with("scale")) {
        Rect().SetScale({property.Float(1).value_or(1), property.Float(2).value_or(1)});
    } else if (name == "wide") {
        // Without a number the reach is 1: an entity at x = 5 then covers tiles 4, 5 and 6 of its
        // row.
        reach = property.Int(1).value_or(1);
    } else if (name.starts_with("pixeloffset")) {
        pixelOffsetX = property.Int(1).value_or(pixelOffsetX);
        pixelOffsetY = property.Int(2).value_or(pixelOffsetY);
        // The offset is part of the anchored position, which has to be worked out again.
        RefreshPosition();
    } else {
        ApplyLook(name);
    }
}

bool Entity::RefreshEventPage() {
    // The hero (0) and the pet (-1) have no pages.
    if (id <= Player || eventData == nullptr) return false;
    // Emptied before the search, so that finding no page leaves it null, while the old page stays
    // at hand for comparison.
    const EventPage* const before = std::exchange(currentEventPage, nullptr);
    for (const EventPage& page : eventData->pages) {
        if (!DoConditionsHold(page)) continue;
        currentEventPage = &page;
        break;
    }
    if (currentEventPage == nullptr) {
        ClearPage();
    } else if (currentEventPage != before) {
        ApplyPage(*currentEventPage);
    } else {
        // The same page is not applied again: that would set its commands anew, repeat its flags
        // and lift isSilenced.
        RefreshAnimation();
    }
    return currentEventPage != before;
}

bool Entity::DoConditionsHold(const EventPage& page) const {
    // A page without conditions holds in any case, so pages listed after it are not reached. A
    // page with conditions needs a current save.
    return std::ranges::all_of(page.conditions, [](const SwitchCondition& condition) {
        return SaveData::current->GetSwitch(condition.id) == condition.value;
    });
}

void Entity::ApplyPage(const EventPage& page) {
    bodyName = ResolveBody(page.body);
    directionName = page.defaultDirection;
    lastKnownDefaultDirection = page.defaultDirection;
    eventCollision = page.collision;
    directionLocked = page.directionLocked;
    isSilenced = false;
    script->SetCommands(page.commands);
    if (usesSpine) SetSpineBody(bodyName);
    SetBodyVisible(page.visible);
    // Back to defaults before the flags are read, so that vision and idle speed of the former page
    // don't carry over.
    visionActivation = false;
    visionDistance = visionWidth = 1;
    overrideIdleSpeed = 0;
    // The flags come after the spine body is set, since spineanim plays on it, and before the
    // refresh, which needs their results.
    for (const VerbLine& flag : page.flags) ApplyFlag(flag);
    RefreshAnimation();
}

void Entity::ClearPage() {
    bodyName.clear();
    directionLocked = eventCollision = visionActivation = false;
    visionDistance = visionWidth = 1;
    // With no page there are no commands, no collision and no body. The facing direction is left
    // as it was.
    script->SetCommands(nullptr);
    if (usesSpine) SetSpineBody("");
    SetBodyVisible(false);
    RefreshAnimation();
}

void Entity::ApplyFlag(const VerbLine& flag) {
    const std::string& name = flag.Verb();
    if (name == "spineanim") {
        PerformSpineAnimation(flag.Text(1), true);
    } else if (name == "vision") {
        visionActivation = true;
        visionDistance = flag.Int(1).value_or(1);
        visionWidth = flag.Int(2).value_or(1);
    } else if (name == "anim") {
        movement->AddScriptedAction(flag.From(1));
    } else if (name == "idlespeed") {
        overrideIdleSpeed = flag.Float(1).value_or(0);
        // Zero stands for no override and leaves animationSpeed alone.
        if (overrideIdleSpeed > 0) animationSpeed = overrideIdleSpeed;
    }
}

std::string Entity::ResolveBody(const std::string& body) const {
    if (body == "GENERIC") return "generic";
    if (body == "logan") return "$logan";
    // The first two names are replaced for every player. From here on a male player gets the body
    // as written, and for others three names have a female counterpart, such as "hero" and
    // "heroine".
    if (SaveData::current->IsPlayerMale()) return body;
    if (body == "hero") return "heroine";
    if (body == "_special/statue-male") return "_special/statue-female";
    if (body == "$hero-head") return "$heroine-head";
    return body;
}

bool Entity::IsPlayerDirectionAcceptable(std::string_view direction) const {
    // An empty list accepts any direction. The argument is lowered because the table stores small
    // letters, so "UP" matches "up".
    return requiredPlayerDirections.empty() ||
           std::ranges::find(requiredPlayerDirections, Text::LowerAscii(direction)) != requiredPlayerDirections.end();
}

void Entity::ChangePosition(int32_t tileX, int32_t tileY) {
    x = tileX;
    y = tileY;
    RefreshPosition();
}

void Entity::RefreshPosition() {
    Rect().SetPosition(ComputeAnchoredPosition(x, y));
    // Depth falls back on y, so a change of tile can change who stands before whom.
    host->HasChangedDepth();
}

Vec2 Entity::ComputeAnchoredPosition(int32_t tileX, int32_t tileY) const {
    return MapGeometry::FeetAt(tileX, tileY) + Vec2{static_cast<float>(pixelOffsetX), static_cast<float>(pixelOffsetY)};
}

int32_t Entity::GetDepth() const {
    // The general override wins over the one for facing up, and y is the fallback. With y = 12 and
    // only an up override of 14, the depth is 14 facing up and 12 otherwise.
    if (overrideDepthY > NoDepthOverride) return overrideDepthY;
    if (overrideDepthY_UP > NoDepthOverride && directionName == "up") return overrideDepthY_UP;
    return y;
}

void Entity::AddMovementCompletionWatcher(ScriptRunPtr waiting) {
    // Returns before the flag is raised, since no completion would come to lower it again.
    if (!movement->IsRunning()) return;
    waiting->waitingForMovementCompletion = true;
    // A script that asks twice is listed once.
    if (std::ranges::find(eventsWaitingForMovementCompletion_, waiting) == eventsWaitingForMovementCompletion_.end())
        eventsWaitingForMovementCompletion_.push_back(std::move(waiting));
}

void Entity::NotifyMovementCompletionWatchers() {
    // The list is emptied before the flags are lowered, and the shared pointers keep each script
    // run alive through the loop.
    for (const ScriptRunPtr& waiting : std::exchange(eventsWaitingForMovementCompletion_, {}))
        waiting->waitingForMovementCompletion = false;
}

void Entity::Update() {
    // The walker exists only for events whose data names one; the movement is there from
    // Initialize on.
    if (walker) walker->Update();
    movement->Update();
}

// Nobody waits for somebody who is gone.
void Entity::Destroyed() {
    ClearSpineSkeletonIfPossible();
    NotifyMovementCompletionWatchers();
}
