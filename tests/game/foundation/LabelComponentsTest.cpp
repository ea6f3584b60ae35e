/*
 * Checks the small components that sit beside a label and change its text, font, overflow or
 * visibility. The fixture mounts strings and fonts for two languages, and the tests then switch
 * the language or platform and look at the label again. The components do their work while time
 * runs, so a change is followed by a short Run before it is checked, except where a refresh or an
 * activation acts at once.
 */
#include <gtest/gtest.h>

#include "engine/interface/LayoutFile.h"
#include "game/core/GameStrings.h"
#include "game/core/StringFolders.h"
#include "game/foundation/input/StandaloneButtonIndicator.h"
#include "game/foundation/PlatformSpecificActivation.h"
#include "game/foundation/text/AutoMagnifyLabel.h"
#include "game/foundation/text/CheckerFontPlaceholder.h"
#include "game/foundation/text/CopyTMPText.h"
#include "game/foundation/text/LocalizedLabel.h"
#include "game/foundation/text/RuntimeFontSetter.h"
#include "game/showcase/Libraries.h"
#include "tests/game/SmallGame.h"

// English and Japanese with one text, and a font for each.
class LabelComponentsTest : public SmallGame {
  protected:
    void SetUp() override {
        SmallGame::SetUp();
        MemoryArchive::FileMap files;
        files["metadata/languages.json"] = R"({"english": {"strings": "en"}, "japanese": {"strings": "ja"}})";
        for (const std::string language : {"en", "ja"}) {
            for (const std::string_view folder : StringFolders::Names()) {
                files["strings/" + language + "/" + std::string(folder) + "/generic.txt"] =
                    language == "en" ? "Yes" : "はい";
            }
        }
        files["fonts/naked.asset"] = R"({"file": "NotoSans-Bold.ttf"})";
        files["fonts/stroke.asset"] = R"({"file": "NotoSans-Bold.ttf", "outline": 0.1})";
        files["fonts-runtime-tmp/japanese.asset"] = R"({"file": "NotoSansCJK-Bold.ttc"})";
        // Mounted before the calls below, since languages, strings and fonts are loaded from these
        // files.
        Mount(files);
        DatabaseLanguages::Initialize();
        GameStrings::LoadNow("english");
        Cache::PreloadFontsBundleAsync(nullptr);
    }
    static void Switch(const char* language) {
        GameStrings::SetupLanguage(DatabaseLanguages::Get(language), nullptr, false);
        // Gives the components time to react, so callers can check right after the switch.
        Run(0.2);
    }
    static Label& Add(const char* name) { return Object::Create(name).Add<Label>(); }
};

TEST_F(LabelComponentsTest, TextsAndFontsFollowTheLanguage) {
    Label& label = Add("label");
    label.SetText("as it was");
    LocalizedLabel& localized = label.Owner().Add<LocalizedLabel>();
    label.Owner().Add<RuntimeFontSetter>().targetMode = RuntimeFontSetter::Mode::STROKE;
    Run(0.05);
    // Without a target file the localized label leaves the text alone.
    EXPECT_EQ(label.GetText(), "as it was");
    localized.targetFile = "ui/generic";
    // Lines are counted from 1.
    localized.targetLine = 1;
    localized.RefreshLocalization();
    EXPECT_EQ(label.GetText(), "Yes");

    Label& copy = Add("copy");
    CopyTMPText& copier = copy.Owner().Add<CopyTMPText>();
    copier.target = &label;
    copier.OnlyEnableIfLanguageIsStandard = true;
    Run(0.05);
    EXPECT_EQ(copy.GetText(), "Yes");

    Switch("japanese");
    EXPECT_EQ(label.GetText(), "はい");
    // The copier is limited to standard languages, so under Japanese it empties its label instead
    // of keeping the old "Yes".
    EXPECT_EQ(copy.GetText(), "");
    EXPECT_EQ(label.GetFont()->Name(), "japanese");
    // The Japanese font file names no outline; it comes from the STROKE mode of the setter.
    EXPECT_GT(label.GetFont()->Outline(), 0);
    Switch("english");
    EXPECT_EQ(copy.GetText(), "Yes");
    EXPECT_EQ(label.GetFont()->Name(), "stroke");
}

TEST_F(LabelComponentsTest, LabelsWhoseFontStaysAreFoundForTheDeveloper) {
    Add("follows").Owner().Add<RuntimeFontSetter>();
    // This label has no font setter and is inactive as well, so the checker has to look at
    // inactive objects too.
    Add("stays").Owner().SetActive(false);
    const auto& checker = Object::Create("checker").Add<CheckerFontPlaceholder>();
    Run(1.6);
    ASSERT_EQ(checker.results.size(), 1u);
    EXPECT_EQ(checker.results[0]->Name(), "stays");
}

TEST_F(LabelComponentsTest, AShadowFollowsItsLabel) {
    // The shadow stands before the label it names, so its source does not exist yet when the
    // shadow's own entry is reached.
    const Json layout = Json::Parse(R"({"children": [
        {"name": "shadow", "is": "ShadowTMP", "text": "", "set": {"sourceLabel": "words"}},
        {"name": "words", "text": "Hello"}]})",
                                    "title");
    Libraries::Register();
    const Object* title = LayoutFile::Build(layout, "title", nullptr);
    Run(0.05);
    const Label& shadow = *title->Find("shadow")->Get<Label>();
    EXPECT_EQ(shadow.GetText(), "Hello");
    title->Find("words")->Get<Label>()->SetText("Goodbye");
    Run(0.35);
    EXPECT_EQ(shadow.GetText(), "Goodbye");
}

TEST_F(LabelComponentsTest, SmallLettersAreEnlargedOnce) {
    Label& label = Add("label");
    AutoMagnifyLabel& magnifier = label.Owner().Add<AutoMagnifyLabel>();
    magnifier.percentage = 150;
    magnifier.overflowOverride = TextOverflow::Ellipsis;
    label.SetText("a");
    Run(0.05);
    // In English the letter keeps its size, and the tag appears after the switch to Japanese.
    EXPECT_EQ(label.GetText(), "a");
    Switch("japanese");
    label.SetText("a");
    Run(0.1);
    // The run covers several frames, but the text is wrapped in a single tag: text that is already
    // enlarged is left as it is.
    EXPECT_EQ(label.GetText(), "<size=150%>a</size>");
    EXPECT_EQ(label.GetOverflow(), TextOverflow::Ellipsis);
    Switch("english");
    label.SetText("b");
    Run(0.05);
    EXPECT_EQ(label.GetText(), "b");
    // The overflow override lasts as long as the enlarging and is taken back with it.
    EXPECT_EQ(label.GetOverflow(), TextOverflow::Overflow);
}

TEST_F(LabelComponentsTest, SomeThingsShowOnSomeDevicesOnly) {
    for (const char* edition : {"mobile-android", "standalone-win"}) {
        Configuration::PLATFORM = edition;
        const bool isDesktop = Configuration::IsGameplayPlatformStandalone();
        // Created inactive so that the fields are filled in before activation wakes the component.
        Object& phoneOnly = Object::CreateInactive("phone");
        phoneOnly.Add<PlatformSpecificActivation>().activateOnMobile = true;
        phoneOnly.SetActive(true);
        EXPECT_NE(phoneOnly.IsActive(), isDesktop) << edition;

        Object& hint = Object::CreateInactive("hint");
        Object& content = Object::Create("content", &hint);
        StandaloneButtonIndicator& indicator = hint.Add<StandaloneButtonIndicator>();
        indicator.content = &content;
        indicator.label = &content.Add<Label>();
        indicator.targetButtonType = StandaloneButtonMapping::ButtonType::R3;
        hint.SetActive(true);
        // The first activation ends with the hint switched off again; the second one holds, and
        // from then on it is the content that is shown or hidden.
        EXPECT_FALSE(hint.IsActive());
        hint.SetActive(true);
        Run(0.05);
        EXPECT_EQ(content.IsActive(), isDesktop) << edition;
        // On desktops R3 is shown as the key "=", while phones get no text.
        EXPECT_EQ(indicator.label->GetText(), isDesktop ? "=" : "");
    }
}
