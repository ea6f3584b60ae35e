/*
 * Shows the game's lists with rows taken from the databases, from the current save or made up
 * here. SpawnList builds a panel with the list inside, the opener pushes rows into Data, and Drive
 * marks the first row and leaves a control that moves the choice. Rows have to be there before
 * Drive, which uses them at once. Lists that aren't driven must call NotifyChanged themselves.
 * Many rows hold bare pointers to database entries, samples or owners, so whatever they point to
 * has to outlive the list.
 */
#include "engine/interface/LayoutFile.h"
#include "game/core/GameStrings.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/online/core/PremiumCatalogue.h"
#include "game/save/SaveData.h"
#include "game/showcase/samples/Samples.h"
#include "game/showcase/Showcase.h"
#include "game/ui/lists/OSAUIContextMenuMobileVertical.h"
#include "game/ui/lists/OSAUICrafting.h"
#include "game/ui/lists/OSAUICustomConfiguration.h"
#include "game/ui/lists/OSAUIDebugger.h"
#include "game/ui/lists/OSAUILearning.h"
#include "game/ui/lists/OSAUILuring.h"
#include "game/ui/lists/OSAUIMenuDatabase.h"
#include "game/ui/lists/OSAUIMenuInventory.h"
#include "game/ui/lists/OSAUIMenuJournalMain.h"
#include "game/ui/lists/OSAUIMenuJournalSidequests.h"
#include "game/ui/lists/OSAUIMenuProfileBodies.h"
#include "game/ui/lists/OSAUIMenuSettings.h"
#include "game/ui/lists/OSAUIMenuSettingsLanguages.h"
#include "game/ui/lists/OSAUIPremiumProducts.h"
#include "game/ui/lists/OSAUIRewardsCollection.h"
#include "game/ui/lists/OSAUIShop.h"
#include "game/ui/lists/OSAUIStorage.h"
#include "game/ui/lists/OSAUIWarpstones.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

using Direction = ManagerInput::Direction;

SpritePtr Picture(std::string_view name) {
    return LayoutFile::Assets().sprite(name);
}

// A list on a panel of the size that its screen gives it.
template <class List>
Ref<List> SpawnList(Showcase& stage, std::string_view prefab, Vec2 size) {
    // The list sits in a frame inside the panel. The prefab must exist and carry a List, as the
    // spawned pointer is used unchecked.
    Object& panel = Object::Create("panel", &stage.Stage());
    panel.Rect().SetSize(size);
    Image& paper = panel.Add<Image>();
    paper.SetSprite(Picture("panel"));
    paper.SetSliced(true);
    Object& frame = Object::Create("frame", &panel);
    frame.Rect().Fill();
    // Leaves a border of 24 on each side: a panel of 640 by 700 has 592 by 652 left for its list.
    frame.Rect().SetOffsetMin({24, 24});
    frame.Rect().SetOffsetMax({-24, -24});
    List* list = UIPrefabLoader::Spawn<List>(prefab, &frame);
    list->Rect().Fill();
    return list;
}

// Goes through the entries with the directions, as the lists' owners do.
template <class List>
void Drive(Showcase& stage, Ref<List> list, void (*mark)(typename List::Item& entry, bool isChosen)) {
    // Marks all entries anew and not just the chosen one, so that the former choice loses its
    // mark. The list is told only after that, and then scrolled.
    const auto choose = [list, mark](int index) {
        for (size_t i = 0; i < list->Data.size(); ++i) mark(list->Data[i], static_cast<int>(i) == index);
        list->NotifyChanged();
        list->ScrollTo(index);
    };
    // Drive needs at least one entry: with none, the upper bound of the clamp below would be -1,
    // under its lower bound of 0, which std::clamp doesn't permit.
    choose(0);
    // Read once here, so a later change to the list's arrangement would not reach the control.
    const int perLine = list->List().perLine;
    const bool isVertical = list->List().vertical;
    // The index is shared and not held by value, because Showcase::Update calls a copy of the
    // control each frame. A plain number would be moved in that copy and forgotten with it.
    stage.SetControl([choose, perLine, isVertical, list, index = std::make_shared<int>(0)] {
        const auto pressed = [](Direction direction) { return ManagerInput::DPAD_JUST_PRESSED(direction); };
        // Each difference is -1, 0 or 1; opposite directions pressed in the same frame cancel out.
        const int along = pressed(Direction::Down) - pressed(Direction::Up);
        const int across = pressed(Direction::Right) - pressed(Direction::Left);
        // In a vertical list of 4 per line, down goes from 5 to 9 and right from 5 to 6. With 10
        // entries, down from 7 would be 11 and is held at 9. A vertical list of one per line
        // ignores left and right, and a horizontal one ignores up and down.
        const int step = isVertical ? along * perLine + (perLine > 1 ? across : 0) : across;
        if (step == 0) return;
        *index = std::clamp(*index + step, 0, static_cast<int>(list->Data.size()) - 1);
        choose(*index);
    });
}

// The usual mark, for entries with a member called selected. Item follows from the function
// pointer that Drive asks for, so one template serves many lists; those whose entries name it
// otherwise pass a lambda, which must not capture anything.
template <class Item>
void Select(Item& entry, bool isChosen) {
    entry.selected = isChosen;
}

// Has no cursor, so it isn't driven and the list is told directly. Its options have actions that
// do nothing.
void ShowContextMenu(Showcase& stage) {
    const auto list = SpawnList<OSAUIContextMenuMobileVertical>(stage, "lists/context-menu", {640, 700});
    for (const int line : {5, 7, 8, 9, 10, 11, 12}) {
        list->Data.push_back({{GameStrings::Get("ui-patch-114/context-menu", line), "", [] {}}});
    }
    list->NotifyChanged();
}

// Rules that can all be changed.
class SampleRules : public CustomRulesScreen {
  public:
    // Set on construction, so the sprites are there before a row points to this owner.
    SampleRules() {
        selectedSlotSprite = Picture("card-selected");
        unselectedSlotSprite = Picture("card");
    }
    // Empty, since this owner only answers what the rows ask of it and is no screen itself.
    void Show(UIVisor*, std::function<void()>, bool, std::function<void()>) override {}
    void UpdateControl() override {}
    SpritePtr GetIconSprite(std::string_view) const override { return Picture("icon-custom"); }
    // Goes by the in-game flag alone, so the seed rule below, with {false, false}, is not
    // toggable.
    bool IsSettingSlotToggable(const CustomSettingSlot& slot) const override { return slot.isToggable.inGame; }
};

void ShowCustomRules(Showcase& stage) {
    using Id = Custom::SETTING_ID;
    // Static because the rows keep the address of each rule after this function has returned.
    static const CustomSettingSlot rules[] = {
        {.titleLineNumber = 1,
         .disabledLineNumber = 2,
         .options = {{Id::randomize_starters_to_tier1_only, 3},
                     {Id::randomize_starters_any_tier, 4},
                     {Id::randomize_starters_any_tier_including_legendaries, 5}}},
        {.titleLineNumber = 35,
         .disabledLineNumber = 36,
         .options = {{Id::item_limit_per_battle, 37, 5}, {Id::item_limit_per_battle, 37, 2}},
         .isNumber = true},
        {.titleLineNumber = 57, .disabledLineNumber = 58, .isSeed = true, .isToggable = {false, false}},
    };
    const auto list = SpawnList<OSAUICustomConfiguration>(stage, "lists/custom-configuration", {1240, 800});
    Custom& custom = SaveData::current->custom;
    custom.active = true;
    // Turns on the second of the three options in the first rule.
    custom.toggles[Id::randomize_starters_any_tier] = true;
    // Added to the stage's own object and not to a child, so it is still there while
    // Showcase::Clear destroys the rows that point to it.
    auto& owner = stage.Stage().Add<SampleRules>();
    for (const CustomSettingSlot& rule : rules) list->Data.push_back({&owner, &rule});
    // These entries call their mark isSelected, so Select doesn't fit.
    Drive<OSAUICustomConfiguration>(stage, list, [](auto& entry, bool isChosen) { entry.isSelected = isChosen; });
}

void ShowDebugger(Showcase& stage) {
    const auto list = SpawnList<OSAUIDebugger>(stage, "lists/debugger", {700, 900});
    for (int i = 1; i <= 40; ++i) list->Data.push_back({fmt::format("Entry {}", i), [] {}});
    Drive<OSAUIDebugger>(stage, list, Select);
}

void ShowLearning(Showcase& stage) {
    const auto list = SpawnList<OSAUILearning>(stage, "lists/learning", {1260, 900});
    const UnitPtr& unit = SaveData::current->party.units.front();
    for (const DatabaseSkills::Entry* skill : unit->GetData()->GetAllPossibleSkills(99, nullptr)) {
        // Made up from the number of rows so far: 4, 12, 20 and so on, with 50 times that in the
        // next field, 200, 600, 1000. The last field compares it with the unit's level: at level
        // 20 the first three rows get true and the rest false.
        const int32_t level = 8 * static_cast<int32_t>(list->Data.size()) + 4;
        list->Data.push_back({skill, false, level, level * 50, level <= unit->level});
    }
    Drive<OSAUILearning>(stage, list, Select);
}

void ShowLuringList(Showcase& stage) {
    const auto list = SpawnList<OSAUILuring>(stage, "lists/luring", {960, 620});
    for (const DatabaseItems::Entry* item : DatabaseItems::GetEntriesForCategory("food"))
        list->Data.push_back({item, 5});
    // Here the mark is called hasCursor.
    Drive<OSAUILuring>(stage, list, [](auto& entry, bool isChosen) { entry.hasCursor = isChosen; });
}

void ShowDatabase(Showcase& stage) {
    const auto list = SpawnList<OSAUIMenuDatabase>(stage, "lists/database", {900, 900});
    for (const DatabaseMonsters::Entry* species : DatabaseMonsters::data) list->Data.push_back({species});
    // Set before Drive tells the list of its rows, so that it is in the save by then.
    SaveData::current->luring.SetLure(DatabaseMonsters::data.front(), 900);
    // The mark does nothing: the directions still move the index and scroll the list, but no entry
    // changes.
    Drive<OSAUIMenuDatabase>(stage, list, [](auto&, bool) {});
}

void ShowJournal(Showcase& stage) {
    const auto list = SpawnList<OSAUIMenuJournalMain>(stage, "lists/journal-main", {760, 600});
    // Bound by reference, since the address of the page goes into the row; that of a copy would be
    // invalid after the loop's round.
    for (const auto& [id, page] : DatabaseJournal::data) list->Data.push_back({&page, false, Picture("button")});
    Drive<OSAUIMenuJournalMain>(stage, list, Select);
}

void ShowQuests(Showcase& stage) {
    const auto list = SpawnList<OSAUIMenuJournalSidequests>(stage, "lists/journal-quests", {860, 600});
    for (const auto& [id, quest] : DatabaseQuests::data) {
        // Gives both states to look at: the first objective's switches are on for quests with an
        // even id and off for those with an odd one. If two quests share a switch, the later one
        // decides. Each quest needs at least one objective for front().
        for (const int32_t on : quest.objectives.front().onSwitches) SaveData::current->SetSwitch(on, id % 2 == 0);
        list->Data.push_back({&quest, Picture("button"), false, Picture("icon-journal")});
    }
    Drive<OSAUIMenuJournalSidequests>(stage, list, Select);
}

void ShowSettings(Showcase& stage) {
    const auto list = SpawnList<OSAUIMenuSettings>(stage, "lists/settings", {680, 900});
    for (const int line : {4, 5, 6, 7, 8, 9, 10, 11, 12}) {
        list->Data.push_back({"ui/menu-settings", line, Picture("icon-settings")});
    }
    Drive<OSAUIMenuSettings>(stage, list, Select);
}

void ShowLanguages(Showcase& stage) {
    const auto list = SpawnList<OSAUIMenuSettingsLanguages>(stage, "lists/languages", {680, 700});
    // The array ends with the function, but the rows take only the line numbers and pointers to
    // literals, which last.
    const std::pair<int, const char*> languages[] = {{6, "english"}, {10, "german"}, {11, "italian"}, {12, "spanish"}};
    for (const auto& [line, language] : languages) {
        list->Data.push_back({"ui-patch-1/language", line, false, language});
    }
    Drive<OSAUIMenuSettingsLanguages>(stage, list, Select);
}

void ShowProducts(Showcase& stage) {
    const auto list = SpawnList<OSAUIPremiumProducts>(stage, "lists/premium-products", {1500, 720});
    for (const PremiumProductDefinition& product : PremiumCatalogue::PremiumProducts())
        list->Data.push_back({product.code, Picture("icon-storage")});
    // Not driven, so the list has to be told here that it has rows.
    list->NotifyChanged();
}

void ShowRewardList(Showcase& stage) {
    const auto list = SpawnList<OSAUIRewardsCollection>(stage, "lists/rewards", {1500, 760});
    // Static because each row keeps its address; they all share this one.
    static TutorialArrowTarget target;
    for (const DatabaseRewardsCollection::Reward& reward : DatabaseRewardsCollection::rewards) {
        // The row's place, taken before it is added, varies the three flags: rows 0 and 1 get
        // true, false, false; row 2 gets false, true, true; later ones get false throughout.
        const size_t place = list->Data.size();
        list->Data.push_back({Picture("icon-storage"), reward.requiredOwnedMonsters, place < 2, place == 2, place == 2,
                              &reward, &target});
    }
    list->NotifyChanged();
}

void ShowWarpstones(Showcase& stage) {
    const auto list = SpawnList<OSAUIWarpstones>(stage, "lists/warpstones", {680, 600});
    for (const auto& [id, location] : DatabaseWarpstones::data)
        list->Data.push_back({&location, false, Picture("button")});
    Drive<OSAUIWarpstones>(stage, list, Select);
}

void ShowShop(Showcase& stage) {
    const auto list = SpawnList<OSAUIShop>(stage, "lists/shop", {1160, 900});
    // The products of all shops run on in a single list, so one that several shops sell appears
    // once for each.
    for (const auto& [id, shop] : DatabaseShops::data) {
        for (const auto& product : shop.products) {
            list->Data.push_back({&product, false, Picture("card"), Picture("card-selected"), product.price});
        }
    }
    Drive<OSAUIShop>(stage, list, Select);
}

void ShowStorageList(Showcase& stage) {
    const auto list = SpawnList<OSAUIStorage>(stage, "lists/storage", {960, 900});
    const StorageSystem::BoxPtr& box = SaveData::current->storage.boxes.front();
    // One row for each place of the box, by its capacity and not its contents, so empty places
    // have rows too. The rows share the box and differ in their index.
    for (int32_t i = 0; i < box->capacity; ++i) list->Data.push_back({.index = i, .box = box});
    // The box needs room for at least three. These flags are set apart from selected, the only one
    // that Select writes, so they stay as the cursor passes over them.
    list->Data[2].halfSelected = true;
    list->Data[1].incomingChange = true;
    list->Data[1].incomingChangeUnit = SaveData::current->party.units.front();
    Drive<OSAUIStorage>(stage, list, Select);
}

void ShowInventory(Showcase& stage) {
    const auto list = SpawnList<OSAUIMenuInventory>(stage, "lists/inventory", {580, 800});
    // The first row has no item, only the icon for an empty one, so the items begin at index 1 and
    // the cursor starts on the empty row.
    list->Data.push_back({.onEmptyIcon = Picture("none")});
    for (const auto& [id, item] : DatabaseItems::data) list->Data.push_back({&item});
    Drive<OSAUIMenuInventory>(stage, list, Select);
}

void ShowCrafting(Showcase& stage) {
    const auto list = SpawnList<OSAUICrafting>(stage, "lists/crafting", {720, 800});
    // As in the shop, the products of all crafters follow each other in one list.
    for (const auto& [id, crafter] : DatabaseCrafters::data) {
        for (const auto& product : crafter.products) list->Data.push_back({&product});
    }
    Drive<OSAUICrafting>(stage, list, Select);
}

void ShowBodies(Showcase& stage) {
    const auto list = SpawnList<OSAUIMenuProfileBodies>(stage, "lists/bodies", {680, 760});
    // Three kinds of row: an empty one, the only one set as unlocked here, then two avatars, and
    // last a body that is not an avatar.
    list->Data.push_back({.isEmpty = true, .isUnlocked = true});
    for (const char* avatar : {"male-default", "female-default"})
        list->Data.push_back({.bodyID = avatar, .isAvatar = true});
    list->Data.push_back({.bodyID = "oswin"});
    Drive<OSAUIMenuProfileBodies>(stage, list, Select);
}

}  // namespace

// The names are those of the prefabs themselves. Showcase::Open looks for an opener first, so
// these take the place of the plain spawn, which would add no rows.
void Samples::AddLists() {
    Showcase::Add("lists/context-menu", ShowContextMenu);
    Showcase::Add("lists/custom-configuration", ShowCustomRules);
    Showcase::Add("lists/debugger", ShowDebugger);
    Showcase::Add("lists/learning", ShowLearning);
    Showcase::Add("lists/luring", ShowLuringList);
    Showcase::Add("lists/database", ShowDatabase);
    Showcase::Add("lists/journal-main", ShowJournal);
    Showcase::Add("lists/journal-quests", ShowQuests);
    Showcase::Add("lists/settings", ShowSettings);
    Showcase::Add("lists/languages", ShowLanguages);
    Showcase::Add("lists/premium-products", ShowProducts);
    Showcase::Add("lists/rewards", ShowRewardList);
    Showcase::Add("lists/warpstones", ShowWarpstones);
    Showcase::Add("lists/shop", ShowShop);
    Showcase::Add("lists/storage", ShowStorageList);
    Showcase::Add("lists/inventory", ShowInventory);
    Showcase::Add("lists/crafting", ShowCrafting);
    Showcase::Add("lists/bodies", ShowBodies);
}
