/*
 * Times frames of a canvas crowded with small sprites: standing still, with one layer coming and
 * going, and with all of them moving. Crowd opens the window, starts the renderer, fills the
 * canvas and draws once, so the loops begin with a scene that has been shown before; its
 * destructor clears the world. Two of the benchmarks also report how many allocations a round
 * makes.
 */
#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/app/FrameLoop.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Window.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/DrawOrder.h"
#include "engine/scene/Image.h"
#include "engine/scene/Renderer.h"
#include "engine/scene/World.h"

namespace {

SpritePtr MakeSprite(int number) {
    // The low three bytes grow by 5, 3 and 1 with each number. The highest number, 39, gives 195,
    // 117 and 39, so none spills into its neighbour, and the top byte stays 0xff.
    Bitmap bitmap{32, 32, std::vector<uint32_t>(32 * 32, 0xff000000u | static_cast<uint32_t>(number) * 0x050301u)};
    return Sprite::Of(Texture::Create(std::move(bitmap), "bench"));
}

// Asks for memory in each round.
void Report(benchmark::State& state, int64_t before) {
    state.counters["new"] =
        benchmark::Counter(static_cast<double>(Allocations::Count() - before), benchmark::Counter::kAvgIterations);
}

// A canvas with many small pictures from one atlas.
class Crowd {
  public:
    explicit Crowd(int count) {
        Screen::RequestSize(1920, 1080);
        Window::Open("bench");
        Renderer::Start();
        Object& canvas = Object::Create("canvas");
        canvas.Add<Canvas>();
        std::vector<SpritePtr> sprites;
        for (int i = 0; i < 40; i++) sprites.push_back(MakeSprite(i));
        for (int i = 0; i < count; i++) {
            // The remainders scatter them over x -900 to 899 and y -500 to 499, within the 1920 by
            // 1080 screen: number 50 lands at -850, 150.
            Object& object = Object::Create("sprite", &canvas);
            object.Rect().SetPosition(
                {static_cast<float>(i * 37 % 1800 - 900), static_cast<float>(i * 53 % 1000 - 500)});
            object.Rect().SetSize({32, 32});
            object.Add<Image>().SetSprite(sprites[i % 40]);
            objects.push_back(&object);
        }
        FrameLoop::RunFrame(0.02);
        Renderer::DrawFrame();
    }
    ~Crowd() { World::Clear(); }
    std::vector<Object*> objects;
};

void StillFrame(benchmark::State& state) {
    Crowd crowd(2000);
    // Read after the crowd is built, whose own allocations would otherwise count.
    const int64_t before = Allocations::Count();
    for (auto _ : state) {
        FrameLoop::RunFrame(0.02);
        Renderer::DrawFrame();
    }
    Report(state, before);
}
BENCHMARK(StillFrame)->Unit(benchmark::kMillisecond);

// An effect that makes and destroys its layers, on a full canvas.
void OneComesAndGoes(benchmark::State& state) {
    Crowd crowd(2000);
    Object* last = nullptr;
    for (auto _ : state) {
        // The layer of the round before goes as the new one comes, so the canvas stays equally
        // full.
        if (last != nullptr) last->Destroy();
        last = &Object::Create("layer", crowd.objects[0]->Parent());
        last->Add<Image>();
        World::StartNew();
        World::RemoveDestroyed();
        DrawOrder::Refresh();
    }
}
BENCHMARK(OneComesAndGoes)->Unit(benchmark::kMillisecond);

// Only our own part: moving them, and making the draw calls' triangles.
void MovingSprites(benchmark::State& state) {
    Crowd crowd(5000);
    float x = 0;
    for (auto _ : state) {
        x = x > 20 ? 0 : x + 1;
        for (size_t i = 0; i < crowd.objects.size(); i++)
            crowd.objects[i]->Rect().SetPosition({static_cast<float>(i * 37 % 1800) - 900 + x, x});
        DrawOrder::Refresh();
    }
    // Drawn once, untimed, to have a count of draw calls to report.
    Renderer::DrawFrame();
    state.counters["draw calls"] = Renderer::LastFrame().drawCalls;
}
BENCHMARK(MovingSprites)->Unit(benchmark::kMillisecond);

void MovingSpritesDrawn(benchmark::State& state) {
    Crowd crowd(5000);
    float x = 0;
    const int64_t before = Allocations::Count();
    for (auto _ : state) {
        x = x > 20 ? 0 : x + 1;
        // x runs from 0 to 21 and begins again: eleven steps left and eleven right in 22 rounds,
        // so the sprites don't drift away.
        for (Object* object : crowd.objects) object->Rect().SetX(object->Rect().Position().x + (x > 10 ? 1.0f : -1.0f));
        Renderer::DrawFrame();
    }
    Report(state, before);
}
BENCHMARK(MovingSpritesDrawn)->Unit(benchmark::kMillisecond);

}  // namespace
