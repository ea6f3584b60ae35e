/*
 * Checks how fonts are opened, how they stand in for each other and how they bear damaged files.
 * Text goes from RichText through TextShaper, which chooses a face for each run, and the tests
 * read the face's id or the glyph numbers to see which font was used. The font files are read from
 * fixed places on the machine, so the fonts must be installed there.
 */
#include <gtest/gtest.h>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/ScratchFolder.h"
#include "engine/text/FontAsset.h"
#include "engine/text/FontFiles.h"
#include "engine/text/GlyphDrawer.h"
#include "engine/text/TextShaper.h"

namespace {

const char* const ThaiFile = "/usr/share/fonts/truetype/noto/NotoSansThai-Regular.ttf";
const char* const LatinFile = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf";

// Takes the first run alone, so the text must give at least one.
uint32_t FaceOf(const ShapedText& text) {
    return text.runs.front().face->Id();
}

}  // namespace

TEST(FontAssetTest, BuiltInFontShowsEveryLanguage) {
    const auto& font = FontAsset::BuiltIn();
    ASSERT_NE(font, nullptr);
    for (const char* text : {"Aé¿ñ", "Жё", "あ漢カ", "한글", "ก่", "你們", "★♥→"}) {
        const ShapedText shaped = TextShaper::Shape(RichText::Read(text), *font);
        // Glyph 0 is what a font shows for a letter it lacks.
        for (const ShapedText::Glyph& glyph : shaped.glyphs) EXPECT_NE(glyph.number, 0u) << text;
    }
}

TEST(FontAssetTest, FallbacksAreAskedInOrder) {
    const auto font = FontAsset::Create(Files::Map(LatinFile), "latin");
    const auto thai = FontAsset::Create(Files::Map(ThaiFile), "thai");
    const auto otherThai = FontAsset::Create(Files::Map(ThaiFile), "other");
    ASSERT_TRUE(font && thai && otherThai);
    EXPECT_TRUE(font->HasLetter('A'));
    EXPECT_FALSE(font->HasLetter(U'ก'));

    const RichText text = RichText::Read("กา");
    const auto faceOf = [&](const FontAsset& asset) { return FaceOf(TextShaper::Shape(text, asset)); };
    // Taken before a fallback is added, to be compared again once both are removed.
    const uint32_t builtIn = faceOf(*font);
    const int before = FontAsset::ChangeNumber();
    font->AddFallback(thai);
    EXPECT_GT(FontAsset::ChangeNumber(), before);
    EXPECT_EQ(faceOf(*font), faceOf(*thai));
    // Place 0 puts this font ahead of the one already added.
    font->InsertFallback(0, otherThai);
    EXPECT_EQ(faceOf(*font), faceOf(*otherThai));
    // Both come from one file but have faces of their own. Without that, the order of the
    // fallbacks couldn't be told.
    EXPECT_NE(faceOf(*thai), faceOf(*otherThai));

    // A ring of fonts would never be let go.
    thai->AddFallback(font);
    thai->AddFallback(thai);
    EXPECT_TRUE(thai->Fallbacks().empty());

    font->RemoveFallback(otherThai);
    font->RemoveFallback(thai);
    EXPECT_EQ(faceOf(*font), builtIn);
}

// A program's own file counts before one of the machine, and holds one font of a collection alone.
TEST(FontAssetTest, ProgramsBringTheirOwnFonts) {
    const ScratchFolder folder;
    std::filesystem::create_directories(folder.Path() / "fonts");
    // The name is in small letters here but asked for in mixed case below, so case must not
    // matter.
    std::filesystem::copy_file(LatinFile, folder.Path() / "fonts/notosansmono-regular.ttf");
    // The leading 2 is the font's number in the collection. Asking for Many.ttc with number 2
    // finds this file, while asking without a number finds nothing and logs it.
    std::filesystem::copy_file(ThaiFile, folder.Path() / "fonts/2-many.ttc");
    FontFiles::Bring([archive = Archive::Open(folder.Path())] { return archive; });
    const auto own = FontAsset::Installed("NotoSansMono-Regular.ttf", "own");
    const auto second = FontAsset::Installed("Many.ttc", "second", 0, {}, 2);
    ASSERT_TRUE(own && second);
    EXPECT_TRUE(own->HasLetter(U'Ж'));
    EXPECT_TRUE(second->HasLetter(U'ก'));
    {
        LogCapture log;
        EXPECT_EQ(FontAsset::Installed("Many.ttc", "first"), nullptr);
        EXPECT_TRUE(log.Contains("Many.ttc"));
    }
    // Takes the archive back before the scratch folder goes.
    FontFiles::Bring({});
}

TEST(FontAssetTest, DamagedFilesGiveOneLineAndNoCrash) {
    LogCapture log;
    EXPECT_EQ(FontAsset::Create(Blob(), "missing"), nullptr);
    EXPECT_EQ(FontAsset::Create(Blob::Of("no font at all"), "text"), nullptr);
    EXPECT_EQ(log.Count(Log::Level::Error), 2);
    EXPECT_TRUE(log.Contains("missing"));

    const auto whole = Files::Read(ThaiFile);
    ASSERT_TRUE(whole);
    const RichText text = RichText::Read("ที่นี่ กำ AV");
    // A fixed seed gives the same damage in each run, so a crash can be repeated.
    Random random(7);
    int opened = 0;
    for (int round = 0; round < 2000; ++round) {
        std::string bytes = *whole;
        // Each fourth round also cuts the file short, possibly to nothing, which is why the loop
        // below checks for empty bytes before it divides by their number.
        if (round % 4 == 0) bytes.resize(static_cast<size_t>(random.Int(0, static_cast<int>(bytes.size()))));
        // Half of the damage goes to the tables' directory and heads, where it does most.
        const int reach = round % 2 == 0 ? 2000 : static_cast<int>(bytes.size());
        for (int i = 0; i < 12 && !bytes.empty(); ++i)
            bytes[static_cast<size_t>(random.Int(0, reach)) % bytes.size()] = static_cast<char>(random.Int(0, 256));
        const auto font = FontAsset::Create(Blob::Of(std::move(bytes)), "damaged");
        // Refusing a damaged file is a good answer; only those that still open are shaped and
        // drawn.
        if (font == nullptr) continue;
        ++opened;
        const ShapedText shaped = TextShaper::Shape(text, *font);
        for (const ShapedText::Glyph& glyph : shaped.glyphs)
            GlyphDrawer::Draw(*shaped.runs.front().face, glyph.number, {.size = 30, .boldness = 1, .stroke = 2});
    }
    // More than 200 of the 2000 files have to open, or shaping and drawing would hardly be tried.
    EXPECT_GT(opened, 200);
}
