#include <gtest/gtest.h>

#include "engine/core/Text.h"
#include "engine/text/LineBreaks.h"

namespace {

// The text with a mark wherever a line may end, and another where it may only if need be.
std::string Marked(std::string_view text) {
    const RichText read = RichText::Read(text);
    const LineBreaks breaks = LineBreaks::Find(read);
    std::u32string marked;
    for (int i = 0; i < static_cast<int>(read.Letters().size()); ++i) {
        if (i > 0 && breaks.Before(i) == LineBreaks::Kind::Yes) marked += U'|';
        if (i > 0 && breaks.Before(i) == LineBreaks::Kind::IfNeeded) marked += U'~';
        marked += read.Letters()[static_cast<size_t>(i)];
    }
    return Text::ToUtf8(marked);
}

}  // namespace

TEST(LineBreaksTest, EachScriptHasItsHabits) {
    const std::pair<const char*, const char*> cases[] = {
        {"It costs 1,200 coins.", "It |costs |1,200 |coins."},
        {"¿Qué tal, señor?", "¿Qué |tal, |señor?"},
        {"A well-known NAME-CALLING", "A |well-|known |NAME-~CALLING"},
        // No small kana, marks or closing brackets at the beginning of a line, no opening ones at its end.
        {"「ちょっと待って！」", "「ちょっ|と|待っ|て！」"},
        {"カードー。", "カー|ドー。"},
        {"ランタンが きえた！", "ラ~ン~タ~ン~が |き~え~た！"},
        // A number that belongs to a name, and one that counts
        {"コア 10を 1こ", "コ~ア ~10~を |1~こ"},
        {"HPを 2つ。", "HP~を |2~つ。"},
        {"30％を もらう", "30％~を |も~ら~う"},
        {"「は」と いう", "「は」~と |い~う"},
        {"你好，世界。", "你|好，|世|界。"},
        {"한국어 띄어쓰기, HP를 확인!", "한국어 |띄어쓰기, |HP를 |확인!"},
        {"ไปโรงเรียน", "ไป|โรงเรียน"},
        {"火🔥と", "火|🔥|と"},
    };
    for (const auto& [text, marked] : cases) EXPECT_EQ(Marked(text), marked);
}

TEST(LineBreaksTest, TogetherUnlessThereIsNoOtherWay) {
    EXPECT_EQ(Marked("C'est ça<nobr> mon ami !</nobr> Oui"), "C'est |ça |mon ~ami ! |Oui");
}
