/*
 * Reads a small body from text and checks the poses that its animations give. SkeletonData holds
 * the fixed description, while a SkeletonPose holds the tracks and slots of one user and is handed
 * the matching body with each call. The tests start animations with Play or Queue, move time with
 * Advance, then read bone transforms and slot colours or pictures. The last tests feed in faulty,
 * randomly damaged and documented texts.
 */
#include <gtest/gtest.h>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/SkeletonPose.h"
#include "tests/Guides.h"

namespace {

// Bones, slots and animations are read back by their order here: bone 0 is the hip and 1 the head,
// slot 3 holds the eyes. Changing the order or the numbers changes the results expected below.
const char* const WalkerData = R"({
    // Twice as high as wide.
    "bones": {
        "hip": { "at": [0, 100] },
        "head": { "parent": "hip", "at": [0, 50], "turn": 90, "scale": 2 },
        "tail": { "parent": "hip", "at": [-20, 0], "scale": [1, -1] },
    },
    "pictures": { "hat": { "sprite": "cone", "at": [0, 10] } },
    "slots": [
        { "bone": "tail", "picture": "tail" },
        { "bone": "hip", "picture": "body", "color": "#ff000080" },
        { "name": "hat", "bone": "head" },
        { "name": "eyes", "bone": "head", "picture": "eyes" },
    ],
    "skins": {
        "festive": { "hat": "hat", "eyes": "stars" },
        "asleep": { "eyes": "" },
    },
    "animations": {
        "idle": { "hip": { "move": [[0, 0, 0], [1, 10, 0, "linear"], [2, 0, 0, "linear"]] } },
        "hit": { "hip": { "turn": [[0, 0], [0.5, 90, "hold"]], "scale": [[0, 1], [0.5, 2, 3, "linear"]] },
                 "eyes": { "color": [[0, "#ffffff"], [0.5, "#ffffff00", "linear"]] } },
        "still": { "seconds": 0.25, "tail": { "turn": [[0, 10]] } },
    },
})";

// Each picture found is 40 by 20 pixels, and its sprite keeps the name asked for, so a test can
// tell from the sprite which picture a slot shows.
std::shared_ptr<SkeletonData> Make(std::string text) {
    return SkeletonData::Create(Blob::Of(std::move(text)), "walker", [](std::string_view name) -> SpritePtr {
        if (name == "missing") return nullptr;
        auto sprite = std::make_shared<Sprite>();
        sprite->name = name;
        sprite->pixels = {{0, 0}, {40, 20}};
        return sprite;
    });
}

// What plays on one body, in steps of whole frames.
struct Stage {
    // The body is kept by reference and belongs to the data, so the data must outlive the stage.
    // Reset fits the pose to this body before anything plays.
    explicit Stage(const SkeletonData& data) : body(data.Body()) { pose.Reset(body); }
    void Play(const char* name, bool loops, int track = 0) {
        pose.Play(body, track, {SkeletonBody::Find(body.animations, name), loops});
    }
    void Queue(const char* name, bool loops) {
        pose.Queue(body, 0, {SkeletonBody::Find(body.animations, name), loops});
    }
    // Needs something playing on track 0: an idle track answers -1, which is no index.
    std::string Playing() const { return body.animations[static_cast<size_t>(pose.Playing(0))].name; }
    Vec2 Hip() { return pose.Bones(body)[0].Apply({}); }

    const SkeletonBody& body;
    SkeletonPose pose;
};

}  // namespace

TEST(SkeletonTest, BonesCarryEachOther) {
    const auto data = Make(WalkerData);
    ASSERT_NE(data, nullptr);
    EXPECT_EQ(data->AnimationNames(), (std::vector<std::string>{"idle", "hit", "still"}));
    EXPECT_FLOAT_EQ(data->AnimationSeconds("idle"), 2);
    EXPECT_FLOAT_EQ(data->AnimationSeconds("still"), 0.25f);
    EXPECT_EQ(data->AnimationSeconds("fly"), 0);
    // From the tail's left end to the body's right one, from the hip's lower edge to the turned eyes' upper end.
    EXPECT_NEAR(data->Size().x, 60, 0.01f);
    // The width runs from -40, the tail's left end, to 20. The height runs from 90 to 190: the
    // eyes sit at 150 and, turned and doubled, are 80 high. The hat slot has no picture yet and
    // adds nothing.
    EXPECT_NEAR(data->Size().y, 100, 0.01f);

    Stage stage(*data);
    // The head is at (0, 150). Its scale makes 20 of the 10, and its quarter turn points them
    // upwards, hence (0, 170).
    const Vec2 above = stage.pose.Bones(stage.body)[1].Apply({10, 0});
    EXPECT_NEAR(above.x, 0, 0.01f);
    EXPECT_NEAR(above.y, 170, 0.01f);
}

TEST(SkeletonTest, TimeLinesMoveBonesAndColours) {
    const auto data = Make(WalkerData);
    Stage stage(*data);
    stage.Play("idle", true);
    EXPECT_TRUE(stage.pose.Advance(stage.body, 0.25f));
    EXPECT_NEAR(stage.Hip().x, 2.5f, 0.001f);
    // 2.25 seconds in a loop of 2 is the same moment as 0.25, so the hip is back at 2.5.
    stage.pose.Advance(stage.body, 2);  // round and round
    EXPECT_NEAR(stage.Hip().x, 2.5f, 0.001f);

    Stage hit(*data);
    hit.Play("hit", false);
    hit.pose.Advance(hit.body, 0.25f);
    // Halfway to the key at 0.5 the scale is (1.5, 2), between 1 and (2, 3). The turn's key is
    // "hold", so it keeps 0 until its time comes and then jumps to 90.
    const Transform half = hit.pose.Bones(hit.body)[0];
    EXPECT_NEAR(half.a, 1.5f, 0.001f);
    EXPECT_NEAR(half.b, 0, 0.001f);  // not turned before its time
    EXPECT_NEAR(half.d, 2, 0.001f);
    EXPECT_NEAR(hit.pose.Slots()[3].color.a, 0.5f, 0.01f);
    // The step that reaches the end still reports a change. Once the animation rests in its last
    // pose, Advance returns false, which lets a caller skip work.
    EXPECT_TRUE(hit.pose.Advance(hit.body, 10));
    EXPECT_NEAR(hit.pose.Bones(hit.body)[0].c, 2, 0.001f);
    EXPECT_FALSE(hit.pose.Advance(hit.body, 10));  // stays in its last pose
}

TEST(SkeletonTest, AnimationsFollowEachOtherWithoutAJump) {
    const auto data = Make(WalkerData);
    Stage stage(*data);
    stage.Play("idle", true);
    stage.pose.Advance(stage.body, 1);
    stage.Play("still", false);
    stage.Queue("idle", true);
    // A new animation starts from the pose that was showing and blends over a tenth of a second.
    // "still" doesn't move the hip, so it slides from 10 through 5 to its resting 0.
    EXPECT_NEAR(stage.Hip().x, 10, 0.01f);
    stage.pose.Advance(stage.body, 0.05f);
    EXPECT_NEAR(stage.Hip().x, 5, 0.01f);
    stage.pose.Advance(stage.body, 0.05f);
    EXPECT_NEAR(stage.Hip().x, 0, 0.01f);
    EXPECT_EQ(stage.Playing(), "still");
    // The rest of a long frame belongs to the next one.
    stage.pose.Advance(stage.body, 0.65f);
    // "still" had 0.15 of its 0.25 seconds left, so 0.5 of the 0.65 go to "idle", which puts the
    // hip at 5. It is read after Settle, so that no blend with the earlier pose blurs the number.
    EXPECT_EQ(stage.Playing(), "idle");
    stage.pose.Settle();
    EXPECT_NEAR(stage.Hip().x, 5, 0.01f);

    // What one animation hides doesn't shine through the next.
    stage.Play("hit", false);
    stage.pose.Advance(stage.body, 1);
    stage.Play("idle", true);
    stage.pose.Advance(stage.body, 0.01f);
    // Called for its effect on the pose; the transforms are dropped and the slots read afterwards.
    stage.pose.Bones(stage.body);
    // "hit" ended with the eyes at alpha 0. The colour is back in full after 0.01 seconds, far
    // less than the blend of the bones takes.
    EXPECT_EQ(stage.pose.Slots()[3].color.a, 1);
    stage.pose.Advance(stage.body, 0.49f);

    // One that repeats ends its round first.
    stage.Queue("still", false);
    // "idle" stands at 0.5, so this brings it to 1.9 of its 2 seconds. The next 0.2 cross the end
    // of the round, and the queued animation takes over.
    stage.pose.Advance(stage.body, 1.4f);
    EXPECT_EQ(stage.Playing(), "idle");
    stage.pose.Advance(stage.body, 0.2f);
    EXPECT_EQ(stage.Playing(), "still");
}

TEST(SkeletonTest, HigherTracksWinAndCopiesGoOnAlone) {
    const auto data = Make(WalkerData);
    Stage stage(*data);
    stage.Play("idle", true, 0);
    stage.Play("hit", false, 1);
    stage.pose.Settle();
    stage.pose.Advance(stage.body, 0.5f);
    // "hit" on track 1 sets the hip's turn and scale but has no line for its place, so the
    // movement of track 0 shows through: 5 from "idle", 2 from "hit".
    EXPECT_NEAR(stage.Hip().x, 5, 0.01f);
    EXPECT_NEAR(stage.pose.Bones(stage.body)[0].c, 2, 0.01f);

    SkeletonPose copy = stage.pose;
    stage.pose.Clear(stage.body);
    stage.pose.Advance(stage.body, 1);
    EXPECT_EQ(stage.pose.Playing(0), -1);
    EXPECT_NEAR(stage.Hip().x, 0, 0.01f);
    // The copy was taken at 0.5 seconds. Clearing the original doesn't touch it, and it goes on to
    // 0.75, which is 7.5.
    copy.Advance(stage.body, 0.25f);
    EXPECT_NEAR(copy.Bones(stage.body)[0].x, 7.5f, 0.01f);
}

TEST(SkeletonTest, SkinsCombine) {
    const auto data = Make(WalkerData);
    Stage stage(*data);
    // Lists the sprites in drawing order, with "-" for a slot whose picture index is negative.
    // Each call to Wear replaces the skins worn before.
    const auto shown = [&](const std::vector<std::string>& skins) {
        stage.pose.Wear(stage.body, skins);
        std::string names;
        for (const SkeletonPose::Slot& slot : stage.pose.Slots())
            names +=
                slot.picture < 0 ? "- " : stage.body.pictures[static_cast<size_t>(slot.picture)].sprite->name + " ";
        return names;
    };
    EXPECT_EQ(shown({}), "tail body - eyes ");
    EXPECT_EQ(shown({"festive"}), "tail body cone stars ");
    // Where two skins name the same slot the later one wins, so "asleep" takes the eyes away here
    // but not in the swapped order. A skin that is unknown is passed over.
    EXPECT_EQ(shown({"festive", "asleep", "unknown"}), "tail body cone - ");
    EXPECT_EQ(shown({"asleep", "festive"}), "tail body cone stars ");
}

TEST(SkeletonTest, FaultsAreNamed) {
    // Each text has one fault, paired with a piece of the message that must name it. The third and
    // fourth values of some keys matter too: "move" needs two numbers after its time, and times in
    // a line may not decrease.
    const std::pair<const char*, const char*> cases[] = {
        {"[]", "no body"},
        {"{\n\"bones\": {\n\"a\": {\"parent\": \"b\"}}}", "line 3: no bone \"b\""},
        {"{\"slots\": [{\"bone\": \"x\"}]}", "no bone \"x\""},
        {"{\"bones\": {\"a\": {\"at\": [1]}}}", "two numbers"},
        {"{\"bones\": {\"a\": {\"turn\": 1e30}}}", "sensible number"},
        {"{\"bones\": {\"a\": {}}, \"animations\": {\"i\": {\"a\": {\"turn\": [[1, 0], [0, 0]]}}}}", "back in time"},
        {"{\"bones\": {\"a\": {}}, \"animations\": {\"i\": {\"a\": {\"turn\": [[1, 0, \"wild\"]]}}}}", "\"wild\""},
        {"{\"bones\": {\"a\": {}}, \"animations\": {\"i\": {\"a\": {\"move\": [[1, 0]]}}}}", "its values"},
        {"{\"bones\": {\"a\": {}}, \"animations\": {\"i\": {\"b\": {\"move\": []}}}}", "no bone \"b\""},
        {"{\"bones\": ", ""},
    };
    for (const auto& [text, fault] : cases) {
        // A fresh capture for each text, so that the count of one error belongs to this text
        // alone.
        LogCapture log;
        EXPECT_EQ(Make(text), nullptr) << text;
        EXPECT_EQ(log.Count(Log::Level::Error), 1) << text;
        EXPECT_TRUE(log.Contains(fault)) << text << log.Lines()[0].text;
    }
}

TEST(SkeletonTest, DamagedTextsNeverCrash) {
    LogCapture log;
    // The fixed seed makes the same damage in each run, so a crash can be repeated.
    Random random(11);
    const std::string whole = WalkerData;
    int read = 0;
    for (int round = 0; round < 4000; ++round) {
        std::string text = whole;
        for (int i = random.Int(1, 3); i > 0; --i) {
            const auto at = static_cast<size_t>(random.Int(0, static_cast<int>(text.size())));
            // Stops 20 short of the end, so that a copied piece of up to 20 characters lies inside
            // the text. Pieces of the text itself keep the damage close to readable data and get
            // further than noise would.
            const auto from = static_cast<size_t>(random.Int(0, static_cast<int>(whole.size()) - 20));
            if (random.Int(0, 2) == 0)
                text[at] = static_cast<char>(random.Int(0, 256));
            else
                text.replace(at, static_cast<size_t>(random.Int(0, 12)), whole, from,
                             static_cast<size_t>(random.Int(0, 20)));
        }
        const auto data = Make(std::move(text));
        if (data == nullptr) continue;
        ++read;
        Stage stage(*data);
        for (int i = 0; i < static_cast<int>(stage.body.animations.size()); ++i) {
            // What can still be read is played as well, on two tracks in turn and with some loops,
            // since indices and times from damaged data come into use just here.
            stage.pose.Play(stage.body, i % 2, {i, i % 3 == 0});
            stage.pose.Advance(stage.body, 0.3f);
            stage.pose.Bones(stage.body);
        }
        stage.pose.Wear(stage.body, data->SkinNames());
    }
    // Guards the test itself: if nearly all texts were refused, the playing above would hardly be
    // tried.
    EXPECT_GT(read, 100);
}

TEST(SkeletonTest, TheGuidesExampleIsABodyThatBreathes) {
    const std::vector<std::string> examples = ExamplesOf("engine/skeleton/Skeleton.md");
    ASSERT_EQ(examples.size(), 1u);
    const Json text = Json::Parse(examples[0], "guide");
    std::vector<std::string> missing;
    const auto data = SkeletonData::Create(text, "guide", [&](std::string_view name) -> SpritePtr {
        // Unlisted names are collected and still given a sprite, so reading goes on and the check
        // below shows all of them at once.
        if (!text["sheet"]["sprites"].Has(name)) missing.emplace_back(name);
        return std::make_shared<Sprite>();
    });
    ASSERT_TRUE(data);
    EXPECT_EQ(missing, std::vector<std::string>());
    EXPECT_GE(SkeletonBody::Find(data->Body().animations, "idle"), 0);
}
