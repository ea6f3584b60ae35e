/*
 * Declares a screen that keeps its stage in CURRENT_STATE and the player's choice in
 * productCursorIndex, desiredProduct and desiredAmount, so that the private steps can work on
 * shared fields instead of handing the choice to one another.
 */
#pragma once

#include "game/menus/EventScreen.h"
#include "game/menus/shops/Workshop.h"
#include "game/ui/lists/OSAUICrafting.h"
#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/parts/UITransformStateStorage.h"
#include "game/ui/UIVisor.h"

// A crafter's bench: the products in a grid, beside it the shards that the chosen one takes, and how many to make.
class UICrafting : public Registered<UICrafting, EventScreen> {
  public:
    static void Declare(Fields<UICrafting>& fields);

    void Open(const std::string& crafterID) override;
    void UpdateControl() override;

    enum class State { NONE, TRANSITIONING, BROWSING, BUYING, CONFIRMATION, FINISHED };
    State CURRENT_STATE = State::NONE;
    // This and desiredProduct are plain pointers, so the screen does not keep alive what they
    // point at.
    const DatabaseCrafters::Entry* crafterData = nullptr;
    int32_t productCursorIndex = 0;
    const Workshop::Product* desiredProduct = nullptr;  // under the cursor; none in an empty grid
    int32_t desiredAmount = 1;

    Ref<Image> fader;
    Ref<UITransformStateStorage> state_showing, state_hidden;
    Ref<OSAUICrafting> osa_crafting;
    Ref<Object> productsWindow, ingredientsWindow, buyWindow;
    Ref<Object> auraHolder;  // may be missing
    Ref<Object> mobileCraftButton, mobileAmountLeft, mobileAmountRight, mobileConfirm;

  private:
    // Passes the screen itself to the map's handler, so what follows a request to close is settled
    // there and not here.
    void RequestClose(MapScreens& screens) override { screens.CraftingRequestsClose(*this); }
    void FillGrid();
    void RefreshProductCursor();
    void PopulateIngredientsWindow(const Workshop::Product& product, int32_t amount);
    void PopulateBuyWindow(int32_t amount);
    void SetAmount(int32_t amount);
    void ShowHints(int32_t confirmLine, int32_t backLine);

    void Browse();
    void UpdateBrowsing();
    void OpenAmountWindow();
    void UpdateAmount();
    void CloseAmountWindow();
    void Craft();
    void Refuse();
    void Hide();

    Ref<UIVisor> visor;
    // Built from *this while the screen is still being constructed; as the last member it comes
    // after all the fields above have been initialised.
    ScreenDialogs ui_confirmation{*this};
};
