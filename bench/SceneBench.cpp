/*
 * Times the scene's objects without any game content: moving them, updating their components, and
 * making and destroying them. The benchmarks share one global world and leave it empty for the
 * next.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/Object.h"
#include "engine/scene/World.h"

namespace {

// Has no Update of its own, so the gap to Counting shows what the calls of an overridden Update
// cost.
class Silent : public Component {};

class Counting : public Component {
  public:
    int count = 0;
    void Update() override { ++count; }
};

// A tree of the shape of a full screen: rows of small parts in a few containers.
std::vector<Object*> MakeTree(int count) {
    std::vector<Object*> leaves;
    Object& root = Object::Create("root");
    Object* row = nullptr;
    for (int i = 0; i < count; i++) {
        // True for the first part too, so `row` is set before it is used. 5000 parts make 250
        // rows.
        if (i % 20 == 0) row = &Object::Create("row", &root);
        leaves.push_back(&Object::Create("part", row));
    }
    return leaves;
}

void MoveAndPlaceObjects(benchmark::State& state) {
    const std::vector<Object*> leaves = MakeTree(5000);
    float x = 0;
    for (auto _ : state) {
        // A new value each time, so no move repeats the position that is already set.
        x += 1;
        for (Object* leaf : leaves) leaf->Rect().SetPosition({x, x});
        for (Object* leaf : leaves) benchmark::DoNotOptimize(leaf->Rect().WorldPosition());
    }
    state.SetItemsProcessed(state.iterations() * 5000);
    World::Clear();
}
BENCHMARK(MoveAndPlaceObjects);

template <class T>
void UpdateComponents(benchmark::State& state) {
    for (Object* leaf : MakeTree(5000)) leaf->Add<T>();
    // Starts the components before the loop, so that their start is not in the time.
    World::StartNew();
    for (auto _ : state) {
        World::Update();
        World::StartNew();
        World::RemoveDestroyed();
    }
    World::Clear();
}
BENCHMARK(UpdateComponents<Silent>);
BENCHMARK(UpdateComponents<Counting>);

void CreateAndDestroyObjects(benchmark::State& state) {
    for (auto _ : state) {
        for (Object* leaf : MakeTree(1000)) leaf->Add<Counting>();
        World::StartNew();
        // The tree is the sole root, as each iteration begins with an empty world. Destroy marks
        // it and RemoveDestroyed below clears it away, ready for the next tree.
        World::Roots()[0]->Destroy();
        World::RemoveDestroyed();
    }
    state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK(CreateAndDestroyObjects);

}  // namespace
