/*
 * Carries out draw calls and keeps the programs they need, each compiled when first wanted. Begin
 * sets the light for the batches that follow; Draw then chooses blending, page and program for
 * each batch, sets the program's values and draws. All state sits in one static object, which Stop
 * empties while the context still exists, so that later draws compile anew.
 */
#include "engine/graphics/Brush.h"

#include <GLES3/gl3.h>

#include <array>
#include <utility>

#include "engine/core/Time.h"
#include "engine/graphics/Blending.h"
#include "engine/graphics/Grain.h"
#include "engine/graphics/LookKind.h"
#include "engine/graphics/Pages.h"

namespace {

struct BrushState {
    std::array<Program, static_cast<size_t>(Look::Kind::Count)> programs;
    // What is drawn without a look is nearly everything, so it does no more than it must.
    Program colors;
    Program whitePictures;
    Color light;
    uint32_t grain = 0;
    Brush::Work work;
};
BrushState brushState;

const Program& ProgramOf(const Look* look) {
    const Look::Kind kind = look != nullptr ? look->kind : Look::Kind::Plain;
    // A reference into the array, so that the program compiled below stays there for the next
    // batch of this kind.
    Program& program = brushState.programs[static_cast<size_t>(kind)];
    if (program) return program;
    program = Program::ForGraphics((look != nullptr ? LookKind::Tools : std::string()) + LookKind::Of(kind).body);
    if (look != nullptr && brushState.grain == 0) brushState.grain = Grain::MakeTexture(1);
    return program;
}

// What hides everything needn't look at what is there.
Blending::Kind BlendingOf(const Brush::Batch& batch) {
    const Look* look = batch.look;
    // Only a batch without a look can replace; one with a look blends even if it is marked opaque.
    if (look == nullptr) return batch.isOpaque ? Blending::Kind::Replace : Blending::Kind::Cover;
    if (look->kind != Look::Kind::Blend) return look->additive ? Blending::Kind::Add : Blending::Kind::Cover;
    // The first value of a Blend look picks the mode, with its fraction cut off: 2.7 counts as 2,
    // and what isn't 1, 2 or 3 adds.
    switch (static_cast<int>(look->values[0])) {
        case 1:
            return Blending::Kind::Multiply;
        case 2:
            return Blending::Kind::Screen;
        case 3:
            return Blending::Kind::Subtract;
        default:
            return Blending::Kind::Add;
    }
}

const Program& WhitePictures() {
    Program& program = brushState.whitePictures;
    if (!program) program = Program::ForGraphics("vec4 Shade() { return texture(page, uv); }\n");
    return program;
}

const Program& ProgramFor(const Brush::Batch& batch, const Color& light) {
    if (batch.look != nullptr && batch.look->kind != Look::Kind::Plain) return ProgramOf(batch.look);
    if (batch.page == 0) return Brush::ColorProgram();
    // The shortest shader ignores tint and light, so it serves only where neither would change the
    // page.
    return batch.isWhite && light == Color() ? WhitePictures() : ProgramOf(batch.look);
}

}  // namespace

void Brush::Begin(const Color& light) {
    brushState.light = light;
}

void Brush::Draw(const Batch& batch, const Transform& place) {
    const Blending::Kind blending = BlendingOf(batch);
    // What multiplies finds the light there already.
    const Color light = blending == Blending::Kind::Multiply ? Color() : brushState.light;
    // A plain colour has no page of its own, so a shared one is bound instead. Without a texture
    // the batch is left out and not counted.
    const uint32_t page = Pages::Texture(batch.page != 0 ? batch.page : Pages::AnyShared());
    if (page == 0) return;
    const Program& program = ProgramFor(batch, light);
    // The program has to be in use before its values are set, as they go to the current one.
    program.Use();
    program.SetPlace(place);
    if (batch.look != nullptr) {
        // It has to be the same for all parts of a frame, and for those that follow until the next step.
        const double now = static_cast<double>(Time::GentleStep()) / Time::GentleRate;
        program.SetLook(*batch.look, LookKind::SecondsFor(*batch.look, now));
    }
    Blending::Use(blending);
    program.Set("light", light.r, light.g, light.b, 1);
    glBindTexture(GL_TEXTURE_2D, page);
    // The offset is in bytes: a first index of 6 becomes 24. The caller must have bound the
    // corners and indices, since nothing here does.
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(batch.first * sizeof(uint32_t)));
    ++brushState.work.calls;
    brushState.work.triangles += static_cast<int>(batch.count / 3);
}

const Program& Brush::ColorProgram() {
    if (!brushState.colors) brushState.colors = Program::ForGraphics("vec4 Shade() { return tint; }\n");
    return brushState.colors;
}

void Brush::Stop() {
    for (Program& program : brushState.programs) program.Delete();
    brushState.colors.Delete();
    brushState.whitePictures.Delete();
    if (brushState.grain != 0) glDeleteTextures(1, &brushState.grain);
    // Also forgets the light, the grain texture's number and the counted work, so no deleted name
    // is used again.
    brushState = {};
}

Brush::Work Brush::TakeWork() {
    // Hands out the counts and sets them to zero in one step, so each call is reported once.
    return std::exchange(brushState.work, {});
}
