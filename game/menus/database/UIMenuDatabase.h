#pragma once

#include <set>
#include <vector>

#include "engine/skeleton/SkeletonGraphic.h"
#include "game/foundation/assets/ReadAhead.h"
#include "game/ui/lists/OSAUIMenuDatabase.h"
#include "game/ui/parts/UITransformStateStorage.h"
#include "game/ui/UIMenuTab.h"
#include "game/ui/UIVisor.h"
#include "game/ui/widgets/WidgetStatsUnit.h"

class UILuring;

// The pause menu's encyclopedia: all species in one of twelve orders, and beside them all that is known of the one
// under the cursor. Once the story allows it, species that were seen can be lured from here.
class UIMenuDatabase : public Registered<UIMenuDatabase, UIMenuTab> {
  public:
    static void Declare(Fields<UIMenuDatabase>& fields);
    using Species = DatabaseMonsters::Entry;

    void Initialize(UIMenu& parentMenu) override;
    void Prefetch(ReadAhead& into) const override;
    void Show() override;
    void Hide();
    // After a lure has changed.
    void NotifyListDataChanged();
    void ClearResources();

    enum class Mode { TRANSITIONING, BROWSING_MONSTERS, LOADING, LURING };
    Mode CURRENT_MODE = Mode::TRANSITIONING;

    Ref<UIMenu> ui_menu;
    Ref<UITransformStateStorage> ui_state_visible, ui_state_invisible;
    Ref<Object> ui_categories_container, sortingContainer;
    std::vector<Ref<Object>> sortingButtons;
    Ref<Object> sortingCursor, leftShoulder, rightShoulder;
    Ref<Object> ui_monsters, ui_info;
    Ref<OSAUIMenuDatabase> ui_osa_monsters;
    Ref<Object> emptyNotice;
    Ref<WidgetStatsUnit> ui_info_stats;
    Ref<Image> ui_info_element;
    Ref<Label> ui_info_name, ui_info_description, ui_info_battles;
    Ref<Label> ui_info_evolution;  // may be missing
    Ref<SkeletonGraphic> ui_info_body;
    Ref<Object> ui_info_unknown;  // stands where no body does
    std::vector<Ref<Image>> ui_info_food_displays;
    Ref<Object> lureButton;  // of phones

    void Update() override;

  private:
    const Species* CurrentSpecies() const;  // none in an empty list
    bool CanLure(const Species* species) const;

    void SpreadOrders();
    void LoadMonsterListView();
    void ClearMonsterListView();
    void ChooseOrder(int32_t tab);
    void RefreshSortingCursor();
    void ReloadBottomBlocksAfterMovingSortingCursor();
    void AddLuringBlockIfPossible(std::vector<UIVisor::BlockDefinition>& blocks) const;

    void RefreshCursor();
    void RefreshRowCursors();
    void FetchNeighbours();
    void ShowSeen(const Species& species);
    void ShowUnseen();
    void ShowFoods(const DatabaseItems::List& foods);
    void DisplaySkeletonFromSkeleton(const Species& species, std::shared_ptr<SkeletonData> skeleton);
    void ClearBody();

    void UpdateBrowsing();
    bool UpdateSorting();
    void OpenLuring();
    void UpdateIdleTime();

    int32_t cursorIndex_ = 0;
    int32_t sortingCursorIndex_ = 0;
    bool showingAll_ = true;  // also those that were never seen
    bool isDatabaseOpeningAnimationComplete_ = false;
    float idleTime_ = 0;
    std::set<const Species*> loadedEntries_;  // shown since memory was last released
    ReadAhead neighbours_;
    Ref<UILuring> luringUI_;
};
