/*
 * Measures the animation of several skeletons per frame, and the making of one from its text.
 * Serpent writes the description of a skeleton as text and has SkeletonData read it, so no asset
 * files are needed. The first benchmark shares one SkeletonData among six poses, each of which
 * keeps its own state.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/SkeletonPose.h"

namespace {

// A chain of bones with a picture each, all of which turn and stretch.
std::shared_ptr<SkeletonData> Serpent(int bones) {
    std::string joints, slots, lines;
    for (int i = 0; i < bones; ++i) {
        // Bone 0 has no parent and each other bone hangs on the one before: b2 names b1, and b1
        // names b0. So a turn near the root moves all that follow.
        const std::string parent = i == 0 ? "" : fmt::format("\"parent\": \"b{}\", ", i - 1);
        // The last entry ends in a comma too, so the reader has to accept one before a closing
        // bracket.
        joints += fmt::format("\"b{}\": {{{}\"at\": [20, 5]}},", i, parent);
        slots += fmt::format("{{\"bone\": \"b{}\", \"picture\": \"p{}\"}},", i, i);
        lines += fmt::format(
            "\"b{}\": {{\"turn\": [[0, 0], [0.7, 9], [1.5, 0]], \"scale\": [[0, 1], [1, 1.1], [1.5, 1]]}},", i);
    }
    const std::string text = fmt::format("{{\"bones\": {{{}}}, \"slots\": [{}], \"animations\": {{\"idle\": {{{}}}}}}}",
                                         joints, slots, lines);
    return SkeletonData::Create(Blob::Of(text), "serpent", [](std::string_view) { return std::make_shared<Sprite>(); });
}

void MoveSixBodiesOfThirtyBones(benchmark::State& state) {
    const auto data = Serpent(30);
    std::vector<SkeletonPose> poses(6);
    for (SkeletonPose& pose : poses) {
        pose.Reset(data->Body());
        pose.Play(data->Body(), 0, {0, true});
    }
    for (auto _ : state) {
        for (SkeletonPose& pose : poses) {
            pose.Advance(data->Body(), 0.016f);
            benchmark::DoNotOptimize(pose.Bones(data->Body()).data());
        }
    }
}
BENCHMARK(MoveSixBodiesOfThirtyBones)->Unit(benchmark::kMicrosecond);

void ReadABody(benchmark::State& state) {
    // Putting the text together is part of the measured time, not only the reading.
    for (auto _ : state) benchmark::DoNotOptimize(Serpent(30));
}
BENCHMARK(ReadABody)->Unit(benchmark::kMicrosecond);

}  // namespace
