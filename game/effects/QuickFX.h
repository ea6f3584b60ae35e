#pragma once

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Image.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"

// A visual effect: a strike, a status, a creature that enters battle, a power on the map. Its script places animated
// pictures, moves them, and plays sounds, all on time lines that run by themselves.
//
//     if (const Ref<QuickFX> effect = QuickFX::Play("fx_bite", *layer, x, y)) effect->onPlayer = true;
//
// The script starts after the code that asked for it has returned. An effect never tells that it is over, and changes
// nothing of the game. Whoever starts it may destroy its object at any time: nothing of it is shown or heard from then
// on. One that has nothing left to show goes by itself.
class QuickFX : public Component {
  public:
    // (x, y) counts from the middle of the parent's lower edge; a scale below 0 mirrors the whole effect. None for an
    // unknown name, which leaves an empty object.
    static Ref<QuickFX> Play(std::string_view name, Object& parent, float x, float y, float scaleX = 1,
                             float scaleY = 1, bool registerGFXProtectionService = false);
    // Makes an object show the effect of that name; none, and nothing done, when there is no such effect. The
    // object stays when the effect is over.
    static Ref<QuickFX> Connector(std::string_view name, Object& object, bool registerGFXProtectionService);

    // Whether it is shown on the player's creature. To be set by whoever starts it.
    bool onPlayer = false;

    // Ends everything that is still to come.
    void KillTweens();

    // ---- For scripts
    // A picture that appears at some time after the effect's start.
    struct Layer {
        std::string name;  // the folder of its frames, in any case
        float when = 0;
        float x = 0, y = 0;  // from the effect's place, y up
        float scaleX = 1, scaleY = 1;
        float speed = 0.04f;  // seconds a frame
        float pivotX = 0.5f, pivotY = 0.5f;
        float angle = 0;     // turns the picture itself, in degrees
        float lifetime = 0;  // above 0: keeps its last frame, and goes three seconds after that time
        float opacity = 1;
        std::array<float, 3> tint{1, 1, 1};
        bool reverseAnimation = false;
        bool flipX = false, flipY = false;
        bool loop = false;
    };
    // Called when the picture appears, to say how it moves. What it asks for counts from that moment.
    using AnimationSequence = std::function<void()>;
    void Spawn(Layer layer, AnimationSequence sequence = nullptr);
    void Sound(float when, std::string fileName, bool skillSFX = true);

    // Motions of the picture that has just appeared. Distances and turns are added to where it is, scales and opacities
    // are reached.
    void MoveX(float when, float pixels, float duration);
    void MoveY(float when, float pixels, float duration);
    void ScaleX(float when, float scale, float duration);
    void ScaleY(float when, float scale, float duration);
    void Scale(float when, float scale, float duration);
    void Rotate(float when, float degrees, float duration);
    void RotateTo(float when, float degrees, float duration);  // by the shortest way
    void Fade(float when, float opacity, float duration);
    void Jump(float when, float x, float y, float power, int numberOfJumps, float duration);
    void Shake(float when, float strength, float duration);
    void Shake(float when, float strength, int vibrato, float duration);
    void Shake(float when, float strength, int vibrato, float randomness, float duration);
    void Kill(float when);  // hides it

    // ---- Live effects by the folders whose frames they use, for the store of these frames
    static void DisableTrackedInstances(std::string_view path);
    static void DisableAllTrackedInstances();
    static void ClearAllTrackedInstances();

    void Started() override;

  protected:
    virtual void Execute() = 0;

  private:
    using Tracked = std::vector<Ref<QuickFX>>;
    void Track(const std::string& path);
    static void Disable(Tracked& effects);

    void Show(const Layer& layer, const std::string& path, const AnimationSequence& sequence);
    Object& MakePicture(const Layer& layer, Vec2 size);
    void Move(float when, Tween tween);
    bool HasNothingLeft() const;

    static std::map<std::string, Tracked, std::less<>> trackedEffects;

    std::optional<Sequence> tweenSequence_;
    // Of the picture that appeared last.
    std::optional<Sequence> currentSequence_;
    Ref<Object> currentTransform_;
    Ref<Image> currentImage_;
    bool useGFXProtectionService_ = false;
    bool ownsObject_ = false;
};
