/*
 * Tries the developers' shortcuts on a loaded map: button chords, god mode, the automatic tour of
 * maps and the tool that writes down where small portraits are placed. The tests change the save
 * or the flags directly, let the game run and then read the save or the written file.
 */
#include "engine/core/Files.h"
#include "engine/core/ScratchFolder.h"
#include "game/core/Configuration.h"
#include "game/devtools/bars/MobileDebugButtons.h"
#include "game/devtools/DeveloperFlags.h"
#include "game/devtools/setter/MiniPortraitSerializer.h"
#include "tests/game/overworld/OnTheMap.h"

class MapToolsTest : public OnTheMap {
  protected:
    void TearDown() override {
        // These flags are global and would otherwise stay on for the tests that follow.
        Configuration::DEBUG_ALLOW_SHORTCUTS = Configuration::GODMODE = MapAutomata::automataActive = false;
        OnTheMap::TearDown();
    }
    static SaveData& Save() { return *SaveData::current; }
};

TEST_F(MapToolsTest, ChordsWorkOnlyWithTheirFlag) {
    const UnitPtr unit = Save().party.units.emplace_back(Unit::Create("pippo", 5, false));
    unit->hp = 1;
    Save().mining.MineOre(Village, 1, false);
    // Both buttons stay down for the whole test; each press of the pad then completes a different
    // chord.
    Input::ScriptButton("SHOULDER-RIGHT", true);
    Input::ScriptButton("RPAD-Y", true);
    Press("DPAD-LEFT");
    EXPECT_EQ(unit->hp, 1);

    // Only the full name of a flag is accepted.
    EXPECT_FALSE(DeveloperFlags::TurnOn({"SHORTCUTS"}));
    ASSERT_TRUE(DeveloperFlags::TurnOn({"DEBUG_ALLOW_SHORTCUTS"}));
    Press("DPAD-LEFT");
    EXPECT_EQ(unit->hp, unit->GetMaxHP());
    // The chord that heals leaves the mined ore alone; the next one brings it back.
    EXPECT_FALSE(Save().mining.IsOreAvailable(Village, 1));
    Press("DPAD-DOWN");
    EXPECT_TRUE(Save().mining.IsOreAvailable(Village, 1));
    Save().beatenTamers.AddDefeat("tamer-149-7");
    Save().beatenTamers.table.begin()->second.reloadTimestamp = -1;
    Press("DPAD-UP");
    EXPECT_GT(Save().beatenTamers.table.begin()->second.reloadTimestamp, 0);
}

TEST_F(MapToolsTest, InGodModeEveryMapFillsTheBag) {
    Configuration::GODMODE = true;
    Save().inventory.AddItem("elixir", 150);
    Map().LoadMap(Village, 10, 8, "down");
    Wait();
    EXPECT_EQ(Save().inventory.GetQuantity("potion"), 100);
    // The bag is filled up to 100 of an item, and a larger amount is not cut down.
    EXPECT_EQ(Save().inventory.GetQuantity("elixir"), 150);
    EXPECT_EQ(Save().wallet.GetCoins(), 5000);
}

TEST_F(MapToolsTest, ThePhonesFirstButtonPausesTheTourOfMaps) {
    auto& buttons = Spawn<MobileDebugButtons>("ui-mobile-debug-buttons");
    Map().automata.ActivateAutomataMainland();
    buttons.Button1();
    Run(2.5);
    EXPECT_EQ(Save().mapID, Village);
    // The same button resumes the tour, which now gets to the next map in the time that passed
    // without a change before.
    buttons.Button1();
    Run(2.5);
    EXPECT_EQ(Save().mapID, 20);
}

TEST_F(MapToolsTest, EachSmallFaceIsNotedOnceAsItIsPlaced) {
    Dialogue& dialogue = *Map().dialogueManager;
    Image& face = *dialogue.miniPortrait;
    auto& serializer = face.Owner().Add<MiniPortraitSerializer>();
    // No portrait has been shown yet, and this adds no line to the file.
    serializer.Snapshot();
    for (const char* file : {"oswin-happy", "oswin"}) {
        dialogue.targetMiniPortraitFile = file;
        dialogue.ShowText({"Hello"});
        face.Rect().SetPosition(Dialogue::MiniOrigin + Vec2{12.7f, -30});
        face.Rect().SetScale(1.25f);
        face.SetLook(nullptr);
        serializer.Snapshot();
    }

    const ScratchFolder folder;
    const Files::Path before = std::filesystem::current_path();
    // Save writes to a path relative to the working directory, so that is moved into the scratch
    // folder and put back before the file is read.
    std::filesystem::current_path(folder.Path());
    serializer.Save();
    std::filesystem::current_path(before);
    // Both files end up as a single line under "oswin". Positions are relative to the origin and
    // lose their fraction, so 12.7 becomes 12.
    EXPECT_EQ(Files::Read(folder.Path() / "Assets/staging/minis.json"), "{\"oswin\" , (12,-30,1.25f,0f,0f) },\n");
}
