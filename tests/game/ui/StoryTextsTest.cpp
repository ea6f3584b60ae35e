/*
 * Puts the translated lines of the story into the labels that show them and checks that each fits,
 * for three languages. Lines collects the lines out of the string files of the packs; the tests
 * hand them to a dialogue or to the labels that TextPlaces names, and ask the label after each
 * text. The species' page takes its texts from the loaded language instead. The last test gathers
 * the letters of each language and looks for them in the system font and its fallbacks.
 */
#include <set>

#include "engine/core/Text.h"
#include "engine/text/FontAsset.h"
#include "engine/text/Label.h"
#include "game/foundation/assets/Cache.h"
#include "game/overworld/dialogue/Dialogue.h"
#include "game/save/Whereabouts.h"
#include "tests/game/FullPacks.h"

namespace {

constexpr const char* Languages[] = {"english", "spanish", "japanese"};
// Lines count from one, blank ones included. Last only means an open end: a line past 9999 would
// go unchecked.
constexpr int Title = 1, Summary = 3, FirstStep = 5, Last = 9999;
constexpr int ItemDescription = 3;

// Where the lines `first` to `last` of all string files that begin with `files` are shown.
struct TextPlace {
    const char* files;
    int first, last;
    const char* screen;
    const char* parent;
    const char* label;
};
constexpr TextPlace TextPlaces[] = {
    {"journal/", Title, Title, "ui-menu-journal", "", "ui_label_main_title"},
    {"journal/", Summary, Summary, "ui-menu-journal", "", "ui_label_main_description"},
    {"quests/", Title, Title, "ui-menu-journal", "", "ui_label_quest_title"},
    {"quests/", Summary, Summary, "ui-menu-journal", "", "ui_label_quest_summary"},
    {"quests/", FirstStep, Last, "ui-menu-journal", "", "ui_label_quest_objective"},
    {"quests/", Title, Title, "ui-quest-popup", "", "labelTitle"},
    {"quests/", Summary, Summary, "ui-quest-popup", "", "labelSummary"},
    {"quests/", FirstStep, Last, "ui-quest-popup", "", "labelObjective"},
    {"items-patch-1/", ItemDescription, ItemDescription, "ui-menu-inventory", "ui_item_window", "ui_description"},
    {"skills/descriptions", 1, Last, "ui-menu-team", "ui_skills", "ui_description"},
    {"other/banners", 1, Last, "ui-banner", "", "titleLabel"},
    {"ui-patch-112/nameboxes", 1, Last, "ui-dialogue", "", "leftNameLabel"},
    {"revision-b/169", 1, Last, "ui-battle", "dialogueContainer", "label"},
    {"ui/tutorial-capture", 1, Last, "ui-battle", "dialogueContainer", "label"},
};

// The search goes down through the fallbacks of fallbacks, so they must not form a ring, or a
// letter that none of them has would be looked for without end.
bool HasLetter(const FontAsset& font, char32_t letter) {
    return font.HasLetter(letter) ||
           std::ranges::any_of(font.Fallbacks(), [&](const auto& other) { return HasLetter(*other, letter); });
}

}  // namespace

// Every line of the story in the place where it is read, also those that no sample shows.
class StoryTextsTest : public FullPacks {
  protected:
    static std::vector<std::string> Lines(std::string_view language, std::string_view files, int first = 1,
                                          int last = Last) {
        const std::string folder = fmt::format("strings/{}/", language);
        std::vector<std::string> lines;
        for (const auto& pack : ServiceResources::Packs()) {
            for (const AssetFile& file : pack->Below(folder)) {
                // The argument is only the beginning of a path below the language's folder: a
                // folder, a part of a file name, or nothing for all files.
                if (!file.Path().substr(folder.size()).starts_with(files)) continue;
                int number = 0;
                for (const std::string& line : Text::Split(file.Read().view, '\n')) {
                    if (++number >= first && number <= last && !Text::IsBlank(line)) lines.push_back(line);
                }
            }
        }
        // A misspelt path would otherwise give no lines, and the loops over them would pass
        // without a check.
        EXPECT_FALSE(lines.empty()) << folder << files;
        return lines;
    }
};

TEST_F(StoryTextsTest, WhatPeopleSayFitsBesideAFace) {
    Dialogue& dialogue = Spawn<Dialogue>("ui-dialogue");
    dialogue.targetMiniPortraitFile = "vovi-calm";
    for (const char* language : Languages) {
        for (const char* files : {"npcs/", "tamers/"}) {
            for (const std::string& line : Lines(language, files)) {
                dialogue.ShowText({.text = line});
                // Without the portrait the text might have other room than in play, so the check
                // would prove nothing.
                ASSERT_TRUE(dialogue.miniPortrait->Owner().IsActive());
                EXPECT_TRUE(dialogue.contentLabel->Fits()) << line;
            }
        }
    }
}

TEST_F(StoryTextsTest, PagesQuestsAndNamesFitTheirPanels) {
    for (const TextPlace& place : TextPlaces) {
        Object& screen = *UIPrefabLoader::SpawnObject(place.screen, &Stage());
        // A missing parent is passed on as null, so that the assertion below names the label
        // instead of the search crashing.
        const Object* parent = *place.parent ? screen.FindDeep(place.parent) : &screen;
        const Object* holder = parent ? parent->FindDeep(place.label) : nullptr;
        ASSERT_NE(holder, nullptr) << place.label;
        Label& label = *holder->Get<Label>();
        for (const char* language : Languages) {
            for (const std::string& line : Lines(language, place.files, place.first, place.last)) {
                label.SetText(line);
                EXPECT_TRUE(label.Fits()) << place.label << ": " << line;
            }
        }
    }
}

TEST_F(StoryTextsTest, EverySpeciesFitsItsPageWithTheWayToIt) {
    const Object& screen = *UIPrefabLoader::SpawnObject("ui-menu-database", &Stage());
    Label& label = *screen.FindDeep("ui_info_description")->Get<Label>();
    for (const char* language : Languages) {
        // The descriptions come from the language that is loaded, so it has to change before they
        // are asked for.
        ASSERT_TRUE(GameStrings::LoadNow(language));
        for (const auto* species : DatabaseMonsters::data) {
            label.SetText(species->GetLocalizedDescription() + "\n" + Whereabouts::Of(*species, *SaveData::current));
            EXPECT_TRUE(label.Fits()) << label.GetText();
        }
    }
}

TEST_F(StoryTextsTest, TheFontsHaveEveryLetter) {
    for (const char* language : Languages) {
        std::set<char32_t> letters;
        for (const std::string& line : Lines(language, "")) {
            for (const char32_t letter : Text::ToUtf32(line)) letters.insert(letter);
        }
        for (const char32_t letter : letters) {
            EXPECT_TRUE(HasLetter(*Cache::GetSystemFontNaked(), letter))
                << fmt::format("U+{:04X} in {}", static_cast<uint32_t>(letter), language);
        }
    }
}
