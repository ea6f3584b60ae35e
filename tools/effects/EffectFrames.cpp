/*
 * Turns a recipe and a frame number into pixels. Draw makes a fresh paper and a clock, then goes
 * through the layers in their order, so later ones lie on top. LayerPainter works out which copies
 * of a layer are alive, scatters them with random values and hands each to a field, a pen shape or
 * a vector picture, in that order of search. The random values come from seeds that don't depend
 * on the frame, which keeps a copy on its own path from frame to frame.
 */
#include "tools/effects/EffectFrames.h"

#include <cmath>

#include "engine/core/Vec2.h"
#include "tools/effects/EffectPaper.h"
#include "tools/effects/EffectProps.h"
#include "tools/effects/EffectShapes.h"

namespace {

// Also for negative values: -0.25 gives 0.75.
float Fraction(float value) {
    return value - std::floor(value);
}

// The tone that a layer is filled with, and its neighbours.
EffectShapes::Inks InksOf(const EffectMark& mark) {
    // Tone clamps its index, so at either end of the palette a neighbour is the tone itself.
    const int tone = static_cast<int>(std::lround(mark.At("tone", EffectRecipe::Main)));
    return {mark.Tone(tone).WithAlpha(mark.alpha), mark.Tone(tone + 1).WithAlpha(mark.alpha),
            mark.Tone(tone - 1).WithAlpha(mark.alpha)};
}

// Draws one layer of one frame: its shape once, or many times around a place.
class LayerPainter {
  public:
    LayerPainter(EffectPaper& paper, const EffectRecipe& recipe, const EffectRecipe::Layer& layer,
                 const std::filesystem::path& props)
        : paper_(paper), recipe_(recipe), layer_(layer), props_(props) {}

    void Draw(float clock, int frame) {
        // The span of the picture in which the layer lives. From 0.2 to 0.6, a clock of 0.4 gives
        // a life of 0.5. The least length avoids a division by 0.
        const float from = layer_.At("from", 0, 0), to = layer_.At("to", 0, 1);
        const float life = (clock - from) / std::max(to - from, 0.001f);
        const bool flows = layer_.Has("flow");  // its copies come one after another without end
        if (!flows && (life < 0 || life >= 1)) return;

        const int count = static_cast<int>(layer_.At("count", life, 1));
        const float delay = layer_.At("delay", 0, 0);
        for (int i = 0; i < count; i++) {
            // One seed per copy, the same in all frames. Layers with the same seed setting scatter
            // alike, and beyond 1000 copies the seeds run into those of the next setting.
            const int seed = static_cast<int>(layer_.At("seed", 0, 1)) * 1000 + i;
            Random random(seed);
            for (int skipped = 0; skipped < 3; skipped++) random.Next();
            const float place = (static_cast<float>(i) + 0.5f) / static_cast<float>(count);
            const float turn = delay * (layer_.Has("mixed") ? random.Float(0, 1) : place);
            // A flow is rounded to whole lives per picture, so clock 1 meets clock 0 again; the
            // random part spreads the copies over their lives. Otherwise delay staggers the
            // starts. With 2 copies and delay 0.5, they start at 0.125 and 0.375 of the layer's
            // life and each lasts half of it. Delay must stay below 1.
            const float time = flows ? Fraction(clock * std::round(layer_.At("flow", 0, 1)) + random.Float(0, 1))
                                     : (life - turn) / (1 - delay);
            if (time >= 0 && time < 1) DrawCopy(time, clock, place, seed, frame, random);
        }
    }

  private:
    // The random draws here run in a fixed order. A draw added, removed or moved changes all later
    // ones, and with them the look of existing recipes.
    void DrawCopy(float time, float clock, float share, int seed, int frame, Random& random) {
        const auto at = [&](std::string_view name, float otherwise) { return layer_.At(name, time, otherwise); };
        const float vary = at("vary", 0);
        const float jitter = at("jitter", 0);
        // Copies stand all around the place, or in a fan towards one side; `orbit` leads them on.
        const float fan = at("fan", 360);
        // With a fan of 360, four copies stand at -135, -45, 45 and 135 degrees; with a fan of 90,
        // two stand at -22.5 and 22.5. Jitter is a share of the whole fan.
        const float angle =
            at("around", 0) + fan * (share - 0.5f + (random.Float(0, 1) - 0.5f) * jitter) + at("orbit", 0);
        const float ring = at("ring", 0) * (1 - random.Float(0, at("loose", 0)));
        const Vec2 out{std::cos(angle * Pi / 180), std::sin(angle * Pi / 180) * at("flat", 1)};
        const Vec2 strewn{(random.Float(0, 1) - 0.5f) * at("strewx", 0), (random.Float(0, 1) - 0.5f) * at("strewy", 0)};
        const float swing = std::sin((time * at("swings", 1) + random.Float(0, 1)) * 2 * Pi) * at("swing", 0);

        // What is tossed up falls back, each piece from a height of its own.
        const float toss = at("toss", 0) * (4 * time * (1 - time) - 0.25f * time) * random.Float(0.35f, 1);

        EffectMark mark{recipe_, layer_, time, clock, seed, {}, 0, 0, 0};
        mark.place = Vec2{at("x", 0) + swing, at("y", 0) + toss} + out * ring + strewn;
        mark.size = std::max(0.0f, at("size", 100)) * (1 - random.Float(0, vary));
        mark.turn = at("turn", 0) + (layer_.Has("out") ? angle : 0) + random.Float(0, 1) * at("tumble", 0);
        mark.alpha = std::clamp(at("alpha", 1), 0.0f, 1.0f);
        // Place, size and turn are already drawn, so a new seed changes only the inside of the
        // shape. With flicker 2, frames 0 and 1 share a seed, and 2 and 3 get the next.
        if (layer_.Has("flicker")) mark.seed += 100 * static_cast<int>(static_cast<float>(frame) / at("flicker", 1));
        if (mark.size <= 0.5f || mark.alpha <= 0.004f) return;
        if (const auto field = EffectFields::Find(layer_.shape)) return field(paper_, mark);
        DrawShape(mark);
    }

    void DrawShape(const EffectMark& mark) {
        cairo_t* pen = paper_.Pen();
        cairo_save(pen);
        cairo_translate(pen, mark.place.x, mark.place.y);
        cairo_rotate(pen, mark.turn * Pi / 180);
        cairo_scale(pen, mark.size * mark.At("wide", 1), mark.size * mark.At("tall", 1));
        // cairo_save doesn't keep the path aside, so what is left of an earlier one must be
        // dropped by hand.
        cairo_new_path(pen);
        if (const auto shape = EffectShapes::Find(layer_.shape)) {
            Random random(mark.seed);
            shape(pen, InksOf(mark), mark, random);
        } else {
            EffectProps::Draw(pen, props_ / (layer_.shape + ".svg"), recipe_.palette, mark.alpha);
        }
        cairo_restore(pen);
    }

    EffectPaper& paper_;
    const EffectRecipe& recipe_;
    const EffectRecipe::Layer& layer_;
    const std::filesystem::path& props_;
};

}  // namespace

EffectFrames::Picture EffectFrames::Draw(const EffectRecipe& recipe, int frame) const {
    EffectPaper paper(recipe.width, recipe.height, recipe.fineness);
    // In a cycle the last frame stops one step short of 1, which would repeat the first. Otherwise
    // the clock is taken in the middle of each frame: with 10 frames it runs from 0.05 to 0.95.
    const float clock = (static_cast<float>(frame) + (recipe.cycles ? 0 : 0.5f)) / static_cast<float>(recipe.frames);
    for (const EffectRecipe::Layer& layer : recipe.layers) {
        LayerPainter(paper, recipe, layer, props_).Draw(clock, frame);
    }
    return {paper.Width(), paper.Height(), paper.Take()};
}

// Searches the same three places as the drawing does, and must change along with it. A name is
// listed once for each layer that uses it.
std::vector<std::string> EffectFrames::FindUnknown(const EffectRecipe& recipe) const {
    std::vector<std::string> unknown;
    for (const EffectRecipe::Layer& layer : recipe.layers) {
        if (EffectFields::Find(layer.shape) || EffectShapes::Find(layer.shape)) continue;
        if (!std::filesystem::exists(props_ / (layer.shape + ".svg"))) unknown.push_back(layer.shape);
    }
    return unknown;
}
