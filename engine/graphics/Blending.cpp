#include "engine/graphics/Blending.h"

#include <GLES3/gl3.h>

#include <optional>
#include <utility>

namespace {

// The card keeps how to blend also while it only replaces, as it does for most pieces of a map.
struct BlendingState {
    std::optional<bool> isOn;
    std::optional<Blending::Kind> kind;
};
BlendingState blendingState;

// Only what covers makes the target less see-through.
void Apply(Blending::Kind kind) {
    glBlendEquationSeparate(kind == Blending::Kind::Subtract ? GL_FUNC_REVERSE_SUBTRACT : GL_FUNC_ADD, GL_FUNC_ADD);
    switch (kind) {
        case Blending::Kind::Replace:
        case Blending::Kind::Cover:
            return glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        case Blending::Kind::Multiply:
            return glBlendFuncSeparate(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
        case Blending::Kind::Screen:
            return glBlendFuncSeparate(GL_ONE, GL_ONE_MINUS_SRC_COLOR, GL_ZERO, GL_ONE);
        case Blending::Kind::Add:
        case Blending::Kind::Subtract:
            return glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
    }
}

}  // namespace

void Blending::Use(Kind kind) {
    const bool isOn = kind != Kind::Replace;
    if (std::exchange(blendingState.isOn, isOn) != isOn) (isOn ? glEnable : glDisable)(GL_BLEND);
    if (isOn && std::exchange(blendingState.kind, kind) != kind) Apply(kind);
}

void Blending::Start() {
    blendingState = {};
}
