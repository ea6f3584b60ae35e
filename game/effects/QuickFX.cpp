/*
 * Runs an effect on two levels of time lines. Started opens the main one and calls Execute, whose
 * Spawn calls only book pictures on it. When a picture's time comes, Show builds it, opens a
 * second time line for it and calls its sequence, which fills that line through MoveX, Fade and
 * the others. These act on whichever picture appeared last, so they belong inside a sequence.
 * Meanwhile each effect is listed under its frame folders, and a look once a second removes it
 * when nothing is left.
 */
#include "game/effects/QuickFX.h"

#include "engine/core/Text.h"
#include "engine/graphics/Look.h"
#include "engine/interface/AnimatedImage.h"
#include "engine/scene/Canvas.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/effects/EffectRegistry.h"
#include "game/effects/ServiceProtectedGFX.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/SFX.h"

namespace {

constexpr Vec2 BottomCenter{0.5f, 0};
constexpr Vec2 Center{0.5f, 0.5f};
constexpr float SecondsOfProtection = 5;
constexpr float SecondsAfterLifetime = 3;
constexpr double SecondsBetweenLooks = 1;
constexpr double SecondsToVanish = 0.12;
constexpr float OutOfSight = 900;

// What is tinted nearly black would look like a hole in the scene.
std::shared_ptr<Look> LookOf(const std::array<float, 3>& tint) {
    // All three parts must be at or below this: (0.1, 0.1, 0.1) becomes a shadow, (0.1, 0.1, 0.2)
    // keeps its tint.
    constexpr float NearlyBlack = 0.15f;
    if (std::ranges::any_of(tint, [](float part) { return part > NearlyBlack; })) return nullptr;
    static const auto shadow = std::make_shared<Look>(Look::Kind::Shadow);
    return shadow;
}

// The last frame of a picture that plays once may show it in full strength.
void VanishAtEnd(Object& picture, double seconds) {
    Sequence(picture)
        .Wait(std::max(seconds - SecondsToVanish, 0.0))
        .Append(Tween::Fade(picture.Add<Group>(), 0, SecondsToVanish));
}

}  // namespace

// Keys are lower-case paths such as "gfx/rock". An effect is listed once under each folder it
// uses, and each of these entries adds one to trackedComponentsCount.
std::map<std::string, QuickFX::Tracked, std::less<>> QuickFX::trackedEffects;

Ref<QuickFX> QuickFX::Play(std::string_view name, Object& parent, float x, float y, float scaleX, float scaleY,
                           bool registerGFXProtectionService) {
    Object& holder = Object::Create(fmt::format("<fx-{}>", name), &parent);
    Rectangle& place = holder.Rect();
    place.SetAnchors(BottomCenter, BottomCenter);
    place.SetPivot(BottomCenter);
    place.SetPosition({x, y});
    place.SetScale(Vec2{scaleX, scaleY});
    const Ref<QuickFX> effect = Connector(name, holder, registerGFXProtectionService);
    // Setting this after the effect was added is early enough, because it is first read by the
    // look that Started sets up.
    if (effect) effect->ownsObject_ = true;
    return effect;
}

Ref<QuickFX> QuickFX::Connector(std::string_view name, Object& object, bool registerGFXProtectionService) {
    QuickFX* effect = EffectRegistry::AddTo(object, name);
    if (effect != nullptr) effect->useGFXProtectionService_ = registerGFXProtectionService;
    return effect;
}

void QuickFX::Started() {
    tweenSequence_.emplace(*this).SetId(TweenId(*this));
    Execute();
    // Nobody else takes away what events on the map leave behind.
    Tween::After(*this, SecondsBetweenLooks, [this] {
        // An object made by Play goes as a whole; one given to Connector loses only this
        // component.
        if (HasNothingLeft()) ownsObject_ ? Owner().Destroy() : Destroy();
    }).SetLoops(-1);
}

// The main line and the line of each picture carry this id, so one call reaches pictures still to
// come and also motions of earlier pictures that currentSequence_ no longer holds.
void QuickFX::KillTweens() {
    Tween::Kill(TweenId(*this));
}

// Running time lines are asked first, since a picture may be due later or an invisible one may yet
// fade in. After that, an inactive object or one without a visible image counts as finished. A
// looping picture thus keeps its effect alive until it is faded out.
bool QuickFX::HasNothingLeft() const {
    if (Tween::IsRunning(TweenId(*this))) return false;
    if (!Owner().IsActive()) return true;
    return std::ranges::none_of(Owner().Collect<Image>(), [](const Image* image) { return image->GetColor().a > 0; });
}

// ---- Pictures

void QuickFX::Spawn(Layer layer, AnimationSequence sequence) {
    // Lowered before the path is built, so that tracking, cache and protection all use one key
    // whatever the script's spelling.
    layer.name = Text::LowerAscii(layer.name);
    std::string path = "gfx/" + layer.name;
    Track(path);
    const double when = layer.when;
    tweenSequence_->CallAt(when, [this, layer = std::move(layer), path = std::move(path),
                                  sequence = std::move(sequence)] { Show(layer, path, sequence); });
}

void QuickFX::Show(const Layer& layer, const std::string& path, const AnimationSequence& sequence) {
    const Cache::FramesPtr frames = Cache::GetGFXFrames(layer.name, path);
    // Without frames there is no size and no picture, so the sequence is not called either, nor
    // are the sounds in it.
    if (frames->empty()) return;
    if (useGFXProtectionService_) ServiceProtectedGFX::RegisterGFX(path, SecondsOfProtection);

    Object& picture = MakePicture(layer, frames->front()->Size());
    AnimatedImage& animation = picture.Add<AnimatedImage>();
    if (Configuration::ShouldResizeQuickFXParentContainerBasedOnChildAnimationFirstFrame())
        animation.rtToApplyFrameSizeDeltaOnFirstFrame = currentTransform_;
    animation.Execute(frames, {.speed = layer.speed,
                               .destroyObjectOnEnd = layer.lifetime == 0 && !layer.loop,
                               .alwaysSetNativeSize = true,
                               .stopOnEnd = !layer.loop,
                               .startReversing = layer.reverseAnimation});
    // Ten frames at 0.04 seconds last 0.4: the picture waits 0.28 and fades during the final 0.12.
    // A shorter animation than that starts fading at once.
    if (layer.lifetime == 0 && !layer.loop) VanishAtEnd(picture, static_cast<double>(frames->size()) * layer.speed);
    // With a lifetime of 2.5 the outer rectangle is destroyed 5.5 seconds after the picture
    // appeared.
    if (layer.lifetime > 0) Tween::DestroyAfter(*currentTransform_, layer.lifetime + SecondsAfterLifetime);

    // Emptied even when no sequence follows, so that a later motion cannot land on the line of the
    // previous picture.
    currentSequence_.reset();
    if (!sequence) return;
    currentSequence_.emplace(*this).SetId(TweenId(*this));
    sequence();
    // As far in as this frame is late, so that long frames change nothing.
    currentSequence_->BeginAt(Tween::Overshoot());
}

// What moves, grows and turns is an outer rectangle; the picture in it is mirrored and turned about its own middle.
Object& QuickFX::MakePicture(const Layer& layer, Vec2 size) {
    Object& outer = Object::Create("fx-" + layer.name, &Owner());
    outer.Rect().SetAnchors(BottomCenter, BottomCenter);
    outer.Rect().SetPivot({layer.pivotX, layer.pivotY});
    outer.Rect().SetPosition({layer.x, layer.y});
    outer.Rect().SetScale(Vec2{layer.scaleX, layer.scaleY});
    outer.Rect().SetSize(size);

    Object& inner = Object::Create("<container>", &outer);
    inner.Rect().SetAnchors(Center, Center);
    inner.Rect().SetPosition({0, 0});
    inner.Rect().SetSize(size);
    // Mirroring sits on the inner object, so the scale motions of the outer one cannot undo it.
    inner.Rect().SetScale(Vec2{layer.flipX ? -1.0f : 1.0f, layer.flipY ? -1.0f : 1.0f});
    inner.Rect().SetRotation(layer.angle);
    Image& image = inner.Add<Image>();
    image.SetColor({layer.tint[0], layer.tint[1], layer.tint[2], layer.opacity});
    image.SetLook(LookOf(layer.tint));
    // Both must be set before Show calls the sequence, whose motions take their target from here.
    currentTransform_ = &outer;
    currentImage_ = &image;
    return inner;
}

// ---- Motions and sounds

void QuickFX::Move(float when, Tween tween) {
    // Needs an open line, so the motions test currentSequence_ before they build a tween and do
    // nothing outside a sequence.
    currentSequence_->Insert(when, tween);
}

void QuickFX::MoveX(float when, float pixels, float duration) {
    if (currentSequence_) Move(when, Tween::MoveBy(*currentTransform_, {pixels, 0}, duration).SetEase(Ease::Linear));
}

void QuickFX::MoveY(float when, float pixels, float duration) {
    if (!currentSequence_) return;
    Move(when, Tween::MoveBy(*currentTransform_, {0, pixels}, duration).SetEase(Ease::Linear));
    // High windows would show where it stops.
    if (std::abs(pixels) >= OutOfSight) Fade(when + duration, 0, 0);
}

void QuickFX::ScaleX(float when, float scale, float duration) {
    if (currentSequence_) Move(when, Tween::ScaleX(*currentTransform_, scale, duration).SetEase(Ease::Linear));
}

void QuickFX::ScaleY(float when, float scale, float duration) {
    if (currentSequence_) Move(when, Tween::ScaleY(*currentTransform_, scale, duration).SetEase(Ease::Linear));
}

void QuickFX::Scale(float when, float scale, float duration) {
    if (currentSequence_) Move(when, Tween::Scale(*currentTransform_, scale, duration).SetEase(Ease::Linear));
}

void QuickFX::Rotate(float when, float degrees, float duration) {
    if (currentSequence_) Move(when, Tween::RotateBy(*currentTransform_, degrees, duration).SetEase(Ease::Linear));
}

void QuickFX::RotateTo(float when, float degrees, float duration) {
    if (currentSequence_) Move(when, Tween::Rotate(*currentTransform_, degrees, duration).SetEase(Ease::Linear));
}

void QuickFX::Fade(float when, float opacity, float duration) {
    if (currentSequence_) Move(when, Tween::Fade(*currentImage_, opacity, duration));
}

void QuickFX::Jump(float when, float x, float y, float power, int numberOfJumps, float duration) {
    if (currentSequence_) Move(when, Tween::JumpBy(*currentTransform_, {x, y}, power, numberOfJumps, duration));
}

void QuickFX::Shake(float when, float strength, float duration) {
    Shake(when, strength, 10, 90, duration);
}

void QuickFX::Shake(float when, float strength, int vibrato, float duration) {
    Shake(when, strength, vibrato, 90, duration);
}

void QuickFX::Shake(float when, float strength, int vibrato, float randomness, float duration) {
    if (!currentSequence_) return;
    constexpr int Fastest = 10;  // a bright picture that hops more often than this flickers
    // A vibrato of 25 is lowered to 10; smaller values stay as they are.
    const ShakeOptions options{strength, static_cast<float>(std::min(vibrato, Fastest)), randomness};
    Move(when, Tween::Shake(*currentTransform_, duration, options).SetSnapping());
}

// The picture still exists afterwards, but with no opacity it no longer counts in HasNothingLeft.
void QuickFX::Kill(float when) {
    Fade(when, 0, 0);
}

void QuickFX::Sound(float when, std::string fileName, bool skillSFX) {
    // Within a sequence the time counts from the picture's appearance. Called from Execute, before
    // any picture is there, it counts from the start of the effect.
    Sequence& line = currentSequence_ ? *currentSequence_ : *tweenSequence_;
    line.CallAt(when, [fileName = std::move(fileName), skillSFX] { SFX::Play(fileName, !skillSFX, false); });
}

// ---- Live effects by their folders

void QuickFX::Track(const std::string& path) {
    Tracked& effects = trackedEffects[path];
    // An effect asks for all its pictures in one go, so it is among the newest.
    if (std::find(effects.rbegin(), effects.rend(), this) != effects.rend()) return;
    effects.emplace_back(this);
    Configuration::trackedComponentsCount++;
}

// References to effects that are gone test as empty and are passed over, yet their entries were
// counted in Track, so the full size of the list is taken off.
void QuickFX::Disable(Tracked& effects) {
    for (const Ref<QuickFX> effect : effects) {
        if (effect) effect->Owner().SetActive(false);
    }
    Configuration::trackedComponentsCount =
        std::max(0, Configuration::trackedComponentsCount - static_cast<int32_t>(effects.size()));
    effects.clear();
}

void QuickFX::DisableTrackedInstances(std::string_view path) {
    const auto found = trackedEffects.find(path);
    if (found != trackedEffects.end()) Disable(found->second);
}

void QuickFX::DisableAllTrackedInstances() {
    for (auto& [path, effects] : trackedEffects) Disable(effects);
    trackedEffects.clear();
}

// Only forgets the effects; unlike the two functions above, it leaves those still on screen
// active.
void QuickFX::ClearAllTrackedInstances() {
    trackedEffects.clear();
    Configuration::trackedComponentsCount = 0;
}
