/*
 * Parses a lenient kind of JSON, looks values up and writes them again. Lookups that find nothing
 * give an absent value that can be asked further, so callers need no checks in between. Malformed
 * text gives an absent root and one logged error with the place. Further tests cover the lifetime
 * of parsed values, large objects, randomly damaged texts and the exact form of written text.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"

namespace {

constexpr std::string_view Sample = R"(// The shop of the harbour
{
    "name": "Se\u00e1n's \"Nets\"\n",  /* with
                                          a break */
    "price": 12.50,
    "big": 3000000000, "text": "7.9", "yes": true, "True": "True", "none": null,
    "list": [1, [2, 3], {"a": "first", "b": 2, "a": "second"},],
}
)";

}  // namespace

TEST(JsonTest, ReadsWhatIsThere) {
    const Json root = Json::Parse(Sample, "shop.json");
    EXPECT_EQ(root["name"].Text(), "Seán's \"Nets\"\n");
    // A number keeps the text it was written with, including the last zero.
    EXPECT_EQ(root["price"].Text(), "12.50");
    EXPECT_EQ(root["price"].Int(), 12);
    EXPECT_EQ(root["price"].Float(), 12.5f);
    // 3000000000 is above the range of int32_t and is clamped; Double() on the next line keeps it
    // whole.
    EXPECT_EQ(root["big"].Int(), 2147483647);
    EXPECT_EQ(root["big"].Double(), 3e9);
    EXPECT_EQ(root["text"].Int(), 7);
    EXPECT_EQ(root["yes"].Text(), "true");
    EXPECT_TRUE(root["yes"].Bool() && root["True"].Bool() && root["price"].Bool());
    EXPECT_TRUE(root.Has("none"));
    // A null is there for Has, yet the default is used for it.
    EXPECT_EQ(root["none"].Int(5), 5);
    EXPECT_EQ(root["list"].Size(), 3u);
    EXPECT_EQ(root["list"][1][1].Int(), 3);
    // Of two members with the same name, the first is found.
    EXPECT_EQ(root["list"][2]["a"].Text(), "first");
    EXPECT_EQ(root.KeyAt(1), "price");
    EXPECT_EQ(root["price"].Line(), 5);
    EXPECT_EQ(root["list"][2]["b"].Line(), 7);
}

TEST(JsonTest, ReadsOnWhereNothingIs) {
    const Json root = Json::Parse(Sample, "shop.json");
    // Each step of the chain asks an absent value and gets another one.
    const Json absent = root["no"]["such"][4]["thing"];
    EXPECT_FALSE(absent);
    EXPECT_EQ(absent.Text(), "");
    EXPECT_EQ(absent.String("default"), "default");
    EXPECT_EQ(absent.Int(3), 3);
    EXPECT_FALSE(absent.Bool());
    EXPECT_TRUE(absent.Empty());
    // An absent value has no elements, so a single round of either loop is a failure.
    for (const Json& element : absent) FAIL() << element.Text();
    for (const auto& [key, value] : absent.Members()) FAIL() << key << value.Text();
    // Values of another kind; a default stands for an absent value only.
    EXPECT_EQ(root["name"].Int(3), 0);
    EXPECT_EQ(root["list"].Text(), "");
    EXPECT_EQ(root["name"][0].Text(), "");
    EXPECT_FALSE(root["list"]["a"]);
    // A negative index and one just past the three elements both give an absent value.
    EXPECT_FALSE(root["list"][-1]);
    EXPECT_FALSE(root["list"][3]);
}

TEST(JsonTest, KeepsTheOrderOfTheFileAndOutlivesIt) {
    Json kept;
    {
        std::string text = R"({"zebra": [1, 2], "ape": {"x": 1, "y": "z"}})";
        kept = Json::Parse(text, "zoo")["ape"];
        std::string keys;
        // Members() is called on a temporary Json, which before C++23 is gone when the first round
        // begins. What it returns has to keep the data alive by itself.
        for (const auto& [key, value] : Json::Parse(text, "zoo").Members()) keys += std::string(key) + value.Write();
        EXPECT_EQ(keys, R"(zebra[1,2]ape{"x":1,"y":"z"})");
        // Overwrites the source, so a kept value that still pointed into it would show question
        // marks.
        std::ranges::fill(text, '?');
    }
    std::string values;
    for (const Json& value : kept) values += value.Text();
    EXPECT_EQ(values, "1z");
}

TEST(JsonTest, FindsNamesInLargeObjects) {
    std::string text = "{";
    // Gives 2000 members, half of them named "twice". A search by name finds the first of these,
    // 0, while position 1999 is the last, 999.
    for (int i = 0; i < 1000; ++i) text += fmt::format("\"key-{}\": {}, \"twice\": {},", i, i, i);
    const Json root = Json::Parse(text + "}", "large");
    ASSERT_EQ(root.Size(), 2000u);
    for (int i = 0; i < 1000; ++i) ASSERT_EQ(root[fmt::format("key-{}", i)].Int(-1), i);
    EXPECT_EQ(root["twice"].Int(-1), 0);
    EXPECT_FALSE(root.Has("key-1000"));
    EXPECT_EQ(root[1999].Int(), 999);
}

TEST(JsonTest, MalformedTextGivesNothingAndOneLineWithThePlace) {
    // Columns count characters, not bytes: in the first case two spaces, the three characters of
    // "ö" with its quotes and a space come first, so the 2 is in column 7. For "[1, 2" the place
    // is just past the end, column 6.
    const std::pair<std::string, const char*> cases[] = {
        {"{\n  \"ä\": 1,\n  \"ö\" 2\n}", "line 3, column 7"},
        {"", "line 1, column 1"},
        {"[1, 2", "line 1, column 6"},
        {"{} {}", "line 1, column 4"},
        {"[\n01]", "line 2, column 2"},
        {"[\"a\nb\"]", "line 1, column 4"},
        {"[nul]", "line 1"},
        {"[1] /* open", "line 1"},
        {std::string(100000, '['), "Nested too deeply"},
        {std::string("[1\0, 2]", 7), "line 1"},
    };
    for (const auto& [text, place] : cases) {
        LogCapture log;
        EXPECT_FALSE(Json::Parse(text, "bad.json")) << text.substr(0, 20);
        // A failure is logged once, not again on each level that it passes.
        ASSERT_EQ(log.Lines().size(), 1u);
        EXPECT_EQ(log.Count(Log::Level::Error), 1);
        EXPECT_TRUE(log.Contains("bad.json") && log.Contains(place)) << log.Lines()[0].text;
    }
    // A byte order mark at the start is skipped.
    EXPECT_TRUE(Json::Parse("\xef\xbb\xbf[]", "marked").IsArray());
}

TEST(JsonTest, DamagedTextsDoNoHarm) {
    const LogCapture log;
    // A fixed seed repeats the same damage in each run, so a failure can be looked into.
    Random random(1);
    for (int i = 0; i < 5000; ++i) {
        std::string text(Sample);
        for (int changes = random.Int(1, 6); changes > 0; --changes) {
            // The upper limit is excluded, so at is a valid index. The text can't run empty
            // either: at most five changes take up to 19 bytes each from more than 200.
            const size_t at = random.Int(0, static_cast<int32_t>(text.size()));
            switch (random.Int(0, 4)) {
                case 0:
                    text[at] = static_cast<char>(random.Int(0, 256));
                    break;
                case 1:
                    // The ten characters that steer the parser are the likeliest to lead it
                    // astray.
                    text.insert(at, 1, "{}[]\",:\\/*"[random.Int(0, 10)]);
                    break;
                case 2:
                    text.erase(at, random.Int(1, 20));
                    break;
                default:
                    text += text.substr(at, 50);
                    break;
            }
        }
        const Json root = Json::Parse(text, "damaged");
        // Whatever was understood must survive writing and reading with its kind unchanged; a text
        // that gave nothing takes the same way.
        ASSERT_EQ(Json::Parse(root.Write(), "written again").GetKind(), root.GetKind());
    }
}

TEST(JsonTest, WritesCompactAndReadable) {
    const auto write = [](JsonWriter writer) {
        // The value mixes a control character, a line break, a backslash, a letter of two bytes
        // and a byte that is not valid UTF-8. The last is written as U+FFFD.
        writer.BeginObject().Key("a\"b").Value("\x01\n\\é\xff").Key("list").BeginArray();
        writer.Value(1).Value(0.1f).Value(true).Value(Json()).BeginObject().EndObject().EndArray();
        // A parsed value is written with its number text kept, so 1.50 does not become 1.5.
        writer.Key("empty").BeginArray().EndArray().Key("raw").Value(Json::Parse("[1.50]", "")).EndObject();
        return writer.Text();
    };
    EXPECT_EQ(write(JsonWriter()),
              "{\"a\\\"b\":\"\\u0001\\n\\\\é\ufffd\",\"list\":[1,0.1,true,null,{}],\"empty\":[],\"raw\":[1.50]}");
    // With true, each element gets its own line, indented by two spaces per level, while empty
    // lists and objects stay closed up.
    EXPECT_EQ(write(JsonWriter(true)),
              "{\n  \"a\\\"b\": \"\\u0001\\n\\\\é\ufffd\",\n  \"list\": [\n    1,\n    0.1,\n    true,\n    null,\n"
              "    {}\n  ],\n  \"empty\": [],\n  \"raw\": [\n    1.50\n  ]\n}");
}
