#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "game/foundation/assets/ReadAhead.h"
#include "game/menus/storage/SlotBox_Storage.h"
#include "game/menus/storage/StorageMoves.h"
#include "game/overworld/MapScreen.h"
#include "game/ui/lists/OSAUIStorage.h"
#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/parts/UITransformStateStorage.h"
#include "game/ui/UIVisor.h"
#include "game/ui/widgets/WidgetContainerTeam.h"
#include "game/ui/widgets/WidgetInfoUnit.h"

// The storage, over the map. It has two faces: the shelf, on which boxes are chosen, set up, renamed and taken away
// (UIStorage.cpp), and an open box beside the party, between which creatures are carried about (UIStorageBox.cpp). Both
// can be sorted (UIStorageSorting.cpp). What a move or a sort does is up to StorageMoves and StorageSorter.
class UIStorage : public Registered<UIStorage, MapScreen> {
  public:
    static void Declare(Fields<UIStorage>& fields);

    void Show(ManagerMap& map, const std::string&) override { Show(&map); }
    // Without an owner it stays where it is once it has closed.
    void Show(ManagerMap* owner);
    void Hide(std::function<void()> callback);
    void UpdateControl() override;

    // Brings all boxes to their places on the shelf; at once for 0.
    void ScrollHome(float seconds);
    struct BoxTransform {
        Vec2 position;
        float scale = 1;
        bool isVisible = true;
    };
    BoxTransform ComputeTransformForBox(int32_t index) const;
    void HomeEnterBox();
    void RefreshSortCursor();
    void ExecuteSort();

    enum class Mode {
        TRANSITIONING,
        HOME,
        BROWSING_TEAM,
        BROWSING_STORAGE,
        BROWSING_TEAM_SWAP,
        BROWSING_STORAGE_SWAP,
        CONFIRMATION,
        INFORMATION_TEAM,
        INFORMATION_STORAGE,
        TEXT_INPUT,
        SORTING_MENU_MAIN,
        SORTING_MENU_ORDER,
        MOBILE_CONTEXT_MENU,
        FINISHED,
    };
    Mode CURRENT_MODE = Mode::TRANSITIONING;

    Ref<Image> background;
    // The shelf
    Ref<Object> ui_canvas_home, homeBG, homeBoxMiddleRT, homeArrowLeft, homeArrowRight;
    Ref<SlotBox_Storage> homeBoxTemplate;
    // An open box
    Ref<Object> ui_canvas_box, headerTeam, headerStorage, boxLeftShoulder, boxRightShoulder, ui_storage_window;
    Ref<Label> headerTeamLabel, headerStorageLabel;
    Ref<WidgetContainerTeam> ui_team;
    Ref<OSAUIStorage> ui_osa_storage;
    Ref<Object> informationScreen;
    Ref<WidgetInfoUnit> ui_unit_info;
    Ref<UITransformStateStorage> state_showing, state_hidden;
    // Sorting
    Ref<Object> mobileSortButton;  // what PLUS is elsewhere
    Ref<Object> sortScreen, sortOrderContainer;
    std::vector<Ref<Image>> sortOptionsButtons, sortOrderButtons;
    SpritePtr sortSpriteRegular, sortSpriteHighlight;
    Ref<Label> sortHeaderLabel;

  private:
    using Place = StorageMoves::Place;
    using Operation = void (UIStorage::*)();
    struct Option {
        int line;  // of its text
        Operation operation;
    };

    void SetHints(const std::vector<UIVisor::BlockDefinition>& hints);
    // The reply that leads back to a mode.
    ScreenDialogs::Reply BackTo(Mode mode, std::string text = "");
    void ShowMobileContext(Mode endMode, UIContextMenuMobile::Placement placement,
                           std::initializer_list<Option> options);

    // The shelf
    // The one in the middle of the shelf, which is also the open one; none for the place of a new box.
    StorageSystem::BoxPtr CurrentBox() const;
    void LoadHomeBoxes(float seconds);
    void RefreshHomeArrows();
    void FetchResidents();
    void UpdateHome();
    bool MoveAlongShelf();
    void ChooseBox();
    void CreateBox();
    void RenameBox();
    void DeleteBox();
    void FinishDeleting(const StorageSystem::BoxPtr& box);

    // An open box
    bool IsOnParty() const { return CURRENT_MODE == Mode::BROWSING_TEAM || CURRENT_MODE == Mode::BROWSING_TEAM_SWAP; }
    Place CursorPlace() const;
    void Browse(const Place& cursor);
    void CloseCurrentBox();
    void LoadStorageSlots();
    void RefreshStorageCursor();
    void ShowBottomBlocksForGroup();
    void UpdateBox();
    bool HandleMobileTapOnParty();
    bool HandleMobileTapOnStorage();
    void TakeTap(const Place& place);
    bool TurnToNeighbourBox();
    bool UpdateCommands();
    void MoveOnParty();
    void MoveInBox();
    void JumpFromTeamToStorage();
    void PickOrPlace();
    void TriggerInfoScreen();
    void UpdateInformation();
    void TriggerRenameScreen();
    void TriggerReleaseScreen();

    // Sorting
    bool IsSortAskedFor() const;
    void OpenSortMenu();
    void UpdateSortCriteria();
    void UpdateSortOrders();
    void ReturnFromSorting();

    ScreenDialogs dialogs_{*this};
    ReadAhead upcoming_;
    Ref<ManagerMap> mapManager_;
    Ref<UIVisor> ui_visor_;
    std::vector<Ref<SlotBox_Storage>> boxSlots_;
    int32_t currentHomeBoxIndex_ = 0;
    int32_t storageIndex_ = -1;             // none while the cursor is on the party
    std::optional<Place> swapInformation_;  // where the creature comes from that is being carried
    int32_t sortingMainIndex_ = 0, sortingOrderIndex_ = 0;
    bool sortingFromHome_ = false;
};
