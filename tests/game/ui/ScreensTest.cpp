/*
 * Opens the game's screens in several languages and window shapes and reports texts that don't
 * fit, are hard to read or lie under key signs. It also checks the layout templates and the
 * examples of the layout guide. The finders put readable descriptions into sets, so a text met on
 * several pages is reported once per screen, and the tests turn them into failures that don't stop
 * the run. A screen has to be in the right language, opened and settled before it is measured.
 */
#include <set>

#include "engine/app/ScreenReader.h"
#include "engine/core/Text.h"
#include "engine/interface/LayoutFile.h"
#include "engine/interface/ListView.h"
#include "engine/interface/Pointer.h"
#include "engine/text/Label.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/foundation/input/ButtonSign.h"
#include "game/showcase/Showcase.h"
#include "tests/game/FullPacks.h"
#include "tests/Guides.h"

namespace {

std::string PathOf(const Object* object) {
    std::string path = object->Name();
    while ((object = object->Parent()) != nullptr) path = object->Name() + "/" + path;
    return path;
}

}  // namespace

// All screens of the game's own packs, as players see them.
class ScreensTest : public FullPacks {
  protected:
    // Shown texts that reach out of their boxes or are too small.
    static void FindOverflow(std::set<std::string>& found) {
        for (std::string& text : ScreenReader::FindIllegible()) found.insert(std::move(text));
        for (const Label* label : World::Collect<Label>()) {
            const bool isShown = label->IsActiveAndEnabled() && !Text::IsBlank(label->GetText());
            if (isShown && !label->Fits()) found.insert(PathOf(&label->Owner()) + ": " + label->GetText());
        }
    }
    // Signs of keys that lie on shown words. Only single lines count, since their ends are known.
    static void FindCovered(const Object& screen, std::set<std::string>& found) {
        for (const Image* sign : World::Collect<Image>()) {
            const Object& key = sign->Owner();
            const bool isKey = key.Get<ButtonSign>() != nullptr;
            if (!isKey || !sign->IsActiveAndEnabled()) continue;
            const Vec2 middle = Pointer::ToScreen(key, key.Rect().LocalBounds().Center());
            // Half the sign's width serves for the height as well, since signs are taken as
            // square.
            const float half = (Pointer::ToScreen(key, key.Rect().LocalBounds().max) - middle).x;
            for (const Label* label : World::Collect<Label>()) {
                const Object& owner = label->Owner();
                const bool isLine = !label->IsWrapping() && !Text::IsBlank(label->GetText());
                if (!isLine || !label->IsActiveAndEnabled() || !owner.IsWithin(screen)) continue;
                const Vec2 from = Pointer::ToScreen(owner, label->PlaceOf(0));
                // The place after the last letter is the end of the line, so the words themselves
                // are measured and not their box.
                const Vec2 to = Pointer::ToScreen(owner, label->PlaceOf(label->LetterCount()));
                // A sign with its middle at 100 and a half of 20 covers 80 to 120. Words that end
                // at 80 or begin at 120 just touch it and are fine.
                const bool isBeside = middle.x + half <= from.x || middle.x - half >= to.x;
                if (!isBeside && std::abs(middle.y - from.y) < half)
                    found.insert(PathOf(&owner) + ": " + label->GetText());
            }
        }
    }
    // All entries of all lists count, page by page.
    static std::set<std::string> FindOverflowEverywhere() {
        std::set<std::string> found;
        FindOverflow(found);
        for (ListView* list : World::Collect<ListView>()) {
            // Goes on by one line less than is visible, so an entry cut off at the edge is seen
            // again on the next page: with 12 visible and 3 per line the steps are 0, 9, 18. The
            // minimum of 1 keeps the loop moving when a list shows a single line or nothing.
            for (int item = 0; item < list->Count(); item += std::max(1, list->VisibleCount() - list->perLine)) {
                list->JumpTo(item, 0, 0);
                FindOverflow(found);
            }
        }
        return found;
    }
};

// Unbound fields, wrong kinds, unknown keys, missing pictures and texts.
TEST_F(ScreensTest, TemplatesAreSound) {
    EXPECT_EQ(GameLayouts::FindFaults(), std::vector<std::string>());
}

TEST_F(ScreensTest, TheGuidesExamplesCanBeBuilt) {
    const std::vector<std::string> examples = ExamplesOf("engine/interface/LayoutFile.md");
    // Both examples are taken by index below, so the test has to stop here if one is missing.
    ASSERT_EQ(examples.size(), 2u);
    const Json question = Json::Parse(examples[0], "question"), theme = Json::Parse(examples[1], "theme");
    EXPECT_EQ(LayoutFile::Check(question, "question"), std::vector<std::string>());
    // Both fit together: what the first one names stands in the second.
    LayoutAssets assets = LayoutFile::Assets();
    const auto usual = assets;
    // Answers for "theme" with the guide's own example and passes all other names on to the usual
    // assets.
    assets.layout = [&](std::string_view name) { return name == "theme" ? theme : usual.layout(name); };
    LayoutFile::SetAssets(assets);
    EXPECT_EQ(LayoutFile::Check(question, "question"), std::vector<std::string>());
    // The replaced function refers to local variables, so it must be gone before the test ends.
    // The check above is an EXPECT, which doesn't leave the test early and skip this.
    LayoutFile::SetAssets(usual);
}

class ScreensInALanguageTest : public ScreensTest, public testing::WithParamInterface<const char*> {
  protected:
    // Some screens go back to the language of the device.
    static void Speak(const std::string& language) {
        const bool isSpoken = GameStrings::GetCurrentLanguage()->id == language;
        ASSERT_TRUE(isSpoken || GameStrings::LoadNow(language));
    }
};

TEST_P(ScreensInALanguageTest, TextsFitTheirBoxesInEveryShape) {
    Showcase& stage = Stage().Add<Showcase>();
    Run(0.1);
    // The shapes are 16:9, 4:3 and 21:9, one usual, one narrow and one wide.
    for (const auto& [width, height] : {std::pair{1920, 1080}, {1024, 768}, {2520, 1080}}) {
        Screen::RequestSize(width, height);
        for (const auto& [name, open] : Showcase::All()) {
            Speak(GetParam());
            stage.Open(name);
            // Gives the opened screen time to come to rest, since texts are measured where they
            // stand.
            Run(1.2);
            for (const std::string& text : FindOverflowEverywhere()) {
                ADD_FAILURE() << name << " at " << width << "x" << height << ": " << text;
            }
        }
    }
}

TEST_P(ScreensInALanguageTest, KeysLeaveTheWordsFree) {
    // The desktop is chosen before the showcase exists, because signs of keys belong to that
    // platform.
    Configuration::PLATFORM = "standalone-win";
    Showcase& stage = Stage().Add<Showcase>();
    Run(0.1);
    for (const auto& [name, open] : Showcase::All()) {
        Speak(GetParam());
        stage.Open(name);
        Run(1.2);
        std::set<std::string> covered;
        FindCovered(Stage(), covered);
        // Such a failure doesn't end the test, so one run lists the covered words of all screens.
        for (const std::string& text : covered) ADD_FAILURE() << name << ": " << text;
    }
}

INSTANTIATE_TEST_SUITE_P(All, ScreensInALanguageTest, testing::Values("english", "spanish", "japanese"),
                         [](const auto& info) { return info.param; });
