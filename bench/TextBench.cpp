/*
 * Measures the stages of text separately: shaping with arranging, arranging alone, and drawing
 * single glyphs. The long text mixes scripts and tags, while the short label shows what a layout
 * costs however little it holds. Where a benchmark creates its TextLayout, inside or outside the
 * loop, decides whether shaping is counted.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Text.h"
#include "engine/text/GlyphDrawer.h"
#include "engine/text/TextLayout.h"

namespace {

// 10,000 letters of all the game's scripts, with tags.
std::string MixedText() {
    const std::string languages =
        "Welcome to <color=#ffdd33>Sundermoor</color>! The quick brown fox jumps over the lazy dog.\n"
        "El veloz murciélago hindú comía feliz cardillo y kiwi. <b>¿Qué tal, señor?</b>\n"
        "Съешь же ещё этих мягких французских булок, да выпей чаю.\n"
        "こんにちは、<size=80%>世界</size>。今日は、いい天気ですね。ルモランを捕まえよう！\n"
        "모든 국민은 법률이 정하는 바에 의하여 교육을 받을 권리를 가진다.\n"
        "เป็นมนุษย์สุดประเสริฐเลิศคุณค่า กว่าบรรดาฝูงสัตว์เดรัจฉาน\n"
        "你好，世界！我们一起去抓住所有的怪物吧。天地玄黄，宇宙洪荒。\n";
    // Whole copies are added until the count is reached, so the text may run over by up to one
    // copy. Letters are counted after RichText has read the text, not as bytes, of which most of
    // these scripts need several for each letter.
    std::string text;
    while (RichText::Read(text).Letters().size() < 10000) text += languages;
    return text;
}

TextBox Box() {
    TextBox box;
    // The height is far larger than the width, so that it is the width that breaks the lines.
    box.size = {800, 100000};
    return box;
}

void ShapeTenThousandLetters(benchmark::State& state) {
    const std::string text = MixedText();
    for (auto _ : state) {
        TextLayout layout(text, true, FontAsset::BuiltIn());
        layout.Arrange(Box());
        benchmark::DoNotOptimize(layout.Glyphs().size());
    }
}
BENCHMARK(ShapeTenThousandLetters)->Unit(benchmark::kMillisecond);

void WrapTenThousandLettersAnew(benchmark::State& state) {
    TextLayout layout(MixedText(), true, FontAsset::BuiltIn());
    TextBox box = Box();
    for (auto _ : state) {
        // The width goes from 800 to 600 and back, so no round asks for the same box as the one
        // before and could reuse its lines.
        box.size.x = box.size.x == 800 ? 600 : 800;
        layout.Arrange(box);
    }
}
BENCHMARK(WrapTenThousandLettersAnew)->Unit(benchmark::kMicrosecond);

void ShapeOneShortLabel(benchmark::State& state) {
    for (auto _ : state) {
        TextLayout layout("Lv 14", true, FontAsset::BuiltIn());
        layout.Arrange(Box());
        benchmark::DoNotOptimize(layout.Glyphs().size());
    }
}
BENCHMARK(ShapeOneShortLabel)->Unit(benchmark::kMicrosecond);

// One letter; the argument is the stroke in pixels.
void DrawGlyph(benchmark::State& state) {
    const ShapedText shaped = TextShaper::Shape(RichText::Read("世界今天気話"), *FontAsset::BuiltIn());
    size_t i = 0;
    for (auto _ : state) {
        const GlyphDrawer::Shape shape{.size = 36, .stroke = static_cast<float>(state.range(0))};
        // Goes round the glyphs, so that the figure is an average over several shapes. With six
        // glyphs the order is 1, 2, 3, 4, 5, 0.
        i = (i + 1) % shaped.glyphs.size();
        // Every glyph number is looked up in the face of the first run, so the sample has to be a
        // text that one face can shape alone.
        benchmark::DoNotOptimize(GlyphDrawer::Draw(*shaped.runs[0].face, shaped.glyphs[i].number, shape));
    }
}
BENCHMARK(DrawGlyph)->Arg(0)->Arg(3)->Unit(benchmark::kMicrosecond);

}  // namespace
