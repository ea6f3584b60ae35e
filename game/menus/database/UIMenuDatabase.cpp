/*
 * Lists the species of the game and shows the details of the one under the cursor, with a way into
 * the lure window. An order or filter change goes through LoadMonsterListView, which rebuilds the
 * rows, and then RefreshCursor, which fills the details and fetches the neighbours. Update lets
 * CURRENT_MODE decide who gets the input: the browsing code, the lure window, or nobody while a
 * body loads or the screen moves in or out. Bodies and previews gather as the player browses and
 * are released after a number of species and on closing.
 */
#include "game/menus/database/UIMenuDatabase.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/assets/ServiceSpineJSONPreloader.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/HxUtils.h"
#include "game/foundation/text/MagnifyLabel.h"
#include "game/menus/database/SpeciesOrder.h"
#include "game/menus/database/UILuring.h"
#include "game/save/SaveData.h"
#include "game/save/Whereabouts.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/PoseChange.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/parts/Upcoming.h"
#include "game/ui/screen/ServiceMobile.h"
#include "game/ui/UIMenu.h"
#include "game/ui/UIPrefabLoader.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr const char* DatabaseTexts = "ui/database";
constexpr const char* DatabaseOpeningId = "ui_database_opening";
constexpr const char* DatabaseBodyId = "ui_database_display_monster_skeleton";

constexpr float PhoneSpeciesRowHeight = 150;
constexpr float RoomOfTitle = 580, RoomOfBackButton = 170, WidthOfOrders = 970, MostSpread = 1.45f;  // on phones
constexpr float SpeciesElementSize = 64;
constexpr int DescriptionMagnified = 140;
constexpr double BodySeconds = 0.25;
constexpr float SpeciesBodyScale = 30 * 0.8f;
constexpr Vec2 SpeciesBodyPlace{-160, 80};
constexpr size_t MostBodiesBetweenReleases = 30;
// On either side of the cursor.
constexpr int64_t BodiesAhead = 2, PreviewsAhead = 8;
constexpr float SecondsUntilIdle = 1.5f;

std::string EvolutionTextOf(const DatabaseMonsters::Entry& species) {
    const auto& [level, target, targetID] = species.evolution;
    // Without a level or a target there is nothing to fill in, so another line stands in its
    // place.
    if (level <= 0 || target == nullptr) return GameStrings::Get("ui-patch-4/database", 6);
    return Text::Replace(GameStrings::Get("ui-patch-4/database", 5), "[value]", std::to_string(level));
}

// The list goes round its ends.
template <class SpeciesAt>
void FetchAround(int64_t cursor, int64_t rows, ReadAhead& into, SpeciesAt speciesAt) {
    // Goes from eight rows before the cursor to eight after it. The test of rows also keeps an
    // empty list from dividing by zero.
    for (int64_t away = -PreviewsAhead; rows > 0 && away <= PreviewsAhead; ++away) {
        // Adding eight times the rows keeps the dividend from going negative, even in short lists:
        // cursor 0, away -8 and 3 rows give (0 - 8 + 24) % 3 = 1. In a list of fewer than 17 rows,
        // some species come up more than once.
        const auto* species = speciesAt(static_cast<size_t>((cursor + away + rows * PreviewsAhead) % rows));
        // The page of an unseen species shows neither preview nor body, so nothing is fetched for
        // it.
        if (!SaveData::current->HasSeenLumoran(species)) continue;
        Upcoming::Preview(species, into);
        if (std::abs(away) <= BodiesAhead) Upcoming::Details(species, into);
    }
}

}  // namespace

void UIMenuDatabase::Declare(Fields<UIMenuDatabase>& fields) {
    fields("ui_state_visible", &UIMenuDatabase::ui_state_visible);
    fields("ui_state_invisible", &UIMenuDatabase::ui_state_invisible);
    fields("ui_categories_container", &UIMenuDatabase::ui_categories_container);
    fields("sortingContainer", &UIMenuDatabase::sortingContainer);
    // Initialize and ChooseOrder index these by order, so there has to be one for each.
    fields("sortingButtons", &UIMenuDatabase::sortingButtons).Count(SpeciesOrder::Count, SpeciesOrder::Count);
    fields("sortingCursor", &UIMenuDatabase::sortingCursor);
    fields("leftShoulder", &UIMenuDatabase::leftShoulder);
    fields("rightShoulder", &UIMenuDatabase::rightShoulder);
    fields("ui_monsters", &UIMenuDatabase::ui_monsters);
    fields("ui_info", &UIMenuDatabase::ui_info);
    fields("ui_osa_monsters", &UIMenuDatabase::ui_osa_monsters);
    fields("emptyNotice", &UIMenuDatabase::emptyNotice);
    fields("ui_info_stats", &UIMenuDatabase::ui_info_stats);
    fields("ui_info_element", &UIMenuDatabase::ui_info_element);
    fields("ui_info_name", &UIMenuDatabase::ui_info_name);
    fields("ui_info_description", &UIMenuDatabase::ui_info_description);
    fields("ui_info_battles", &UIMenuDatabase::ui_info_battles);
    fields("ui_info_evolution", &UIMenuDatabase::ui_info_evolution).Optional();
    fields("ui_info_body", &UIMenuDatabase::ui_info_body);
    fields("ui_info_unknown", &UIMenuDatabase::ui_info_unknown);
    fields("ui_info_food_displays", &UIMenuDatabase::ui_info_food_displays);
    fields("lureButton", &UIMenuDatabase::lureButton).Optional();
}

void UIMenuDatabase::Initialize(UIMenu& parentMenu) {
    ui_menu = &parentMenu;
    for (int32_t order = 0; order < SpeciesOrder::Count; ++order) {
        const std::string_view element = SpeciesOrder::ElementOf(order);
        Image& icon = *sortingButtons[static_cast<size_t>(order)]->Find("icon")->Get<Image>();
        // The first three orders have no element and keep the icon they came with.
        if (!element.empty()) icon.SetSprite(Cache::GetElementIconSprite(element, "circular"));
    }
    if (!Configuration::IsGameplayPlatformMobile()) return;
    // Its button fills the row.
    ui_osa_monsters->List().rowTemplate->Rect().SetHeight(PhoneSpeciesRowHeight);
    const ServiceMobile::ResolutionProfile* profile = ServiceMobile::ComputeCurrentResolutionProfile();
    // Without a profile, or with a scale of zero in it, the container keeps its own scale.
    if (profile != nullptr && profile->menuDatabaseSorterScale > 0) {
        sortingContainer->Rect().SetScale(profile->menuDatabaseSorterScale);
    }
    // After the scale above, which goes into the width of the orders.
    SpreadOrders();
}

// As far apart as the row between the title and the back button allows: thumbs are wide. Notches push both inwards.
void UIMenuDatabase::SpreadOrders() {
    // The safe area is in pixels and the layout in canvas units; unit turns the one into the
    // other. A canvas 1920 wide on a screen of 2400 pixels gives 0.8, so a notch of 100 pixels
    // takes 80.
    const float whole = Rect().Size().x, unit = whole / Screen::Size().x;
    const float left = RoomOfTitle + Screen::SafeArea().min.x * unit;
    const float right = whole - RoomOfBackButton - (Screen::Size().x - Screen::SafeArea().max.x) * unit;
    const float orders = WidthOfOrders * sortingContainer->Rect().Scale().x;
    // With that notch on the left, the row runs from 580 + 80 = 660 to 1920 - 170 = 1750. Its 1090
    // units hold orders 970 wide, which gives a scale of about 1.12. It never goes below 1, even
    // where the room is too small.
    ui_categories_container->Rect().SetScale(std::clamp((right - left) / orders, 1.0f, MostSpread));
    // The middle of the row, measured from the middle of the canvas: (660 + 1750 - 1920) / 2 =
    // 245.
    ui_categories_container->Rect().SetX((left + right - whole) / 2);
}

const UIMenuDatabase::Species* UIMenuDatabase::CurrentSpecies() const {
    const auto& rows = ui_osa_monsters->Data;
    return cursorIndex_ < std::ssize(rows) ? rows[static_cast<size_t>(cursorIndex_)].info : nullptr;
}

bool UIMenuDatabase::CanLure(const Species* species) const {
    // The test for null comes first, because CurrentSpecies gives null for an empty list.
    return species != nullptr && SaveData::current->CanUseLureFeature() && SaveData::current->HasSeenLumoran(species);
}

// --- Opening and closing

void UIMenuDatabase::Prefetch(ReadAhead& into) const {
    // Goes by the database itself, as the rows may not have been filled yet. Around row 0 this
    // takes in the last eight species as well, which are one step up from the first.
    FetchAround(0, std::ssize(DatabaseMonsters::data), into, [](size_t row) { return DatabaseMonsters::data[row]; });
}

void UIMenuDatabase::Show() {
    // Update passes no input on in this mode; the opening animation ends it.
    CURRENT_MODE = Mode::TRANSITIONING;
    isDatabaseOpeningAnimationComplete_ = false;
    loadedEntries_.clear();
    cursorIndex_ = 0;
    sortingCursorIndex_ = 0;
    showingAll_ = true;
    // Also stops a fade that is still running, so that the last visit's body can't come back in.
    ClearBody();
    ScreenInput::ShowBackButton(0.1f);
    ui_menu->SetHeader("database", DatabaseTexts, 1);
    // Puts the parts in their starting pose, from which the moves below bring them in.
    ui_state_invisible->RestoreAllTargets(PoseChange::Activation::Activate);
    PoseChange::Activate({Owner(), ui_categories_container});
    // It comes in filled, so that nothing of the last visit shows.
    LoadMonsterListView();
    ui_osa_monsters->List().JumpTo(0);
    // Runs while still TRANSITIONING, so that a body loaded here doesn't open the input before the
    // animation does.
    RefreshCursor();

    PoseChange opening(*this);
    for (size_t i = 0; i < sortingButtons.size(); ++i) {
        // Each tab starts a little after the one before; the last, at index 11, waits 0.385
        // seconds.
        opening.StateMove(*ui_state_visible, {sortingButtons[i]}, 0.2, 0.035 * static_cast<double>(i));
    }
    // Browsing begins at 0.3, while some parts are still moving. The lure window has to wait for
    // the flag set at 1, which OpenLuring checks.
    opening.StateMove(*ui_state_visible, {ui_monsters, ui_info}, 0.4)
        .StateMove(*ui_state_visible, {leftShoulder, rightShoulder}, 0.25, 0.4)
        .StateMove(*ui_state_visible, {sortingCursor}, 0.2)
        .CallAt(0.3, [this] { CURRENT_MODE = Mode::BROWSING_MONSTERS; })
        .CallAt(1, [this] { isDatabaseOpeningAnimationComplete_ = true; })
        .SetId(DatabaseOpeningId);
}

void UIMenuDatabase::Hide() {
    CURRENT_MODE = Mode::TRANSITIONING;
    // Brought to its end rather than dropped halfway, so that opening and closing don't pull at
    // the same objects.
    Tween::Kill(DatabaseOpeningId, TweenEnd::Finish);
    PoseChange closing(*this);
    for (size_t i = 0; i < sortingButtons.size(); ++i) {
        closing.StateMove(*ui_state_invisible, {sortingButtons[i]}, 0.2, 0.015 * static_cast<double>(i));
    }
    // The last tab starts at 0.165 and takes 0.2, so the moves are over before the screen is
    // switched off at 0.45.
    closing.StateMove(*ui_state_invisible, {ui_monsters, ui_info, leftShoulder, rightShoulder}, 0.25)
        .StateMove(*ui_state_invisible, {sortingCursor}, 0.15)
        .DeactivateAt(0.45, {Owner()})
        .CallAt(0.45, [this] {
            // Rows, body and neighbours are let go first, so that this screen no longer holds on
            // to them when ClearResources releases what is unused.
            ClearMonsterListView();
            ClearBody();
            neighbours_ = {};
            ClearResources();
        });
    SFX::PlayGenericMenuClose();
}

void UIMenuDatabase::ClearResources() {
    Cache::ClearPreviews();
    Configuration::UnloadUnusedAssetsIfPossible(false);
}

// --- The list and its order

void UIMenuDatabase::LoadMonsterListView() {
    // A copy, because the filter and the sorting below change the list, and the database has to
    // keep its own order.
    DatabaseMonsters::List entriesBeingDisplayed = DatabaseMonsters::data;
    if (!showingAll_) {
        std::erase_if(entriesBeingDisplayed,
                      [](const Species* one) { return !SaveData::current->HasSeenLumoran(one); });
    }
    SpeciesOrder::Sort(entriesBeingDisplayed, sortingCursorIndex_);
    // The rows are exchanged in one go and announced once, after the last is in.
    ui_osa_monsters->Data.clear();
    for (const Species* species : entriesBeingDisplayed) ui_osa_monsters->Data.push_back({species});
    NotifyListDataChanged();
}

void UIMenuDatabase::ClearMonsterListView() {
    ui_osa_monsters->SetItems({});
}

void UIMenuDatabase::NotifyListDataChanged() {
    ui_osa_monsters->NotifyChanged();
    RefreshRowCursors();
}

void UIMenuDatabase::ChooseOrder(int32_t tab) {
    SFX::PlayGenericCursorMove();
    // Goes round both ends: left of the first is (-1 + 12) % 12 = 11, and right of the last is 12
    // % 12 = 0.
    sortingCursorIndex_ = (tab + SpeciesOrder::Count) % SpeciesOrder::Count;
    RefreshSortingCursor();
    // Before the list is loaded, as loading marks the row of cursorIndex_ at once.
    cursorIndex_ = 0;
    LoadMonsterListView();
    ui_osa_monsters->List().JumpTo(0);
    // After the list is loaded, as it looks up the species in the new rows.
    RefreshCursor();
}

// The tab itself may still be on its way in.
void UIMenuDatabase::RefreshSortingCursor() {
    const Object& tab = *sortingButtons[static_cast<size_t>(sortingCursorIndex_)];
    sortingCursor->Rect().SetPosition(ui_state_visible->GetAnchoredPosition(tab));
}

// Runs on cursor moves and after the lure window closes too, since the lure hint depends on the
// species.
void UIMenuDatabase::ReloadBottomBlocksAfterMovingSortingCursor() {
    std::vector<UIVisor::BlockDefinition> blocks{{"Y", {DatabaseTexts, showingAll_ ? 9 : 8}},
                                                 {"L", {DatabaseTexts, 5}},
                                                 {"R", {DatabaseTexts, 4}},
                                                 {"B", {DatabaseTexts, 3}}};
    AddLuringBlockIfPossible(blocks);
    ui_menu->SetHints(blocks);
}

void UIMenuDatabase::AddLuringBlockIfPossible(std::vector<UIVisor::BlockDefinition>& blocks) const {
    // Placed in front of the others, and left out for a species that can't be lured now.
    if (CanLure(CurrentSpecies())) blocks.insert(blocks.begin(), {"X", {"ui-patch-114/luring", 5}});
}

// --- The species under the cursor

// Rows lose their cursor whenever they are filled, as when a finger scrolls them.
void UIMenuDatabase::RefreshRowCursors() {
    for (int i = 0; i < ui_osa_monsters->VisibleCount(); ++i) {
        const UIMenuDatabaseViewHolder* row = ui_osa_monsters->VisibleViews(i);
        // Goes by the item a view shows at present and not by the view's own place, which changes
        // its item as the list scrolls.
        if (row != nullptr) row->cursor->SetActive(row->ItemIndex == cursorIndex_);
    }
}

void UIMenuDatabase::RefreshCursor() {
    // Each move starts the wait for reading ahead from zero.
    idleTime_ = 0;
    ReloadBottomBlocksAfterMovingSortingCursor();
    const Species* species = CurrentSpecies();
    // The list can be empty when only seen species are listed. The page then gives way to the
    // notice, and the rest, which needs a species, is skipped.
    Panel::Show(*ui_info, species != nullptr);
    if (lureButton) lureButton->SetActive(CanLure(species));
    Panel::Show(*emptyNotice, species == nullptr);
    if (species == nullptr) return;
    // Round the end of the list, nothing that lies between is worth loading.
    if (ui_osa_monsters->ViewsOf(cursorIndex_) == nullptr) ui_osa_monsters->List().JumpTo(cursorIndex_);
    ui_osa_monsters->ScrollTo(cursorIndex_);
    // The set counts different species, so going to and fro between two of them doesn't bring a
    // release nearer. The check stands before the new species is loaded, so that what is released
    // belongs to earlier ones.
    if (loadedEntries_.size() >= MostBodiesBetweenReleases) {
        loadedEntries_.clear();
        ClearResources();
    }
    loadedEntries_.insert(species);
    // Both branches write all parts of the page, which would otherwise keep what the last species
    // left there.
    SaveData::current->HasSeenLumoran(species) ? ShowSeen(*species) : ShowUnseen();
    const bool isMagnified = MagnifyLabel::ExecuteIfNecessary(DescriptionMagnified, {ui_info_description.Get()});
    // Three magnified lines fit as well as one, so that all pages are written in the same size.
    ui_info_description->SetAutoSize(20, isMagnified ? 22 : 32);
    // Comes last, so that the species on show is asked for before those around it.
    FetchNeighbours();
}

// What the last neighbours have in common with these is handed over; the rest is let go.
void UIMenuDatabase::FetchNeighbours() {
    const auto& rows = ui_osa_monsters->Data;
    ReadAhead next;
    FetchAround(cursorIndex_, std::ssize(rows), next, [&rows](size_t row) { return rows[row].info; });
    // Replaced only when next is full. Emptying it beforehand would let go of assets that both
    // share, and they would have to be loaded again.
    neighbours_ = std::move(next);
}

void UIMenuDatabase::ShowSeen(const Species& species) {
    ui_info_name->SetText(Text::Upper(species.GetLocalizedName()));
    ui_info_stats->Populate(species);
    const std::string home = Whereabouts::Of(species, *SaveData::current);
    // The line break comes with the home, so a species without one gets no empty line.
    ui_info_description->SetText(species.GetLocalizedDescription() + (home.empty() ? "" : "\n" + home));
    const DatabaseElements::Entry* element = species.GetElementData();
    IconDisplay::Show(*ui_info_element, element ? element->GetIcon() : nullptr, SpeciesElementSize);
    ui_info_battles->SetText(std::to_string(SaveData::current->beatenMonsters.GetCount(&species)));
    if (ui_info_evolution) ui_info_evolution->SetText(EvolutionTextOf(species));
    ShowFoods(species.GetFavoriteFoods());
    constexpr auto Front = AssetDepot::MonsterSkeletonModelType::Scaled_Front;
    DisplaySkeletonFromSkeleton(species, AssetDepot::RetrieveMonsterSkeleton(species.name, Front, false, false));
}

void UIMenuDatabase::ShowUnseen() {
    ui_info_name->SetText("???");
    ui_info_stats->Unknown();
    ui_info_description->SetText(GameStrings::Get(DatabaseTexts, 15));
    IconDisplay::Clear(*ui_info_element);
    ui_info_battles->SetText("0");
    if (ui_info_evolution) ui_info_evolution->SetText("");
    ShowFoods({});
    // Before the sign for the unknown appears, as a body left from the last species would stand in
    // the same page.
    ClearBody();
    ui_info_unknown->SetActive(true);
}

void UIMenuDatabase::ShowFoods(const DatabaseItems::List& foods) {
    // Goes by the displays and not by the foods: with three displays and two foods, the third gets
    // no icon and shows nothing old. Foods beyond the last display are left out.
    for (size_t i = 0; i < ui_info_food_displays.size(); ++i) {
        Image& display = *ui_info_food_displays[i];
        IconDisplay::Show(display, i < foods.size() ? Cache::GetItemIconSprite(*foods[i]) : nullptr,
                          display.Rect().Size().x);
    }
}

// The input rests until the body stands, at the end of this frame. It fades in, so that bright and dark ones don't
// flash when one runs through the list.
void UIMenuDatabase::DisplaySkeletonFromSkeleton(const Species& species, std::shared_ptr<SkeletonData> skeleton) {
    // The same body goes on playing instead of fading in again, as when a new order begins with
    // the same species. Null is kept out of the comparison, since an empty display would equal it
    // and the sign for the unknown would not be switched on.
    if (skeleton != nullptr && skeleton == ui_info_body->GetData()) return;
    ClearBody();
    ui_info_unknown->SetActive(skeleton == nullptr);
    if (skeleton == nullptr) return;
    // Only from browsing. If the opening also went through LOADING, the end of the load would let
    // input in too early.
    if (CURRENT_MODE == Mode::BROWSING_MONSTERS) CURRENT_MODE = Mode::LOADING;
    ui_info_body->SetData(std::move(skeleton));
    ui_info_body->Play("idle", true);
    ui_info_body->Rect().SetScale(species.bodyInfo.frontScale * SpeciesBodyScale);
    ui_info_body->Rect().SetPosition(SpeciesBodyPlace + Vec2{0, static_cast<float>(species.bodyInfo.frontY)});
    ui_info_body->SetAlpha(0);
    // Shares its id with the delayed call below, so ClearBody stops both at once.
    Tween::Fade(*ui_info_body, 1, BodySeconds).SetEase(Ease::InQuad).SetId(DatabaseBodyId);
    Tween::After(*this, 0, [this] {
        // ClearBody had switched the component off; it comes on again once data, pose and place
        // are set.
        ui_info_body->SetEnabled(true);
        if (CURRENT_MODE == Mode::LOADING) CURRENT_MODE = Mode::BROWSING_MONSTERS;
    }).SetId(DatabaseBodyId);
}

void UIMenuDatabase::ClearBody() {
    // First, so that neither the fade nor the delayed switching on reaches a body that has been
    // cleared.
    Tween::Kill(DatabaseBodyId);
    HxUtils::ClearSkeletonMemory(ui_info_body.Get(),
                                 {.clearComponent = true, .disableComponent = true, .clearSkeletonData = true});
}

// --- The player's input

void UIMenuDatabase::Update() {
    if (!ui_menu || ui_menu->IsInputTaken()) return;
    if (CURRENT_MODE == Mode::LURING) {
        // There is a window whenever this mode is set: OpenLuring enters it after a successful
        // spawn, and the closing callback leaves it as it drops the reference.
        luringUI_->UpdateControl();
    } else if (CURRENT_MODE == Mode::BROWSING_MONSTERS) {
        UpdateBrowsing();
    }
    // Done in each frame that gets here, because scrolling refills rows without telling this
    // screen.
    RefreshRowCursors();
}

void UIMenuDatabase::UpdateBrowsing() {
    if (ScreenInput::Back()) {
        Hide();
        // The closing animation has started by now and goes on after the menu has been told.
        return ui_menu->OnSubmenuDatabaseClosing();
    }
    const int tapped = ScreenInput::TappedRow(*ui_osa_monsters, &UIMenuDatabaseViewHolder::buttonRT);
    const int step = ScreenInput::ListStep();
    // A tap on the row that already has the cursor. No tap gives -1, which can't match, since the
    // cursor is never negative.
    const bool isSecondTap = tapped == cursorIndex_ && step == 0;
    if (tapped >= 0 || step != 0) SFX::PlayGenericCursorMove();
    if (isSecondTap) return OpenLuring();
    if (tapped >= 0 || step != 0) {
        // At least 1, so that an empty list doesn't divide by zero; the cursor then stays at 0.
        const auto count = std::max(1, static_cast<int>(ui_osa_monsters->Data.size()));
        // Goes round the ends: with 150 rows, a step up from row 0 gives (0 - 1 + 150) % 150 =
        // 149.
        cursorIndex_ = ((tapped >= 0 ? tapped : cursorIndex_) + step + count) % count;
        return RefreshCursor();
    }
    if (UpdateSorting()) return;
    if (ManagerInput::RPAD_JUST_PRESSED_X() || (lureButton && ScreenInput::Tapped(lureButton))) return OpenLuring();
    // Only frames in which nothing was pressed get here and count as idle.
    UpdateIdleTime();
}

// True when the list was built anew.
bool UIMenuDatabase::UpdateSorting() {
    if (const int tab = ScreenInput::TappedOf(sortingButtons); tab >= 0) {
        ChooseOrder(tab);
    } else if (ManagerInput::SHOULDER_LEFT_JUST_PRESSED()) {
        ChooseOrder(sortingCursorIndex_ - 1);
    } else if (ManagerInput::SHOULDER_RIGHT_JUST_PRESSED()) {
        ChooseOrder(sortingCursorIndex_ + 1);
    } else if (ManagerInput::RPAD_JUST_PRESSED_Y()) {
        showingAll_ = !showingAll_;
        // The same tab again, as this rebuilds the rows with the new filter and puts the cursor
        // back on the first.
        ChooseOrder(sortingCursorIndex_);
    } else {
        return false;
    }
    return true;
}

void UIMenuDatabase::OpenLuring() {
    const Species* species = CurrentSpecies();
    // Browsing starts before the opening animation is over, so a press can come too early; it is
    // then ignored.
    if (!CanLure(species) || !isDatabaseOpeningAnimationComplete_) return;
    luringUI_ = UIPrefabLoader::Spawn<UILuring>("ui-luring", &Owner());
    // Mode and hints are still untouched here, so browsing simply goes on if no window could be
    // made.
    if (!luringUI_) return;
    SFX::PlayGenericMenuOpen();
    CURRENT_MODE = Mode::LURING;
    ui_menu->SetHints({{"A", {"ui/menu", 2}}, {"B", {DatabaseTexts, 3}}});
    // The window may keep the address of the species: it belongs to the database and not to the
    // rows, which may be rebuilt.
    luringUI_->Show(*this, *species, [this] {
        luringUI_ = nullptr;
        // The window had put its own two hints in place of these.
        ReloadBottomBlocksAfterMovingSortingCursor();
        CURRENT_MODE = Mode::BROWSING_MONSTERS;
        // AskToStop hides the button, and after a lure was stopped nothing in that window brings
        // it back.
        ScreenInput::ShowBackButton(0.1f);
    });
}

// While the player reads, bodies are read ahead.
void UIMenuDatabase::UpdateIdleTime() {
    // After a second and a half without input, each further frame allows one more load.
    // RefreshCursor sets the time back to zero, so quick browsing doesn't compete with reading
    // ahead.
    if (idleTime_ >= SecondsUntilIdle) return ServiceSpineJSONPreloader::AllowOneMoreLoad();
    idleTime_ += Time::Delta();
}
