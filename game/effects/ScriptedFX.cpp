/*
 * Plays an effect described by data. Execute walks the script once and books each layer and each
 * sound with QuickFX; the steps of a layer are applied only when its picture appears, through the
 * callback given to Spawn. Both script and onPlayer must be set before the effect starts, since
 * Execute picks heights and mirroring by them.
 */
#include "game/effects/ScriptedFX.h"

void ScriptedFX::Execute() {
    for (const EffectScript::Layer& layer : script->layers) {
        AnimationSequence motions;
        // A layer without steps passes an empty function, so Show opens no time line for it.
        if (!layer.steps.empty()) {
            // The layer is held by reference and read when the picture appears, so the script has
            // to stay in place as long as the effect runs.
            motions = [this, &layer] {
                for (const EffectScript::Step& step : layer.steps) Apply(step);
            };
        }
        Spawn({.name = layer.name,
               .when = layer.when,
               .x = layer.x,
               .y = onPlayer ? layer.yOnPlayer : layer.yOnEnemy,
               .scaleX = layer.scale.x,
               .scaleY = layer.scale.y,
               .speed = layer.speed,
               .pivotY = layer.pivotY,
               .angle = layer.angle,
               .lifetime = layer.lifetime,
               .opacity = layer.opacity,
               .tint = layer.tint,
               .reverseAnimation = layer.reverse,
               .flipX = EffectScript::Holds(layer.flipX, onPlayer),
               .flipY = EffectScript::Holds(layer.flipY, onPlayer),
               .loop = layer.loop},
              std::move(motions));
    }
    for (const EffectScript::Cue& cue : script->sounds) Sound(cue.when, cue.sound, !cue.isCommon);
}

void ScriptedFX::Apply(const EffectScript::Step& step) {
    using Motion = EffectScript::Motion;
    // Binds by position: the order of these names must follow the members of Step.
    const auto& [motion, when, values, count, duration] = step;
    switch (motion) {
        case Motion::MoveX:
            return MoveX(when, values[0], duration);
        case Motion::MoveY:
            return MoveY(when, values[0], duration);
        case Motion::ScaleX:
            return ScaleX(when, values[0], duration);
        case Motion::ScaleY:
            return ScaleY(when, values[0], duration);
        case Motion::Scale:
            return Scale(when, values[0], duration);
        case Motion::Rotate:
            return Rotate(when, values[0], duration);
        case Motion::Fade:
            return Fade(when, values[0], duration);
        case Motion::Jump:
            return Jump(when, values[0], values[1], values[2], static_cast<int>(values[3]), duration);
        case Motion::Shake:
            // The count tells which values were written. Two values, 8 and 20, mean strength 8 and
            // vibrato 20, which Shake then lowers to 10.
            if (count == 1) return Shake(when, values[0], duration);
            if (count == 2) return Shake(when, values[0], static_cast<int>(values[1]), duration);
            return Shake(when, values[0], static_cast<int>(values[1]), values[2], duration);
    }
}
