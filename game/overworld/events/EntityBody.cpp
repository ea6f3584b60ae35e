/*
 * Turns an entity's body, direction and animation names into what stands on the map.
 * RefreshAnimation fetches the frames and lets animatedImage play them on bodyDisplay; when
 * usesSpine is set, the skeleton built by SetSpineBody is shown instead. Tall grass, covers and
 * named looks compete for the one look of bodyDisplay, so the grass and cover functions first
 * compare what is there before they replace it.
 */
#include "engine/core/Text.h"
#include "engine/graphics/Look.h"
#include "engine/scene/Canvas.h"
#include "game/core/Configuration.h"
#include "game/foundation/assets/AssetDepotArt.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/HxUtils.h"
#include "game/overworld/events/Entity.h"
#include "game/overworld/events/EntityHost.h"
#include "game/overworld/events/EntityMovement.h"
#include "game/save/FirstFriends.h"
#include "game/save/SaveData.h"

// How an entity looks: a body of pictures by facing and movement, or a jointed one.

namespace {

constexpr float GlowPicture = 0.05f;
constexpr float FastestPicture = 0.01f;
constexpr int32_t OtherBreath = 7;     // pictures by which one event is ahead of the one before
constexpr float HiddenInGrass = 0.4f;  // of the height
constexpr const char* GlowFolder = "gfx/_glow";

// Everybody who stands in tall grass shares it.
const std::shared_ptr<Look>& GrassLook() {
    // Made at the first call and kept from then on. The pointer itself is the mark of tall grass:
    // Cover and DisableGrassGhost compare against it, so another look with the same values
    // wouldn't be recognised.
    static const std::shared_ptr<Look> look = [] {
        auto made = std::make_shared<Look>(Look::Kind::Ghost);
        made->values = {0, 0, 0, HiddenInGrass, 1, 0.12f};
        return made;
    }();
    return look;
}

// The flag is global and is lowered afterwards, not put back to its former value, so a caller who
// had raised it finds it down.
void AddGhost(Image& body, std::shared_ptr<Look> ghost) {
    Configuration::IS_LOADING_SHADER_COMPONENT_AT_RUNTIME = true;
    body.SetLook(std::move(ghost));
    Configuration::IS_LOADING_SHADER_COMPONENT_AT_RUNTIME = false;
}

std::shared_ptr<Look> MakeFlow() {
    auto look = std::make_shared<Look>(Look::Kind::Waterfall);
    look->color = {0.8f, 0.16f, 0.78f, 1};
    look->values = {-0.05f, 0.97f, -0.4f, -1.79f, -2};
    return look;
}

// A jointed body comes with more than its bones, such as a shadow.
Object& WholeOf(const SkeletonGraphic& body, const Image& display) {
    // Climbs from the skeleton to the object directly under the display, which is the root that
    // SetSpineBody built. The skeleton must lie somewhere below the display, or the climb would
    // run past the topmost parent.
    Object* whole = &body.Owner();
    while (whole->Parent() != &display.Owner()) whole = whole->Parent();
    return *whole;
}

}  // namespace

void Entity::SetBodyVisible(bool visible) {
    bodyVisible = visible;
    // The flat picture needs three things: the wish to be seen, no skeleton in its place, and
    // frames found by the last refresh.
    if (bodyDisplay) bodyDisplay->SetEnabled(visible && !usesSpine && hasFrames_);
    // While the body was hidden, its picture has stayed as it was.
    if (animatedImage) animatedImage->RefreshDisplay();
    if (spineBody) WholeOf(*spineBody, *bodyDisplay).SetActive(visible);
}

// A jointed body fades as a whole, with its shadow.
void Entity::Fade(float alpha, double seconds, Ease ease) {
    // A fade leaves bodyVisible alone, so a body faded to 0 still counts as visible.
    if (bodyDisplay) Tween::Fade(*bodyDisplay, alpha, seconds).SetEase(ease);
    if (spineBody) Tween::Fade(WholeOf(*spineBody, *bodyDisplay).GetOrAdd<Group>(), alpha, seconds).SetEase(ease);
}

// Gives a place in the world, the y of the body's upper edge, and not a length. Without skeleton
// data it measures the flat picture, so bodyDisplay must exist then.
float Entity::WorldHeight() const {
    if (!usesSpine || !spineBody || !spineBody->GetData())
        return bodyDisplay->Rect().ToWorld().Apply(bodyDisplay->Rect().LocalBounds().max).y;
    const float height = spineBody->GetData()->Body().size.y * SkeletonGraphic::UnitScale;
    return spineBody->Rect().ToWorld().Apply({0, height}).y;
}

void Entity::LoadBody(std::string_view body) {
    bodyName = body;
    SetBodyVisible(bodyVisible);
    RefreshAnimation();
}

// Brings the picture in line with the fields as they are now. It can be called after every change,
// because a picture that is already playing goes on undisturbed when nothing differs from shown_.
void Entity::RefreshAnimation() {
    // This changes the stored name itself, while speed and reversibility stay those that were
    // chosen for the run.
    if (isPet && canOnlyWalk && animationName == "run") animationName = "walk";
    // Must come before the comparisons with "left" and "right", and keeps "Down" and "down" from
    // counting as two pictures.
    directionName = Text::LowerAscii(directionName);
    if (usesSpine) return SetBodyVisible(bodyVisible);
    if (!bodyDisplay) return;
    if (bodyName.empty() || animationName.empty() || directionName.empty()) {
        hasFrames_ = false;
        // Forgetting what was shown makes the same body load anew once all three names are there
        // again.
        shown_ = {};
        return bodyDisplay->SetEnabled(false);
    }
    Shown wanted{bodyName, animationName, directionName, animationSpeed, animationReversible, animationStopOnEnd};
    // This also catches a picture that was looked for in vain: hasFrames_ still holds that answer,
    // so the cache isn't asked again.
    if (wanted == shown_) return SetBodyVisible(bodyVisible);
    shown_ = std::move(wanted);

    const Cache::FramesPtr frames = Cache::GetBodyFrames(bodyName, directionName, animationName, true);
    hasFrames_ = frames != nullptr && !frames->empty();
    if (!hasFrames_) return bodyDisplay->SetEnabled(false);
    const bool isMirrored =
        (directionName == "right" && Cache::IsBodyMirroredHorizontallyFromLeft(bodyName, animationName)) ||
        (directionName == "left" && Cache::IsBodyMirroredHorizontallyFromRight(bodyName, animationName));
    bodyDisplay->SetEnabled(bodyVisible);
    bodyDisplay->isGentle = animationName == "idle";
    Rectangle& body = bodyDisplay->Rect();
    // The body may still be mirrored from before, so the sign comes off first: from -1.5, a
    // mirrored body gets -1.5 again and any other gets 1.5.
    const float width = std::abs(body.Scale().x);
    body.SetScale({isMirrored ? -width : width, body.Scale().y});

    AnimatedImage::Options options;
    options.speed = animationSpeed;
    // A speed of 0.07 becomes 0.035, and anything under 0.02 ends at the floor of 0.01. Only the
    // option changes; animationSpeed stays as it is, so the next comparison with shown_ still
    // holds.
    if (Configuration::ShouldOnlyLoadHalfOfTheBodySprites())
        options.speed = std::max(animationSpeed / 2, FastestPicture);
    options.reversible = animationReversible;
    options.stopOnEnd = animationStopOnEnd;
    options.alwaysSetNativeSize = true;
    animatedImage->Execute(frames, options);
    // Only a reversible idle gets a shifted start. With 10 frames, id 3 begins at picture 21 % 10
    // = 1 and id 4 at 28 % 10 = 8. The frames can't be empty here, and abs keeps a negative id
    // from giving a negative index.
    if (animationName != "idle" || !animationReversible) return;
    // Nobody breathes in step with his neighbour.
    animatedImage->frameIndex = std::abs(id) * OtherBreath % static_cast<int32_t>(frames->size());
    animatedImage->RefreshDisplay();
}

// Lays a look over the body. Covers form a stack with at most one of each kind, and the last is
// the one shown; a kind that is laid on again moves to the top as a new look.
void Entity::Cover(Look::Kind kind) {
    // When the body wears something other than the top cover, the look was replaced in the
    // meantime. The old stack is void then, and the present look is the one to come back to.
    if (covers_.empty() || bodyDisplay->GetLook() != covers_.back()) {
        covers_.clear();
        coveredLook_ = bodyDisplay->GetLook();
        if (coveredLook_ == GrassLook()) coveredLook_ = nullptr;  // it may have left the grass by then
    }
    std::erase_if(covers_, [kind](const auto& cover) { return cover->kind == kind; });
    covers_.push_back(std::make_shared<Look>(kind));
    bodyDisplay->SetLook(covers_.back());
}

void Entity::Uncover(Look::Kind kind) {
    // A look that was set in the meantime stays. The stale stack stays too, until the next Cover
    // empties it.
    if (covers_.empty() || bodyDisplay->GetLook() != covers_.back()) return;
    std::erase_if(covers_, [kind](const auto& cover) { return cover->kind == kind; });
    // Taking away a lower cover leaves the top one showing; only when the last is gone does the
    // remembered look return.
    if (!covers_.empty()) return bodyDisplay->SetLook(covers_.back());
    bodyDisplay->SetLook(std::exchange(coveredLook_, nullptr));
    // Cover remembers the grass look as none, so these two ask the tile they stand on now.
    if (id == Player || id == Pet) RefreshGrassGhost();
}

// --- Tall grass, ore and lights

void Entity::EnableGrassGhost() {
    // Grass takes only an empty place, so a cover or a named look wins over it.
    if (bodyDisplay && bodyDisplay->GetLook() == nullptr) AddGhost(*bodyDisplay, GrassLook());
}

void Entity::DisableGrassGhost() {
    if (bodyDisplay && bodyDisplay->GetLook() == GrassLook()) bodyDisplay->SetLook(nullptr);
}

void Entity::RefreshGrassGhost() {
    // Reads x and y, so they must already name the new tile. Calling it again on the same kind of
    // tile changes nothing.
    host->IsTallGrassAt(x, y) ? EnableGrassGhost() : DisableGrassGhost();
}

// A boulder looks down while it is whole, and up when it is mined.
void Entity::RefreshOre() {
    if (!isOre) return;
    const bool isWhole = SaveData::current->mining.IsOreAvailable(SaveData::current->mapID, id);
    eventCollision = isWhole;
    actionsDisabled = !isWhole;
    Face(isWhole ? "down" : "up");
    RefreshAnimation();
}

// Field 1 of the property is the scale, fields 2 and 3 are the offset; where one is missing, 1, 0
// and 0 are used.
void Entity::AddGlow(const VerbLine& property) {
    Object& glow = Object::Create("GLOW", &Owner());
    glow.MoveFirst();
    glow.Rect().SetPosition({property.Float(2).value_or(0), property.Float(3).value_or(0)});
    glow.Rect().SetScale(property.Float(1).value_or(1));
    Image& image = glow.Add<Image>();
    const Cache::FramesPtr frames = Cache::GetGFXFrames("_glow", GlowFolder);
    if (frames == nullptr || frames->empty()) return image.SetEnabled(false);
    AnimatedImage::Options options;
    options.speed = GlowPicture;
    options.alwaysSetNativeSize = true;
    glow.Add<AnimatedImage>().Execute(frames, options);
}

// Replaces whatever look is there, which also voids a stack of covers. Unknown names change
// nothing.
void Entity::ApplyLook(std::string_view name) {
    if (!bodyDisplay) return;
    if (name == "ghost") {
        AddGhost(*bodyDisplay, std::make_shared<Look>(Look::Kind::Ghost));
    } else if (name == "dragonhologram") {
        bodyDisplay->SetLook(std::make_shared<Look>(Look::Kind::Hologram));
        bodyDisplay->SetColor({1, 0.3f, 0.3f, 1});
    } else if (name == "portal-eliza") {
        auto look = std::make_shared<Look>(Look::Kind::Noise);
        look->values[0] = 0.5f;
        bodyDisplay->SetLook(std::move(look));
        Rect().SetScale(0.95f);
    } else if (name == "aura-tenebrae-origin") {
        // The body is known once the page has been chosen.
        Tween::After(*this, 0, [this] {
            Object& effect = Object::Create("effect", &Owner());
            effect.Rect().SetAnchors({0.5f, 0}, {0.5f, 0});
            effect.Rect().SetPivot({0.5f, 0});
            Image& flow = effect.Add<Image>();
            flow.SetSprite(bodyDisplay->GetSprite());
            // The body may have no picture at this moment, and then there is no size to take over.
            if (flow.GetSprite()) flow.UseNativeSize();
            flow.SetLook(MakeFlow());
        });
    }
}

// --- Jointed bodies

void Entity::ClearSpineSkeletonIfPossible() {
    if (usesSpine && spineBody)
        HxUtils::ClearSkeletonMemory(spineBody.Get(), {.clearComponent = true, .clearMeshes = true});
}

// The old skeleton is cleared and destroyed before anything new is tried, so an empty name or
// "null" simply removes it. Each early return leaves spineBody null.
void Entity::SetSpineBody(std::string_view body) {
    ClearSpineSkeletonIfPossible();
    if (spineBody) WholeOf(*spineBody, *bodyDisplay).DetachAndDestroy();
    spineBody = nullptr;
    const std::string_view name = Text::Trim(body);
    if (name.empty() || Text::EqualsIgnoringCase(name, "null") || !bodyDisplay) return;
    const bool isFirstFriend = FirstFriends::Include(name);
    const Unit* unit = isFirstFriend ? FirstFriends::Find(*SaveData::current, name) : nullptr;
    // A first friend gets his skeleton from his unit in the save, so without one no body is built.
    if (isFirstFriend && unit == nullptr) return;
    const LayoutAsset prefab = Cache::GetSpineBodyPrefab(name);
    Object* made = prefab ? prefab.Build(&bodyDisplay->Owner()) : nullptr;
    if (made == nullptr) return;
    const auto graphics = made->Collect<SkeletonGraphic>();
    if (graphics.empty()) return made->DetachAndDestroy();
    spineBody = graphics.front();
    if (unit != nullptr) {
        using Model = AssetDepot::MonsterSkeletonModelType;
        // The prefab only lends its frame here: the unit's own skeleton data goes in first, and
        // then the idle is played on it.
        spineBody->SetData(AssetDepot::RetrieveMonsterSkeleton(unit->name, Model::Original_Front, unit->cosmic, true));
        spineBody->Play("idle", true);
    }
    LightSpineBody();
    // The entity may have been hidden before this body was built.
    made->SetActive(bodyVisible);
    bodyDisplay->SetEnabled(false);
}

void Entity::LightSpineBody() {
    // Takes the tint of the flat body but not its alpha, since Fade handles transparency through
    // the Group.
    if (spineBody) spineBody->SetShade(bodyDisplay->GetColor().WithAlpha(1));
}

void Entity::PerformSpineAnimation(std::string_view name, bool loops) {
    if (usesSpine && spineBody) spineBody->Play(name, loops);
}

void Entity::PerformSpineAnimationSequence(std::string_view first, std::string_view second, bool secondLoops) {
    if (!usesSpine || !spineBody) return;
    // The first one doesn't loop, so that it comes to an end and the queued one gets its turn.
    spineBody->Play(first, false);
    spineBody->Queue(second, secondLoops);
}

void Entity::SetSpineFlipX(bool flip) {
    if (spineBody) spineBody->SetFlip(flip, false);
}

void Entity::ShowSpineShadow(bool isOnGround, double seconds) {
    // The search starts at the root of the jointed body, and a body without a "shadow" is passed
    // over. An object of that name must carry an Image.
    const Object* shadow = spineBody ? WholeOf(*spineBody, *bodyDisplay).Find("shadow") : nullptr;
    if (shadow != nullptr) Tween::Fade(*shadow->Get<Image>(), isOnGround ? 1.0f : 0, seconds);
}
